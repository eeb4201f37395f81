namespace vorel.Utils;

/// <summary>One scheduled action. One without an owner must be stopped by whoever scheduled it.</summary>
public sealed class SchedulePayload(Action? action, uint numberOfTimesToCall, float interval)
{
    private readonly uint mNumberOfTimesToCall = numberOfTimesToCall;
    private readonly float mInterval = interval;         // seconds
    private IEngineObject? mOwner;
    private bool mHasOwner;
    private uint mActualNumberOfCalls;
    private float mCurrentTime;                          // seconds since the last call

    public Action? Action { get; } = action;
    public bool NeedsToRemove { get => field || mHasOwner && mOwner.Alive() is null; set; }
    /// <summary>A paused payload neither waits nor is called.</summary>
    public bool Paused { get; set; }
    public bool IsInfinity => mNumberOfTimesToCall == GameTimeScheduler.INFINITY_NUMBER_OF_TIMES_TO_CALL;

    /// <summary>It ends when the owner is destroyed.</summary>
    public SchedulePayload OwnedBy(IEngineObject owner)
    {
        (mOwner, mHasOwner) = (owner, true);
        return this;
    }

    /// <summary>Dropped at the next pass, without a further call.</summary>
    public void Stop() => NeedsToRemove = true;

    /// <summary>A whole interval must pass again before the next call.</summary>
    public void Reset() => mCurrentTime = 0;

    public bool HasFinished() => !IsInfinity && mActualNumberOfCalls >= mNumberOfTimesToCall;

    /// <summary>At most one call a pass; time beyond whole intervals carries over.</summary>
    internal bool NeedsToCall(float time)
    {
        mCurrentTime += time;
        if (mCurrentTime < mInterval) return false;
        mCurrentTime = mInterval > 0 ? mCurrentTime % mInterval : 0;
        return true;
    }

    /// <summary>True when that was the last call. An action that fails has been called all the same.</summary>
    internal bool Invoke()
    {
        try { Action!(); }
        catch (Exception e) { Log.Error($"scheduled action {Action?.Method.DeclaringType?.Name}.{Action?.Method.Name}", e); }
        if (!IsInfinity) mActualNumberOfCalls++;
        return HasFinished();
    }
}
