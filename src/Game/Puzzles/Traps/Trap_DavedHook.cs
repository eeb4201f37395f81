using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using vorel.Corvane.VelocityProviders;
using vorel.Corvane.Weapons;
using static PropStateMachine.eStateMachineMessage;
using PropMessage = PropStateMachine.eStateMachineMessage;

/// <summary>A hook on a chain that catches the hero and drags him to its launcher. It reports all that happens to the rival, who decides when it returns.</summary>
[PoolElementDescriptor("Prefabs/Traps/Trap_DavedHook", 5)]
public sealed class Trap_DavedHook : TrapImmobilization
{
    private const float GOING_HOOK_VELOCITY = 1000, RETURN_EMPTY_HOOK_VELOCITY = 2000, RETURN_CAPTURED_HOOK_VELOCITY = 1000;     // units a second
    private const float MAX_HOOK_DISTANCE_TO_TRAVEL = 700;                       // units

    [Content("its picture, which points right and is turned about Z")] private SceneObject _hookGameObject = null!;
    [Content] private SceneObject _shadowGameObject = null!;
    [Content] private DavedHookChain _chainEffect = null!;

    private readonly PropStateKey mUninitialized = new("UNINITIALIZED"), mIdle = new("IDLE"), mPullingEmpty = new("IDLE_PULLING_EMPTY"),
        mPullingCaptured = new("IDLE_PULLING_CAPTURED"), mCaptured = new("CAPTURED"), mHitObstacle = new("HIT_OBSTACLE"), mDestroyed = new("DESTROYED");

    private Trap_DavedHookSpawner mTrapHookSpawner = null!;
    private Character? mOwner;
    private Vector3 mGoingHookNormalizedDirection, mCurrentHookNormalizedDirection;
    private float mCurrentHookVelocity, mDistanceLeft;
    private Action? mOnDestinyReached;                   // null while it stands still

    public bool HasCaptured { get; private set; }

    protected override eStateMachineMessage ImmobilizationCharacterMessage() => eStateMachineMessage.ApplyImmobilizationDavedChain;
    protected override void OnImmobilizationRelease() => StateMachine.InterpretMessage(Destroyed);

    public override FixedFollowerVelocityProvider FixedFollowerVelocityProviderToCharImmobilized =>
        new(RETURN_CAPTURED_HOOK_VELOCITY, CharImmobilized!.Position, mTrapHookSpawner.Object.Position);

