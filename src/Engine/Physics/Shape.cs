namespace Corvane.Engine;

/// <summary>
/// A shape that stands in the world, for questions to <see cref="Physics"/>. All are a box grown by a radius: a sphere is a
/// point with a radius, a capsule a line with one. So few pairs of kinds remain, and each has an exact answer.
/// </summary>
public readonly partial record struct Shape
{
    public Vector3 Center { get; init; }
    /// <summary>Half of the box along its own axes; 0 for a sphere, only Y for a capsule.</summary>
    internal Vector3 Half { get; init; }
    internal float Radius { get; init; }
    internal Vector3 Right { get; init; }
    internal Vector3 Up { get; init; }
    internal Vector3 Forward { get; init; }

    internal Shape NoWiderThan(float radius) => this with { Radius = MathF.Min(Radius, radius) };

    public static Shape Sphere(Vector3 center, float radius) =>
        new() { Center = center, Radius = radius, Right = Vector3.UnitX, Up = Vector3.UnitY, Forward = Vector3.UnitZ };

    /// <summary>Between the middles of its round ends.</summary>
    public static Shape Capsule(Vector3 from, Vector3 to, float radius)
    {
        var way = to - from;
        float length = way.Length();
        if (length < 1e-6f) return Sphere(from, radius);
        var up = way / length;
        var right = Vector3.Normalize(Vector3.Cross(up, MathF.Abs(up.X) < 0.9f ? Vector3.UnitX : Vector3.UnitZ));
        return new()
        {
            Center = (from + to) / 2,
            Half = new(0, length / 2, 0),
            Radius = radius,
            Right = right,
            Up = up,
            Forward = Vector3.Cross(right, up),
        };
    }

    public static Shape Box(Vector3 center, Vector3 size, Quaternion rotation) => new()
    {
        Center = center,
        Half = Vector3.Abs(size) / 2,
        Right = Vector3.Transform(Vector3.UnitX, rotation),
        Up = Vector3.Transform(Vector3.UnitY, rotation),
        Forward = Vector3.Transform(Vector3.UnitZ, rotation),
    };

    public static Shape Box(in Bounds bounds) => Box(bounds.Center, bounds.Size, Quaternion.Identity);

    /// <summary>As it stands on an object, with the object's scale; mirrored ones are fine.</summary>
    internal static Shape BoxOn(in Affine place, Vector3 center, Vector3 size)
    {
        var shape = PointOn(place, center, out var scale);
        return shape with { Half = Vector3.Abs(size) * scale / 2 };
    }

    internal static Shape SphereOn(in Affine place, Vector3 center, float radius)
    {
        var shape = PointOn(place, center, out var scale);
        return shape with { Radius = MathF.Abs(radius) * MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z)) };
    }

    internal static Shape CapsuleOn(in Affine place, Vector3 center, float radius, float height, Axis axis)
    {
        var shape = PointOn(place, center, out var scale);
        var (along, across) = axis switch
        {
            Axis.X => (scale.X, MathF.Max(scale.Y, scale.Z)),
            Axis.Y => (scale.Y, MathF.Max(scale.X, scale.Z)),
            _ => (scale.Z, MathF.Max(scale.X, scale.Y)),
        };
        radius = MathF.Abs(radius) * across;
        shape = shape with { Radius = radius, Half = new(0, MathF.Max(0, MathF.Abs(height) * along / 2 - radius), 0) };
        return axis switch
        {
            Axis.X => shape with { Right = shape.Up, Up = shape.Right, Forward = -shape.Forward },
            Axis.Y => shape,
            _ => shape with { Up = shape.Forward, Forward = -shape.Up },
        };
    }

    // A turned child of an unevenly scaled parent is sheared; it is taken for the box that keeps its first axis.
    private static Shape PointOn(in Affine place, Vector3 center, out Vector3 scale)
    {
        scale = new(place.Right.Length(), place.Up.Length(), place.Forward.Length());
        var right = place.Right / scale.X;
        var up = Vector3.Normalize(place.Up - right * Vector3.Dot(place.Up, right));
        return new() { Center = place.Point(center), Right = right, Up = up, Forward = Vector3.Cross(right, up) };
    }

    public Bounds Bounds
    {
        get
        {
            var reach = Vector3.Abs(Right) * Half.X + Vector3.Abs(Up) * Half.Y + Vector3.Abs(Forward) * Half.Z + new Vector3(Radius);
            return new(Center - reach, Center + reach);
        }
    }

    /// <summary>A sphere or a capsule: without width apart from its radius.</summary>
    private bool IsLine => Half.X == 0 && Half.Z == 0;

    private Vector3 ToLocal(Vector3 way) => new(Vector3.Dot(way, Right), Vector3.Dot(way, Up), Vector3.Dot(way, Forward));
    private Vector3 ToWorld(Vector3 way) => Right * way.X + Up * way.Y + Forward * way.Z;

    /// <summary>How far it reaches from its centre in a direction.</summary>
    private float ReachAlong(Vector3 direction) =>
        MathF.Abs(Vector3.Dot(Right, direction)) * Half.X
        + MathF.Abs(Vector3.Dot(Up, direction)) * Half.Y
        + MathF.Abs(Vector3.Dot(Forward, direction)) * Half.Z
        + Radius;
}

public enum Axis { X, Y, Z }
