using vorel.Corvane.Characters;

public delegate void StateMachineStateChangedHandler(CharacterStateMachine stateMachine, AbstractCharacterStateDataPack? dataPack);

/// <summary>
/// Drives a character: others only send it messages, and the current state decides what becomes of them. A message that arrives while
/// another one is being answered waits until that one is done with, so a state is always fully entered before it hears anything.
/// </summary>
public sealed partial class CharacterStateMachine(bool isLoggingEnabled)
{
    private readonly record struct MessageAndDatapackPair(eStateMachineMessage Message, AbstractCharacterStateDataPack? Datapack);

    /// <summary>Refusals and messages in a row. Whoever reaches it would go on for ever, and the game would stand still without a word.</summary>
    internal const int ENDLESS = 1000;

    private readonly OrderedDictionary<Type, AbstractCharacterState> mStates = [];
    private readonly Dictionary<Type, AbstractCharacterState?> mStateOfTypeBuffer = [];
    private readonly Queue<MessageAndDatapackPair> mMessagesQueue = [];
    private bool mIsInterpretingMessage;

    public event StateMachineStateChangedHandler? OnStateDidChange;

    public bool IsLoggingEnabled { get; } = isLoggingEnabled;

    /// <summary>Null until the machine is started, and after it was stopped.</summary>
    public Type? CurrentStateType { get; private set; }
    public Type? PreviousStateType { get; private set; }
    /// <summary>Entering a state anew doesn't count.</summary>
    public Type? PreviousDifferentStateType { get; private set; }

    public bool IsInitialized => CurrentStateType is not null;
    public AbstractCharacterState? CurrentState => StateOrNull(CurrentStateType);
    public AbstractCharacterState? PreviousState => StateOrNull(PreviousStateType);

    private AbstractCharacterState? StateOrNull(Type? type) => type is null ? null : mStates.GetValueOrDefault(type);

    // ---- the states it knows

    public void AddState(Type stateType, Character character) => AddState(stateType, [typeof(Character)], [character]);

    /// <summary>For states that want to know more than their character.</summary>
    public AbstractCharacterState AddState(Type stateType, Type[] constructorTypes, object?[] constructorObjects)
    {
        var constructor = stateType.GetConstructor(constructorTypes)
            ?? throw new ArgumentException($"{stateType.Name} has no public constructor ({string.Join<string>(", ", constructorTypes.Select(type => type.Name))}): give it one");
        var state = (AbstractCharacterState)constructor.Invoke(constructorObjects);
        mStates.Add(stateType, state);
        mStateOfTypeBuffer.Clear();
        return state;
    }

    public bool ContainsState(Type stateType) => mStates.ContainsKey(stateType);

    /// <summary>A character that is in that state goes to its idle state first.</summary>
    public void RemoveState(Type stateType)
    {
        if (!mStates.Remove(stateType, out var removed)) return;
        mStateOfTypeBuffer.Clear();
        if (stateType != CurrentStateType) return;
        removed.Deactivate();
        BackupToCurrentStateNull();
    }

    /// <summary>In the order in which they were added.</summary>
    public IEnumerable<AbstractCharacterState> GetStates() => mStates.Values;

    /// <inheritdoc cref="GetStates"/>
    public IEnumerable<Type> GetStateTypes() => mStates.Keys;

    /// <summary>The state of that class, or else the first one that derives from it: kinds of characters replace states by their own.</summary>
    public AbstractCharacterState GetStateByType(Type stateType) =>
        FindStateByType(stateType) ?? throw new KeyNotFoundException($"no state is a {stateType.Name}: name it among the character's states");

    /// <summary>As <see cref="GetStateByType"/>, but null when the character has no such state.</summary>
    public AbstractCharacterState? FindStateByType(Type stateType)
    {
        if (mStateOfTypeBuffer.TryGetValue(stateType, out var known)) return known;
        return mStateOfTypeBuffer[stateType] = StateOrNull(stateType) ?? StateOrNull(GetSubclassOfType(mStates.Keys, stateType));
    }

    /// <summary>Finds them now instead of in the first fight. States that the character lacks are skipped.</summary>
    public void InitializeStateOfTypeBuffer(Type[] parentTypesToBuffer)
    {
        foreach (var type in parentTypesToBuffer) FindStateByType(type);
    }

    /// <summary>The first that derives from the given class; that class itself doesn't count.</summary>
    public static Type? GetSubclassOfType(IEnumerable<Type> types, Type type) => types.First(one => one.IsSubclassOf(type));

    // ---- from state to state

    public void StartMachine(Type startingState, AbstractCharacterStateDataPack? dataPack = null) => SetState(startingState, dataPack);

    public void StopMachine()
    {
        if (!IsInitialized) return;
        bool wasInterpreting = mIsInterpretingMessage;
        mIsInterpretingMessage = true;
        try { CurrentState?.Deactivate(); }
        finally
        {
            CurrentStateType = null;
            mMessagesQueue.Clear();                              // what was sent to this life must not reach the next
            mIsInterpretingMessage = wasInterpreting;
        }
    }

