using System.Globalization;
using static vorel.Corvane.Traps.AbstractMovingElement;

namespace vorel.Corvane.Traps;

/// <summary>
/// A way of straight legs that run east-west and north-south in turn. Leg i ends at target i and lasts duration i; target 0 is the start, so
/// leg 0 is the one that closes the way.
/// </summary>
public sealed class Route(eWrapModes wrapMode, ePlatformMovementAxis initialAxis, List<float> points, List<float> durations)
{
    private const float DEFAULT_MOVEMENT_DURATION = 1, DEFAULT_MOVEMENT_POINT = 500;       // seconds; units
    private const float TURN = 0.01f;                            // units and seconds of the leg on which a ping-pong route turns round
    private const float TINY = Utils.FloatExtensions.EPSILON;

    public eWrapModes WrapMode { get; } = wrapMode;
    public ePlatformMovementAxis InitialAxis { get; private set; } = initialAxis;

    /// <summary>Signed lengths of the legs as they were written; units.</summary>
    public List<float> MovementPoints { get; } = points;
    /// <summary>Seconds.</summary>
    public List<float> MovementDurations { get; } = durations;

    /// <summary>As they are run: those of a ping-pong route include the way back.</summary>
    public List<float> EffectiveMovementDurations { get; } = [];
    public List<Vector3> TargetPositions { get; } = [];

    /// <summary>From the steps that scenes write, in tiles: "e12", "n3".</summary>
    public static Route FromSteps(IReadOnlyList<string> steps, float seconds, eWrapModes wrapMode, Action<string> complain)
    {
        List<float> points = [0];
        foreach (string step in steps)
        {
            if (step is not [('n' or 's' or 'e' or 'w') and var side, ..] || !float.TryParse(step.AsSpan(1), CultureInfo.InvariantCulture, out float tiles))
                complain($"route: \"{step}\" is no step; write a side and tiles, as \"e12\"");
            else if (points.Count > 1 && IsAcross(step) == IsAcross(steps[points.Count - 2])) complain($"route: it must turn at every step, but \"{step}\" doesn't");
            else points.Add(tiles * (side is 'n' or 'e' ? 1 : -1) * (IsAcross(step) ? LevelGrid.TILE_WIDTH : LevelGrid.TILE_DEPTH));
        }
        if (wrapMode == eWrapModes.Loop && points.Count > 2) points.RemoveAt(points.Count - 1);     // the last step is leg 0
        var axis = steps.Count == 0 || IsAcross(steps[0]) ? ePlatformMovementAxis.X : ePlatformMovementAxis.Z;
        return new(wrapMode, axis, points, points.ConvertAll(_ => seconds));
    }

    private static bool IsAcross(string step) => step is ['e' or 'w', ..];

    public static Vector3 VectorOf(ePlatformMovementAxis axis) => axis == ePlatformMovementAxis.X ? Vector3.UnitX : Vector3.UnitZ;

    public ePlatformMovementAxis AxisOf(int leg) => leg % 2 == 1 || TargetPositions.Count == 2 ? InitialAxis : Other(InitialAxis);

    private static ePlatformMovementAxis Other(ePlatformMovementAxis axis) => (ePlatformMovementAxis)(-(int)axis);

    public int Previous(int leg) => (leg + TargetPositions.Count - 1) % TargetPositions.Count;

    /// <summary>Mends what can't be run, says so, and works out the targets.</summary>
    public void RefreshTargetPositions(Vector3 origin, Action<string> complain)
    {
        Repair(complain);
        List<float> lengths = [.. MovementPoints];
        EffectiveMovementDurations.Clear();
        EffectiveMovementDurations.AddRange(MovementDurations);
        if (WrapMode == eWrapModes.PingPong)
            for (int i = MovementPoints.Count; i > 0; i--)
            {
                lengths.Add(i == MovementPoints.Count ? TURN : -MovementPoints[i]);
                EffectiveMovementDurations.Add(i == MovementPoints.Count ? TURN : MovementDurations[i]);
            }
        TargetPositions.Clear();
        TargetPositions.Add(origin);
        for (int i = 1; i < lengths.Count; i++) TargetPositions.Add(TargetPositions[^1] + VectorOf(i % 2 == 1 ? InitialAxis : Other(InitialAxis)) * lengths[i]);
        if (TargetPositions.Count > 2) Close(origin);
    }

