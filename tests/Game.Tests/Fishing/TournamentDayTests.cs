using Corvane.Game.Tests.Online;
using Corvane.Game.Tests.Quests;

namespace Corvane.Game.Tests.Fishing;

/// <summary>The hero stands before the host with a catch of 15 points to hand in; the backend and the clock misbehave.</summary>
public sealed class TournamentDayTests : QuestFixture
{
    private static readonly DateTime sEnd = new(2024, 6, 5);

    private readonly Troubles mBackend = new() { Request = "Write" };

    public TournamentDayTests() : base("Camp")
    {
        WallClock.Set(sEnd.AddHours(-2));
        OnlineServices.Backend = new ServiceTestBase.TroubledBackend(OnlineServices.Backend, mBackend);
        State.MarkDanteMet();
        TournamentManager.Enter(TournamentTier.Tier1, sEnd);
        Do("quest F1b_WeighIn running");
        Do("give Fish_Cup_DMinus 3");
        Do("give Fish_Cup_DPlus 3");
        GoToHost();
    }

    private string TopLayer => Ask("layers[0].name");
    private static int Score => TournamentManager.GetOverallScore(TournamentManager.GetCatch());

    private void GoToHost()
    {
        Scene.GoTo("City");
        Idle(2);
        Scene.Place("the fleet/tournament host", 90, -90);
        Game.Run(0.2f);
    }

    /// <summary>Reads all that comes up meanwhile.</summary>
    private void Idle(int seconds)
    {
        for (int i = 0; i < seconds; i++)
        {
            Game.Run(1);
            Scene.WaitForControl();
        }
    }

    private void TalkUntil(Func<bool> isSo) => Game.RunUntil(() =>
    {
        if (Clock.Frame % 20 == 0 && !isSo()) Game.Press("F");
        return isSo();
    }, 40);

    private void Submit()
    {
        TalkUntil(() => TopLayer == "ConfirmationView");
        TalkUntil(() => WaitingServerResponseView.Instance.IsOpen);
    }

    private void HandIn()
    {
        TalkUntil(() => Quest("F1b_WeighIn").GetQuestState() == QuestStates.Completed);
        Idle(1);
        Assert.Equal((0, 0, 5, true), (State.tournamentStage, Score, State.SpecialCoin, State.needToCheckForTournamentPrize));
    }

    private void AssertNothingIsLost()
    {
        Idle(1);
        Assert.Equal((1, 15, 0, "player", false), (State.tournamentStage, Score, State.SpecialCoin, Ask("control"), PhysicsPauseManager.Instance.IsPaused));
    }

    private void CollectPrize()
    {
        Assert.Equal(QuestStates.Running, Quest("F6_Prize").GetQuestState());
        TalkUntil(() => TournamentFinalResultsView.Instance.IsOpen);
        Game.Step();
        Assert.Equal((true, false), (QuestStatus.IsShowing, QuestStatus.Instance.Find<Camera>()!.Enabled));      // the banner waits behind the result
        TalkUntil(() => State.tournamentPrizeSpecialCoins == 0);
        Idle(2);
        Assert.Equal((15, 1), (State.SpecialCoin, InventoryManager.AmountOfItem(Item("Token_1"))));
    }

    // ---- handing in

    [Theory]
    [InlineData(Fault.Fails), InlineData(Fault.Held)]
    public void A_score_that_fails_or_is_never_answered_can_be_sent_again(Fault fault)
    {
        mBackend.Fault = fault;
        Submit();
        Game.RunUntil(() => Ask("texts[message].text").StartsWith("No answer"), 17);
        AssertNothingIsLost();
        mBackend.Fault = Fault.None;
        HandIn();
    }

    [Fact]
    public void The_wait_can_be_cancelled_after_twelve_seconds_and_a_late_answer_changes_nothing()
    {
        mBackend.Fault = Fault.Held;
        Submit();
        var button = WaitingServerResponseView.Instance.Object.Child("box/cancel")!;
        Game.Press("PAUSE");
        Assert.InRange(Scene.TimeUntil(() => button.Active), 11.5f, 12.1f);
        Assert.True(PhysicsPauseManager.Instance.IsPaused);
        Game.Click(960, 736);
        Game.Run(0.5f);
        Assert.Equal("ConfirmationView", TopLayer);
        mBackend.Release();
        AssertNothingIsLost();
    }

    [Fact]
    public void An_answer_after_a_change_of_scene_changes_nothing()
    {
        mBackend.Fault = Fault.Held;
        Submit();
        Game.Run(1);
        Scene.GoTo("Camp");
        mBackend.Release();
        AssertNothingIsLost();
    }

