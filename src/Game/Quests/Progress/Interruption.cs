using vorel.Corvane.Characters;

/// <summary>Windows, cards and lessons that come by themselves ask here whether now is the time.</summary>
public static class Interruption
{
    /// <summary>Not over a dying hero, nor while a gate is shown or time stands still: a window couldn't close then.</summary>
    public static bool IsAllowed => !LoadingManager.IsBusy && !GateShowcase.IsRunning && !TimeScalePauseManager.Instance.IsPaused
        && MainCharacter.Instance.Alive() is { IsDying: false };

    /// <summary>Something is shown, or comes next: the level's name, a card, a dialog, a menu.</summary>
    public static bool IsRunning => LoadingManager.IsBusy || TransitionLevelManager.CurrentLevel.Alive() is not { IsIntroRunning: false }
        || LayerManager.Instance.LayerCount > 0 || QuestSystemManager.IsSequenceRunning || DialogManager.IsDialogHappening;
}
