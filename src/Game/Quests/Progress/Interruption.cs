using vorel.Corvane.Characters;

/// <summary>Windows, cards, banners, dialogs and lessons that come by themselves ask here whether now is the time.</summary>
public static class Interruption
{
    private const double JUST = 0.1;                             // seconds

    private static double sWatchedUntil;

    static Interruption() => ProcessState.OnReset(() => sWatchedUntil = 0);

    /// <summary>Something happens that one plays for, and no card may cover it.</summary>
    public static void LetWatch(float seconds) => sWatchedUntil = Math.Max(sWatchedUntil, Clock.Now + seconds);

    /// <summary>
    /// Not in a locked fight, nor over a dying hero or <see cref="LetWatch">a sight</see>, nor while a gate is shown or time stands still: a window couldn't
    /// close then. Nor over a stroke, a charge or a fish on the line, unless a menu has stopped him in it.
    /// </summary>
    public static bool IsAllowed => Clock.Now >= sWatchedUntil && !Fight.IsLockedIn && !LoadingManager.IsBusy && !GateShowcase.IsRunning && !TimeScalePauseManager.Instance.IsPaused
        && MainCharacter.Instance.Alive() is { IsDying: false } hero && (MenuView.Instance.IsOpen || !IsBusy(hero));

    // A scene that takes the controls keeps a charge as it is, and may itself wait for a card.
    private static bool IsBusy(MainCharacter hero) => hero.IsSpecialAttackTriggered && !hero.IsWithoutControl || hero.StateMachine.CurrentState is AbstractVudOverState_Attacking or VudOverState_MinigameFishing;

    /// <summary>When the player has closed the last talk, card or window of a new thing; the game's time.</summary>
    public static double ReadAt =>
        Math.Max(DialogManager.EndedAt, Math.Max(NewQuestView.Instance.Alive()?.ClosedAt ?? double.MinValue, ControllerHUD.Instance.Alive()?.ItemPopup.NewItem.ClosedAt ?? double.MinValue));

    /// <summary>For whatever comes right after: he may press once too often.</summary>
    public static bool HasJustRead => Clock.Now - ReadAt < JUST;

    /// <summary>Something is shown, or comes next: the level's name, a card, a dialog, a menu.</summary>
    public static bool IsRunning => LoadingManager.IsBusy || TransitionLevelManager.CurrentLevel.Alive() is not { IsIntroRunning: false }
        || LayerManager.Instance.LayerCount > 0 || QuestSystemManager.IsSequenceRunning || DialogManager.IsDialogHappening;
}
