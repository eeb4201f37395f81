using System.Runtime.CompilerServices;

namespace Corvane.Engine;

/// <summary>Sorts things by 64-bit keys, byte by byte: faster than comparing them, and equal ones keep their order.</summary>
internal sealed class KeySorter
{
    private const int BYTES = 8;
    private ulong[] mKeys = new ulong[1024], mSpareKeys = new ulong[1024];
    private int[] mPlaces = new int[1024], mSparePlaces = new int[1024];
    private readonly int[] mCounts = new int[BYTES * 256];
    private int mCount;

    /// <param name="most">Things that may be added.</param>
    public void Begin(int most)
    {
        mCount = 0;
        if (most <= mKeys.Length) return;
        int room = Math.Max(most, mKeys.Length * 2);
        (mKeys, mSpareKeys, mPlaces, mSparePlaces) = (new ulong[room], new ulong[room], new int[room], new int[room]);
    }

    public void Add(ulong key, int place) => (mKeys[mCount], mPlaces[mCount++]) = (key, place);

    /// <summary>The places, smallest key first.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]       // the first picture of a full menu has thousands of things
    public ReadOnlySpan<int> Sort()
    {
        Array.Clear(mCounts);
        for (int i = 0; i < mCount; i++)
        {
            ulong key = mKeys[i];
            for (int b = 0; b < BYTES; b++) mCounts[b * 256 + (byte)(key >> b * 8)]++;
        }
        for (int b = 0; b < BYTES; b++) SortBy(b);
        return mPlaces.AsSpan(0, mCount);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void SortBy(int b)
    {
        var next = mCounts.AsSpan(b * 256, 256);
        if (mCount == 0 || next[(byte)(mKeys[0] >> b * 8)] == mCount) return;       // the same in all keys
        int place = 0;
        foreach (ref int slot in next) (slot, place) = (place, place + slot);
        for (int i = 0; i < mCount; i++)
        {
            int to = next[(byte)(mKeys[i] >> b * 8)]++;
            mSpareKeys[to] = mKeys[i];
            mSparePlaces[to] = mPlaces[i];
        }
        (mKeys, mSpareKeys) = (mSpareKeys, mKeys);
        (mPlaces, mSparePlaces) = (mSparePlaces, mPlaces);
    }
}
