namespace Corvane.Engine;

/// <summary>
/// The ground of a level: rows of tiles, from its object's place to the east and north. Kinds of ground lie on each
/// other in the order of <see cref="ContentLibrary.Grounds"/>, with drawn edges between the centres of neighbouring tiles.
/// </summary>
public sealed class TileMap : Renderer
{
    public const float TILE = LevelGrid.TILE_WIDTH, DEPTH = LevelGrid.TILE_DEPTH;
    public const int NONE = -1;
    private const int ROWS_BEYOND = 4;                   // drawn north of the map, for cameras that show the heads of those who stand at its border

    private string[] mKinds = [];
    private byte[] mCells = [];
    private sbyte[] mHeights = [];                       // by kind: its place among those that the map uses, from the lowest up
    private GroundSprites[] mGrounds = [];               // from the lowest up
    private int mBottomKinds;                            // so many of them are drawn in BottomOrder

    [Content("sorting order of the lowest kinds of ground, so that something can lie in the water and below the land")]
    public int BottomOrder { get; set; }

    [Content("of the sun that falls on the ground in places; without opacity there is none")]
    public Color Sunlight { get; set; } = Color.Parse("#fbf59a57");

    public int Columns { get; private set; }
    public int Rows { get; private set; }

    /// <param name="kinds">Names of the kinds of ground; an empty one leaves a hole.</param>
    /// <param name="cells">Numbers of kinds, row by row from the south-west corner.</param>
    public void Configure(int columns, int rows, string[] kinds, byte[] cells)
    {
        if (cells.Length != columns * rows) throw new ArgumentException($"a map of {columns} x {rows} tiles needs {columns * rows} cells, not {cells.Length}");
        (Columns, Rows, mKinds, mCells, mGrounds) = (columns, rows, kinds, cells, []);
        ShapeChanged();
    }

    /// <summary>The number of the kind under a place in the world; <see cref="NONE"/> beside the map and in holes.</summary>
    public int KindAt(Vector3 place) => TileAt(place) is var (column, row) ? KindAt(column, row) : NONE;

    public (int Column, int Row) TileAt(Vector3 place)
    {
        var corner = Object.Placement.PlaceFrom(place.X, place.Y, place.Z);
        return ((int)MathF.Floor(-corner.X / TILE), (int)MathF.Floor(-corner.Z / DEPTH));
    }

    /// <summary>A jetty or bridge lies over the tile.</summary>
    public bool HasDeck(int column, int row) => Decks.Length > 0 && KindAt(column, row) != NONE && Decks[row * Columns + column];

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

    private void FindGrounds()
    {
        var order = World.Content.Grounds.ToList();
        string[] used = [.. mKinds.Where(kind => kind.Length > 0).Distinct().OrderBy(order.IndexOf)];
        mHeights = [.. mKinds.Select(kind => (sbyte)Array.IndexOf(used, kind))];
        mGrounds = [.. used.Select(kind => new GroundSprites(World.Content, kind))];
        // All below the first that is walked on: a pool stays water beside a chasm that lies deeper.
        mBottomKinds = Math.Max(1, Array.FindIndex(used, ground => Tiles.Any(tile => tile.Ground == ground && !tile.IsClosed)));
    }

    protected internal override void Draw(in View view, DrawList list)
    {
        if (mCells.Length == 0 || view.Depth == 0) return;                  // seen from the side, ground has no height
        if (mGrounds.Length == 0) FindGrounds();

        // The drawn pieces lie between the centres of four tiles: piece (0, 0) north-east of the centre of tile (0, 0).
        ref readonly var here = ref Object.Placement;
        float x = (float)(here.X - view.X) + TILE / 2, tileHeight = DEPTH * view.Depth;
        float y = view.Project(here).Y + tileHeight / 2;
        int west = Math.Max((int)MathF.Floor((-view.HalfWidth - x) / TILE), -1), east = Math.Min((int)MathF.Floor((view.HalfWidth - x) / TILE), Columns - 1);
        int south = Math.Max((int)MathF.Floor((-view.HalfHeight - y) / tileHeight), -1), north = Math.Min((int)MathF.Floor((view.HalfHeight - y) / tileHeight) + 1, Rows - 1 + ROWS_BEYOND);

        for (int height = 0; height < mGrounds.Length; height++)
        {
            ulong key = DrawList.Key(height < mBottomKinds ? BottomOrder : SortingOrder, 0, 0);        // the same for all: they are drawn as they are added
            for (int row = north; row >= south; row--)                      // thick ground throws its shadow on the row south of it
                for (int column = west; column <= east; column++)
                    if (SpriteFor(column, row, height) is { } sprite)
                        Add(view, list, key, sprite, new(x + column * TILE, x + (column + 1) * TILE), new(Edge(row + 1 - sprite.Size.Y / GroundSprites.HEIGHT), Edge(row + 1)));
        }
        if (Sunlight.A > 0) Sunspots.Draw(this, view, list);

        // Neighbours must share their edge to the last bit, or a line of pixels falls between them.
        float Edge(float rows) => y + rows * tileHeight;
    }

