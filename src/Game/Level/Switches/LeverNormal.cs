using vorel.Corvane.Props;
using static PropStateMachine.eStateMachineMessage;

/// <summary>A blow or the hook throws it over. It is clear while it is on, and a saved game finds it where it was left.</summary>
public class LeverNormal : BaseGroundProp, IWarnableElement
{
    [Content("unless the saved game knows better")] private bool _initiallyOn;
    [Content("reports when a flip begins, not when it has ended")] private bool _callWarnerEarlier;

    protected readonly PropStateKey mOn = new("ON"), mActivating = new("ACTIVATING"), mOff = new("OFF"), mDeactivating = new("DEACTIVATING");

    /// <summary>Where it last came to rest.</summary>
    public bool IsLeverOn { get; private set; }

    public bool IsChanging => StateMachine.IsIn(mActivating) || StateMachine.IsIn(mDeactivating);
    public Warner Warner => Find<Warner>()!;
    public virtual eGateOpeningMode GateOpeningMode => eGateOpeningMode.LeverNormal;

    public override bool ShouldStopProjectiles => true;

    protected override PropEffectType? PropHitEffectToPlay => PropEffectType.Stone;
    protected override Interactors HitBy => Interactors.LeverInteractor | Interactors.PropInteractor;

    public void SetWarnerCall(bool earlier) => _callWarnerEarlier = earlier;

    /// <summary>Ignored during a flip.</summary>
    public void TryToggleLeverState() => StateMachine.InterpretMessage(ChangeLeverState);

    protected virtual void OnHookHit() => ThrowOver();

    /// <summary>The hero does it himself.</summary>
    protected virtual void ThrowOver() => TryToggleLeverState();

    protected override bool InternalOnHitByAttack(Interactors interactor, AbstractAttack attack, AbstractAttackInfo info, Vector3 hitPoint)
    {
        if (!base.InternalOnHitByAttack(interactor, attack, info, hitPoint)) return false;
        if (interactor == Interactors.LeverInteractor) ThrowOver();
        return true;
    }

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = _initiallyOn ? mOn : mOff;
        return
        [
            State(mOn, "Active").OnEnter(() => IsLeverOn = true)
                .On(ChangeLeverState, mDeactivating)
                .On(ChangeLeverStateInstant, mOff),
            State(mOff, "Inactive").OnEnter(() => IsLeverOn = false)
                .On(ChangeLeverState, mActivating)
                .On(ChangeLeverStateInstant, mOn),
            Flip(mActivating, "Activate", mOn),
            Flip(mDeactivating, "Deactivate", mOff),
        ];
    }

    private PropState Flip(PropStateKey key, string clip, PropStateKey rest) => State(key, clip)
        .OnEnter(() =>
        {
            PlaySound(AudioID.Puzzle_Lever_Move);
            if (_callWarnerEarlier) Report(rest == mOn);
        })
        .OnExit(() =>
        {
            if (!_callWarnerEarlier) Report(rest == mOn);
        })
        .On(WaitTimeFinished, rest);

    protected virtual void Report(bool isOn)
    {
        Warner.ChangeClearState(isOn);
        ObjectProgression.Alive()?.CompleteProgress(isOn);
    }

    protected override Snapshot InternalAwake()
    {
        FindBelow<LeverSwitchTrigger>()!.Evt_LeverHooked += OnHookHit;
        var snapshot = base.InternalAwake();
        if (!ObjectProgression) return snapshot;
        if (!ObjectProgression.IsSaved && _initiallyOn) ObjectProgression.ForceCompleteProgress(true);
        if (ObjectProgression.IsSaved && ObjectProgression.IsCompleted != IsLeverOn) StateMachine.InterpretMessage(ChangeLeverStateInstant);
        return snapshot;
    }

    protected override void InternalCompleteObjectProgression()
    {
        if (!IsLeverOn) StateMachine.InterpretMessage(ChangeLeverStateInstant);
    }

    protected override void OnAuthored(Action<string> complain)
    {
        if (FindBelow<LeverSwitchTrigger>() is null || Find<Warner>() is null) complain("a lever needs a LeverSwitchTrigger and a Warner");
        if (_initiallyOn && Find<ObjectProgressionConfiguration>() is null) complain("a lever that begins on counts as clear only with an ObjectProgressionConfiguration");
    }
}

