namespace Corvane.Engine;

/// <summary>
/// The ground of a level: rows of tiles, from its object's place to the east and north. Kinds of ground lie on each
/// other in the order of <see cref="ContentLibrary.Grounds"/>, with drawn edges between the centres of neighbouring tiles.
/// </summary>
public sealed class TileMap : Renderer
{
    public const float TILE = LevelGrid.TILE_WIDTH, DEPTH = LevelGrid.TILE_DEPTH;
    public const int NONE = -1;
    private const int BEYOND = 12;                       // tiles that are drawn on each side of the map, for cameras that see more than a room at its border

    private string[] mKinds = [];
    private byte[] mCells = [];
    private GroundLayers? mLayers;

    [Content("sorting order of the lowest kinds of ground, so that something can lie in the water and below the land")]
    public int BottomOrder { get; set; }

    [Content("of the sun that falls on the ground in places; without opacity there is none")]
    public Color Sunlight { get; set; } = Color.Parse("#ffe8c817");

    public int Columns { get; private set; }
    public int Rows { get; private set; }

    /// <param name="kinds">Names of the kinds of ground; an empty one leaves a hole.</param>
    /// <param name="cells">Numbers of kinds, row by row from the south-west corner.</param>
    public void Configure(int columns, int rows, string[] kinds, byte[] cells)
    {
        if (cells.Length != columns * rows) throw new ArgumentException($"a map of {columns} x {rows} tiles needs {columns * rows} cells, not {cells.Length}");
        (Columns, Rows, mKinds, mCells, mLayers) = (columns, rows, kinds, cells, null);
        ShapeChanged();
    }

    public (int Column, int Row) TileAt(Vector3 place)
    {
        var corner = Object.Placement.PlaceFrom(place.X, place.Y, place.Z);
        return ((int)MathF.Floor(-corner.X / TILE), (int)MathF.Floor(-corner.Z / DEPTH));
    }

    /// <summary>A jetty or bridge lies over the tile.</summary>
    public bool HasDeck(int column, int row) => Decks.Length > 0 && KindAt(column, row) != NONE && Decks[row * Columns + column];

    /// <summary>The number of the kind; <see cref="NONE"/> beside the map and in holes.</summary>
    public int KindAt(int column, int row)
    {
        if (column < 0 || row < 0 || column >= Columns || row >= Rows) return NONE;
        int kind = mCells[row * Columns + column];
        return mKinds[kind].Length == 0 ? NONE : kind;
    }

    /// <summary>What each kind is in a level: several may show the same ground. Empty for maps that code has made.</summary>
    public IReadOnlyList<TileKind> Tiles { get; internal set; } = [];

    /// <summary>In the order of the cells. Empty for maps that code has made.</summary>
    internal bool[] Decks { get; set; } = [];

    public string KindName(int kind) => mKinds[kind];

    protected internal override bool ChangesShapeAnytime => false;

    public override Bounds Bounds => new(Object.Position, Object.Position + new Vector3(Columns * TILE, 0, Rows * DEPTH));

    // ---- drawing

    protected internal override void Draw(in View view, DrawList list)
    {
        if (mCells.Length == 0 || view.Depth == 0) return;                  // seen from the side, ground has no height
        mLayers ??= new(this, mKinds);
        DrawLayers(view, list, 0, mLayers.BottomCount);
        if (list.LandKeeper?.Keep(this, view, list.PixelSize) is var (picture, uv))
        {
            ref Quad land = ref list.Add();
            (land.Texture, land.Uv, land.Key) = (picture, uv, DrawList.Key(SortingOrder, 0, 0));
            land.Place(new(Vector2.Zero, Vector2.UnitX, Vector2.UnitY), -view.HalfWidth, -view.HalfHeight, view.HalfWidth, view.HalfHeight);
        }
        else DrawLand(view, list);
    }

    /// <summary>All that lies above <see cref="BottomOrder"/>, with the sun on it.</summary>
    internal void DrawLand(in View view, DrawList list)
    {
        DrawLayers(view, list, mLayers!.BottomCount, mLayers.Count);
        if (Sunlight.A > 0) Sunspots.Draw(this, view, list);
    }

    /// <summary>What the land's looks depend on, beside its tiles.</summary>
    internal (GroundLayers? Layers, Color Sunlight, Color Tint, Look Look) LandLook => (mLayers, Sunlight, Tint, Look);

    private void DrawLayers(in View view, DrawList list, int from, int to)
    {
        // The drawn pieces lie between the centres of four tiles: piece (0, 0) north-east of the centre of tile (0, 0).
        ref readonly var here = ref Object.Placement;
        float x = (float)(here.X - view.X) + TILE / 2, tileHeight = DEPTH * view.Depth;
        float y = view.Project(here).Y + tileHeight / 2;
        int west = Math.Max((int)MathF.Floor((-view.HalfWidth - x) / TILE), -1 - BEYOND), east = Math.Min((int)MathF.Floor((view.HalfWidth - x) / TILE), Columns - 1 + BEYOND);
        int south = Math.Max((int)MathF.Floor((-view.HalfHeight - y) / tileHeight), -1 - BEYOND), north = Math.Min((int)MathF.Floor((view.HalfHeight - y) / tileHeight) + 1, Rows - 1 + BEYOND);

        for (int height = from; height < to; height++)
        {
            ulong key = DrawList.Key(height < mLayers!.BottomCount ? BottomOrder : SortingOrder, 0, 0);        // the same for all: they are drawn as they are added
            for (int row = north; row >= south; row--)                      // thick ground throws its shadow on the row south of it
                for (int column = west; column <= east; column++)
                    if (mLayers.SpriteFor(column, row, height) is { } sprite)
                        Add(view, list, key, sprite, new(x + column * TILE, x + (column + 1) * TILE), new(Edge(row + 1 - sprite.Size.Y / GroundSprites.HEIGHT), Edge(row + 1)));
        }

        // Neighbours must share their edge to the last bit, or a line of pixels falls between them.
        float Edge(float rows) => y + rows * tileHeight;
    }

    /// <summary>Neither water nor a chasm.</summary>
    internal bool IsLand(int column, int row) => KindAt(column, row) != NONE && mLayers!.HeightAt(column, row) >= mLayers.BottomCount;

    private void Add(in View view, DrawList list, ulong key, Sprite sprite, Vector2 sides, Vector2 lowAndTop)
    {
        var (low, top) = (lowAndTop.X, lowAndTop.Y);
        ref Quad quad = ref list.Add(view, this, sprite.Texture);
        quad.Key = key;
        quad.Uv = sprite.Uv;
        (quad.A, quad.B, quad.C, quad.D) = (new(sides.X, low), new(sides.Y, low), new(sides.Y, top), new(sides.X, top));
    }

    /// <summary>Beside the map it goes on as on its border.</summary>
    internal int NearestKind(int column, int row) => mCells[Math.Clamp(row, 0, Rows - 1) * Columns + Math.Clamp(column, 0, Columns - 1)];
}
