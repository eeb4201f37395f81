namespace vorel.Utils;

public sealed class Range(float minimum, float maximum)
{
    public float Minimum = minimum;
    public float Maximum = maximum;

    public bool ContainsInclusive(float v) => Minimum <= v && v <= Maximum;
    public bool ContainsExclusive(float v) => Minimum < v && v < Maximum;
    public bool ContainsExcludingMinimum(float v) => Minimum < v && v <= Maximum;
    public bool ContainsExcludingMaximum(float v) => Minimum <= v && v < Maximum;

    /// <summary>Both ends included.</summary>
    public float RandomInsideInterval() => RandomSource.Range(Minimum, Maximum);
}
