namespace vorel.Corvane;

/// <summary>
/// Vectors on the ground, whose height doesn't count, and their looks: the camera is pitched, so what lies along Z seems shorter than
/// what lies along X. Angles are in radians, from East towards North.
/// </summary>
public static class VectorExtensions
{
    /// <summary>How much longer a way along Z must be to look as long as one along X.</summary>
    public const float VIEW_STRETCH = LevelGrid.STRETCH;

    private const float SHORTEST_DIRECTION = 1e-5f;          // units; what is shorter points nowhere
    private const float STANDSTILL = 0.001f;                 // units a second

    public static Vector3 RemoveY(this Vector3 vector) => new(vector.X, 0, vector.Z);

    /// <summary>The direction on the ground; zero for what points straight up or nowhere.</summary>
    public static Vector3 NormalizedIgnoringY(this Vector3 vector)
    {
        float length = MathF.Sqrt(vector.X * vector.X + vector.Z * vector.Z);
        return length <= SHORTEST_DIRECTION ? default : new(vector.X / length, 0, vector.Z / length);
    }

    /// <summary>Back where it came from, at the same height.</summary>
    public static Vector3 ReflectIgnoringY(this Vector3 vector) => new(-vector.X, vector.Y, -vector.Z);

    /// <summary>The place at another height that is seen at the same spot of the screen.</summary>
    public static Vector3 GetMaskedZPosition(this Vector3 position, float targetY) => new(position.X, targetY, position.Z + (position.Y - targetY));

    public static Vector2 Build2DDirection(this float angleInRadians) => new(MathF.Cos(angleInRadians), MathF.Sin(angleInRadians));

    public static Vector3 Build3DDirection(this float angleInRadians) => new(MathF.Cos(angleInRadians), 0, MathF.Sin(angleInRadians));

    /// <summary>Of the way from one place to the other; 0 when they are one.</summary>
    public static float AngleBetweenInRadians(this Vector3 origin, Vector3 other)
    {
        var way = (other - origin).NormalizedIgnoringY();
        return MathF.Atan2(way.Z, way.X);
    }

    public static float AngleBetweenInRadians(this Vector2 origin, Vector2 other) => (other - origin).GetAngle();

    public static Vector2 GetDistortionVector(this Vector2 normalizedCoordinates) => normalizedCoordinates * new Vector2(1, VIEW_STRETCH);

    public static Vector3 GetDistortionVector(this Vector3 normalizedCoordinates) => normalizedCoordinates * new Vector3(1, VIEW_STRETCH, VIEW_STRETCH);

    /// <summary>How much faster something must move in this direction to look as fast as eastwards.</summary>
    public static float GetDistortionScale(this Vector2 normalizedCoordinates) => normalizedCoordinates.GetDistortionVector().Length();

    /// <inheritdoc cref="GetDistortionScale(Vector2)"/>
    public static float GetDistortionScale(this Vector3 normalizedCoordinates) => normalizedCoordinates.GetDistortionVector().Length();

    /// <summary>The direction, longer towards North and South.</summary>
    public static Vector2 Create2DAngularPosition(this float angleInRadians)
    {
        var direction = angleInRadians.Build2DDirection();
        return direction * direction.GetDistortionScale();
    }

    /// <inheritdoc cref="Create2DAngularPosition"/>
    public static Vector3 Create3DAngularPosition(this float angleInRadians)
    {
        var direction = angleInRadians.Build3DDirection();
        return direction * direction.GetDistortionScale();
    }

    public static bool IsStoppedOnlyXAndZ(this Vector3 velocity) => MathF.Abs(velocity.X) < STANDSTILL && MathF.Abs(velocity.Z) < STANDSTILL;

    /// <param name="deadzone">A squared length.</param>
    public static Vector2 ClampDeadzone(this Vector2 axis, float deadzone) => axis.IsAxisEmpty(deadzone) ? default : axis;

    /// <inheritdoc cref="ClampDeadzone"/>
    public static bool IsAxisEmpty(this Vector2 axis, float deadzone) => deadzone >= axis.LengthSquared();
}
