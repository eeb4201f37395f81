using static PropStateMachine.eStateMachineMessage;

namespace vorel.Corvane.Props;

/// <summary>
/// The hero opens it, and its items fall out. It is saved as emptied only when he has picked up all of them: whoever leaves earlier
/// finds it closed and full again.
/// </summary>
public sealed class Chest : BaseGroundProp, IInteractable
{
    private const int FRAME_TO_DROP_ITEMS = 43;
    private const string SPAWNING_CLIP = "Spawning", NAME_ANIM_OPENING = "Opening";

    [Content("what it holds")] private ItemAmount[] _bauItems = [];
    [Content("where that falls")] private SceneObject _dropItemPosition = null!;

    private readonly PropStateKey mSpawning = new("SPAWNING"), mClosed = new("CLOSED"), mOpening = new("OPENING"), mOpened = new("OPENED");
    private readonly List<ItemBehaviour_Base> mDroppedItems = [];        // those that still lie about

    public event Action? StartOpening;
    /// <summary>Its items have fallen.</summary>
    public event Action? EventOpened;
    public event Action? OnAllChestItemsCollected;

    [Content("it isn't there until a challenge that is won lets it appear")] public bool IsReward { get; private set; }

    public bool IsOpen => StateMachine.IsIn(mOpening) || StateMachine.IsIn(mOpened);
    public IReadOnlyList<ItemAmount> ChestItems => _bauItems;
    /// <summary>Kinds of items, not units.</summary>
    public int NumberOfItemsToDrop => _bauItems.Count(entry => entry is { Item: not null, Amount: > 0 });

    public override bool ShouldStopProjectiles => true;
    protected override Interactors HitBy => Interactors.PropInteractor;
    protected override PropEffectType? PropHitEffectToPlay => PropEffectType.Stone;
    public override AudioID? GetAudioID_AttackReceiveHit => AudioID.Wood_Hit;

    private InteractableGameObject Interaction => Find<InteractableGameObject>()!;

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        bool wasEmptied = ObjectProgression && ObjectProgression.IsCompleted;
        initialState = wasEmptied ? mOpened : mSpawning;
        Interaction.RemoveInteraction();                 // only a closed chest answers
        return
        [
            State(mSpawning, SPAWNING_CLIP).OnEnter(() => PlaySound(AudioID.Puzzle_Chest_Spawned))
                .On(WaitTimeFinished, mClosed),
            State(mClosed).OnEnter(() => Interaction.RestoreInteraction()).OnExit(RemoveInteraction)
                .On(Open, mOpening),
            State(mOpening, NAME_ANIM_OPENING).OnEnter(BeginOpening).AtFrame(FRAME_TO_DROP_ITEMS, DropItems)
                .On(WaitTimeFinished, mOpened),
            State(mOpened, wasEmptied ? "Opened" : "Open"),
        ];
    }

    /// <param name="callback">When it has landed.</param>
    public void SpawnChest(Action? callback = null)
    {
        Object.Active = true;
        if (callback is not null) this.After(ClipLength(SPAWNING_CLIP), callback, GameTimeScheduler.ScheduleType.Normal);
    }

    // ---- opening

    public int GetPriority() => 1;
    public bool ObjectFocusIn() => true;
    public bool ObjectFocusOut() => true;

    public bool TryPlayerInteracted()
    {
        StateMachine.InterpretMessage(Open);
        return true;
    }

    public void RemoveInteraction() => Interaction.RemoveInteraction();

    private void BeginOpening()
    {
        StartOpening?.Invoke();
        PlaySound(AudioID.Puzzle_Chest_PreOpen);
    }

    private void DropItems()
    {
        PlaySound(AudioID.Puzzle_Chest_Opened);
        ItemCollectable.OnItemCollected += HandleItemCollected;
        DropItemManager.OnDropItem += mDroppedItems.Add;
        try { DropItemManager.Instance.TryDropItems(_bauItems, _dropItemPosition, callDropItemEvent: true); }
        finally { DropItemManager.OnDropItem -= mDroppedItems.Add; }     // or it would count the items of the next chest, too
        EventOpened?.Invoke();
    }

    private void HandleItemCollected(ItemBehaviour_Base item, int amount)
    {
        mDroppedItems.Remove(item);
        if (mDroppedItems.Count > 0) return;
        ItemCollectable.OnItemCollected -= HandleItemCollected;
        ObjectProgression.Alive()?.CompleteProgress();
        CompleteObjectProgression();
        OnAllChestItemsCollected?.Invoke();
    }

    /// <summary>The clips of the open states show the open lid.</summary>
    protected override void InternalCompleteObjectProgression()
    {
        if (!IsOpen) StateMachine.SetState(mOpened);
    }

    /// <summary>While a quest still asks for one of its items, it is full again on the next visit.</summary>
    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ItemCollectable.OnItemCollected -= HandleItemCollected;
        if (Find<ObjectProgressionConfiguration>() is { } record && record.IsCompleted && _bauItems.Any(static entry => QuestSystemManager.HasAnyActiveTaskRelatedToItem(entry.Item)))
            record.CompleteProgress(false);
    }

    // ---- content

    protected override void OnAuthored(Action<string> complain)
    {
        base.OnAuthored(complain);
        AskForClip(NAME_ANIM_OPENING, FRAME_TO_DROP_ITEMS, complain);
        AbstractItem.ComplainOfAmounts("holds", _bauItems, complain);
        if (Find<InteractableGameObject>() is null) complain("nobody can open it: it needs an InteractableGameObject beside it");
    }

    protected override void OnPlaced(Action<string> complain)
    {
        if (NumberOfItemsToDrop == 0) complain("an empty chest never counts as emptied");
        if (IsReward) Object.Active = false;
    }
}
