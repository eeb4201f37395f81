using static GameStateManager;

/// <summary>
/// Writes saves on another thread, one file at a time. Of each slot and state only the newest request counts: older ones hold nothing that
/// it lacks. What the disk refuses is kept, and tried again after the next write that succeeds and whenever somebody waits for all writes.
/// </summary>
internal sealed class SaveWriter(Func<SaveFiles> files)
{
    private sealed class Entry(SaveParam request)
    {
        public SaveParam Request { get; set; } = request;
        /// <summary>Otherwise it is being written, or waits until the disk works again.</summary>
        public bool IsDue { get; set; } = true;
        /// <summary>The disk lacks this state, or an older one that this has replaced.</summary>
        public bool IsRefused { get; set; }
    }

    // Of each slot and state, what the disk doesn't have yet. Their order is the order of writing.
    private readonly SortedDictionary<(int Slot, SaveNames Name), Entry> mMissing = [];
    private (Entry Entry, Task Work)? mWriting;

    public event Action? Began;
    /// <summary>With the reason, when the disk has refused it.</summary>
    public event Action<SaveParam, Exception?>? Ended;

    public bool IsWriting => mWriting is { Work.IsCompleted: false };

    /// <summary>Nothing is being written, and nothing waits for it.</summary>
    public bool IsIdle => mWriting is null;

    public bool HasRefused => mMissing.Values.Any(entry => entry.IsRefused);

    /// <summary>What the disk has refused of a state; null when the files have its newest save.</summary>
    public string? RefusedDocument(SaveNames name, int slot) => mMissing.TryGetValue((slot, name), out var entry) && entry.IsRefused ? entry.Request.Json : null;

    public void Write(SaveParam request)
    {
        var key = (request.SaveSlot, request.SaveName);
        mMissing[key] = new(request) { IsRefused = mMissing.TryGetValue(key, out var older) && older.IsRefused };
        if (IsIdle) WriteNext();
    }

    private Entry? NextDue => mMissing.Values.First(entry => entry.IsDue);

    private void WriteNext()
    {
        if (NextDue is not { } entry) return;
        entry.IsDue = false;
        var (folder, request, now) = (files(), entry.Request, WallClock.LocalNow);
        var work = Task.Run(() => folder.Write(request.SaveName, request.SaveSlot, request.Json, now));
        mWriting = (entry, work);
        Began?.Invoke();
        World.Current.Tasks.Start(WaitFor(work));
    }

    private IEnumerator<Wait> WaitFor(Task work)
    {
        do yield return Wait.Frame;
        while (!FileWork.HasEnded(work));
        if (mWriting?.Work != work) yield break;                 // somebody could not wait and has finished all of it
        EndWriting(work.Exception?.InnerException);
        WriteNext();
    }

    private void EndWriting(Exception? failure)
    {
        var entry = mWriting!.Value.Entry;
        mWriting = null;
        End(entry, failure);
    }

    private void End(Entry entry, Exception? failure)
    {
        var request = entry.Request;
        var key = (request.SaveSlot, request.SaveName);
        var newest = mMissing[key];
        bool wasRefused = entry.IsRefused;
        newest.IsRefused = entry.IsRefused = failure is not null;
        entry.Request = request with { CloudJson = null };       // the cloud gets its copy once, whatever the disk does
        if (failure is null)
        {
            if (newest == entry) mMissing.Remove(key);
            TryRefusedAgain();
        }
        else if (!wasRefused)
            Log.Error($"Slot {request.SaveSlot} could not be saved ({request.SaveName}): {failure.Message} The next save tries again; the older saves are still there.");
        Ended?.Invoke(request, failure);
    }

    private void TryRefusedAgain()
    {
        foreach (var entry in mMissing.Values) entry.IsDue |= entry.IsRefused;
    }

    /// <summary>Returns when everything that was asked for is on the disk, or was refused once more.</summary>
    public void Finish()
    {
        if (mWriting is { Work: var work }) EndWriting(FailureOf(work.GetAwaiter().GetResult));
        TryRefusedAgain();
        while (NextDue is { } entry)
        {
            entry.IsDue = false;
            var request = entry.Request;
            End(entry, FailureOf(() => files().Write(request.SaveName, request.SaveSlot, request.Json, WallClock.LocalNow)));
        }
    }

    private static Exception? FailureOf(Action write)
    {
        try { write(); }
        catch (Exception e) { return e; }
        return null;
    }

    /// <summary>What the disk has refused of a slot is not wanted any more.</summary>
    public void Forget(int slot)
    {
        foreach (var name in Enum.GetValues<SaveNames>()) mMissing.Remove((slot, name));
    }
}
