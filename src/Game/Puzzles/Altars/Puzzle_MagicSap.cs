/*
 * Runs the drop as a state machine that is fed by the hero's events. Create takes one from the
 * pool, ties it to the hero and sends Initialized, which lays it down in mIdle. HitByHook takes it
 * to mBeingFished, which alternates with mCarried until the drop is placed or bursts. The handlers
 * at the end turn events into messages, and the table in InitializePropStates decides which of
 * them count. Bursting and reaching the target both give it back to the pool, and Reset then makes
 * it ready for the next Create.
 */
using vorel.Corvane.Characters;
using vorel.Corvane.Props;
using vorel.Corvane.Weapons;
using static PropStateMachine.eStateMachineMessage;

/// <summary>
/// A drop that the hook carries from altar to altar. It bursts when the hero swings his weapon, changes his lure, or casts it against anything
/// but an altar. While it rests on an altar, the altar's drawing shows it.
/// </summary>
[PoolElementDescriptor("Prefabs/Puzzles/Puzzle_MagicSap", 3, MapRegion.DarkForest)]
public sealed class Puzzle_MagicSap : BaseGroundProp
{
    private static readonly Vector3 sOnTheHook = new(0, 0, -5), sBelowTheTip = new(0, -30, -5);

    [Content("its drawing")] private SceneObject _picture = null!;

    private readonly PropStateKey mUninitialized = new("UNINITIALIZED"), mIdle = new("IDLE"), mBeingFished = new("BEING_FISHED"), mCarried = new("CARRIED_BY_VUDOVER"),
        mExploded = new("EXPLODED"), mReached = new("REACHED");

    /// <summary>
    /// Set by Listen and cleared by StopListening, which takes the handlers off this stored hero
    /// and not off whoever is MainCharacter.Instance by then.
    /// </summary>
    private MainCharacter? mHero;                        // while it listens to him

    static Puzzle_MagicSap() => ProcessState.OnReset(() => EventSapExploded = null);

    /// <summary>
    /// Raised after ReturnToPool, so a handler gets a drop that has already been given back.
    /// </summary>
    public static event Action<Puzzle_MagicSap>? EventSapExploded;

    public override bool ShouldStopProjectiles => false;

