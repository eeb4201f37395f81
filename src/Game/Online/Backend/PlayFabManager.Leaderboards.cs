/// <summary>The board of a region. Tournament stage 1 is the first.</summary>
public enum LeaderboardIdType { TropicalForestOverall = 0, SwampOverall = 1, DarkForestOverall = 2, DesertOverall = 3 }

// Scores, boards and the tournament calendar. Every reset of a board begins a new version of its statistic.
public static partial class PlayFabManager
{
    /// <summary>
    /// Appended to the enum member's name, as in TropicalForestOverall-10028. Renaming a member of
    /// LeaderboardIdType therefore addresses another statistic.
    /// </summary>
    public const string LEADERBOARD_VERSION_SUFIX = "-10028";
    /// <summary>
    /// A marker, not a version: VersionOrCurrent turns it into null before the request is sent.
    /// </summary>
    public const int CURRENT_VERSION = int.MinValue;

    /// <summary>
    /// STAGES must match the number of boards in LeaderboardIdType, since WithBoardOf casts any
    /// stage up to it.
    /// </summary>
    private const int STAGES = 4, PODIUM = 3;

    /// <summary>All boards are reset together; this one stands for them.</summary>
    private const LeaderboardIdType CALENDAR_BOARD = LeaderboardIdType.TropicalForestOverall;

    // ---- the calendar; all dates are UTC

    public static void GetServerTime(Action<PlayfabStatus, DateTime?>? callback) =>
        Queue(callback, operation => Playfab_GetServerTime(operation, time => operation.Succeed(time)));

    public static void GetLeaderboardResetDateTime(LeaderboardIdType leaderboardIdType, Action<PlayfabStatus, DateTime?>? callback) =>
        Queue(callback, operation => Playfab_GetLeaderboardResetDateTime(operation, leaderboardIdType, reset => operation.Succeed(reset)));

    /// <summary>When the running tournament and the hunt of the day end.</summary>
    public static void GetTodayEndDate(Action<PlayfabStatus, DateTime?>? callback) => GetLeaderboardResetDateTime(CALENDAR_BOARD, callback);

    // ---- scores

    public static void SendScore(int scoreToSend, LeaderboardIdType leaderboardIdType, Action<PlayfabStatus>? callback) =>
        Queue(WithoutResult(callback), operation => Playfab_SendScore(operation, scoreToSend, leaderboardIdType, () => operation.Succeed()));

    /// <summary>Hands in a score, unless the tournament that the game has entered is over. The record only says that it worked: it is empty.</summary>
    public static void SetScoresAndGetPlayerPartialPosition(int overallScore, int tournamentStage, Action<PlayfabStatus, TournamentRankData?>? callback) =>
        Queue(callback, operation => Playfab_GetLeaderboardResetDateTime(operation, CALENDAR_BOARD, endDate =>
        {
            // The dates must be exactly equal, so the game has to keep the end date just as the
            // backend gave it. Without a game the right side is null, which differs from every
            // date and also ends as TournamentEnded. The server's time itself is dropped, but the
            // score is sent only from its callback, after the backend has answered.
            if (endDate != operation.Game?.tournamentEndDate) operation.End(PlayfabStatus.TournamentEnded);
            else Playfab_GetServerTime(operation, _ => WithBoardOf(operation, tournamentStage, board =>
                Playfab_SendScore(operation, overallScore, board, () => operation.Succeed(new()))));
        }));

    public static void GetPlayerStatistics(Action<PlayfabStatus, GetPlayerStatisticsResult?>? callback) =>
        Queue(callback, operation => operation.Send(new GetPlayerStatisticsRequest(), operation.Succeed));

    // ---- boards

    /// <param name="versionNumber">Or <see cref="CURRENT_VERSION"/>.</param>
    public static void GetLeaderboard(LeaderboardIdType leaderboardIdType, int resultCounts, int versionNumber, Action<PlayfabStatus, GetLeaderboardResult?>? callback) =>
        Queue(callback, operation => Playfab_GetLeaderboard(operation, leaderboardIdType, resultCounts, versionNumber, operation.Succeed));

