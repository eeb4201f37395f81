namespace vorel.Corvane.Characters;

public enum RunnerState { Stopped, Accelerating, Breaking }

/// <summary>The hero's legs. They take a moment to bring him up to his speed, to turn him, and to stop him; on mud they take long.</summary>
public sealed class Runner : Behaviour
{
    private const float SHORTEST_VELOCITY = 1e-5f;               // units a second; what is less has no direction

    private Character mCharacter = null!;
    private PausableBehaviour mPausableBehaviour = null!;
    private float mAccelerationTime, mDeccelerationTime;         // seconds, from rest to the maximum and back
    private Vector3 mNormalizedDirection;
    private Vector3 mNonDistortedVelocity;                       // as it looks: northwards as fast as eastwards
    private Action? mOnStop;

    /// <summary>Units a second eastwards.</summary>
    public float MaxVelocity { get; set; }
    public RunnerState CurrentState { get; private set; }
    public float CurrentAbsoluteVelocity { get; private set; }

    protected override void OnCreated()
    {
        mCharacter = Find<Character>()!;
        mPausableBehaviour = Find<PausableBehaviour>() ?? Object.Add<PausableBehaviour>();
    }

    /// <param name="initialVelocity">He always starts from rest.</param>
    public void Configure(float initialVelocity, float maxVelocity, float accelerationTime, float deccelerationTime, Action? onStop) =>
        (MaxVelocity, mAccelerationTime, mDeccelerationTime, mOnStop) = (maxVelocity, accelerationTime, deccelerationTime, onStop);

    public void Run(Vector3 normalizedDirection)
    {
        mNormalizedDirection = normalizedDirection;
        CurrentState = RunnerState.Accelerating;
    }

    public void BeginBreaking()
    {
        if (CurrentState == RunnerState.Accelerating) CurrentState = RunnerState.Breaking;
    }

    public void Stop()
    {
        if (CurrentState == RunnerState.Stopped) return;
        CurrentState = RunnerState.Stopped;
        CurrentAbsoluteVelocity = 0;
        mNonDistortedVelocity = default;
        mCharacter.Stop();
        mOnStop?.Invoke();
    }

    /// <summary>The next run begins at full speed.</summary>
    public void SetNonDistortedVelocity(Vector3 normalizedDirection) => mNonDistortedVelocity = normalizedDirection * MaxVelocity;

    protected override void OnFixedStep()
    {
        if (mPausableBehaviour.IsPaused || CurrentState == RunnerState.Stopped) return;
        mNonDistortedVelocity = CurrentState == RunnerState.Accelerating ? Accelerated(mNonDistortedVelocity) : Braked(mNonDistortedVelocity);
        CurrentAbsoluteVelocity = mNonDistortedVelocity.Length();
        mCharacter.SetAbsoluteVelocity(mNonDistortedVelocity);
        if (mCharacter.Velocity.IsStoppedOnlyXAndZ()) Stop();
    }

    private Vector3 Accelerated(Vector3 velocity)
    {
        velocity += mNormalizedDirection * (MaxVelocity * Clock.FIXED_DELTA / mAccelerationTime);
        float speed = velocity.Length();
        return speed > MaxVelocity ? velocity * (MaxVelocity / speed) : velocity;
    }

    private Vector3 Braked(Vector3 velocity)
    {
        float speed = velocity.Length();
        if (speed <= SHORTEST_VELOCITY) return default;
        var change = velocity * (-MaxVelocity * Clock.FIXED_DELTA / mDeccelerationTime / speed);
        return new(Braked(velocity.X, change.X), 0, Braked(velocity.Z, change.Z));
    }

    /// <summary>Never backwards.</summary>
    private static float Braked(float velocity, float change) => MathF.Abs(change) >= MathF.Abs(velocity) ? 0 : velocity + change;
}

/// <summary>What the hero's clips call at their frames, beside <see cref="MainCharacter.OnStepTook"/>.</summary>
public sealed class MainCharacterAnimationBridge : Behaviour
{
    private ArmorSkinReceiver mArmorSkinReceiver = null!;
    private WeaponSkinReceiver mWeaponSkinReceiver = null!;

    protected override void OnCreated() =>
        (mArmorSkinReceiver, mWeaponSkinReceiver) = (FindAbove<ArmorSkinReceiver>()!, FindAbove<WeaponSkinReceiver>()!);

    public void CameraShakeHammerSpecial() => GameCamera.Instance.Alive()?.CameraShake.StartShake(CustomCameraShake.Properties.EXPLOSION_SHAKE);

    public void RefreshArmorSprites() => mArmorSkinReceiver.RefreshSprites();
    public void RefreshWeaponSprite() => mWeaponSkinReceiver.RefreshSprites();
}
