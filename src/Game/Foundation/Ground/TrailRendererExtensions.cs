namespace vorel.Corvane;

public static class TrailRendererExtensions
{
    /// <summary>Hangs the trail onto something that flies and lets it begin anew there.</summary>
    public static void PlayInChildren(this TrailRenderer trailRenderer, SceneObject parent)
    {
        trailRenderer.Object.SetParent(parent);
        trailRenderer.Object.LocalPosition = default;
        trailRenderer.Clear();
    }
}
