namespace Corvane.Engine;

/// <summary>Plants and rocks that stand on the map as signs and do nothing: one object for all of a room.</summary>
internal sealed class Growth(SceneBuilder scene, RoomFile room)
{
    // Shaken a little, so that rows don't show; units and sizes.
    private const float SHAKE_EAST = 26, SHAKE_NORTH = 22, SMALLEST = 0.9f, LARGEST = 1.1f;

    private readonly Dictionary<string, (Figure? Figure, Placement? Placement)> mKnown = [];
    private readonly Dictionary<int, Scenery> mByOrder = [];

    public SceneObject Object { get; } = new("growth") { Layer = scene.SolidLayer };

    /// <summary>False for whatever is more than a drawing: it needs an object of its own.</summary>
    public bool TryPlant(string template, int column, int row)
    {
        if (!mKnown.TryGetValue(template, out var kind)) mKnown[template] = kind = Look(template);
        if (kind is not { Figure: { } figure, Placement: { } placement }) return false;

        var place = room.PlaceOf(new(column, row));
        if (placement.Feet is { } feet && !placement.Holes && !IsOvergrown(column, row, feet)) SceneBuilder.AddSolid(Object, place, feet);
        place += new Vector3((Chance(column, row, 1) - 0.5f) * SHAKE_EAST, 0, (Chance(column, row, 2) - 0.5f) * SHAKE_NORTH);
        float size = SMALLEST + (LARGEST - SMALLEST) * Chance(column, row, 3);
        Scenery(FigureMaker.OrderOf(placement)).Add(figure, place, size, isMirrored: Chance(column, row, 4) < 0.5f);
        if (figure.Shadow != default) Scenery(GroundShadow.SORTING_ORDER).Add(GroundShadow.Of(figure.Shadow * size), place);
        return true;
    }

    private (Figure?, Placement?) Look(string name)
    {
        if (scene.Library.FindTemplate(name)?.Root is not { ChildCount: 1, Components: [FigureTree tree] }) return default;
        return (scene.Figures.Dress(tree.Figure), scene.Library.AllTemplates.PlacementOf(name));
    }

    private Scenery Scenery(int order)
    {
        if (!mByOrder.TryGetValue(order, out var known)) mByOrder[order] = known = Object.Add<Scenery>(scenery => scenery.SortingOrder = order);
        return known;
    }

    /// <summary>Nobody gets near it: all around it the ground is closed.</summary>
    private bool IsOvergrown(int column, int row, Vector2 feet)
    {
        for (int r = (int)MathF.Floor(row - feet.Y / 2); r <= MathF.Ceiling(row + feet.Y / 2); r++)
            for (int c = (int)MathF.Floor(column - feet.X / 2); c <= MathF.Ceiling(column + feet.X / 2); c++)
                if (!scene.Ground.IsClosed(room.Left + c, room.Bottom + room.Rows - 1 - r)) return false;
        return true;
    }

    /// <summary>0 to 1, and always the same for the same place.</summary>
    private static float Chance(int column, int row, int what)
    {
        uint mixed = (uint)(column * 73856093 ^ row * 19349663 ^ what * 83492791) * 2654435761;
        return (mixed >> 8) / (float)(1 << 24);
    }
}
