using Status = SavedGameRequestStatus;

/// <summary>The games service in a folder. The folder is the account: all machines that share it are one player.</summary>
public sealed class DiskGamesService(ServiceFolder folder) : IGamesService
{
    private const string USER_ID = "local", DEFAULT_NAME = "Caju", NEW_GAME_PREFIX = "Game_";
    private const string SAVED_GAMES = "SavedGames", BOARDS = "Scores", ACCOUNT = "Account", ACHIEVEMENTS = "Achievements";
    private const int DAYS_OF_A_WEEK = 7;

    // Stored under these names.
    private sealed class SavedGame
    {
        public string Description { get; init; } = "";
        public TimeSpan PlayedTime { get; init; }
        public DateTime? Written { get; init; }
        public required byte[] Data { get; init; }
        public byte[]? CoverPng { get; init; }
    }

    private readonly record struct Score(long Value, DateTime Date, string Metadata);

    private static readonly byte[] sUnreadable = "?"u8.ToArray();        // no game, but no free place either: empty data is a game that was never written

    private readonly DiskWorker mWorker = new();

    public UserProfile? User { get; private set; }

    // An upload is two requests, and the second follows from the answer to the first.
    public void Finish() => mWorker.FinishWorkAndAnswers();

    private void Run<T>(Func<T> work, T failed, Action<T>? answer) => mWorker.Run(work, answer, _ => answer?.Invoke(failed));

    private void Run<T>(Func<T> work, Action<Status, T?> answer) where T : class =>
        mWorker.Run(work, result => answer(Status.Success, result), _ => answer(Status.InternalError, null));

    private void Change(Action work, Action<bool>? answer) => Run(() =>
    {
        work();
        return true;
    }, false, answer);

    // ---- the account

    public void SignIn(Action<SignInStatus> answer) => Change(folder.Reach, isReached =>
    {
        string name = World.Current.Settings.GetText(OnlineServices.PLAYER_NAME_SETTING).Trim();
        if (isReached) User = new(USER_ID, name == "" ? DEFAULT_NAME : name);
        answer(isReached ? SignInStatus.Success : SignInStatus.InternalError);
    });

    // Who can read the folder has the account, so there is no secret to hand over.
    public void RequestServerSideAccess(Action<string> answer) => Run(() => USER_ID, "", answer);

    // ---- saved games

    public void Open(string name, Action<Status, SavedGameMetadata?> answer)
    {
        if (string.IsNullOrWhiteSpace(name)) Change(() => { }, _ => answer(Status.BadInputError, null));
        else Run(() =>
        {
            folder.Reach();                                      // or games in a folder that has gone would count as never written
            return MetadataOf(name, ReadGame(name), isOpen: true);
        }, answer);
    }

    public void Read(SavedGameMetadata game, Action<Status, byte[]?> answer) => Run(() => ReadGame(game.Filename).Data, answer);

    public void Commit(SavedGameMetadata game, SavedGameUpdate update, byte[] data, Action<Status, SavedGameMetadata?> answer)
    {
        var now = WallClock.UtcNow;
        Run(() =>
        {
            var before = ReadGame(game.Filename);
            // A game that was played for longer is no earlier save of this one: it is another machine's, or the last copy of lost files.
            if (before.PlayedTime > update.PlayedTime) folder.KeepCopy(SAVED_GAMES, game.Filename, before, now);
            byte[]? cover = update.CoverPng ?? before.CoverPng;
            var written = new SavedGame { Description = update.Description, PlayedTime = update.PlayedTime, Written = now, Data = data, CoverPng = cover };
            folder.Write(SAVED_GAMES, game.Filename, written);
            return MetadataOf(game.Filename, written, isOpen: false);
        }, answer);
    }

    public void Delete(SavedGameMetadata game) => Change(() => folder.Delete(SAVED_GAMES, game.Filename), null);

    public void ShowSavedGames(string title, int maxCount, Action<SelectUIStatus, SavedGameMetadata?> answer) =>
        Run<SavedGameMetadata[]?>(() => Array.ConvertAll(folder.Names(SAVED_GAMES), name => MetadataOf(name, ReadGame(name), isOpen: false)), null, games =>
        {
            if (games is null) answer(SelectUIStatus.InternalError, null);
            else GamesServiceScreens.ChooseSavedGame(title, games[..Math.Min(maxCount, games.Length)], NewGameBeside(games), Delete,
                game => answer(game is null ? SelectUIStatus.UserClosedUI : SelectUIStatus.SavedGameSelected, game));
        });

    /// <summary>Empty, under a name that is free; its first commit makes its file.</summary>
    private static SavedGameMetadata NewGameBeside(SavedGameMetadata[] games)
    {
        int number = 1;
        while (games.Any(game => game.Filename == NEW_GAME_PREFIX + number)) number++;
        return MetadataOf(NEW_GAME_PREFIX + number, new() { Data = [] }, isOpen: false);
    }

