namespace vorel.Corvane.Traps;

/// <summary>Glides along a route while all that its <see cref="Warnable"/> waits for is clear, and is back at its start whenever its room wakes.</summary>
public abstract class AbstractMovingElement : BehaviourWithLifetime
{
    public enum ePlatformMovementAxis { X = 1, Z = -1 }
    public enum eStartingProgressTypes { OnFirstSegment, OnCompleteTrack }
    public enum eWrapModes { Loop, PingPong }

    private const float MAX_TIME_TO_BEGIN = 60;                  // seconds
    private const float FAKE_SPEED_THRESHOLD_STOP = 20, FAKE_SPEED_THRESHOLD_MOVE = 100;       // units a second

    [Content("steps in tiles, turning at each: \"e12\", \"n3\"")] private string[] _route = [];
    [Content("for each step")] private float _seconds = 1;
    [Content("it goes round; otherwise to and fro")] private bool _loops;
    [Content("the seconds are those of the first step, and the others are as fast")] private bool _hasConstantSpeed;
    [Content("easing of every step")] private CustomCurve _curve = new();
    [Content("before it first moves; seconds")] private float _timeToBegin;
    [Content("what the starting progress is a part of")] private eStartingProgressTypes _startingProgressType = eStartingProgressTypes.OnCompleteTrack;
    [Content("how much it has behind it at first; 0 to 1")] private float _startingProgressPercentage;
    [Content("shows whether it runs")] private SpriteRenderer? _platformSpriteRenderer;
    [Content] private Sprite? _onSprite;
    [Content] private Sprite? _offSprite;

    private float mWaitLeft;                                     // seconds
    private bool mSounds;

    /// <summary>At the last point of a loop; at each end of a ping-pong route.</summary>
    public event Action? OnRouteCompleted;

    public Route Route { get; private set; } = null!;
    public eWrapModes WrapMode => _loops ? eWrapModes.Loop : eWrapModes.PingPong;
    public IReadOnlyList<Vector3> TargetPositions => Route.TargetPositions;
    public Warnable Warnable => Find<Warnable>()!;
    /// <summary>Saved games remember by it that the player has seen the route.</summary>
    public MiniMapId? MiniMapID => Find<MiniMapId>();
    public bool IsActivated { get; private set; }
    public int CurrentTargetPositionIndex { get; private set; }

    /// <summary>Seconds into the present leg.</summary>
    public float Elapsed { get; private set; }

    private float LegDuration => Route.EffectiveMovementDurations[CurrentTargetPositionIndex];

    protected abstract Puzzle_Button.eSwitchActivationTargets GetSwitchActivationTarget();
    protected virtual void PlayMovingSound() { }
    protected virtual void StopMovingSound() { }

    protected override void OnPlaced(Action<string> complain)
    {
        BuildRoute(complain);
        if (_timeToBegin is < 0 or > MAX_TIME_TO_BEGIN) complain($"timeToBegin must lie between 0 and {MAX_TIME_TO_BEGIN} seconds");
        if (_startingProgressPercentage is < 0 or > 1) complain("how far it is ahead must lie between 0 and 1");
    }

    private Route BuildRoute(Action<string> complain)
    {
        var route = Route.FromSteps(_route, _seconds, WrapMode, complain);
        route.RefreshTargetPositions(Object.Position, complain);
        if (_hasConstantSpeed) route.ApplyConstantSpeed(complain);
        return route;
    }

    protected override Snapshot InternalAwake()
    {
        Route = BuildRoute(fault => Log.Error($"\"{Name}\" ({World.SceneName}): {fault}"));
        Warnable.WarnableClearStateChanged += SetActivated;
        Warnable.WarnableStarted += OnActivate;
        ResetToInitialState();
        return base.InternalAwake();
    }

    protected override void OnFirstFrame()
    {
        foreach (var element in Warnable.ElementsNeededToClear)
        {
            element.Find<LeverNormal>()?.SetWarnerCall(earlier: true);
            element.Find<Puzzle_Button>()?.SetActivationTarget(GetSwitchActivationTarget());
        }
    }

    protected override void OnActivate() => SetActivated(Warnable.GetClearState());
    protected override void OnSleep() => ResetToInitialState();
    protected override void OnDestroyed() => SetSounding(false);

    public void ResetToInitialState()
    {
        CurrentTargetPositionIndex = 1;
        Elapsed = _startingProgressPercentage * (_startingProgressType == eStartingProgressTypes.OnCompleteTrack ? TotalDuration() : LegDuration);
        while (Elapsed > LegDuration + Utils.FloatExtensions.EPSILON) NextLeg();
        mWaitLeft = _timeToBegin;
        SetActivated(false);
        Place();
    }

    private float TotalDuration()
    {
        float total = 0;
        foreach (float duration in Route.EffectiveMovementDurations) total += duration;
        return total;
    }

    private void SetActivated(bool value)
    {
        IsActivated = value;
        if (_platformSpriteRenderer) _platformSpriteRenderer.Sprite = value ? _onSprite : _offSprite;
        if (!value) SetSounding(false);
    }

    protected override void InternalUpdate()
    {
        if (!IsActivated || Clock.Delta == 0) return;
        if (mWaitLeft > 0) mWaitLeft -= Clock.Delta;
        else UpdateMovement(Clock.Delta);
    }

    private void UpdateMovement(float seconds)
    {
        var from = Object.Position;
        Place();
        Elapsed += seconds;
        if (Elapsed >= LegDuration) NextLeg();
        // On the axis of the leg that comes now: at a corner it sounds anew.
        float speed = MathF.Abs(Vector3.Dot(Object.Position - from, Route.VectorOf(Route.AxisOf(CurrentTargetPositionIndex)))) / seconds;
        SetSounding(IsActivated && speed > (mSounds ? FAKE_SPEED_THRESHOLD_STOP : FAKE_SPEED_THRESHOLD_MOVE));
    }

    private void NextLeg()
    {
        Elapsed -= LegDuration;
        Object.Position = TargetPositions[CurrentTargetPositionIndex];
        if ((CurrentTargetPositionIndex + 1) % Route.MovementPoints.Count == 0) OnRouteCompleted?.Invoke();
        CurrentTargetPositionIndex = (CurrentTargetPositionIndex + 1) % TargetPositions.Count;
    }

    private void Place()
    {
        float share = Elapsed < LegDuration ? Elapsed / LegDuration : 1;
        Object.Position = Vector3.Lerp(TargetPositions[Route.Previous(CurrentTargetPositionIndex)], TargetPositions[CurrentTargetPositionIndex], _curve.GetSpace(share));
    }

    private void SetSounding(bool value)
    {
        if (mSounds == value) return;
        mSounds = value;
        if (value) PlayMovingSound();
        else StopMovingSound();
    }
}

/// <summary>A block of spikes on a rail. It pushes, and hurts whoever it touches.</summary>
public sealed class MovingSpikedBlock : AbstractMovingElement
{
    [Content("of what hurts; larger than its solid box; units")] private Vector3 _reach;

    private TrapHitBox mHitBox = null!;

    protected override Puzzle_Button.eSwitchActivationTargets GetSwitchActivationTarget() => Puzzle_Button.eSwitchActivationTargets.Trap;

    protected override Snapshot InternalAwake()
    {
        mHitBox = new(TrapsConfigurations.GetTrapAttackInfo(GetType()), Object, default, _reach);
        return base.InternalAwake();
    }

    protected override void InternalUpdate()
    {
        base.InternalUpdate();
        mHitBox.Set(true);
    }

    protected override void OnSleep()
    {
        base.OnSleep();
        mHitBox.Set(false);
    }
}
