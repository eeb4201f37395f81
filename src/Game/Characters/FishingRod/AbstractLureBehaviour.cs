using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using vorel.Corvane.VelocityProviders;

namespace vorel.Corvane.Weapons;

public delegate void HookHandler(AbstractLureBehaviour hook);
public delegate void HookFinishedTravellingHandler(AbstractLureBehaviour hook, bool canceled, bool gotSomething);
public delegate void HookCollideHandler(Collider collider, Action PullHookBack);
public delegate HookReturnType HookReturningHandler(AbstractLureBehaviour hook, HookReturnType returnType);

/// <summary>Speed at each part of the way, times the hook's velocity.</summary>
public readonly record struct HookCurves(Curve Casting, Curve ReturningEmpty, Curve ReturningWithSomething, Curve HatchPull);

/// <summary>
/// A hook head: it flies out, reports to the rod what it met, waits for the rod's swing, and comes back with its catch. It finds what it
/// meets by <see cref="HookSweep"/>; its own colliders are there for attacks and traps to notice it. Its events are those of one cast:
/// all listeners are forgotten when it is thrown again.
/// </summary>
public abstract class AbstractLureBehaviour : PausableBehaviour, IAttackReceiver
{
    private const float SQUARED_CANCEL_DISTANCE = 75 * 75;       // units; the line is reeled in before the hero lands
    private const float SNAP_DISTANCE = 5;                       // units
    private const float REFRESH_DELAY = 0.15f;                   // seconds

    [Content("lies on the ground where the head is seen")] private BoxCollider _mainCollider = null!;
    [Content("where the head is")] private BoxCollider _sceneCollider = null!;
    [Content("carries the turn")] private SceneObject _rotatableEmpty = null!;
    [Content("points right; the line is tied to its pivot")] private SpriteRenderer _picture = null!;

    private readonly HashSet<Collider> mTouched = [];
    private readonly Queue<Vector3> mQueuedHookReturnPositions = [];
    private AbstractLure mLure = null!;
    private FishingRod mRod = null!;
    private HookReturningHandler mArrivalOnTargetHandler = null!;
    private AnimationCurveDistanceBasedFollowerVelocityProvider? mMoveToProvider;        // null while it waits
    private SchedulePayload? mRefreshHookVelocityPayload;
    private SoundHandle mAudioObjectFishingRodLoop;
    private Vector3 mMainColliderSize, mSceneColliderSize, mOldScale, mThrownFrom;
    private float mReach;                                        // units from there, for a head that follows a target
    private Vector3 mHeading;                                    // on the ground, of length 1
    private SceneObject? mOldParent;
    private int mCurrentReturnPositionIndex;
    private bool mIsOut, mIsCarrying, mIsPullingToAnchor, mIsOnLastLeg;

    public event HookFinishedTravellingHandler? OnFinishTraveling;
    public event HookHandler? OnRemoved;
    /// <summary>For every collider that the head touches on its way out, before its own reaction.</summary>
    public event HookCollideHandler? OnHookGoingEvent;

    /// <summary>Whose head is thrown.</summary>
    public static AbstractLure? CurrentLureType => InventoryManager.SelectedLure;

    public Character Owner => mRod.Owner;
    public Collider SceneCollider => _sceneCollider;
    public SpriteRenderer Picture => _picture;
    public IHookPullable? PulledElement { get; private set; }

    /// <summary>A hooked fish sets <see cref="HookMode.Stopped"/>, which holds the head until it is pulled back.</summary>
    public HookMode CurrentMode { get; set; }

    /// <summary>Where the line is seen to be tied.</summary>
    public Vector3 LineEnd => (_picture.Enabled ? _picture.Object : Object).ShownPosition.GetMaskedZPosition(Object.Position.Y);

    protected float Velocity { get; private set; }               // units a second
    protected float StunTime { get; private set; }               // seconds
    protected HookCurves Curves { get; private set; }
    protected bool CaughtSomething { get; set; }

    /// <summary>The head has touched something that reacts to its lure.</summary>
    /// <param name="pullable">On or above the collider; never one that ignores the hook.</param>
    protected abstract void InternalTryExecuteHookAction(Collider hitCollider, Vector3 collisionPoint, IHookPullable? pullable);

    // ---- one cast

    /// <summary>Null without a lure, and while a scene loads.</summary>
    public static AbstractLureBehaviour? Create() => CurrentLureType switch
    {
        Lure_Bomb => Pop<LureBehaviour_Bomb>(),
        Lure_Hook => Pop<LureBehaviour_Hook>(),
        Lure_Saw => Pop<LureBehaviour_Saw>(),
        _ => null,
    };

