/// <summary>Of objects in rooms: they wake, act and sleep with the rooms that they stand in.</summary>
public sealed class AreaObjectLifetimeController : BaseObjectLifetimeController
{
    private static readonly Vector3 sView = new(GameCamera.LOOK_ASIDE, 0, GameCamera.HEADROOM + GameCamera.LOOK_NORTH);

    private Bounds? mBounds;

    [Content("it only stands there: it is awake in all rooms from which it is seen")] public bool IsScenery { get; set; }

    /// <summary>Taken once. Null as long as there is nothing to be seen of it.</summary>
    public Bounds? Bounds => mBounds ??= FindBounds();

    /// <summary>
    /// The box around all that is seen of it. What acts belongs to the ground that it stands on, however tall it is, and fades in and out.
    /// Scenery belongs to all rooms whose picture it reaches into: a roof that rises over the northern border hides ground behind it, the
    /// camera shows the heads of those who stand at that border, and it looks a little into the rooms around.
    /// </summary>
    public Bounds? FindBounds()
    {
        var renderers = new List<Renderer>();
        Object.FindAllBelow(renderers);
        bool isAmbience = FindAbove<Ambience>() is not null;
        Bounds? all = null;
        foreach (var renderer in renderers)
        {
            if (renderer is TrailRenderer || renderer is ParticleEmitter && !isAmbience) continue;
            var (min, max) = renderer.Bounds;
            var seen = IsScenery ? new Bounds(min - sView, max + new Vector3(GameCamera.LOOK_ASIDE, 0, GameCamera.LOOK_SOUTH + MathF.Max(0, max.Y))) : new Bounds(min, max);
            all = all?.With(seen) ?? seen;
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
