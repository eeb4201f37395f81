/// <summary>
/// The backend in a folder: a file for each player, so that two machines seldom write the same one. The tournament statistics begin a new
/// version at every midnight UTC, numbered by the day; of a player's scores on one day, as from two machines, the best counts.
/// </summary>
public sealed class DiskBackend(ServiceFolder folder) : IBackend
{
    private const string PLAYERS = "Players";
    /// <summary>
    /// Keeps the file of an account apart from those of custom ids.
    /// </summary>
    private const string ACCOUNT_PREFIX = "account_";            // of players who log in by access code, without a slot

    // Stored under these names.
    private sealed class Player
    {
        /// <summary>
        /// Null until the first UpdateUserTitleDisplayNameRequest; LogIn passes it on, and the
        /// client then sends a name.
        /// </summary>
        public string? DisplayName { get; set; }
        public required List<Score> Statistics { get; init; }
        /// <summary>
        /// A new player starts with an entry of 0, because a missing key makes the client's read
        /// fail and Subtract refuse.
        /// </summary>
        public Dictionary<string, int> Currency { get; init; } = new() { [PlayFabManager.COINS_ID_LEGACY] = 0 };
        public Dictionary<string, int> CurrencyItems { get; init; } = new() { [PlayFabManager.COINS_ID_V2] = 0 };
    }

    /// <summary>
    /// Version is the day number for daily statistics and 0 for the others; Written decides between
    /// equal values.
    /// </summary>
    private readonly record struct Score(string Name, int Version, int Value, DateTime Written);

    private readonly record struct Standing(string PlayerId, string? DisplayName, Score Score);

    private readonly DiskWorker mWorker = new();
    /// <summary>
    /// Set by LogIn and used by the requests after it, which Serve refuses while it is null.
    /// </summary>
    private string? mPlayerId;                                   // only the worker's thread touches it

    public void Send<TResult>(BackendRequest<TResult> request, Action<TResult> onResult, Action<BackendError> onError)
    {
        // Taken when the request is made and not when the worker serves it, so a score sent just
        // before midnight still counts for its day.
        var now = WallClock.UtcNow;
        mWorker.Run(() => Serve(request, now),
            answer =>
            {
                // Serve returns refusals as ordinary values, so they are told apart by type here;
                // an exception arrives as ServiceUnavailable instead.
                if (answer is BackendError refusal) onError(refusal);
                else onResult((TResult)answer);
            },
            failure => onError(new(BackendErrorCode.ServiceUnavailable, failure.Message, failure.GetType().Name)));
    }

    public void Finish() => mWorker.FinishWork();

    /// <summary>The request's result, or a <see cref="BackendError"/>.</summary>
    private object Serve(object request, DateTime now) => request switch
    {
        LoginWithCustomIDRequest login => LogIn(login.CustomId),
        LoginWithGooglePlayGamesServicesRequest login => LogIn(ACCOUNT_PREFIX + login.ServerAuthCode),
        _ when mPlayerId is null => new BackendError(BackendErrorCode.NotAuthenticated, "nobody has logged in"),
        UpdateUserTitleDisplayNameRequest update => Change(player => player.DisplayName = update.DisplayName),
        GetTimeRequest => new GetTimeResult(now),
        GetLeaderboardRequest board => GetLeaderboard(board, now),
        GetLeaderboardAroundPlayerRequest board => GetOwnEntry(board, now),
        GetPlayerStatisticsRequest => GetStatistics(now),
        UpdatePlayerStatisticsRequest update => Change(player => update.Statistics.ForEach(statistic => SetStatistic(player, statistic, now))),
        GetUserInventoryRequest => new GetUserInventoryResult(ReadPlayer().Currency),
        SubtractUserVirtualCurrencyRequest coins => Subtract(player => player.Currency, coins.VirtualCurrency, coins.Amount),
        GetInventoryItemsRequest items => GetCurrencyItems(items.Count),
        SubtractInventoryItemsRequest coins => Subtract(player => player.CurrencyItems, coins.ItemId, coins.Amount),
        _ => throw new NotSupportedException($"the backend doesn't know a {request.GetType().Name}"),
    };

    // ---- players

    private object LogIn(string playerId)
    {
        // Cleared first, so a login that is refused or throws leaves nobody logged in, and not the
        // player before.
        mPlayerId = null;
        if (string.IsNullOrWhiteSpace(playerId)) return new BackendError(BackendErrorCode.InvalidParams, "a login needs an id");
        var known = folder.Read<Player>(PLAYERS, playerId);
        // The file is written at once, so that the next login finds the player and answers with
        // NewlyCreated false.
        if (known is null) folder.Write(PLAYERS, playerId, new Player { Statistics = [] });
        mPlayerId = playerId;
        return new LoginResult(NewlyCreated: known is null, known?.DisplayName);
    }

    /// <summary>
    /// A player whose file can't be found counts as new, with no statistics and purses of 0.
    /// </summary>
    private Player ReadPlayer() => folder.Read<Player>(PLAYERS, mPlayerId!) ?? new() { Statistics = [] };

    /// <summary>
    /// Reads the whole player, changes it and writes it back. An exception in the change comes
    /// before the write and leaves the file as it was.
    /// </summary>
    private EmptyResult Change(Action<Player> change)
    {
        var player = ReadPlayer();
        change(player);
        folder.Write(PLAYERS, mPlayerId!, player);
        return new();
    }

    // ---- statistics