    private static AbstractLureBehaviour? Pop<T>() where T : AbstractLureBehaviour => PoolManager.Instance.PopWithoutPoolElement<T>()?.Reset();

    private AbstractLureBehaviour Reset()
    {
        (OnFinishTraveling, OnRemoved, OnHookGoingEvent) = (null, null, null);
        mLure = CurrentLureType!;
        PulledElement = null;
        CaughtSomething = false;
        mIsPullingToAnchor = false;
        mIsOut = true;
        mTouched.Clear();
        _picture.Enabled = true;
        return this;
    }

    /// <summary>A head outlives every scene: if it remembered its last cast, it would keep that whole level in memory.</summary>
    private void ForgetOwner(string scene)
    {
        if (mIsOut) return;
        (mRod, mArrivalOnTargetHandler, mOldParent) = (null!, null!, null);
        (OnFinishTraveling, OnRemoved, OnHookGoingEvent) = (null, null, null);
        mTouched.Clear();
    }

    protected override void OnCreated()
    {
        (mMainColliderSize, mSceneColliderSize) = (_mainCollider.Size, _sceneCollider.Size);
        Find<PoolElement>()!.PoolElementActionFinished += _ => LetGo();
        World.SceneLoaded += ForgetOwner;
    }

    protected override void OnDestroyed() => World.SceneLoaded -= ForgetOwner;

    public void Configure(FishingRod rod, float angleInRadians, float velocity, float stunTime, HookCurves curves)
    {
        (mRod, Velocity, StunTime, Curves, mHeading) = (rod, velocity, stunTime, curves, angleInRadians.Build3DDirection());
        var size = new Vector3(StatChanger.Instance.HookColliderSizeMultiplier, 1);
        (_mainCollider.Size, _sceneCollider.Size) = (mMainColliderSize * size, mSceneColliderSize * size);
        _mainCollider.Object.Position = Object.Position.GetMaskedZPosition(0);
        _rotatableEmpty.LocalEulerAngles = new(0, 0, float.RadiansToDegrees(angleInRadians.CompensateOrtographicAngle()));
        _picture.FlipY = MathF.Cos(angleInRadians) < 0;
    }

    public void GoTo(Vector3 finalPosition, HookReturningHandler onArrivalOnTargetHandler) =>
        GoOut(new(Curves.Casting, Object, finalPosition, Velocity), onArrivalOnTargetHandler, reach: 0);

    /// <summary>After a target, and straight on if it has missed it.</summary>
    public void GoTo(SceneObject destinationTransform, HookReturningHandler onArrivalOnTargetHandler, float maxDistanceToTravel) =>
        GoOut(new(Curves.Casting, Object, destinationTransform, Velocity, switchMode: true, maxDistanceToTravel) { Heading = mHeading }, onArrivalOnTargetHandler, maxDistanceToTravel);

    private void GoOut(AnimationCurveDistanceBasedFollowerVelocityProvider trip, HookReturningHandler onArrival, float reach)
    {
        (mThrownFrom, mReach) = (Object.Position, reach);
        mMoveToProvider = trip;
        mArrivalOnTargetHandler = onArrival;
        CurrentMode = HookMode.Going;
        mAudioObjectFishingRodLoop = AudioManager.Play(AudioID.VudOver_FishingRod_Loop, Object.Position);
    }

    /// <summary>The head appears at the rod's tip, but what stands between the hero and the tip is hit as well.</summary>
    public void SweepAlongRod(Vector3 from)
    {
        var tip = Object.Position;
        Object.Position = from;
        FlyOutTo(tip);
    }

    // ---- flying

    protected override void OnFixedStep()
    {
        if (IsPaused || !mIsOut) return;
        if (CurrentMode == HookMode.Stopped) StopHookSound();
        else if (mIsPullingToAnchor) ReelIn();
        else if (mMoveToProvider is { } trip) Travel(trip);
    }

    private void ReelIn()
    {
        if (Vector3.DistanceSquared(Object.Position, mRod.Caster.ExitPoint.Position) <= SQUARED_CANCEL_DISTANCE) Remove();
    }

