/// <summary>Something that the hero wears or holds: an armour, a lure, a weapon.</summary>
public abstract class AbstractItem_Equipable : AbstractItem
{
    [Content("states that the hero knows while he wears it", Kind = typeof(AbstractCharacterState))] private ClassReference[] _statesToAdd = [];
    [Content("what it changes about the hero while he wears it; 0.08 are 8 % more")] private EquipableBuffConfig[] _buffs = [];

    /// <summary>
    /// One of each by default; a subclass may allow more, as AbstractLure does with 10, which
    /// Lure_Hook sets back to 1.
    /// </summary>
    public override int MaxAmount => 1;
    /// <summary>
    /// Hands out the item's own array, not a copy, so a caller that writes to it changes the item.
    /// </summary>
    public EquipableBuffConfig[] EquipableBuffConfigs => _buffs;
    public ClassReference[] StatesToAdd => _statesToAdd;
}

[ContentData]
public sealed class EquipableBuffConfig
{
    [Content(Kind = typeof(AbstractBuff))] public ClassReference Buff { get; private set; } = null!;
    [Content("0.1 are 10 %")] public float PercentagePower { get; private set; }
}
