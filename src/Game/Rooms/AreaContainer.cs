/// <summary>What somebody walks on: decides how steps sound, and whether feet slide.</summary>
public enum GroundType { None, Grass, GroundTropical, GroundCity, GroundDarkForest, GroundDesert, GroundDungeon, Mud, GroundSwamp }

/// <summary>The ground of a level.</summary>
public abstract class BaseAreaContainer : Behaviour
{
    /// <summary>The room grid begins at its south-west corner.</summary>
    public abstract Bounds CalculateBounds();

    public abstract GroundType GetGroundType(Vector3 position);
}

/// <summary>The ground of a level that is laid out in tiles.</summary>
public sealed class Sprite2dAreaContainer : BaseAreaContainer
{
    private Dictionary<string, GroundType>? mTypes;

    public TileMap TileMap => Find<TileMap>() ?? throw new InvalidOperationException($"\"{Name}\" has no tile map beside its {nameof(Sprite2dAreaContainer)}");

    public override Bounds CalculateBounds() => TileMap.Bounds;

    public override GroundType GetGroundType(Vector3 position)
    {
        var (column, row) = TileMap.TileAt(position);
        if (TileMap.HasDeck(column, row)) return GroundType.GroundCity;      // planks are firm, whatever lies below
        int kind = TileMap.KindAt(column, row);
        return kind == TileMap.NONE ? GroundType.None : (mTypes ??= ReadTypes()).GetValueOrDefault(TileMap.KindName(kind));
    }

    private Dictionary<string, GroundType> ReadTypes()
    {
        var types = new Dictionary<string, GroundType>();
        foreach (var tile in World.Content.Assets<GroundTile>()) types.TryAdd(tile.Ground, tile.GroundType);
        return types;
    }
}

/// <summary>A sign of level maps that is ground, with what the game must know of it.</summary>
public sealed class GroundTile : TileKind
{
    [Content("what it is to walk on")] public GroundType GroundType { get; private set; }
    [Content("on the minimap; without it, the colour of its ground type, or of water")] public Color? MapColor { get; private set; }
}
