using static PlayFabManager;

namespace Corvane.Game.Tests.Online;

public sealed class BackendTests : ServiceTestBase
{
    private const string CALENDAR = "Board TropicalForestOverall-10028 0 1";

    private void Score(int slot, int score)
    {
        Play(slot);
        Assert.True(Await<bool>(answer => LeaderboardsManager.ReportScore(score, LeaderboardIdType.SwampOverall, answer)));
    }

    private (int Rank, int Score)? OwnResult() => Await<TournamentRankData?>(answer => LeaderboardsManager.GetPreviousPlayerScores(2, answer)) is { } own ? (own.rank, own.score) : null;

    private void LogIn()
    {
        Assert.True(Await<bool>(LeaderboardsManager.Authenticate));
        Backend.Requests.Clear();
    }

    [Fact]
    public void Operations_take_turns_after_one_login()
    {
        Play(2);
        GetServerTime((_, _) =>
        {
            GetPlayerStatistics(null);
            Backend.Requests.Add("callback");
        });
        GetTodayEndDate(null);
        Game.Run(1);
        Assert.Equal(["Login u77_ANDROID_2", "Name Ana", "GetTime", "callback", CALENDAR, "GetPlayerStatistics"], Backend.Requests);
    }

    [Fact]
    public void Without_a_game_or_a_sign_in_nothing_is_sent()
    {
        Assert.False(Await<bool>(LeaderboardsManager.Authenticate));
        Play(1);
        (Games.Request, Games.Fault) = ("SignIn", Fault.Fails);
        Assert.False(Await<bool>(LeaderboardsManager.Authenticate));
        Assert.Empty(Backend.Requests);
        Games.Release();
        Assert.True(Await<bool>(LeaderboardsManager.Authenticate));
    }

    [Theory]
    [InlineData(0, 2, PlayfabStatus.Success, new[] { CALENDAR, "GetTime", "Write SwampOverall-10028=1234" })]
    [InlineData(1, 2, PlayfabStatus.TournamentEnded, new[] { CALENDAR })]
    [InlineData(0, 5, PlayfabStatus.Error, new[] { CALENDAR, "GetTime" })]
    public void A_score_counts_only_for_the_tournament_that_runs(int secondsEarlier, int stage, PlayfabStatus expected, string[] requests)
    {
        Play(1).tournamentEndDate = Midnight.AddSeconds(-secondsEarlier);
        LogIn();
        var (status, record) = Await<PlayfabStatus, TournamentRankData?>(answer => SetScoresAndGetPlayerPartialPosition(1234, stage, answer));
        Assert.Equal(expected, status);
        Assert.Equal(requests, Backend.Requests);
        Assert.Equivalent(expected == PlayfabStatus.Success ? new TournamentRankData() : null, record);
    }

    [Fact]
    public void Slots_are_ranked_after_midnight_and_a_clock_that_goes_back_loses_nothing()
    {
        Score(1, 30);
        Score(2, 50);
        Score(3, 30);
        Assert.Equal((0, 0), OwnResult());
        WallClock.Set(Midnight);
        Restart();
        Score(1, 7);
        Assert.Equal(Midnight.AddDays(1), Await<DateTime?>(LeaderboardsManager.GetCurrentTournamentEndDate));
        Assert.Equal((2, 30), OwnResult());
        var winner = Await<TournamentRankData?>(answer => LeaderboardsManager.GetPreviousTopPlayerScores(LeaderboardIdType.SwampOverall, answer))!;
        Assert.Equal((1, "Ana", 50), (winner.rank, winner.name, winner.score));
        Assert.Equal([50, 30, 30], Await<List<TournamentRankData>?>(answer => LeaderboardsManager.GetPreviousLeaderboard(2, answer))!.ConvertAll(record => record.score));

        WallClock.Set(Morning.AddDays(-3));
        Score(1, 99);
        WallClock.Set(Midnight.AddDays(1));
        Assert.Equal((1, 7), OwnResult());
        Assert.Null(Await<List<TournamentRankData>?>(answer => LeaderboardsManager.GetPreviousLeaderboard(2, answer)));
    }

    [Theory]
    [InlineData(1.0, 30)]
    [InlineData(0.5, 7)]
    [InlineData(0.0, null)]
    [InlineData(1.5, null)]
    public void A_result_is_found_by_its_end_date_for_one_day(double daysBeforeReset, int? score)
    {
        Score(1, 30);
        WallClock.Set(Midnight);
        Score(1, 7);
        Assert.Equal(score, Await<TournamentRankData?>(answer => LeaderboardsManager.GetPlayerLastScores(2, Midnight.AddDays(1 - daysBeforeReset), answer))?.score);
    }

