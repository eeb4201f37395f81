/// <summary>Hands out effects by name.</summary>
public static class ParticleRetriever
{
    /// <summary>Makes ready what a place needs; null for scenes that are none.</summary>
    public static void CreatePools(AreaData? area) { }
}
