using System.Text;
using Status = SavedGameRequestStatus;

/// <summary>
/// The game's way to the games service. Every operation signs in if need be, and ends with exactly one answer: nothing is thrown, and a
/// service that stays silent counts as failed.
/// </summary>
public static class GooglePlayGamesManager
{
    private const string SELECTION_TITLE = "Select saved game X";
    private const int SELECTION_LENGTH = 3;
    private const double UNLOCKED = 100;                         // per cent
    private const float UNTIL_CLOSED = float.PositiveInfinity;   // a screen answers when the player is done with it

    private static IGamesService Service => OnlineServices.Games;

    // ---- the account

    public static bool IsAuthenticated() => Service.User is not null;

    /// <summary>Answers at once when the player is signed in already.</summary>
    public static void Authenticate(Action<SignInStatus>? callback)
    {
        if (IsAuthenticated()) ServiceRequest.Answer(callback, SignInStatus.Success);
        else ServiceRequest.Send(Service.SignIn, SignInStatus.InternalError, SignInStatus.InternalError, callback);
    }

    /// <summary>Answers with access code, user name and user id; all three are empty when it fails.</summary>
    public static void RequestServerSideAccess(Action<string, string, string>? requestServerSideAccessCallback) =>
        Ask<(string Code, string Name, string Id)>(
            answer => Service.RequestServerSideAccess(code => answer((code, Service.User?.UserName ?? "", Service.User?.Id ?? ""))), ("", "", ""),
            access => requestServerSideAccessCallback?.Invoke(access.Code, access.Name, access.Id));

    public static void GetGooglePlayUsername(Action<string>? getGooglePlayUsernameCallback) => Ask(answer => answer(Service.User!.UserName), "", getGooglePlayUsernameCallback);

    private static void Ask<T>(Action<Action<T>> request, Failures<T> failures, Action<T>? callback, float timeout = ServiceRequest.TIMEOUT) =>
        Authenticate(status =>
        {
            if (status == SignInStatus.Success) ServiceRequest.Send(request, failures.Failed, failures.TimedOut, callback, timeout);
            else callback?.Invoke(failures.SignedOut);
        });

    /// <summary>The answers when the service gives none. Where all three are the same, a plain value will do.</summary>
    private readonly record struct Failures<T>(T SignedOut, T Failed, T TimedOut)
    {
        public static implicit operator Failures<T>(T answer) => new(answer, answer, answer);
    }

    // ---- saved games

    public static void OpenFile(string cloudSaveID, Action<Status, SavedGameMetadata?>? savedGameOpenedCallback) =>
        AskAboutSavedGame(answer => Service.Open(cloudSaveID, answer), savedGameOpenedCallback);

    public static void SaveData(string cloudSaveID, string json, TimeSpan totalPlaytime, string description, byte[]? coverPng, Action<Status, SavedGameMetadata?>? savedGameWrittenCallback) =>
        WithOpenFile(cloudSaveID, (game, answer) => Service.Commit(game, new(totalPlaytime, description, coverPng), Encoding.UTF8.GetBytes(json), answer), savedGameWrittenCallback);

    /// <summary>A game that was never written reads as an empty text.</summary>
    public static void LoadData(string cloudSaveID, Action<Status, string?>? savedGameReadCallback) =>
        WithOpenFile(cloudSaveID, (game, answer) =>
            Service.Read(game, (status, data) => answer(status, status == Status.Success ? Encoding.UTF8.GetString(data ?? []) : null)), savedGameReadCallback);

    /// <summary>Success means that it was asked for: the service confirms nothing.</summary>
    public static void DeleteData(string cloudSaveID, Action<Status, SavedGameMetadata?>? savedGameDeletedCallback) =>
        WithOpenFile(cloudSaveID, (game, answer) =>
        {
            Service.Delete(game);
            answer(Status.Success, game);
        }, savedGameDeletedCallback);

    public static void ShowSavesUI(Action<SelectUIStatus, SavedGameMetadata?>? savedGameSelectedCallback) =>
        Ask<(SelectUIStatus Status, SavedGameMetadata? Game)>(answer => Service.ShowSavedGames(SELECTION_TITLE, SELECTION_LENGTH, (status, game) => answer((status, game))),
            new((SelectUIStatus.AuthenticationError, null), (SelectUIStatus.InternalError, null), (SelectUIStatus.InternalError, null)),
            choice => savedGameSelectedCallback?.Invoke(choice.Status, choice.Game), UNTIL_CLOSED);