    /// <summary>The same state as before begins anew. A class that isn't among the states changes nothing.</summary>
    public void SetState(Type? newStateType, AbstractCharacterStateDataPack? dataPack)
    {
        bool wasInterpreting = mIsInterpretingMessage;
        mIsInterpretingMessage = true;
        try { Change(newStateType, dataPack); }
        finally { mIsInterpretingMessage = wasInterpreting; }
        if (!wasInterpreting) InterpretQueue();
    }

    private void Change(Type? newStateType, AbstractCharacterStateDataPack? dataPack)
    {
        if (StateOrNull(newStateType) is not { } state)
        {
            ReportUnknown(newStateType);
            return;
        }
        PreviousStateType = CurrentStateType;
        CurrentState?.Deactivate();
        for (int refusals = 1; !state.TestStateEligibility(ref dataPack, out var replacingStateType); refusals++)
        {
            newStateType = replacingStateType;
            if (refusals < ENDLESS && StateOrNull(newStateType) is { } replacement) state = replacement;
            else
            {
                if (refusals < ENDLESS) ReportUnknown(newStateType);
                else Log.Error($"{state.GetType().Name} refuses in favour of {newStateType?.Name}, which leads back to it: one of them must accept");
                CurrentState?.Activate(null);
                return;
            }
        }
        if (CurrentStateType != newStateType) PreviousDifferentStateType = CurrentStateType;
        CurrentStateType = newStateType;
        if (IsLoggingEnabled) InternalLog($"{PreviousStateType?.Name ?? "(start)"} -> {newStateType!.Name}");
        state.Activate(dataPack);
        OnStateDidChange?.Invoke(this, dataPack);
    }

    private void ReportUnknown(Type? stateType) =>
        Log.Error($"The character has no state {stateType?.Name ?? "(none)"}, so it stays in {CurrentStateType?.Name ?? "none"}");

    /// <summary>The current state was taken away: the idle state takes over, or else the first one.</summary>
    private void BackupToCurrentStateNull()
    {
        foreach (var (type, state) in mStates)
        {
            if (!state.IsIdle) continue;
            SetState(type, null);
            return;
        }
        if (mStates.Count > 0) SetState(mStates.GetAt(0).Key, null);
        else CurrentStateType = null;
    }

    // ---- messages

    /// <summary>Lost when the machine isn't running.</summary>
    public void InterpretMessage(eStateMachineMessage message, AbstractCharacterStateDataPack? datapack = null)
    {
        if (!IsInitialized) return;
        mMessagesQueue.Enqueue(new(message, datapack));
        if (!mIsInterpretingMessage) InterpretQueue();
    }

    /// <summary>An error ends one message. The character must not become deaf by it.</summary>
    private void InterpretQueue()
    {
        for (int handled = 1; mMessagesQueue.TryDequeue(out var next); handled++)
        {
            if (handled == ENDLESS)
            {
                Log.Error($"{PreviousStateType?.Name} and {CurrentStateType?.Name} send each other messages without end, {next.Message} among them: the rest is dropped");
                mMessagesQueue.Clear();
                return;
            }
            mIsInterpretingMessage = true;
            try { Interpret(next.Message, next.Datapack); }
            catch (Exception e) { Log.Error($"{next.Message} in {CurrentStateType?.Name}", e); }
            finally { mIsInterpretingMessage = false; }
        }
    }

    private void Interpret(eStateMachineMessage message, AbstractCharacterStateDataPack? datapack)
    {
        if (CurrentState is { } state && state.TryInterpretMessage(message, out var stateToTransitionTo, ref datapack)) SetState(stateToTransitionTo, datapack);
    }

    // ---- what the current state does and says

    public void OnUpdate() => CurrentState?.StateUpdate();
    public void OnFixedUpdate() => CurrentState?.StateFixedUpdate();
    public void OnLateUpdate() => CurrentState?.StateLateUpdate();
    public void OnAnimationEvent(eAnimationEventIDs eventID) => CurrentState?.OnAnimationEvent(eventID);

    public bool IsCurrentStateHitInvulnerable() => CurrentState is { } state && state.IsHitInvulnerable();
    public bool IsCurrentlyStaggerable() => CurrentState is { IsStaggerable: true };
    public bool DoesCurrentStateForceStaggerOnDamage() => CurrentState is { ForceStaggerOnDamageTaken: true };
    public HookInteractionStates GetCurrentHookInteractionState() => CurrentState?.CurrentHookInteractionState ?? HookInteractionStates.Ignore;

    /// <inheritdoc cref="AbstractCharacterState.IsPauseBlocked"/>
    public bool IsPauseBlocked() => CurrentState is { IsPauseBlocked: true };

    public void InternalLog(string message)
    {
        if (IsLoggingEnabled) Log.Info(message);
    }

    public void CustomOnDestroy()
    {
        StopMachine();
        foreach (var state in mStates.Values) state.OnMachineDestroy();
    }
}
