/*
 * Keeps a copy of the points given to SetPoints and turns them into a band whose width and colour
 * run from the start values to the end values. Draw works the band out anew each time and hands it
 * to the ribbon, while the bounds come straight from the points.
 */
namespace Corvane.Engine;

/// <summary>A band through points in the world: a fishing line, a chain, lightning between two figures.</summary>
public sealed class LineRenderer : Renderer
{
    private readonly Ribbon mRibbon = new();
    private Vector3[] mPoints = [];
    private RibbonPoint[] mBand = [];
    /// <summary>
    /// Only the first so many entries of both arrays count; those behind them may be left from a
    /// longer line.
    /// </summary>
    private int mCount;

    [Content("repeated along the line, its left edge first; empty for a plain band")] public Sprite? Sprite { get; set; }
    [Content("at the first point; units")] public float StartWidth { get; set; } = 4;
    [Content("at the last point; units")] public float EndWidth { get; set; } = 4;
    [Content] public Color StartColor { get; set; } = Color.White;
    [Content] public Color EndColor { get; set; } = Color.White;
    [Content("how often the picture fits on the whole line")] public float TextureScale { get; set; } = 1;
    [Content("moves the picture towards the start; in pictures")] public float TextureOffset { get; set; }

    /// <summary>Places in the world; the line doesn't move with its object.</summary>
    public ReadOnlySpan<Vector3> Points => mPoints.AsSpan(0, mCount);

    public void SetPoints(ReadOnlySpan<Vector3> points)
    {
        // The array never shrinks, so a line that changes often seldom allocates.
        if (mPoints.Length < points.Length) Array.Resize(ref mPoints, points.Length);
        points.CopyTo(mPoints);
        mCount = points.Length;
        ShapeChanged();
    }

    protected internal override bool ChangesShapeAnytime => false;
    protected internal override bool FollowsObject => false;

    public override Bounds Bounds => Around(Points, Math.Max(StartWidth, EndWidth), Object);

    internal static Bounds Around(ReadOnlySpan<Vector3> points, float width, SceneObject o)
    {
        // Without points the box shrinks to the object's own position.
        if (points.IsEmpty) return new(o.Position, o.Position);
        Vector3 min = points[0], max = min;
        foreach (var point in points) (min, max) = (Vector3.Min(min, point), Vector3.Max(max, point));
        return new(min - new Vector3(width), max + new Vector3(width));
    }

    protected internal override void Draw(in View view, DrawList list)
    {
        // Sized by the room for points, not their count, so it grows only after that has grown.
        if (mBand.Length < mCount) mBand = new RibbonPoint[mPoints.Length];
        for (int i = 0; i < mCount; i++)
        {
            // Goes by index, not distance: three points get 0, 0.5 and 1 however they are spaced.
            // A single point would divide 0 by 0.
            float share = mCount < 2 ? 0 : i / (mCount - 1f);
            mBand[i] = new(mPoints[i], StartWidth + (EndWidth - StartWidth) * share, Color.Lerp(StartColor, EndColor, share));
        }
        mRibbon.Draw(view, list, this, Sprite ?? Sprite.White, mBand.AsSpan(0, mCount), TextureScale, TextureOffset);
    }
}