/// <summary>One of the levers of a pattern. Only one of them all takes a hit in half a second, and none saves where it was left.</summary>
public class LeverNormalPuzzle : LeverNormal
{
    private const float FLIP_LOCK = 0.5f;                        // seconds

    private static bool sHasBeenHitAMomentAgo;

    static LeverNormalPuzzle() => ProcessState.OnReset(() => sHasBeenHitAMomentAgo = false);

    protected override Interactors HitBy => sHasBeenHitAMomentAgo ? default : Interactors.LeverInteractor;

    protected override void Report(bool isOn) => Warner.ChangeClearState(isOn);

    /// <summary>Only the saved game lets one begin on.</summary>
    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        var states = base.InitializePropStates(out _);
        initialState = mOff;
        return states;
    }

    protected override void ThrowOver()
    {
        if (sHasBeenHitAMomentAgo) return;
        sHasBeenHitAMomentAgo = true;
        GameTimeScheduler.Schedule(GameTimeScheduler.ScheduleType.Normal, static () => sHasBeenHitAMomentAgo = false, 1, FLIP_LOCK);      // the lock outlives any one lever
        ToggleAll();
    }

    protected virtual void ToggleAll() => TryToggleLeverState();
}

/// <summary>Takes other levers along.</summary>
public sealed class LeverNormalChangingLevers : LeverNormalPuzzle
{
    [Content("they go over with it")] private List<LeverNormal> _sideLevers = [];

    protected override void ToggleAll()
    {
        foreach (var lever in _sideLevers) lever.TryToggleLeverState();
        base.ToggleAll();
    }
}

/// <summary>Only heavy weapons and blasts move it. All else shakes it, and the hero is told why.</summary>
public sealed class LeverRust : LeverNormal
{
    private static readonly List<DialogProperties> sLeverRustDialogs = [new("WARNING_LEVER_RUSTY", null)];
    private static bool sHasShowedDialogRecently;

    private readonly PropStateKey mFailActivate = new("FAIL_ACTIVATE"), mFailDeactivate = new("FAIL_DEACTIVATE");

    static LeverRust() => ProcessState.OnReset(() => sHasShowedDialogRecently = false);

    public override eGateOpeningMode GateOpeningMode => eGateOpeningMode.LeverRust;
    public override bool HasShowedDialogRecently { get => sHasShowedDialogRecently; set => sHasShowedDialogRecently = value; }

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        var states = base.InitializePropStates(out initialState);
        states.Find(state => state.StateKey == mOn)!.On(FailChangeLever, mFailDeactivate);
        states.Find(state => state.StateKey == mOff)!.On(FailChangeLever, mFailActivate);
        return [.. states, Stuck(mFailDeactivate, "StuckOn", mDeactivating, mOn), Stuck(mFailActivate, "StuckOff", mActivating, mOff)];
    }

    private PropState Stuck(PropStateKey key, string clip, PropStateKey flip, PropStateKey rest) => State(key, clip)
        .OnEnter(() => PlaySound(AudioID.Puzzle_Lever_Rust_DontMove))
        .On(FailChangeLever, key)
        .On(ChangeLeverState, flip)
        .On(WaitTimeFinished, rest);

    protected override bool InternalOnHitByAttack(Interactors interactor, AbstractAttack attack, AbstractAttackInfo info, Vector3 hitPoint)
    {
        if (interactor is not (Interactors.LeverRustInteractor or Interactors.LeverInteractor)) return false;
        bool moves = interactor == Interactors.LeverRustInteractor;
        TryReceiveHit(hitPoint, DEFAULT_HIT_NORMAL, moves ? ChangeLeverState : FailChangeLever);
        if (!moves) TryDamageDialog(attack.Owner, sLeverRustDialogs);
        return true;
    }

    protected override void OnHookHit()
    {
        if (InventoryManager.SelectedLure is Lure_Bomb) return;  // its blast does the work
        StateMachine.InterpretMessage(FailChangeLever);
        TryDamageDialog(null, sLeverRustDialogs, forceDialog: true);
    }
}
