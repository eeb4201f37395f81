namespace Corvane.Engine;

/// <summary>
/// Strews the ground cover of a room: groups of small drawings, close together at the foot of hedges, further apart along the edges of a
/// ground, few in the open. Ways, doors, whatever stands there and the fields of fights stay free. The same room always looks the same.
/// </summary>
internal sealed class CoverPlanter(SceneBuilder scene, RoomFile room, Growth growth)
{
    private readonly record struct Spot(int Column, int Row, Zone Zone, float Chance);

    private enum Zone { Hedge, Edge, Open }

    private static readonly (float Apart, float Calm)[] sZones = [(105, 0.05f), (110, 0.2f), (145, 0.25f)];      // units from group to group as seen; share of the land without any
    private const int CALM_BLOCK = 5;                    // tiles
    private const int DOOR = 2;                          // tiles of open border that stay free
    private const float AROUND_THINGS = 1.1f, BESIDE_PLANTS = 1;        // tiles that stay free beside what stands there
    private const float SMALLEST = 0.75f, LARGEST = 1.15f, CLOSE = 0.62f;        // size; distance within a group, in widths
    private const float TO_HEDGE = 0.25f;                // tiles

    private readonly bool[] mTaken = new bool[room.Columns * room.Rows], mFields = new bool[room.Columns * room.Rows];
    private readonly List<Vector2> mGroups = [];         // tiles
    private readonly List<Spot> mSpots = [];

    public void Plant()
    {
        if (room.Rows == 0) return;
        foreach (var (_, column, row, _) in room.Signs) Mark(mTaken, new(column, row), new(BESIDE_PLANTS, 0));
        foreach (var thing in room.Map["objects"]?.Members ?? []) KeepFree(thing.Value);
        for (int row = 0; row < room.Rows; row++)
            for (int column = 0; column < room.Columns; column++) AddSpot(column, row);
        mSpots.Sort((a, b) => a.Zone != b.Zone ? a.Zone.CompareTo(b.Zone) : a.Chance.CompareTo(b.Chance));
        foreach (var spot in mSpots)
            if (!HasGroupNear(spot)) PlantGroup(spot);
    }

    // ---- where

    private void KeepFree(ContentNode thing)
    {
        if (thing["at"] is not { } at || room.TileOf(at) is not { } tile || thing["template"] is not { } template) return;
        if (scene.Library.AllTemplates.PlacementOf(template.Text) is not { Under: false } placement) return;
        var size = SizeOf(thing, "size");
        if (placement.Unseen || size is not null) Mark(mFields, tile, (size ?? default) / 2);
        if (!placement.Unseen) Mark(mTaken, tile, (SizeOf(thing, "feet") ?? placement.Feet ?? default) / 2 + new Vector2(AROUND_THINGS));
    }

    private static Vector2? SizeOf(ContentNode thing, string setting) => thing[setting] is { } size && PlainValues.ReadNumbers(size, 2, 2) is { } v ? new(v[0], v[1]) : null;

    private void Mark(bool[] tiles, Vector2 middle, Vector2 reach)
    {
        for (int row = Math.Max(0, (int)MathF.Ceiling(middle.Y - reach.Y)); row <= Math.Min(room.Rows - 1, middle.Y + reach.Y); row++)
            for (int column = Math.Max(0, (int)MathF.Ceiling(middle.X - reach.X)); column <= Math.Min(room.Columns - 1, middle.X + reach.X); column++)
                tiles[row * room.Columns + column] = true;
    }

    private void AddSpot(int column, int row)
    {
        if (!IsFree(column, row) || IsDoor(column, row)) return;
        var zone = ZoneOf(column, row);
        if (Chance(column / CALM_BLOCK, row / CALM_BLOCK, 10 + (int)zone) < sZones[(int)zone].Calm) return;
        mSpots.Add(new(column, row, zone, Chance(column, row, 11)));
    }

    private TileKind? KindAt(int column, int row) => scene.Ground.KindAt(room.Left + column, room.RowInScene(row));

    private GroundCover? CoverAt(int column, int row) =>
        scene.Ground.IsClosed(room.Left + column, room.RowInScene(row)) || scene.Ground.HasDeck(room.Left + column, room.RowInScene(row)) ? null : KindAt(column, row)?.Cover;

    private bool IsDoor(int column, int row) => column < DOOR || row < DOOR || column >= room.Columns - DOOR || row >= room.Rows - DOOR;

