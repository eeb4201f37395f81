namespace Corvane.Engine;

/// <summary>Steps all particles that fly, once a frame.</summary>
public sealed class Particles
{
    private readonly CallbackList mEmitters = new();

    /// <summary>Dust must not change what the game's own chance brings.</summary>
    internal Random Dice { get; } = new(1);

    internal void Add(ParticleEmitter emitter) => emitter.Place = mEmitters.Add(emitter);

    internal void Remove(ParticleEmitter emitter)
    {
        if (emitter.Place >= 0) mEmitters.Remove(emitter.Place);
        emitter.Place = -1;
    }

    internal void Update()
    {
        mEmitters.Tidy(static (component, slot) => ((ParticleEmitter)component).Place = slot);
        int at = 0, count = mEmitters.Count;
        while (at < count)
        {
            try { while (at < count) ((ParticleEmitter?)mEmitters[at++])?.Step(); }
            catch (Exception e) { World.Failed(mEmitters[at - 1], nameof(ParticleEmitter), e); }
        }
    }
}
