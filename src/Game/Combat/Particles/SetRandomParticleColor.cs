/// <summary>Paints all particles of its effect at once, save those marked <see cref="WontBePainted"/>.</summary>
public sealed class SetRandomParticleColor : Behaviour
{
    private readonly List<ParticleEmitter> mParticlesSystem = [];

    protected override void OnCreated()
    {
        Object.FindAllBelow(mParticlesSystem, inactiveToo: true);
        mParticlesSystem.RemoveAll(system => system.Find<WontBePainted>());
    }

    /// <summary>Each keeps its own opacity.</summary>
    public void PaintColor(Color color)
    {
        foreach (var system in mParticlesSystem)
            (system.FirstColor, system.SecondColor) = (color.WithAlpha(system.FirstColor.A), color.WithAlpha(system.SecondColor.A));
    }
}
