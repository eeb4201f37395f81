namespace vorel.Utils;

/// <summary>Goes through the items as they were at the beginning, forwards and backwards. <see cref="Reset"/> comes first.</summary>
public sealed class BidirecionalEnumerator<T>(IEnumerable<T> items)
{
    private readonly T[] mArray = items.ToArray();
    private int? mIndex;                                     // -1 and the length lie just outside

    public T Current => mArray[mIndex ?? throw new InvalidOperationException("call Reset first: it says where to begin")];

    /// <summary>Stands before the first item or behind the last one.</summary>
    public void Reset(bool fromStart) => mIndex = fromStart ? -1 : mArray.Length;

    /// <summary>False when there is nothing more in that direction; the way back stays open. Before <see cref="Reset"/> it moves nothing.</summary>
    public bool Move(bool upwards)
    {
        if (mIndex is not { } index) return true;
        mIndex = Math.Clamp(index + (upwards ? 1 : -1), -1, mArray.Length);
        return mIndex >= 0 && mIndex < mArray.Length;
    }
}
