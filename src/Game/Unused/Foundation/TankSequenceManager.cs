namespace vorel.Utils;

/// <summary>
/// Draws items from a tank that is filled with each as often as it should come, in a random order. On demand none comes twice in a row.
/// </summary>
public sealed class TankSequenceManager(bool canRepeatSameSequence, Func<object, object, bool>? comparer = null)
{
    public static readonly Func<object, object, bool> DEFAULT_COMPARER = Equals;

    private readonly Dictionary<object, int> mSequencesModel = [];
    private readonly List<object> mCurrentSequenceBatch = [];
    private object? mLastSortedSequence;

    /// <summary>Counts from the next filling on.</summary>
    public void AddSequence(object sequence, int numberOfOcurrences) => mSequencesModel[sequence] = numberOfOcurrences;

    /// <summary>The next one; null when there is none that may come.</summary>
    public object? SortSequence()
    {
        if (mCurrentSequenceBatch.TrueForAll(sequence => !MayCome(sequence))) GenerateSequenceBatch();
        int at = mCurrentSequenceBatch.FindIndex(MayCome);
        if (at < 0) return null;
        mLastSortedSequence = mCurrentSequenceBatch[at];
        mCurrentSequenceBatch.RemoveAt(at);
        return mLastSortedSequence;
    }

    private bool MayCome(object sequence) =>
        canRepeatSameSequence || mLastSortedSequence is null || !CompareSequences(sequence, mLastSortedSequence);

    public bool CompareSequences(object sequence1, object sequence2) => (comparer ?? DEFAULT_COMPARER)(sequence1, sequence2);

    public int GetOccurrencesOfSequence(IEnumerable<object> values, object sequence) => values.Count(value => CompareSequences(value, sequence));

    public void GenerateSequenceBatch()
    {
        int first = mCurrentSequenceBatch.Count;
        foreach (var (sequence, times) in mSequencesModel)
            for (int i = 0; i < times; i++) mCurrentSequenceBatch.Insert(RandomSource.Range(first, mCurrentSequenceBatch.Count + 1), sequence);
    }
}
