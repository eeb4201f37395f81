using vorel.Corvane.Characters;

/// <summary>Finds places around a point that a character can walk to: to jump back, to appear, to throw something there.</summary>
public static class PositionCheck
{
    public const float DISTANCE_FROM_OBSTACLES = 150;            // units
    public const int OBSTACLE_MASK = 1 << NewConstants.LayerNumbers.SCENARIO_SCENE;

    private const int TRIES = 10;
    private const int ANGLE_STEP = 15;                           // degrees

    private static readonly Collider[] sObstacles = new Collider[1];

    /// <summary>Shares of the way from the least distance to the greatest, in the order in which to try them: the middle first, and never two near each other.</summary>
    public static ReadOnlySpan<float> Fractions => [0.5f, 0.9f, 0.1f, 0.4f, 0.6f, 0.8f, 0.2f, 0.7f, 0.3f];

    // ---- anywhere around

    /// <returns>The point itself if chance finds nothing.</returns>
    public static Vector3 GetValidPositionAroundPoint(Vector3 point, int offset, Character character, params ReadOnlySpan<PathStatus> pathStatus) =>
        TryFindByChance(point, Vector3.UnitX, offset, character, pathStatus) ?? point;

    /// <param name="firstDirection">Tried before chance.</param>
    /// <inheritdoc cref="GetValidPositionAroundPoint(Vector3, int, Character, ReadOnlySpan{PathStatus})"/>
    public static Vector3 GetValidPositionAroundPoint(Vector3 point, int offset, Character character, Vector3 firstDirection, params ReadOnlySpan<PathStatus> pathStatus)
    {
        var first = InRoom(character, point + firstDirection * offset);
        return CheckValidPosition(character, first, pathStatus) ? first : TryFindByChance(point, firstDirection, offset, character, pathStatus) ?? point;
    }

    private static Vector3? TryFindByChance(Vector3 point, Vector3 direction, int offset, Character character, ReadOnlySpan<PathStatus> pathStatus)
    {
        for (int i = 0; i < TRIES; i++)
        {
            int angle = RandomSource.Range(0, 360);
            direction = Turned(direction, RandomSource.Range(0, 2) == 0 ? angle : -angle);
            var candidate = InRoom(character, point + direction * (offset - 1));
            if (CheckValidPosition(character, candidate, pathStatus)) return candidate;
        }
        return null;
    }

    /// <summary>Whether a way of one of these kinds leads there.</summary>
    public static bool CheckValidPosition(Character character, Vector3 position, params ReadOnlySpan<PathStatus> pathStatus)
    {
        if (!character.NavigationAgent) return false;
        bool wasEnabled = character.NavigationAgent.Enabled;
        character.NavigationAgent.Enabled = true;
        bool isValid = character.CalculateNavigationPath(InRoom(character, position), pathStatus);
        character.NavigationAgent.Enabled = wasEnabled;
        return isValid;
    }

    // ---- in one direction, or as near to it as possible

    /// <param name="maxAngle">Degrees to either side.</param>
    /// <param name="validation">Whether the place will do; null for all.</param>
    /// <returns>Null if there is no room anywhere; the caller keeps to what he was about to do.</returns>
    public static Vector3? GetValidPositionAroundPoint(Vector3 point, int minOffset, int maxOffset, Character character, Vector3 firstDirection, float maxAngle, Predicate<Vector3>? validation)
    {
        if (TryFindInDirection(firstDirection) is { } straight) return straight;
        for (int angle = ANGLE_STEP; angle <= maxAngle; angle += ANGLE_STEP)
            if ((TryFindInDirection(Turned(firstDirection, angle)) ?? TryFindInDirection(Turned(firstDirection, -angle))) is { } found) return found;
        return null;

        Vector3? TryFindInDirection(Vector3 direction)
        {
            foreach (float share in Fractions)
            {
                var candidate = InRoom(character, point + direction * (int)(share * (maxOffset - minOffset) + minOffset));
                if (character.VerifyPathIsValid(candidate) != PathStatus.Invalid && validation?.Invoke(candidate) != false && IsFree(candidate)) return candidate;
            }
            return null;
        }
    }

    private static bool IsFree(Vector3 position) => World.Current.Physics.Overlap(Shape.Sphere(position, DISTANCE_FROM_OBSTACLES), sObstacles, OBSTACLE_MASK, triggersToo: false) == 0;

    private static Vector3 InRoom(Character character, Vector3 position) => character.ClampPositionToCurrentArea(position with { Y = 0 });

    /// <summary>From north to east.</summary>
    public static Vector3 Turned(Vector3 direction, float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * (MathF.PI / 180));
        return new(direction.X * cos + direction.Z * sin, 0, direction.Z * cos - direction.X * sin);
    }
}
