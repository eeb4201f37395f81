using vorel.Corvane.HookPullable;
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

    // ---- foes in his way

    private const int FOES = 1 << NewConstants.LayerNumbers.ENEMY_SCENE | 1 << NewConstants.LayerNumbers.BOSS_SCENE;

    private const float ROLL_PUSHES = 45;                        // units: whoever he rolls into lands so much further on

    private readonly Collider[] mFoeInWay = new Collider[1];

    /// <summary>Layers of what stops him for good; foes move.</summary>
    public static int StandingObstacles(World world) =>
        world.Physics.Layers.MaskOf(NewConstants.LayerNumbers.PLAYER_SCENE) & ~FOES & ~(1 << NewConstants.LayerNumbers.PLAYER_SCENE);

    /// <summary>Foes don't stop a roll that gets past them: who rolls away from a blow mustn't stay where it lands because somebody large stands there.</summary>
    /// <param name="way">All that is left of it.</param>
    public void PassFoes(Vector3 way)
    {
        if (IsBlinking) return;
        var feet = SceneColliderContainer.Collider;
        var round = Shape.Sphere(feet.Bounds.Center, feet.Bounds.Extents.X);
        if (World.Physics.Cast(round, way, way.Length(), out var obstacle, StandingObstacles(World), triggersToo: false)) way *= obstacle.Distance / way.Length();
        if (!IsFoeAt(way) && !IsFoeAt(way - way.NormalizedIgnoringY() * MathF.Min(way.Length(), ROLL_PUSHES))) feet.OverlookedLayers = FOES;
        else if (!IsFoeAt(default)) feet.OverlookedLayers = 0;
    }

    /// <summary>Nobody can pin whom he has just hit against a wall: as long as the hero blinks, he walks through foes.</summary>
    private void PassAllFoes() => SceneColliderContainer.Collider.OverlookedLayers = FOES;

    /// <summary>One has moved into his way, or he has turned: he must first be out, or the push that parts them could throw him through a wall.</summary>
    private void MeetFoesAgain()
    {
        var feet = SceneColliderContainer.Collider;
        if (feet.OverlookedLayers != 0 && !IsBlinking && StateMachine.CurrentState is not VudOverState_Rolling && !IsFoeAt(default)) feet.OverlookedLayers = 0;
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

    private static Vector3 MainAxisOf(Vector3 way) => MathF.Abs(way.X) > MathF.Abs(way.Z) ? new(MathF.Sign(way.X), 0, 0) : new(0, 0, MathF.Sign(way.Z));

    /// <summary>No thumb points exactly along an axis: who walks roughly into the face of a box pushes it straight on, and doesn't slide off round its corner.</summary>
    private Vector3 StraightIntoBox(Vector3 way)
    {
        var straight = MainAxisOf(way);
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

    public bool IsAiming => FishingRod.IsAiming;
    public bool IsAimingWithPointer => IsAiming && mAim.FollowsMouse && LastInputOrigin.Instance.LastInput == LastInputOrigin.eInputOrigin.Mouse;

    public Vector3 NormalizedOffset => !IsAiming ? mWalkNormalizedDirectionForCamera
        : IsAimingWithPointer ? default
        : LookingAngleInRadians.Build3DDirection();

    public float CameraOffset => CAMERA_OFFSET;
    public float CameraOffsetVelocity => IsAiming ? CAMERA_OFFSET_VELOCITY_WHEN_AIMING : IsTeleportingByHatch ? mCurrentCameraOffsetVelocityTeleporting : CAMERA_OFFSET_VELOCITY;
    public float? CameraFollowTime => IsAiming ? CAMERA_FOLLOW_TIME_WHEN_AIMING : IsTeleportingByHatch ? mCurrentCameraFollowTimeTeleporting : CAMERA_FOLLOW_TIME;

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
