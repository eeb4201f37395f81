namespace vorel.Utils;

/// <summary>Counts who holds something back, and tells when the first comes and the last goes.</summary>
public sealed class Semaphore(Action<Semaphore> stateChangedHandler)
{
    public uint NumberOfLocks { get; set; }
    public bool IsLocked => NumberOfLocks > 0;

    public void AddLock()
    {
        if (NumberOfLocks++ == 0) stateChangedHandler(this);
    }

    public void RemoveLock()
    {
        if (NumberOfLocks > 0 && --NumberOfLocks == 0) stateChangedHandler(this);
    }

    public void ClearLocks()
    {
        if (!IsLocked) return;
        NumberOfLocks = 0;
        stateChangedHandler(this);
    }
}
