namespace vorel.Corvane.Particles;

public static class CombatHitMaker
{
    /// <summary>Shows that a blow has hit somebody there.</summary>
    public static void Create(Vector3 position) { }
}