    /// <summary>A new one that rests there. Null while a scene loads.</summary>
    public static Puzzle_MagicSap? Create(Vector3 position)
    {
        var sap = PoolManager.Instance.PopWithoutPoolElement<Puzzle_MagicSap>();
        if (!sap) return null;
        sap.Object.Position = position;
        sap.LifetimeController.InvokeOnActivate();
        sap.Listen();
        sap.StateMachine.InterpretMessage(Initialized);
        return sap;
    }

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        // Reset hangs on the pool's event and not on ReturnToPool, so that a return begun
        // elsewhere also ends the listening.
        Find<PoolElement>()!.PoolElementActionFinished += _ => Reset();
        initialState = mUninitialized;
        return
        [
            State(mUninitialized).Endless()
                .On(Initialized, mIdle),
            State(mIdle).Endless().OnEnter(() => _picture.Active = false).OnExit(() => _picture.Active = true)
                .On(HitByHook, mBeingFished),
            State(mBeingFished, "SapLoop").Looping().OnEnter(() => PlaySound(AudioID.Puzzle_MagicSap_Fish))
                .On(ReachVudOver, mCarried)
                .On(ReachMagicSapIntermediate, () => Place(mIdle))
                .On(ReachMagicSapTarget, () => Place(mReached))
                .On(ReachDangerousObject, mExploded)
                .On(OnAttack, mExploded)
                .On(OnChangeLure, mExploded),
            State(mCarried, "SapLoop").Looping()
                .On(OnUseRod, mBeingFished)
                .On(OnAttack, mExploded)
                .On(OnChangeLure, mExploded),
            State(mExploded).OnEnter(Explode),
            State(mReached).OnEnter(ReturnToPool),
        ];
    }

    /// <summary>
    /// Runs as part of the transition, so the sound belongs to being put down by the hook; the way
    /// from Create into mIdle is silent.
    /// </summary>
    private PropStateKey Place(PropStateKey next)
    {
        PlaySound(AudioID.Puzzle_MagicSap_Place);
        return next;
    }

    private void Explode()
    {
        PlaySound(AudioID.Puzzle_MagicSap_Destroyed);
        ParticleRetriever.Emit(ParticleAlias.MagicSapExplosion, Object.Position);
        ReturnToPool();
        EventSapExploded?.Invoke(this);
    }

    private void ReturnToPool() => Find<PoolElement>()!.OnPoolElementActionFinished();

    /// <summary>By whatever road it comes back to its pool, also with the end of a scene.</summary>
    private void Reset()
    {
        StopListening();
        StateMachine.SetState(mUninitialized);
    }

    protected override void OnDestroyed()
    {
        // A drop can be destroyed without going back to its pool first, and its handlers would
        // then stay on the hero.
        StopListening();
        base.OnDestroyed();
    }

    /// <summary>It follows instead of being a child: heads go back to their pool, and the hero goes with his scene.</summary>
    protected override void OnLateFrame()
    {
        // At rest it keeps the position where it was laid down. Otherwise it follows the hook, or
        // the lure on the rod when there is no hook: from a shown position of (100, 50, 0) that
        // gives (100, 50, -5) or (100, 20, -5).
        if (!mHero || StateMachine.IsIn(mIdle)) return;
        Object.Position = mHero.FishingRod.CurrentWorkingHook.Alive() is { } hook
            ? hook.Object.ShownPosition + sOnTheHook
            : mHero.Find<LureSkinReceiver>()!.LureSpriteRenderer.Object.ShownPosition + sBelowTheTip;
    }

    // ---- what the hero does

    private void Listen()
    {
        // Each handler added below needs its counterpart in StopListening, or a pooled drop would
        // go on hearing the hero.
        mHero = MainCharacter.Instance;
        if (!mHero) return;
        mHero.FishingRod.HookCreated += OnHookCreated;
        mHero.FishingRod.OnFishingFinished += OnHookFinished;
        mHero.FishingRod.Slasher.AttackBegan += OnAttackBegan;
        SwapLureButton.Instance.Alive()?.OnChangeLureEvent += OnLureChanged;
    }

    private void StopListening()
    {
        // May run twice, from Reset and then from OnDestroyed: removing a handler that isn't there
        // does nothing, and mHero is null the second time.
        SwapLureButton.Instance.Alive()?.OnChangeLureEvent -= OnLureChanged;
        if (mHero)
        {
            // Cleared only if it is this drop, since the hero may have another one by now.
            if (mHero.MagicSap == this) mHero.MagicSap = null;
            mHero.FishingRod.HookCreated -= OnHookCreated;
            mHero.FishingRod.OnFishingFinished -= OnHookFinished;
            mHero.FishingRod.Slasher.AttackBegan -= OnAttackBegan;
        }
        mHero = null;
    }

    private void OnHookCreated(AbstractLureBehaviour lure)
    {
        // Only a drop that is already carried goes out with the new cast. The cast that first
        // picks it up finds it in mIdle and so adds no OnHitByHook.
        if (!StateMachine.IsIn(mCarried)) return;
        StateMachine.InterpretMessage(OnUseRod);
        if (lure is LureBehaviour_Hook) lure.OnHookGoingEvent += OnHitByHook;
    }

    private void OnHitByHook(Collider collider, Action pullHookBack)
    {
        // A late call does nothing once StopListening has cleared mHero. An altar, looked for from
        // the collider upwards, doesn't burst the drop.
        if (mHero && mHero.MagicSap == this && collider.FindAbove<AbstractSapAltar>() is null) StateMachine.InterpretMessage(ReachDangerousObject);
    }

    /// <summary>
    /// Sent at the end of a cast, whatever came of it. Only mBeingFished answers to it, so a drop
    /// just placed on an altar stays there.
    /// </summary>
    private void OnHookFinished(FishingRod fishingRod, bool canceled, bool gotSomething, IHookPullable? pulledObject) => StateMachine.InterpretMessage(ReachVudOver);
    private void OnAttackBegan(FishingRodSlasher slasher, Type currentAttack, float attackDirectionInRadians) => StateMachine.InterpretMessage(OnAttack);
    private void OnLureChanged() => StateMachine.InterpretMessage(OnChangeLure);
}
