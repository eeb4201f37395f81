namespace vorel.Corvane.Characters.Enemies.IdleScripts;

/// <summary>From point to point, and round again.</summary>
public sealed class FixedPatrolScript : BasePatrolScript
{
    [Content("seen from where it stands; units")] private Vector3[] _positions = [];
    [Content("seconds at each point")] private float _stayTime;

    private Vector3[] mCachedGlobalPositions = [];
    private int mNextPosition;

    protected override BasePatrolScript Clone(SceneObject owner) => owner.Add<FixedPatrolScript>(copy => (copy._positions, copy._stayTime) = (_positions, _stayTime));

    protected override void SetupPatrol() => mCachedGlobalPositions = Array.ConvertAll(_positions, point => OriginalPosition + point + GetOffset(OriginalPosition + point));

    protected override void InternalRestartPatrol()
    {
        ResetPatrol();
        MoveToNextPosition();
    }

    public void ResetPatrol() => mNextPosition = 0;

    public void MoveToNextPosition() => WalkTo(mCachedGlobalPositions[mNextPosition++ % mCachedGlobalPositions.Length], StayStill);

    public void StayStill() => Stay(_stayTime, eStateMachineMessage.PatrolStayStill, MoveToNextPosition);

    protected override void OnAuthored(Action<string> complain)
    {
        if (_positions.Length == 0) complain("a patrol needs at least one of its \"positions\"");
    }
}

/// <summary>Strolls about in a rectangle.</summary>
public sealed class RandomPatrolScript : BasePatrolScript
{
    public enum PatrolAction { Still, MoveToNext }

    [Content("corner, seen from where it stands; units")] public Vector3 BottomLeftPatrolLocalPosition { get; private set; }
    [Content("the opposite corner")] public Vector3 TopRightPatrolLocalPosition { get; private set; }
    [Content("that it walks on instead of resting; 0 to 1")] public float MovementPercentChance { get; private set; }

    [Content("of a rest; seconds")] private float _minimumIdleTime;
    [Content("of a rest; seconds")] private float _maximumIdleTime;

    private Bounds mAreaToSortBounds;

    public float StayStillPercentChance => 1 - MovementPercentChance;

    protected override BasePatrolScript Clone(SceneObject owner) => owner.Add<RandomPatrolScript>(copy =>
    {
        (copy.BottomLeftPatrolLocalPosition, copy.TopRightPatrolLocalPosition) = (BottomLeftPatrolLocalPosition, TopRightPatrolLocalPosition);
        (copy._minimumIdleTime, copy._maximumIdleTime, copy.MovementPercentChance) = (_minimumIdleTime, _maximumIdleTime, MovementPercentChance);
    });

    protected override void SetupPatrol() => mAreaToSortBounds = new(OriginalPosition + BottomLeftPatrolLocalPosition, OriginalPosition + TopRightPatrolLocalPosition);
    protected override void InternalRestartPatrol() => MoveToSortedPosition();

    public PatrolAction SortAction() => RandomSource.Value <= MovementPercentChance ? PatrolAction.MoveToNext : PatrolAction.Still;
    public float SortIdleTime() => RandomSource.Range(_minimumIdleTime, _maximumIdleTime);

    public Vector3 SortNextPosition() =>
        new(RandomSource.Range(mAreaToSortBounds.Min.X, mAreaToSortBounds.Max.X), Object.Position.Y, RandomSource.Range(mAreaToSortBounds.Min.Z, mAreaToSortBounds.Max.Z));

    public void MoveToSortedPosition() => WalkTo(SortNextPosition(), DoPatrol);

    public void DoPatrol()
    {
        if (SortAction() == PatrolAction.MoveToNext) MoveToSortedPosition();
        else Stay(SortIdleTime(), eStateMachineMessage.PatrolDoPatrolActionStill, DoPatrol);
    }
}