    /// <summary>Shoots it, from where it was spawned.</summary>
    public void Initialize(Trap_DavedHookSpawner hookSpawner, Character owner, Vector3 direction)
    {
        (mTrapHookSpawner, mOwner, mGoingHookNormalizedDirection) = (hookSpawner, owner, direction.NormalizedIgnoringY());
        _chainEffect.StartLineEffect(hookSpawner.ExitChainTransform, Object);
        _hookGameObject.Active = _shadowGameObject.Active = true;
        _hookGameObject.LocalEulerAngles = new(0, 0, AttackDirections.Degrees(direction));
        PropLife = 1;
        StateMachine.InterpretMessage(Initialized);
    }

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = mUninitialized;
        return
        [
            State(mUninitialized).OnEnter(() => mOwner = null)
                .On(Initialized, mIdle)
                .On(Destroyed, mDestroyed),
            Flying(mIdle).OnEnter(FlyOut).OnExit(_chainEffect.RevertDirection)
                .On(PropMessage.ImmobilizationApplied, () => ReportAndGo(eStateMachineMessage.FishingAttackReturningCaptured, mCaptured))
                .On(HookPullEmpty, mPullingEmpty)
                .On(HookPullCaptured, mPullingCaptured),
            Flying(mPullingEmpty).OnEnter(() => ReturnHook(hasCaptured: false, ReportReturned))
                .On(HookPullCaptured, mPullingCaptured),
            Flying(mPullingCaptured).OnEnter(() => ReturnHook(hasCaptured: true, ReportReturned)),
            State(mCaptured).OnEnter(Capture).OnUpdate(FollowHeld)
                .On(ImmobilizationCharDestinyReached, Deliver)
                .On(Destroyed, mDestroyed),
            State(mHitObstacle).OnEnter(Shatter)
                .On(WaitTimeFinished, mDestroyed)
                .On(Destroyed, mDestroyed),
            DestroyedState(mDestroyed).OnEnter(ReportDestroyed),
        ];
    }

    private PropState Flying(PropStateKey key) => State(key).OnExit(StopHookMoving)
        .On(PropMessage.ImmobilizationApplied, mCaptured)
        .On(ReachDangerousObject, mHitObstacle)
        .On(Destroyed, mDestroyed);

    private void Report(eStateMachineMessage message) => mOwner.Alive()?.StateMachine.InterpretMessage(message);
    private void ReportReturned() => Report(eStateMachineMessage.FishingAttackReturnedEmpty);

    private void ReportDestroyed()
    {
        PropLife = 0;                                            // first: the rival fishes on for as long as one of his hooks has life
        Report(eStateMachineMessage.FishingAttackDestroyed);
    }

    private PropStateKey ReportAndGo(eStateMachineMessage message, PropStateKey next)
    {
        Report(message);
        return next;
    }

    // ---- catching

    protected override void InternalOnTriggerEnter(Collider collider)
    {
        if (collider.Find<ColliderContainer>() is { Owner: not MainCharacter } container && container.AttackReceiver.Alive() is { ShouldStopProjectiles: true })
            StateMachine.InterpretMessage(ReachDangerousObject);
    }

    private void Capture()
    {
        HasCaptured = true;
        PlaySound(AudioID.Puzzle_Bubble_CaughtPlayer);
        Vanish();
        Report(eStateMachineMessage.FishingAttackCaptured);
    }

    private void FollowHeld()
    {
        if (CharImmobilized) Object.Position = CharImmobilized.Position with { Y = Object.Position.Y };
    }

    /// <summary>The chains around him stay when the hook goes.</summary>
    private PropStateKey Deliver()
    {
        ForgetHold();
        return ReportAndGo(eStateMachineMessage.FishingAttackReturnedWithPlayer, mDestroyed);
    }

    private void Shatter()
    {
        ParticleRetriever.Emit(ParticleAlias.DavedHookBreak, _hookGameObject.Position);
        Vanish();
    }

    private void Vanish() => EnableCollisions = _hookGameObject.Active = _shadowGameObject.Active = false;

    // ---- flying

    private void FlyOut()
    {
        HasCaptured = false;
        MoveHookToDestiny(mGoingHookNormalizedDirection, GOING_HOOK_VELOCITY, MAX_HOOK_DISTANCE_TO_TRAVEL, () => Report(eStateMachineMessage.FishingAttackReturningEmpty));
    }

    /// <param name="hasCaptured">Another hook of the same shot has.</param>
    public void ReturnHook(bool hasCaptured, Action handleDestinyReached) =>
        MoveHookToDestiny(-mGoingHookNormalizedDirection, hasCaptured ? RETURN_CAPTURED_HOOK_VELOCITY : RETURN_EMPTY_HOOK_VELOCITY,
            Vector3.Distance(Object.Position, mTrapHookSpawner.ExitChainTransform.Position), () =>
            {
                StateMachine.InterpretMessage(Destroyed);
                handleDestinyReached();
            });

    public void MoveHookToDestiny(Vector3 normalizedDirection, float velocity, float distance, Action handleDestinyReached) =>
        (mCurrentHookNormalizedDirection, mCurrentHookVelocity, mDistanceLeft, mOnDestinyReached) = (normalizedDirection, velocity, distance, handleDestinyReached);

    public void StopHookMoving() => mOnDestinyReached = null;

    protected override void InternalUpdate()
    {
        Fly();
        base.InternalUpdate();
    }

    private void Fly()
    {
        if (mOnDestinyReached is not { } onReached) return;
        float step = MathF.Min(mDistanceLeft, mCurrentHookVelocity * Clock.Delta);
        Object.Position += mCurrentHookNormalizedDirection * step;
        mDistanceLeft -= step;
        if (mDistanceLeft > 0) return;
        StopHookMoving();
        onReached();
    }
}

/// <summary>The launcher of those hooks. It only shows what the rival tells it.</summary>
[PoolElementDescriptor("Prefabs/Traps/Trap_DavedHookSpawner", 2)]
public sealed class Trap_DavedHookSpawner : Trap
{
    private readonly PropStateKey mSummon = new("SUMMON"), mAim = new("AIM"), mRelease = new("RELEASE"), mIdle = new("IDLE"), mPull = new("PULL"), mDestroyed = new("DESTROYED");

