namespace Corvane.Engine;

/// <summary>Knows where one can walk, and the way there.</summary>
public sealed class Navigation
{
    internal void Update() { }
}
