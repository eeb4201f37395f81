namespace Corvane.Engine;

/// <summary>Plants, rocks and walls that stand on the map as signs and do nothing: one object for all of a room, which other rooms see, too.</summary>
internal sealed class Growth(SceneBuilder scene, RoomFile room)
{
    // Shaken a little, so that rows don't show; units and sizes.
    private const float SHAKE_EAST = 26, SHAKE_NORTH = 22, SMALLEST = 0.9f, LARGEST = 1.1f;

    public readonly record struct Plant(Figure Figure, Placement Placement, float Size, int Order, bool Acts);

    private readonly Dictionary<string, Plant?> mKnown = [];
    private readonly bool[] mHidden = new bool[room.Columns * room.Rows];        // tiles, from the north-west
    private readonly Dictionary<(int Order, bool InLine), Scenery> mByOrder = [];

    public int Tiles => mHidden.Length;
    public SceneObject Object { get; } = new("growth") { Layer = scene.SolidLayer };

    /// <summary>False for whatever is more than a drawing: it needs an object of its own.</summary>
    public bool TryPlant(string template, int column, int row)
    {
        if (Find(template) is not { } plant) return false;
        if (room.Beyond is var (_, way) && !FitsBeside(plant, column, row, way)) return true;
        var place = room.PlaceOf(new(column, row));
        if (plant.Placement.InLine)
        {
            Scenery(plant.Order, inLine: true).Add(plant.Figure, place, plant.Size, north: WallBeside(template, column, row));
            return true;
        }
        if (plant.Placement.Feet is { } feet)
        {
            bool isInReach = !IsOvergrown(column, row, feet);
            Hide(plant, column, row);
            if (isInReach && plant.Acts) return false;
            if (isInReach && !plant.Placement.Holes) SceneBuilder.AddSolid(Object, place, feet);
        }
        Draw(plant, place, column, row);
        return true;
    }

    /// <summary>Null for whatever is more than a drawing.</summary>
    public Plant? Find(string template)
    {
        if (!mKnown.TryGetValue(template, out var known)) mKnown[template] = known = Look(template);
        return known;
    }

    private Plant? Look(string name)
    {
        if (scene.Library.FindTemplate(name)?.Root is not { } root || root.Find<FigureTree>() is not { } tree) return null;
        bool acts = root is not { ChildCount: 1, Components.Length: 1 };
        if (scene.Library.AllTemplates.PlacementOf(name) is not { } placement || acts && !placement.Wild) return null;
        return new(scene.Figures.Dress(tree.Figure), placement, root.LocalScale.X, root.FindBelow<SpriteRenderer>()?.SortingOrder ?? 0, acts);
    }

    /// <summary>Beside a room, ways go on, and nothing in the south is so tall that it hides more than the rim of the room.</summary>
    private bool FitsBeside(in Plant plant, int column, int row, Vector2 way)
    {
        const int RIM = 2;                               // tiles
        var (aside, north) = TilesBehind(plant);
        for (int c = column - aside; c <= column + aside; c++)
            if (scene.Ground.KindAt(room, c, row) is not { IsClosed: true }) return false;
        return way.Y >= 0 || north <= row + RIM;
    }

    private void Draw(in Plant plant, Vector3 place, int column, int row)
    {
        float shakeEast = plant.Placement.Under ? 0 : SHAKE_EAST;        // through a gap in a cliff one would see the void
        place += new Vector3((Chance(column, row, 1) - 0.5f) * shakeEast, 0, (Chance(column, row, 2) - 0.5f) * SHAKE_NORTH);
        Draw(plant, place, SMALLEST + (LARGEST - SMALLEST) * Chance(column, row, 3), isMirrored: Chance(column, row, 4) < 0.5f);
    }

    /// <param name="size">Compared with its usual one.</param>
    public void Draw(in Plant plant, Vector3 place, float size, bool isMirrored)
    {
        size *= plant.Size;
        Scenery(plant.Order).Add(plant.Figure, place, size, isMirrored);
        if (plant.Figure.Shadow != default) Scenery(GroundShadow.SORTING_ORDER).Add(GroundShadow.Of(plant.Figure.Shadow * size), place);
    }

    /// <summary>
    /// A wall that runs north and south counts from its northern end: whoever stands beside it is seen whole, and only who stands behind that
    /// end is hidden. Units; 0 for all else.
    /// </summary>
    private float WallBeside(string template, int column, int row)
    {
        const float IN_ORDER = 0.1f;                             // units from tile to tile: the southern one is drawn over the next
        int length = 0;
        while (IsWall(column, row - length) && GoesOn(column, row - length) && GoesOn(column - 1, row - length) && GoesOn(column + 1, row - length)) length++;
        return length * (LevelGrid.TILE_DEPTH - IN_ORDER);

        bool GoesOn(int c, int r) => !IsWall(c, r) || IsWall(c, r - 1);          // not where somebody stands behind it, or behind the next tile
        bool IsWall(int c, int r) => scene.Ground.KindAt(room, c, r) is { IsClosed: true } kind && kind.Grows == template;
    }