    private void Travel(AnimationCurveDistanceBasedFollowerVelocityProvider trip)
    {
        trip.Update(Clock.FIXED_DELTA);
        Vector3 from = Object.Position, way = (trip.DestinationPosition - from).RemoveY(), direction = way.NormalizedIgnoringY();
        float step = trip.AbsoluteVelocity * Clock.FIXED_DELTA * direction.GetDistortionScale();
        bool arrives = way.Length() <= MathF.Max(step, SNAP_DISTANCE);
        var next = from + (arrives ? way : direction * step);
        if (CurrentMode == HookMode.Going)
        {
            bool isAtBorder = FlyOutTo(next);
            if (CurrentMode == HookMode.Going && mIsOut && (isAtBorder || arrives && !TryFlyOn(trip))) InvokeArrivalOnTarget(HookReturnType.Empty);
            return;
        }
        Object.Position = next;
        if (arrives) ArriveOnWayBack();
    }

    /// <summary>One step can take the head right to the mark that it follows, which lies just before its target.</summary>
    private bool TryFlyOn(AnimationCurveDistanceBasedFollowerVelocityProvider trip)
    {
        var way = Object.Position - mThrownFrom;
        if (way.Length() >= mReach - SNAP_DISTANCE || way == default) return false;
        mMoveToProvider = new(Curves.Casting, Object, mThrownFrom + trip.StraightOn(way) * mReach, trip.AbsoluteVelocity / Curves.Casting.Evaluate(0));
        return true;
    }

    /// <summary>Stops at the first thing that ends its way out.</summary>
    /// <returns>Whether the border of the room lies before that place.</returns>
    private bool FlyOutTo(Vector3 to)
    {
        Vector3 from = Object.Position, direction = (to - from).NormalizedIgnoringY();
        var border = HookSweep.TestRoomBorder(from, direction, Vector3.Distance(from, to));
        if (border.Hit) to = border.Point;
        foreach (var hit in mRod.Sweep.Touches(from, direction, Vector3.Distance(from, to), mLure))
        {
            if (!hit.Collider || !mTouched.Add(hit.Collider)) continue;
            Object.Position = from + direction * hit.Distance;
            CheckHookCollision(hit.Collider);
            if (CurrentMode != HookMode.Going || !mIsOut) return false;
        }
        Object.Position = to;
        return border.Hit;
    }

    private void CheckHookCollision(Collider collider)
    {
        OnHookGoingEvent?.Invoke(collider, PullHookBack);
        collider.Find<LeverSwitchTrigger>()?.CollideHookWithLever();
        if (CurrentMode != HookMode.Going || !mIsOut) return;        // a listener has taken the head over, or sent it home
        if (HookSweep.ReactingHighlighter(collider, mLure.LureType) is null)
        {
            if (collider.IsTrigger) return;
            if (collider.FindAbove<AbstractEnemy>() is not null) GlanceOff();          // his shield
            else PullHookBack();
            return;
        }
        var pullable = collider.FindAbove<IHookPullable>();
        if (pullable.Alive()?.GetCurrentHookInteractionState() == HookInteractionStates.Ignore) pullable!.OnHookIgnored();
        else InternalTryExecuteHookAction(collider, collider.ClosestPoint(Object.Position), pullable);
    }

    /// <summary>Sends the head home empty. Does nothing once it is on its way back.</summary>
    public void PullHookBack()
    {
        if (!mIsOut || CurrentMode is not (HookMode.Going or HookMode.Stopped)) return;
        InvokeArrivalOnTarget(HookReturnType.Empty);
        AudioManager.Play(AudioID.Metal_Hit, Object.Position);
    }

    /// <summary>The lure was blocked: shows sparks and pulls it back.</summary>
    protected void GlanceOff()
    {
        ParticleRetriever.Emit(ParticleAlias.HitGlancedOff, Object.Position);
        PullHookBack();
    }

    /// <returns>What the rod makes of it.</returns>
    protected HookReturnType InvokeArrivalOnTarget(HookReturnType type)
    {
        mMoveToProvider = null;
        mIsPullingToAnchor = type == HookReturnType.Travelling;
        var answer = mArrivalOnTargetHandler(this, type);
        CurrentMode = answer == HookReturnType.Empty ? HookMode.ReturningEmpty : HookMode.ReturningWithSomething;
        return answer;
    }

    /// <summary>Hangs an element on the head, if the rod finds room for it.</summary>
    protected bool TryCarry(IHookPullable element)
    {
        (CaughtSomething, PulledElement) = (true, element);
        if (InvokeArrivalOnTarget(HookReturnType.Pulling) != HookReturnType.Pulling)
        {
            PulledElement = null;
            element.OnCouldNotPull(StunTime);
            return false;
        }
        element.OnBeganPulling();
        var caught = element.GetHookPullableTransform();
        mOldScale = caught.LocalScale;
        mOldParent = element.GetHookPullableParent();
        mIsCarrying = true;
        Object.Position = caught.Position with { Y = Object.Position.Y };
        element.SetHookPullableParent(Object);
        return true;
    }

