/// <summary>Something that the hero wears or holds: an armour, a lure, a weapon.</summary>
public abstract class AbstractItem_Equipable : AbstractItem
{
    [Content("states that the hero knows while he wears it", Kind = typeof(AbstractCharacterState))] private ClassReference[] _statesToAdd = [];
    [Content("what it changes about the hero while he wears it; 0.08 are 8 % more")] private EquipableBuffConfig[] _buffs = [];
    [Content("its drawing on the hero")] private Figure _figure = null!;

    public override int MaxAmount => 1;
    public EquipableBuffConfig[] EquipableBuffConfigs => _buffs;
    public ClassReference[] StatesToAdd => _statesToAdd;
    public Figure Figure => _figure;

    /// <summary>The pictures that its drawing must have, by the names that the hero's clips use.</summary>
    protected abstract IEnumerable<string> SpriteNames { get; }

    /// <summary>Its pictures on the hero in play.</summary>
    public IReadOnlyList<Sprite> SpriteList => field ??= [.. SpriteNames.Select(name => _figure.FindSprite(name)!)];

    /// <summary>The pictures that dress the hero's figure in menus, by their full names.</summary>
    public virtual IReadOnlyList<string> InventorySpritesNames => [];
    public IReadOnlyList<Sprite> InventorySprites => field ??= [.. InventorySpritesNames.Select(World.Current.Content.Sprite)];

    protected override void OnAuthored(Action<string> complain)
    {
        base.OnAuthored(complain);
        if (_figure is null) return;                             // named as a missing field
        foreach (string name in SpriteNames)
            if (_figure.FindSprite(name) is null) complain($"its drawing \"{_figure.Name}\" has no picture \"{name}\", which the hero's clips show: draw it");
    }
}

[ContentData]
public sealed class EquipableBuffConfig
{
    [Content(Kind = typeof(AbstractBuff))] public ClassReference Buff { get; private set; } = null!;
    [Content("0.1 are 10 %")] public float PercentagePower { get; private set; }
}
