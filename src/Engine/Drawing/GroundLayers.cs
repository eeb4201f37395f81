namespace Corvane.Engine;

/// <summary>
/// The drawn grounds of a tile map, from the lowest up, and the one that each tile shows. Between water and land lies the bank of the
/// water, and far from land its deep part: no tile of the map names these two.
/// </summary>
internal sealed class GroundLayers
{
    // Deep water keeps off the land, and consists of discs: so it has no narrow ends, and there are no small spots of it. Units, as seen.
    private const float DEEP_FROM = 130, DISC = 130;
    private static readonly (int East, int North)[] sDisc = TilesWithin(DISC), sNear = TilesWithin(DEEP_FROM + DISC);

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
        sbyte[] heights = [.. kinds.Select(ground => (sbyte)Array.IndexOf(used, ground))];

        bool[] Where(Func<int, bool> isSo) => [.. Enumerable.Range(0, kinds.Count).Select(isSo)];
        mWithoutBank = Where(kind => TileOf(kind)?.Bank is null);
        mNeighbours = [.. used.Select((ground, height) =>
            map.Tiles.Any(tile => tile.Bank == ground) ? Where(kind => TileOf(kind)?.Bank == ground || heights[kind] > height)
            : map.Tiles.Any(tile => tile.Deep == ground) ? Where(kind => TileOf(kind)?.Deep == ground)
            : null)];

        mHeights = [.. Enumerable.Range(0, map.Columns * map.Rows).Select(tile => heights[map.NearestKind(tile % map.Columns, tile / map.Columns)])];
        for (int row = 0; row < map.Rows; row++)
            for (int column = 0; column < map.Columns; column++)
                if (TileOf(map.NearestKind(column, row))?.Deep is { } deep && Array.IndexOf(used, deep) is var height && IsFarFromLand(column, row, mNeighbours[height]!))
                    DeepenAround(column, row, (sbyte)height);
        // All below the first that is walked on: a pool stays water beside a chasm that lies deeper.
        BottomCount = Math.Max(1, Array.FindIndex(used, ground => map.Tiles.Any(tile => tile.Ground == ground && !tile.IsClosed)));
    }

    public int Count => mSprites.Length;

    /// <summary>So many of them are water and chasms.</summary>
    public int BottomCount { get; }

    private bool IsFarFromLand(int column, int row, bool[] water)
    {
        foreach (var (east, north) in sNear)
            if (!water[mMap.NearestKind(column + east, row + north)]) return false;
        return true;
    }

    private void DeepenAround(int column, int row, sbyte height)
    {
        foreach (var (east, north) in sDisc)
            if (column + east >= 0 && row + north >= 0 && column + east < mMap.Columns && row + north < mMap.Rows) mHeights[(row + north) * mMap.Columns + column + east] = height;
    }

    /// <summary>Ways to all tiles within so many units, as seen.</summary>
    private static (int East, int North)[] TilesWithin(float reach)
    {
        int across = (int)(reach / TileMap.TILE), along = (int)(reach / GroundSprites.HEIGHT);
        return [.. from north in Enumerable.Range(-along, 2 * along + 1)
                   from east in Enumerable.Range(-across, 2 * across + 1)
                   where new Vector2(east * TileMap.TILE, north * GroundSprites.HEIGHT).Length() < reach
                   select (east, north)];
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
        int covered = Corners(northWest >= height, northEast >= height, southWest >= height, southEast >= height);
        if (covered == 0) return null;
        int shown = Corners(northWest == height, northEast == height, southWest == height, southEast == height);
        // Elsewhere the edges of grounds in between go on below higher ones; beside water their shores would show under the bank.
        if ((mNeighbours[height] ?? (shown == 0 ? mWithoutBank : null)) is { } neighbours && !IsAmong(neighbours, column, row)) return null;
        return mSprites[height].Pick(covered, withMarks: shown == GroundSprites.ALL_CORNERS, column, row);
    }

    private static int Corners(bool northWest, bool northEast, bool southWest, bool southEast) =>
        (northWest ? 1 : 0) | (northEast ? 2 : 0) | (southWest ? 4 : 0) | (southEast ? 8 : 0);

    private bool IsAmong(bool[] kinds, int column, int row) => kinds[mMap.NearestKind(column, row)] && kinds[mMap.NearestKind(column + 1, row)]
        && kinds[mMap.NearestKind(column, row + 1)] && kinds[mMap.NearestKind(column + 1, row + 1)];
}

/// <summary>The tiles of one kind of ground.</summary>
internal sealed class GroundSprites(ContentLibrary content, string kind)
{
    public const float HEIGHT = 45;                      // of a tile in its picture: as the game's camera sees it

    public const int ALL_CORNERS = 15;

    private const int EDGE_VARIANTS = 2, FULL_VARIANTS = 8;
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
