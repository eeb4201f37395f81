/// <summary>Of objects in rooms: they wake, act and sleep with the rooms that they stand in.</summary>
public sealed class AreaObjectLifetimeController : BaseObjectLifetimeController
{
    private Bounds? mBounds;

    /// <summary>Taken once. Null as long as there is nothing to be seen of it.</summary>
    public Bounds? Bounds => mBounds ??= FindBounds();

    /// <summary>The box around all that is seen of it.</summary>
    public Bounds? FindBounds()
    {
        var renderers = new List<Renderer>();
        Object.FindAllBelow(renderers);
        bool isAmbience = FindAbove<Ambience>() is not null;
        Bounds? all = null;
        foreach (var renderer in renderers)
        {
            if (renderer is TrailRenderer || renderer is ParticleEmitter && !isAmbience) continue;
            all = all?.With(renderer.Bounds) ?? renderer.Bounds;
        }
        return all;
    }

    /// <summary>What stands in the way, or else whatever collider it has.</summary>
    public Collider? FindCollider()
    {
        var colliders = new List<Collider>();
        Object.FindAllBelow(colliders);
        return colliders.First(collider => collider.Object.Layer == NewConstants.LayerNumbers.SCENARIO_SCENE) ?? colliders.First();
    }
}
