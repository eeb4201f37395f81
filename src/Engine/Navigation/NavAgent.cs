namespace Corvane.Engine;

/// <summary>
/// Asks for ways in the name of its object. It never moves the object by itself, and while it is off it finds no way: whoever
/// jumps, flies or is carried switches it off.
/// </summary>
public sealed class NavAgent : Behaviour
{
    public Vector3 Position => Object.Position;

    /// <summary>The way as corners, the first being the object's own place. False while the agent is off, or without walkable ground at one of the ends.</summary>
    public bool TryFindPath(Vector3 to, List<Vector3> corners, out PathStatus status)
    {
        corners.Clear();
        status = IsRunning ? World.Navigation.Find(Position, to, corners) : PathStatus.Invalid;
        return status != PathStatus.Invalid;
    }

    /// <summary>The same without the corners, for searches that try many places.</summary>
    public PathStatus StatusTo(Vector3 to) => IsRunning ? World.Navigation.Status(Position, to) : PathStatus.Invalid;
}
