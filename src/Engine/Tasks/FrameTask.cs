namespace Corvane.Engine;

/// <summary>The handle of a started frame task. It may be kept for ever: once the task has ended it does nothing.</summary>
public readonly struct FrameTask
{
    internal readonly TaskRun? Run;
    internal readonly int Stamp;

    internal FrameTask(TaskRun run) => (Run, Stamp) = (run, run.Stamp);

    public bool IsRunning => Run is not null && Run.Stamp == Stamp;

    public void Stop()
    {
        if (IsRunning) Run!.Stop();
    }

    public bool Paused
    {
        get => IsRunning && Run!.Paused;
        set
        {
            if (IsRunning) Run!.Paused = value;
        }
    }
}

/// <summary>A running task. It is used again for other tasks; the stamp tells them apart.</summary>
internal sealed class TaskRun
{
    public int Stamp;
    public bool Paused, IsStopped;
    public IEnumerator<Wait>? Steps;
    public Wait Wait;
    public float SecondsLeft;
    public int WaitsSinceFrame;
    public EngineObject? Owner;
    private bool mIsStepping;

    public void Stop()
    {
        if (IsStopped) return;
        IsStopped = true;
        if (mIsStepping) return;                 // stopped from inside its own step: ends when that step returns
        End();
    }

    /// <summary>Runs to the next wait. False when the task has ended.</summary>
    public bool Advance()
    {
        bool hasMore = false;
        mIsStepping = true;
        try { hasMore = Steps!.MoveNext(); }
        catch (Exception e) { Log.Error("frame task", e); }
        mIsStepping = false;
        if (hasMore && !IsStopped)
        {
            Wait = Steps!.Current;
            SecondsLeft = Wait.Length;
            WaitsSinceFrame = Clock.Frame;
            return true;
        }
        IsStopped = true;
        End();
        return false;
    }

    private void End()
    {
        Stamp++;
        try { Steps?.Dispose(); }                // runs its finally blocks
        catch (Exception e) { Log.Error("the end of a frame task", e); }
        Steps = null;
    }

    public void Reset() => (IsStopped, Paused, Owner) = (false, false, null);
}
