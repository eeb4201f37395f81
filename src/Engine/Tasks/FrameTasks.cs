namespace Corvane.Engine;

/// <summary>
/// Coroutines: runs methods that wait, iterators of <see cref="Wait"/>. They go on while the game is paused; only their waits for seconds
/// follow the time scale.
/// </summary>
public sealed class FrameTasks
{
    private readonly List<TaskRun> mRuns = [];
    private readonly Stack<TaskRun> mSpare = new();

    /// <summary>Runs the first step before it returns. With an owner, the task ends when the owner is destroyed.</summary>
    public FrameTask Start(IEnumerator<Wait> steps, EngineObject? owner = null)
    {
        var run = mSpare.TryPop(out var spare) ? spare : new TaskRun();
        run.Steps = steps;
        run.Owner = owner;
        var handle = new FrameTask(run);
        if (run.Advance()) mRuns.Add(run);
        else Recycle(run);
        return handle;
    }

    internal void Run() => Advance(IsDue);

    private void Advance(Func<TaskRun, bool> isDue)
    {
        int count = mRuns.Count;                 // what starts during this pass has taken its first step already
        for (int i = 0; i < count; i++)
        {
            var run = mRuns[i];
            if (run.Owner is { IsDestroyed: true }) run.Stop();
            if (!run.IsStopped && !run.Paused && isDue(run)) run.Advance();
        }
    }

    internal void RunEndOfFrame()
    {
        Advance(static run => run.Wait.What == Wait.Kind.EndOfFrame);
        int kept = 0;
        for (int i = 0; i < mRuns.Count; i++)
        {
            if (mRuns[i].IsStopped) Recycle(mRuns[i]);
            else mRuns[kept++] = mRuns[i];
        }
        mRuns.RemoveRange(kept, mRuns.Count - kept);
    }

    private void Recycle(TaskRun run)
    {
        run.Reset();
        mSpare.Push(run);
    }

    private static bool IsDue(TaskRun run)
    {
        if (run.WaitsSinceFrame == Clock.Frame) return false;        // "next frame" means that, wherever in this one the task was started
        return run.Wait.What switch
        {
            Wait.Kind.Frame => true,
            Wait.Kind.Seconds => (run.SecondsLeft -= Clock.Delta) <= 1e-5f,
            Wait.Kind.Until => IsTrue(run),
            Wait.Kind.Task => run.Wait.Target is not TaskRun other || other.Stamp != run.Wait.Stamp,
            _ => false,
        };
    }

    private static bool IsTrue(TaskRun run)
    {
        try { return ((Func<bool>)run.Wait.Target!)(); }
        catch (Exception e)
        {
            Log.Error("the condition that a frame task waits for (the task ends here)", e);
            run.Stop();
            return false;
        }
    }
}
