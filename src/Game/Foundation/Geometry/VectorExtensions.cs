namespace vorel.Utils;

public static class VectorExtensions
{
    private const float RELATIVE_PRECISION = 1e-6f;
    private const float SHORTEST_DIRECTION = 1e-5f;          // units; what is shorter points nowhere

    public static float GetDistanceSquared(this Vector2 first, Vector2 second) => Vector2.DistanceSquared(first, second);
    public static float GetDistanceSquared(this Vector3 first, Vector3 second) => Vector3.DistanceSquared(first, second);

    /// <summary>In radians from the X axis; 0 for a vector without direction.</summary>
    public static float GetAngle(this Vector2 vector) => vector.Length() <= SHORTEST_DIRECTION ? 0 : MathF.Atan2(vector.Y, vector.X);

    /// <summary>Equal but for the last digits, however large the numbers are.</summary>
    public static bool Approximately(this Vector2 coordinates, Vector2 comparison) =>
        Approximately(coordinates.X, comparison.X) && Approximately(coordinates.Y, comparison.Y);

    public static bool Approximately(this Vector3 coordinates, Vector3 comparison) =>
        Approximately(coordinates.X, comparison.X) && Approximately(coordinates.Y, comparison.Y) && Approximately(coordinates.Z, comparison.Z);

    private static bool Approximately(float a, float b) =>
        MathF.Abs(b - a) < MathF.Max(RELATIVE_PRECISION * MathF.Max(MathF.Abs(a), MathF.Abs(b)), 8 * float.Epsilon);

    /// <summary>Equal after rounding; halves go to the even number.</summary>
    public static bool ApproximatelyInt(this Vector2 coordinates, Vector2 comparison) => Rounded(new(coordinates, 0)) == Rounded(new(comparison, 0));
    public static bool ApproximatelyInt(this Vector3 coordinates, Vector3 comparison) => Rounded(coordinates) == Rounded(comparison);

    private static Vector3 Rounded(Vector3 v) => new(MathF.Round(v.X), MathF.Round(v.Y), MathF.Round(v.Z));

    public static bool IsEmpty(this Vector2 coordinates) => coordinates.Approximately(default);
    public static bool IsEmpty(this Vector3 coordinates) => coordinates.Approximately(default);

    /// <summary>A spring that never swings over.</summary>
    public static Vector3 SmoothDamp(this Vector3 from, Vector3 to, ref Vector3 velocity, float smoothTime, float seconds)
    {
        float stiffness = 2 / MathF.Max(smoothTime, 0.0001f), x = stiffness * seconds;
        float left = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);               // of the distance, after this step
        Vector3 distance = from - to, pull = (velocity + stiffness * distance) * seconds;
        velocity = (velocity - stiffness * pull) * left;
        return to + (distance + pull) * left;
    }
}