    [Content("where hooks appear and chains begin")] public SceneObject ExitChainTransform { get; private set; } = null!;

    public override bool ShouldResetStatus() => true;

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = mSummon;
        return
        [
            State(mSummon, "Summon").On(WaitTimeFinished, mAim).On(HookAim, mAim).On(Destroyed, mDestroyed),
            State(mAim, "Aim").Looping().On(HookShot, mRelease).On(Destroyed, mDestroyed),
            State(mRelease, "Shot").On(WaitTimeFinished, mIdle).On(HookPullEmpty, mPull).On(HookPullCaptured, mPull).On(Destroyed, mDestroyed),
            State(mIdle, "Aim").Looping().On(HookPullEmpty, mPull).On(HookPullCaptured, mPull).On(Destroyed, mDestroyed),
            State(mPull, "Pull").Looping().On(Destroyed, mDestroyed),
            DestroyedState(mDestroyed),
        ];
    }
}

/// <summary>The rival hangs it on the hero's own hook. It rides back with it, and bursts when the cast ends.</summary>
[PoolElementDescriptor("Prefabs/Traps/Trap_DavedPoisonBomb", 2)]
public sealed class Trap_DavedPoisonBomb : Trap
{
    private const float HOOK_SLOWDOWN = 1.2f;
    private const float FALL_SPEED = 80, FALL_TIME = 0.4f;                       // units a second; seconds

    private static readonly Vector3 sOnTheHook = new(0, 0, 5);

    private readonly PropStateKey mIdle = new("IDLE"), mBeingFished = new("BEING_FISHED"), mDestroyed = new("DESTROYED");

    private IPoisonOwner mDaved = null!;
    private AttackInfo_Enemy mAttackInfo = null!;
    private FishingRod? mRod;

    public override bool ShouldResetStatus() => true;

    public void Initialize(IPoisonOwner daved, AttackInfo_Enemy attackInfo)
    {
        (mDaved, mAttackInfo) = (daved, attackInfo);
        StateMachine.InterpretMessage(HitByHook);
    }

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = mIdle;
        return
        [
            State(mIdle).Endless().On(HitByHook, mBeingFished),
            State(mBeingFished).Endless().OnEnter(Ride).OnExit(StopListening).On(Destroyed, mDestroyed),
            DestroyedState(mDestroyed).OnEnter(Burst),
        ];
    }

    private void Ride()
    {
        PlaySound(AudioID.Puzzle_MagicSap_Fish);
        var hero = MainCharacter.Instance!;
        if (hero.FishingRod.CurrentWorkingHook.Alive() is not { } hook)
        {
            StateMachine.InterpretMessage(Destroyed);
            return;
        }
        mRod = hero.FishingRod;
        mRod.OnFishingFinished += HandleOnFishingFinished;
        Object.SetParent(hook.Object);
        Object.LocalPosition = sOnTheHook;
        hook.RefreshMoveToProvider(catchedSomething: true, ((IFishingRodOwnerConfiguration)hero.CharacterConfiguration).HookConfiguration.HookVelocity / HOOK_SLOWDOWN);
    }

    private void StopListening()
    {
        if (mRod) mRod.OnFishingFinished -= HandleOnFishingFinished;
        mRod = null;
    }

    private void HandleOnFishingFinished(FishingRod fishingRod, bool canceled, bool gotSomething, IHookPullable? pulledObject) => StateMachine.InterpretMessage(Destroyed);

    private void Burst()
    {
        var position = Object.Position;
        AbstractAttack.Create<Attack_DavedPoisonBomb>(new AttackDatapack_SimulatedMovementDaved(mAttackInfo, position, default, mDaved.Alive()?.Object,
            NewConstants.LayerNumbers.ENEMY_ATTACK, new(position.X, 0, position.Z - position.Y), mDaved.DamageRadius, mDaved.MaxDamageRadius, FALL_SPEED, FALL_TIME));
    }
}

/// <summary>The rival, as his poison bombs know him.</summary>
public interface IPoisonOwner : IEngineObject
{
    SceneObject Object { get; }
    /// <summary>Share of the largest radius over the life of a cloud.</summary>
    Curve DamageRadius { get; }
    /// <summary>Units.</summary>
    float MaxDamageRadius { get; }
}
