using System.Globalization;

namespace Corvane.Content.Art;

/// <summary>
/// The outline of a piece of ground between four tile centres. Which corners have that ground decides its shape:
/// 1 upper left, 2 upper right, 4 lower left, 8 lower right, added up.
/// </summary>
internal sealed class GroundEdge
{
    public const float WIDTH = 64, HEIGHT = 45;
    public const int FULL = 15;

    /// <summary>Shapes go on beyond the cell, so that neighbours join without a gap.</summary>
    private const float BLEED = 12;

    private static readonly Dictionary<int, Vector2> sCorners = new() { [1] = new(0, 0), [2] = new(WIDTH, 0), [4] = new(0, HEIGHT), [8] = new(WIDTH, HEIGHT) };
    private static readonly Dictionary<int, int[]> sRoundTheMissing = new() { [1] = [4, 8, 2], [2] = [8, 4, 1], [4] = [1, 2, 8], [8] = [2, 1, 4] };

    private readonly Random mChance;
    private readonly float mFringe;

    /// <summary>A smooth line through the cell, and the corners that close it to a shape.</summary>
    private readonly record struct Contour(Bezier[] Line, int[] Close);

    private readonly record struct Bezier(Vector2 From, Vector2 A, Vector2 B, Vector2 To)
    {
        public Vector2 At(float t) => (1 - t) * (1 - t) * (1 - t) * From + 3 * (1 - t) * (1 - t) * t * A + 3 * (1 - t) * t * t * B + t * t * t * To;
        public Vector2 Way(float t) => (1 - t) * (1 - t) * (A - From) + 2 * (1 - t) * t * (B - A) + t * t * (To - B);
    }

    /// <param name="variant">Other bends and blades of the same edge.</param>
    /// <param name="fringe">Length of the blades along the edge; 0 for none.</param>
    public GroundEdge(int corners, int variant, float fringe)
    {
        (mChance, mFringe) = (new(corners * 7919 + variant), fringe);
        if (corners == FULL)
        {
            Shapes.Add(Text($"M{-BLEED},{-BLEED} h{WIDTH + 2 * BLEED} v{HEIGHT + 2 * BLEED} h{-WIDTH - 2 * BLEED}Z"));
            return;
        }
        foreach (var contour in Contours(corners)) Add(contour);
    }

    /// <summary>Closed outlines, to be filled.</summary>
    public List<string> Shapes { get; } = [];
    /// <summary>The open line along the edge alone.</summary>
    public List<string> Lines { get; } = [];

    private float Shake(float most) => ((float)mChance.NextDouble() * 2 - 1) * most;

    private IEnumerable<Contour> Contours(int corners)
    {
        const float W = WIDTH, H = HEIGHT;
        return corners switch
        {
            3 or 12 => [new(Smooth(new(W * .4f, 0), new(W * .4f, 0), new(0, H / 2), new(W * .3f + Shake(5), H / 2 + Shake(5)),
                            new(W * .7f + Shake(5), H / 2 + Shake(5)), new(W, H / 2)), corners == 3 ? [2, 1] : [8, 4])],
            5 or 10 => [new(Smooth(new(0, H * .4f), new(0, H * .4f), new(W / 2, 0), new(W / 2 + Shake(5), H * .33f + Shake(3)),
                            new(W / 2 + Shake(5), H * .67f + Shake(3)), new(W / 2, H)), corners == 5 ? [4, 1] : [8, 2])],
            7 or 11 or 13 or 14 => [new(Hollow(FULL - corners), sRoundTheMissing[FULL - corners])],
            _ => sCorners.Keys.Where(c => (corners & c) != 0).Select(c => new Contour(Round(c), [c])),
        };
    }

    /// <summary>Around the one corner with this ground.</summary>
    private Bezier[] Round(int corner) => Round(corner, .29f, new(3, 2.5f), new(.25f, .55f));

    /// <param name="middle">How far from the corner the line passes, as a part of the cell.</param>
    /// <param name="straight">How long it keeps the direction in which it crosses the border, as a part of the cell.</param>
    private Bezier[] Round(int corner, float middle, Vector2 shake, Vector2 straight)
    {
        var at = sCorners[corner];
        float x = at.X == 0 ? 1 : -1, y = at.Y == 0 ? 1 : -1;
        Vector2 through = new(at.X + x * (WIDTH * middle + Shake(shake.X)), at.Y + y * (HEIGHT * middle + Shake(shake.Y)));
        return Smooth(new(0, y * HEIGHT * straight.Y), new(-x * WIDTH * straight.X, 0), at with { X = at.X + x * WIDTH / 2 }, through, at with { Y = at.Y + y * HEIGHT / 2 });
    }

