using vorel.Corvane.Characters;

/// <summary>An anchor that wakes, acts and sleeps with its room.</summary>
public abstract class HatchWithLifetime : Anchor
{
    public PausableBehaviour PausableBehaviour { get; private set; } = null!;
    public BaseObjectLifetimeController LifetimeController { get; private set; } = null!;
    public Snapshot Snapshot { get; private set; } = null!;

    protected virtual Snapshot InternalAwake() => new();
    protected abstract void OnActivate();
    protected abstract void OnSleep();

    protected override bool CanUpdate() => LifetimeController.CurrentState == ObjectLifetimeState.Activated && !PausableBehaviour.IsPaused;

    protected override void OnCreated()
    {
        base.OnCreated();
        LifetimeController = BaseObjectLifetimeController.Beside(this);
        PausableBehaviour = Find<PausableBehaviour>() ?? Object.Add<PausableBehaviour>();
        Snapshot = InternalAwake();
        LifetimeController.Subscribe(() => Snapshot.Recover(), OnActivate, OnSleep);
    }

    /// <inheritdoc cref="BehaviourWithLifetime.RefreshOriginalStatesOfRendereresAndBehaviours"/>
    public void RefreshOriginalStatesOfRendereresAndBehaviours(bool stopSubAreaReset)
    {
        LifetimeController.RefreshOriginalStatesOfRendereresAndBehaviours();
        if (stopSubAreaReset) Snapshot = new();
    }
}

/// <summary>A steel ring in the floor or on a raft. It stands up when the hook takes it, and lies down under the hero's feet.</summary>
public class HatchRegular : HatchWithLifetime
{
    [Content("carries it")] private MovingPlatform? _raft;

    private Animator HatchAnimator => Find<Animator>()!;

    protected override void OnPlaced(Action<string> complain)
    {
        if (_raft) Object.SetParent(_raft.Object);
    }

    protected virtual void InternalOnHatchUsed(Character character) { }
    protected virtual void InternalOnCharacterArrivedInAnchor(Character character) { }
    protected override void OnActivate() { }
    protected override void OnSleep() { }

    protected sealed override void OnAnchorUsed(Character character)
    {
        HatchAnimator.Play("ToOn");
        InternalOnHatchUsed(character);
    }

    protected sealed override void OnCharacterArrivedInAnchor(Character character)
    {
        HatchAnimator.Play("ToOff");
        InternalOnCharacterArrivedInAnchor(character);
    }

    /// <summary>The aim ignores a hatch that doesn't pull.</summary>
    protected void SetAnchorResult(HatchAnchorStates result)
    {
        AnchorResult = result;
        if (HookHighlighter) HookHighlighter.Enabled = result == HatchAnchorStates.Pull;
    }
}

/// <summary>A hatch that is of no use for two seconds in every seven. Its clock stands still while the hero flies to it.</summary>
public abstract class CyclingHatch<TState> : HatchRegular where TState : struct, Enum
{
    protected const float DURATION_TOTAL_SAFE = 5, DURATION_CLOSED = 2;        // seconds

    private float mStateDuration = float.PositiveInfinity;
    private Character? mTraveller;

    public TState CurrentState { get; private set; }

    /// <summary>Seconds in the present state.</summary>
    protected float Elapsed { get; set; }

    protected abstract void OnTimeIsUp();

    protected void Enter(TState state, float seconds)
    {
        CurrentState = state;
        mStateDuration = seconds;
        Elapsed = 0;
    }

    protected override void InternalUpdate()
    {
        if (mTraveller && mTraveller.IsTravellingWithHook) return;
        mTraveller = null;
        Elapsed += Clock.Delta;
        if (Elapsed >= mStateDuration) OnTimeIsUp();
    }

    protected override void InternalOnHatchUsed(Character character) => mTraveller = character;

    protected override void OnSleep()
    {
        mTraveller = null;
        Enter(default, float.PositiveInfinity);
        SetAnchorResult(HatchAnchorStates.Pull);
    }
}