    // ---- coming back

    /// <summary>The rod has swung back.</summary>
    public void Return(bool catchedSomething)
    {
        mQueuedHookReturnPositions.Clear();
        if (catchedSomething && PulledElement.Alive()?.IntermediatePositions is { } places)
            foreach (var place in places) mQueuedHookReturnPositions.Enqueue(place);
        mCurrentReturnPositionIndex = -1;
        ReturnToNextQueuedPosition();
    }

    private void ReturnToNextQueuedPosition()
    {
        var curve = CurrentMode == HookMode.ReturningWithSomething ? Curves.ReturningWithSomething : Curves.ReturningEmpty;
        mCurrentReturnPositionIndex++;
        mIsOnLastLeg = !mQueuedHookReturnPositions.TryDequeue(out var place);
        mMoveToProvider = mIsOnLastLeg ? new(curve, Object, mRod.Caster.ExitPoint, Velocity) : new(curve, Object, place, Velocity);
    }

    private void ArriveOnWayBack()
    {
        if (mIsCarrying) PulledElement.Alive()?.ArrivedOnIntermediatePosition(mCurrentReturnPositionIndex);
        RestorePullingCharacter();
        if (mIsOnLastLeg) Finish(canceled: false);
        else ReturnToNextQueuedPosition();
    }

    /// <summary>Another speed for the way back, from a moment on.</summary>
    public void RefreshMoveToProvider(bool catchedSomething, float velocity)
    {
        mRefreshHookVelocityPayload?.Stop();
        mRefreshHookVelocityPayload = this.After(REFRESH_DELAY, () =>
        {
            mIsOnLastLeg = true;
            mMoveToProvider = new(catchedSomething ? Curves.ReturningWithSomething : Curves.ReturningEmpty, Object, mRod.Caster.ExitPoint, velocity);
        }, GameTimeScheduler.ScheduleType.LateUpdate);
    }

    /// <summary>Puts the catch down where it is.</summary>
    private void RestorePullingCharacter()
    {
        var carried = mIsCarrying ? PulledElement : null;
        (PulledElement, mIsCarrying) = (null, false);
        if (carried.Alive() is not { } element) return;
        if (element.GetHookPullableParent() == Object)               // not if it has died or been collected on the way, and is back in its pool
        {
            element.SetHookPullableParent(mOldParent.Alive());
            element.GetHookPullableTransform().LocalScale = mOldScale;
        }
        element.OnEndedPulling(StunTime);
    }

    public void Cancel()
    {
        if (mIsPullingToAnchor) Owner.CancelHookTravel();
        RestorePullingCharacter();
        Finish(canceled: true);
    }

    protected void Finish(bool canceled)
    {
        var listeners = OnFinishTraveling;
        OnFinishTraveling = null;
        listeners?.Invoke(this, canceled, CaughtSomething);
        Remove();
    }

    public void Remove()
    {
        if (mIsOut) Find<PoolElement>()!.OnPoolElementActionFinished();
    }

    /// <summary>Whenever it goes back into its pool, also when a scene loads.</summary>
    private void LetGo()
    {
        if (!mIsOut) return;
        (mIsOut, mMoveToProvider) = (false, null);
        RestorePullingCharacter();
        StopHookSound();
        mRefreshHookVelocityPayload?.Stop();
        OnRemoved?.Invoke(this);
    }

    public void StopHookSound() => mAudioObjectFishingRodLoop.Stop(AudioManager.STOP_FADE_OUT_LENGHT);

    // ---- a shock runs up the line

    public bool ShouldStopProjectiles => false;
    public AudioID? GetAudioID_AttackReceiveHit => null;
    public bool GetIsDestroyed() => false;

    public bool OnHitByAttack(AbstractAttack attackObject, AbstractAttackInfo attackInfo, Vector3 hitPoint, out AttackResult? attackResult)
    {
        attackResult = null;
        if (!mIsOut || attackObject.Find<IAttack_DamageToHook>() is not { } shock) return false;
        CaughtSomething = true;
        ParticleRetriever.Emit(ParticleAlias.HookCorrectHit, hitPoint);
        if (!Owner.OnHitByAttack(attackObject, attackInfo, hitPoint, out attackResult)) return false;
        shock.OnHitByAttackThroughHook(Owner);
        return true;
    }
}
