namespace Corvane.Engine;

/// <summary>
/// Still drawings that stand about, all in one renderer: a room has hundreds of plants. Each counts as standing at its own place on the
/// ground, so that one walks between them.
/// </summary>
public sealed class Scenery : Renderer
{
    private readonly record struct Piece(Vector3 Place, float North, Sprite Sprite, Vector4 Edges, Color Color);

    private readonly List<Piece> mPieces = [];
    private Bounds mReach;

    public Scenery() => IsScenery = true;

    /// <summary>
    /// For what stands beyond a border: a point of that in the world, and the way out over it as it is seen. Cameras on this side see it only
    /// as far as they look over the border, so nothing of it reaches into pictures that end there.
    /// </summary>
    internal (Vector3 Border, Vector2 Way)? Beyond { get; set; }

    protected internal override bool ChangesShapeAnytime => false;

    internal override void ListTextures(HashSet<Texture> textures)
    {
        foreach (var piece in mPieces) textures.Add(piece.Sprite.Texture);
    }

    public override Bounds Bounds => new(mReach.Min + Object.Position, mReach.Max + Object.Position);

    /// <summary>A drawing at rest.</summary>
    /// <param name="place">Where it stands, seen from this object.</param>
    /// <param name="north">How much further north it counts as standing.</param>
    public void Add(Figure figure, Vector3 place, float size = 1, bool isMirrored = false, float north = 0)
    {
        for (int i = 0; i < figure.Parts.Count; i++)
        {
            if (figure.Parts[i] is not { Sprite: { } sprite, IsHidden: false } part) continue;
            Vector2 low = (figure.JointOf(i) + sprite.Corner) * size, high = low + sprite.Size * size;
            Add(new(place, north, sprite, isMirrored ? new(-low.X, low.Y, -high.X, high.Y) : new(low, high.X, high.Y), part.Tint));
        }
    }

    public void Add(Sprite sprite, Vector3 place) => Add(new(place, 0, sprite, new(sprite.Corner, sprite.Corner.X + sprite.Size.X, sprite.Corner.Y + sprite.Size.Y), Color.White));

    /// <summary>Each by itself, where it stands in the world.</summary>
    internal IEnumerable<(Sprite Sprite, Bounds Box)> Pictures => mPieces.Select(piece => (piece.Sprite, new Bounds(
        Object.Position + piece.Place + new Vector3(Math.Min(piece.Edges.X, piece.Edges.Z), piece.Edges.Y * Camera.UPRIGHT_STRETCH, 0),
        Object.Position + piece.Place + new Vector3(Math.Max(piece.Edges.X, piece.Edges.Z), piece.Edges.W * Camera.UPRIGHT_STRETCH, 0))));

    private void Add(in Piece piece)
    {
        var edges = piece.Edges;
        float reach = Math.Max(MathF.Abs(edges.X), MathF.Abs(edges.Z));
        var box = new Bounds(piece.Place + new Vector3(-reach, edges.Y * Camera.UPRIGHT_STRETCH, 0), piece.Place + new Vector3(reach, edges.W * Camera.UPRIGHT_STRETCH, 0));
        mReach = mPieces.Count == 0 ? box : mReach.With(box);
        mPieces.Add(piece);
        ShapeChanged();
    }

    private static float OpacityBeyond(in View view, Vector3 border, Vector2 way)
    {
        const float FROM = 2, WHOLE_FROM = 40;           // units that the camera sees beyond the border
        float toBorder = Vector2.Dot(view.Project(border.X, border.Y, border.Z), way), toEdge = way.X == 0 ? view.HalfHeight : view.HalfWidth;
        return toBorder < 0 ? 1 : Math.Clamp((toEdge - toBorder - FROM) / (WHOLE_FROM - FROM), 0, 1);
    }

    protected internal override void Draw(in View view, DrawList list)
    {
        float opacity = Beyond is var (border, way) ? OpacityBeyond(view, border, way) : 1;
        if (opacity <= 0) return;
        ref readonly var here = ref Object.Placement;
        float upright = view.Up * Camera.UPRIGHT_STRETCH;
        for (int i = 0; i < mPieces.Count; i++)
        {
            var (place, north, sprite, edges, color) = mPieces[i];
            var foot = view.Project(here.X + place.X, here.Y + place.Y, here.Z + place.Z);
            float left = foot.X + edges.X, right = foot.X + edges.Z, low = foot.Y + edges.Y * upright, high = foot.Y + edges.W * upright;
            if (low > view.HalfHeight || high < -view.HalfHeight || Math.Min(left, right) > view.HalfWidth || Math.Max(left, right) < -view.HalfWidth) continue;
            ref Quad quad = ref list.Add(view, this, sprite.Texture);
            quad.Key = DrawList.Key(SortingOrder, view.GroundZ(here.Z + place.Z + north), i);
            quad.Color *= color.WithAlpha(color.A * opacity);
            quad.Uv = sprite.Uv;
            (quad.A, quad.B, quad.C, quad.D) = (new(left, low), new(right, low), new(right, high), new(left, high));
        }
    }
}
