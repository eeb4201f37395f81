namespace Corvane.Engine;

/// <summary>A shape that others notice (trigger) or that stands in their way (solid).</summary>
public abstract class Collider : Component
{
    [Content("noticed, but in nobody's way")] public bool IsTrigger { get; set; }

    /// <summary>The box around the shape in the world, also while it is off.</summary>
    public abstract Bounds Bounds { get; }
}
