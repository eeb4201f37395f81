/// <summary>Gives its object back to the pool when the last particle on and below it has died.</summary>
public sealed class OneShotParticleDestroyer : Behaviour
{
    private ParticleEmitter? mParticleSystem;
    private PoolElement mPoolElement = null!;

    protected override void OnCreated()
    {
        mParticleSystem = Find<ParticleEmitter>();
        mPoolElement = Find<PoolElement>()!;
    }

    protected override void OnLateFrame()
    {
        if (!mParticleSystem || !mParticleSystem.IsAnyAlive) mPoolElement.OnPoolElementActionFinished();
    }
}
