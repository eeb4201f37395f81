namespace vorel.Utils;

/// <summary>
/// Who holds something back: it is free when the last holder has let go. A holder is an object, or a text where there is none.
/// The step "state all.json" of a play lists them all under "held", so that a stuck hero leads to the culprit.
/// </summary>
/// <param name="stateChangedHandler">Hears when the first comes and when the last goes.</param>
public sealed class Semaphore(Action<Semaphore>? stateChangedHandler = null)
{
    private readonly List<object?> mHolders = [];                // once for each lock; null: without a name

    public bool IsLocked => mHolders.Count > 0;

    /// <summary>Whoever sets it forgets the holders, and nobody hears of it.</summary>
    public uint NumberOfLocks
    {
        get => (uint)mHolders.Count;
        set
        {
            mHolders.Clear();
            mHolders.AddRange(new object?[value]);
        }
    }

    public void AddLock(object? holder = null)
    {
        mHolders.Add(holder);
        if (mHolders.Count == 1) stateChangedHandler?.Invoke(this);
    }

    /// <summary>False if that holder has none. Who gives no name takes a lock without one, or else the newest.</summary>
    public bool RemoveLock(object? holder = null)
    {
        int place = mHolders.LastIndexOf(holder);
        if (place < 0 && holder is null) place = mHolders.Count - 1;
        if (place < 0) return false;
        mHolders.RemoveAt(place);
        if (!IsLocked) stateChangedHandler?.Invoke(this);
        return true;
    }

    /// <summary>One lock for each holder at most, however often this is said.</summary>
    public void SetLock(object holder, bool isLocked)
    {
        if (!isLocked) RemoveLock(holder);
        else if (!mHolders.Contains(holder)) AddLock(holder);
    }

    /// <summary>For what outlives its holders. True if one of them was destroyed.</summary>
    public bool RemoveLocksOfDestroyed()
    {
        if (mHolders.RemoveAll(static holder => holder is EngineObject { IsDestroyed: true }) == 0) return false;
        if (!IsLocked) stateChangedHandler?.Invoke(this);
        return true;
    }

    public void ClearLocks()
    {
        if (!IsLocked) return;
        mHolders.Clear();
        stateChangedHandler?.Invoke(this);
    }

    public override string ToString() => string.Join(", ", mHolders.Select(static holder => holder switch
    {
        null => "?",
        Component part => $"{part.GetType().Name} of {part.Name}",
        _ => $"{holder}",
    }));
}
