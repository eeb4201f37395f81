using vorel.Corvane.HookPullable;
using vorel.Corvane.Props;
using vorel.Corvane.PushableObject;

namespace vorel.Corvane.Characters;

// How fast he is, and what the ground does to it.
public sealed partial class MainCharacter
{
    // Units from the middle of a moving platform, westwards and eastwards, southwards and northwards.
    private const float PLATFORM_SIDE = 47, PLATFORM_SOUTH = 67, PLATFORM_NORTH = 76;

    // Units; squared.
    private const float MAX_DISTANCE_TO_CAMERA_VELOCITY_WHEN_TELEPORTING_SQR = 5522500;

    private static readonly (Type Buff, float Power)[] sMudBuffs =
    [
        (typeof(Buff_MaximumVelocity), 0.5f), (typeof(Buff_AccelerationTime), 7), (typeof(Buff_DeccelerationTime), 19), (typeof(Buff_MaximumVelocityWhenFishing), 2),
    ];

    private GroundType mPreviousGroundType;
    private SceneObject? mMovingPlatformTransform;
    private float mCurrentCameraFollowTimeTeleporting = CAMERA_FOLLOW_TIME_WHEN_TELEPORTING;
    private float mCurrentCameraOffsetVelocityTeleporting = CAMERA_OFFSET_VELOCITY_WHEN_TELEPORTING;

    public GroundType CurrentGroundType => SubAreaManager.Instance.Alive()?.GetGroundType(Position) ?? GroundType.None;
    public bool IsInMovingPlatform => mMovingPlatformTransform;

    // ---- speed

    public void ConfigureRunner()
    {
        var (configuration, buffs) = (MainCharacterConfiguration, BuffControllerMainCharacter);
        Runner.Configure(configuration.StartingWalkVelocity, FindMaximumVelocity(), configuration.AccelerationTime * (1 + buffs.AccelerationTimePercentage),
            configuration.DeccelerationTime * (1 + buffs.DeccelerationTimePercentage), null);
    }

    /// <summary>After anything has changed that makes him faster or slower.</summary>
    public void UpdateMaximumVelocity() => Runner.MaxVelocity = FindMaximumVelocity();

    private float FindMaximumVelocity()
    {
        var configuration = MainCharacterConfiguration;
        float velocity = FishingRod.IsAiming
            ? IsPoisoned ? configuration.PoisonedVelocityWhenFishing : configuration.MaximumVelocityWhenFishing * (1 + BuffControllerMainCharacter.MaximumVelocityWhenFishing)
            : IsPoisoned ? configuration.PoisonedMaximumVelocity
            : IsSpecialAttackTriggered ? configuration.MaximumVelocityWhenChargingSpecialAttack
            : configuration.MaximumVelocity;
        return velocity * GetMovementSpeedMultiplier();
    }

    // ---- mud: he slides, and is faster than ever

    private void CheckMud()
    {
        var ground = CurrentGroundType;
        if (ground == mPreviousGroundType) return;
        if (ground == GroundType.Mud) TryApplyMudBuff();
        else if (mPreviousGroundType == GroundType.Mud) TryRemoveMudBuff();
        mPreviousGroundType = ground;
    }

    public void TryApplyMudBuff()
    {
        if (BuffController.CheckIfBuffIsApplied(typeof(Buff_AccelerationTime))) return;
        foreach (var (buff, power) in sMudBuffs) BuffController.TryAddBuff(buff, new BuffDatapack_PercentagePower(power));
        ConfigureRunner();
    }

    public void TryRemoveMudBuff()
    {
        foreach (var (buff, _) in sMudBuffs) BuffController.TryRemoveBuff(buff);
        ConfigureRunner();
    }

    // ---- corners

    private const float WALKS_STRAIGHT_INTO = -0.9f;             // cosine between his way and that out of the wall; otherwise he slides along it
    private const float WALKS_TOWARDS = 0.7f;                    // cosine between his way and that to a thing
    private const float LOOKS_PAST_CORNER = 24;                  // units ahead
    private const float TOUCHES = 2;                             // units
    private const float BEFORE_HIM = 9, BEFORE_HIM_RADIUS = 15;  // units: a little more than his feet reach, but nothing that he walks along
    private const float WIDEST_POST = 130;                       // units, his feet included
    private const float CLEAR_OF_TRAPS = 30;                     // units around the place behind the corner, and as many more as that is aside
    private const float HAS_WALKED_ON = 20;                      // units
    private static readonly float[] sCornerSteps = [38, 54, 68, 88, 108]; // units aside; his feet need 22, the rest is what a corner may catch of him