    [Fact]
    public void An_entry_that_was_saved_without_its_quest_gets_it_at_the_next_talk()
    {
        State.ActiveQuestProgresses.RemoveAll(progress => progress.Data == Quest("F1b_WeighIn"));
        State.CompletedQuests.Remove(Quest("F1a_Cup"));
        TalkUntil(() => Quest("F1a_Cup").GetQuestState() == QuestStates.Running);
    }

    // ---- the clock

    [Fact]
    public void Midnight_under_the_open_catch_ends_the_tournament_once_and_without_award()
    {
        TalkUntil(() => TopLayer == "TournamentSubmitView");
        WallClock.Set(sEnd.AddSeconds(1));
        Submit();
        Game.RunUntil(() => Ask("dialog.line") == "NPC_DANTE_DIALOG_TOURNAMENT_ENDED", 3);
        ReadAll();
        Game.Run(3);
        Assert.Equal((0, 0, 0, QuestStates.Failed, "player"), (State.tournamentStage, Score, State.SpecialCoin, Quest("F1b_WeighIn").GetQuestState(), Ask("control")));
    }

    [Fact]
    public void A_day_that_passes_while_the_host_speaks_still_pays_for_taking_part()
    {
        Game.Press("F");
        WallClock.Set(sEnd.AddSeconds(1));
        TalkUntil(() => Quest("F1b_WeighIn").GetQuestState() == QuestStates.Completed);
        ReadAll();
        Game.Run(3);
        Assert.Equal((0, 5, false, "player"), (State.tournamentStage, State.SpecialCoin, State.needToCheckForTournamentPrize, Ask("control")));
    }

    [Fact]
    public void A_clock_that_goes_back_loses_neither_catch_nor_prize()
    {
        WallClock.Set(sEnd.AddDays(-3));
        AssertNothingIsLost();
        WallClock.Set(sEnd.AddHours(-1));
        HandIn();
        WallClock.Set(sEnd.AddDays(-3));
        GoToHost();
        WallClock.Set(sEnd.AddHours(1));
        GoToHost();
        CollectPrize();
    }

    [Fact]
    public void Another_slot_hears_nothing_of_this_tournament()
    {
        GameStateManager.BeginUnsavedGame();
        Game.Run(3);
        Assert.False(DialogManager.IsDialogHappening);
    }

    // ---- the next day

    [Fact]
    public void A_read_that_fails_or_comes_too_late_leaves_the_prize_for_the_next_scene_and_it_is_paid_once()
    {
        HandIn();
        WallClock.Set(sEnd.AddHours(1));
        (mBackend.Request, mBackend.Fault) = ("GetLeaderboardAroundPlayer", Fault.Fails);
        GoToHost();
        mBackend.Fault = Fault.Held;
        GoToHost();
        Assert.True(State.needToCheckForTournamentPrize);

        Scene.GoTo("Camp");
        mBackend.Release();
        Game.RunUntil(() => State.tournamentPrizeSpecialCoins > 0, 1);
        GoToHost();                                              // before the quest has begun
        Assert.Matches("^1°- .+: 15$", Ask("leaderboard.first"));
        CollectPrize();
        GoToHost();
        Assert.Equal((15, QuestStates.Completed), (State.SpecialCoin, Quest("F6_Prize").GetQuestState()));
    }

    [Fact]
    public void Neither_a_worse_score_from_another_machine_nor_a_folder_that_is_away_costs_the_prize()
    {
        HandIn();
        LeaderboardsManager.ReportScore(3, LeaderboardIdType.TropicalForestOverall, null);
        Game.Run(0.5f);
        WallClock.Set(sEnd.AddHours(1));
        string players = Game.World.Data.In("Cloud/Players");
        Directory.Move(players, players + " away");
        GoToHost();
        Directory.Move(players + " away", players);
        GoToHost();
        Assert.EndsWith(": 15", Ask("leaderboard.first"));
        CollectPrize();
    }

    [Fact]
    public void A_better_score_of_another_slot_wins()
    {
        HandIn();
        var own = GameStateManager.NewGame(GameStateManager.NO_SLOT);
        own[GameStateManager.SaveNames.SAVE_GAMEPLAY] = State;
        GameStateManager.AssignGameState(GameStateManager.NewGame(2));
        LeaderboardsManager.ReportScore(16, LeaderboardIdType.TropicalForestOverall, null);
        Game.Run(0.5f);
        GameStateManager.AssignGameState(own);

        WallClock.Set(sEnd.AddHours(1));
        Game.World.GoTo(Game.World.SceneName);
        Game.RunUntil(() => Ask("texts[message].text").StartsWith("The cup has ended"), 5);
        Scene.WaitForControl();
        Assert.Matches("^2°- .+: 15$", Ask("leaderboard.player"));
        Assert.Equal((false, 0), (State.needToCheckForTournamentPrize, State.tournamentPrizeSpecialCoins));
    }
}
