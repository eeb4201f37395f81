namespace Corvane.Engine;

// Shapes on their way: when they meet another one, and how they get out of it.
public readonly partial record struct Shape
{
    private const int MOST_APPROACHES = 40;
    private const float TOUCHING = 0.005f;

    /// <summary>How far a gets along a unit direction before it touches b.</summary>
    /// <param name="normal">Of the touched surface; zero when they overlap from the start.</param>
    internal static bool Sweep(in Shape a, Vector3 direction, float distance, in Shape b, out float way, out Vector3 normal, out Vector3 point) =>
        a.Radius == 0 && b.Radius == 0
            ? SweepBoxes(a, direction, distance, b, out way, out normal, out point)
            : Approach(a, direction, distance, b, out way, out normal, out point);

    /// <summary>Round shapes go on by the gap that is left, again and again.</summary>
    private static bool Approach(in Shape a, Vector3 direction, float distance, in Shape b, out float way, out Vector3 normal, out Vector3 point)
    {
        way = 0;
        normal = point = default;
        var moving = a;
        for (int i = 0; i < MOST_APPROACHES; i++)
        {
            float gap = Gap(moving, b, out var surface, out point);
            float closingIn = -Vector3.Dot(direction, surface);
            if (gap < TOUCHING)
            {
                if (way > 0 || gap > -TOUCHING && closingIn > 0) normal = surface;
                return true;
            }
            if (closingIn <= 1e-6f) return false;
            way += gap / closingIn;
            if (way > distance) return false;
            moving = a with { Center = a.Center + direction * way };
        }
        return false;                            // a graze
    }

    /// <summary>Boxes and rays meet when their shadows overlap on every axis at once.</summary>
    private static bool SweepBoxes(in Shape a, Vector3 direction, float distance, in Shape b, out float way, out Vector3 normal, out Vector3 point)
    {
        way = 0;
        normal = point = default;
        float enter = float.NegativeInfinity, leave = float.PositiveInfinity;
        var between = b.Center - a.Center;
        bool isRay = a.Half == default;
        int first = isRay ? 3 : 0, end = isRay ? 6 : AXES_OF_TWO_BOXES;
        for (int i = first; i < end; i++)
        {
            if (!TryAxis(a, b, i, out var axis)) continue;
            float offset = Vector3.Dot(between, axis), speed = Vector3.Dot(direction, axis);
            float reach = a.ReachAlong(axis) + b.ReachAlong(axis);
            if (MathF.Abs(speed) < 1e-7f)
            {
                if (MathF.Abs(offset) > reach) return false;
                continue;
            }
            float enterHere = (offset - MathF.CopySign(reach, speed)) / speed;
            leave = MathF.Min(leave, (offset + MathF.CopySign(reach, speed)) / speed);
            if (enterHere <= enter) continue;
            enter = enterHere;
            normal = speed > 0 ? -axis : axis;
        }
        if (enter > leave || leave < 0 || enter > distance) return false;
        if (enter < -TOUCHING) normal = default;
        way = MathF.Max(0, enter);
        point = isRay ? a.Center + direction * way : MeetingPoint(a with { Center = a.Center + direction * way }, b);
        return true;
    }

    /// <summary>The shortest way that frees a from b.</summary>
    /// <param name="keepHeight">Look for the shortest level way: a body that can't rise would sink into a low wall otherwise.</param>
    internal static bool WayOut(in Shape a, in Shape b, bool keepHeight, out Vector3 direction, out float depth)
    {
        depth = -Gap(a, b, out direction, out _);
        if (depth <= 0) return false;
        return !keepHeight || MathF.Abs(direction.Y) < 1e-3f || LevelWayOut(a, b, out direction, out depth);
    }

    private static bool LevelWayOut(in Shape a, in Shape b, out Vector3 direction, out float depth)
    {
        const int MOST_TRIES = 4;
        direction = default;
        depth = float.PositiveInfinity;
        var guess = LikelyLevelWay(a, b);
        for (int i = 0; i < MOST_TRIES; i++)
        {
            // Come back from outside until they touch, then try along the surface that was touched.
            float outside = a.ReachAlong(guess) + b.ReachAlong(guess) + Vector3.Dot(b.Center - a.Center, guess) + 1;
            var returning = a with { Center = a.Center + guess * outside };
            if (!Sweep(returning, -guess, outside, b, out float way, out var surface, out _) || outside - way > depth - 0.01f) break;
            depth = outside - way;
            direction = guess;
            surface.Y = 0;
            float length = surface.Length();
            if (length < 0.01f) break;
            guess = surface / length;
        }
        return depth is > 0 and < float.PositiveInfinity;
    }

    /// <summary>Off the best face, or off an edge when that is shorter.</summary>
    private static Vector3 LikelyLevelWay(in Shape a, in Shape b)
    {
        float shortest = float.PositiveInfinity;
        var best = Vector3.UnitX;
        var between = a.Center - b.Center;
        for (int i = 0; i < AXES_OF_TWO_BOXES; i++)
        {
            if (!TryAxis(a, b, i, out var axis)) continue;
            float offset = Vector3.Dot(between, axis);
            float depth = a.ReachAlong(axis) + b.ReachAlong(axis) - MathF.Abs(offset);
            if (offset < 0) axis = -axis;
            axis.Y = 0;
            float length = axis.Length();
            if (length < 0.05f || depth / length >= shortest - 1e-4f) continue;
            shortest = depth / length;
            best = axis / length;
        }
        if (!a.IsLine) return best;

        const float ENDLESS = 1e4f;
        var upright = new Shape { Center = a.Center, Half = new(0, ENDLESS, 0), Right = Vector3.UnitX, Up = Vector3.UnitY, Forward = Vector3.UnitZ };
        float distance = FromBoxToLine(b, upright, out var wayOff, out _);
        if (distance <= NEARLY_NOTHING || a.Radius + b.Radius - distance >= shortest) return best;
        wayOff.Y = 0;
        return wayOff.LengthSquared() > 1e-6f ? Vector3.Normalize(wayOff) : best;
    }
}
