namespace Corvane.Engine;

/// <summary>Moves bodies, keeps them out of walls, tells who touches whom, and answers questions about shapes.</summary>
public sealed class Physics
{
    internal void Step(float seconds) { }
}
