/// <summary>The one road from a level to the next: knows where the hero will appear.</summary>
public static class TransitionLevelManager
{
    static TransitionLevelManager() => ProcessState.OnReset(() =>
    {
        Reset();
        CurrentLevel = null;
        EvtSceneWillChange = null;
    });

    public static event Action? EvtSceneWillChange;

    public static Level? CurrentLevel { get; private set; }
    public static AreaData? NextArea { get; set; }

    /// <summary>Of the place where the hero enters the next level.</summary>
    public static char NextLetter { get; set; }

    /// <summary>He comes out of the next level's whirlpool, whatever the letter.</summary>
    public static bool IsWaypointing { get; set; }

    public static void ChangeScene(AreaData area, char letter)
    {
        (NextArea, NextLetter) = (area, letter);
        if (SubAreaManager.Instance) SubAreaManager.Instance.SaveProgress();
        EvtSceneWillChange?.Invoke();
        NextFrameScheduler.Schedule(() => World.Current.OpenScene(NextArea.SceneName));
    }

    public static void ChangeSceneThroughWaypoint(AreaData area)
    {
        IsWaypointing = true;
        ChangeScene(area, 'A');
    }

    /// <summary>The hero has found his place in the new level.</summary>
    public static void SetCurrentLevel(Level level) => (CurrentLevel, IsWaypointing) = (level, false);

    public static void Reset() => (NextArea, NextLetter, IsWaypointing) = (null, 'A', false);
}
