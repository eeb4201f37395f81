namespace vorel.Utils;

/// <summary>Comparing numbers that were calculated, and angles that went round too often.</summary>
public static class FloatExtensions
{
    public const float EPSILON = 0.001f;

    /// <summary>0 when both are nearer than the precision; otherwise 1 or -1, as the first is larger or smaller.</summary>
    public static int Compare(this float num1, float num2, float precision) =>
        num1.Aproximate(num2, precision) ? 0 : num1 - num2 >= 0 ? 1 : -1;

    public static bool Aproximate(this float num1, float num2, float precision) => MathF.Abs(num1 - num2) < precision;

    /// <summary>Without the bounds, which may come in either order.</summary>
    public static bool Between(this float value, float lesser, float greater) =>
        MathF.Abs(2 * value - (lesser + greater)) < MathF.Abs(greater - lesser);

    /// <summary>How far the value is on the way from the minimum to the maximum: 0 to 1.</summary>
    public static float GetPercentageBetween(this float value, float minimum, float maximum) =>
        (Math.Clamp(value, minimum, maximum) - minimum) / (maximum - minimum);

    /// <summary>0 to 360, the latter not included.</summary>
    public static float NormalizeAngleInDegrees(this float angle) => Normalize(angle, 360);

    /// <summary>0 to 2π, the latter not included.</summary>
    public static float NormalizeAngleInRadians(this float angle) => Normalize(angle, MathF.Tau);

    private static float Normalize(float angle, float fullTurn)
    {
        float rest = angle % fullTurn;
        return rest < 0 ? rest + fullTurn : rest;
    }
}
