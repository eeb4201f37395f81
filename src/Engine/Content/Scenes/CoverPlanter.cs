namespace Corvane.Engine;

/// <summary>
/// Strews the ground cover of a room: groups of small drawings, many at the foot of hedges and along the edges of a ground, fewer in the
/// open. Ways, doors and whatever stands there stay free; where one fights, all lies flat. The same room always looks the same.
/// </summary>
internal sealed class CoverPlanter(SceneBuilder scene, RoomBuilder builder, Growth growth)
{
    private enum Zone { Hedge, Edge, Open }

    private readonly record struct Spot(int Column, int Row, Zone Zone, float Chance);

    // Units from group to group, as seen; share of the land that stays bare.
    private static readonly (float Apart, float Bare)[] sZones = [(90, 0.05f), (100, 0.15f), (135, 0.2f)];

    // Tiles: a piece of land that is bare or not; open border between rooms; beside things, behind what stands, beside plants; towards or away from what is beside it.
    private const int BLOCK = 5, DOOR = 2;
    private const float BESIDE_THINGS = 1.1f, BEHIND_THINGS = 1.5f, BESIDE_PLANTS = 1, LEAN = 0.25f;

    // Sizes, and the distance within a group in widths of its plants.
    private const float SMALLEST = 0.75f, LARGEST = 1.15f, CLOSE = 0.62f;

    private readonly RoomFile mRoom = builder.File;
    private readonly bool[] mTaken = new bool[growth.Tiles], mFields = new bool[growth.Tiles];      // from the north-west
    private readonly List<Vector2> mGroups = [];         // tiles

    public void Plant()
    {
        foreach (var (_, column, row, _) in mRoom.Signs) Mark(mTaken, new(column, row), new(BESIDE_PLANTS, 0));
        foreach (var thing in mRoom.Map["objects"]?.Members ?? []) KeepFree(thing.Value);
        var spots = new List<Spot>();
        for (int row = DOOR; row < mRoom.Rows - DOOR; row++)
            for (int column = DOOR; column < mRoom.Columns - DOOR; column++)
                if (IsFree(column, row) && ZoneOf(column, row) is var zone && !IsBare(column, row, zone)) spots.Add(new(column, row, zone, Chance(column, row, 11)));
        // Land fills up from its hedges, water from its middle.
        foreach (var spot in spots.OrderBy(spot => IsOpenWater(spot.Column, spot.Row) ? Zone.Open - spot.Zone : (int)spot.Zone).ThenBy(spot => spot.Chance))
            if (!HasGroupNear(spot)) PlantGroup(spot);
        new LongWater(this, builder).Lay();
    }

    // ---- where

    private void KeepFree(ContentNode thing)
    {
        if (thing["at"] is not { } at || mRoom.TileOf(at) is not { } tile || thing["template"] is not { } template) return;
        if (scene.Library.AllTemplates.PlacementOf(template.Text) is not { Under: false } placement) return;
        if (SizeOf(thing, "size") is { } field) Mark(mFields, tile, field / 2);
        if (placement.Unseen) return;
        var feet = (SizeOf(thing, "feet") ?? placement.Feet ?? default) / 2;
        float behind = placement.Flat ? 0 : BEHIND_THINGS;
        Mark(mTaken, tile - new Vector2(0, behind / 2), feet + new Vector2(BESIDE_THINGS, BESIDE_THINGS + behind / 2));
    }

    private static Vector2? SizeOf(ContentNode thing, string setting) => thing[setting] is { } size && PlainValues.ReadNumbers(size, 2, 2) is { } v ? new(v[0], v[1]) : null;

    private void Mark(bool[] tiles, Vector2 middle, Vector2 reach)
    {
        for (int row = Math.Max(0, (int)MathF.Ceiling(middle.Y - reach.Y)); row <= Math.Min(mRoom.Rows - 1, middle.Y + reach.Y); row++)
            for (int column = Math.Max(0, (int)MathF.Ceiling(middle.X - reach.X)); column <= Math.Min(mRoom.Columns - 1, middle.X + reach.X); column++)
                tiles[row * mRoom.Columns + column] = true;
    }

    private TileKind? KindAt(int column, int row) => scene.Ground.KindAt(mRoom, column, row);

    /// <summary>Water that one sees, with nothing over it.</summary>
    public bool IsOpenWater(int column, int row) => IsInRoom(column, row) && CoverAt(column, row)?.Coast is not null && !IsCovered(column, row);

    /// <summary>Neither water nor a chasm.</summary>
    public bool IsLand(int column, int row) => KindAt(column, row) is { Bank: null, Deep: null, Cover: null or { Coast: null } };

    public GroundCover? CoverAt(int column, int row) => KindAt(column, row)?.Cover;

    private bool IsInRoom(int column, int row) => column >= 0 && row >= 0 && column < mRoom.Columns && row < mRoom.Rows;

    private bool IsCovered(int column, int row) => growth.IsHidden(column, row) || scene.Ground.HasDeck(mRoom.Left + column, mRoom.RowInScene(row));

