using System.Diagnostics;

/// <summary>Does the file work of a service on another thread, one job after the other, and answers in the same order on a later frame.</summary>
internal sealed class DiskWorker
{
    private readonly record struct Job(Task Work, int Frame, Action Answer);

    // For the end of the program: a shared folder may have stopped answering.
    private static readonly TimeSpan sPatience = TimeSpan.FromSeconds(5);

    private readonly Queue<Job> mJobs = new();
    private Task mLast = Task.CompletedTask;
    private FrameTask mAnswering;

    /// <summary>How long the frames of scripts and tests have waited, in all. Whoever measures them takes it off.</summary>
    public static TimeSpan Waited { get; private set; }

    /// <summary>Scripts and tests wait for it: they must see the same frames in every run, however slow the disk is. A player's frames never do.</summary>
    public static bool HasEnded(Task work) => World.Current.Input.Source is Hands ? WaitFor(work) : work.IsCompleted;

    public void Run<T>(Func<T> work, Action<T>? onDone, Action<Exception>? onFailure)
    {
        var task = mLast.ContinueWith(_ => work(), TaskScheduler.Default);
        mLast = task;
        mJobs.Enqueue(new(task, Clock.Frame, Answer));
        if (!mAnswering.IsRunning) mAnswering = World.Current.Tasks.Start(AnswerJobs());

        void Answer()
        {
            if (task.Exception?.InnerException is { } failure)
            {
                Log.Warning($"The services' folder could not be used (see the setting {OnlineServices.FOLDER_SETTING}): {failure.Message}");
                onFailure?.Invoke(failure);
            }
            else onDone?.Invoke(task.Result);
        }
    }

    private IEnumerator<Wait> AnswerJobs()
    {
        while (mJobs.Count > 0)
        {
            yield return Wait.Frame;
            while (mJobs.TryPeek(out var job) && job.Frame != Clock.Frame && HasEnded(job.Work)) mJobs.Dequeue().Answer();
        }
    }

    /// <summary>Returns when all jobs are done. Nobody gets an answer.</summary>
    public void FinishWork()
    {
        WaitFor(mLast);
        mJobs.Clear();
    }

    /// <summary>Also answers, and does the jobs that the answers ask for.</summary>
    public void FinishWorkAndAnswers()
    {
        while (mJobs.TryPeek(out var job) && WaitFor(job.Work)) mJobs.Dequeue().Answer();
        mJobs.Clear();
    }

    private static bool WaitFor(Task work)
    {
        long start = Stopwatch.GetTimestamp();
        bool hasEnded = Task.WaitAny([work], sPatience) == 0;
        Waited += Stopwatch.GetElapsedTime(start);
        return hasEnded;
    }
}
