using System.Globalization;
using System.Text;

/// <summary>
/// Posts what went wrong in a player's game to the makers' chat: each kind of report once a day, with a trimmed copy of the saved game.
/// Every report goes to the log; none leaves the machine unless an address is set.
/// </summary>
public sealed class BugReportManager : Singleton<BugReportManager>
{
    public enum LogType { Log, Warning, Error }

    /// <summary>The stored setting with the address of the webhook. Whoever knows that can post there, so it is never logged.</summary>
    public const string WEBHOOK_URL_KEY = "BugReportAddress";

    private const string LOG_PREFIX_TEXT = ":spiral_note_pad: *LOG* :spiral_note_pad:  ";
    private const string WARNING_PREFIX_TEXT = ":warning: *WARNING* :warning:  ";
    private const string ERROR_PREFIX_TEXT = ":no_entry: *ERROR* :no_entry:  ";
    private const string REPORT_GAP = "XXXXXXXX", STATE_GAP = "YYYYYYYY";
    private const string POST_DATA_TEMPLATE =
        "{'blocks': [{'type': 'divider'},{'type': 'section','text': {'type': 'mrkdwn','text': 'XXXXXXXX'}},{'type': 'divider'},{'type': 'context','elements': [{'type': 'mrkdwn','text': 'YYYYYYYY'}]}]}";
    private const string UNKNOWN_SOURCE_LINE = "[0x00000] in <00000000000000000000000000000000> 0";
    private const int OBJECT_PROGRESSION_AMOUNT_TO_SAVE = 5, CHECKPOINT_AMOUNT_TO_SAVE = 3, MOVING_PLATFORM_AMOUNT_TO_SAVE = 3;
    private const int PARTS_OF_A_KIND = 3;                       // class, method, detail
    private const int TIMEOUT = 15;                              // seconds

    private static string WebhookUrl => World.Current.Settings.GetText(WEBHOOK_URL_KEY);

    /// <param name="message">Class, method and detail, with dashes between them.</param>
    /// <param name="callback">Whether it arrived, and otherwise why not. Not called for a kind that was reported today.</param>
    public void SendLog(string message, LogType logType, string? gameStateJson, Action<bool, string>? callback)
    {
        WriteToLog(message, logType);
        string cleaned = Clean(message), mark = MarkOf(cleaned);
        if (World.Settings.Has(mark)) return;
        World.Settings.Set(mark, 1);
        World.Tasks.Start(SendWebRequest(Compose(cleaned, logType, gameStateJson ?? ""), callback), this);
    }

    private static void WriteToLog(string message, LogType logType)
    {
        if (logType == LogType.Error) Log.Error(message);
        else if (logType == LogType.Warning) Log.Warning(message);
        else Log.Info(message);
    }

    /// <summary>An error as reports tell it.</summary>
    public static string Describe(Exception e)
    {
        string inner = e.InnerException is { } cause ? $" - INNER_EXCEPTION: {cause.GetType().Name} - {cause.Message}" : "";
        return $"{e.GetType().Name} - {e.Message}{inner} - {e.StackTrace}";
    }

    // ---- the message

    private static string Clean(string message) =>
        message.Replace('\n', '-').Replace('\r', '-').Replace('\\', '-').Replace(':', ' ').Replace('\'', ' ').Replace('`', ' ');

    /// <summary>The stored setting that says that this kind of report was sent today.</summary>
    private static string MarkOf(string cleaned)
    {
        string[] parts = cleaned.Split('-');
        string kind = string.Concat(parts[..Math.Min(parts.Length, PARTS_OF_A_KIND)]).Replace(" ", "");
        return kind + WallClock.UtcNow.ToString("ddMM", CultureInfo.InvariantCulture);
    }

