namespace vorel.Utils;

/// <summary>A shuffled bag: over each round of draws every id comes out exactly as often as its count says.</summary>
public sealed class ControlledRandomizer<T> where T : notnull
{
    private readonly List<(T Id, int Count)> mIDChancePairs = [];
    private readonly List<T> mIDDrawingList = [];

    public ControlledRandomizer(IEnumerable<KeyValuePair<T, int>> chances)
    {
        foreach (var (id, count) in chances)
            if (count >= 1) mIDChancePairs.Add((id, count));
        TryRefillDrawingList(force: true);
    }

    public IEnumerable<T> GetKeys() => mIDChancePairs.Select(pair => pair.Id);

    public T Draw()
    {
        if (mIDDrawingList.Count == 0) throw new InvalidOperationException("nothing to draw: no id has a count of 1 or more");
        var drawn = mIDDrawingList[0];
        mIDDrawingList.RemoveAt(0);
        TryRefillDrawingList(force: false);
        return drawn;
    }

    /// <summary>So that the same kind doesn't come out again at the next draw.</summary>
    public void DiscardFirstWhileOfType(Type tipo)
    {
        if (mIDChancePairs.Count <= 1) return;
        while (mIDDrawingList[0].ToString() == tipo.ToString()) Draw();
    }

    public void TryRefillDrawingList(bool force)
    {
        if (!force && mIDDrawingList.Count > 0) return;
        mIDDrawingList.Clear();
        foreach (var (id, count) in mIDChancePairs)
            for (int i = 0; i < count; i++) mIDDrawingList.Add(id);
        mIDDrawingList.Shuffle(RandomSource.Range(0, int.MaxValue));
    }
}
