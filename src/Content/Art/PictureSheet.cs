using SkiaSharp;

namespace Corvane.Content.Art;

/// <summary>All pictures of a sheet side by side, in the size of the game and on a ground of their region.</summary>
internal static class PictureSheet
{
    private const float SCALE = 1.35f;                    // the game's own size on the reference screen
    private const int COLUMNS = 8, CELL_COLUMNS = 2, CELL_ROWS = 3;          // the cells in tiles

    /// <returns>False if there is no such sheet.</returns>
    public static bool TrySave(ContentLibrary content, string name, string ground, string file)
    {
        Sprite[] pictures = [.. content.SpriteNames.Where(other => other.StartsWith(name + "/", StringComparison.Ordinal)).Select(content.Sprite)];
        if (pictures.Length == 0 || content.FindFigure(name) is not null) return false;

        int rows = (pictures.Length + COLUMNS - 1) / COLUMNS;
        Vector2 cell = new(CELL_COLUMNS * LevelGrid.TILE_WIDTH, CELL_ROWS * LevelGrid.TILE_DEPTH);
        using World world = new(content);
        var camera = world.NewObject("camera").Add<Camera>(c => (c.Pitch, c.HalfHeight) = (45, Math.Max(cell.X * COLUMNS, cell.Y * rows)));
        var map = world.NewObject("ground").Add<TileMap>(m => m.BottomOrder = LevelGrid.WATER_ORDER);
        map.Configure(CELL_COLUMNS * COLUMNS, CELL_ROWS * rows, [ground], new byte[CELL_COLUMNS * COLUMNS * CELL_ROWS * rows]);
        var scenery = world.NewObject("pictures").Add<Scenery>();
        for (int i = 0; i < pictures.Length; i++) scenery.Add(pictures[i], new((i % COLUMNS + 0.5f) * cell.X, 0, (rows - i / COLUMNS - 0.7f) * cell.Y));
        Vector3 middle = new(cell.X * COLUMNS / 2, 0, cell.Y * rows / 2);
        camera.Object.Position = middle;
        world.Step(0);

        float high = cell.Y * rows / LevelGrid.STRETCH;
        using var surface = SKSurface.Create(new SKImageInfo((int)(cell.X * COLUMNS * SCALE), (int)(high * SCALE)));
        DrawList list = new();
        world.Cameras.Draw(camera, list);
        new QuadPainter().Paint(list, surface.Canvas, new(cell.X * COLUMNS / 2 * SCALE, high / 2 * SCALE), SCALE);
        using var image = surface.Snapshot();
        using var png = image.Encode(SKEncodedImageFormat.Png, 100);
        File.WriteAllBytes(file, png.ToArray());
        Console.WriteLine(string.Join(", ", pictures.Select(picture => picture.Name)));
        return true;
    }
}