    [Fact]
    public void A_score_that_waits_in_the_queue_stays_with_the_slot_that_sent_it()
    {
        Play(1);
        GetServerTime(null);
        SendScore(30, LeaderboardIdType.SwampOverall, null);
        Score(2, 50);
        WallClock.Set(Midnight);
        Play(1);
        Assert.Equal((2, 30), OwnResult());
    }

    [Theory]
    [InlineData("Login", Fault.Fails)]
    [InlineData("Login", Fault.Held)]
    [InlineData("Name", Fault.Fails)]
    [InlineData("GetTime", Fault.Throws)]
    [InlineData("GetTime", Fault.Held)]
    public void A_request_that_goes_wrong_ends_its_operation_once_and_the_queue_goes_on(string request, Fault fault)
    {
        Play(1);
        (Backend.Request, Backend.Fault) = (request, fault);
        Clock.Scale = 0;
        var answers = new List<(PlayfabStatus, DateTime?)>();
        GetServerTime((status, time) =>
        {
            answers.Add((status, time));
            Backend.Release();
        });
        GetTodayEndDate((status, date) => answers.Add((status, date)));
        Game.Run(14.9f);
        Assert.Equal(fault == Fault.Held, answers.Count == 0);
        Game.Run(1);
        Assert.Equal([(PlayfabStatus.Error, null), (PlayfabStatus.Success, Midnight)], answers);
    }

    [Fact]
    public void A_caller_that_has_gone_with_its_scene_is_logged_and_holds_nobody_up()
    {
        Play(1);
        GetServerTime((_, _) => throw new InvalidOperationException("its scene is gone"));
        Game.World.GoTo("gallery physics");
        Assert.Equal(Midnight, Await<DateTime?>(LeaderboardsManager.GetCurrentTournamentEndDate));
        Assert.Contains("its scene is gone", Assert.Single(Game.TakeErrors()));
    }

    [Theory]
    [InlineData("{\"Statistics\":[{\"Na")]
    [InlineData("{\"Statistics\":null}")]
    [InlineData("[1]")]
    public void A_damaged_player_falls_back_to_the_version_before(string damage)
    {
        Score(1, 30);
        Score(1, 40);
        File.WriteAllText(Game.World.Data.In("Cloud/Players/u77_ANDROID_1.json"), damage);
        Score(2, 20);
        WallClock.Set(Midnight);
        Score(1, 5);
        Assert.Equal((1, 30), OwnResult());
    }

    [Theory]
    [InlineData("DesertQuality-Prize", true, new[] { 10, 20 }, "Write SwampQuality-Prize=0 DesertQuality-Prize=0")]
    [InlineData("MoonOverall-Prize", true, null, "GetPlayerStatistics")]
    public void Prizes_are_taken_in_one_write_or_not_at_all(string second, bool hasWon, int[]? prizes, string lastRequest)
    {
        Score(1, 30);
        Assert.False(Await<bool?>(LeaderboardsManager.GetIfPlayerWonTournamentPrize));
        Await<EmptyResult>(answer => OnlineServices.Backend.Send(
            new UpdatePlayerStatisticsRequest([new("SwampQuality-Prize", 10), new("SwampOverall-Prize", 0), new(second, 20)]), answer, _ => { }));
        Assert.Equal(hasWon, Await<bool?>(LeaderboardsManager.GetIfPlayerWonTournamentPrize));
        var taken = Await<List<TournamentRankData>?>(LeaderboardsManager.GetAndResetPlayerTournamentPrize);
        Assert.Equal(prizes, taken?.Select(record => record.prize).ToArray());
        Assert.Equal(lastRequest, Backend.Requests[^1]);
        Assert.Equal(prizes is null, Await<bool?>(LeaderboardsManager.GetIfPlayerWonTournamentPrize));
    }

    [Fact]
    public void Coins_of_both_kinds_are_taken_away_once()
    {
        SafeFile.Write(Game.World.Data.In("Cloud/Players/u77_ANDROID_1.json"), """{"Statistics":[],"Currency":{"CO":12},"CurrencyItems":{"":5}}"""u8);
        Play(1);
        Assert.Equal((PlayfabStatus.Success, 12), Await<PlayfabStatus, int>(ResetPlayerCurrencyLegacy));
        Assert.Equal((PlayfabStatus.Success, 0), Await<PlayfabStatus, int>(ResetPlayerCurrencyLegacy));
        Assert.Equal(5, Await<PlayfabStatus, int?>(GetPlayerCurrencyV2).Result);
        Assert.Equal(PlayfabStatus.Success, Await<PlayfabStatus>(ResetPlayerCurrencyV2));
        Assert.Equal(0, Await<PlayfabStatus, int?>(GetPlayerCurrencyV2).Result);
    }
}
