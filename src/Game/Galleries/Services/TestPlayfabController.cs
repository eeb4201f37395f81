/*
 * Wires the buttons of two developer galleries to LeaderboardsManager and PlayFabManager. In the
 * first controller each handler gives its call to Run, which logs the button and then makes the
 * call; handlers with a callback log the status that comes back, while those that pass null log
 * nothing of the answer themselves. The second controller calls LeaderboardsManager directly,
 * without that log line, and echoes typed digits in a text.
 */
using System.Runtime.CompilerServices;
using System.Text.Json;

/// <summary>"gallery backend": every operation of the backend, on the first region's board.</summary>
public sealed class TestPlayfabController : LogScreen
{
    private const LeaderboardIdType BOARD = LeaderboardIdType.TropicalForestOverall;
    private const int STAGE = 1;

    /// <summary>
    /// The compiler fills in the name of the calling method, so a click on the score button logs
    /// "OnClickSendScore". This holds only while handlers call Run themselves and leave the second
    /// argument out. The call comes as a delegate so that the name is logged before any of it runs.
    /// </summary>
    private static void Run(Action call, [CallerMemberName] string button = "")
    {
        Log.Info(button);
        call();
    }

    /// <summary>
    /// Runs inside the delegates given to Run, so the score is logged after the button's name and
    /// before the score is sent.
    /// </summary>
    private static int DrawScore()
    {
        int score = RandomSource.Range(1, 1000);
        Log.Info($"score: {score}");
        return score;
    }

    public void OnClickAuthenticate() => Run(() => LeaderboardsManager.Authenticate(null));
    public void OnClickSendScore() => Run(() => LeaderboardsManager.ReportScore(DrawScore(), BOARD, null));

    public void OnClickGetLeaderboard() =>
        Run(() => PlayFabManager.GetLeaderboard(BOARD, 1, PlayFabManager.CURRENT_VERSION, (status, board) => Log.Info($"{status} {JsonSerializer.Serialize(board)}")));

    /// <summary>
    /// The format "s" is sortable and the same in every culture, but shows no time zone.
    /// </summary>
    public void OnClickGetLeaderboardResetDateTime() => Run(() => PlayFabManager.GetLeaderboardResetDateTime(BOARD, (status, date) => Log.Info($"{status} {date:s}")));
    public void OnClickGetPlayerCurrencyV2() => Run(() => PlayFabManager.GetPlayerCurrencyV2((status, amount) => Log.Info($"{status} {amount}")));
    public void OnClickResetPlayerCurrencyV2() => Run(() => PlayFabManager.ResetPlayerCurrencyV2(status => Log.Info($"{status}")));
    public void OnClickGetPlayerCurrencyLegacy() => Run(() => PlayFabManager.GetPlayerCurrencyLegacy(null));
    public void OnClickResetPlayerCurrencyLegacy() => Run(() => PlayFabManager.ResetPlayerCurrencyLegacy(null));
    public void OnClickGetPreviousTopPlayerScores() => Run(() => LeaderboardsManager.GetPreviousTopPlayerScores(BOARD, null));
    public void OnClickSetScoresAndGetCurrentPlayerPosition() => Run(() => LeaderboardsManager.SetScoresAndGetCurrentPlayerPosition(DrawScore(), STAGE, null));
    public void OnClickGetPlayerStatistics() => Run(() => PlayFabManager.GetPlayerStatistics(null));
    public void OnClickResetPlayerPrizes() => Run(() => PlayFabManager.ResetPlayerPrizeStatistics(null));
    public void OnClickGetPreviousPlayerScores() => Run(() => PlayFabManager.GetPlayerYesterdayScores(STAGE, null));
    public void OnClickGetPreviousLeaderboard() => Run(() => LeaderboardsManager.GetPreviousLeaderboard(STAGE, null));
    public void OnClickGetServerTime() => Run(() => LeaderboardsManager.GetServerTime(null));
}

/// <summary>"gallery ranking": the backend as the game asks it, with nobody listening to the answers.</summary>
public sealed class TestRankingController : Behaviour
{
    [Content("shows the digits that are typed; no button reads it")] private UiText _reportScoreInput = null!;

    protected override void OnFrame()
    {
        // Clears the whole text, not one digit. It comes before the loop, so a digit pressed in
        // the same frame stays.
        if (World.Input.IsPressed(Key.Backspace)) _reportScoreInput.Text = "";
        // Relies on the keys lying in a row from Digit1 to Digit9 with Digit0 after them: Digit1
        // gives (0 + 1) % 10 = 1, and Digit0 gives (9 + 1) % 10 = 0.
        for (var key = Key.Digit1; key <= Key.Digit0; key++)
            if (World.Input.IsPressed(key)) _reportScoreInput.Text += (key - Key.Digit1 + 1) % 10;
    }

    public void OnClickAuthenticate() => LeaderboardsManager.Authenticate(null);
    public void OnClickShowLeaderboard() => LeaderboardsManager.ShowLeaderboard();
    public void OnClickReportScore() { }
    public void OnClickGetTournamentEndDate() => LeaderboardsManager.GetCurrentTournamentEndDate(null);
    public void OnClickGetTopPlayerNames() => LeaderboardsManager.GetPreviousTopPlayerScores(LeaderboardIdType.DesertOverall, null);
    public void OnClickSetScoresAndGetPlayerActualPosition() => LeaderboardsManager.SetScoresAndGetCurrentPlayerPosition(overallScore: 6, tournamentStage: 1, null);
    public void OnClickGetPlayerPreviousPositions() => LeaderboardsManager.GetPreviousPlayerPositions(tournamentStage: 1, null);
}
