
namespace vorel.Corvane.Weapons;

public delegate void FishingRodPartFinishHandler(FishingRodPart part, bool canceled);
public delegate void FishingRodSlasherPreAttackBeganHandler(FishingRodSlasher slasher, Type currentAttack, float attackDirectionInRadians);

/// <summary>One way to hold the rod. It moves round the hero on an ellipse.</summary>
public abstract class FishingRodPart : Behaviour
{
    private static readonly Vector3 sEllipse = new(20, 0, 25);      // units

    public event FishingRodPartFinishHandler? Finished;

    protected FishingRod Rod { get; private set; } = null!;

    protected override void OnCreated() => Rod = FindAbove<FishingRod>()!;

    protected void Finish(bool canceled) => Finished?.Invoke(this, canceled);

    protected static Vector3 OnEllipse(float angle) => angle.Build3DDirection() * sEllipse;
}

/// <summary>A pointer to where the hero looks, raised while he aims. The game hides it; "gallery hero" shows it.</summary>
public sealed class FishingRodIndicator : Behaviour
{
    // Degrees.
    private const float RIGHT_ANGLE_IN_DEGREES = 25, LEFT_ANGLE_IN_DEGREES = -25;
    private const float RIGHT_ANGLE_WHEN_AIMING_IN_DEGREES = 45, LEFT_ANGLE_WHEN_AIMING_IN_DEGREES = -45;

    private static readonly Vector3 sEllipse = new(15, 0, 10);      // units

    protected override void OnLateFrame()
    {
        var rod = FindAbove<FishingRod>()!;
        bool isLeft = rod.PointingAngleInRadians.NormalizeAngleInRadians() is > MathF.PI / 2 and <= 3 * MathF.PI / 2;
        Object.LocalPosition = rod.PointingAngleInRadians.Build3DDirection() * sEllipse with { Y = Object.LocalPosition.Y };
        Find<SpriteRenderer>()!.FlipX = isLeft;
        Object.LocalEulerAngles = new(0, 0, rod.IsAiming
            ? isLeft ? LEFT_ANGLE_WHEN_AIMING_IN_DEGREES : RIGHT_ANGLE_WHEN_AIMING_IN_DEGREES
            : isLeft ? LEFT_ANGLE_IN_DEGREES : RIGHT_ANGLE_IN_DEGREES);
    }
}

/// <summary>The rod as a blade. The hero's clips show the swing; this places the slash, and tells when one begins and ends.</summary>
public sealed class FishingRodSlasher : FishingRodPart
{
    private const float SLASH_ANIMATION_TIME_IN_SECONDS = 0.4f;

    [Content("where slashes are made; the weapon moves it outwards along its Y")] private SceneObject _slashExitPoint = null!;

    private float? mCurrentTime;                                 // seconds; null between slashes

    public event FishingRodSlasherPreAttackBeganHandler? AttackBegan;

    public void Attack(Type attack, float pointingAngleInRadians)
    {
        AttackBegan?.Invoke(this, attack, pointingAngleInRadians);
        PointAt(pointingAngleInRadians);
        mCurrentTime = 0;
        InventoryManager.SelectedWeapon?.CreateSlashAttack(attack, _slashExitPoint, pointingAngleInRadians.Build3DDirection(), Rod.Owner.Object);
    }

    /// <summary>Lies down with its Y along the ground, stretched northwards, so that a slash is seen equally far away in all directions.</summary>
    private void PointAt(float angle)
    {
        Object.LocalPosition = OnEllipse(angle) with { Y = Object.LocalPosition.Y };
        Object.LocalEulerAngles = new(90, 90 - float.RadiansToDegrees(angle), 0);
        Object.LocalScale = new(1, angle.Build3DDirection().GetDistortionScale(), 1);
    }

    protected override void OnFrame()
    {
        if (mCurrentTime is null || Rod.IsPaused || (mCurrentTime += Clock.Delta) < SLASH_ANIMATION_TIME_IN_SECONDS) return;
        mCurrentTime = null;
        Finish(canceled: false);
    }
}

/// <summary>The casting arm. It swings forward to throw and back to pull, and turns the part "caster" of the hero's figure with it.</summary>
public sealed class FishingRodCaster : FishingRodPart
{
    public enum Mode { Casting, Waiting, Returning }

