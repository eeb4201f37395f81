/*
 * Calls sign-in, saved games, achievements and leaderboards through GooglePlayGamesManager, one
 * click handler for each request. A handler calls BeginWaiting, which logs its name and raises the
 * waiting screen, and the service's callback ends with EndWaiting, which tells whether the answer
 * is still wanted. Saved games travel as JSON made by GameStateTest, and ShowSlot brings a slot's
 * text and buttons in line with what was loaded, saved or deleted.
 */
using System.Runtime.CompilerServices;
using System.Text.Json;
using static GooglePlayGamesManager;

/// <summary>"gallery games service": sign-in, saved games, achievements and scores. Its three slots are none of the player's.</summary>
public sealed class SampleSceneController : LogScreen
{
    private const string SAVE_SLOT_NAME_PREFIX = "Slot_";
    private const int COVER_WIDTH = 1024, COVER_HEIGHT = 700;    // pixels
    private const int SCORES_LOADED = 10;

    [Content("one for each slot")] private UiText[] _slotTexts = [];
    [Content("one for each slot")] private UiButton[] _loadDataButtons = [];
    [Content("one for each slot")] private UiButton[] _deleteDataButtons = [];
    [Content] private UiButton _incrementAchievementButton = null!;
    [Content] private string _achievementId = "";
    [Content] private string _leaderboardId = "";

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        SetUsable(_incrementAchievementButton, false);
        // Slots begin empty, with loading and deleting switched off, until a fetch or a save shows
        // that they hold something.
        for (int i = 0; i < _slotTexts.Length; i++) ShowSlot(i, null);
    }

    private void BeginWaiting([CallerMemberName] string button = "")
    {
        Log.Info(button);
        IsWaitingServer = true;
    }

    /// <summary>False when the waiting screen was closed by hand: the answer is dropped then.</summary>
    private bool EndWaiting()
    {
        // Read before it is cleared, because the old value is the result. A second answer to the
        // same request finds false and is dropped as well.
        bool wasWaiting = IsWaitingServer;
        IsWaitingServer = false;
        return wasWaiting;
    }

    private void LogAnswer<T>(T answer)
    {
        if (EndWaiting()) Log.Info($"{answer}");
    }

    public void OnClickAuthenticate()
    {
        BeginWaiting();
        Authenticate(status => LogAnswer(status == SignInStatus.Success ? "<color=green><b>Authentication Success</b></color>" : "<color=red><b>Authentication Fail</b></color>"));
    }

    // ---- saved games

    public void OnClickFetchAllSaves()
    {
        BeginWaiting();
        World.Tasks.Start(FetchAll(), this);
    }

    private IEnumerator<Wait> FetchAll()
    {
        double start = Clock.UnscaledNow;
        // Holds the loop's state: null while an answer is awaited, Success to go on, anything else
        // to end. If the second of three slots fails, the third is not asked for, and the time is
        // logged all the same.
        SavedGameRequestStatus? last = SavedGameRequestStatus.Success;
        for (int i = 0; i < _slotTexts.Length && last == SavedGameRequestStatus.Success; i++)
        {
            // Must be cleared before the call: if the callback ran at once, clearing afterwards
            // would wipe its answer and the wait would not end.
            last = null;
            LoadData(SAVE_SLOT_NAME_PREFIX + i, (status, text) =>
            {
                last = status;
                // The answer may come after the screen is gone, so its texts are touched only
                // while it exists. EndWaiting is left to the end of the fetch, since one wait
                // covers all slots; closing the waiting screen by hand does not stop the loading.
                if (!IsDestroyed) ShowLoaded(status, text);
            });
            yield return Wait.Until(() => last is not null);
        }
        LogAnswer($"<color=green>Tempo do fetch: </color>{Clock.UnscaledNow - start:0.000}");
    }

    public void OnClickShowUI()
    {
        BeginWaiting();
        ShowSavesUI((status, game) => LogAnswer($"{status} {game}"));
    }

    public void OnClickSave(int index)
    {
        BeginWaiting();
        // The state is kept for the callback, so that after a success the slot shows exactly what
        // was sent without loading it again.
        var state = new GameStateTest(index);
        string name = SAVE_SLOT_NAME_PREFIX + index;
        // The name serves as description too, the playing time is a random 60 to 500 seconds, and
        // the cover is null where no ScreenCapture is set.
        SaveData(name, state.ToJson(), TimeSpan.FromSeconds(RandomSource.Range(60, 500)), name, World.ScreenCapture?.Invoke(COVER_WIDTH, COVER_HEIGHT),
            (status, game) => OnChanged(status, game, index, state));
    }

    public void OnClickLoad(int index)
    {
        BeginWaiting();
        LoadData(SAVE_SLOT_NAME_PREFIX + index, (status, text) =>
        {
            if (EndWaiting()) ShowLoaded(status, text);
        });
    }

    public void OnClickDelete(int index)
    {
        BeginWaiting();
        // A null state makes OnChanged empty the slot once the deletion has succeeded.
        DeleteData(SAVE_SLOT_NAME_PREFIX + index, (status, game) => OnChanged(status, game, index, null));
    }

    private void OnChanged(SavedGameRequestStatus status, SavedGameMetadata? game, int index, GameStateTest? state)
    {
        if (!EndWaiting()) return;
        Log.Info($"{status} {game}");
        if (status == SavedGameRequestStatus.Success) ShowSlot(index, state);
    }

    private void ShowLoaded(SavedGameRequestStatus status, string? text)
    {
        // The text is parsed only after a success. The cast to uint rejects negative slots along
        // with those too high: -1 becomes 4294967295, which is not below the number of slots. The
        // slot shown is the one stored in the data, not the one asked for.
        if (status != SavedGameRequestStatus.Success) Log.Info($"{status}");
        else if (GameStateTest.FromJson(text!) is { } state && (uint)state.slotIndex < _slotTexts.Length)
        {
            Log.Info(state.ToJson());
            ShowSlot(state.slotIndex, state);
        }
        else Log.Info("<color=red><b>ERRO: Erro na hora de converter os bytes em gameState</b></color>");
    }

    private void ShowSlot(int index, GameStateTest? state)
    {
        _slotTexts[index].Text = state is null ? "" : $"int: {state.testInt}\nbool: {state.testBool}\nstring: {state.testString}";
        SetUsable(_loadDataButtons[index], state is not null);
        SetUsable(_deleteDataButtons[index], state is not null);
    }

    /// <summary>
    /// Sets both at once, so that a button that cannot be clicked also looks faded. The button
    /// needs a CanvasGroup.
    /// </summary>
    private static void SetUsable(UiButton button, bool isUsable) => (button.Interactable, button.Find<CanvasGroup>()!.Alpha) = (isUsable, isUsable ? 1 : 0.4f);

    // ---- achievements and scores

    public void OnClickUnlockAchievement()
    {
        BeginWaiting();
        UnlockAchievement(_achievementId, LogAnswer);
    }

    public void OnClickIncrementAchievement()
    {
        BeginWaiting();
        IncrementAchievement(_achievementId, 1, LogAnswer);
    }

    public void OnClickShowAchievementUI()
    {
        BeginWaiting();
        ShowAchievementUI(LogAnswer);
    }

    public void OnClickSendScore()
    {
        BeginWaiting();
        int score = RandomSource.Range(10, 100);
        Log.Info($"{score} {new GameStateTest(0).ToJson()}");
        SendScore(score, _leaderboardId, "Test", LogAnswer);
    }

    public void OnClickLoadScores()
    {
        BeginWaiting();
        LoadScores(_leaderboardId, LeaderboardStart.TopScores, SCORES_LOADED, LeaderboardCollection.Public, LeaderboardTimeSpan.Daily, (page, users) =>
        {
            // EndWaiting stands first so that the waiting screen closes even when no page came.
            if (!EndWaiting() || page is null) return;
            Log.Info($"{page.Page}\nnext: {page.NextPageToken.Offset}, about {page.ApproximateCount} in all, own: {page.PlayerScore?.Value}, loaded: {page.Scores.Length}");
            foreach (var score in page.Scores) Log.Info($"{score}");
            foreach (var user in users ?? []) Log.Info($"{user}");
        });
    }

    public void OnClickShowLeaderboardsUI()
    {
        BeginWaiting();
        ShowLeaderboardsUI(LogAnswer);
    }
}

