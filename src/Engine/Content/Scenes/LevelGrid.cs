namespace Corvane.Engine;

/// <summary>
/// How levels are measured. A cell of the room grid is one screen: 1920 wide and, as the camera sees it, 1080 high. The pitched camera
/// shows depth shorter by 1.414, so on the ground the cell is 1527.12 deep. It holds 30 x 24 tiles, seen as 64 x 45.
/// The south-west corner of cell [0, 0] lies at the origin of the world, unless its scene <c>begins</c> elsewhere.
/// </summary>
public static class LevelGrid
{
    public const int COLUMNS = 30, ROWS = 24;            // tiles in a cell
    public const float STRETCH = 1.414f;                 // depth on the ground by height on the screen; all levels are measured with just these digits
    public const float CELL_WIDTH = 1920, CELL_DEPTH = 1080 * STRETCH;
    public const float TILE_WIDTH = CELL_WIDTH / COLUMNS, TILE_DEPTH = CELL_DEPTH / ROWS;

    // What lies on the ground is drawn in this order, before all that stands. From -1800 up, the game has bands of its own for
    // puzzles, hatches, shadows and attacks on the ground.
    public const int WATER_ORDER = -2200, UNDER_WATER_ORDER = -2100, LAND_ORDER = -2000, DECK_ORDER = -1950, FLAT_ORDER = -1900;

    /// <summary>A size in tiles, on the ground.</summary>
    public static Vector3 Size(Vector2 tiles, float height = 0) => new(tiles.X * TILE_WIDTH, height, tiles.Y * TILE_DEPTH);
}
