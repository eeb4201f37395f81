namespace vorel.Corvane.Particles;

/// <summary>What flies off a prop that is hit, and in which colour; without one it keeps its own.</summary>
public sealed class ParticleDatapack
{
    public ParticleDatapack() { }

    public ParticleDatapack(PropEffectType propEffectType, Color? color) => (PropEffectType, Color) = (propEffectType, color);

    public PropEffectType? PropEffectType { get; private set; }
    public Color? Color { get; private set; }

    public void SetEffect(PropEffectType? effect) => PropEffectType = effect;
    public void SetColor(Color? color) => Color = color;
}

/// <summary>Lets pieces fly off props, away from the blow.</summary>
public static class PropParticleEffectMaker
{
    private static readonly ParticleAlias[] sAliases =
    [
        ParticleAlias.BushHit, ParticleAlias.StoneHit, ParticleAlias.BushCutted, ParticleAlias.SmallSkullHit, ParticleAlias.PlantWallParticle,
        ParticleAlias.HitTotemParticle, ParticleAlias.CutTotem01Particle, ParticleAlias.CutTotem02Particle, ParticleAlias.SpikeGroundBrokenParticle,
        ParticleAlias.UnbreakableSpikeBrokenParticle, ParticleAlias.BubbleExplodeParticle, ParticleAlias.MushroomCutted, ParticleAlias.SignBroken,
        ParticleAlias.RockExplosion, ParticleAlias.CrateDestroy, ParticleAlias.VaseDestroy, ParticleAlias.BarrelDestroy, ParticleAlias.Fish01Destroy,
        ParticleAlias.Fish02Destroy, ParticleAlias.FruitBagDestroy, ParticleAlias.BarrelCityDestroy, ParticleAlias.BarrelLiquidCityDestroy,
        ParticleAlias.CrateCityDestroy, ParticleAlias.MushroomCutted_DungeonDesert,
    ];

    public static ParticleDatapack NullColorParticleDatapack { get; } = new();

    public static ParticleAlias GetParticle(PropEffectType type) => (uint)type < (uint)sAliases.Length ? sAliases[(int)type] : ParticleAlias.None;

    public static void Emit(PropEffectType type, Vector3 position, Vector3 direction, bool flipParticle)
    {
        NullColorParticleDatapack.SetEffect(type);
        Emit(NullColorParticleDatapack, position, direction, flipParticle);
    }

    /// <param name="direction">The way over the ground that the pieces take. Templates let them fly towards the viewer.</param>
    public static void Emit(ParticleDatapack datapack, Vector3 position, Vector3 direction, bool flipParticle)
    {
        if (datapack.PropEffectType is not { } type || ParticleRetriever.GetParticle(GetParticle(type)) is not { } particles) return;
        var copy = particles.Object;
        copy.Position = position;
        var angles = copy.LocalEulerAngles;
        float way = new Vector2(direction.X, direction.Z).GetAngle() * (180 / MathF.PI);
        copy.LocalEulerAngles = angles with { Y = -(way + 90) };
        if (flipParticle) copy.LocalScale *= new Vector3(-1, 1, 1);
        if (datapack.Color is { } color) copy.Find<SetRandomParticleColor>().Alive()?.PaintColor(color);
        particles.Restart();
    }
}
