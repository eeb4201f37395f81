namespace vorel.Corvane.Particles;

/// <summary>The star of every blow that lands.</summary>
public static class CombatHitMaker
{
    public static void Create(Vector3 position) => ParticleRetriever.Emit(ParticleAlias.CombatHit, position);
}