    private readonly Collider[] mBesideCorner = new Collider[16];
    private int mSlipsTo;                                        // 1 for his right, -1 for his left, until he has walked on
    private Vector3 mSlippedFrom;

    /// <summary>
    /// A corner that catches no more of him than a tile doesn't stop him, like the post of a gate: he steps aside and goes on. But he stays before
    /// what he can use, strike or push, and before posts and lone trees; and no corner leads him to a trap, or out of the room.
    /// </summary>
    private void SlipRoundCorner()
    {
        bool walks = Runner.CurrentState == RunnerState.Accelerating;
        if (!walks || Vector3.Distance(Position, mSlippedFrom) > HAS_WALKED_ON) mSlipsTo = 0;
        if (!walks || Body.HeldBy == default) return;
        var way = Velocity.NormalizedIgnoringY();
        if (Vector3.Dot(way, Body.HeldBy) > WALKS_STRAIGHT_INTO || WalksTo(mNearestInteractableObject, way) || IsAny(sProp, way * BEFORE_HIM, BEFORE_HIM_RADIUS)) return;
        foreach (float step in sCornerSteps)
            foreach (int right in (ReadOnlySpan<int>)[-1, 1])
            {
                var side = new Vector3(way.Z, 0, -way.X) * right;
                var behind = side * step + way * LOOKS_PAST_CORNER;
                if (mSlipsTo == -right || IsAny(sSolid, behind)) continue;
                if (!IsAny(sWallOfMap, way * TOUCHES) && !IsAny(sSolid, behind - side * WIDEST_POST) || IsAny(sDangerous, behind, CLEAR_OF_TRAPS + step) || LeadsAway(side, step)) return;
                var slip = side * (Runner.CurrentAbsoluteVelocity * side.GetDistortionScale() * Clock.FIXED_DELTA);
                if (mSlipsTo == right && Vector3.Dot(Position - mSlippedFrom, slip) < slip.LengthSquared() / 2) return;       // something round pushes him back
                (mSlipsTo, mSlippedFrom) = (right, Position);
                MoveRigidbodyPosition(Position + slip);
                return;
            }
    }

    private bool LeadsAway(Vector3 side, float step)
    {
        var aside = Position + side * step;
        return IsAny(sExit, side * step) || SubAreaManager.Instance.Alive()?.CurrentSubArea is { } room && Vector3.Dot(KeepOffBorders(aside, room) - aside, side) < 0;
    }

    private bool WalksTo(InteractableGameObject? thing, Vector3 way) =>
        thing && Vector3.Dot(way, (thing.Position - Position).NormalizedIgnoringY()) > WALKS_TOWARDS;

    private static readonly Predicate<Collider> sSolid = collider => !collider.IsTrigger;
    private static readonly Predicate<Collider> sExit = collider => collider.Find<TriggerSceneTransition>() is not null;
    private static readonly Predicate<Collider> sWallOfMap = collider => collider.FindAbove<TileMap>() is not null;
    private static readonly Predicate<Collider> sProp = collider =>
        !collider.IsTrigger && (collider.Find<BaseGroundProp>() is not null || collider.Find<AbstractPushableObject>() is not null);
    private static readonly Predicate<Collider> sDangerous = collider => collider.Object.Layer
        is NewConstants.LayerNumbers.TRAP_ATTACK or NewConstants.LayerNumbers.TRAP_ATTACK_SCENE or NewConstants.LayerNumbers.ENEMY_ATTACK_SCENE
        || collider.Find<Trap>() is not null || collider.Find<SlimyGround>() is not null;

    private bool IsAny(Predicate<Collider> kind, Vector3 offset, float? radius = null) => FindAny(kind, offset, radius) is not null;

    /// <summary>Such a thing there, within the radius of his feet or another.</summary>
    private Collider? FindAny(Predicate<Collider> kind, Vector3 offset, float? radius = null)
    {
        var feet = SceneColliderContainer.Collider.Bounds;
        int others = World.Physics.Layers.MaskOf(NewConstants.LayerNumbers.PLAYER_SCENE) & ~(1 << NewConstants.LayerNumbers.PLAYER_SCENE);
        int count = World.Physics.Overlap(Shape.Sphere(feet.Center + offset, radius ?? feet.Extents.X), mBesideCorner, others);
        foreach (var collider in mBesideCorner.AsSpan(0, count))
            if (kind(collider)) return collider;
        return null;
    }

