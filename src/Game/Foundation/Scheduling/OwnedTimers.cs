namespace vorel.Utils;

/// <summary>The timers of one owner, in scaled time. None outlives the owner, who can also stop or pause all of them at once.</summary>
public sealed class OwnedTimers(EngineObject owner)
{
    private readonly List<SchedulePayload> mRunning = [];

    /// <summary>Once. Without a delay it runs inside this call.</summary>
    public SchedulePayload After(float seconds, Action action) => Keep(owner.After(seconds, action));

    /// <summary>Until it is stopped; at most once a frame.</summary>
    public SchedulePayload Every(float seconds, Action action) => Keep(owner.Every(seconds, action));

    private SchedulePayload Keep(SchedulePayload timer)
    {
        mRunning.RemoveAll(static one => one.NeedsToRemove || one.HasFinished());
        mRunning.Add(timer);
        return timer;
    }

    public void StopAll()
    {
        foreach (var timer in mRunning) timer.Stop();
        mRunning.Clear();
    }

    /// <summary>Timers that are started during the pause run, as they do in the game's pause.</summary>
    public void SetPaused(bool isPaused)
    {
        foreach (var timer in mRunning) timer.Paused = isPaused;
    }
}

/// <summary>Timers of any component or object: they end when it is destroyed. Going back into a pool or to sleep doesn't end them.</summary>
public static class TimerExtensions
{
    /// <inheritdoc cref="OwnedTimers.After"/>
    public static SchedulePayload After(this EngineObject owner, float seconds, Action action, GameTimeScheduler.ScheduleType type = GameTimeScheduler.ScheduleType.Normal) =>
        GameTimeScheduler.Schedule(type, action, 1, seconds).OwnedBy(owner);

    /// <inheritdoc cref="OwnedTimers.Every"/>
    public static SchedulePayload Every(this EngineObject owner, float seconds, Action action, GameTimeScheduler.ScheduleType type = GameTimeScheduler.ScheduleType.Normal) =>
        GameTimeScheduler.Schedule(type, action, seconds).OwnedBy(owner);
}
