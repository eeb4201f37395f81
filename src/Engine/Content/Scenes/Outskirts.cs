namespace Corvane.Engine;

/// <summary>
/// The land beside rooms with a fight that is seen from <see cref="Placement.Far"/> away, wherever no other room lies. The ground goes on there
/// as on the rim of the room, and the same grows on it, a little further along, so that nobody sees it repeat itself.
/// </summary>
internal static class Outskirts
{
    private const int ASIDE = 7, NORTH_AND_SOUTH = 6;    // tiles that are seen beside a room at most
    private const int RIM = 4, ALONG = 13;               // tiles

    public static IEnumerable<RoomFile> Of(SceneBuilder scene) => Lands(scene.File, scene.Library).Select(land => Beside(land.Room, land.Tiles, scene.Ground));

    /// <summary>As much of each free cell of the room grid as is seen from a room beside it. It may lie beside the map.</summary>
    public static IEnumerable<(RoomFile Room, (int West, int South, int East, int North) Tiles)> Lands(SceneFile scene, ContentLibrary library)
    {
        foreach (var room in scene.Rooms.Where(room => IsSeenFromAfar(library, room)))
            for (int row = room.Row - 1; row <= room.Row + room.CellsHigh; row++)
                for (int column = room.Column - 1; column <= room.Column + room.CellsWide; column++)
                    if (!scene.Rooms.Any(other => other.Covers(column, row)))
                        yield return (room, (Math.Max(column * LevelGrid.COLUMNS, room.Left - ASIDE), Math.Max(row * LevelGrid.ROWS, room.Bottom - NORTH_AND_SOUTH),
                            Math.Min((column + 1) * LevelGrid.COLUMNS, room.Left + room.Columns + ASIDE), Math.Min((row + 1) * LevelGrid.ROWS, room.Bottom + room.Rows + NORTH_AND_SOUTH)));
    }

    private static bool IsSeenFromAfar(ContentLibrary library, RoomFile room) =>
        room.Map["objects"]?.Members.Any(thing => thing.Value["template"] is { } template && library.AllTemplates.PlacementOf(template.Text) is { Far: true }) ?? false;

    private static RoomFile Beside(RoomFile room, (int West, int South, int East, int North) tiles, GroundPlan ground)
    {
        var (west, south, east, north) = tiles;
        var way = south < room.Bottom ? -Vector2.UnitY : south >= room.Bottom + room.Rows ? Vector2.UnitY : west < room.Left ? -Vector2.UnitX : Vector2.UnitX;
        var border = room.Corner + LevelGrid.Size(new(way.X > 0 ? room.Columns : 0, way.Y > 0 ? room.Rows : 0));
        var land = new RoomFile(room, (west, south, east - west, north - south), (border, way));

        var rim = room.Signs.ToLookup(sign => (sign.Column, sign.Row));
        for (int row = 0; row < land.Rows; row++)
            for (int column = 0; column < land.Columns; column++)
            {
                var from = OnRim(room, land.Left + column - room.Left, room.Bottom + room.Rows - 1 - land.RowInScene(row), isAside: way.Y == 0);
                if (ground.KindAt(land, column, row) is not { IsClosed: true } kind || ground.KindAt(room, from.Column, from.Row) != kind) continue;
                foreach (var sign in rim[from]) land.Signs.Add(sign with { Column = column, Row = row });
            }
        return land;
    }

    /// <param name="column">Of a tile beside the room, counted as in the room.</param>
    private static (int Column, int Row) OnRim(RoomFile room, int column, int row, bool isAside)
    {
        if (isAside) return (column < 0 ? (-1 - column) % RIM : room.Columns - 1 - (column - room.Columns) % RIM, (row + ALONG) % room.Rows);
        return ((column + ALONG + room.Columns) % room.Columns, row < 0 ? (-1 - row) % RIM : room.Rows - 1 - (row - room.Rows) % RIM);
    }
}