    // ---- foes in the way of a roll

    private const int FOES = 1 << NewConstants.LayerNumbers.ENEMY_SCENE | 1 << NewConstants.LayerNumbers.BOSS_SCENE;

    private readonly Collider[] mFoeInWay = new Collider[1];

    /// <summary>Foes don't stop a roll that gets past them: who rolls away from a blow mustn't stay where it lands because somebody large stands there.</summary>
    /// <param name="way">All that is left of it.</param>
    public void PassFoes(Vector3 way)
    {
        var feet = SceneColliderContainer.Collider;
        int obstacles = World.Physics.Layers.MaskOf(NewConstants.LayerNumbers.PLAYER_SCENE) & ~FOES & ~(1 << NewConstants.LayerNumbers.PLAYER_SCENE);
        if (World.Physics.Cast(Shape.Sphere(feet.Bounds.Center, feet.Bounds.Extents.X), way, way.Length(), out var obstacle, obstacles, triggersToo: false)) way *= obstacle.Distance / way.Length();
        if (!IsFoeAt(way)) feet.OverlookedLayers = FOES;
        else if (!IsFoeAt(default)) feet.OverlookedLayers = 0;
    }

    /// <summary>One has moved into his way, or he has turned: he must first be out, or the push that parts them could throw him through a wall.</summary>
    private void MeetFoesAgain()
    {
        var feet = SceneColliderContainer.Collider;
        if (feet.OverlookedLayers != 0 && StateMachine.CurrentState is not VudOverState_Rolling && !IsFoeAt(default)) feet.OverlookedLayers = 0;
    }

    private bool IsFoeAt(Vector3 offset)
    {
        var feet = SceneColliderContainer.Collider.Bounds;
        return World.Physics.Overlap(Shape.Sphere(feet.Center + offset, feet.Extents.X), mFoeInWay, FOES, triggersToo: false) > 0;
    }

    // ---- boxes

    private const float WALKS_INTO_FACE = 0.82f;                 // cosine between his way and that into the face, some 35 degrees: diagonal keys don't push
    private const float BEYOND_FACE = 4, INSIDE_FACE = 8;        // units that his middle may be past its edge, and where he stays while he pushes
    private const float BACK_TO_FACE = 0.5f;                     // units aside for each one forwards

    private static readonly Predicate<Collider> sBox = collider => collider.Find<AbstractPushableObject>() is PushableStatue or PushableBox;

    /// <summary>No thumb points exactly along an axis: who walks roughly into the face of a box pushes it straight on, and doesn't slide off round its corner.</summary>
    private Vector3 StraightIntoBox(Vector3 way)
    {
        var straight = MathF.Abs(way.X) > MathF.Abs(way.Z) ? new Vector3(MathF.Sign(way.X), 0, 0) : new(0, 0, MathF.Sign(way.Z));
        bool isStuck = Vector3.Dot(straight, Body.HeldBy) < WALKS_STRAIGHT_INTO;
        if (isStuck || Vector3.Dot(way, straight) < WALKS_INTO_FACE || FindAny(sBox, straight * BEFORE_HIM, BEFORE_HIM_RADIUS) is not { } box) return way;
        var aside = new Vector3(straight.Z, 0, straight.X);
        float pastEdge = MathF.Abs(Vector3.Dot(Position - box.Object.Position, aside)) - MathF.Abs(Vector3.Dot(box.Bounds.Extents, aside));
        if (pastEdge > BEYOND_FACE) return way;
        if (pastEdge < -INSIDE_FACE) return straight;
        return (straight + aside * (BACK_TO_FACE * MathF.Sign(Vector3.Dot(box.Object.Position - Position, aside)))).NormalizedIgnoringY();
    }

    // ---- moving platforms

    private void OnParentChanged(Character character, SceneObject? newParent)
    {
        Enabled = false;
        Enabled = true;
        mMovingPlatformTransform = newParent.Alive()?.Find<MovingPlatform>() ? newParent : null;
        Body.IsKinematic = IsInMovingPlatform;                   // or the water under the raft would push him ashore
    }

    protected override void MoveRigidbodyPosition(Vector3 newPosition)
    {
        if (mMovingPlatformTransform) newPosition = KeptOn(mMovingPlatformTransform.Position, newPosition);
        base.MoveRigidbodyPosition(newPosition);
    }

