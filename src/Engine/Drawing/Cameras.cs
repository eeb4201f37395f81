namespace Corvane.Engine;

/// <summary>All cameras and all that they may see.</summary>
public sealed class Cameras
{
    internal void Add(Renderer renderer) { }
    internal void Remove(Renderer renderer) { }
    internal void Update() { }
}
