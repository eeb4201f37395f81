using vorel.Corvane.Characters;

/// <summary>Changes the level: fades to black, loads the next one, and says at which spawn point the hero enters it.</summary>
public static class TransitionLevelManager
{
    private const string FIRST_LEVEL = "Tutorial";

    static TransitionLevelManager() => ProcessState.OnReset(() =>
    {
        (NextArea, NextLetter, IsWaypointing) = (null, 'A', false);
        (CurrentLevel, EvtSceneWillChange, IsFading) = (null, null, false);
    });

    /// <summary>Raised when the fade begins.</summary>
    public static event Action? EvtSceneWillChange;

    public static Level? CurrentLevel { get; private set; }

    /// <summary>Null leads to the first level.</summary>
    public static AreaData? NextArea { get; set; }

    /// <summary>Of the spawn point where the hero enters the next level.</summary>
    public static char NextLetter { get; set; } = 'A';

    /// <summary>The hero enters the next level at its waypoint, whatever the letter.</summary>
    public static bool IsWaypointing { get; set; }

    /// <summary>During the fade to black, before the load.</summary>
    public static bool IsFading { get; private set; }

    public static void ChangeScene(AreaData? area)
    {
        if (!LoadingManager.IsBusy) IsWaypointing = false;
        ChangeScene(area, 'A');
    }

    public static void ChangeSceneThroughWaypoint(AreaData? area)
    {
        if (!LoadingManager.IsBusy) IsWaypointing = true;
        ChangeScene(area, 'A');
    }

    /// <summary>Without a checkpoint, in the first level.</summary>
    public static void ChangeSceneToLastSpawn(GameState game) => ChangeScene(game.LastSpawnArea, game.LastSpawnLetter);

    /// <summary>Ignored while another change is on its way.</summary>
    public static void ChangeScene(AreaData? area, char letter)
    {
        if (LoadingManager.IsBusy) return;
        (NextArea, NextLetter, IsFading) = (area, letter, true);
        AbstractFadeView.CreateAndShow<BlackFadeView>(AbstractFadeView.Mode.FadeIn, withSaveSymbol: true)!.FadeEnded += OnFadeInEnded;
        var hero = MainCharacter.Instance;
        if (hero)
        {
            hero.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.DamageBlink, true);
            if (!hero.IsDead) SubAreaManager.Instance.Alive()?.SaveProgress();
        }
        EvtSceneWillChange?.Invoke();
    }

    private static void OnFadeInEnded()
    {
        IsFading = false;
        LoadingManager.LoadAnotherSceneWithAlias(BlackLoadingView.ALIAS, (NextArea ??= AreaData.FindAreaBySceneName(FIRST_LEVEL))?.SceneName ?? FIRST_LEVEL);
    }

    /// <summary>The hero has found his place in the new level.</summary>
    public static void SetCurrentLevel(Level level) => (CurrentLevel, IsWaypointing) = (level, false);

    /// <summary>A new game begins.</summary>
    public static void Reset() => (NextArea, NextLetter, IsWaypointing, IsFading) = (AreaData.FindAreaBySceneName(FIRST_LEVEL), 'A', false, false);

    public static void ClearNextLevelId() => NextArea = null;
}
