namespace Corvane.Engine;

/// <summary>Steps all running animators, once a frame.</summary>
public sealed class Animators
{
    internal void Update() { }
}
