namespace vorel.Corvane.Characters;

/// <summary>Whoever lives in a room. He sleeps and wakes with it, each time as he was in the beginning, and never leaves it.</summary>
public abstract class CharacterWithLifetime : Character
{
    private SubArea? mCurrentArea;

    public BaseObjectLifetimeController LifetimeController { get; private set; } = null!;
    /// <summary>What the character is restored to when its room wakes.</summary>
    public Snapshot Snapshot { get; private set; } = new();

    /// <summary>After he was restored.</summary>
    public Action? DoneOnSubAreaAwake { get; set; }

    public override bool CanMove => base.CanMove && LifetimeController.CurrentState == ObjectLifetimeState.Activated;

    protected override void OnCreated()
    {
        BeforeRegularMotherAwake();
        base.OnCreated();
        Snapshot = InternalAwake();
        LifetimeController = BaseObjectLifetimeController.Beside(this);
        LifetimeController.Subscribe(OnSubAreaAwake, OnActivate, OnSleep);
    }

    protected virtual void BeforeRegularMotherAwake() { }

    /// <summary>Remembers how he is now. Each kind of character adds what else it must begin with.</summary>
    protected virtual Snapshot InternalAwake()
    {
        var snapshot = new Snapshot(
            new GlobalScaleModule(Object),
            new ActionModule(() => IsDead = false),
            new CacheModule<Direction>(CurrentLookingDirection, direction => CurrentLookingDirection = direction),
            new CacheModule<bool>(DetectCollisions, detect => DetectCollisions = detect),
            new CacheModule<bool>(IsTravellingWithHook, isTravelling => IsTravellingWithHook = isTravelling),
            new ActionModule(() => TryEndPoisonEffect(false)));
        if (CharacterAnimator) snapshot.AddModules(new RestoreObjectStatesModule(CharacterAnimator));
        return snapshot;
    }

    private void OnSubAreaAwake()
    {
        Snapshot.Recover();
        DoneOnSubAreaAwake?.Invoke();
    }

    protected virtual void OnActivate() => mCurrentArea = SubAreaManager.Instance.Alive()?.CurrentSubArea;

    protected virtual void OnSleep()
    {
        EndHitPause();                           // or he would wake with it, and nothing would end it then
        if (CharacterAnimator) CharacterAnimator.Enabled = false;
        CancelMoveToPosition();
        CancelStun();
        DazeReceiver.Alive()?.OnKnockbackEnd(null);
        StateMachine.StopMachine();
        Timers.StopAll();
        mCurrentArea = null;
    }

    /// <summary>Takes him out of play for good. One that was spawned goes back to where he came from.</summary>
    public void Remove()
    {
        Object.Active = false;
        if (SpawnerManager.CheckIfCharacterIsSpawned(this)) return;
        LifetimeController.InvokeOnSleep();
        RefreshOriginalStatesOfRendereresAndBehaviours();
        Snapshot = new();
    }

    /// <summary>From now on, he wakes as he is now.</summary>
    public void RefreshOriginalStatesOfRendereresAndBehaviours() => LifetimeController.RefreshOriginalStatesOfRendereresAndBehaviours();

    protected override void MoveRigidbodyPosition(Vector3 newPosition) =>
        base.MoveRigidbodyPosition(mCurrentArea is null ? newPosition : ClampPositionToSpecificArea(newPosition, mCurrentArea));
}