    private const float TRAVEL_ANGLE_IN_RADIANS = 2.094395f, PULL_ANGLE_IN_RADIANS = 1.745329f;            // 120 and 100 degrees
    private const float SWING_TIME = 0.15f;                      // seconds, forward or back
    private const float CAST_TEST_ACTIVATED_MINIMUM_NORMALIZED_VALUE = 0.65f;
    private const float SWEEP_BEGINS_BEHIND = 20;                // units; in the hero's middle, where no wall can be
    private const int PULL_TEST_ANGLES = 8;
    private const int PULL_TEST_MASK = 1 << NewConstants.LayerNumbers.SCENARIO_SCENE | 1 << NewConstants.LayerNumbers.TILE_MAP;
    private const int IN_FRONT = 1000;                           // of all other parts of the figure
    private static readonly Vector3 sPullTestSize = new(60, 100, 60 * VectorExtensions.VIEW_STRETCH);

    [Content("how far the cast has swung at which time")] private Curve _slashingCurve = null!;
    [Content("and the pull")] private Curve _returningCurve = null!;
    [Content("part of the figure: arm and rod, pointing up at rest")] private SceneObject _arm = null!;
    [Content("part of the figure: the weapon in that arm")] private SpriteRenderer _rod = null!;
    [Content("part of the figure: where the lure hangs on the weapon in the other hand, which clips move")] private SceneObject _lure = null!;

    private readonly Collider[] mInTheWay = new Collider[4];
    private Vector3 mArmJoint;
    private int mRodOrder;
    private float mDestinationAngleInRadians, mPullAngleInRadians, mCurrentTime;
    private int mSlashingDirection;                              // 1 on the hero's right, -1 on his left
    private Action? mOnSwung;

    /// <summary>The rod's tip, at the height at which the head flies.</summary>
    [Content] public SceneObject ExitPoint { get; private set; } = null!;

    public Mode CurrentMode { get; private set; } = Mode.Waiting;
    public bool IsCasting => CurrentMode == Mode.Casting;

    /// <summary>While a fish is reeled in, the clip moves the arm.</summary>
    public bool IsPosedByClip { get; set; }

    /// <summary>From the caster to the rod's tip as it is seen; units.</summary>
    public float ExitPointSize => InventoryManager.SelectedWeapon?.LureCasterLocalPosition.Length() ?? 0;

    public float PointingAngleInRadians
    {
        get;
        private set
        {
            field = value;
            Object.LocalPosition = OnEllipse(value);
            ExitPoint.Position = ExitAt(value);
        }
    }

