public static class NavMeshAgentFabric
{
    /// <summary>An agent that finds ways and never moves anybody.</summary>
    public static NavAgent Create(SceneObject gameObject) => gameObject.Add<NavAgent>();
}
