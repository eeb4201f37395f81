using static GameStateManager;

/// <summary>
/// Writes saves on another thread, one file at a time. Of what is asked for meanwhile, only the newest request of each slot and state is
/// written: the older ones hold nothing that it lacks.
/// </summary>
internal sealed class SaveWriter(Func<SaveFiles> files)
{
    // Their order is the order of writing.
    private readonly SortedDictionary<(int Slot, SaveNames Name), SaveParam> mWaiting = [];
    private (SaveParam Request, Task Work)? mWriting;

    public event Action? Began;
    /// <summary>With the reason, when the disk has refused it.</summary>
    public event Action<SaveParam, Exception?>? Ended;

    public bool IsWriting => mWriting is { Work.IsCompleted: false };

    /// <summary>Nothing is being written, and nothing waits for it.</summary>
    public bool IsIdle => mWriting is null;

    public void Write(SaveParam request)
    {
        mWaiting[(request.SaveSlot, request.SaveName)] = request;
        if (IsIdle) WriteNext();
    }

    private void WriteNext()
    {
        if (mWaiting.Count == 0) return;
        var request = mWaiting.Values.First()!;
        mWaiting.Remove((request.SaveSlot, request.SaveName));
        var (folder, now) = (files(), WallClock.LocalNow);
        var work = Task.Run(() => folder.Write(request.SaveName, request.SaveSlot, request.Json, now));
        mWriting = (request, work);
        Began?.Invoke();
        World.Current.Tasks.Start(WaitFor(work));
    }

    private IEnumerator<Wait> WaitFor(Task work)
    {
        do yield return Wait.Frame;
        while (!FileWork.HasEnded(work));
        if (mWriting?.Work == work) EndWriting();                // or somebody could not wait
    }

    private void EndWriting()
    {
        var (request, work) = mWriting!.Value;
        mWriting = null;
        Ended?.Invoke(request, work.Exception?.InnerException);
        if (IsIdle) WriteNext();
    }

    /// <summary>Returns when everything that was asked for is on the disk, or was refused.</summary>
    public void Finish()
    {
        while (mWriting is { Work: var work })
        {
            Task.WaitAny(work);
            EndWriting();
        }
    }
}
