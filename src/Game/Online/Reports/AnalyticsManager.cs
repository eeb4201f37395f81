/// <summary>Collects events in the form that an analytics service takes, and sends none. Only the developers' test screen adds any.</summary>
public sealed class AnalyticsManager : Singleton<AnalyticsManager>
{
    public enum EventType { GameOver, ReachLevelEnd }

    public const string APPLICATION_ID = "YOUR-APPLICATION-ID";
    public const int BATCH_SIZE = 50;

    private const string VERSION = "1.0.0";

    private readonly List<object> mBatchedRecords = [];
    private AnalyticsTestCanvas? mAnalyticsTestCanvas;

    /// <summary>
    /// The live list and not a copy: it grows with the next AddEvent.
    /// </summary>
    public IReadOnlyList<object> BatchedRecords => mBatchedRecords;

    public void AddEvent(EventType eventType, Dictionary<string, object> eventData)
    {
        // Names this event, and goes along to SendRecords if this is the event that fills the
        // batch.
        string eventId = Guid.NewGuid().ToString();
        // The time is in whole seconds since 1970, UTC. The caller's dictionary is stored as it
        // is, so changing it afterwards changes the record.
        var happening = new Dictionary<string, object>
        {
            ["event_id"] = eventId,
            ["event_type"] = "event_type",
            ["event_name"] = eventType.ToString(),
            ["event_timestamp"] = WallClock.Provider.GetUtcNow().ToUnixTimeSeconds(),
            ["event_version"] = VERSION,
            ["app_version"] = VERSION,
            ["event_data"] = eventData,
        };
        mBatchedRecords.Add(new Dictionary<string, object> { ["event"] = happening, ["application_id"] = APPLICATION_ID });
        Log.Info($"Added record to list{mBatchedRecords.Count}");
        LogOnCanvas(eventType);
        if (mBatchedRecords.Count >= BATCH_SIZE) SendRecords(mBatchedRecords, eventId);
    }

    /// <summary>Nothing leaves the machine.</summary>
    public void SendRecords(List<object> records, string eventId) => Log.Info("Put Records Called");

    public void LogOnCanvas(EventType eventType)
    {
        // Copied from its template only while there is none; later events write on the same one,
        // which outlives a change of scene.
        if (!mAnalyticsTestCanvas) mAnalyticsTestCanvas = World.Content.Template("Prefabs/UI/AnalyticsTestCanvas").Copy().Find<AnalyticsTestCanvas>()!;
        mAnalyticsTestCanvas.AddText(eventType.ToString());
    }
}

/// <summary>Shows the names of the collected events for a moment.</summary>
public sealed class AnalyticsTestCanvas : Behaviour
{
    private const float SHOW_TIME = 3;                           // seconds

    [Content] private UiText _logText = null!;

    private float mCountdown;                                    // seconds

    protected override void OnCreated() => Object.KeptAcrossScenes = true;

    /// <summary>
    /// Hiding doesn't clear the text, so names from an earlier showing come back above the new one.
    /// </summary>
    public void AddText(string text) => SetText($"{_logText.Text}\n{text}");

    public void SetText(string text)
    {
        _logText.Text = text;
        ShowCanvas(SHOW_TIME);
    }

    public void ShowCanvas(float time)
    {
        Object.Active = true;
        // Extends a running showing, but never beyond SHOW_TIME: with 2 seconds left and 3 more,
        // min(5, 3) gives 3.
        mCountdown = MathF.Min(mCountdown + time, SHOW_TIME);
    }

    protected override void OnFrame()
    {
        // Hides once, in the frame that crosses zero: 0.01 left less a frame of 0.02 is -0.01.
        // After that the first test fails and the countdown rests.
        if (mCountdown > 0 && (mCountdown -= Clock.Delta) <= 0) Object.Active = false;
    }
}
