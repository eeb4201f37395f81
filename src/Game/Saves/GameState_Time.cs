using System.Globalization;

/// <summary>When a slot was last saved, and how long it has been played.</summary>
public sealed class GameState_Time : AbstractGameState
{
    // Saved under these names.
    public DateTime _serializableTimestamp;
    public int PlayTimeInSeconds;

    private double mRealTimeBeforeLoad, mSessionTimeOnLastCall;          // seconds

    public GameState_Time(int slot) : base(slot) => LastSaveTimestamp = WallClock.LocalNow;

    public GameState_Time(GameStateData preset) : base(preset) => LastSaveTimestamp = WallClock.LocalNow;

    public DateTime LastSaveTimestamp { get => _serializableTimestamp; set => _serializableTimestamp = value; }

    /// <summary>For names of files and cloud copies.</summary>
    public string TimestampString => _serializableTimestamp.ToString("yyyy-MM-ddTHH-mm-ss", CultureInfo.InvariantCulture);

    public override void OnGameStateAssigned() => BeginPlayTimer();

    public void BeginPlayTimer()
    {
        mRealTimeBeforeLoad = Clock.UnscaledNow;
        mSessionTimeOnLastCall = 0;
        TimeManager.Instance.ResetTimes();
    }

    /// <summary>Counts the time since the last call, without the time that the program was suspended.</summary>
    public void UpdatePlaytime()
    {
        LastSaveTimestamp = WallClock.LocalNow;
        double session = Clock.UnscaledNow - mRealTimeBeforeLoad;
        int elapsed = (int)Math.Floor(session - mSessionTimeOnLastCall);
        int paused = (int)MathF.Round(TimeManager.Instance.pausedTime, MidpointRounding.ToEven);
        PlayTimeInSeconds += elapsed - paused;
        mSessionTimeOnLastCall = session;
        TimeManager.Instance.ResetTimes();
        HasChanged = true;
    }

    public static string TransformPlaytimeInSecondsToTime(int seconds)
    {
        int hours = seconds / 3600, minutes = seconds % 3600 / 60;
        return GameTexts.Language == LanguageCode.AR ? $"{hours:00}:{minutes:00}" : $"{hours:00}h {minutes:00}m";
    }
}
