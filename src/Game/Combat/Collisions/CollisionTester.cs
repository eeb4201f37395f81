namespace vorel.Corvane.Collisions;

/// <summary>What lies on a straight way. Borders of rooms have no collider.</summary>
public readonly record struct CollisionTestResult(bool Hit, Collider? Collider, Body? Body, Vector3 Point, float Distance)
{
    public CollisionTestResult(Collider collider, Body? body, Vector3 point, float distance) : this(true, collider, body, point, distance) { }
    public CollisionTestResult(Vector3 point, float distance) : this(true, null, null, point, distance) { }

    public static CollisionTestResult CreateWithFailure() => default;
}

/// <summary>Looks along a straight way for whatever ends it: things, and the border of the room.</summary>
public static class CollisionTester
{
    /// <summary>Above what lies on the ground, and below what hangs over it; units.</summary>
    private const float PARALLEL_Y_POSITION = 5;

    /// <summary>Where the way leaves the room.</summary>
    /// <param name="direction">Of any length; the way is that many times as long.</param>
    public static CollisionTestResult TestWithAreaBounds(Vector3 origin, Vector3 direction, float distance, SubArea area)
    {
        var room = area.Bounds;
        float part = MathF.Min(PartUntilBorder(origin.X, direction.X * distance, room.Min.X, room.Max.X), PartUntilBorder(origin.Z, direction.Z * distance, room.Min.Z, room.Max.Z));
        if (part > 1) return CollisionTestResult.CreateWithFailure();
        var point = origin + direction * distance * new Vector3(part, 1, part);
        return new(point, Vector3.Distance(origin, point));
    }

    /// <summary>How much of the way it takes to get over a border; above 1 if it stays inside.</summary>
    private static float PartUntilBorder(float from, float way, float min, float max)
    {
        float border = way > 0 ? max : min;
        bool isCrossed = way > 0 ? from + way > max : way < 0 && from + way < min;
        return isCrossed ? MathF.Max(0, (border - from) / way) : float.PositiveInfinity;
    }

    /// <summary>The nearest thing or border on the way of somebody, who needs room for himself.</summary>
    /// <param name="bounds">Of whoever goes there.</param>
    /// <param name="area">Null outside of rooms.</param>
    public static CollisionTestResult TestWithCustomLayerMask(Vector3 origin, Vector3 direction, float distance, int layerMask, bool triggersToo, Bounds bounds, SubArea? area)
    {
        distance = MathF.Max(0, distance - MathF.Max(bounds.Extents.X, bounds.Extents.Z));
        var border = area is null ? CollisionTestResult.CreateWithFailure() : TestWithAreaBounds(origin, direction, distance, area);
        if (!World.Current.Physics.Ray(origin, direction, distance, out var hit, layerMask, triggersToo)) return border;
        return border.Hit && border.Distance < hit.Distance ? border : new(hit.Collider, hit.Body, hit.Point, hit.Distance);
    }

    /// <summary>Only what that layer collides with.</summary>
    public static CollisionTestResult TestCollisionWithLayer(Vector3 origin, Vector3 direction, float distance, int layer, Bounds bounds, SubArea? area, bool triggersToo = false) =>
        TestWithCustomLayerMask(origin, direction, distance, World.Current.Physics.Layers.MaskOf(layer), triggersToo, bounds, area);

    /// <summary>Along the ground.</summary>
    public static CollisionTestResult TestParallelCollisionWithLayer(Vector3 origin, Vector3 direction, float distance, int layer, Bounds bounds, SubArea? area) =>
        TestCollisionWithLayer(origin with { Y = PARALLEL_Y_POSITION }, direction.RemoveY(), distance, layer, bounds, area);
}
