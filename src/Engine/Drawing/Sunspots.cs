namespace Corvane.Engine;

/// <summary>Pools of light that fall through the leaves, scattered over the land of a tile map.</summary>
internal static class Sunspots
{
    private const int BLOCK = 5;                         // tiles; at most one spot in each block
    private const int EMPTY_IN_EIGHT = 2;                // blocks
    private const float SMALLEST = 130, LARGEST = 260;   // radius, in units
    private const float FLATNESS = 0.5f;                 // as seen on the screen
    private const int FROM_WATER = 2;                    // tiles

    private static Texture? sGlow;

    public static void Draw(TileMap map, in View view, DrawList list)
    {
        sGlow ??= RoundPicture.Paint(128, Color.White, distance => (1 - distance) / 0.7f);
        ref readonly var here = ref map.Object.Placement;
        var corner = view.Project(here);
        float tileHeight = TileMap.DEPTH * view.Depth;
        int west = BlockAt(-view.HalfWidth - LARGEST - corner.X, TileMap.TILE), east = BlockAt(view.HalfWidth + LARGEST - corner.X, TileMap.TILE);
        int south = BlockAt(-view.HalfHeight - LARGEST - corner.Y, tileHeight), north = BlockAt(view.HalfHeight + LARGEST - corner.Y, tileHeight);
        for (int row = south; row <= north; row++)
            for (int column = west; column <= east; column++)
                DrawBlock(map, view, list, corner, column, row);
    }

    private static int BlockAt(float distance, float tile) => (int)MathF.Floor(distance / tile / BLOCK);

    private static void DrawBlock(TileMap map, in View view, DrawList list, Vector2 corner, int blockColumn, int blockRow)
    {
        uint chance = GroundSprites.ChanceAt(blockColumn, blockRow);
        int column = blockColumn * BLOCK + (int)(chance % BLOCK), row = blockRow * BLOCK + (int)(chance / 8 % BLOCK);
        if (chance / 64 % 8 < EMPTY_IN_EIGHT || !IsInland(map, column, row)) return;
        var middle = corner + new Vector2(column * TileMap.TILE, row * TileMap.DEPTH * view.Depth);
        float radius = SMALLEST + (LARGEST - SMALLEST) * (chance / 512 / 127f);
        ref Quad quad = ref list.Add(view, map, sGlow!);
        quad.Key = DrawList.Key(map.SortingOrder + 1, 0, 0);
        quad.Adds = true;                                // yellow would stain grey and violet ground
        quad.Color = map.Sunlight;
        quad.Uv = new(0, 0, 1, 1);
        quad.Place(new(middle, Vector2.UnitX, Vector2.UnitY), -radius, -radius * FLATNESS, radius, radius * FLATNESS);
    }

    private static bool IsInland(TileMap map, int column, int row) =>
        map.IsLand(column, row) && map.IsLand(column - FROM_WATER, row) && map.IsLand(column + FROM_WATER, row)
        && map.IsLand(column, row - FROM_WATER) && map.IsLand(column, row + FROM_WATER);
}
