using vorel.Corvane.Characters;
using vorel.Corvane.Props;
using vorel.Corvane.Weapons;
using static NewConstants.LayerNumbers;
using static PropStateMachine.eStateMachineMessage;

/// <summary>
/// The bomb of a flower, or of an enemy that throws them. A blow sends it flying and the hook pulls it. It explodes when its fuse has burnt,
/// when it flies into something, or in another blast; in water it drowns.
/// </summary>
[PoolElementDescriptor("Prefabs/Traps/BombFlower_Bomb", 6)]                  // in all regions: an enemy of the swamp throws them too
public sealed class BombFlower_Bomb : BaseGroundProp, IHookPullable, IWaitVulnerableMoment
{
    // The fuse.
    private const float EXTRA_TIME = 0.5f;               // seconds given back at each throw or pull
    private const float PERCENT_TO_START_BOMB_EXPAND = 0.92f, BOMB_MAX_EXPAND = 1.2f;
    private const float FIRST_PHASE = 6, EXTRA_FOR_EACH_BOMB = 0.5f, MOST_EXTRA = 6;             // seconds

    // A throw by a blow.
    private const float THROW_DISTANCE = 350;           // units
    private const float VELOCITY = 2800;                 // units a second
    private const float HEIGHT = 1500;                   // gravity; units a second, each second
    private const float MIN_FLIGHT_TIME = 0.7f;          // seconds
    private const float SPIN = 1 / 0.6f;                 // turns a second
    private const float PERCENT_TO_GET_FISH_IN_FLYING = 0.8f, HEIGHT_TO_GET_FISH_IN_FLYING = 27;

    // How far a throw that would end in water is moved to reach land; units.
    private const float DISTANCE_TO_TRY_SAFE_DESTINY_FORWARD = 210, DISTANCE_TO_TRY_SAFE_DESTINY_BACK = 150, DISTANCE_TO_TRY_SAFE_DESTINY_SIDE = 35;
    private const int NUMBER_OF_TRY_SAFE_DESTINY = 5;

    private static readonly SimulatedTimerShiftValue[] sTimerFast = [new(1.25f, 5), new(1.5f, 8)];

    [Content("between ticks")] private Sprite _safeSprite = null!;
    [Content("during a tick")] private Sprite _unsafeSprite = null!;
    [Content("between the last ticks")] private Sprite _preBlowSprite = null!;
    [Content("during the last ticks")] private Sprite _blowSprite = null!;
    [Content] private SpriteRenderer _bombSpriteRenderer = null!;
    [Content("spins in flight")] private Spinner _bombRotate = null!;
    [Content("rises, falls and swells")] private SceneObject _bombMovedInY = null!;
    [Content] private SceneObject _shadow = null!;

    private readonly PropStateKey mOnTheGround = new("ON_THE_GROUND"), mFlying = new("FLYING"), mBeingFished = new("BEING_FISHED"), mExploded = new("EXPLODED"),
        mDrowned = new("DROWNED"), mDestroyed = new("DESTROYED");

    private readonly AttackInfo_Trap mAttackInfo = new(AbstractAttackInfo.DazeTypes.Knockdown, Interactors.BombInteractor, Interactors.BrokenRockInteractor,
        Interactors.LeverRustInteractor, Interactors.LeverInteractor, Interactors.PropInteractor, Interactors.CutBushInteractor)
    {
        BaseDamage = 100, AttackInitialSize = 2, AttackDuration = 0.25f, TierType = typeof(Tier3),
    };

    private readonly Collider[] mWaterBelow = new Collider[1];
    private Collider mCollider = null!;
    private SimulatedTimerShift? mTimerShift;
    private ArcFlight? mFlight;
    private BombFlower_Aim? mAim;
    private Character? mWhoHitBomb;
    private Vector3 mForceDirection;
    private bool mIsHookAttachable, mHasValidPositionToDrop, mIsAboutToBlow, mFirstFly;

    /// <summary>It has exploded or drowned.</summary>
    public event Action<BombFlower_Bomb>? EventBombFinished;

    public override bool ShouldStopProjectiles => false;
    public override bool ShouldResetStatus() => true;
    protected override bool ShouldAnimatorStartEnabled => true;
    protected override PropEffectType? PropHitEffectToPlay => PropEffectType.Stone;
    public override AudioID? GetAudioID_AttackReceiveHit => mFirstFly ? AudioID.Default : AudioID.Puzzle_Bomb_Hit;       // the flower sounds for the first

