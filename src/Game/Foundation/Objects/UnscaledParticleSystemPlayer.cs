namespace vorel.Utils;

/// <summary>Plays the particles of its object while the game's time stands still, and tells when they are over.</summary>
public sealed class UnscaledParticleSystemPlayer : Behaviour
{
    private ParticleEmitter mParticleSystem = null!;
    private bool mIsPlaying;
    private float mTime;                                     // seconds
    private float? mBiggestDuration;                         // of those that don't loop; none when all do

    public delegate void UnscaledParticleSystemPlayerHandler(UnscaledParticleSystemPlayer player);

    public event UnscaledParticleSystemPlayerHandler? Finished;

    protected override void OnCreated()
    {
        mParticleSystem = Find<ParticleEmitter>() ?? throw new InvalidOperationException($"\"{Name}\" has no ParticleEmitter to play");
        foreach (var system in ParticleSystemExtensions.WithActiveOnesBelow(this))
            if (!system.Loops) mBiggestDuration = MathF.Max(mBiggestDuration ?? 0, system.Duration);
    }

    /// <summary>From the beginning.</summary>
    public void Play()
    {
        mIsPlaying = true;
        mTime = 0;
        mParticleSystem.Simulate(0);
    }

    /// <summary>Holds the particles where they are.</summary>
    public void Stop() => mIsPlaying = false;

    protected override void OnFrame()
    {
        if (!mIsPlaying) return;
        mTime += Clock.UnscaledDelta;
        mParticleSystem.Simulate(Clock.UnscaledDelta, restart: false);
        if (!(mTime >= mBiggestDuration)) return;
        mIsPlaying = false;
        Finished?.Invoke(this);
    }
}
