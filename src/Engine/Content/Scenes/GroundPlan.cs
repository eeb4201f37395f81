namespace Corvane.Engine;

/// <summary>The ground of a whole scene, tile by tile, and the walls around what nobody walks on. Rows count from the south.</summary>
internal sealed class GroundPlan
{
    private const float WALL_BOTTOM = -50, WALL_TOP = 250;        // units; whatever flies low is stopped too

    private readonly bool[] mClosed;

    public GroundPlan(SceneFile scene, ContentLibrary library)
    {
        (Columns, Rows) = (scene.Columns, scene.Rows);
        Cells = new byte[Columns * Rows];
        (mClosed, Decks) = (new bool[Cells.Length], new bool[Cells.Length]);
        var kinds = new List<TileKind>();
        var unknown = new bool[Cells.Length];
        Array.Fill(unknown, true);
        foreach (var room in scene.Rooms)
            for (int row = 0; row < room.Rows; row++)
                for (int column = 0; column < room.Columns; column++)
                {
                    if (room.GroundAt(column, row) is not { } name) continue;
                    var kind = library.Asset<TileKind>(name);
                    if (!kinds.Contains(kind)) kinds.Add(kind);
                    int at = (room.Bottom + room.Rows - 1 - row) * Columns + room.Left + column;
                    (Cells[at], mClosed[at], unknown[at]) = ((byte)kinds.IndexOf(kind), kind.IsClosed, false);
                }
        Kinds = [.. kinds];
        FillGaps(unknown);
        foreach (var (room, land) in Outskirts.Lands(scene, library)) Continue(room, land);
    }

    public int Columns { get; }
    public int Rows { get; }
    public TileKind[] Kinds { get; }
    /// <summary>Numbers of kinds.</summary>
    public byte[] Cells { get; }
    /// <summary>Planks lie on the tile.</summary>
    public bool[] Decks { get; }

    /// <summary>Between the rooms grows what closes most of the scene: edges towards it look like all others.</summary>
    private void FillGaps(bool[] unknown)
    {
        int[] used = new int[Kinds.Length];
        for (int i = 0; i < Cells.Length; i++)
            if (!unknown[i] && mClosed[i]) used[Cells[i]]++;
        byte usual = (byte)Math.Max(0, Array.IndexOf(used, used.DefaultIfEmpty().Max()));
        for (int i = 0; i < Cells.Length; i++)
            if (unknown[i]) (Cells[i], mClosed[i]) = (WayBeside(i, unknown) ?? usual, true);
    }

    /// <summary>Of the way that a room lets out here: it doesn't end in the picture.</summary>
    private byte? WayBeside(int at, bool[] unknown)
    {
        int column = at % Columns;
        return Way(column > 0, -1) ?? Way(column < Columns - 1, 1) ?? Way(at >= Columns, -Columns) ?? Way(at < Cells.Length - Columns, Columns);

        byte? Way(bool isOnMap, int step) => isOnMap && !unknown[at + step] && !mClosed[at + step] ? Cells[at + step] : null;
    }

    /// <summary>Beside a room the ground goes on as on its rim, but ways end a tile further on.</summary>
    private void Continue(RoomFile room, (int West, int South, int East, int North) land)
    {
        for (int row = Math.Max(land.South, 0); row < Math.Min(land.North, Rows); row++)
            for (int column = Math.Max(land.West, 0); column < Math.Min(land.East, Columns); column++)
            {
                int rim = Math.Clamp(row, room.Bottom, room.Bottom + room.Rows - 1) * Columns + Math.Clamp(column, room.Left, room.Left + room.Columns - 1);
                if (mClosed[rim]) Cells[row * Columns + column] = Cells[rim];
            }
    }

    /// <summary>Null beside the map.</summary>
    public TileKind? KindAt(int column, int row) => column < 0 || row < 0 || column >= Columns || row >= Rows ? null : Kinds[Cells[row * Columns + column]];

    /// <summary>At a tile of a room or beside it.</summary>
    public TileKind? KindAt(RoomFile room, int column, int row)
    {
        var (c, r) = (room.Left + column, room.RowInScene(row));
        return room.Beyond is null ? KindAt(c, r) : KindAt(Math.Clamp(c, 0, Columns - 1), Math.Clamp(r, 0, Rows - 1));      // beside the map it goes on as on its border
    }

    public bool HasDeck(int column, int row) => KindAt(column, row) is not null && Decks[row * Columns + column];

    public bool IsClosed(int column, int row) => column < 0 || row < 0 || column >= Columns || row >= Rows || mClosed[row * Columns + column];

    /// <summary>Planks over water: the tiles whose middle lies on them can be walked on.</summary>
    /// <param name="middle">In tiles; whole numbers are middles of tiles.</param>
    public void Open(Vector2 middle, Vector2 size)
    {
        for (int row = (int)MathF.Ceiling(middle.Y - size.Y / 2); row <= middle.Y + size.Y / 2; row++)
            for (int column = (int)MathF.Ceiling(middle.X - size.X / 2); column <= middle.X + size.X / 2; column++)
                if (column >= 0 && row >= 0 && column < Columns && row < Rows) (mClosed[row * Columns + column], Decks[row * Columns + column]) = (false, true);
    }

    /// <summary>Few large boxes that cover all closed tiles, by the layer that the tiles name.</summary>
    public IEnumerable<(string Layer, Bounds Box)> Walls()
    {
        var done = new bool[Cells.Length];
        for (int row = 0; row < Rows; row++)
            for (int column = 0; column < Columns; column++)
            {
                string layer = LayerAt(row * Columns + column);
                if (!Continues(column, row, layer, done)) continue;
                int east = column, north = row;
                while (east + 1 < Columns && Continues(east + 1, row, layer, done)) east++;
                while (north + 1 < Rows && Enumerable.Range(column, east - column + 1).All(c => Continues(c, north + 1, layer, done))) north++;
                for (int r = row; r <= north; r++) Array.Fill(done, true, r * Columns + column, east - column + 1);
                yield return (layer, Box(column, row, east + 1, north + 1));
            }
    }

    private bool Continues(int column, int row, string layer, bool[] done)
    {
        int at = row * Columns + column;
        return mClosed[at] && !done[at] && LayerAt(at) == layer;
    }

    /// <summary>Empty where a way goes on outside of its room: the usual one.</summary>
    private string LayerAt(int at) => Kinds is [] || !Kinds[Cells[at]].IsClosed ? "" : Kinds[Cells[at]].Layer;

    /// <summary>Nobody leaves the map.</summary>
    public IEnumerable<Bounds> Fence() => [Box(-1, -1, 0, Rows + 1), Box(Columns, -1, Columns + 1, Rows + 1), Box(0, -1, Columns, 0), Box(0, Rows, Columns, Rows + 1)];

    private static Bounds Box(int west, int south, int east, int north) =>
        new(LevelGrid.Size(new(west, south), WALL_BOTTOM), LevelGrid.Size(new(east, north), WALL_TOP));
}
