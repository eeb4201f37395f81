/*
 * Hands the game's questions on to PlayFabManager and simplifies what comes back. Two adapters do
 * the work: Succeeded turns a status into true or false, and Result drops the status and passes on
 * the value, null included. Nothing is stored or waited for here, so when a callback runs is up to
 * PlayFabManager. The static import lets its operations be called by their bare names.
 */
using static PlayFabManager;

/// <summary>The backend as the game asks it: a plain answer, or null when it has failed. See <see cref="PlayFabManager"/> for the operations.</summary>
public static class LeaderboardsManager
{
    public static void Authenticate(Action<bool>? callback) => Login(Succeeded(callback));

    public static void ReportScore(int score, LeaderboardIdType leaderboardIdType, Action<bool>? callback) => SendScore(score, leaderboardIdType, Succeeded(callback));

    public static void GetCurrentTournamentEndDate(Action<DateTime?>? callback) => GetTodayEndDate(Result(callback));

    /// <summary>
    /// Needs the class name in front: the method of the same name here hides the one from the
    /// static import.
    /// </summary>
    public static void GetServerTime(Action<DateTime?>? callback) => PlayFabManager.GetServerTime(Result(callback));

    public static void GetPreviousTopPlayerScores(LeaderboardIdType overallId, Action<TournamentRankData?>? callback) => GetYesterdayTopPlayerScores(overallId, Result(callback));

    public static void GetPreviousPlayerScores(int tournamentStage, Action<TournamentRankData?>? callback) => GetPlayerYesterdayScores(tournamentStage, Result(callback));

    public static void GetPlayerLastScores(int tournamentStage, DateTime lastTournamentEndDate, Action<TournamentRankData?>? callback) =>
        PlayFabManager.GetPlayerLastScores(tournamentStage, lastTournamentEndDate, Result(callback));

    public static void GetPreviousLeaderboard(int lastTournamentStage, Action<List<TournamentRankData>?>? callback) => GetYesterdayTop3Leaderboard(lastTournamentStage, Result(callback));

    /// <summary>Null also when the tournament has ended.</summary>
    public static void SetScoresAndGetCurrentPlayerPosition(int overallScore, int tournamentStage, Action<TournamentRankData?>? callback) =>
        SetScoresAndGetPlayerPartialPosition(overallScore, tournamentStage, Result(callback));

    /// <summary>The backend keeps no such thing: answers null at once.</summary>
    public static void GetPreviousPlayerPositions(int tournamentStage, Action<TournamentRankData?>? callback) => callback?.Invoke(null);

    /// <summary>The backend has no screen of its own.</summary>
    public static void ShowLeaderboard() { }

    /// <summary>0 when it has failed.</summary>
    public static void GetPlayerCurrencyLegacy(Action<int>? callback) => PlayFabManager.GetPlayerCurrencyLegacy((_, amount) => callback?.Invoke(amount ?? 0));

    public static void GetIfPlayerWonTournamentPrize(Action<bool?>? callback) => PlayFabManager.GetIfPlayerWonTournamentPrize(Result(callback));

    public static void GetAndResetPlayerTournamentPrize(Action<List<TournamentRankData>?>? callback) => ResetPlayerPrizeStatistics(Result(callback));

    /// <summary>
    /// A null callback is wrapped too, so PlayFabManager gets a delegate in either case. Any status
    /// but Success comes out as false.
    /// </summary>
    private static Action<PlayfabStatus> Succeeded(Action<bool>? callback) => status => callback?.Invoke(status == PlayfabStatus.Success);

    /// <summary>
    /// T follows the callback: for GetServerTime it is DateTime? and not DateTime, so a missing
    /// answer stays null instead of turning into a default date.
    /// </summary>
    private static Action<PlayfabStatus, T> Result<T>(Action<T>? callback) => (_, result) => callback?.Invoke(result);
}
