using vorel.Corvane.Characters;
using vorel.Corvane.Weapons;

/// <summary>A part of an item that lies in the world; it stands beside the <see cref="ItemBehaviour_Base"/>.</summary>
public abstract class AbstractItemProperties : Behaviour
{
    public ItemBehaviour_Base ItemBehaviour => Find<ItemBehaviour_Base>()!;
}

/// <summary>Gives the item to the hero who touches it.</summary>
public sealed class ItemCollectable : AbstractItemProperties
{
    private static readonly Vector3 sParticleOffset = new(0, 80, -15);       // units from the hero's feet

    static ItemCollectable() => ProcessState.OnReset(() => OnItemCollected = null);

    /// <summary>With the amount. A dropped object is back in its pool by then.</summary>
    public static event Action<ItemBehaviour_Base, int>? OnItemCollected;

    protected override void OnTriggerEntered(Touch touch)
    {
        if (touch.Other.Hero() is { } hero) Collect(hero);
    }

    public void Collect(Character character)
    {
        if (ItemBehaviour.Item is not { } item || character.IsDying && item is Item_LifeRestore) return;     // or he would begin again with that one heart
        AudioManager.Play(AudioID.Interface_Loot_Collect);
        ItemBehaviour.RemoveIdleParticle();
        ItemBehaviour.ItemEffect(character);
        PlayCollectableParticle(character, ItemBehaviour.CollectParticle);
        if (ItemBehaviour.IsDropped)
        {
            ItemBehaviour.ItemNavMeshAgent.Enabled = false;
            ItemBehaviour.ItemPoolElement.OnPoolElementActionFinished();
        }
        else Object.Active = false;                      // or he could take it again and again
        if (item is not (Item_Coin or Item_LifeRestore or Item_SpecialCoin)) Announce(item);
        InventoryManager.ReceiveItem(item, 1);
        OnItemCollected?.Invoke(ItemBehaviour, 1);
    }

    /// <summary>The particles go with him.</summary>
    public static void PlayCollectableParticle(Character character, ParticleAlias particle)
    {
        if (ParticleRetriever.Emit(particle, character.Position + sParticleOffset) is { } sparks) sparks.Object.SetParent(character.Object);
    }

    /// <summary>A known item gets a card, a new one the window. Upgrades never count as known.</summary>
    private static void Announce(AbstractItem item)
    {
        if (GameStateManager.ActiveGameState is not { } game) return;
        if (game.LootedItems.Contains(item)) ControllerHUD.Instance.ItemPopup.AddToPopupQueue(new(item, 1));
        else if (MainCharacter.Instance.Alive() is { IsTransitioningBetweenScenes: false })
        {
            QuestSystemManager.HasAnyActiveTaskRelatedToItem(item, out var progress);
            QuestSystemManager.EnqueueItem(new(item, 1), progress);
            QuestSystemManager.RunQuestUpdatedSequence();
            if (item is not (AbstractItemUpgradePiece or AbstractItem_Upgrade)) game.AddSeenItem(item);
        }
    }
}

/// <summary>Throws a fresh drop out, and pulls it to the hero when it has landed, from any distance.</summary>
public sealed class ItemDroppable : AbstractItemProperties
{
    private const float FLY_FORCE = 350, MAGNET_BASE_SPEED = 300, MAGNET_MAX_SPEED = 525;    // units a second
    private const float MAGNET_ACCELERATION = 1.1f, HIGHEST_SPEED_MODIFIER = 1.35f;          // factors
    private const float MAGNET_STEP = 0.1f, MAGNET_SMOOTH_TIME = 0.03f;                      // seconds
    private const string DROP_CLIP = "Drop", MAGNET_CLIP = "Magnet";

    private Animator mAnimator = null!;
    private Renderer[] mPictures = [];                   // without its shadow
    private SchedulePayload? mSchedule;
    private Vector3 mSmoothing;
    private float mMagnetSpeed, mSpeedModifier;

    static ItemDroppable() => ProcessState.OnReset(() => EvtDroppedItem = null);

    public static event Action<ItemDroppable>? EvtDroppedItem;

    public bool IsMagnetting { get; private set; }

    protected override void OnCreated()
    {
        mAnimator = FindBelow<Animator>()!;
        var renderers = new List<Renderer>();
        Object.FindAllBelow(renderers, inactiveToo: true);
        mPictures = [.. renderers.Where(one => one.SortingOrder == 0)];
        ItemBehaviour.ItemPoolElement.PoolElementActionFinished += _ => StopMagnet();
    }

