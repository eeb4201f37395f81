/// <summary>Shown on whoever wears it.</summary>
public interface IEquippableItem
{
    Sprite EquippedSprite { get; }
}

/// <summary>Something for the hero's companion to wear.</summary>
public abstract class ItemCompanion : AbstractItem, IEquippableItem
{
    [Content("on the companion")] private Sprite _worn = null!;

    public Sprite EquippedSprite => _worn;
}
