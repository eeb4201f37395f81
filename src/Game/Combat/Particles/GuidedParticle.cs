/// <summary>
/// Particles that burst out and then fly to somebody who moves: the energy that the hero's companion draws from a foe. The callback
/// comes when all are gone, whether they arrived or not.
/// </summary>
public sealed class GuidedParticle : Behaviour
{
    private const float DISTANCE_OF_DESTINY_FOR_DESTROY_PARTICLE = 15;        // half the side of the box in which they are absorbed

    [Content("how long they fly freely first; seconds")] private float _updateStartTime = 0.4f;
    [Content("at full speed, which is reached within a second; units a second")] private int _velocity = 900;

    private ParticleEmitter mParticleSystem = null!;
    private float[] mDelayTime = [];                                           // by place among the living: how fast each one starts, 0 to 1
    private float mCountTime;                                                  // seconds since they know their target
    private bool mCanUpdate, mBeingAbsorbed;
    private SceneObject? mTargetTransform;
    private Semaphore? mTargetSemaphore;
    private SchedulePayload? mScheduleUpdateParticle;

    /// <summary>Called once, and forgotten.</summary>
    public Action? EnergyAbsorbed { get; set; }

    /// <param name="semaphore">Of the target: locked while it absorbs.</param>
    /// <returns>None only while a scene loads.</returns>
    public static GuidedParticle? Create(ParticleAlias particleAlias, Vector3 origin, SceneObject target, Action onEnergyAbsorbed, Semaphore? semaphore = null)
    {
        if (ParticleRetriever.GetParticle(particleAlias)?.Find<GuidedParticle>() is not { } guided) return null;
        guided.EnergyAbsorbed += onEnergyAbsorbed;
        guided.Object.Position = origin;
        (guided.mTargetTransform, guided.mTargetSemaphore) = (target, semaphore);
        return guided;
    }

    protected override void OnCreated()
    {
        mParticleSystem = Find<ParticleEmitter>()!;
        mDelayTime = new float[mParticleSystem.Most];
        foreach (ref float delay in mDelayTime.AsSpan()) delay = RandomSource.Range(0f, 1f);
    }

    protected override void OnEnabled() =>
        mScheduleUpdateParticle = this.After(_updateStartTime, SetOut);

    private void SetOut() => (mCanUpdate, mCountTime) = (true, 0);

    protected override void OnFrame()
    {
        if (!mCanUpdate || !mTargetTransform) return;
        mCountTime += Clock.Delta;
        var target = mTargetTransform.Position;
        var living = mParticleSystem.Living;
        for (int i = 0; i < living.Length; i++)
        {
            var way = target - living[i].Position;
            float speed = Math.Clamp(mDelayTime[i] + mCountTime, 0, 1) * _velocity;
            living[i].Position += Unit(way) * MathF.Min(speed * Clock.Delta, way.Length());
            if (!IsInside(target - living[i].Position)) continue;
            living[i].Remaining = 0;
            BeginToAbsorb();
        }
    }

    private static Vector3 Unit(Vector3 way) => way.Length() < 0.00001f ? default : Vector3.Normalize(way);

    private static bool IsInside(Vector3 way)
    {
        var distance = Vector3.Abs(way);
        return MathF.Max(distance.X, MathF.Max(distance.Y, distance.Z)) < DISTANCE_OF_DESTINY_FOR_DESTROY_PARTICLE;
    }

    private void BeginToAbsorb()
    {
        if (mBeingAbsorbed) return;
        mBeingAbsorbed = true;
        mTargetSemaphore?.AddLock();
    }

    public void CheckEnergyBeingAbsorbed()
    {
        if (!mBeingAbsorbed) return;
        mBeingAbsorbed = false;
        mTargetSemaphore?.RemoveLock();
    }

    public void OnEnergyAbsorbed()
    {
        var absorbed = EnergyAbsorbed;
        EnergyAbsorbed = null;
        absorbed?.Invoke();
    }

    protected override void OnDisabled()
    {
        mCanUpdate = false;
        mScheduleUpdateParticle?.Stop();
        CheckEnergyBeingAbsorbed();
        OnEnergyAbsorbed();
    }
}
