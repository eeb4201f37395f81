/// <summary>Of objects in rooms: they wake, act and sleep with the rooms that they stand in.</summary>
public sealed class AreaObjectLifetimeController : BaseObjectLifetimeController
{
    private Bounds? mBounds;

    /// <summary>Taken once. Null as long as there is nothing to be seen of it.</summary>
    public Bounds? Bounds => mBounds ??= FindBounds();

    /// <summary>
    /// The box around all that is seen of it, and the ground that its upright picture hides: a roof that rises over the northern border is
    /// seen from both rooms. So is what lies right behind that border, where the camera shows the heads of those who stand at it. To the
    /// west and east it looks further, but only scenery belongs to both rooms there: what acts stays in its own, and fades in and out.
    /// </summary>
    public Bounds? FindBounds()
    {
        var renderers = new List<Renderer>();
        Object.FindAllBelow(renderers);
        bool isAmbience = FindAbove<Ambience>() is not null;
        float aside = Find<IActsInRoom>() is null or { StaysAsItIs: true } ? GameCamera.LOOK_ASIDE : 0;
        Bounds? all = null;
        foreach (var renderer in renderers)
        {
            if (renderer is TrailRenderer || renderer is ParticleEmitter && !isAmbience) continue;
            var (min, max) = renderer.Bounds;
            var seen = new Bounds(min - new Vector3(aside, 0, GameCamera.HEADROOM), max + new Vector3(aside, 0, MathF.Max(0, max.Y)));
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
