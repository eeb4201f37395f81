using vorel.Corvane.Characters;

/// <summary>How the game begins, whoever runs its frames: the window, a play script or a test.</summary>
public static class GameHost
{
    // Reading it takes a moment, and tests begin many games.
    private static readonly Lazy<ContentLibrary> sContent = new(() => ContentLibrary.Load(ContentLibrary.FindFolder(), typeof(GameHost).Assembly));

    /// <param name="scene">Where to begin at once. Without it comes what players see: the splash, and then the title.</param>
    public static World Begin(DataFolder? data = null, string? scene = null)
    {
        var world = new World(sContent.Value, data) { GoTo = GoTo };
        PhysicsLayerTable.Apply(world.Physics.Layers);
        PlayDeeds.AddTo(world.State);
        PlayFacts.AddTo(world.State);
        world.Ending += GameStateManager.SaveBeforeQuitting;
        world.Ending += OnlineServices.Finish;                   // after the last save, whose cloud copy it waits for
        world.State.Add("control", WhoHasControl);
        world.State.Add("held", WhoHoldsWhat);
        if (scene is null) world.OpenScene(Constants.SceneNames.START);
        else GoTo(scene);
        return world;
    }

    /// <summary>On another thread, for whoever opens a window meanwhile. Should it fail, <see cref="Begin"/> tells.</summary>
    public static void ReadContentAhead() => Task.Run(() => sContent.Value);

    /// <summary>For players: it is done while they look at the splash and the title.</summary>
    public static Thread WarmUpCode() => CodeWarmUp.Start(typeof(World).Assembly, typeof(GameHost).Assembly);

    /// <summary>Screens stand high above the level and behind it, where no camera of the game looks.</summary>
    public static void CreateLayers()
    {
        LayerManager.Initialize(Constants.GAME_WIDTH, Constants.GAME_HEIGHT, Constants.GAME_ORTOGRAPHIC_SIZE, reescale: true);
        (LayerManager.Instance.YOffset, LayerManager.Instance.ZOffset) = (40000, 20000);
    }

    /// <summary>"player" when the hero or the title's first menu obeys and nothing lies over them; otherwise what is in the way.</summary>
    private static string WhoHasControl()
    {
        if (LoadingManager.IsBusy) return "loading";
        if (LayerManager.Instance.LayerCount > 0) return "a screen";
        if (Clock.Scale == 0) return "a pause";
        if (World.Current.Find<MainMenuManager>() is { } title) return !title.isChangingScene && title.CurrentMenu.Alive() is FirstMenu { IsTransitioning: false } ? "player" : "a menu of the title";
        if (MainCharacter.Instance.Alive() is not { } hero) return "no hero";
        if (!OnScreenController.IsShowing) return "a hidden HUD";
        if (hero.StateMachine.CurrentState is VudOverState_ImmobilizedQuickmud) return "player";     // he can cast at a ring
        if (hero.StateMachine.CurrentState is not VudOverState_Idle) return $"{hero.StateMachine.CurrentStateType?.Name}";
        return hero.IsFree ? "player" : "a hero who is held";
    }

    /// <summary>Empty where nobody holds anything: whoever is stuck finds the culprit here.</summary>
    private static object WhoHoldsWhat() => new
    {
        Scene = PhysicsPauseManager.Instance.HeldBy,
        Time = TimeScalePauseManager.Instance.HeldBy,
        Characters = LogicalPauseManager.Instance.HeldBy,
        Hud = OnScreenController.HeldBy,
        Light = FadeSimple.Instance.Alive()?.HeldBy,
        Map = $"{ControllerHUD.Instance.Alive()?.MiniMapLock}",
        Prompt = $"{ControllerHUD.Instance.Alive()?.Subtitles.Lock}",
        Tracker = QuestTracker.Instance.Alive()?.HeldBy,
        Input = $"{MainCharacter.Instance.Alive()?.InputLock}",
        Attack = $"{MainCharacter.Instance.Alive()?.AttackLock}",
    };

    /// <summary>For tests, without a window.</summary>
    public static HeadlessGame InScene(string scene) => new(() => Begin(scene: scene));

    /// <summary>Right into a scene, with everything that players bring up on their way there. In a level, and in the opening that leads to one, a new game runs that nobody keeps.</summary>
    private static void GoTo(string scene)
    {
        World.Current.NewObject(nameof(StartScript)).Add<StartScript>();
        if (!GameStateManager.HasGameAssigned && (scene == nameof(CinematicController.SceneType.Intro) || AreaData.FindAreaBySceneName(scene) is not null)) GameStateManager.BeginUnsavedGame();
        TransitionLevelManager.Reset();
        LoadingManager.LoadAtOnce(scene);
    }
}
