using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;

/// <summary>
/// Mud as a force that pushes on and fades. Nobody has it now, as the hero's mud is four buffs (<see cref="MainCharacter.TryApplyMudBuff"/>):
/// for ground that is more slippery, add it beside the <see cref="Runner"/> and move the character by <see cref="CurrentAcceleration"/>.
/// </summary>
public sealed class MudAccelerator : Behaviour
{
    [Content("times the acceleration time")] private float _accelMult = 20;
    [Content("times the decceleration time")] private float _deccelMult = 20;
    [Content("what is left of the force after each physics step")] private float _mudForceDecay = 0.95f;
    [Content("of each push")] private float _forceIntensity = 0.1f;
    [Content("times the maximum velocity")] private float _maxVelocityMult = 2;

    private Runner mRunner = null!;
    private MainCharacterConfiguration mConfiguration = null!;
    private Action? mOnStop;
    private Vector3? mStartingVelocity;

    public Vector3 CurrentAcceleration { get; private set; }

    protected override void OnCreated() => Enabled = false;

    /// <summary>The force with which the next mud begins, instead of the character's own velocity.</summary>
    public void OverrideStartingVelocity(Vector3 velocity) => mStartingVelocity = velocity;

    public void SteppedOnMud(Runner runner, MainCharacterConfiguration configuration, Action? onStop)
    {
        (mRunner, mConfiguration, mOnStop) = (runner, configuration, onStop);
        Configure(_maxVelocityMult, _accelMult, _deccelMult);
        Enabled = true;
        CurrentAcceleration = mStartingVelocity ?? Shortened(runner.Find<Character>()!.Velocity, configuration.MaximumVelocity * Clock.FIXED_DELTA);
        mStartingVelocity = null;
    }

    public void LeftMud()
    {
        if (!Enabled) return;
        Configure(1, 1, 1);
        Enabled = false;
    }

    public void AddVelocity(Vector3 direction) => CurrentAcceleration += direction * _forceIntensity;

    protected override void OnFixedStep() => CurrentAcceleration *= _mudForceDecay;

    private void Configure(float velocity, float acceleration, float decceleration) => mRunner.Configure(mConfiguration.StartingWalkVelocity,
        mConfiguration.MaximumVelocity * velocity, mConfiguration.AccelerationTime * acceleration, mConfiguration.DeccelerationTime * decceleration, mOnStop);

    private static Vector3 Shortened(Vector3 vector, float length) => vector.Length() > length ? Vector3.Normalize(vector) * length : vector;
}
