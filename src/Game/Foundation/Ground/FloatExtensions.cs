namespace vorel.Corvane;

public static class FloatExtensions
{
    /// <summary>The angle that a direction on the ground has on the screen; both in radians.</summary>
    public static float CompensateOrtographicAngle(this float angleInRadians) =>
        MathF.Atan2(MathF.Sin(angleInRadians) / VectorExtensions.VIEW_STRETCH, MathF.Cos(angleInRadians)).NormalizeAngleInRadians();
}
