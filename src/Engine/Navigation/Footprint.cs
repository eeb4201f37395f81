namespace Corvane.Engine;

/// <summary>What a shape covers of the ground, seen from above: a turned rectangle with round corners.</summary>
internal readonly record struct Footprint(Vector2 Middle, Vector2 Half, Vector2 Along, float Radius)
{
    public static Footprint Of(in Bounds bounds) => new(Ground(bounds.Center), Ground(bounds.Extents), Vector2.UnitX, 0);

    public static Footprint Of(in Shape shape)
    {
        const float UPRIGHT = 0.999f;
        var (half, middle) = (shape.Half, Ground(shape.Center));
        if (half == default) return new(middle, default, Vector2.UnitX, shape.Radius);
        if (MathF.Abs(shape.Up.Y) > UPRIGHT) return new(middle, new(half.X, half.Z), Ground(shape.Right), shape.Radius);
        if (MathF.Abs(shape.Forward.Y) > UPRIGHT) return new(middle, new(half.X, half.Y), Ground(shape.Right), shape.Radius);
        if (MathF.Abs(shape.Right.Y) > UPRIGHT) return new(middle, new(half.Y, half.Z), Ground(shape.Up), shape.Radius);
        return Of(shape.Bounds);                 // leaning; as good as it needs to be
    }

    public static Vector2 Ground(Vector3 place) => new(place.X, place.Z);

    public Vector2 Reach
    {
        get
        {
            var (x, z) = (Vector2.Abs(Along), Vector2.Abs(new Vector2(-Along.Y, Along.X)));
            return x * Half.X + z * Half.Y + new Vector2(Radius);
        }
    }

    public float DistanceTo(Vector2 point)
    {
        var way = point - Middle;
        var beyond = Vector2.Abs(new(Vector2.Dot(way, Along), Along.X * way.Y - Along.Y * way.X)) - Half;
        return Vector2.Max(beyond, default).Length() - Radius;
    }
}