    /// <summary>The winner of the last tournament; an empty record when nobody took part.</summary>
    public static void GetYesterdayTopPlayerScores(LeaderboardIdType overallId, Action<PlayfabStatus, TournamentRankData?>? callback) =>
        Queue(callback, operation => GetYesterdayBoard(operation, overallId, 1, entries => operation.Succeed(RecordOf(entries.First(), stage: 0, withName: true))));

    /// <summary>The player's place in the last tournament; rank and score are 0 when he took no part.</summary>
    public static void GetPlayerYesterdayScores(int lastTournamentStage, Action<PlayfabStatus, TournamentRankData?>? callback) =>
        Queue(callback, operation => WithBoardOf(operation, lastTournamentStage, board => Playfab_GetLeaderboard(operation, board, 1, CURRENT_VERSION, today =>
            Playfab_GetLeaderboardAroundPlayer(operation, board, today.Version - 1, own => operation.Succeed(RecordOf(own, lastTournamentStage, withName: true))))));

    /// <summary>The player's place in the tournament that ended at that date, which must not be older than the last one.</summary>
    public static void GetPlayerLastScores(int lastTournamentStage, DateTime lastTournamentEndDate, Action<PlayfabStatus, TournamentRankData?>? callback) =>
        Queue(callback, operation => WithBoardOf(operation, lastTournamentStage, board => Playfab_GetLeaderboard(operation, board, 1, CURRENT_VERSION, today =>
        {
            // Counts one version for each day. If the running version is 40 and the next reset is
            // one day after the given end, pastDays is 1 and version 39 is read. Two days fail,
            // and so does null, which PastDays gives when the tournament still runs or the board
            // has no reset. Rounding absorbs small differences in time, but exactly a day and a
            // half becomes 2.
            if (PastDays(today.NextReset, lastTournamentEndDate) is not (< 2 and var pastDays)) operation.Fail();
            else Playfab_GetLeaderboardAroundPlayer(operation, board, today.Version - pastDays, own => operation.Succeed(RecordOf(own, lastTournamentStage, withName: false)));
        })));

    /// <summary>None for the tournament that still runs.</summary>
    private static int? PastDays(DateTime? nextReset, DateTime endDate) =>
        nextReset is { } reset && reset != endDate ? (int)Math.Round((reset - endDate).TotalDays, MidpointRounding.ToEven) : null;

    /// <summary>Fails when fewer than three took part.</summary>
    public static void GetYesterdayTop3Leaderboard(int lastTournamentStage, Action<PlayfabStatus, List<TournamentRankData>?>? callback) =>
        Queue(callback, operation => WithBoardOf(operation, lastTournamentStage, board => GetYesterdayBoard(operation, board, PODIUM, entries =>
        {
            // The request asks for at most three entries, so any other count means that the podium
            // is incomplete.
            if (entries.Count != PODIUM) operation.Fail();
            else operation.Succeed(entries.ConvertAll(entry => RecordOf(entry, lastTournamentStage, withName: false)));
        })));

    /// <summary>
    /// Takes two requests, because the last version is known only relative to the running one. The
    /// first asks for a single row and uses just its Version; with 7 running, the second reads 6.
    /// </summary>
    private static void GetYesterdayBoard(Operation operation, LeaderboardIdType board, int count, Action<List<PlayerLeaderboardEntry>> next) =>
        Playfab_GetLeaderboard(operation, board, 1, CURRENT_VERSION, today =>
            Playfab_GetLeaderboard(operation, board, count, today.Version - 1, yesterday => next(yesterday.Leaderboard)));

    /// <summary>
    /// Stages count from 1 and boards from 0: stage 3 becomes 2, DarkForestOverall. Outside 1 to 4
    /// the operation fails and next is not called.
    /// </summary>
    private static void WithBoardOf(Operation operation, int stage, Action<LeaderboardIdType> next)
    {
        if (stage is < 1 or > STAGES) operation.Fail();
        else next((LeaderboardIdType)(stage - 1));
    }

