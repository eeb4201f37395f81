// Assets that hold one value for several objects.

public sealed class FloatVariable : Asset
{
    [Content] public float Value { get; set; }
}

public sealed class IntVariable : Asset
{
    [Content] public int Value { get; set; }
}

public sealed class ItemListVariable : Asset
{
    [Content] public List<AbstractItem> List { get; private set; } = [];
}

public sealed class SpriteListVariable : Asset;
