/// <summary>
/// The player's account: saved games, achievements and scores, none of which belongs to a slot. Answers come on the main thread, on a later
/// frame. All but the sign-in and the review need a signed-in player.
/// </summary>
public interface IGamesService
{
    /// <summary>Null until the player has signed in.</summary>
    UserProfile? User { get; }

    void SignIn(Action<SignInStatus> answer);
    /// <summary>A code by which the backend knows the account.</summary>
    void RequestServerSideAccess(Action<string> answer);

    /// <summary>A name that was never written opens as a new, empty game.</summary>
    void Open(string name, Action<SavedGameRequestStatus, SavedGameMetadata?> answer);
    void Read(SavedGameMetadata game, Action<SavedGameRequestStatus, byte[]?> answer);
    void Commit(SavedGameMetadata game, SavedGameUpdate update, byte[] data, Action<SavedGameRequestStatus, SavedGameMetadata?> answer);
    void Delete(SavedGameMetadata game);
    /// <summary>The player chooses one, or a new one, and may delete others on the way.</summary>
    void ShowSavedGames(string title, int maxCount, Action<SelectUIStatus, SavedGameMetadata?> answer);

    /// <summary>100 per cent unlock it.</summary>
    void ReportProgress(string achievementId, double percent, Action<bool> answer);
    void IncrementAchievement(string achievementId, int steps, Action<bool> answer);
    void ShowAchievements();

    void ReportScore(string leaderboardId, long score, string metadata, Action<bool> answer);
    void LoadScores(ScorePageToken page, int rowCount, Action<LeaderboardScoreData> answer);
    void LoadUsers(string[] userIds, Action<UserProfile[]> answer);
    /// <param name="leaderboardId">Null for all boards.</param>
    void ShowLeaderboards(string? leaderboardId, LeaderboardTimeSpan timeSpan, Action<UIStatus> answer);

    /// <summary>Answers with what <see cref="LaunchReview"/> needs; null when there is nowhere to write a review.</summary>
    void RequestReview(Action<string?> answer);
    void LaunchReview(string reviewInfo, Action<bool> answer);

    /// <summary>The program ends: returns when what was begun is kept.</summary>
    void Finish();
}

public enum SignInStatus { Success, InternalError, Canceled }
public enum SavedGameRequestStatus { Success, TimeoutError, InternalError, AuthenticationError, BadInputError }
public enum SelectUIStatus { SavedGameSelected, UserClosedUI, InternalError, AuthenticationError }
public enum UIStatus { Valid, InternalError, NotAuthorized }

public sealed record UserProfile(string Id, string UserName);

/// <param name="LastModified">UTC; none for a game that was never written.</param>
public sealed record SavedGameMetadata(string Filename, bool IsOpen, string Description, TimeSpan TotalTimePlayed, DateTime? LastModified, string? CoverImageURL);

/// <param name="CoverPng">Without one, the game keeps the cover that it has.</param>
public sealed record SavedGameUpdate(TimeSpan PlayedTime, string Description, byte[]? CoverPng);

/// <summary>What the account has of an achievement. Steps alone never unlock it.</summary>
/// <param name="UnlockedAt">UTC.</param>
public readonly record struct AchievementRecord(int Steps, DateTime? UnlockedAt);

public enum LeaderboardStart { TopScores, PlayerCentered }
public enum LeaderboardCollection { Public, Social }
public enum LeaderboardTimeSpan { Daily, Weekly, AllTime }

/// <summary>Which rows of which board.</summary>
public sealed record ScorePageToken(string LeaderboardId, LeaderboardStart Start, LeaderboardCollection Collection, LeaderboardTimeSpan TimeSpan, int Offset = 0);

public sealed record LeaderboardScore(int Rank, string UserId, long Value, DateTime Date, string Metadata);

public sealed record LeaderboardScoreData(bool Valid, ScorePageToken Page, ScorePageToken NextPageToken, LeaderboardScore[] Scores, LeaderboardScore? PlayerScore, int ApproximateCount);
