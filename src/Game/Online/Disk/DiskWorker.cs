/// <summary>Does the file work of a service on another thread, one job after the other, and answers in the same order on a later frame.</summary>
internal sealed class DiskWorker
{
    private readonly record struct Job(Task Work, int Frame, Action Answer);

    private readonly Queue<Job> mJobs = new();
    private Task mLast = Task.CompletedTask;
    private FrameTask mAnswering;
    private string? mLastTrouble;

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
                Complain(failure.Message);
                onFailure?.Invoke(failure);
            }
            else onDone?.Invoke(task.Result);
        }
    }

    /// <summary>Once about each trouble: every save meets it again.</summary>
    private void Complain(string trouble)
    {
        if (trouble != mLastTrouble) Log.Warning($"The services' folder could not be used (see the setting {OnlineServices.FOLDER_SETTING}): {trouble}");
        mLastTrouble = trouble;
    }

    private IEnumerator<Wait> AnswerJobs()
    {
        while (mJobs.Count > 0)
        {
            yield return Wait.Frame;
            while (mJobs.TryPeek(out var job) && job.Frame != Clock.Frame && FileWork.HasEnded(job.Work)) mJobs.Dequeue().Answer();
        }
    }

    /// <summary>Returns when all jobs are done. Nobody gets an answer.</summary>
    public void FinishWork()
    {
        FileWork.WaitFor(mLast);
        mJobs.Clear();
    }

    /// <summary>Also answers, and does the jobs that the answers ask for.</summary>
    public void FinishWorkAndAnswers()
    {
        while (mJobs.TryPeek(out var job) && FileWork.WaitFor(job.Work)) mJobs.Dequeue().Answer();
        mJobs.Clear();
    }
}
