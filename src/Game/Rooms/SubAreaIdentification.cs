/// <summary>Where a room lies on the grid, and where the hero can enter it. Two are equal when they lie in the same place.</summary>
/// <param name="width">The grid lines where it begins and ends, from west to east.</param>
/// <param name="height">The same from south to north.</param>
public sealed class SubAreaIdentification((int X, int Y) width, (int X, int Y) height, params SpawnPoint[] spawnPoints)
{
    public (int X, int Y) Width { get; } = width;
    public (int X, int Y) Height { get; } = height;
    public IReadOnlyList<SpawnPoint> SpawnPoints { get; } = spawnPoints;

    /// <summary>As the scene calls it.</summary>
    public string Name { get; init; } = "";

    /// <summary>The room itself, once the level is divided into rooms.</summary>
    public SubArea? ThisSubArea { get; set; }

    public override bool Equals(object? other) => other is SubAreaIdentification area && area.Width == Width && area.Height == Height;

    public override int GetHashCode() => HashCode.Combine(Width, Height);

    public override string ToString() => Name;
}

public enum SpawnPointTypes { Areapoint, Checkpoint, Waypoint, ChallengePortal }

/// <summary>Where the hero can appear in a room.</summary>
/// <param name="position">East and north of the room's south-west corner; units.</param>
public sealed class SpawnPoint(char letter, Vector2 position, SpawnPointTypes type = SpawnPointTypes.Areapoint)
{
    public char SpawnPointLetter { get; } = char.ToUpperInvariant(letter);
    public SpawnPointTypes SpawnPointType { get; } = type;

    /// <summary>In the world.</summary>
    public Vector3 NormalizedPosition(SubArea room) => room.Bounds.Min + new Vector3(position.X, 0, position.Y);
}
