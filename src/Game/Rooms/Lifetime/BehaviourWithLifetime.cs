/// <summary>
/// The base of what acts in rooms. It stands beside a lifetime controller, runs while its room is the hero's and the game isn't paused,
/// and begins anew each time the room wakes.
/// </summary>
public abstract class BehaviourWithLifetime : Behaviour
{
    public BaseObjectLifetimeController LifetimeController { get; private set; } = null!;
    public PausableBehaviour PausableBehaviour { get; private set; } = null!;

    /// <summary>What the object goes back to when its room wakes.</summary>
    public Snapshot Snapshot { get; private set; } = null!;

    /// <summary>Prepares the object when it is created, and says what to remember of its beginning.</summary>
    protected virtual Snapshot InternalAwake() => new();

    protected abstract void OnActivate();
    protected abstract void OnSleep();
    protected abstract void InternalUpdate();

    protected virtual bool CanUpdate() => LifetimeController.CurrentState == ObjectLifetimeState.Activated && !PausableBehaviour.IsPaused;

    protected override void OnCreated()
    {
        LifetimeController = BaseObjectLifetimeController.Beside(this);
        PausableBehaviour = Find<PausableBehaviour>() ?? Object.Add<PausableBehaviour>();
        Snapshot = InternalAwake();
        LifetimeController.Subscribe(() => Snapshot.Recover(), OnActivate, OnSleep);
        LifetimeController.OnSleep += Timers.StopAll;
    }

    /// <summary>They wait in the physics pause. Whoever wants them to wait in the logical pause too says so here.</summary>
    protected OwnedTimers Timers => field ??= new(this);

    /// <summary>Once, unless the object is destroyed or its room goes to sleep before.</summary>
    public SchedulePayload After(float seconds, Action action) => Timers.After(seconds, action);

    /// <summary>Until the object is destroyed or its room goes to sleep.</summary>
    public SchedulePayload Every(float seconds, Action action) => Timers.Every(seconds, action);

    protected override void OnFrame()
    {
        if (CanUpdate()) InternalUpdate();
    }

    /// <summary>After a change that lasts: an opened gate, a broken barrel.</summary>
    /// <param name="StopSubAreaReset">It also keeps its present state, instead of going back to its beginning.</param>
    public void RefreshOriginalStatesOfRendereresAndBehaviours(bool StopSubAreaReset)
    {
        LifetimeController.RefreshOriginalStatesOfRendereresAndBehaviours();
        if (StopSubAreaReset) Snapshot = new();
    }
}
