namespace vorel.Utils;

/// <summary>Whole numbers in ranges, both ends included. The first range that holds a number counts.</summary>
public sealed class LimitGenerator
{
    /// <param name="FinalContainingValue">None for a range without end.</param>
    public sealed record Limit(int InitialContainingValue, int? FinalContainingValue);

    private readonly List<Limit> mLimits = [];

    public void AddLimit(Limit limit) => mLimits.Add(limit);
    public void AddLimit(int initialContainingValue, int finalContainingValue) => AddLimit(new(initialContainingValue, finalContainingValue));
    public void AddFinalLimit(int initialContainingValue) => AddLimit(new(initialContainingValue, null));

    public Limit? GetLimit(int value) =>
        mLimits.Find(limit => limit.InitialContainingValue <= value && value <= (limit.FinalContainingValue ?? int.MaxValue));
}
