namespace vorel.Utils;

/// <summary>Tells when the particles of its object begin and end.</summary>
public sealed class ParticleSystemEvents : Behaviour
{
    private ParticleEmitter mParticleSystem = null!;
    private bool? mIsAlive;                                  // none before the first look, which tells nobody

    public delegate void ParticleSystemHandler(ParticleEmitter particleSystem);

    public event ParticleSystemHandler? OnStartPlaying, OnFinishedPlaying;

    protected override void OnCreated() =>
        mParticleSystem = Find<ParticleEmitter>() ?? throw new InvalidOperationException($"\"{Name}\" has no ParticleEmitter to watch");

    protected override void OnLateFrame()
    {
        bool isAlive = mParticleSystem.IsAnyAlive, hasChanged = mIsAlive is { } before && before != isAlive;
        mIsAlive = isAlive;
        if (hasChanged) (isAlive ? OnStartPlaying : OnFinishedPlaying)?.Invoke(mParticleSystem);
    }
}
