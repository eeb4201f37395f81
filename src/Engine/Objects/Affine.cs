namespace Corvane.Engine;

/// <summary>
/// Where an object stands in the world: three scaled axes and a place. The place is kept in double precision, because
/// screens stand millions of units away from the level, where a float would step by quarter units.
/// </summary>
public struct Affine
{
    public Vector3 Right, Up, Forward;
    public double X, Y, Z;

    public static readonly Affine Identity = new() { Right = Vector3.UnitX, Up = Vector3.UnitY, Forward = Vector3.UnitZ };

    public readonly Vector3 Place => new((float)X, (float)Y, (float)Z);

    public static Affine Of(Vector3 position, Quaternion rotation, Vector3 scale) => new()
    {
        Right = Vector3.Transform(Vector3.UnitX, rotation) * Thick(scale.X),
        Up = Vector3.Transform(Vector3.UnitY, rotation) * Thick(scale.Y),
        Forward = Vector3.Transform(Vector3.UnitZ, rotation) * Thick(scale.Z),
        X = position.X,
        Y = position.Y,
        Z = position.Z,
    };

    // A scale of exactly 0 would lose the direction of its axis, and with it the way back from world to local.
    private static float Thick(float scale) => scale == 0 ? 1e-5f : scale;

    /// <summary>Turns and scales, without moving.</summary>
    public readonly Vector3 Direction(Vector3 local) => Right * local.X + Up * local.Y + Forward * local.Z;

    public readonly Vector3 Point(Vector3 local)
    {
        var way = Direction(local);
        return new((float)(X + way.X), (float)(Y + way.Y), (float)(Z + way.Z));
    }

    public readonly Affine Of(in Affine child)
    {
        var way = Right * (float)child.X + Up * (float)child.Y + Forward * (float)child.Z;
        return new()
        {
            Right = Direction(child.Right),
            Up = Direction(child.Up),
            Forward = Direction(child.Forward),
            X = X + way.X,
            Y = Y + way.Y,
            Z = Z + way.Z,
        };
    }

    /// <summary>Relative to a point: exact near it, however far away both are.</summary>
    public readonly Vector3 PlaceFrom(double x, double y, double z) => new((float)(X - x), (float)(Y - y), (float)(Z - z));

    public readonly Vector3 LocalPoint(Vector3 world) => LocalDirection(new((float)(world.X - X), (float)(world.Y - Y), (float)(world.Z - Z)));

    public readonly Vector3 LocalDirection(Vector3 world)
    {
        Vector3 a = Vector3.Cross(Up, Forward), b = Vector3.Cross(Forward, Right), c = Vector3.Cross(Right, Up);
        float volume = Vector3.Dot(Right, a);
        return new Vector3(Vector3.Dot(a, world), Vector3.Dot(b, world), Vector3.Dot(c, world)) / volume;
    }
}
