using vorel.Corvane.Characters;
using vorel.Corvane.Props;
using static PropStateMachine.eStateMachineMessage;

/// <summary>
/// A burning pole that feeds a wall of fire. Struck or hooked it drops and goes out, then rises again with a tick; it stays out once the
/// hero is through the wall. It goes on counting while its room sleeps.
/// </summary>
public sealed class Puzzle_Firewall_Switch : BaseGroundProp, IWarnableElement, IWarner
{
    private const float PERCENT_TO_DOUBLE_TIME_COUNT = 0.75f;
    private const float TIME_TO_DEACTIVATE = 0.2f;               // seconds, from the very top
    private const float EXTRA_TIME_A_TRY = 0.5f, MOST_EXTRA_TIME = 5;        // seconds

    [Content("seconds that the pole takes to rise")] private float _activationTime = 5;
    [Content("the part that moves")] private SceneObject _poleTop = null!;
    [Content("switched off in the template: it plays no clip of the pole")] private Flame _fire = null!;

    private readonly PropStateKey mOn = new("ON"), mDeactivating = new("DEACTIVATING"), mOff = new("OFF"), mActivating = new("ACTIVATING"), mSolved = new("PUZZLE_SOLVED");
    private Vector3 mPolePositionTop, mPolePositionBot;          // as seen from the pole's parent
    private PropState mRising = null!;
    private SoundHandle mAudioTimeCount;
    private float mHeight;                                       // 0 at the bottom, 1 at the top
    private int mTriesAmount;

    /// <summary>It begins to go out.</summary>
    public event Action? EventTriggered;

    public float ActivationTime => _activationTime;
    public bool IsPuzzleSolved { get; private set; }
    public bool IsHittable => StateMachine.IsIn(mOn);
    public Warner Warner => Find<Warner>()!;
    public eGateOpeningMode GateOpeningMode => eGateOpeningMode.TimedSwitch;

    public override bool ShouldStopProjectiles => true;
    protected override PropEffectType? PropHitEffectToPlay => PropEffectType.Stone;
    protected override Interactors HitBy => Interactors.LeverInteractor;

    /// <summary>On the easier difficulties each failed run gives the next one more time.</summary>
    private float RiseTime => _activationTime + (DifficultyManager.INSTANCE.GetTimedGateProgressiveTime() ? MathF.Min(mTriesAmount * EXTRA_TIME_A_TRY, MOST_EXTRA_TIME) : 0);

    protected override bool CanUpdate() => !PausableBehaviour.IsPaused && MainCharacter.Instance.Alive() is not { IsDead: true };

    protected override Snapshot InternalAwake()
    {
        mPolePositionTop = FindBelow<Puzzle_Firewall_Switch_PoleTopPosition>()!.Object.LocalPosition;
        mPolePositionBot = FindBelow<Puzzle_Firewall_Switch_PoleBotPosition>()!.Object.LocalPosition;
        FindBelow<LeverSwitchTrigger>()!.Evt_LeverHooked += () => StateMachine.InterpretMessage(HitByHook);
        LifetimeController.RemoveOriginalStatesOfRendereresAndBehaviours();
        var snapshot = base.InternalAwake();
        _fire.Object.Active = true;
        return snapshot;
    }

    protected override void OnDestroyed()
    {
        StopTicking();
        base.OnDestroyed();
    }

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = mOn;
        return
        [
            Droppable(State(mOn, "Active")).OnEnter(() => Rest(burns: true)),
            State(mDeactivating).OnEnter(() => EventTriggered?.Invoke()).OnUpdate(Fall).OnExit(GoOut)
                .On(DeactivatingFinished, () => IsPuzzleSolved ? mSolved : mOff),
            State(mOff, "Inactive").OnEnter(() => Rest(burns: false))
                .On(WaitTimeFinished, mActivating)
                .On(PuzzleSolved, mDeactivating),
            mRising = Droppable(State(mActivating)).OnEnter(BeginToRise).OnUpdate(Rise).OnExit(StopTicking)
                .On(WaitTimeFinished, Relight),
            State(mSolved, "Inactive").OnEnter(() => Rest(burns: false)),
        ];
    }

    private PropState Droppable(PropState state) => state.On(ReceiveHit, mDeactivating).On(HitByHook, mDeactivating).On(PuzzleSolved, mDeactivating);

    private void Rest(bool burns)
    {
        SetHeight(burns ? 1 : 0);
        _fire.SetBurning(burns, instantly: !_fire.Object.Active);
    }

    private void Fall()
    {
        SetHeight(mHeight - Clock.Delta / TIME_TO_DEACTIVATE);
        if (mHeight == 0) StateMachine.InterpretMessage(DeactivatingFinished);
    }

    private void GoOut()
    {
        PlaySound(AudioID.Puzzle_FireGateSwitch_Off);
        Warner.ChangeClearState(true);
    }

    private void BeginToRise()
    {
        mRising.Lasting(RiseTime);
        mAudioTimeCount = PlaySound(AudioID.Puzzle_FireGateSwitch_TimeCount);
    }

    private void Rise()
    {
        bool wasCalm = mHeight < PERCENT_TO_DOUBLE_TIME_COUNT;
        SetHeight(mRising.Elapsed / mRising.StateDuration);
        if (!wasCalm || mHeight < PERCENT_TO_DOUBLE_TIME_COUNT) return;
        StopTicking();
        mAudioTimeCount = PlaySound(AudioID.Puzzle_FireGateSwitch_TimeCount_Double);
    }

    private PropStateKey Relight()
    {
        mTriesAmount++;
        PlaySound(AudioID.Puzzle_FireGateSwitch_On);
        Warner.ChangeClearState(false);
        return mOn;
    }

    private void SetHeight(float height)
    {
        mHeight = Math.Clamp(height, 0, 1);
        var before = _poleTop.Position;
        _poleTop.LocalPosition = Vector3.Lerp(mPolePositionBot, mPolePositionTop, mHeight);
        _fire.Object.Position += _poleTop.Position - before;
    }

    private void StopTicking() => AudioManager.Stop(mAudioTimeCount, AudioManager.STOP_FADE_OUT_LENGHT);

    public void SetWarnerState(bool value)
    {
        IsPuzzleSolved = value;
        if (value) StateMachine.InterpretMessage(PuzzleSolved);
    }

    public void OnGateTrespassed()
    {
        SetWarnerState(true);
        if (!StateMachine.IsIn(mSolved)) AudioManager.Play(AudioID.Interface_Puzzle_Solved);
    }

    protected override void OnAuthored(Action<string> complain)
    {
        if (_activationTime <= 0) complain("its pole needs some time to rise");
        if (FindBelow<Puzzle_Firewall_Switch_PoleTopPosition>() is null || FindBelow<Puzzle_Firewall_Switch_PoleBotPosition>() is null) complain("both ends of its pole's way must be marked");
    }
}

/// <summary>Beside the pole: marks where it stands while it burns.</summary>
public sealed class Puzzle_Firewall_Switch_PoleTopPosition : Behaviour;

/// <summary>Beside the pole: marks where it drops to.</summary>
public sealed class Puzzle_Firewall_Switch_PoleBotPosition : Behaviour;
