namespace vorel.Corvane.Characters;

// What the hero learns when he starts in a level: what he has lost to the rival, and how yesterday's tournament went.
public sealed partial class MainCharacter
{
    private const float CHECK_IF_FREE = 0.5f;                    // seconds

    private static bool sHasDiedToDaved;

    /// <summary>The hero is idle and the HUD is shown: a dialog or a box may open.</summary>
    public bool IsFreeForNews => StateMachine.CurrentState is VudOverState_Idle && OnScreenController.IsShowing;

    /// <summary>Dropped if he leaves the scene before.</summary>
    public void WhenFreeForNews(Action tell)
    {
        SchedulePayload? check = null;
        check = Every(CHECK_IF_FREE, () =>
        {
            if (!IsFreeForNews) return;
            check!.Stop();
            tell();
        });
    }

    /// <inheritdoc cref="TournamentManager.LoseToDaved"/>
    public void CheckIfDiedToDaved()
    {
        if (!sHasDiedToDaved) return;
        sHasDiedToDaved = false;
        WhenFreeForNews(TournamentManager.LoseToDaved);
    }

    /// <inheritdoc cref="TournamentManager.CheckPrize"/>
    public void CheckTournamentPrize() => TournamentManager.CheckPrize(this);
}
