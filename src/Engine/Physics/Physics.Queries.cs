using System.Runtime.InteropServices;

namespace Corvane.Engine;

/// <summary>What a cast met.</summary>
/// <param name="Distance">Of the cast's way until then; 0 when the two overlapped from the start.</param>
/// <param name="Normal">Of the surface that was met, towards the cast; zero when the two overlapped from the start.</param>
public readonly record struct Hit(Collider Collider, float Distance, Vector3 Point, Vector3 Normal)
{
    public SceneObject Object => Collider.Object;
    public Body? Body => Collider.Body;
}

// Questions about what stands where. Layers are given as a mask, one bit each.
public sealed partial class Physics
{
    private const float LONGEST_CAST = 1e7f;             // units; from the level to the farthest screen and back

    private readonly List<Hit> mHits = new(CROWD);

    /// <summary>The nearest thing that a ray meets. What the ray starts in is not in its way: characters look out from their own middle.</summary>
    public bool Ray(Vector3 from, Vector3 direction, float distance, out Hit hit, int layers = LayerTable.ALL, bool triggersToo = true) =>
        Cast(Shape.Sphere(from, 0), direction, distance, out hit, layers, triggersToo);

    /// <summary>The nearest thing that a shape meets on its way. What it overlaps from the start is not in its way.</summary>
    public bool Cast(in Shape shape, Vector3 direction, float distance, out Hit hit, int layers = LayerTable.ALL, bool triggersToo = true)
    {
        hit = default;
        if (direction == default) return false;
        direction = Vector3.Normalize(direction);
        float nearest = MathF.Min(distance, LONGEST_CAST);
        var bounds = shape.Bounds;
        foreach (var collider in Find(Along(bounds, direction * nearest)))
        {
            if (!IsAsked(collider, layers, triggersToo) || !MayReach(bounds, direction, nearest, collider.MeasuredBounds)) continue;
            if (!Shape.Sweep(shape, direction, nearest, collider.MeasuredShape, out float way, out var normal, out var point) || normal == default) continue;
            if (hit.Collider is not null && way == nearest && hit.Collider.Number < collider.Number) continue;
            nearest = way;
            hit = new(collider, way, point, normal);
        }
        return hit.Collider is not null;
    }

    /// <summary>All that a shape meets on its way or overlaps from the start, nearest first. Returns how many fitted in.</summary>
    public int CastAll(in Shape shape, Vector3 direction, float distance, Span<Hit> hits, int layers = LayerTable.ALL)
    {
        CastAll(shape, direction, distance, layers);
        int count = Math.Min(mHits.Count, hits.Length);
        CollectionsMarshal.AsSpan(mHits)[..count].CopyTo(hits);
        return count;
    }

    private static readonly Comparison<Hit> sNearestFirst = (a, b) =>
        a.Distance != b.Distance ? a.Distance.CompareTo(b.Distance) : a.Collider.Number - b.Collider.Number;

    private void CastAll(in Shape shape, Vector3 direction, float distance, int layers)
    {
        mHits.Clear();
        if (direction == default) return;
        direction = Vector3.Normalize(direction);
        distance = MathF.Min(distance, LONGEST_CAST);
        var bounds = shape.Bounds;
        foreach (var collider in Find(Along(bounds, direction * distance)))
            if (IsAsked(collider, layers, triggersToo: true) && MayReach(bounds, direction, distance, collider.MeasuredBounds)
                && Shape.Sweep(shape, direction, distance, collider.MeasuredShape, out float way, out var normal, out var point))
                mHits.Add(new(collider, way, point, normal));
        mHits.Sort(sNearestFirst);
    }

    /// <summary>Whatever a shape overlaps, in the order of its creation. Returns how many fitted in.</summary>
    public int Overlap(in Shape shape, Span<Collider> found, int layers = LayerTable.ALL, bool triggersToo = true)
    {
        var candidates = Find(shape.Bounds);
        candidates.Sort(sOldestFirst);
        int count = 0;
        foreach (var collider in candidates)
        {
            if (count == found.Length) break;
            if (IsAsked(collider, layers, triggersToo) && shape.Overlaps(collider.MeasuredShape)) found[count++] = collider;
        }
        return count;
    }

    /// <summary>Much cheaper, for searches that look closer themselves: all whose bounds reach into a box, in no particular order.</summary>
    public int OverlapBounds(in Bounds box, Span<Collider> found, int layers = LayerTable.ALL)
    {
        int count = 0;
        foreach (var collider in Find(box))
            if (count < found.Length && IsAsked(collider, layers, triggersToo: true)) found[count++] = collider;
        return count;
    }

    private static readonly Comparison<Collider> sOldestFirst = (a, b) => a.Number - b.Number;

    private static bool IsAsked(Collider collider, int layers, bool triggersToo) =>
        (layers >> collider.Object.Layer & 1) != 0 && (triggersToo || !collider.IsTrigger);

    private static Bounds Along(in Bounds from, Vector3 way) => new(Vector3.Min(from.Min, from.Min + way), Vector3.Max(from.Max, from.Max + way));

    /// <summary>A quick look at the boxes around: most of what lies near a slanting way is not on it.</summary>
    private static bool MayReach(in Bounds from, Vector3 direction, float distance, in Bounds to)
    {
        Vector3 enter = (to.Min - from.Max) / direction, leave = (to.Max - from.Min) / direction;
        Vector3 first = Vector3.Min(enter, leave), last = Vector3.Max(enter, leave);
        float start = MathF.Max(MathF.Max(first.X, first.Y), MathF.Max(first.Z, 0));
        float end = MathF.Min(MathF.Min(last.X, last.Y), MathF.Min(last.Z, distance));
        return !(start > end);
    }
}