    /// <summary>Where the line is seen to leave the weapon, in whichever hand the present clip shows it.</summary>
    public Vector3 ShownTip
    {
        get
        {
            var weapon = _rod.Sprite is null ? _lure.Parent! : _rod.Object;
            return (weapon.Placement.Point(_lure.LocalPosition) + weapon.ShownPosition - weapon.Position).GetMaskedZPosition(Rod.Object.Position.Y);
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        (mArmJoint, mRodOrder) = (_arm.LocalPosition, _rod.PartOrder);
    }

    // ---- places

    public Vector3 PositionAt(float angle) => Rod.Object.Position + OnEllipse(angle);

    public Vector3 SweepOriginAt(float angle) => PositionAt(angle) - angle.Build3DDirection() * SWEEP_BEGINS_BEHIND;

    private Vector3 ExitAt(float angle) => PositionAt(angle) + angle.Create3DAngularPosition() * ExitPointSize;

    /// <summary>At which the rod points at a place. The caster moves with the angle, so it takes two looks.</summary>
    public float CalculateAngleMainCharShouldFace(Vector3 point) => PositionAt(Rod.Object.Position.AngleBetweenInRadians(point)).AngleBetweenInRadians(point);

    // ---- swings

    public void Cast(float pointingAngleInRadians, Action onCompleteAction)
    {
        mDestinationAngleInRadians = pointingAngleInRadians;
        mSlashingDirection = pointingAngleInRadians.NormalizeAngleInRadians() is > MathF.PI / 2 and < 3 * MathF.PI / 2 ? -1 : 1;
        BeginSwing(Mode.Casting, onCompleteAction);
    }

    /// <summary>To the angle that <see cref="CanPull"/> has found.</summary>
    public void Pull(Action onPulledAction) => BeginSwing(Mode.Returning, onPulledAction);

    /// <summary>Ends a swing without telling anybody.</summary>
    public void Rest() => (CurrentMode, mOnSwung) = (Mode.Waiting, null);

    private void BeginSwing(Mode mode, Action onSwung)
    {
        CurrentMode = mode;
        mOnSwung = onSwung;
        mCurrentTime = 0;
        Swing(0);
    }

    private void Swing(float share) => PointingAngleInRadians = IsCasting
        ? mDestinationAngleInRadians + mSlashingDirection * TRAVEL_ANGLE_IN_RADIANS * (1 - _slashingCurve.Evaluate(share))
        : float.Lerp(mDestinationAngleInRadians, mPullAngleInRadians, _returningCurve.Evaluate(share));

    protected override void OnFrame()
    {
        if (CurrentMode == Mode.Waiting || Rod.IsPaused) return;
        mCurrentTime += Clock.Delta;
        float share = MathF.Min(1, mCurrentTime / SWING_TIME);
        Swing(share);
        if (IsCasting && share >= CAST_TEST_ACTIVATED_MINIMUM_NORMALIZED_VALUE && TryStrikeWall() || share < 1) return;
        var onSwung = mOnSwung;
        Rest();
        onSwung?.Invoke();
    }

    /// <summary>Where the rod points now. The curve has it there early, so that a wall beside the aim doesn't spoil the cast.</summary>
    private bool TryStrikeWall()
    {
        if (AbstractLureBehaviour.CurrentLureType is not { } lure) return false;
        var from = SweepOriginAt(PointingAngleInRadians);
        var stop = Rod.Sweep.FirstStop(from, PointingAngleInRadians.Build3DDirection(), Vector3.Distance(from, ExitPoint.Position), lure);
        if (stop.Result != HookAimRenderer.AimCollisionTestResultType.Block || stop.Collider.Alive() is not { IsTrigger: false }) return false;
        CombatHitMaker.Create(stop.Position);
        Finish(canceled: true);
        return true;
    }

    /// <summary>Turns the figure's arm, however the clip has turned and mirrored what it hangs on.</summary>
    public void Pose()
    {
        if (IsPosedByClip) return;
        if (Rod.Owner.IsTravellingWithHook && Rod.CurrentWorkingHook) PointingAngleInRadians = CalculateAngleMainCharShouldFace(Rod.CurrentWorkingHook.Object.Position);
        var ground = PointingAngleInRadians.Build3DDirection();
        ref readonly var holder = ref _arm.Parent!.Placement;
        var pointing = holder.LocalDirection(Upright(ground));
        _arm.LocalPosition = mArmJoint + holder.LocalDirection(Upright(OnEllipse(PointingAngleInRadians))) / 2;
        _arm.LocalEulerAngles = new(0, 0, float.RadiansToDegrees(MathF.Atan2(pointing.Y, pointing.X)) - 90);
        _rod.PartOrder = ground.Z < 0 ? IN_FRONT : mRodOrder;
    }

    /// <summary>A way northwards is seen like the same way upwards.</summary>
    private static Vector3 Upright(Vector3 way) => new(way.X, way.Z, 0);

    // ---- where a catch is put down

    /// <summary>Finds the angle to swing back to: beside the hero, or wherever there is room for the catch. False if there is none.</summary>
    /// <param name="elementToPull">Null for an empty hook.</param>
    public bool CanPull(IHookPullable? elementToPull)
    {
        mPullAngleInRadians = mDestinationAngleInRadians + mSlashingDirection * PULL_ANGLE_IN_RADIANS;
        if (elementToPull.Alive() is not { } element || IsAngleIdealForPulling(mPullAngleInRadians, element)) return true;
        for (int i = 0; i < PULL_TEST_ANGLES; i++)
        {
            mPullAngleInRadians = mDestinationAngleInRadians + MathF.IEEERemainder(i * MathF.Tau / PULL_TEST_ANGLES - mDestinationAngleInRadians, MathF.Tau);
            if (IsAngleIdealForPulling(mPullAngleInRadians, element)) return true;
        }
        mPullAngleInRadians = mDestinationAngleInRadians;
        return false;
    }

    private bool IsAngleIdealForPulling(float angleInRadians, IHookPullable elementToPull)
    {
        var place = ExitAt(angleInRadians);
        if (SubAreaManager.Instance.Alive() is { CurrentSubArea: { } room } rooms
            && (rooms.GetGroundType(place) == GroundType.None || !room.Bounds.ContainsXAndZOnly(elementToPull.GetCameraBounds().Teletransport(place)))) return false;
        var needed = RoomNeededAt(place, elementToPull);
        foreach (var collider in mInTheWay.AsSpan(0, World.Physics.Overlap(Shape.Box(needed), mInTheWay, PULL_TEST_MASK, triggersToo: false)))
            if (collider.FindAbove<IHookPullable>() != elementToPull) return false;
        return Rod.Owner.VerifyPathIsValid(needed.Center.RemoveY()) == PathStatus.Complete;
    }

    private static Bounds RoomNeededAt(Vector3 place, IHookPullable element)
    {
        if (!element.TryGetPullTestCollider(out var collider) || !collider) return Bounds.Around(place, sPullTestSize);
        var own = collider.Bounds;
        return Bounds.Around((place + own.Center - collider.Object.Position) with { Y = own.Center.Y }, 2 * own.Size);
    }
}