    private static void WithOpenFile<T>(string cloudSaveID, Action<SavedGameMetadata, Action<Status, T?>> request, Action<Status, T?>? callback) where T : class =>
        OpenFile(cloudSaveID, (status, game) =>
        {
            if (status == Status.Success) AskAboutSavedGame(answer => request(game!, answer), callback);
            else callback?.Invoke(status, null);
        });

    private static void AskAboutSavedGame<T>(Action<Action<Status, T?>> request, Action<Status, T?>? callback) where T : class =>
        Ask<(Status Status, T? Result)>(answer => request((status, result) => answer((status, result))),
            new((Status.AuthenticationError, null), (Status.InternalError, null), (Status.TimeoutError, null)), outcome => callback?.Invoke(outcome.Status, outcome.Result));

    // ---- achievements

    public static void UnlockAchievement(string achievementId, Action<bool>? unlockAchievementCallback) =>
        Ask(answer => Service.ReportProgress(achievementId, UNLOCKED, answer), false, unlockAchievementCallback);

    public static void IncrementAchievement(string achievementId, int step, Action<bool>? incrementAchievementCallback) =>
        Ask(answer => Service.IncrementAchievement(achievementId, step, answer), false, incrementAchievementCallback);

    /// <summary>Answers when the screen was asked for, not when it closes.</summary>
    public static void ShowAchievementUI(Action<bool>? showAchievementUiCallback) => Ask(answer =>
    {
        Service.ShowAchievements();
        answer(true);
    }, false, showAchievementUiCallback);

    // ---- scores

    public static void SendScore(int score, string leaderboardId, string metadata, Action<bool>? sendScoreCallback) =>
        Ask(answer => Service.ReportScore(leaderboardId, score, metadata, answer), false, sendScoreCallback);

    /// <summary>Answers with the page and the owners of its scores, in their order. An empty page has no owners.</summary>
    public static void LoadScores(string leaderboardId, LeaderboardStart start, int amount, LeaderboardCollection collection, LeaderboardTimeSpan timeSpan,
        Action<LeaderboardScoreData?, UserProfile[]?>? loadScoresCallback) =>
        LoadPage(new(leaderboardId, start, collection, timeSpan), amount, page =>
        {
            if (page is not { Valid: true }) loadScoresCallback?.Invoke(null, null);
            else if (page.Scores.Length == 0) loadScoresCallback?.Invoke(page, null);
            else Ask<UserProfile[]?>(answer => Service.LoadUsers(Array.ConvertAll(page.Scores, score => score.UserId), answer), null, users => loadScoresCallback?.Invoke(page, users));
        });

    public static void LoadMoreScores(LeaderboardScoreData page, int amount, Action<LeaderboardScoreData?>? loadMoreScoresCallback) => LoadPage(page.NextPageToken, amount, loadMoreScoresCallback);

    private static void LoadPage(ScorePageToken token, int amount, Action<LeaderboardScoreData?>? callback) => Ask(answer => Service.LoadScores(token, amount, answer), null, callback);

    public static void ShowLeaderboardsUI(Action<UIStatus>? showLeaderboardsUiCallback, string? leaderboardId = null, LeaderboardTimeSpan timeSpan = LeaderboardTimeSpan.AllTime) =>
        Ask(answer => Service.ShowLeaderboards(leaderboardId, timeSpan, answer), new(UIStatus.NotAuthorized, UIStatus.InternalError, UIStatus.InternalError), showLeaderboardsUiCallback, UNTIL_CLOSED);

    // ---- the review

    public static void AskForReview() => ServiceRequest.Send<string?>(Service.RequestReview, null, null, reviewInfo =>
    {
        if (reviewInfo is null) LogReview(false);
        else ServiceRequest.Send(answer => Service.LaunchReview(reviewInfo, answer), false, false, LogReview);
    });

    private static void LogReview(bool success) => Log.Info($"<color=green><b>GooglePlayGamesManager - AskForReview - success: </b></color>{success}");
}