    internal static Vector3 KeptOn(Vector3 platform, Vector3 position) => new(
        Math.Clamp(position.X, platform.X - PLATFORM_SIDE, platform.X + PLATFORM_SIDE), position.Y,
        Math.Clamp(position.Z, platform.Z - PLATFORM_SOUTH, platform.Z + PLATFORM_NORTH));

    // ---- what the camera must know

    private const float CAMERA_FOLLOW_TIME = 0.3f, CAMERA_FOLLOW_TIME_WHEN_AIMING = 0.1f, CAMERA_FOLLOW_TIME_WHEN_TELEPORTING = 1;                // seconds
    private const float CAMERA_OFFSET = 200;                                                                                                     // units
    private const float CAMERA_OFFSET_VELOCITY = 300, CAMERA_OFFSET_VELOCITY_WHEN_AIMING = 1200, CAMERA_OFFSET_VELOCITY_WHEN_TELEPORTING = 150;   // units a second

    public bool IsTeleportingByHatch { get; set; }

    public bool IsAimingWithPointer => FishingRod.IsAiming && mAim.FollowsMouse && LastInputOrigin.Instance.LastInput == LastInputOrigin.eInputOrigin.Mouse;

    public Vector3 NormalizedOffset => !FishingRod.IsAiming ? mWalkNormalizedDirectionForCamera
        : IsAimingWithPointer ? default
        : LookingAngleInRadians.Build3DDirection();

    public float CameraOffset => CAMERA_OFFSET;
    public float CameraOffsetVelocity => FishingRod.IsAiming ? CAMERA_OFFSET_VELOCITY_WHEN_AIMING : IsTeleportingByHatch ? mCurrentCameraOffsetVelocityTeleporting : CAMERA_OFFSET_VELOCITY;
    public float? CameraFollowTime => FishingRod.IsAiming ? CAMERA_FOLLOW_TIME_WHEN_AIMING : IsTeleportingByHatch ? mCurrentCameraFollowTimeTeleporting : CAMERA_FOLLOW_TIME;

    public CustomCurve GetCameraTransitionCurve() => _cameraTransitionCurve;

    public void AttachToCamera(bool attachInstantly)
    {
        if (GameCamera.Instance) GameCamera.Instance.Attach(this, attachInstantly);
    }

    /// <summary>The further he jumps through hatches, the calmer the camera follows.</summary>
    public void RefreshHatchTeleportVelocity()
    {
        if (!GameCamera.Instance) return;
        var camera = GameCamera.Instance;
        float way = Vector3.DistanceSquared(camera.Position, camera.GetFocusedPosition(Position, clampCurrentArea: true));
        float share = MathF.Min(way / MAX_DISTANCE_TO_CAMERA_VELOCITY_WHEN_TELEPORTING_SQR, 1);
        mCurrentCameraFollowTimeTeleporting = float.Lerp(CAMERA_FOLLOW_TIME, CAMERA_FOLLOW_TIME_WHEN_TELEPORTING, share);
        mCurrentCameraOffsetVelocityTeleporting = float.Lerp(CAMERA_OFFSET_VELOCITY, CAMERA_OFFSET_VELOCITY_WHEN_TELEPORTING, share);
    }

    // ---- steps

    private static readonly Dictionary<GroundType, AudioID> sSteps = new()
    {
        [GroundType.Grass] = AudioID.VudOver_Walking_Grass,
        [GroundType.GroundTropical] = AudioID.VudOver_Walking_Grass,
        [GroundType.GroundDarkForest] = AudioID.VudOver_Walking_Grass,
        [GroundType.GroundCity] = AudioID.VudOver_Walking_Ground_City,
        [GroundType.GroundDesert] = AudioID.VudOver_Walking_Ground_Desert,
        [GroundType.GroundDungeon] = AudioID.VudOver_Walking_Ground_Dungeon,
        [GroundType.GroundSwamp] = AudioID.VudOver_Walking_Ground_Swamp,
        [GroundType.Mud] = AudioID.VudOver_Walking_Mud,
    };

    private const float SHORTEST_STEP = 0.08f;           // seconds; clips that alternate while he turns on the spot would step in each frame
    private double mLastStepTime = double.NegativeInfinity;

    public void OnStepTook()
    {
        if (Clock.Now - mLastStepTime < SHORTEST_STEP || !sSteps.TryGetValue(CurrentGroundType, out var sound)) return;
        mLastStepTime = Clock.Now;
        AudioManager.Play(sound, Position);
    }
}