    protected override void OnAuthored(Action<string> complain)
    {
        base.OnAuthored(complain);
        if (!BreaksAtOnce) complain("a bomb must be destroyable with a life of 1, or neither its fuse nor an impact would set it off");
    }

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        mCollider = Find<Collider>()!;
        initialState = mOnTheGround;
        return
        [
            State(mOnTheGround, "Bounce").OnEnter(Land).OnExit(() => mAim.Alive()?.LockAim())
                .On(ReceiveHit, mFlying)
                .On(BeginFishing, mBeingFished)
                .On(Destroyed, mExploded),
            State(mFlying, "Hit").OnEnter(TakeOff).OnUpdate(ComeDown).OnExit(EndFlight)
                .On(FlyingFinished, () => mHasValidPositionToDrop ? mOnTheGround : mDrowned)
                .On(BeginFishing, mBeingFished)
                .On(Destroyed, mExploded),
            State(mBeingFished).Looping().OnEnter(LeaveGround).OnExit(() => mCollider.IsTrigger = false)
                .On(EndFishing, () => VerifyPathIsValid(Object.Position) ? mOnTheGround : mDrowned)
                .On(Destroyed, mExploded),
            State(mExploded).OnEnter(Explode)
                .On(WaitTimeFinished, mDestroyed),
            State(mDrowned, "Drown").OnEnter(Drown)
                .On(WaitTimeFinished, mDestroyed),
            DestroyedState(mDestroyed).OnEnter(() => EventBombFinished?.Invoke(this)),
        ];
    }

    protected override void OnActivate()
    {
        mAim = BombFlower_Aim.AttachTo(Object);
        (mFirstFly, mIsAboutToBlow) = (true, false);
        _bombMovedInY.LocalScale = Vector3.One;
        _shadow.Active = true;
    }

    protected override void OnSleep()
    {
        mAim.Alive()?.Remove();
        mAim = null;
        mWhoHitBomb = null;                      // a bomb in its pool would keep his whole level
        Defuse();
        base.OnSleep();
    }

    // ---- the fuse

    /// <param name="extratedBombsAmount">Who has needed many bombs of a flower gets more time with the next, except on Hard.</param>
    public void StartBombTimer(bool fastExplosion, int extratedBombsAmount)
    {
        mTimerShift?.Cancel();
        mTimerShift = new(fastExplosion ? sTimerFast : SlowTimer(DifficultyManager.INSTANCE.GetFlowerBombProgressiveTime() ? extratedBombsAmount : 0));
        mTimerShift.TickUnsafePlayed += Tick;
        mTimerShift.TickSafePlayed += () => _bombSpriteRenderer.Sprite = mIsAboutToBlow ? _preBlowSprite : _safeSprite;
        mTimerShift.EventProgressUpdate += Swell;
        mTimerShift.SimulationFinished += SetOff;
        GeneralSimulator.Instance.StartSimulation(mTimerShift);
    }

    private static SimulatedTimerShiftValue[] SlowTimer(int earlierBombs)
    {
        float first = FIRST_PHASE + MathF.Min(EXTRA_FOR_EACH_BOMB * earlierBombs, MOST_EXTRA);
        return [new(first, (int)MathF.Ceiling(first)), new(2.5f, 5), new(2, 8), new(1.5f, 8)];
    }

    private void Tick()
    {
        PlaySound(AudioID.Puzzle_Bomb_CountTime);
        _bombSpriteRenderer.Sprite = mIsAboutToBlow ? _blowSprite : _unsafeSprite;
    }

    private void Swell(float progress)
    {
        if (progress < PERCENT_TO_START_BOMB_EXPAND) return;
        mIsAboutToBlow = true;
        _bombMovedInY.LocalScale = new(float.Lerp(1, BOMB_MAX_EXPAND, MathF.Min(1, (progress - PERCENT_TO_START_BOMB_EXPAND) / (1 - PERCENT_TO_START_BOMB_EXPAND))));
    }

    private void SetOff() => TryReceiveDamage(mCollider.Bounds.Center, DEFAULT_HIT_NORMAL, 1);

    private void Defuse()
    {
        mIsHookAttachable = false;
        mTimerShift?.Cancel();
        mTimerShift = null;
    }

    // ---- its end

    private void Explode()
    {
        Defuse();
        PlaySound(AudioID.Attack_Explosion);
        AbstractAttack.Create<Attack_BombExplosion>(new AttackDataPack_Bomb(mAttackInfo, Object.Position, default, mWhoHitBomb ? mWhoHitBomb.Object : Object,
            TRAP_ATTACK_SCENE, CustomCameraShake.Properties.BIG_EXPLOSION_SHAKE));
    }

    private void Drown()
    {
        Defuse();
        EnableCollisions = _shadow.Active = false;
        PlaySound(AudioID.Puzzle_Bomb_Drown);
        ParticleRetriever.Emit(ParticleAlias.BombDrown, Object.Position);
    }

    // ---- hits

    protected override bool InternalOnHitByAttack(Interactors interactor, AbstractAttack attack, AbstractAttackInfo info, Vector3 hitPoint)
    {
        if (interactor == Interactors.BombInteractor) TryReceiveDamage(mCollider.Bounds.Center, DEFAULT_HIT_NORMAL, info.PropDamage);
        else if (interactor == Interactors.CutPropInteractor) Strike(attack, hitPoint);
        else return false;
        return true;
    }

    private void Strike(AbstractAttack attack, Vector3 hitPoint)
    {
        mForceDirection = (Object.Position - (attack.Owner.Alive() ?? attack.Object).Position).NormalizedIgnoringY();
        mWhoHitBomb = attack.OwnerAsCharacter;
        TryReceiveHit(hitPoint, DEFAULT_HIT_NORMAL, ReceiveHit);
    }

    protected override void OnTriggerEntered(Touch touch)
    {
        if (touch.Other.Find<ColliderContainer>() is { } container) OnTargetIsVulnerable(container);
        else if (touch.OtherObject.Layer == SCENARIO_SCENE && !touch.Other.IsTrigger && StateMachine.IsIn(mFlying)) SetOff();      // walls have no container
    }

    public void OnTargetIsVulnerable(ColliderContainer container)
    {
        if (!StateMachine.IsIn(mFlying)) return;
        bool isImpact = container.Owner
            ? !container.Owner.IsInvulnerable && container.Owner != mWhoHitBomb
            : !container.Collider.IsTrigger && container.Object.Layer != HOOK_SCENE;
        if (isImpact) SetOff();
    }

    // ---- flying

    private void Land()
    {
        PlaySound(AudioID.Puzzle_Bomb_Bounce);
        mAim.Alive()?.UnlockAim();
        mIsHookAttachable = true;
    }

    private void LeaveGround()
    {
        mCollider.IsTrigger = true;
        mTimerShift?.AddToElapsed(EXTRA_TIME);
    }

    private void TakeOff(AbstractPropStateDataPack? datapack)
    {
        LeaveGround();
        mIsHookAttachable = false;
        if (datapack is StateDataPack_Prop_BombThrow thrown)
        {
            mWhoHitBomb = thrown.WhotHitBomb;
            Throw(thrown.Direction, thrown.Destiny, thrown.Height, thrown.Velocity);
        }
        else Throw(mForceDirection, Object.Position.RemoveY() + mForceDirection * THROW_DISTANCE, HEIGHT, VELOCITY);
    }

    private void Throw(Vector3 direction, Vector3 destiny, float height, float velocity)
    {
        var landing = FindLanding(destiny, direction.NormalizedIgnoringY());
        mHasValidPositionToDrop = landing is not null;
        var seenAt = _bombMovedInY.Position;
        Object.Position = Object.Position.RemoveY();
        _bombMovedInY.Position = seenAt;
        mFlight = new(Object, _bombMovedInY, landing ?? destiny, velocity, MIN_FLIGHT_TIME, height);
        mFlight.ShowMarker(1);
        mFlight.Start(() => StateMachine.InterpretMessage(FlyingFinished));
        _bombRotate.TurnsPerSecond = MainCharacter.Instance.Alive()?.Position.X > Object.Position.X ? SPIN : -SPIN;
    }

    /// <summary>Null when there is only water within reach.</summary>
    private Vector3? FindLanding(Vector3 destiny, Vector3 ahead)
    {
        if (VerifyPathIsValid(destiny)) return destiny;
        var aside = new Vector3(ahead.Z, 0, -ahead.X) * DISTANCE_TO_TRY_SAFE_DESTINY_SIDE;
        ReadOnlySpan<Vector3> corrections = [ahead * DISTANCE_TO_TRY_SAFE_DESTINY_FORWARD, -ahead * DISTANCE_TO_TRY_SAFE_DESTINY_BACK, aside, -aside];
        for (int round = 1; round <= NUMBER_OF_TRY_SAFE_DESTINY; round++)
        {
            foreach (var correction in corrections)
            {
                var candidate = destiny + correction * round / NUMBER_OF_TRY_SAFE_DESTINY;
                if (VerifyPathIsValid(candidate)) return candidate;
            }
        }
        return null;
    }

    /// <summary>Any ground carries it, also an island or a thicket that nobody can walk to. Water and bog don't, unless a deck lies over them.</summary>
    public bool VerifyPathIsValid(Vector3 destiny) => World.Physics.Overlap(Shape.Sphere(destiny with { Y = 1 }, 1), mWaterBelow, 1 << TILE_MAP) == 0;

    private void ComeDown()
    {
        if (mFlight!.Progress < PERCENT_TO_GET_FISH_IN_FLYING || _bombMovedInY.LocalPosition.Y >= HEIGHT_TO_GET_FISH_IN_FLYING) return;
        mCollider.IsTrigger = false;
        mIsHookAttachable = true;
    }

    private void EndFlight()
    {
        mFlight?.Cancel();
        mCollider.IsTrigger = false;
        mFirstFly = false;
        _bombRotate.TurnsPerSecond = 0;
        _bombMovedInY.LocalPosition = default;
    }

    // ---- the hook

    public HookInteractionStates GetCurrentHookInteractionState() => mIsHookAttachable ? HookInteractionStates.Attach : HookInteractionStates.Ignore;
    public bool IsFake() => !mIsHookAttachable;
    public Collider GetParticleCollider() => mCollider;
    public Bounds GetCameraBounds() => mCollider.Bounds.ConvertYToZ(Object.Position.Z);
    public void OnBeganPulling() => StateMachine.InterpretMessage(BeginFishing);
    public void OnEndedPulling(float stunDuration) => StateMachine.InterpretMessage(EndFishing);
}