    private void Close(Vector3 origin)
    {
        var axis = VectorOf(InitialAxis);
        TargetPositions[^1] += axis * (origin - TargetPositions[^1]);
        if (WrapMode == eWrapModes.Loop) MovementPoints[^1] = Vector3.Dot(origin - TargetPositions[^2], axis);
    }

    private void Repair(Action<string> complain)
    {
        while (MovementPoints.Count < 2 || WrapMode == eWrapModes.Loop && MovementPoints.Count % 2 == 1)
        {
            complain(MovementPoints.Count < 2 ? "a route needs at least 2 points" : "a loop needs an even number of points");
            MovementPoints.Add(DEFAULT_MOVEMENT_POINT);
        }
        while (MovementDurations.Count < MovementPoints.Count) MovementDurations.Add(DEFAULT_MOVEMENT_DURATION);
        MovementDurations.RemoveRange(MovementPoints.Count, MovementDurations.Count - MovementPoints.Count);
        for (int i = 0; i < MovementPoints.Count; i++)
        {
            if (MovementDurations[i] <= -TINY)
            {
                complain("All durations must be bigger than zero.");
                MovementDurations[i] = DEFAULT_MOVEMENT_DURATION;
            }
            if (i == 0 || i == MovementPoints.Count - 1 || MathF.Abs(MovementPoints[i]) >= TINY) continue;
            complain("All values of the Movements List, except the first, must be non-zero.");
            MovementPoints[i] = DEFAULT_MOVEMENT_POINT;
        }
        MovementPoints[0] = 0;
        if (WrapMode == eWrapModes.PingPong) MovementDurations[0] = TURN;
        else if (MovementDurations.Count == 2) MovementDurations[1] = MovementDurations[0];
    }

    // ---- changes of a built route

    /// <summary>All legs are seen to run as fast as the first.</summary>
    public void ApplyConstantSpeed(Action<string> complain)
    {
        if (Refuses(null, complain)) return;
        float speed = SeenLength(1) / MovementDurations[1];
        for (int i = 0; i < MovementPoints.Count; i++) MovementDurations[i] = MathF.Round(SeenLength(i) / speed, 2);
        RefreshTargetPositions(TargetPositions[0], complain);
    }

    private float SeenLength(int leg) =>
        MathF.Abs(Vector3.Dot(TargetPositions[leg] - TargetPositions[Previous(leg)], VectorOf(AxisOf(leg)))) / (AxisOf(leg) == ePlatformMovementAxis.Z ? MathF.Sqrt(2) : 1);

    /// <summary>The same loop, begun so many corners later.</summary>
    public void ShiftStartingPoint(int count, Action<string> complain)
    {
        if (Refuses("shift the starting point", complain)) return;
        Reorder(corner => (corner + count) % MovementPoints.Count, leg => (leg + count) % MovementPoints.Count, count % 2 == 1, complain);
    }

    /// <summary>The same loop, the other way round.</summary>
    public void InvertDirection(Action<string> complain)
    {
        if (Refuses("invert the direction", complain)) return;
        Reorder(corner => (MovementPoints.Count - corner) % MovementPoints.Count, leg => (MovementPoints.Count + 1 - leg) % MovementPoints.Count, flipsAxis: true, complain);
    }

    private void Reorder(Func<int, int> oldCorner, Func<int, int> oldLeg, bool flipsAxis, Action<string> complain)
    {
        float[] oldDurations = [.. MovementDurations];
        if (flipsAxis) InitialAxis = Other(InitialAxis);
        for (int i = 0; i < MovementPoints.Count; i++)
        {
            MovementDurations[i] = oldDurations[oldLeg(i)];
            if (i > 0) MovementPoints[i] = Vector3.Dot(TargetPositions[oldCorner(i)] - TargetPositions[oldCorner(i - 1)], VectorOf(AxisOf(i)));
        }
        RefreshTargetPositions(TargetPositions[oldCorner(0)], complain);
    }

    private bool Refuses(string? whatNeedsALoop, Action<string> complain)
    {
        if (whatNeedsALoop is not null && WrapMode == eWrapModes.PingPong) complain($"It is impossible to {whatNeedsALoop} of a  Moving Platform with 'Ping Pong' Wrap Mode.");
        else if (MovementPoints.Count < 3) complain("This action does not work on a 2-point Moving Platform.");
        else return false;
        return true;
    }
}
