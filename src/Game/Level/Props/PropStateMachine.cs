/// <summary>
/// The states of one prop, and the messages that lead from one to the next. A message that is sent while another is handled waits
/// until that change is complete.
/// </summary>
public sealed class PropStateMachine(bool isLoggingEnabled)
{
    /// <summary>The machine itself sends only <see cref="WaitTimeFinished"/>; the others mean what the props' states make of them.</summary>
    public enum eStateMachineMessage
    {
        ReceiveDamage, ReceiveHit, BeginFishing, EndFishing, Destroyed, WaitTimeFinished, MainCharacterIsDead, Reset, Open,
        ChangeLeverState, ChangeLeverStateInstant, FailChangeLever,
        ImmobilizationApplied, ImmobilizationReleased, ImmobilizationTryRelease, ImmobilizationCharDestinyReached,
        SpawnBubble, ActivateBubble, ActivateSpike, EnteredRange, ReleasePoison,
        ReceiveMagicSap, RemoveMagicSap, HitByHook, ReachMagicSapTarget, ReachMagicSapIntermediate, ReachVudOver, ReachDangerousObject,
        OnAttack, OnUseRod, OnChangeLure, AlreadyEnergized, RespawnBomb, FlyingFinished, Throw,
        ActiveChosenCheckpoint, RefreshCheckpointState, RepairCheckpoint,
        EnteredWaypoint, LeftWaypoint, EnteredWaypointDiscoverRange, Travel, Arriving,
        DeactivatingFinished, PuzzleSolved, Shot, Initialized, PreAttackStarted, AttackActivated, Rotating, AttackDeactivated, Removing,
        OnRotatingDurationFinished, ReturningToPool, CinematicEnded, LeftRange,
        Minigame_FishCollide, Minigame_EndHidingTime, Minigame_EndShowingTime, Minigame_FishConfigured, Minigame_FinishMinigame,
        Minigame_FishHooked, Minigame_FishEscaped, Minigame_EndShoal, Minigame_UseChum, Minigame_Disable,
        HookAim, HookShot, HookPullEmpty, HookPullCaptured,
    }

    private readonly record struct MessageAndDatapackPair(eStateMachineMessage Message, AbstractPropStateDataPack? Datapack);

    private readonly Dictionary<PropStateKey, PropState> mStates = [];
    private readonly Queue<MessageAndDatapackPair> mMessagesQueue = [];
    private bool mIsInterpretingMessage;

    public bool IsLoggingEnabled => isLoggingEnabled;

    /// <summary>Null before the start and after a stop; messages are dropped then.</summary>
    public PropState? CurrentState { get; private set; }
    public PropState? PreviousState { get; private set; }

    /// <summary>Entering the current state anew doesn't change it.</summary>
    public PropState? PreviousDifferentState { get; private set; }

    public bool IsInitialized => CurrentState is not null;
    public IReadOnlyCollection<PropState> States => mStates.Values;

    /// <summary>The first state of each key counts.</summary>
    public void AddStates(IEnumerable<PropState?> states)
    {
        foreach (var state in states)
            if (state is not null) mStates.TryAdd(state.StateKey, state);
    }

    public PropState? GetState(PropStateKey key) => mStates.GetValueOrDefault(key);

    public bool IsIn(PropStateKey key) => CurrentState?.StateKey == key;

    public void StartMachine(PropStateKey startingState, AbstractPropStateDataPack? datapack = null) => SetState(startingState, datapack);

    /// <summary>A change to the current state restarts its clip, its time and its frame actions.</summary>
    public void SetState(PropStateKey nextState, AbstractPropStateDataPack? datapack = null)
    {
        if (GetState(nextState) is not { } next) return;
        if (isLoggingEnabled) InternalLog($"{next.Prop.Name}: {CurrentState?.StateKey} -> {nextState}");
        PreviousState = CurrentState;
        CurrentState = next;
        if (PreviousState != next) PreviousDifferentState = PreviousState;
        PreviousState?.OnStateDeactivated();
        next.OnStateActivated(datapack);
    }

    public void StopMachine()
    {
        CurrentState?.OnStateDeactivated();
        CurrentState = null;
    }

    public void OnUpdate() => CurrentState?.StateUpdate();

    /// <param name="datapack">Reaches the activation of the state that the message leads to.</param>
    public void InterpretMessage(eStateMachineMessage message, AbstractPropStateDataPack? datapack = null)
    {
        if (CurrentState is null) return;
        if (mIsInterpretingMessage)
        {
            mMessagesQueue.Enqueue(new(message, datapack));
            return;
        }
        Interpret(message, datapack);
        for (int handled = 1; mMessagesQueue.TryDequeue(out var queued) && CurrentState is not null; handled++)
        {
            if (handled < CharacterStateMachine.ENDLESS) Interpret(queued.Message, queued.Datapack);
            else
            {
                Log.Error($"the states of \"{CurrentState.Prop.Name}\" send each other messages without end, {queued.Message} among them: the rest is dropped");
                mMessagesQueue.Clear();
            }
        }
    }

    private void Interpret(eStateMachineMessage message, AbstractPropStateDataPack? datapack)
    {
        mIsInterpretingMessage = true;
        try
        {
            if (CurrentState!.TryInterpretMessage(message, out var next)) SetState(next, datapack);
        }
        finally { mIsInterpretingMessage = false; }      // or one error would leave the prop deaf for ever
    }

    public void InternalLog(string text)
    {
        if (isLoggingEnabled) Log.Info(text);
    }
}