/// <summary>What the screen saves. Stored under these names.</summary>
public sealed class GameStateTest
{
    /// <summary>
    /// The data lies in public fields, which the serializer skips unless told to include them.
    /// </summary>
    private static readonly JsonSerializerOptions sFormat = new() { IncludeFields = true };

    public int slotIndex, testInt;
    public float testFloat;
    public bool testBool;
    public string? testString;

    /// <summary>
    /// Fills everything but the slot at random. The bool is true for draws above 50, so 50 gives
    /// false and 51 gives true.
    /// </summary>
    public GameStateTest(int slotIndex) : this(slotIndex, RandomSource.Range(0, 1000), RandomSource.Value, RandomSource.Range(0, 100) > 50, $"SLOT_0{RandomSource.Range(0, 3)}") { }

    /// <summary>
    /// With two constructors that take parameters, the serializer must be told which to use. It
    /// matches parameters to fields by name, so the two must be renamed together.
    /// </summary>
    [System.Text.Json.Serialization.JsonConstructor]
    public GameStateTest(int slotIndex, int testInt, float testFloat, bool testBool, string? testString) =>
        (this.slotIndex, this.testInt, this.testFloat, this.testBool, this.testString) = (slotIndex, testInt, testFloat, testBool, testString);

    public string ToJson() => JsonSerializer.Serialize(this, sFormat);

    public static GameStateTest? FromJson(string text)
    {
        // Text that is not valid JSON for this type gives null, as does the JSON word null;
        // ShowLoaded reports both as a failed conversion.
        try { return JsonSerializer.Deserialize<GameStateTest>(text, sFormat); }
        catch (JsonException) { return null; }
    }
}
