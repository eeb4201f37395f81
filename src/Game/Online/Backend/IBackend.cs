/// <summary>Keeps players with their statistics and coins, ranks them, and tells the time. All but the logins are about the player who logged in last.</summary>
public interface IBackend
{
    /// <summary>Calls one of the two handlers, on the main thread and on a later frame.</summary>
    void Send<TResult>(BackendRequest<TResult> request, Action<TResult> onResult, Action<BackendError> onError);

    /// <summary>The program ends: returns when what was sent is kept.</summary>
    void Finish();
}

public abstract record BackendRequest<TResult>;

/// <summary>The result of a request that only changes something.</summary>
public sealed record EmptyResult;

public enum BackendErrorCode { ServiceUnavailable, Timeout, NotAuthenticated, InvalidParams, InsufficientFunds }

public sealed record BackendError(BackendErrorCode Error, string ErrorMessage, string ErrorDetails = "")
{
    public System.Net.HttpStatusCode HttpStatus => Error switch
    {
        BackendErrorCode.ServiceUnavailable => System.Net.HttpStatusCode.ServiceUnavailable,
        BackendErrorCode.Timeout => System.Net.HttpStatusCode.RequestTimeout,
        BackendErrorCode.NotAuthenticated => System.Net.HttpStatusCode.Unauthorized,
        _ => System.Net.HttpStatusCode.BadRequest,
    };

    public int HttpCode => (int)HttpStatus;
}

// ---- players. A login creates the player whom it doesn't find.

public sealed record LoginWithCustomIDRequest(string CustomId, string TitleId) : BackendRequest<LoginResult>;
public sealed record LoginWithGooglePlayGamesServicesRequest(string ServerAuthCode, string TitleId) : BackendRequest<LoginResult>;
public sealed record LoginResult(bool NewlyCreated, string? DisplayName);

public sealed record UpdateUserTitleDisplayNameRequest(string DisplayName) : BackendRequest<EmptyResult>;

public sealed record GetTimeRequest : BackendRequest<GetTimeResult>;
/// <param name="Time">UTC.</param>
public sealed record GetTimeResult(DateTime Time);

// ---- statistics. Without a version, the current one is meant.

public sealed record GetLeaderboardRequest(string StatisticName, int StartPosition, int MaxResultsCount, int? Version) : BackendRequest<GetLeaderboardResult>;
/// <param name="NextReset">UTC, in whole seconds; none for a statistic that is never reset.</param>
public sealed record GetLeaderboardResult(List<PlayerLeaderboardEntry> Leaderboard, DateTime? NextReset, int Version);

/// <summary>Answers with the player's own entry, or with none.</summary>
public sealed record GetLeaderboardAroundPlayerRequest(string StatisticName, int? Version) : BackendRequest<GetLeaderboardAroundPlayerResult>;
public sealed record GetLeaderboardAroundPlayerResult(List<PlayerLeaderboardEntry> Leaderboard);

/// <param name="Position">The backend counts from 0; <see cref="PlayFabManager"/> hands it on from 1.</param>
public sealed record PlayerLeaderboardEntry(int Position, string? DisplayName, int StatValue);

public sealed record GetPlayerStatisticsRequest : BackendRequest<GetPlayerStatisticsResult>;
public sealed record GetPlayerStatisticsResult(List<StatisticValue> Statistics);
public sealed record StatisticValue(string StatisticName, int Value);

public sealed record UpdatePlayerStatisticsRequest(List<StatisticUpdate> Statistics) : BackendRequest<EmptyResult>;
public sealed record StatisticUpdate(string StatisticName, int Value);

// ---- coins: as an amount under a currency code, and as an item of the newer inventory

public sealed record GetUserInventoryRequest : BackendRequest<GetUserInventoryResult>;
public sealed record GetUserInventoryResult(Dictionary<string, int>? VirtualCurrency);
public sealed record SubtractUserVirtualCurrencyRequest(string VirtualCurrency, int Amount) : BackendRequest<EmptyResult>;

public sealed record GetInventoryItemsRequest(int Count, string Filter) : BackendRequest<GetInventoryItemsResult>;
public sealed record GetInventoryItemsResult(List<BackendInventoryItem> Items);
public sealed record BackendInventoryItem(string Type, string StackId, string Id, int Amount);
/// <summary>A stack that is emptied stays.</summary>
public sealed record SubtractInventoryItemsRequest(string ItemId, int Amount) : BackendRequest<EmptyResult>;
