namespace vorel.Corvane;

/// <summary>Boxes on the ground, whose height doesn't count.</summary>
public static class BoundsExtensions
{
    /// <summary>Lays an upright picture's box on the ground: as deep as it was high, from its lower edge at this Z to the south.</summary>
    public static Bounds ConvertYToZ(this Bounds bounds, float bottomZPosition)
    {
        Vector3 center = bounds.Center, size = bounds.Size;
        return Bounds.Around(new(center.X, center.Y, bottomZPosition - size.Y / 2), new(size.X, size.Y, size.Y));
    }

    /// <summary>The edges included.</summary>
    public static bool ContainsXAndZOnly(this Bounds bounds, Vector3 point) =>
        bounds.Min.X <= point.X && point.X <= bounds.Max.X && bounds.Min.Z <= point.Z && point.Z <= bounds.Max.Z;

    /// <summary>Whether the other one lies inside, judged by its edge that is farther away. One with the same middle always counts as inside.</summary>
    public static bool ContainsXAndZOnly(this Bounds bounds, Bounds other) =>
        Contains(bounds.Min.X, bounds.Max.X, other.Min.X, other.Max.X) && Contains(bounds.Min.Z, bounds.Max.Z, other.Min.Z, other.Max.Z);

    private static bool Contains(float min, float max, float otherMin, float otherMax)
    {
        float center = (min + max) / 2, otherCenter = (otherMin + otherMax) / 2;
        float distance = center > otherCenter ? center - otherMin : center < otherCenter ? otherMax - center : 0;
        return distance < (max - min) / 2;
    }

    /// <summary>Boxes that only touch don't intersect.</summary>
    public static bool IntersectsXAndZOnly(this Bounds bounds, Bounds other)
    {
        Vector3 distance = Vector3.Abs(bounds.Center - other.Center), reach = bounds.Extents + other.Extents;
        return distance.X < reach.X && distance.Z < reach.Z;
    }
}