    private string Compose(string cleaned, LogType logType, string gameStateJson)
    {
        string challenge = World.Settings.Has(GameStateManager.CHALLENGE_MARK) ? "true" : "false";
        string report = $"{cleaned}- ChallengeDone-{challenge}".Replace(UNKNOWN_SOURCE_LINE, "");
        string section = logType switch
        {
            LogType.Error => ERROR_PREFIX_TEXT + report,
            LogType.Warning => WARNING_PREFIX_TEXT + report,
            LogType.Log => LOG_PREFIX_TEXT + report,
            _ => REPORT_GAP,
        };
        // The state holds the names of other players, and an apostrophe in one would end the quoted text.
        string[] around = POST_DATA_TEMPLATE.Split(STATE_GAP);
        return around[0].Replace(REPORT_GAP, section) + gameStateJson.Replace("'", @"\u0027") + around[1];
    }

    // ---- the request

    private static IEnumerator<Wait> SendWebRequest(string data, Action<bool, string>? callback)
    {
        Log.Info("<color=yellow><b>SendWebRequest</b></color>");
        if (!Uri.TryCreate(WebhookUrl, UriKind.Absolute, out var address) || address.Scheme is not ("http" or "https"))
        {
            callback?.Invoke(false, $"the setting {WEBHOOK_URL_KEY} holds no web address");
            yield break;
        }
        using var client = new HttpClient { Timeout = TimeSpan.FromSeconds(TIMEOUT) };       // cancels the request if the task is stopped
        var posting = Task.Run(() => Post(client, address, data));
        yield return Wait.Until(() => posting.IsCompleted);
        callback?.Invoke(posting.Result == "", posting.Result);
    }

    /// <summary>What went wrong; empty if nothing did. Never the message of an exception, which names the address.</summary>
    private static async Task<string> Post(HttpClient client, Uri address, string data)
    {
        try
        {
            using var body = new StringContent(data, Encoding.UTF8, "application/json");
            using var answer = await client.PostAsync(address, body);
            return answer.IsSuccessStatusCode ? "" : $"HTTP {(int)answer.StatusCode}";
        }
        catch (HttpRequestException e) { return e.HttpRequestError.ToString(); }
        catch (Exception e) when (e is OperationCanceledException or ObjectDisposedException) { return "no answer"; }
    }

    // ---- the saved game that goes with it

    /// <summary>A trimmed copy as text. Empty without a game, and if it can't be written: the callers are handling an error already.</summary>
    public static string FilterGameState(GameState? gameState, bool filterMiniMapsInfo = true, bool filterObjectProgression = true,
        bool filterLocalShoals = true, bool filterTournamentShoals = true, bool filterBountyInfos = true, bool filterAchievements = true,
        bool filterCheckpoints = true, bool filterMmovingPlatforms = true, bool filterStores = true)
    {
        if (gameState is null) return "";
        try
        {
            var copy = (GameState)StateReader.Read(typeof(GameState), StateDocument.Write(gameState));
            if (filterMiniMapsInfo) copy.MiniMapsInfo = [];
            if (filterObjectProgression) KeepLast(copy.ObjectsProgression, OBJECT_PROGRESSION_AMOUNT_TO_SAVE);
            if (filterLocalShoals) (copy.localShoals, copy.localShoalDate) = ([], default);
            if (filterTournamentShoals) ForgetTournament(copy);
            if (filterBountyInfos) copy.bountyInfos = null;
            if (filterAchievements) copy.AchievementsInProgress = [];
            if (filterCheckpoints) KeepLast(copy.Checkpoints, CHECKPOINT_AMOUNT_TO_SAVE);
            if (filterMmovingPlatforms) KeepLast(copy.MovingPlatformsRevealed, MOVING_PLATFORM_AMOUNT_TO_SAVE);
            if (filterStores) (copy.ArmorStore, copy.WeaponStore, copy.TransmuteStore, copy.EnchantmentStore, copy.ItemStore) = ([], [], [], [], []);
            return StateDocument.Write(copy);
        }
        catch (Exception e)
        {
            Log.Warning($"A bug report goes without the saved game, which can't be copied: {e.Message}");
            return "";
        }
    }

    private static void KeepLast<T>(List<T> list, int amount) => list.RemoveRange(0, Math.Max(0, list.Count - amount));

    private static void ForgetTournament(GameState copy)
    {
        (copy.tournamentStage, copy.lastTournamentStage, copy.tournamentEndDate) = (0, 0, default);
        (copy.tournamentShoals, copy.davedLocation, copy.rareFishLocation) = ([], [], []);
    }
}