    /// <summary>Around the one corner without this ground: nearly an ellipse, or the shore inside the curve would not join those of the neighbours.</summary>
    private Bezier[] Hollow(int corner) => Round(corner, .36f, new(1.5f, 1), new(.4f, .6f));

    /// <summary>Every line crosses the border of its cell in the same place and direction, or the neighbours would not join.</summary>
    private static Bezier[] Smooth(Vector2 start, Vector2 end, params Vector2[] points)
    {
        Vector2 Tangent(int i) => i == 0 ? start : i == points.Length - 1 ? end : (points[i + 1] - points[i - 1]) / 2;
        return [.. Enumerable.Range(0, points.Length - 1).Select(i =>
            new Bezier(points[i], points[i] + Tangent(i) / 3, points[i + 1] - Tangent(i + 1) / 3, points[i + 1]))];
    }

    private void Add(Contour contour)
    {
        Vector2 first = contour.Line[0].From, last = contour.Line[^1].To;
        string line = Text($"{first.X:0.#},{first.Y:0.#}") + string.Concat(contour.Line.Select(b =>
            Text($" C{b.A.X:0.#},{b.A.Y:0.#} {b.B.X:0.#},{b.B.Y:0.#} {b.To.X:0.#},{b.To.Y:0.#}"))) + $" L{Beyond(last)}";
        Lines.Add($"M{Beyond(first)} L{line}");
        Shapes.Add($"M{line}{string.Concat(contour.Close.Select(c => $" L{Beyond(sCorners[c])}"))} L{Beyond(first)}Z");
        if (mFringe > 0) AddFringe(contour);
    }

    private void AddFringe(Contour contour)
    {
        var inside = contour.Close.Aggregate(Vector2.Zero, (sum, c) => sum + sCorners[c]) / contour.Close.Length;
        int blades = contour.Line.Length == 2 ? 5 : 4;
        foreach (var piece in contour.Line)
            for (int i = 0; i < blades; i++)
            {
                float t = (i + .5f) / blades;
                AddBlade(piece.At(t), piece.Way(t), inside, mFringe * (.875f + Shake(.275f)), Shake(.5f));
            }
        // The same upright blade on both sides of a cell's border.
        foreach (var end in new[] { contour.Line[0].From, contour.Line[^1].To })
            AddBlade(end, end.X is 0 or WIDTH ? Vector2.UnitX : Vector2.UnitY, inside, mFringe * .9f, 0);
    }

    private void AddBlade(Vector2 root, Vector2 along, Vector2 inside, float length, float lean)
    {
        along = Vector2.Normalize(along);
        Vector2 outwards = new(-along.Y, along.X);
        if (Vector2.Dot(root - inside, outwards) < 0) outwards = -outwards;
        Vector2 At(float side, float up) => root + along * side + outwards * up;
        Vector2[] p = [At(-3.6f, -5), At(0, length * .5f), At(lean * length, length), At(3.6f, length * .3f), At(3.6f, -5)];
        bool isOnBorder = root.X is 0 or WIDTH || root.Y is 0 or HEIGHT;
        if (isOnBorder || p.All(q => q.X is >= 0 and <= WIDTH && q.Y is >= 0 and <= HEIGHT))
            Shapes.Add(Text($"M{p[0].X:0.#},{p[0].Y:0.#} Q{p[1].X:0.#},{p[1].Y:0.#} {p[2].X:0.#},{p[2].Y:0.#} Q{p[3].X:0.#},{p[3].Y:0.#} {p[4].X:0.#},{p[4].Y:0.#}Z"));
    }

    private static string Beyond(Vector2 p)
    {
        float Push(float v, float full) => v == 0 ? -BLEED : v == full ? full + BLEED : v;
        return Text($"{Push(p.X, WIDTH):0.#},{Push(p.Y, HEIGHT):0.#}");
    }

    private static string Text(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);
}
