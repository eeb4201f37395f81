using System.Runtime.CompilerServices;

namespace Corvane.Engine;

/// <summary>Cuts quads along straight lines: for pictures that are filled in part or have holes, and for what lies under a <see cref="UiMask"/>.</summary>
internal static class QuadCutter
{
    private const int MOST_CORNERS = 6;                  // a cut adds one to the four

    private record struct Corner(Vector2 At, Vector2 Uv);

    [InlineArray(MOST_CORNERS)]
    private struct Corners
    {
        private Corner mFirst;
    }

    /// <summary>Keeps, of all quads since <paramref name="from"/>, what lies behind a line; everything is given in a frame.</summary>
    /// <param name="outwards">Points at a right angle to the line, to the side that is cut away.</param>
    public static void Keep(DrawList list, int from, in Frame frame, Vector2 on, Vector2 outwards)
    {
        Vector2 along = frame.Right * -outwards.Y + frame.Up * outwards.X, away = frame.Right * outwards.X + frame.Up * outwards.Y;
        Vector2 normal = new(along.Y, -along.X);
        if (Vector2.Dot(normal, away) < 0) normal = -normal;
        Keep(list, from, frame.Origin + frame.Right * on.X + frame.Up * on.Y, normal);
    }

    /// <summary>The same on the screen.</summary>
    public static void Keep(DrawList list, int from, Vector2 on, Vector2 outwards)
    {
        int end = list.Count, kept = from;
        float limit = Vector2.Dot(on, outwards);
        for (int i = from; i < end; i++)
        {
            var quad = list.Since(i)[0];
            float a = Vector2.Dot(quad.A, outwards) - limit, b = Vector2.Dot(quad.B, outwards) - limit;
            float c = Vector2.Dot(quad.C, outwards) - limit, d = Vector2.Dot(quad.D, outwards) - limit;
            if (Math.Min(Math.Min(a, b), Math.Min(c, d)) >= 0) continue;
            if (Math.Max(Math.Max(a, b), Math.Max(c, d)) > 0 && !Cut(list, ref quad, a, b, c, d)) continue;
            list.Since(kept++)[0] = quad;
        }
        // Cuts may have added more quads at the end: they close the gap.
        var added = list.Since(end);
        added.CopyTo(list.Since(kept));
        list.Shorten(kept + added.Length);
    }

    /// <summary>Leaves a hole in all quads since <paramref name="from"/>, which become the pieces around it.</summary>
    /// <param name="edges">Left, bottom, right and top of the hole.</param>
    public static void CutOut(DrawList list, int from, in Frame frame, Vector4 edges)
    {
        if (edges.X >= edges.Z || edges.Y >= edges.W) return;
        Vector2 low = new(edges.X, edges.Y), high = new(edges.Z, edges.W);
        ReadOnlySpan<(Vector2 On, Vector2 Outwards)> sides = [(low, -Vector2.UnitX), (high, Vector2.UnitX), (low, -Vector2.UnitY), (high, Vector2.UnitY)];
        int whole = list.Count - from;
        for (int side = 0; side < sides.Length; side++)
        {
            int piece = list.Count;
            for (int i = 0; i < whole; i++) Repeat(list, from + i);
            Keep(list, piece, frame, sides[side].On, -sides[side].Outwards);
            foreach (var (on, outwards) in sides[..side]) Keep(list, piece, frame, on, outwards);
        }
        RemoveFirst(list, from, whole);
    }

    /// <summary>Adds what the first quads since <paramref name="from"/> show in a rectangle.</summary>
    /// <returns>The place of the first that was added.</returns>
    public static int AddPart(DrawList list, int from, int count, in Frame frame, Vector2 low, Vector2 high)
    {
        int part = list.Count;
        if (low.X >= high.X || low.Y >= high.Y) return part;
        Quad edges = default;
        edges.Place(frame, low.X, low.Y, high.X, high.Y);
        Vector2 boxLow = edges.Low, boxHigh = edges.High;
        for (int i = from; i < from + count; i++)
        {
            ref readonly Quad quad = ref list.Quads[i];
            Vector2 quadLow = quad.Low, quadHigh = quad.High;
            if (quadLow.X < boxHigh.X && quadLow.Y < boxHigh.Y && quadHigh.X > boxLow.X && quadHigh.Y > boxLow.Y) Repeat(list, i);
        }
        Keep(list, part, frame, low, -Vector2.UnitX);
        Keep(list, part, frame, low, -Vector2.UnitY);
        Keep(list, part, frame, high, Vector2.UnitX);
        Keep(list, part, frame, high, Vector2.UnitY);
        return part;
    }

    private static void Repeat(DrawList list, int at)
    {
        var quad = list.Quads[at];                       // adding may move the list
        list.Add() = quad;
    }

    /// <summary>Only the pieces that were made of them are left.</summary>
    public static void RemoveFirst(DrawList list, int from, int count)
    {
        var pieces = list.Since(from + count);
        pieces.CopyTo(list.Since(from));
        list.Shorten(from + pieces.Length);
    }

    /// <param name="a">How far the corner lies beyond the line.</param>
    private static bool Cut(DrawList list, ref Quad quad, float a, float b, float c, float d)
    {
        ReadOnlySpan<Corner> whole = [new(quad.A, quad.UvA), new(quad.B, quad.UvB), new(quad.C, quad.UvC), new(quad.D, quad.UvD)];
        ReadOnlySpan<float> beyond = [a, b, c, d];
        Corners rest = default;
        int count = 0;
        for (int i = 0; i < 4; i++)
        {
            int next = (i + 1) % 4;
            if (beyond[i] <= 0) rest[count++] = whole[i];
            if (beyond[i] > 0 == beyond[next] > 0) continue;
            rest[count++] = beyond[i] <= 0 ? Between(whole[i], whole[next], beyond[i], beyond[next]) : Between(whole[next], whole[i], beyond[next], beyond[i]);
        }
        if (count < 3) return false;
        Set(ref quad, rest[0], rest[1], rest[2], rest[Math.Min(3, count - 1)]);
        if (count < 5) return true;
        var more = quad;
        Set(ref more, rest[0], rest[3], rest[4], rest[count - 1]);
        list.Add() = more;
        return true;
    }

    /// <summary>Where the line crosses an edge. Both edges of a rectangle are followed the same way, so it stays one to the last bit: those are drawn fast in software.</summary>
    private static Corner Between(in Corner kept, in Corner cut, float keptBeyond, float cutBeyond)
    {
        float share = keptBeyond / (keptBeyond - cutBeyond);
        return new(kept.At + (cut.At - kept.At) * share, kept.Uv + (cut.Uv - kept.Uv) * share);
    }

    private static void Set(ref Quad quad, Corner a, Corner b, Corner c, Corner d)
    {
        (quad.A, quad.B, quad.C, quad.D) = (a.At, b.At, c.At, d.At);
        (quad.UvA, quad.UvB, quad.UvC, quad.UvD) = (a.Uv, b.Uv, c.Uv, d.Uv);
    }
}
