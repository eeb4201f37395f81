using vorel.Corvane.Characters;
using static NewConstants.LayerNumbers;

/// <summary>The head of the hook, which decides what a throw does.</summary>
public abstract class AbstractLure : AbstractItem_Equipable
{
    private const string HANGING = "Hang";

    public override string ItemCategoryLocalizationID => "ITEMCATEGORY_LURE";
    public override int MaxAmount => 10;
    public override bool IsStoreInfinite => true;
    protected override IEnumerable<string> SpriteNames => [HANGING];

    /// <summary>As it hangs from the tip of the rod.</summary>
    public Sprite LureSprite => SpriteList[0];

    public abstract LureTypes LureType { get; }

    /// <summary>It can be thrown without any in the inventory, and a throw uses none up. Not saved.</summary>
    public bool IsInfinite { get; protected set; }

    /// <summary>What the aim line tests, triggers left out.</summary>
    public virtual int LURE_LAYER_MASK => 1 << COLLECTABLE_ITEM | 1 << SHIELD;
    /// <summary>What the aim tests where it is seen on the screen, triggers too.</summary>
    public virtual int LURE_PROJECTED_LAYER_MASK => 1 << ENEMY_COMBAT | 1 << COLLECTABLE_ITEM;

    public void SetInfiniteLure(bool isInfinite) => IsInfinite = isInfinite;
}

public sealed class Lure_Hook : AbstractLure
{
    public Lure_Hook() => IsInfinite = true;

    public override int MaxAmount => 1;
    public override LureTypes LureType => MainCharacter.Instance.Alive() is { } hero && hero.MagicSap ? LureTypes.Sap : LureTypes.Hook;
    public override int LURE_PROJECTED_LAYER_MASK => base.LURE_PROJECTED_LAYER_MASK | 1 << HATCH;
}

public sealed class Lure_Bomb : AbstractLure
{
    public override LureTypes LureType => LureTypes.Bomb;
}

public sealed class Lure_Saw : AbstractLure
{
    public override LureTypes LureType => LureTypes.Saw;
}
