namespace vorel.Utils;

public static class ParticleSystemExtensions
{
    /// <summary>What flies already flies on.</summary>
    public static void SetEmissionEnabled(this ParticleEmitter particleSystem, bool enabled) => particleSystem.Emits = enabled;

    public static void Restart(this ParticleEmitter particleSystem) => particleSystem.Restart(withChildren: true);

    /// <summary>With those below it.</summary>
    public static void SetLoopParticle(this ParticleEmitter particleSystem, bool activate)
    {
        foreach (var system in WithActiveOnesBelow(particleSystem)) system.Loops = activate;
    }

    /// <inheritdoc cref="SetLoopParticle"/>
    public static void SetPreWarmParticle(this ParticleEmitter particleSystem, bool activate)
    {
        foreach (var system in WithActiveOnesBelow(particleSystem)) system.Prewarms = activate;
    }

    internal static List<ParticleEmitter> WithActiveOnesBelow(Component component)
    {
        var systems = new List<ParticleEmitter>();
        component.Object.FindAllBelow(systems);
        return systems;
    }
}
