namespace vorel.Utils;

/// <summary>A key of a code animation as it is written in tables and content: when, and what.</summary>
public interface ITimedValue
{
    /// <summary>Seconds from the start.</summary>
    float Time { get; }
    object Value { get; }
}

[ContentData]
public readonly record struct TimeAndScale([property: Content("seconds")] float Time, [property: Content] Vector3 Scale) : ITimedValue
{
    object ITimedValue.Value => Scale;
}

/// <summary>Splits keys into the two arrays that code animations take.</summary>
public static class TimedValueExtensions
{
    public static float[] GetTimes<T>(this T[] pairs) where T : struct, ITimedValue => pairs.Select(pair => pair.Time).ToArray();
    public static object[] GetValues<T>(this T[] pairs) where T : struct, ITimedValue => pairs.Select(pair => pair.Value).ToArray();
    public static object GetFirstValue<T>(this T[] pairs) where T : struct, ITimedValue => pairs[0].Value;

    public static object[] GetScales(this TimeAndScale[] pairs) => pairs.GetValues();
    public static object GetFirstScale(this TimeAndScale[] pairs) => pairs.GetFirstValue();
}
