// Coins and tournament prizes that the backend holds for the player. The game only reads them and takes them away.
public static partial class PlayFabManager
{
    /// <summary>
    /// Both ids are also the keys under which DiskBackend stores a new player's purses, so a
    /// changed value would no longer find the coins in existing player files.
    /// </summary>
    public const string COINS_ID_LEGACY = "CO", COINS_ID_V2 = "";

    /// <summary>
    /// Ends the full names that StageOfPrize compares, and alone marks a statistic as a prize for
    /// IsUnknownPrize.
    /// </summary>
    private const string PRIZE_SUFFIX = "-Prize";
    private const string CURRENCY_FILTER = "type eq 'currency'";
    private const int CURRENCY_ITEMS_ASKED = 50;

    /// <summary>In the order of the tournament stages.</summary>
    private static readonly string[] sPrizeRegions = ["TropicalForest", "Swamp", "DarkForest", "Desert"];
    /// <summary>
    /// Only the order of the regions matters, not of these: "SwampQuality-Prize" is of stage 2,
    /// because Swamp has index 1 and StageOfPrize adds 1. A name that matches no pair gives -1 + 1
    /// = 0.
    /// </summary>
    private static readonly string[] sPrizeCategories = ["Overall", "Quality", "Quantity"];

    // ---- coins

    public static void GetPlayerCurrencyLegacy(Action<PlayfabStatus, int?>? callback) =>
        Queue(callback, operation => Playfab_GetPlayerCurrencyLegacy(operation, amount => operation.Succeed(amount)));

    /// <summary>Answers with the amount that was taken away.</summary>
    public static void ResetPlayerCurrencyLegacy(Action<PlayfabStatus, int>? callback) =>
        Queue<int>(callback, operation => Playfab_GetPlayerCurrencyLegacy(operation, amount =>
        {
            // An empty purse needs no second request. Otherwise exactly the amount just read is
            // subtracted, so coins that arrive between the two requests stay.
            if (amount == 0) operation.Succeed(0);
            else operation.Send(new SubtractUserVirtualCurrencyRequest(COINS_ID_LEGACY, amount), _ => operation.Succeed(amount));
        }));

    public static void GetPlayerCurrencyV2(Action<PlayfabStatus, int?>? callback) =>
        Queue(callback, operation => Playfab_GetPlayerCurrencyV2(operation, amount => operation.Succeed(amount)));

    /// <summary>
    /// Works like the legacy reset, but WithoutResult drops the result, so the caller learns the
    /// status and not the amount.
    /// </summary>
    public static void ResetPlayerCurrencyV2(Action<PlayfabStatus>? callback) =>
        Queue(WithoutResult(callback), operation => Playfab_GetPlayerCurrencyV2(operation, amount =>
        {
            if (amount == 0) operation.Succeed();
            else operation.Send(new SubtractInventoryItemsRequest(COINS_ID_V2, amount), operation.Succeed);
        }));

    /// <summary>
    /// Hands the amount to next inside the operation's Step, so an exception in next also ends the
    /// operation with Fail.
    /// </summary>
    private static void Playfab_GetPlayerCurrencyLegacy(Operation operation, Action<int> next) =>
        operation.Send(new GetUserInventoryRequest(), result =>
        {
            // A missing purse or key counts as a failure and not as 0 coins; next is then not
            // called.
            if (result.VirtualCurrency is { } purse && purse.TryGetValue(COINS_ID_LEGACY, out int amount)) next(amount);
            else operation.Fail();
        });

    private static void Playfab_GetPlayerCurrencyV2(Operation operation, Action<int> next) =>
        operation.Send(new GetInventoryItemsRequest(CURRENCY_ITEMS_ASKED, CURRENCY_FILTER), result =>
        {
            foreach (var item in result.Items)
                Log.Info($"<color=green>Item - Type: </color>{item.Type}   <color=green>StackId: </color>{item.StackId}   <color=green>Id: </color>{item.Id}   <color=green>Amount: </color>{item.Amount}");
            // The first item of the answer decides the amount; the loop above only logs.
            next(result.Items.First()?.Amount ?? 0);
        });

    // ---- prizes

    public static void GetIfPlayerWonTournamentPrize(Action<PlayfabStatus, bool?>? callback) =>
        Queue(callback, operation => operation.Send(new GetPlayerStatisticsRequest(), result => operation.Succeed(result.Statistics.Exists(IsWonPrize))));

    /// <summary>Answers with the prizes that were won, and sets them to 0. A prize that the game doesn't know leaves all of them as they are.</summary>
    public static void ResetPlayerPrizeStatistics(Action<PlayfabStatus, List<TournamentRankData>?>? callback) =>
        Queue(callback, operation => operation.Send(new GetPlayerStatisticsRequest(), result =>
        {
            // The prizes are copied out before the update is sent, because the answer must carry
            // the values from before the reset. The unknown-prize check comes ahead of any write,
            // so a failure there has changed nothing. With nothing won, the caller gets an empty
            // list and no update is sent.
            var won = result.Statistics.FindAll(IsWonPrize);
            var prizes = won.ConvertAll(prize => new TournamentRankData { tournamentStage = StageOfPrize(prize), prize = prize.Value });
            if (result.Statistics.Exists(IsUnknownPrize)) operation.Fail();
            else if (won.Count == 0) operation.Succeed(prizes);
            else Playfab_UpdatePlayerStatistics(operation, won.ConvertAll(prize => new StatisticUpdate(prize.StatisticName, 0)), () => operation.Succeed(prizes));
        }));

    /// <summary>
    /// A reset writes 0, which is below 1, so a prize that was collected no longer counts as won.
    /// </summary>
    private static bool IsWonPrize(StatisticValue statistic) => statistic.Value >= 1 && StageOfPrize(statistic) > 0;

    /// <summary>
    /// The value plays no part here: "Swamp-Prize", which lacks a category, is unknown even at 0
    /// and makes the reset fail.
    /// </summary>
    private static bool IsUnknownPrize(StatisticValue statistic) => statistic.StatisticName.EndsWith(PRIZE_SUFFIX, StringComparison.Ordinal) && StageOfPrize(statistic) == 0;

    /// <summary>0 for a statistic that is none of the twelve prizes.</summary>
    private static int StageOfPrize(StatisticValue statistic) =>
        1 + Array.FindIndex(sPrizeRegions, region => sPrizeCategories.Any(category => statistic.StatisticName == region + category + PRIZE_SUFFIX));
}
