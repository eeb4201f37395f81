/// <summary>A stretch of a fuse: so many ticks in so many seconds.</summary>
[ContentData]
public sealed class SimulatedTimerShiftValue
{
    public SimulatedTimerShiftValue() { }

    public SimulatedTimerShiftValue(float duration, int numberOfTicks) => (Duration, NumberOfTicks) = (duration, numberOfTicks);

    [Content("seconds")] public float Duration { get; set; }
    [Content] public int NumberOfTicks { get; set; }

    public float TickDurationTotal => Duration / NumberOfTicks;
}

/// <summary>A burning fuse: it ticks on and off, faster from stretch to stretch, until it is over. It may be started again and again.</summary>
public sealed class SimulatedTimerShift : AbstractSimulation
{
    /// <summary>How long a tick is on, in seconds.</summary>
    public const float TICK_DURATION_ON = 0.1f;

    private const float PRECISION = 0.001f;                  // seconds

    private readonly List<TimeStampedAction> mStampedActions = [];
    private float mTotalDuration, mElapsed;                  // seconds
    private bool mIsSafe;

    public SimulatedTimerShift(SimulatedTimerShiftValue[]? timerShiftValues) => UpdateTimerShiftValues(timerShiftValues);

    /// <summary>A tick goes on or off.</summary>
    public event Action? TickUnsafePlayed, TickSafePlayed;

    /// <summary>How much has burnt: 0 to 1.</summary>
    public event Action<float>? EventProgressUpdate;

    /// <summary>In seconds. Ticks of less than 0.2 s last 0.1 s at most, so the whole is shorter than its stretches.</summary>
    public float TotalDuration => mTotalDuration;

    /// <summary>May replace the stretches of a fuse that burns already.</summary>
    public void UpdateTimerShiftValues(SimulatedTimerShiftValue[]? timerShiftValues)
    {
        mStampedActions.Clear();
        mTotalDuration = 0;
        foreach (var value in timerShiftValues ?? [])
        {
            var (on, off) = PartsOfTick(value.TickDurationTotal);
            for (int tick = 0; tick < value.NumberOfTicks; tick++)
            {
                Stamp(PlayTickOn, on);
                Stamp(PlayTickOff, off);
            }
        }
    }

    private static (float On, float Off) PartsOfTick(float tick)
    {
        float rest = MathF.Max(tick - TICK_DURATION_ON, 0), half = MathF.Min(tick, TICK_DURATION_ON) / 2;
        return rest.Compare(TICK_DURATION_ON, PRECISION) >= 0 ? (TICK_DURATION_ON, rest) : (half, half);
    }

    private void Stamp(Action action, float lasts)
    {
        mStampedActions.Add(new() { Time = mTotalDuration, Action = action });
        mTotalDuration += lasts;
    }

    public override void OnStartSimulation()
    {
        base.OnStartSimulation();
        mElapsed = 0;
        foreach (var stamp in mStampedActions) stamp.Reset();
        PlayTickOff(forceTick: true);
    }

    /// <summary>Takes time back: what lies ahead again will tick again.</summary>
    public void AddToElapsed(float value)
    {
        mElapsed -= value;
        foreach (var stamp in mStampedActions)
            if (mElapsed <= stamp.Time) stamp.Reset();
    }

    public void PlayTickOn()
    {
        if (!mIsSafe) return;
        mIsSafe = false;
        TickUnsafePlayed?.Invoke();
    }

    private void PlayTickOff() => PlayTickOff(forceTick: false);

    public void PlayTickOff(bool forceTick)
    {
        if (mIsSafe && !forceTick) return;
        mIsSafe = true;
        TickSafePlayed?.Invoke();
    }

    public override bool CustomUpdate(float deltaTime)
    {
        mElapsed += deltaTime;
        if (!IsDone) PlayNextStamp();
        float progress = mElapsed / mTotalDuration;
        EventProgressUpdate?.Invoke(progress);
        if (progress < 1) return true;
        FinishSimulation();
        return false;
    }

    /// <summary>One a frame: in long frames the ticks lag behind, but none is left out.</summary>
    private void PlayNextStamp()
    {
        foreach (var stamp in mStampedActions)
        {
            if (stamp.AlreadyExecuted) continue;
            if (mElapsed > stamp.Time) stamp.Execute();
            return;
        }
    }

    public override void FinishSimulation() => CallMovementFinishedEvent();

    public sealed class TimeStampedAction
    {
        public float Time { get; set; }
        public Action? Action { get; set; }
        public bool AlreadyExecuted { get; set; }

        public void Execute()
        {
            AlreadyExecuted = true;
            Action?.Invoke();
        }

        public void Reset() => AlreadyExecuted = false;
    }
}
