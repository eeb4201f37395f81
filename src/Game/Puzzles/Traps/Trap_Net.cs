using vorel.Corvane.Characters;
using static PropStateMachine.eStateMachineMessage;
using PropMessage = PropStateMachine.eStateMachineMessage;

/// <summary>Thrown at where the hero stands. Whom it catches gets out at his third attempt.</summary>
[PoolElementDescriptor("Prefabs/Traps/Trap_Net", 5, MapRegion.DarkForest)]
public sealed class Trap_Net : TrapImmobilization
{
    private const float THROW_SPEED = 500;               // units a second
    private const float MIN_FLIGHT_TIME = 1;             // seconds
    private const float THROW_HEIGHT = 2000;             // gravity; units a second, each second
    private const float NET_SIZE_MULTIPLIER = 1.3f, NET_AIM_SIZE_MULTIPLIER = 2;
    private const int ATTEMPTS_TO_ESCAPE = 3;
    private const string ANIMATION_SPEED_MULTIPLIER_PARAM_NAME = "SpeedMultiplier";

    private static readonly Vector3 sOffsetPosition = new(0, 0, -8);

    [Content("the drawing, whose clips show it flying, caught and lying")] private SceneObject _net = null!;
    [Content] private SceneObject _shadow = null!;

    private readonly PropStateKey mStart = new("START"), mThrow = new("THROW"), mCapture = new("CAPTURE"), mFail = new("FAIL"), mIdleCapture = new("IDLE_CAPTURE"),
        mTryingRelease = new("TRYING_RELEASE"), mBreaking = new("BREAKING"), mDestroyed = new("DESTROYED");

    private ArcFlight? mFlight;
    private Vector3 mCapturePosition;
    private int mForceReleaseCount;

    protected override eStateMachineMessage ImmobilizationCharacterMessage() => eStateMachineMessage.ApplyImmobilizationNet;
    protected override bool InternalTryForceRelease() => --mForceReleaseCount < 1;

    /// <summary>Throws it, from where it was spawned.</summary>
    public void InitializeNet() => StateMachine.InterpretMessage(Throw);

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = mStart;
        return
        [
            State(mStart).OnEnter(Restore)
                .On(Throw, mThrow),
            State(mThrow, "Throw").Looping().OnEnter(Fly).OnExit(EndFlight)
                .On(FlyingFinished, mFail)
                .On(PropMessage.ImmobilizationApplied, mCapture),
            State(mCapture, "Capture").OnEnter(Capture).OnExit(Settle)
                .On(WaitTimeFinished, mIdleCapture)
                .On(ImmobilizationReleased, mBreaking),
            State(mFail, "Fail").OnEnter(Fail)
                .On(WaitTimeFinished, mDestroyed),
            State(mIdleCapture, "Idle").Looping()
                .On(ImmobilizationTryRelease, mTryingRelease)
                .On(ImmobilizationReleased, mBreaking),
            State(mTryingRelease, "TryingRelease").OnEnter(() => PlaySound(AudioID.Puzzle_Net_Scratch))
                .On(ImmobilizationTryRelease, mTryingRelease)
                .On(WaitTimeFinished, mIdleCapture)
                .On(ImmobilizationReleased, mBreaking),
            State(mBreaking, "Destroy").OnEnter(() => PlaySound(AudioID.Puzzle_Net_Destroyed))
                .On(WaitTimeFinished, mDestroyed),
            DestroyedState(mDestroyed),
        ];
    }

    private void Restore()
    {
        mForceReleaseCount = ATTEMPTS_TO_ESCAPE;
        _shadow.Active = true;
    }

    private void Fly()
    {
        EnableCollisions = true;
        _net.LocalScale = _shadow.LocalScale = new(NET_SIZE_MULTIPLIER);
        mFlight = new(Object, Object, MainCharacter.Instance!.Position, THROW_SPEED, MIN_FLIGHT_TIME, THROW_HEIGHT);
        mFlight.ShowMarker(NET_AIM_SIZE_MULTIPLIER);
        mFlight.Start(() => StateMachine.InterpretMessage(FlyingFinished));
        Animators[0].SetAnimationLength("Throw", ANIMATION_SPEED_MULTIPLIER_PARAM_NAME, mFlight.Duration);
    }

    private void EndFlight()
    {
        EnableCollisions = false;
        mFlight?.Cancel();
        Animators[0].SetNumber(ANIMATION_SPEED_MULTIPLIER_PARAM_NAME, 1);
    }

    private void Fail()
    {
        PlaySound(AudioID.Puzzle_Net_Place);
        _shadow.Active = false;
    }

    /// <summary>It sinks over him, and is there when the clip ends at the latest.</summary>
    private void Capture()
    {
        _net.LocalScale = _shadow.LocalScale = Vector3.One;
        mCapturePosition = CharImmobilized!.Position + sOffsetPosition;
        Object.Position = Object.Position with { Z = mCapturePosition.Z };
        float speed = MathF.Max(THROW_SPEED, Vector3.Distance(Object.Position, mCapturePosition) / ClipLength("Capture"));
        mFlight = new(Object, Object, mCapturePosition, speed, shortestTime: Clock.FIXED_DELTA, gravity: 0);
        mFlight.Start(() => { });
    }

    private void Settle()
    {
        mFlight?.Cancel();
        PlaySound(AudioID.Puzzle_Net_Place);
        Object.Position = mCapturePosition;
        _shadow.Active = false;
    }
}