    private bool IsFree(int column, int row) => IsInRoom(column, row) && CoverAt(column, row) is not null && !mTaken[row * mRoom.Columns + column] && !IsCovered(column, row);

    /// <summary>Also what stands before open ground: nobody would see anything behind it.</summary>
    private bool IsHedge(int column, int row) =>
        growth.IsHidden(column, row) || KindAt(column, row) is null or { IsClosed: true, Hedge: not null } or { IsClosed: true, Grows: not null };

    private Zone ZoneOf(int column, int row)
    {
        string? own = KindAt(column, row)?.Ground;
        bool IsOther(int c, int r) => KindAt(c, r)?.Ground != own;
        return IsBeside(IsHedge, column, row) ? Zone.Hedge : IsBeside(IsOther, column, row) ? Zone.Edge : Zone.Open;
    }

    private static bool IsBeside(Func<int, int, bool> what, int column, int row) =>
        what(column, row - 1) || what(column - 1, row) || what(column + 1, row) || what(column, row + 1);

    private bool IsBare(int column, int row, Zone zone) => Chance(column / BLOCK, row / BLOCK, 12 + (int)zone) < sZones[(int)zone].Bare;

    private bool HasGroupNear(in Spot spot)
    {
        Vector2 here = new(spot.Column, spot.Row), tile = new(LevelGrid.TILE_WIDTH, LevelGrid.TILE_DEPTH / LevelGrid.STRETCH);
        foreach (var group in mGroups)
            if (((group - here) * tile).Length() < sZones[(int)spot.Zone].Apart * CoverAt(spot.Column, spot.Row)!.Apart) return true;
        return false;
    }

    // ---- what

    private void PlantGroup(in Spot spot)
    {
        var (column, row, zone, _) = spot;
        bool isField = zone == Zone.Open && mFields[row * mRoom.Columns + column];
        if (Choose(CoverAt(column, row)!, zone, isField, Chance(column, row, 15)) is not { } chosen) return;
        mGroups.Add(new(column, row));
        Vector2 middle = new(column + (Chance(column, row, 16) - 0.5f) / 2, row + (Chance(column, row, 17) - 0.5f) / 2);
        if (growth.Find(chosen.Plant.Name) is not { } plant)
        {
            builder.Place(chosen.Plant.Name, middle, ("scale", [chosen.Size]));
            return;
        }
        bool isOnLand = IsLand(column, row);
        middle += new Vector2(Lean(column + 1, row) - Lean(column - 1, row), Math.Min(0, Lean(column, row + 1)) - Lean(column, row - 1));

        // The largest in the middle, the others in turn on both sides of it, a little before or behind.
        int count = 1 + (int)(Chance(column, row, 18) * chosen.Group);
        float apart = plant.Figure.Width * plant.Size * chosen.Size * CLOSE / LevelGrid.TILE_WIDTH, side = Chance(column, row, 19) < 0.5f ? -1 : 1;
        for (int i = 0; i < count; i++, side = -side)
        {
            var place = middle;
            if (i > 0) place += new Vector2((i + 1) / 2 * side * apart * (0.85f + 0.3f * Chance(column, row, 20 + i)), (Chance(column, row, 30 + i) - 0.4f) * 0.7f);
            if (i > 0 && !IsAlike((int)MathF.Round(place.X), (int)MathF.Round(place.Y))) continue;
            float smaller = (i == 0 ? 0 : 0.4f) + 0.5f * Chance(column, row, 40 + i);
            growth.Draw(plant, mRoom.PlaceOf(place), chosen.Size * (LARGEST - (LARGEST - SMALLEST) * smaller), isMirrored: Chance(column, row, 50 + i) < 0.5f);
        }

        // Towards a hedge, and away from a shore or brink, over which it would hang.
        float Lean(int c, int r) => isOnLand && (!IsLand(c, r) || KindAt(c, r) is { IsClosed: true, Hedge: null, Grows: null }) ? -LEAN : IsHedge(c, r) ? LEAN : 0;
        bool IsAlike(int c, int r) => IsFree(c, r) && CoverAt(c, r) == CoverAt(column, row);
    }

    /// <param name="isField">Where one fights.</param>
    private CoverPlant? Choose(GroundCover cover, Zone zone, bool isField, float chance)
    {
        float Weight(CoverPlant plant) => isField && growth.Find(plant.Plant.Name)?.Placement is { Flat: false, Under: false } ? 0 : zone switch { Zone.Hedge => plant.Hedge, Zone.Edge => plant.Edge, _ => plant.Open };
        float left = chance * cover.Plants.Sum(Weight);
        foreach (var plant in cover.Plants)
            if ((left -= Weight(plant)) < 0) return plant;
        return null;
    }

    /// <summary>By the place in the scene, so that its rooms differ.</summary>
    public float Chance(int column, int row, int what) => Growth.Chance(mRoom.Left + column, mRoom.RowInScene(row), what);
}
