/// <summary>One throw: even over the ground, up and down under a gravity, down to the ground at its end. Whoever starts it cancels it when he goes.</summary>
public sealed class ArcFlight
{
    private readonly SimulatedMovement_MUinXZ mOverGround;
    private readonly SimulatedMovement_MUVinY mInHeight;
    private readonly Vector3 mEnd;
    private AttackAim? mAttackAim;

    /// <param name="lifted">What rises and falls: the moved object itself, or a child.</param>
    /// <param name="speed">Units a second, unless the flight would then be shorter than <paramref name="shortestTime"/> seconds.</param>
    /// <param name="gravity">Pulls down; units a second, each second.</param>
    public ArcFlight(SceneObject moved, SceneObject lifted, Vector3 end, float speed, float shortestTime, float gravity)
    {
        mEnd = end;
        mOverGround = new(moved, end, speed);
        if (mOverGround.TargetTime < shortestTime) mOverGround.ChangeSpeedUsingTime(moved, end, shortestTime);
        mInHeight = new(lifted, 0, -gravity, mOverGround.TargetTime);
    }

    /// <summary>Seconds.</summary>
    public float Duration => mOverGround.TargetTime;
    /// <summary>0 to 1.</summary>
    public float Progress => mInHeight.GetPercentageMovementProgress();

    /// <summary>Shows where it will land, until it does.</summary>
    public void ShowMarker(float size) => mAttackAim = AttackAim.Show(mEnd, Duration, size);

    public void Start(Action landed)
    {
        mOverGround.SimulationFinished += () =>
        {
            mInHeight.FinishSimulation();
            Cancel();
            landed();
        };
        GeneralSimulator.Instance.StartSimulation(mOverGround);
        GeneralSimulator.Instance.StartSimulation(mInHeight);
    }

    /// <summary>It stays where it is, and nobody is told.</summary>
    public void Cancel()
    {
        mOverGround.Cancel();
        mInHeight.Cancel();
        mAttackAim.Alive()?.Remove();
        mAttackAim = null;
    }
}
