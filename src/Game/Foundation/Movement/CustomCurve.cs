/// <summary>How a movement gets from its beginning to its end: whatever the curve's own numbers are, it is read as 0 to 1 over 0 to 1.</summary>
[ContentData]
public sealed class CustomCurve
{
    [Content("how far it is at which time; any numbers, since only the shape counts")] private Curve _curve = Curve.Linear((0, 0), (1, 1));

    private float mFirstUnormalizedTime, mTimeDifference, mFirstUnormalizedSpace, mSpaceDifference;
    private bool mInitialized;

    public CustomCurve() { }

    public CustomCurve(Curve curve) => _curve = curve;

    /// <summary>Measures the curve, once.</summary>
    public void Initialize()
    {
        if (mInitialized) return;
        CurveKey first = _curve.Keys[0], last = _curve.Keys[^1];
        (mFirstUnormalizedTime, mTimeDifference) = (first.Time, last.Time - first.Time);
        (mFirstUnormalizedSpace, mSpaceDifference) = (first.Value, last.Value - first.Value);
        mInitialized = true;
    }

    /// <summary>How much of the way is done after this part of the time. It may lie outside 0 to 1 where the curve swings over.</summary>
    public float GetSpace(float normalizedTime)
    {
        Initialize();
        return GetNormalizedSpace(_curve.Evaluate(GetUnormalizedTime(normalizedTime)));
    }

    public float GetUnormalizedTime(float normalizedTime) => mFirstUnormalizedTime + mTimeDifference * normalizedTime;

    public float GetNormalizedSpace(float unormalizedSpace) => (unormalizedSpace - mFirstUnormalizedSpace) / mSpaceDifference;

    public bool IsCurveAlwaysAscending()
    {
        for (int i = 1; i < _curve.Keys.Count; i++)
            if (_curve.Keys[i - 1].Value > _curve.Keys[i].Value) return false;
        return true;
    }

    /// <summary>Another shape between the same ends: the first curve's measures stay.</summary>
    public void SetAnimationCurve(Curve animationCurve) => _curve = animationCurve;
}