    private SavedGame ReadGame(string name) => folder.Read<SavedGame>(SAVED_GAMES, name) ?? new() { Data = folder.Has(SAVED_GAMES, name) ? sUnreadable : [] };

    private static SavedGameMetadata MetadataOf(string name, SavedGame game, bool isOpen) =>
        new(name, isOpen, game.Description, game.PlayedTime, game.Written, game.CoverPng is null ? null : $"{SAVED_GAMES}/{name}#{nameof(SavedGame.CoverPng)}");

    // ---- achievements

    public void ReportProgress(string achievementId, double percent, Action<bool> answer)
    {
        var now = WallClock.UtcNow;
        Run<bool?>(() => percent >= 100 && ChangeAchievement(achievementId, record => record with { UnlockedAt = now }), null, isNew =>
        {
            answer(isNew is not null);
            if (isNew == true) GamesServiceScreens.ShowUnlocked(achievementId);
        });
    }

    public void IncrementAchievement(string achievementId, int steps, Action<bool> answer) =>
        Change(() => ChangeAchievement(achievementId, record => record with { Steps = record.Steps + steps }), answer);

    public void ShowAchievements() => mWorker.Run(ReadAchievements, GamesServiceScreens.ShowAchievements, null);

    private Dictionary<string, AchievementRecord> ReadAchievements() => folder.Read<Dictionary<string, AchievementRecord>>(ACCOUNT, ACHIEVEMENTS) ?? [];

    /// <summary>False for one that is unlocked: it stays as it is.</summary>
    private bool ChangeAchievement(string id, Func<AchievementRecord, AchievementRecord> change)
    {
        var records = ReadAchievements();
        var record = records.GetValueOrDefault(id);
        if (record.UnlockedAt is not null) return false;
        records[id] = change(record);
        folder.Write(ACCOUNT, ACHIEVEMENTS, records);
        return true;
    }

    // ---- scores. A board shows the best of each account, so it has one row at most.

    public void ReportScore(string leaderboardId, long score, string metadata, Action<bool> answer)
    {
        var entry = new Score(score, WallClock.UtcNow, metadata);
        Change(() => folder.Write<List<Score>>(BOARDS, leaderboardId, [.. ReadScores(leaderboardId), entry]), answer);
    }

    public void LoadScores(ScorePageToken page, int rowCount, Action<LeaderboardScoreData> answer)
    {
        var now = WallClock.UtcNow;
        Run(() =>
        {
            var best = BestScore(page.LeaderboardId, page.TimeSpan, now);
            LeaderboardScore[] rows = best is not null && page.Offset == 0 && rowCount > 0 ? [best] : [];
            return new LeaderboardScoreData(Valid: true, page, page with { Offset = page.Offset + rows.Length }, rows, best, best is null ? 0 : 1);
        }, new(Valid: false, page, page, [], null, 0), answer);
    }

    public void LoadUsers(string[] userIds, Action<UserProfile[]> answer) => Change(() => { }, _ => answer(Array.ConvertAll(userIds, id => User! with { Id = id })));

    public void ShowLeaderboards(string? leaderboardId, LeaderboardTimeSpan timeSpan, Action<UIStatus> answer)
    {
        var now = WallClock.UtcNow;
        Run<(string, LeaderboardScore?)[]?>(() => Array.ConvertAll(leaderboardId is null ? folder.Names(BOARDS) : [leaderboardId], id => (id, BestScore(id, timeSpan, now))), null, boards =>
        {
            if (boards is null) answer(UIStatus.InternalError);
            else GamesServiceScreens.ShowScores(boards, () => answer(UIStatus.Valid));
        });
    }

    private List<Score> ReadScores(string leaderboardId) => folder.Read<List<Score>>(BOARDS, leaderboardId) ?? [];

    private LeaderboardScore? BestScore(string leaderboardId, LeaderboardTimeSpan timeSpan, DateTime now)
    {
        var since = timeSpan switch
        {
            LeaderboardTimeSpan.Daily => now.Date,
            LeaderboardTimeSpan.Weekly => now.Date.AddDays(1 - DAYS_OF_A_WEEK),
            _ => DateTime.MinValue,
        };
        LeaderboardScore? best = null;
        foreach (var score in ReadScores(leaderboardId))
            if (score.Date >= since && (best is null || score.Value > best.Value)) best = new(Rank: 1, USER_ID, score.Value, score.Date, score.Metadata);
        return best;
    }

    // ---- the review: a web page, if a setting names one

    public void RequestReview(Action<string?> answer)
    {
        string? address = OnlineServices.ReviewAddress;
        Run(() => address, null, answer);
    }

    public void LaunchReview(string reviewInfo, Action<bool> answer)
    {
        ApplicationExtensions.OpenURL(reviewInfo);
        Change(() => { }, answer);
    }
}