    /// <summary>
    /// Positions arrive here already counted from 1, so rank 0 can stand for no entry. The date and
    /// the number of players are not known from an entry and stay unset.
    /// </summary>
    private static TournamentRankData RecordOf(PlayerLeaderboardEntry? entry, int stage, bool withName) =>
        new(entry?.Position ?? 0, withName ? entry?.DisplayName : null, entry?.StatValue ?? 0, date: null, stage, totalPlayers: 0);

    // ---- requests

    private static string StatisticOf(LeaderboardIdType board) => board + LEADERBOARD_VERSION_SUFIX;

    /// <summary>
    /// The requests take null for the running version. Earlier versions pass through unchanged.
    /// </summary>
    private static int? VersionOrCurrent(int versionNumber) => versionNumber == CURRENT_VERSION ? null : versionNumber;

    /// <summary>
    /// Makes new entries in a new list, so position 0 becomes 1 and the backend's own result stays
    /// as it was. Apply it once only: the two methods below that read boards do so, and their
    /// callers must not add 1 again.
    /// </summary>
    private static List<PlayerLeaderboardEntry> CountedFromOne(List<PlayerLeaderboardEntry> entries) => entries.ConvertAll(entry => entry with { Position = entry.Position + 1 });

    /// <summary>
    /// Reads from the top of the board. Version and NextReset are handed on untouched beside the
    /// renumbered entries, and the callers above rely on them to find earlier versions and the end
    /// date.
    /// </summary>
    private static void Playfab_GetLeaderboard(Operation operation, LeaderboardIdType board, int resultCounts, int versionNumber, Action<GetLeaderboardResult> next) =>
        operation.Send(new GetLeaderboardRequest(StatisticOf(board), StartPosition: 0, resultCounts, VersionOrCurrent(versionNumber)),
            result => next(result with { Leaderboard = CountedFromOne(result.Leaderboard) }));

    /// <summary>
    /// The backend answers with one entry or none, so the first is the player's own.
    /// </summary>
    private static void Playfab_GetLeaderboardAroundPlayer(Operation operation, LeaderboardIdType board, int versionNumber, Action<PlayerLeaderboardEntry?> next) =>
        operation.Send(new GetLeaderboardAroundPlayerRequest(StatisticOf(board), VersionOrCurrent(versionNumber)), result => next(CountedFromOne(result.Leaderboard).First()));

    /// <summary>
    /// One row is enough, since only NextReset matters. A board that is never reset has none; the
    /// operation then fails and next does not run.
    /// </summary>
    private static void Playfab_GetLeaderboardResetDateTime(Operation operation, LeaderboardIdType board, Action<DateTime> next) =>
        Playfab_GetLeaderboard(operation, board, 1, CURRENT_VERSION, result =>
        {
            if (result.NextReset is { } reset) next(reset);
            else operation.Fail();
        });

    /// <summary>
    /// Sends a list of one update, under the same statistic name that the boards are read by.
    /// </summary>
    private static void Playfab_SendScore(Operation operation, int score, LeaderboardIdType board, Action next) =>
        Playfab_UpdatePlayerStatistics(operation, [new(StatisticOf(board), score)], next);

    /// <summary>
    /// The result is empty, so next takes nothing: its call alone says that the update was
    /// answered.
    /// </summary>
    private static void Playfab_UpdatePlayerStatistics(Operation operation, List<StatisticUpdate> updates, Action next) =>
        operation.Send(new UpdatePlayerStatisticsRequest(updates), _ => next());

    /// <summary>
    /// Unwraps the time, in UTC, for the next step; the caller decides whether it ends the
    /// operation or goes on.
    /// </summary>
    private static void Playfab_GetServerTime(Operation operation, Action<DateTime> next) => operation.Send(new GetTimeRequest(), result => next(result.Time));
}
