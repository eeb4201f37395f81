/// <summary>What the 32 layers of colliders are for. Content names them too.</summary>
public enum PhysicsLayers
{
    /// <summary>What stands in the way and is tall: hooks and missiles end there.</summary>
    Scenery = 8,
    /// <summary>Ground that nobody walks on, but that one can throw over: water, bog.</summary>
    Ground = 20,
}