    /// <summary>Whether another kind of ground lies below.</summary>
    internal bool IsRaised(int column, int row) => KindAt(column, row) != NONE && HeightAt(column, row) > 0;

    private void Add(in View view, DrawList list, ulong key, Sprite sprite, Vector2 sides, Vector2 lowAndTop)
    {
        var (low, top) = (lowAndTop.X, lowAndTop.Y);
        ref Quad quad = ref list.Add(view, this, sprite.Texture);
        quad.Key = key;
        quad.Uv = sprite.Uv;
        (quad.A, quad.B, quad.C, quad.D) = (new(sides.X, low), new(sides.Y, low), new(sides.Y, top), new(sides.X, top));
    }

    private Sprite? SpriteFor(int column, int row, int height)
    {
        int northWest = HeightAt(column, row + 1), northEast = HeightAt(column + 1, row + 1);
        int southWest = HeightAt(column, row), southEast = HeightAt(column + 1, row);
        int lowest = Math.Min(Math.Min(northWest, northEast), Math.Min(southWest, southEast));
        if (height < lowest) return null;                                   // covered all over
        int corners = (northWest >= height ? 1 : 0) | (northEast >= height ? 2 : 0) | (southWest >= height ? 4 : 0) | (southEast >= height ? 8 : 0);
        if (corners == 0) return null;
        bool isTop = northWest == height && northEast == height && southWest == height && southEast == height;
        return mGrounds[height].Pick(corners, isTop, column, row);
    }

    /// <summary>Beside the map it goes on as on its border.</summary>
    private int HeightAt(int column, int row) =>
        mHeights[mCells[Math.Clamp(row, 0, Rows - 1) * Columns + Math.Clamp(column, 0, Columns - 1)]];
}

/// <summary>The tiles of one kind of ground.</summary>
internal sealed class GroundSprites(ContentLibrary content, string kind)
{
    public const float HEIGHT = 45;                      // of a tile in its picture: as the game's camera sees it

    private const int ALL_CORNERS = 15, EDGE_VARIANTS = 2, FULL_VARIANTS = 8;
    private const int PLAIN_IN_EIGHT = 3;                // tiles without loose marks

    private readonly Sprite mPlain = content.Sprite($"ground-{kind}/edge-{ALL_CORNERS}");
    private readonly Sprite[] mFull = [.. Enumerable.Range(0, FULL_VARIANTS).Select(v => content.Sprite($"ground-{kind}/full-{v}"))];
    private readonly Sprite[] mEdges = [.. Enumerable.Range(EDGE_VARIANTS, (ALL_CORNERS - 1) * EDGE_VARIANTS)
        .Select(i => content.Sprite($"ground-{kind}/edge-{i / EDGE_VARIANTS}-{i % EDGE_VARIANTS}"))];

    /// <param name="corners">Which have this ground: 1 north-west, 2 north-east, 4 south-west, 8 south-east, added up.</param>
    public Sprite Pick(int corners, bool withMarks, int column, int row)
    {
        uint chance = ChanceAt(column, row);
        if (corners < ALL_CORNERS) return mEdges[(corners - 1) * EDGE_VARIANTS + (int)(chance % EDGE_VARIANTS)];
        return withMarks && chance / FULL_VARIANTS % 8 >= PLAIN_IN_EIGHT ? mFull[chance % FULL_VARIANTS] : mPlain;
    }

    /// <summary>0 to 65535: the same place always looks the same.</summary>
    public static uint ChanceAt(int column, int row) => (uint)(column * 73856093 ^ row * 19349663) * 2654435761 >> 16;
}
