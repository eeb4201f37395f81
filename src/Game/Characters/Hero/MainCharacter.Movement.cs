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

    public Vector3 NormalizedOffset => FishingRod.IsAiming ? LookingAngleInRadians.Build3DDirection() : mWalkNormalizedDirectionForCamera;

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
