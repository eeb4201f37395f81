/// <summary>A rectangle of the ground; the second number of each corner is Z.</summary>
[ContentData]
public sealed class Ranges
{
    [Content("south-west corner: X and Z in the world")] private Vector2 _minRange;
    [Content("north-east corner: X and Z in the world")] private Vector2 _maxRange;

    public Vector2 MinRange => _minRange;
    public Vector2 MaxRange => _maxRange;

    public Vector3 Clamp(Vector3 position)
    {
        var inside = Vector2.Clamp(new(position.X, position.Z), _minRange, _maxRange);
        return new(inside.X, 0, inside.Y);
    }

    /// <summary>The edges not included.</summary>
    public bool Contains(Vector3 position) =>
        position.X > _minRange.X && position.X < _maxRange.X && position.Z > _minRange.Y && position.Z < _maxRange.Y;
}

/// <summary>The part of an arena's floor that a boss may use.</summary>
public sealed class QuadRanges : Behaviour
{
    [Content("rectangles that make up the floor")] private List<Ranges> _accessibleRanges = [];

    public List<Ranges> AccessibleRanges => _accessibleRanges;

    /// <summary>Anywhere on the floor; the middle of the world when there is none.</summary>
    public Vector3 TryGetValidPositionRandom()
    {
        if (_accessibleRanges.Count == 0) return default;
        var range = _accessibleRanges[RandomSource.Range(0, _accessibleRanges.Count)];
        return new(RandomSource.Range(range.MinRange.X, range.MaxRange.X), 0, RandomSource.Range(range.MinRange.Y, range.MaxRange.Y));
    }

    /// <summary>The nearest place on the floor.</summary>
    public Vector3 ClampPosition(Vector3 position)
    {
        if (_accessibleRanges.Count == 0) throw new InvalidOperationException($"\"{Name}\" has no accessible ranges: its scene must give it at least one");
        var nearest = _accessibleRanges[0].Clamp(position);
        foreach (var range in _accessibleRanges)
        {
            var candidate = range.Clamp(position);
            if (position.GetDistanceSquared(candidate) < position.GetDistanceSquared(nearest)) nearest = candidate;
        }
        return nearest;
    }

    public bool IsInsideAccessibleArea(Vector3 position)
    {
        foreach (var range in _accessibleRanges)
            if (range.Contains(position)) return true;
        return false;
    }
}