    // ---- hedges

    /// <summary>Closed ground on which nothing stands looks as if one could walk there.</summary>
    public void CloseGaps()
    {
        for (int row = room.Rows - 1; row >= 0; row--)
            for (int column = 0; column < room.Columns; column++)
                if (!mHidden[row * room.Columns + column] && IsClosed(column, row) && HedgeOf(column, row) is { } hedge) CloseGap(Find(hedge)!.Value, column, row);
    }

    private string? HedgeOf(int column, int row) => scene.Ground.KindAt(room, column, row)?.Hedge;

    /// <summary>Hedges keep off the way or water beside them, wide ones further, and stay low before a way.</summary>
    private void CloseGap(Plant hedge, int column, int row)
    {
        const float ASIDE = 0.7f, OVERHANG = 0.7f, BEHIND = 0.4f, LOW = 0.6f;        // tiles, and how low
        bool isBeforeWay = !IsClosed(column, row - 1);
        if (isBeforeWay) hedge = hedge with { Size = hedge.Size * LOW };
        float aside = Math.Max(ASIDE, hedge.Figure.Width / 2 * hedge.Size / LevelGrid.TILE_WIDTH - OVERHANG);
        float east = (HedgeOf(column + 1, row) is null ? 0 : aside) - (HedgeOf(column - 1, row) is null ? 0 : aside);
        Draw(hedge, room.PlaceOf(new(column + east, row + (isBeforeWay ? BEHIND : -BEHIND))), column, row);
        Hide(hedge, column, row);
    }

    private bool IsClosed(int column, int row) => scene.Ground.IsClosed(room.Left + column, room.RowInScene(row));

    /// <summary>Something stands on the tile or before it.</summary>
    public bool IsHidden(int column, int row) => column >= 0 && row >= 0 && column < room.Columns && row < room.Rows && mHidden[row * room.Columns + column];

    /// <summary>What a plant stands on and before; pictures are seen as high as they are.</summary>
    private void Hide(in Plant plant, int column, int row)
    {
        var (aside, north) = TilesBehind(plant);
        if (room.Beyond is not null) (aside, north) = (aside / 2, north / 2);    // nobody has looked there for gaps between the plants
        for (int r = Math.Max(0, row - north); r <= row; r++)
            for (int c = Math.Max(0, column - aside); c <= Math.Min(room.Columns - 1, column + aside); c++) mHidden[r * room.Columns + c] = true;
    }

    private static (int Aside, int North) TilesBehind(in Plant plant)
    {
        const float TILE_SEEN_HIGH = LevelGrid.TILE_DEPTH / LevelGrid.STRETCH;
        return ((int)(plant.Figure.Width / 2 * plant.Size / LevelGrid.TILE_WIDTH), (int)(plant.Figure.Middle * 2 * plant.Size / TILE_SEEN_HIGH));
    }

    private Scenery Scenery(int order, bool inLine = false)
    {
        if (mByOrder.TryGetValue((order, inLine), out var known)) return known;
        // Walls hide those who stand behind them, and the room north of theirs doesn't see them rise before it.
        var northernBorder = room.Corner + LevelGrid.Size(new(0, room.Rows));
        return mByOrder[(order, inLine)] = Object.Add<Scenery>(scenery =>
            (scenery.SortingOrder, scenery.IsScenery, scenery.Beyond) = (order, !inLine, room.Beyond ?? (inLine ? (northernBorder, -Vector2.UnitY) : null)));
    }

    /// <summary>Nobody gets near it: all around it the ground is closed.</summary>
    private bool IsOvergrown(int column, int row, Vector2 feet)
    {
        for (int r = (int)MathF.Floor(row - feet.Y / 2); r <= MathF.Ceiling(row + feet.Y / 2); r++)
            for (int c = (int)MathF.Floor(column - feet.X / 2); c <= MathF.Ceiling(column + feet.X / 2); c++)
                if (!IsClosed(c, r)) return false;
        return true;
    }

    /// <summary>0 to 1, and always the same for the same place.</summary>
    public static float Chance(int column, int row, int what)
    {
        uint mixed = (uint)(column * 73856093 ^ row * 19349663 ^ what * 83492791) * 2654435761;
        return (mixed >> 8) / (float)(1 << 24);
    }
}
