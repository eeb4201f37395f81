namespace Corvane.Engine;

/// <summary>
/// The drawn grounds of a tile map, from the lowest up, and the one that each tile shows. Between water and land lies the bank of the
/// water, and far from land its deep part: no tile of the map names these two.
/// </summary>
internal sealed class GroundLayers
{
    private const float DEEP_FROM = 130, DISC = 130;     // units, as seen: from land, and the radius of the smallest deep place

    private readonly TileMap mMap;
    private readonly GroundSprites[] mSprites;
    private readonly sbyte[] mHeights;                   // by tile
    private readonly bool[]?[] mNeighbours;              // by height and kind of tile: what banks and deep water may touch; null: everything
    private readonly bool[] mWithoutBank;                // by kind of tile

    public GroundLayers(TileMap map, IReadOnlyList<string> kinds)
    {
        mMap = map;
        TileKind? TileOf(int kind) => kind < map.Tiles.Count ? map.Tiles[kind] : null;
        var order = map.World.Content.Grounds.ToList();
        string[] used = [.. kinds.Concat(map.Tiles.SelectMany(tile => new[] { tile.Bank ?? "", tile.Deep ?? "" })).Where(ground => ground.Length > 0).Distinct().OrderBy(order.IndexOf)];
        mSprites = [.. used.Select(ground => new GroundSprites(map.World.Content, ground))];
        sbyte[] heights = [.. kinds.Select(ground => (sbyte)Array.IndexOf(used, ground))], deep = [.. kinds.Select((_, kind) => (sbyte)Array.IndexOf(used, TileOf(kind)?.Deep))];
        mNeighbours = [.. used.Select((ground, height) =>
            map.Tiles.Any(tile => tile.Bank == ground) ? kinds.Select((_, kind) => TileOf(kind)?.Bank == ground || heights[kind] > height).ToArray()
            : map.Tiles.Any(tile => tile.Deep == ground) ? [.. kinds.Select((_, kind) => TileOf(kind)?.Deep == ground)] : null)];

        mWithoutBank = [.. kinds.Select((_, kind) => TileOf(kind)?.Bank is null)];

        mHeights = new sbyte[map.Columns * map.Rows];
        for (int row = 0; row < map.Rows; row++)
            for (int column = 0; column < map.Columns; column++)
            {
                int kind = map.NearestKind(column, row);
                mHeights[row * map.Columns + column] = deep[kind] >= 0 && IsDeep(column, row, mNeighbours[deep[kind]]!) ? deep[kind] : heights[kind];
            }
        // All below the first that is walked on: a pool stays water beside a chasm that lies deeper.
        BottomCount = Math.Max(1, Array.FindIndex(used, ground => map.Tiles.Any(tile => tile.Ground == ground && !tile.IsClosed)));
    }

    public int Count => mSprites.Length;

    /// <summary>So many of them are water and chasms.</summary>
    public int BottomCount { get; }

    /// <summary>Far from land, without narrow ends and small spots: a disc of deep water fits in around the tile.</summary>
    private bool IsDeep(int column, int row, bool[] water) =>
        IsFarFromLand(column, row, water, DEEP_FROM) && AnyWithin(DISC, (east, north) => IsFarFromLand(column + east, row + north, water, DEEP_FROM + DISC));

    private bool IsFarFromLand(int column, int row, bool[] water, float far) =>
        water[mMap.NearestKind(column, row)] && !AnyWithin(far, (east, north) => !water[mMap.NearestKind(column + east, row + north)]);

    private static bool AnyWithin(float units, Func<int, int, bool> isSo)
    {
        int across = (int)(units / TileMap.TILE), along = (int)(units / GroundSprites.HEIGHT);
        for (int north = -along; north <= along; north++)
            for (int east = -across; east <= across; east++)
                if (new Vector2(east * TileMap.TILE, north * GroundSprites.HEIGHT).Length() < units && isSo(east, north)) return true;
        return false;
    }

    /// <summary>Beside the map it goes on as on its border.</summary>
    public int HeightAt(int column, int row) => mHeights[Math.Clamp(row, 0, mMap.Rows - 1) * mMap.Columns + Math.Clamp(column, 0, mMap.Columns - 1)];

    /// <summary>The piece of a ground between the centres of four tiles, this one and those north and east of it; null where it can't be seen.</summary>
    public Sprite? SpriteFor(int column, int row, int height)
    {
        int northWest = HeightAt(column, row + 1), northEast = HeightAt(column + 1, row + 1);
        int southWest = HeightAt(column, row), southEast = HeightAt(column + 1, row);
        int lowest = Math.Min(Math.Min(northWest, northEast), Math.Min(southWest, southEast));
        if (height < lowest) return null;                                   // covered all over
        int corners = (northWest >= height ? 1 : 0) | (northEast >= height ? 2 : 0) | (southWest >= height ? 4 : 0) | (southEast >= height ? 8 : 0);
        if (corners == 0) return null;
        // Elsewhere the edges of grounds in between go on below higher ones; beside water their shores would show under the bank.
        bool isShown = northWest == height || northEast == height || southWest == height || southEast == height;
        if ((mNeighbours[height] ?? (isShown ? null : mWithoutBank)) is { } neighbours && !IsAmong(neighbours, column, row)) return null;
        bool isTop = northWest == height && northEast == height && southWest == height && southEast == height;
        return mSprites[height].Pick(corners, isTop, column, row);
    }

    private bool IsAmong(bool[] kinds, int column, int row) => kinds[mMap.NearestKind(column, row)] && kinds[mMap.NearestKind(column + 1, row)]
        && kinds[mMap.NearestKind(column, row + 1)] && kinds[mMap.NearestKind(column + 1, row + 1)];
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
