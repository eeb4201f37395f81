namespace Corvane.Engine;

/// <summary>Steps all particles that fly, once a frame.</summary>
public sealed class Particles
{
    internal void Update() { }
}
