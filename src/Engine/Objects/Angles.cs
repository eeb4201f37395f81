namespace Corvane.Engine;

/// <summary>Turns in degrees: Y (the compass) first, then X (nodding), then Z (leaning), each read back as 0 to 360.</summary>
public static class Angles
{
    private const float TO_RADIANS = MathF.PI / 180;

    public static Quaternion ToRotation(Vector3 degrees) =>
        Quaternion.CreateFromYawPitchRoll(degrees.Y * TO_RADIANS, degrees.X * TO_RADIANS, degrees.Z * TO_RADIANS);

    public static Vector3 ToDegrees(Quaternion q)
    {
        float sinX = Math.Clamp(2 * (q.W * q.X - q.Y * q.Z), -1, 1);
        if (MathF.Abs(sinX) > 0.99999f)          // looking straight up or down: Y and Z turn about the same axis, so Y takes it all
            return Positive(new Vector3(MathF.CopySign(90, sinX), 2 * MathF.Atan2(q.Y, q.W) / TO_RADIANS, 0));
        return Positive(new Vector3(
            MathF.Asin(sinX),
            MathF.Atan2(2 * (q.W * q.Y + q.X * q.Z), 1 - 2 * (q.X * q.X + q.Y * q.Y)),
            MathF.Atan2(2 * (q.W * q.Z + q.X * q.Y), 1 - 2 * (q.X * q.X + q.Z * q.Z))) / TO_RADIANS);
    }

    private static Vector3 Positive(Vector3 d) => new(Positive(d.X), Positive(d.Y), Positive(d.Z));

    public static float Positive(float degrees)
    {
        float turned = degrees % 360;
        return turned < 0 ? turned + 360 : turned;
    }
}
