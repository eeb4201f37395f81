namespace Corvane.Engine;

/// <summary>One point of a curve. Tangents are slopes: value per unit of time.</summary>
public readonly record struct CurveKey(float Time, float Value, float InTangent, float OutTangent);

/// <summary>A smooth line through keyframes. Before the first and after the last key it stays level.</summary>
public sealed class Curve
{
    private readonly CurveKey[] mKeys;

    public Curve(params CurveKey[] keys) => mKeys = [.. keys.OrderBy(k => k.Time)];

    public IReadOnlyList<CurveKey> Keys => mKeys;
    public float Duration => mKeys.Length == 0 ? 0 : mKeys[^1].Time;

    /// <summary>Straight lines from point to point.</summary>
    public static Curve Linear(params (float Time, float Value)[] points)
    {
        var keys = new CurveKey[points.Length];
        for (int i = 0; i < points.Length; i++)
        {
            float before = i > 0 ? Slope(points[i - 1], points[i]) : 0, after = i < points.Length - 1 ? Slope(points[i], points[i + 1]) : 0;
            keys[i] = new(points[i].Time, points[i].Value, before, after);
        }
        return new(keys);
    }

    /// <summary>From 0 at 0 to 1 at 1, level at both ends.</summary>
    public static Curve EaseInOut => new(new(0, 0, 0, 0), new CurveKey(1, 1, 0, 0));

    private static float Slope((float Time, float Value) a, (float Time, float Value) b) => b.Time == a.Time ? 0 : (b.Value - a.Value) / (b.Time - a.Time);

    public float Evaluate(float time)
    {
        if (mKeys.Length == 0) return 0;
        if (time <= mKeys[0].Time) return mKeys[0].Value;
        if (time >= mKeys[^1].Time) return mKeys[^1].Value;
        int next = 1;
        while (mKeys[next].Time <= time) next++;
        CurveKey a = mKeys[next - 1], b = mKeys[next];
        float length = b.Time - a.Time, t = (time - a.Time) / length, t2 = t * t, t3 = t2 * t;
        return (2 * t3 - 3 * t2 + 1) * a.Value + (t3 - 2 * t2 + t) * length * a.OutTangent
             + (3 * t2 - 2 * t3) * b.Value + (t3 - t2) * length * b.InTangent;
    }
}
