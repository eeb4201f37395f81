using vorel.Corvane.Characters;

/// <summary>An item that lies in the world. The parts beside it throw it, let the hero collect it, and let the hook fetch it.</summary>
public abstract class ItemBehaviour_Base : BehaviourWithLifetime
{
    private const float IDLE_PARTICLE_HEIGHT = 60;       // units

    private ParticleEmitter? mIdleParticleSystem;

    [Content("what its clip Drop calls")] public ItemBehaviourAnimation BehaviourAnimation { get; private set; } = null!;
    [Content("a drop sets it; only for one that is placed in a scene")] public AbstractItem? Item { get; private set; }

    /// <summary>False for one that was placed in a scene: that lies there again when the scene is loaded anew.</summary>
    public bool IsDropped { get; private set; }

    public PoolElement ItemPoolElement => Find<PoolElement>()!;
    public Body ItemRigidbody => Find<Body>()!;
    public NavAgent ItemNavMeshAgent => Find<NavAgent>()!;
    public ItemCollectable Collectable => Find<ItemCollectable>()!;
    public ItemDroppable Droppable => Find<ItemDroppable>()!;

    public abstract ParticleAlias CollectParticle { get; }
    protected virtual ParticleAlias? IdleParticle => null;

    protected virtual void OnAfterInitializedDrop() { }
    public virtual void ItemEffect(Character character) { }

    protected override void OnActivate() { }
    protected override void OnSleep() { }
    protected override void InternalUpdate() { }

    public void InitializeDrop(AbstractItem item, Vector3 position)
    {
        (Item, IsDropped) = (item, true);
        Object.Position = position.RemoveY();
        BehaviourAnimation.InitializeDrop(ItemPoolElement, ItemRigidbody);
        AddIdleParticle();
        OnAfterInitializedDrop();
    }

    private void AddIdleParticle()
    {
        if (mIdleParticleSystem || IdleParticle is not { } alias) return;
        mIdleParticleSystem = ParticleRetriever.Emit(alias, Object.Position + new Vector3(0, IDLE_PARTICLE_HEIGHT, 0));
        if (mIdleParticleSystem) mIdleParticleSystem.Object.SetParent(Object);
    }

    public void RemoveIdleParticle()
    {
        if (mIdleParticleSystem) mIdleParticleSystem.Find<PoolElement>()?.OnPoolElementActionFinished();
        mIdleParticleSystem = null;
    }
}

/// <summary>Each denomination has a class of its own, because pools go by class.</summary>
public abstract class ItemBehaviour_AbstractCoin : ItemBehaviour_Base
{
    [Content] public SpriteRenderer CoinSpriteRenderer { get; private set; } = null!;
    [Content("multiplied with the drawing")] public Color SpriteColor { get; private set; } = Color.White;
    [Content("what the greens of the drawing turn into")] public Color? GreenChannel { get; private set; }
    [Content("what its blues turn into")] public Color? BlueChannel { get; private set; }

    public override ParticleAlias CollectParticle => ParticleAlias.CollectGem;

    protected override Snapshot InternalAwake()
    {
        CoinSpriteRenderer.Color = SpriteColor;
        CoinSpriteRenderer.Values = new() { Green = GreenChannel, Blue = BlueChannel };
        return base.InternalAwake();
    }
}

[PoolElementDescriptor("Prefabs/Items/Coin/Item_Coin_1", 20)]
public sealed class ItemBehaviour_Coin_1 : ItemBehaviour_AbstractCoin;

[PoolElementDescriptor("Prefabs/Items/Coin/Item_Coin_2", 20)]
public sealed class ItemBehaviour_Coin_2 : ItemBehaviour_AbstractCoin;

[PoolElementDescriptor("Prefabs/Items/Coin/Item_Coin_3", 20)]
public sealed class ItemBehaviour_Coin_3 : ItemBehaviour_AbstractCoin;

[PoolElementDescriptor("Prefabs/Items/Coin/Item_Coin_4", 20)]
public sealed class ItemBehaviour_Coin_4 : ItemBehaviour_AbstractCoin;

[PoolElementDescriptor("Prefabs/Items/Coin/Item_Coin_5", 20)]
public sealed class ItemBehaviour_Coin_5 : ItemBehaviour_AbstractCoin;

[PoolElementDescriptor("Prefabs/Items/Item_SpecialCoin", 20)]
public sealed class ItemBehaviour_SpecialCoin_1 : ItemBehaviour_Base
{
    public override ParticleAlias CollectParticle => ParticleAlias.CollectItem;
}

[PoolElementDescriptor("Prefabs/Items/Item_Heart", 5)]
public sealed class ItemBehaviour_LifeHeart : ItemBehaviour_Base
{
    public override ParticleAlias CollectParticle => ParticleAlias.CollectLife;
}

/// <summary>Every other item: its icon in a bubble, whose colours tell quest items from the rest.</summary>
[PoolElementDescriptor("Prefabs/Items/Item_ItemDrop", 10)]
public sealed class ItemBehaviour_Orb : ItemBehaviour_Base
{
    private const int NUMBER_OF_COLORS = 6;

    // Which of the colours each painted part takes.
    private static readonly int[] sColorsItemNormal = [0, 1, 0, 2], sColorsItemQuest = [3, 4, 3, 5];

    [Content("three for ordinary items, then three for quest items")] private DataColor _colors = null!;
    [Content("up to four")] private SpriteRenderer[] _paintedParts = [];
    [Content("shows the item")] private SpriteRenderer _icon = null!;

    public override ParticleAlias CollectParticle => Item is Item_Quest ? ParticleAlias.CollectItemQuest : ParticleAlias.CollectItem;

    protected override void OnAfterInitializedDrop()
    {
        int[] colors = Item is Item_Quest ? sColorsItemQuest : sColorsItemNormal;
        for (int i = 0; i < _paintedParts.Length; i++) _paintedParts[i].Color = _colors.PropColors[colors[i]];
        _icon.Sprite = Item?.MenuIcon;
    }

    protected override void OnAuthored(Action<string> complain)
    {
        if (_paintedParts.Length > sColorsItemNormal.Length) complain($"an orb has at most {sColorsItemNormal.Length} painted parts");
        if (_colors is { PropColors.Count: < NUMBER_OF_COLORS }) complain($"an orb needs {NUMBER_OF_COLORS} colors");
    }
}
