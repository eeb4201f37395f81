namespace Corvane.Engine;

/// <summary>A point of a band, with its width and colour there.</summary>
internal record struct RibbonPoint(Vector3 Place, float Width, Color Color);

/// <summary>
/// Lays a picture along a line of points, over and over. Each repeat is a quad of its own, so that the picture can stay in the
/// texture it shares with others.
/// </summary>
internal sealed class Ribbon
{
    private const float SHARPEST_JOINT = 0.3f;           // narrower ones would stick out like thorns
    private const float LEAST_REPEATS = 0.001f, MOST_REPEATS = 500;

    private Vector2[] mSeen = new Vector2[16], mSides = new Vector2[16];

    /// <param name="repeats">How often the picture fits on the line.</param>
    /// <param name="shift">Moves the pictures towards the start, in pictures.</param>
    public void Draw(in View view, DrawList list, Renderer renderer, Sprite sprite, ReadOnlySpan<RibbonPoint> points, float repeats, float shift)
    {
        if (points.Length < 2) return;
        if (mSeen.Length < points.Length) (mSeen, mSides) = (new Vector2[points.Length * 2], new Vector2[points.Length * 2]);
        float length = Measure(view, points);
        if (length < 0.01f) return;

        float perUnit = Math.Clamp(repeats, LEAST_REPEATS, MOST_REPEATS) / length, at = shift - MathF.Floor(shift);
        for (int i = 1; i < points.Length; i++)
        {
            float to = at + Vector2.Distance(mSeen[i - 1], mSeen[i]) * perUnit;
            DrawPiece(view, list, renderer, sprite, points, i, at, to);
            at = to;
        }
    }

    /// <summary>Where the points are on the screen, and which way the band's left side lies from each.</summary>
    private float Measure(in View view, ReadOnlySpan<RibbonPoint> points)
    {
        float length = 0;
        for (int i = 0; i < points.Length; i++)
        {
            mSeen[i] = view.Project(points[i].Place.X, points[i].Place.Y, points[i].Place.Z);
            if (i > 0) length += Vector2.Distance(mSeen[i - 1], mSeen[i]);
        }
        Vector2 before = default;
        for (int i = 0; i < points.Length; i++)
        {
            Vector2 after = i + 1 < points.Length ? LeftOf(mSeen[i], mSeen[i + 1], before) : before;
            if (i == 0) before = after;
            Vector2 middle = before + after;
            middle = middle.LengthSquared() < 0.001f ? after : Vector2.Normalize(middle);
            mSides[i] = middle / Math.Max(Vector2.Dot(middle, after), SHARPEST_JOINT) * (points[i].Width / 2);
            before = after;
        }
        return length;
    }

    private static Vector2 LeftOf(Vector2 from, Vector2 to, Vector2 otherwise)
    {
        Vector2 way = to - from;
        return way.LengthSquared() < 1e-6f ? otherwise : Vector2.Normalize(new(-way.Y, way.X));
    }

    private void DrawPiece(in View view, DrawList list, Renderer renderer, Sprite sprite, ReadOnlySpan<RibbonPoint> points, int i, float from, float to)
    {
        // It stands in front of whatever stands behind its nearer end.
        ulong key = renderer.KeyIn(view, Math.Min(points[i - 1].Place.Z, points[i].Place.Z));
        for (float at = from; at < to;)
        {
            float start = MathF.Floor(at), end = Math.Min(start + 1, to);
            float first = (at - from) / (to - from), last = (end - from) / (to - from);
            ref Quad quad = ref list.Add(view, renderer, sprite.Texture);
            quad.Key = key;
            quad.Color *= Color.Lerp(points[i - 1].Color, points[i].Color, (first + last) / 2);
            (quad.A, quad.D) = Across(i, first);
            (quad.B, quad.C) = Across(i, last);
            var uv = sprite.Uv;
            float wide = uv.Z - uv.X;
            quad.Uv = new(uv.X + wide * (at - start), uv.Y, uv.X + wide * (end - start), uv.W);
            at = end;
        }
    }

    private (Vector2 Right, Vector2 Left) Across(int i, float share)
    {
        Vector2 middle = Vector2.Lerp(mSeen[i - 1], mSeen[i], share), side = Vector2.Lerp(mSides[i - 1], mSides[i], share);
        return (middle - side, middle + side);
    }
}
