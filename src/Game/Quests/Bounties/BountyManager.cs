using vorel.Corvane.Characters;
using static vorel.Utils.GameTimeScheduler;

/// <summary>The hunt of the day: draws it, counts its time down, and fails it when the day is over.</summary>
public sealed partial class BountyManager : Singleton<BountyManager>
{
    private const float COUNTDOWN_STEP = 1, END_CHECK_STEP = 0.5f;       // seconds

    private SchedulePayload? mCountdownSchedule, mPositionCheckSchedule;

    public static bool IsPlayerOnHunt => RunningHunt is not null;

    private static QuestProgress? RunningHunt => QuestSystemManager.ActiveQuests.First(static progress => progress.Data.Tasks[0] is TaskBountyKillData);

    /// <summary>Null unless the game that is played has a hunt with an end.</summary>
    private static TimeSpan? TimeLeft =>
        GameStateManager.ActiveGameState is { bountyDate.Ticks: > 0 } game && IsPlayerOnHunt ? game.bountyDate - WallClock.UtcNow : null;

    /// <summary>Of the leader: that of the region after the last one that is unlocked.</summary>
    public static Type GetPlayerTier() =>
        IsUnlocked(BountyMapRegionUnlock.DarkForest) ? typeof(Tier4)
        : IsUnlocked(BountyMapRegionUnlock.Swamp) ? typeof(Tier3)
        : IsUnlocked(BountyMapRegionUnlock.Tropical) ? typeof(Tier2)
        : typeof(Tier1);

    private static bool IsUnlocked(BountyMapRegionUnlock region) =>
        GameConfigurations.Instance.AllQuests.First(quest => quest.UnlockBountyMapRegion == region)?.GetQuestState() == QuestStates.Completed;

    // ---- the time

    public void StartHuntCountdown()
    {
        StopHuntCountdown();
        mCountdownSchedule = this.Every(COUNTDOWN_STEP, CountDown, ScheduleType.TimeScaleIndependent);
    }

    public void StopHuntCountdown()
    {
        mCountdownSchedule?.Stop();
        mPositionCheckSchedule?.Stop();
        mCountdownSchedule = mPositionCheckSchedule = null;
    }

    private void CountDown()
    {
        if (TimeLeft is not { } left) StopHuntCountdown();
        else if (left > TimeSpan.Zero) QuestTracker.Instance.UpdateTime(left);
        else ShowEndHuntMessage();
    }

    /// <summary>Fails the hunt as soon as the hero has nothing else on his hands.</summary>
    public void ShowEndHuntMessage()
    {
        StopHuntCountdown();
        mPositionCheckSchedule = this.Every(END_CHECK_STEP, TryFailHunt, ScheduleType.TimeScaleIndependent);
    }

    private void TryFailHunt()
    {
        if (MainCharacter.Instance.Alive()?.StateMachine.CurrentState is not VudOverState_Idle || !OnScreenController.IsShowing || LoadingManager.IsBusy) return;
        StopHuntCountdown();
        if (RunningHunt is { } hunt) QuestSystemManager.FailQuest(hunt);
    }
}
