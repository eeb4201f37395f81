/// <summary>Makes ready what a scene will take out of its pools.</summary>
public static class PoolInitializer
{
    /// <param name="sceneName">The present one if it is empty. Scenes that are no place of the world get what every scene has.</param>
    public static void GeneratePools(string? sceneName = null)
    {
        var area = AreaData.FindAreaBySceneName(string.IsNullOrEmpty(sceneName) ? World.Current.SceneName : sceneName);
        PoolDatabaseAsset.Instance.CreatePoolsUsingDatabase(area);
        ParticleRetriever.CreatePools(area);
    }
}