    private bool IsFree(int column, int row) => CoverAt(column, row) is not null && !mTaken[row * room.Columns + column] && !growth.IsHidden(column, row);

    /// <summary>Also what stands before open ground: one would not see anything behind it.</summary>
    private bool IsHedge(int column, int row) => KindAt(column, row) is null or { IsClosed: true, Hedge: not null } or { IsClosed: true, Grows: not null } || growth.IsHidden(column, row);

    private Zone ZoneOf(int column, int row)
    {
        if (IsHedge(column, row - 1) || IsHedge(column - 1, row) || IsHedge(column + 1, row) || IsHedge(column, row + 1)) return Zone.Hedge;
        string? own = KindAt(column, row)?.Ground;
        bool IsOther(int c, int r) => KindAt(c, r)?.Ground != own;
        return IsOther(column, row - 1) || IsOther(column - 1, row) || IsOther(column + 1, row) || IsOther(column, row + 1) ? Zone.Edge : Zone.Open;
    }

    private bool HasGroupNear(in Spot spot)
    {
        Vector2 here = new(spot.Column, spot.Row), tile = new(LevelGrid.TILE_WIDTH, LevelGrid.TILE_DEPTH / LevelGrid.STRETCH);
        foreach (var group in mGroups)
            if (((group - here) * tile).Length() < sZones[(int)spot.Zone].Apart) return true;
        return false;
    }

    // ---- what

    private void PlantGroup(in Spot spot)
    {
        var (column, row, zone, _) = spot;
        bool isField = zone == Zone.Open && mFields[row * room.Columns + column];
        if (Choose(CoverAt(column, row)!, zone, isField, Chance(column, row, 12)) is not { } plant) return;
        mGroups.Add(new(column, row));
        Vector2 middle = new(column + (Chance(column, row, 13) - 0.5f) * 0.5f, row + (Chance(column, row, 14) - 0.5f) * 0.5f);
        if (IsHedge(column, row - 1)) middle.Y -= TO_HEDGE;
        if (IsHedge(column - 1, row)) middle.X -= TO_HEDGE;
        else if (IsHedge(column + 1, row)) middle.X += TO_HEDGE;

        float width = growth.WidthOf(plant.Plant) * plant.Size / LevelGrid.TILE_WIDTH * CLOSE;
        int count = 1 + (int)(Chance(column, row, 15) * plant.Group);
        float side = Chance(column, row, 16) < 0.5f ? -1 : 1;
        for (int i = 0; i < count; i++)
        {
            // The largest in the middle, the others in turn on both sides and a little before or behind it.
            float aside = (i + 1) / 2 * (i % 2 == 0 ? -side : side) * width * (0.85f + 0.3f * Chance(column, row, 20 + i));
            var place = middle + new Vector2(aside, i == 0 ? 0 : (Chance(column, row, 30 + i) - 0.4f) * 0.7f);
            if (i > 0 && !IsOwnGround(place, column, row)) continue;
            float size = LARGEST - (LARGEST - SMALLEST) * (i == 0 ? 0.4f * Chance(column, row, 40) : 0.4f + 0.6f * Chance(column, row, 40 + i));
            growth.Strew(plant.Plant, room.PlaceOf(place), size * plant.Size, isMirrored: Chance(column, row, 50 + i) < 0.5f);
        }
    }

    /// <param name="isField">Where one fights, all lies flat.</param>
    private CoverPlant? Choose(GroundCover cover, Zone zone, bool isField, float chance)
    {
        float Weight(CoverPlant plant) => isField && !growth.IsFlat(plant.Plant) ? 0 : zone switch { Zone.Hedge => plant.Hedge, Zone.Edge => plant.Edge, _ => plant.Open };
        float left = chance * cover.Plants.Sum(Weight);
        foreach (var plant in cover.Plants)
            if ((left -= Weight(plant)) < 0) return plant;
        return null;
    }

    private bool IsOwnGround(Vector2 place, int column, int row)
    {
        int c = (int)MathF.Round(place.X), r = (int)MathF.Round(place.Y);
        return c == column && r == row || c >= 0 && r >= 0 && c < room.Columns && r < room.Rows && IsFree(c, r);
    }

    /// <summary>By the place in the scene, so that no two rooms are alike.</summary>
    private float Chance(int column, int row, int what) => Growth.Chance(room.Left + column, room.RowInScene(row), what);
}