    public void BeginDropped()
    {
        var (sin, cos) = MathF.SinCos(RandomSource.Range(0, MathF.Tau));
        ItemBehaviour.ItemNavMeshAgent.Enabled = true;
        ItemBehaviour.ItemRigidbody.IsKinematic = false;
        ItemBehaviour.ItemRigidbody.Velocity = new Vector3(cos, 0, sin) * (MathF.Sqrt(RandomSource.Value) * FLY_FORCE);
        mAnimator.Speed = mSpeedModifier = RandomSource.Range(1, HIGHEST_SPEED_MODIFIER);
        mAnimator.Play(DROP_CLIP);
        ItemBehaviour.BehaviourAnimation.EvtAnimationEnded += BeginMagnet;           // forgotten when it goes back to its pool
        EvtDroppedItem?.Invoke(this);
        IsMagnetting = false;
        Draw(SortingOrderEnum._09_Default);
    }

    private void Draw(SortingOrderEnum band)
    {
        foreach (var picture in mPictures) picture.SortingOrder = (int)band;
    }

    /// <summary>The throw ends at the edge of the walkable ground; the magnet flies over everything.</summary>
    protected override void OnFixedStep()
    {
        var (agent, body) = (ItemBehaviour.ItemNavMeshAgent, ItemBehaviour.ItemRigidbody);
        if (agent.Enabled && body.Velocity != default && agent.StatusTo(Object.Position + body.Velocity * Clock.FIXED_DELTA) == PathStatus.Invalid) body.Velocity = default;
    }

    private void BeginMagnet()
    {
        StopMagnet();
        mAnimator.Play(MAGNET_CLIP);
        Draw(SortingOrderEnum._10_Above);                // walls on its way would cut it in half
        ItemBehaviour.ItemNavMeshAgent.Enabled = false;
        (mMagnetSpeed, mSmoothing, IsMagnetting) = (MAGNET_BASE_SPEED, default, true);
        mSchedule = this.Every(MAGNET_STEP, Magnet);
    }

    private void Magnet()
    {
        if (MainCharacter.Instance.Alive() is not { } hero) return;
        var body = ItemBehaviour.ItemRigidbody;
        var wanted = (hero.Position - Object.Position).NormalizedIgnoringY() * mMagnetSpeed;
        body.Velocity = body.Velocity.SmoothDamp(wanted, ref mSmoothing, MAGNET_SMOOTH_TIME, Clock.Delta);
        mMagnetSpeed = MathF.Min(mMagnetSpeed * MAGNET_ACCELERATION, mSpeedModifier * MAGNET_MAX_SPEED);
    }

    private void StopMagnet()
    {
        mSchedule?.Stop();
        (mSchedule, IsMagnetting) = (null, false);
    }

    protected override void OnAuthored(Action<string> complain)
    {
        if (FindBelow<Animator>() is not { } animator || !animator.HasClip(MAGNET_CLIP)
            || animator.FindClip(DROP_CLIP)?.Events.Any(e => e.Method == nameof(ItemBehaviourAnimation.CallAnimationEnded)) != true)
            complain($"it would never reach the hero: it needs the clips {MAGNET_CLIP} and {DROP_CLIP}, the latter with the event {nameof(ItemBehaviourAnimation.CallAnimationEnded)}");
    }
}

/// <summary>Lets the hook catch the item; whoever cast it gets the item when the pull ends.</summary>
public sealed class ItemPullable : AbstractItemProperties, IHookPullable
{
    public event Action<ItemPullable>? ItemPulled;

    public Character? WhoPull { get; private set; }

    public HookInteractionStates GetCurrentHookInteractionState() => HookInteractionStates.Attach;
    public Collider GetParticleCollider() => FindBelow<Collider>()!;
    public Bounds GetCameraBounds() => GetParticleCollider().Bounds.ConvertYToZ(Object.Position.Z);

    public void SetHookPullableParent(SceneObject? parent)
    {
        Object.SetParent(parent);
        if (parent.Alive()?.FindAbove<AbstractLureBehaviour>() is { } lure) WhoPull = lure.Owner;
    }

    public void OnBeganPulling()
    {
        GetParticleCollider().Enabled = false;
        ItemBehaviour.ItemRigidbody.IsKinematic = true;  // or the magnet would tear it off the hook
        ItemPulled?.Invoke(this);
    }

    public void OnEndedPulling(float stunDuration)
    {
        GetParticleCollider().Enabled = true;
        ItemBehaviour.ItemRigidbody.IsKinematic = false;
        if (WhoPull) Find<ItemCollectable>()?.Collect(WhoPull);
    }
}
