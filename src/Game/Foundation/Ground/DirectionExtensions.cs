namespace vorel.Corvane;

/// <summary>Directions, angles (in radians, from East towards North) and vectors on the ground, and the way from one to the other.</summary>
public static class DirectionExtensions
{
    public const float EAST_ANGLE = 0;
    public const float NORTHEAST_ANGLE = MathF.PI / 4;
    public const float NORTH_ANGLE = MathF.PI / 2;
    public const float NORTHWEST_ANGLE = 3 * MathF.PI / 4;
    public const float WEST_ANGLE = MathF.PI;
    public const float SOUTHWEST_ANGLE = 5 * MathF.PI / 4;
    public const float SOUTH_ANGLE = 3 * MathF.PI / 2;
    public const float SOUTHEAST_ANGLE = 7 * MathF.PI / 4;

    /// <summary>Between these one looks north with the back to the viewer; everywhere else south.</summary>
    public const float SPECIAL_MINIMUM_NORTH_ANGLE = MathF.PI / 6, SPECIAL_MAXIMUM_NORTH_ANGLE = 5 * MathF.PI / 6;

    // Only nearly straight directions count as straight, everything else is a diagonal. Radians, written out: computed ones round
    // differently, and the borders themselves would fall into the neighbouring sector.
    public static readonly Range EAST_ANGLE_INTERVAL = new(6.2482786f, 0.034906585f);     // 358 to 2 degrees
    public static readonly Range NORTHEAST_ANGLE_INTERVAL = new(0.034906585f, 1.5358897f);     // 2 to 88 degrees
    public static readonly Range NORTH_ANGLE_INTERVAL = new(1.5358897f, 1.6057029f);     // 88 to 92 degrees
    public static readonly Range NORTHWEST_ANGLE_INTERVAL = new(1.6057029f, 3.106686f);     // 92 to 178 degrees
    public static readonly Range WEST_ANGLE_INTERVAL = new(3.106686f, 3.1764991f);     // 178 to 182 degrees
    public static readonly Range SOUTHWEST_ANGLE_INTERVAL = new(3.1764991f, 4.677482f);     // 182 to 268 degrees
    public static readonly Range SOUTH_ANGLE_INTERVAL = new(4.677482f, 4.7472954f);     // 268 to 272 degrees
    public static readonly Range SOUTHEAST_ANGLE_INTERVAL = new(4.7472954f, 6.2482786f);     // 272 to 358 degrees

    private const float DIAGONAL = 0.70710677f;

    public static readonly Vector3 EAST_DIRECTION_VECTOR = new(1, 0, 0);
    public static readonly Vector3 NORTHEAST_DIRECTION_VECTOR = new(DIAGONAL, 0, DIAGONAL);
    public static readonly Vector3 NORTH_DIRECTION_VECTOR = new(0, 0, 1);
    public static readonly Vector3 NORTHWEST_DIRECTION_VECTOR = new(-DIAGONAL, 0, DIAGONAL);
    public static readonly Vector3 WEST_DIRECTION_VECTOR = new(-1, 0, 0);
    public static readonly Vector3 SOUTHWEST_DIRECTION_VECTOR = new(-DIAGONAL, 0, -DIAGONAL);
    public static readonly Vector3 SOUTH_DIRECTION_VECTOR = new(0, 0, -1);
    public static readonly Vector3 SOUTHEAST_DIRECTION_VECTOR = new(DIAGONAL, 0, -DIAGONAL);

    private readonly record struct Sector(Direction Direction, float Angle, Vector3 Offset, Range Interval);

    private static readonly Sector[] sSectors =
    [
        new(Direction.North | Direction.East, NORTHEAST_ANGLE, NORTHEAST_DIRECTION_VECTOR, NORTHEAST_ANGLE_INTERVAL),
        new(Direction.North, NORTH_ANGLE, NORTH_DIRECTION_VECTOR, NORTH_ANGLE_INTERVAL),
        new(Direction.North | Direction.West, NORTHWEST_ANGLE, NORTHWEST_DIRECTION_VECTOR, NORTHWEST_ANGLE_INTERVAL),
        new(Direction.West, WEST_ANGLE, WEST_DIRECTION_VECTOR, WEST_ANGLE_INTERVAL),
        new(Direction.South | Direction.West, SOUTHWEST_ANGLE, SOUTHWEST_DIRECTION_VECTOR, SOUTHWEST_ANGLE_INTERVAL),
        new(Direction.South, SOUTH_ANGLE, SOUTH_DIRECTION_VECTOR, SOUTH_ANGLE_INTERVAL),
        new(Direction.South | Direction.East, SOUTHEAST_ANGLE, SOUTHEAST_DIRECTION_VECTOR, SOUTHEAST_ANGLE_INTERVAL),
        new(Direction.East, EAST_ANGLE, EAST_DIRECTION_VECTOR, EAST_ANGLE_INTERVAL),
    ];

    private static Sector? SectorOf(Direction direction)
    {
        direction = WithoutOpposites(direction);
        foreach (var sector in sSectors)
            if (sector.Direction == direction) return sector;
        return null;
    }

    /// <summary>Of opposite directions, North goes before South and, on a diagonal, West before East.</summary>
    private static Direction WithoutOpposites(Direction direction)
    {
        if ((direction & Direction.North) != 0) direction &= ~Direction.South;
        bool isDiagonal = (direction & (Direction.North | Direction.South)) != 0;
        return isDiagonal && (direction & Direction.West) != 0 ? direction & ~Direction.East : direction;
    }

    /// <summary>-1 for no direction.</summary>
    public static float GetAngleInRadians(this Direction direction) => SectorOf(direction)?.Angle ?? -1;

    /// <summary>A vector of length 1; zero for no direction.</summary>
    public static Vector3 GetNormalizedOffset(this Direction direction) => SectorOf(direction)?.Offset ?? default;

    /// <summary>The one of four sides that a figure shows when it looks there.</summary>
    public static Direction GetDirectionToFace(this Direction facingDirections)
    {
        if ((facingDirections & Direction.West) != 0) return Direction.West;
        if ((facingDirections & Direction.East) != 0) return Direction.East;
        return facingDirections == Direction.North ? Direction.North : Direction.South;
    }

    /// <summary>East or West; East for straight ahead.</summary>
    public static Direction GetDirectionFromOffset(this Vector3 offset) => offset.X >= 0 ? Direction.East : Direction.West;

    public static Direction GetDirectionFromAngleFor2Directions(this float angleInRadians) =>
        angleInRadians.NormalizeAngleInRadians() is > SOUTH_ANGLE or <= NORTH_ANGLE ? Direction.East : Direction.West;

    /// <summary>One of the four directions when the angle is nearly straight, otherwise a diagonal.</summary>
    public static Direction GetDirectionFromAngleFor4Directions(this float angleInRadians)
    {
        float angle = angleInRadians.NormalizeAngleInRadians();
        if (angle >= EAST_ANGLE_INTERVAL.Minimum || angle < EAST_ANGLE_INTERVAL.Maximum) return Direction.East;
        foreach (var sector in sSectors)
            if (sector.Interval.ContainsExcludingMaximum(angle)) return sector.Direction;
        return Direction.None;
    }

    public static Direction GetNorthOrSouthDirection(this float angleInRadians) =>
        angleInRadians.NormalizeAngleInRadians() is > SPECIAL_MINIMUM_NORTH_ANGLE and < SPECIAL_MAXIMUM_NORTH_ANGLE ? Direction.North : Direction.South;

    public static bool TryCheckIfLookingToDirection(this Direction direction, Direction directionToCheck) => (direction & directionToCheck) == directionToCheck;
}