    private static bool IsDaily(string? statistic) => statistic?.EndsWith(PlayFabManager.LEADERBOARD_VERSION_SUFIX, StringComparison.Ordinal) ?? false;

    /// <summary>
    /// Requests on the same UTC day share a version, and the next day's is one higher, so a daily
    /// board starts empty without anything being deleted.
    /// </summary>
    private static int VersionOf(string statistic, DateTime now) => IsDaily(statistic) ? DateOnly.FromDateTime(now).DayNumber : 0;

    private static void SetStatistic(Player player, StatisticUpdate update, DateTime now)
    {
        int version = VersionOf(update.StatisticName, now);
        // With 50 stored for today, an update of 40 or 50 changes nothing, and the equal score
        // keeps its earlier time and so its rank. An update of 60 replaces it. Statistics that
        // aren't daily skip this check and take any value, even a lower one.
        if (IsDaily(update.StatisticName) && player.Statistics.Exists(score => IsEarlier(score) && score.Value >= update.Value)) return;
        // Removes entries of this name and version only; scores of past days stay and can still be
        // asked for by version.
        player.Statistics.RemoveAll(IsEarlier);
        player.Statistics.Add(new(update.StatisticName, version, update.Value, now));

        bool IsEarlier(Score score) => score.Name == update.StatisticName && score.Version == version;
    }

    private GetPlayerStatisticsResult GetStatistics(DateTime now) =>
        new(ReadPlayer().Statistics.FindAll(score => score.Name is not null && score.Version == VersionOf(score.Name, now)).ConvertAll(score => new StatisticValue(score.Name, score.Value)));

    private GetLeaderboardResult GetLeaderboard(GetLeaderboardRequest request, DateTime now)
    {
        // Without a version in the request, the board of the present day is meant, or version 0
        // for a statistic that isn't daily.
        int version = request.Version ?? VersionOf(request.StatisticName, now);
        var standings = Standings(request.StatisticName, version);
        var entries = new List<PlayerLeaderboardEntry>();
        // A start of 20 and a maximum of 10 give positions 20 to 29, or fewer if the board ends
        // sooner. A negative start counts as 0, and one past the end gives an empty list.
        for (int i = Math.Max(request.StartPosition, 0); i < standings.Count && entries.Count < request.MaxResultsCount; i++) entries.Add(EntryAt(standings, i));
        // A daily board ends at the next midnight UTC; the others have no end.
        return new(entries, IsDaily(request.StatisticName) ? now.Date.AddDays(1) : null, version);
    }

    private GetLeaderboardAroundPlayerResult GetOwnEntry(GetLeaderboardAroundPlayerRequest request, DateTime now)
    {
        var standings = Standings(request.StatisticName, request.Version ?? VersionOf(request.StatisticName, now));
        int position = standings.FindIndex(standing => standing.PlayerId == mPlayerId);
        // A player without a score in this version gets an empty list, not an error.
        return new(position < 0 ? [] : [EntryAt(standings, position)]);
    }

    /// <summary>
    /// Positions count from 0 over the whole board, not within the page that was asked for.
    /// </summary>
    private static PlayerLeaderboardEntry EntryAt(List<Standing> standings, int position) => new(position, standings[position].DisplayName, standings[position].Score.Value);

    /// <summary>The best first; of equal scores, the earlier one.</summary>
    private List<Standing> Standings(string statistic, int version)
    {
        var standings = new List<Standing>();
        foreach (string id in folder.Names(PLAYERS))
        {
            if (folder.Read<Player>(PLAYERS, id) is not { } player) continue;
            // Score is a struct, so Find would answer with a default score and not null; the index
            // tells whether there is one.
            int index = player.Statistics.FindIndex(score => score.Name == statistic && score.Version == version);
            if (index >= 0) standings.Add(new(id, player.DisplayName, player.Statistics[index]));
        }
        // The values are swapped between the two sides to sort them downwards, while time and id
        // sort upwards: for a with 50 and b with 70, 70 is compared to 50 and a comes after b. The
        // id settles full ties, since Sort doesn't keep the order of equals.
        standings.Sort((a, b) => (b.Score.Value, a.Score.Written, a.PlayerId).CompareTo((a.Score.Value, b.Score.Written, b.PlayerId)));
        return standings;
    }

    // ---- coins

    private GetInventoryItemsResult GetCurrencyItems(int count)
    {
        var items = new List<BackendInventoryItem>();
        // The request's filter isn't needed, as all that is stored here is of type "currency";
        // only the count limits the answer.
        foreach (var (id, amount) in ReadPlayer().CurrencyItems)
            if (items.Count < count) items.Add(new("currency", "default", id, amount));
        return new(items);
    }

    /// <summary>
    /// Takes a function and not a dictionary, because Change reads the player anew and writes that
    /// object; a change to the purse read here would be lost.
    /// </summary>
    private object Subtract(Func<Player, Dictionary<string, int>> purseOf, string id, int amount)
    {
        // A negative amount is refused, since subtracting it would add coins.
        if (amount < 0 || !purseOf(ReadPlayer()).TryGetValue(id, out int held)) return new BackendError(BackendErrorCode.InvalidParams, $"{amount} of \"{id}\" can't be taken");
        if (held < amount) return new BackendError(BackendErrorCode.InsufficientFunds, $"the player has only {held}");
        // Taking all 30 of 30 is allowed and leaves an entry of 0, so the id can still be found.
        return Change(player => purseOf(player)[id] = held - amount);
    }
}
