namespace Corvane.Engine;

// How far two shapes are apart, or how deep they overlap. Everything is computed relative to one of them: at 9,000 units from the
// origin, differences of world points are off by a thousandth, enough to push a body in the wrong direction.
public readonly partial record struct Shape
{
    private const float NEARLY_NOTHING = 1e-3f;
    private const int AXES_OF_TWO_BOXES = 15;            // three faces of each, and each edge of one with each of the other

    /// <summary>Below 0 the shapes overlap by so much.</summary>
    /// <param name="normal">Leads from b to a.</param>
    /// <param name="point">The place on b that is nearest to a; only known while at least one of them is no box.</param>
    internal static float Gap(in Shape a, in Shape b, out Vector3 normal, out Vector3 point)
    {
        point = default;
        Vector3 wayOff;
        float distance;
        if (a.IsLine) distance = FromBoxToLine(b, a, out wayOff, out point);
        else if (b.IsLine)
        {
            distance = FromBoxToLine(a, b, out wayOff, out point);
            wayOff = -wayOff;
            point -= wayOff;
        }
        else return GapOnAxes(a, b, out normal);

        if (distance <= NEARLY_NOTHING) return GapOnAxes(a, b, out normal);      // even the cores overlap
        normal = wayOff / distance;
        point += normal * b.Radius;
        return distance - a.Radius - b.Radius;
    }

    public bool Overlaps(in Shape other) => Gap(this, other, out _, out _) <= 0;

    /// <summary>The point itself when it lies inside.</summary>
    public Vector3 ClosestPoint(Vector3 point)
    {
        float distance = FromBoxToLine(this, Sphere(point, 0), out var wayOff, out var onCore);
        if (distance <= Radius) return point;
        return Radius == 0 ? onCore : onCore + wayOff * (Radius / distance);
    }

    /// <summary>A place where two touching shapes meet, on b.</summary>
    internal static Vector3 MeetingPoint(in Shape a, in Shape b)
    {
        if (a.IsLine || b.IsLine)
        {
            Gap(a, b, out _, out var point);
            return point;
        }
        Bounds x = a.Bounds, y = b.Bounds;
        var shared = (Vector3.Max(x.Min, y.Min) + Vector3.Min(x.Max, y.Max)) / 2;
        return b.ClosestPoint(a.ClosestPoint(shared));
    }

    /// <summary>The shortest way from the core of a box to the core of a sphere or capsule.</summary>
    private static float FromBoxToLine(in Shape box, in Shape line, out Vector3 wayOff, out Vector3 onBox)
    {
        var nearest = box.ToLocal(line.Center - box.Center);
        if (line.Half.Y > 0)
        {
            var along = box.ToLocal(line.Up);
            nearest += along * PlaceNearestToBox(nearest, along, line.Half.Y, box.Half);
        }
        var inside = Vector3.Clamp(nearest, -box.Half, box.Half);
        wayOff = box.ToWorld(nearest - inside);
        onBox = box.Center + box.ToWorld(inside);
        return (nearest - inside).Length();
    }

    // Along a line, the squared distance to a box is a chain of parabolas: its slope only ever grows, and bends only where the line
    // passes the plane of a face. So the bends close in on the one parabola that holds the lowest place.
    private static float PlaceNearestToBox(Vector3 middle, Vector3 along, float reach, Vector3 half)
    {
        float low = -reach, high = reach;
        float slopeAtLow = Slope(low), slopeAtHigh = Slope(high);
        if (slopeAtLow >= 0) return low;
        if (slopeAtHigh <= 0) return high;
        for (int axis = 0; axis < 3; axis++)
        {
            if (MathF.Abs(along[axis]) < 1e-9f) continue;
            TryBend((half[axis] - middle[axis]) / along[axis]);
            TryBend((-half[axis] - middle[axis]) / along[axis]);
        }
        return low - slopeAtLow * (high - low) / (slopeAtHigh - slopeAtLow);

        float Slope(float at)
        {
            var place = middle + along * at;
            return Vector3.Dot(place - Vector3.Clamp(place, -half, half), along);
        }

        void TryBend(float at)
        {
            if (at <= low || at >= high) return;
            float slope = Slope(at);
            if (slope < 0) (low, slopeAtLow) = (at, slope);
            else (high, slopeAtHigh) = (at, slope);
        }
    }

    private static float GapOnAxes(in Shape a, in Shape b, out Vector3 normal)
    {
        float widest = float.NegativeInfinity;
        normal = Vector3.UnitX;
        var between = a.Center - b.Center;
        for (int i = 0; i < AXES_OF_TWO_BOXES; i++)
        {
            if (!TryAxis(a, b, i, out var axis)) continue;
            float offset = Vector3.Dot(between, axis);
            float gap = MathF.Abs(offset) - a.ReachAlong(axis) - b.ReachAlong(axis);
            if (gap <= widest + 1e-4f) continue;
            widest = gap;
            normal = offset < 0 ? -axis : axis;
        }
        return widest;
    }

    /// <summary>The directions along which two boxes can be apart; false when this one says nothing new.</summary>
    private static bool TryAxis(in Shape a, in Shape b, int number, out Vector3 axis)
    {
        if (number < 6)
        {
            axis = number < 3 ? a.AxisAt(number) : b.AxisAt(number - 3);
            return true;
        }
        axis = Vector3.Cross(a.AxisAt((number - 6) / 3), b.AxisAt((number - 6) % 3));
        float length = axis.LengthSquared();
        if (length < 1e-6f) return false;
        axis /= MathF.Sqrt(length);
        return true;
    }

    private Vector3 AxisAt(int number) => number == 0 ? Right : number == 1 ? Up : Forward;
}
