namespace vorel.Utils;

/// <summary>
/// Questions in the shape of a collider's box in the world, which it has even while it is off. They write into the caller's array
/// and return how many they found.
/// </summary>
public static class ColliderExtensions
{
    /// <summary>The place on the first one's box that is nearest to the middle of the other.</summary>
    public static Vector3 GetCollisionPoint(this Collider collider, Collider otherCollider) =>
        collider.Bounds.ClosestPoint(otherCollider.Bounds.Center);

    public static int OverlapBoxNonAlloc(this Collider collider, Collider[] results, int layerMask = LayerTable.ALL) =>
        Overlap(collider, Shape.Box(collider.Bounds), results, layerMask);

    /// <summary>An upright capsule, as wide as the box from west to east.</summary>
    public static int OverlapCapsuleNonAlloc(this Collider collider, Collider[] results, int layerMask = LayerTable.ALL)
    {
        Vector3 center = collider.Bounds.Center, extents = collider.Bounds.Extents;
        var toEnd = new Vector3(0, extents.Y - extents.X, 0);
        return Overlap(collider, Shape.Capsule(center + toEnd, center - toEnd, extents.X), results, layerMask);
    }

    /// <summary>A sphere as wide as the box from west to east.</summary>
    public static int OverlapSphereNonAlloc(this Collider collider, Collider[] results, int layerMask = LayerTable.ALL) =>
        Overlap(collider, Shape.Sphere(collider.Bounds.Center, collider.Bounds.Extents.X), results, layerMask);

    private static int Overlap(Collider collider, in Shape shape, Collider[] results, int layerMask) =>
        collider.World.Physics.Overlap(shape, results, layerMask);
}
