/// <summary>
/// Takes the player from one scene to another, behind a cover. The game stands still meanwhile, all pooled objects go home, and what
/// was chosen for the next scene comes into force.
/// </summary>
public static class LoadingManager
{
    public delegate void LoadingHandler(string sceneName);

    private const string CHECKPOINT_SPAWN_POINT_ALIAS_PREFIX = "CHECKPOINT";

    private static Func<ILoadingView?>? sCreateLoadingViewHandler;
    private static Func<string, ILoadingView?>? sCustomizedCreateLoadingViewHandler;
    private static Func<bool>? sCanReleaseLoading;
    private static float sForcedDelay;                   // seconds

    static LoadingManager() => ProcessState.OnReset(() =>
    {
        (sCreateLoadingViewHandler, sCustomizedCreateLoadingViewHandler, sCanReleaseLoading, sForcedDelay) = (null, null, null, 0);
        (OnBeginLoadingLevel, OnLevelDidLoad, CustomParameter, IsLoading) = (null, null, null, false);
    });

    /// <summary>The game has stopped, and the old scene is still there.</summary>
    public static event LoadingHandler? OnBeginLoadingLevel;

    /// <summary>The new scene stands; time doesn't run yet.</summary>
    public static event LoadingHandler? OnLevelDidLoad;

    /// <summary>From the request until the new scene is to be seen.</summary>
    public static bool IsLoading { get; private set; }

    /// <summary>The hero is on his way already, be it that the picture still goes black.</summary>
    public static bool IsBusy => IsLoading || TransitionLevelManager.IsFading;

    /// <summary>What the last request gave along for the new scene.</summary>
    public static object? CustomParameter { get; private set; }

    public static string LastLoadedScene => World.Current.SceneName;

    public static string GetCheckpointName(int? number = null) => CHECKPOINT_SPAWN_POINT_ALIAS_PREFIX + number;

    /// <param name="createLoadingView">Makes and shows the cover.</param>
    /// <param name="createLoadingViewWithAlias">Another one, by its name; none for names that it doesn't know.</param>
    /// <param name="forcedDelay">How long every load takes at least; seconds.</param>
    public static void Initialize(Func<ILoadingView?> createLoadingView, Func<string, ILoadingView?> createLoadingViewWithAlias, float forcedDelay) =>
        (sCreateLoadingViewHandler, sCustomizedCreateLoadingViewHandler, sForcedDelay) = (createLoadingView, createLoadingViewWithAlias, forcedDelay);

    /// <summary>The new scene waits until this is true.</summary>
    public static void SetCanReleaseLoadingFunc(Func<bool> canRelease) => sCanReleaseLoading = canRelease;

    /// <summary>Ignored while <see cref="IsBusy"/>; so are the others.</summary>
    public static void LoadAnotherScene(string sceneName, Action? afterLoad = null, object? customParameter = null)
    {
        if (!IsBusy) LoadAnotherScene(sCreateLoadingViewHandler?.Invoke(), sceneName, afterLoad, customParameter);
    }

    public static void LoadAnotherSceneWithAlias(string alias, string sceneName, Action? afterLoad = null, object? customParameter = null)
    {
        if (!IsBusy) LoadAnotherScene(sCustomizedCreateLoadingViewHandler?.Invoke(alias) ?? sCreateLoadingViewHandler?.Invoke(), sceneName, afterLoad, customParameter);
    }

    /// <param name="cover">Is shown already.</param>
    public static void LoadAnotherScene(ILoadingView? cover, string sceneName, Action? afterLoad = null, object? customParameter = null)
    {
        if (IsBusy) return;
        IsLoading = true;
        World.Current.Tasks.Start(LoadScene(Find(sceneName), cover, afterLoad, customParameter));
    }

    /// <summary>The title instead of a scene that doesn't exist.</summary>
    private static string Find(string sceneName)
    {
        if (World.Current.Content.SceneNames.Contains(sceneName)) return sceneName;
        Log.Error($"There is no scene \"{sceneName}\" in content/scenes: the title comes instead");
        return Constants.SceneNames.MAIN_MENU;
    }

    /// <summary>Builds what is missing. Files may vanish while the game runs, with an update or a drive: then the title comes instead, and without that the game ends.</summary>
    public static SceneLoading Complete(SceneLoading scene)
    {
        try
        {
            scene.Build();
            return scene;
        }
        catch (Exception e) when (scene.Name == Constants.SceneNames.MAIN_MENU)
        {
            World.Current.Failure = e;
            throw;
        }
        catch (Exception e)
        {
            Log.Error($"The scene \"{scene.Name}\" can't be read, and the title comes instead. Install the game anew if that happens again", e);
            return Complete(World.Current.BeginScene(Constants.SceneNames.MAIN_MENU));
        }
    }

    private static IEnumerator<Wait> LoadScene(string sceneName, ILoadingView? cover, Action? afterLoad, object? customParameter)
    {
        try
        {
            StopGame(sceneName);
            var scene = World.Current.BeginScene(sceneName);
            // Real time: whoever holds the game's time still may let go only when his scene ends.
            for (float left = sForcedDelay; left > 0; left -= Clock.UnscaledDelta) yield return Wait.Frame;
            CleanUp();
            while (sCanReleaseLoading?.Invoke() == false) yield return Wait.Frame;
            CustomParameter = customParameter;
            scene = Complete(scene);
            // On the title, a game that still ran would be saved again when the player quits, even if he has deleted it.
            if (scene.Name == Constants.SceneNames.MAIN_MENU && GameStateManager.HasGameAssigned) GameStateManager.EndPlaySession();
            Open(scene);
            GC.Collect();                                // the old scene, while nobody sees the halt
            yield return Wait.Frame;                     // in which the new objects begin
            StartGame(scene.Name);
            yield return Wait.EndOfFrame;
        }
        finally
        {
            IsLoading = false;
            cover.Alive()?.Close();
        }
        afterLoad?.Invoke();
    }

    /// <summary>The same without cover and waiting, for those who begin in the middle of the game: developers, tests and play scripts.</summary>
    public static void LoadAtOnce(string sceneName)
    {
        StopGame(sceneName);
        CleanUp();
        Open(World.Current.Content.BeginScene(sceneName));
        StartGame(sceneName);
    }

    // ---- the parts of a load

    private static void StopGame(string sceneName)
    {
        PhysicsPauseManager.Instance.Pause(nameof(LoadingManager));
        PoolManager.Instance.SetLock(true);
        PoolManager.Instance.PushAllElements();
        Tell(OnBeginLoadingLevel, sceneName);
        DifficultyManager.INSTANCE.CheckDifficultyUpdates();
        GraphicSettingsManager.INSTANCE.CheckGraphicSettingsUpdates();
    }

    private static void CleanUp()
    {
        LayerManager.Instance.ClearAllLayers();
        PersistenceBridge.PersistenceManager.Save();
        PoolManager.Instance.RechargePools();
    }

    private static void Open(SceneLoading scene)
    {
        PoolInitializer.GeneratePools(scene.Name);
        PoolManager.Instance.SetLock(false);
        World.Current.OpenScene(scene);
    }

    private static void StartGame(string sceneName)
    {
        TimeScalePauseManager.Instance.Pause(nameof(LoadingManager));
        Tell(OnLevelDidLoad, sceneName);
        PhysicsPauseManager.Instance.Resume(nameof(LoadingManager));
        TimeScalePauseManager.Instance.Resume(nameof(LoadingManager));
    }

    private static void Tell(LoadingHandler? handlers, string sceneName) => Listeners.Tell(handlers, handler => handler(sceneName), $"\"{sceneName}\" loads");
}
