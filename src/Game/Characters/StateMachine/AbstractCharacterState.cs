using vorel.Corvane.Characters;

/// <summary>What a thrown hook does with somebody.</summary>
public enum HookInteractionStates { Ignore, Obstruct, Attach }

public enum eAnimationEventIDs { Attack, AttackAnimFinished }

/// <summary>A state's answer to a message: the state to change to. Without a pack of its own, the message's pack is passed on.</summary>
public readonly record struct Transition(Type? State, AbstractCharacterStateDataPack? Pack = null)
{
    /// <summary>The character stays in its state.</summary>
    public static Transition None => default;

    public bool DropsPack { get; private init; }

    /// <summary>The next state gets no pack, not even the message's.</summary>
    public Transition WithoutPack() => new(State) { DropsPack = true };
}

/// <summary>
/// One way of a character to behave. It is made once, together with its character, and entered and left many times. Its time only passes
/// while the character acts: not while he is paused, struck still or stunned.
/// </summary>
public abstract class AbstractCharacterState
{
    /// <summary>Of all clips; frames of states are counted in it.</summary>
    public const float REQUIRED_ANIMATION_FPS = 60;

    protected readonly Character mCharacter;
    protected readonly List<FrameStampedAction> mFrameStampedActions = [];
    /// <summary>Seconds since it was entered.</summary>
    protected float mElapsed;
    private OwnedTimers? mTimers;

    /// <summary>The character must come up whatever one of his states gets wrong, so each step fails alone.</summary>
    protected AbstractCharacterState(Character character)
    {
        if (!character) StateFailures.Warn($"{nameof(AbstractCharacterState)} - Constructor - character null");
        mCharacter = character;
        StateFailures.Guard(nameof(AbstractCharacterState), "Constructor", 1, () => PreMotherConstructorMethod(character));
        StateFailures.Guard(nameof(AbstractCharacterState), "Constructor", 2, () => mFrameStampedActions.AddRange(GetFrameStampedActions()));
        StateFailures.Guard(nameof(AbstractCharacterState), "Constructor", 3, CalculateTargetTimes);
    }

    /// <summary>Whether a hit may throw the character off his balance now.</summary>
    public bool IsStaggerable { get; protected set; } = true;
    public HookInteractionStates CurrentHookInteractionState { get; protected set; } = HookInteractionStates.Attach;

    /// <summary>The frame whose actions ran in this update, if any did.</summary>
    protected int? CurrentFrameExecuted { get; private set; }

    // ---- what states decide

    /// <summary>Before anything else is set up, for what <see cref="GetFrameStampedActions"/> needs.</summary>
    protected virtual void PreMotherConstructorMethod(Character character) { }

    /// <summary>What becomes of a message. Pass what the state doesn't know on to its base.</summary>
    protected virtual Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => Transition.None;

    /// <summary>Played at the character each time the state is entered.</summary>
    protected virtual AudioID EnterSound => AudioID.Default;

    /// <summary>Asked before it is entered. One that refuses names the state to enter instead.</summary>
    public virtual bool TestStateEligibility(ref AbstractCharacterStateDataPack? dataPack, out Type? replacingStateType)
    {
        replacingStateType = null;
        return true;
    }

    public virtual void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        mElapsed = 0;
        foreach (var action in mFrameStampedActions) action.Reset();
        CalculateTargetTimes();                  // the speed may have changed since the last time
    }

    public virtual void OnStateDeactivated() { }
    public virtual void StateFixedUpdate() { }
    public virtual void StateLateUpdate() { }
    public virtual void OnMachineDestroy() { }
    public virtual void OnAnimationEvent(eAnimationEventIDs eventID) { }

    /// <summary>What it does at which frame, each time it is entered.</summary>
    protected virtual List<FrameStampedAction> GetFrameStampedActions() => [];

    public virtual bool IsHitInvulnerable() => false;

    /// <summary>A hit that hurts throws him off his balance even where he would usually stand it.</summary>
    public virtual bool ForceStaggerOnDamageTaken => false;

    /// <summary>Shoals, portals and broken checkpoints don't answer the hero meanwhile. The menu opens all the same.</summary>
    public virtual bool IsPauseBlocked => false;

    /// <summary>Traps can take hold of him. Must be false where their messages are ignored: a trap waits to be told of the end.</summary>
    public virtual bool CanBeHeld => true;

    /// <summary>Where a character goes whose state was taken away from him.</summary>
    public virtual bool IsIdle => false;

    protected virtual void PlayEnterSound() => AudioManager.Play(EnterSound, mCharacter.Position);

    // ---- what the machine calls

    /// <summary>True for a change to another state, which gets the pack.</summary>
    public bool TryInterpretMessage(eStateMachineMessage message, out Type? stateToTransitionTo, ref AbstractCharacterStateDataPack? dataPack)
    {
        var transition = Answer(message, dataPack);
        stateToTransitionTo = transition.State;
        if (transition.Pack is not null || transition.DropsPack) dataPack = transition.Pack;
        return stateToTransitionTo is not null;
    }

    internal void Activate(AbstractCharacterStateDataPack? dataPack)
    {
        PlayEnterSound();
        OnStateActivated(dataPack);
    }

    internal void Deactivate()
    {
        mTimers?.StopAll();
        OnStateDeactivated();
    }

    internal void SetTimersPaused(bool isPaused) => mTimers?.SetPaused(isPaused);

    // ---- other states, and timers

    /// <summary>The class of the character's state that is a T: its own subclass, where it has one instead of T.</summary>
    protected Type StateOf<T>() where T : AbstractCharacterState => mCharacter.StateMachine.GetStateByType(typeof(T)).GetType();

    protected Transition GoTo<T>(AbstractCharacterStateDataPack? pack = null) where T : AbstractCharacterState => new(StateOf<T>(), pack);

    /// <summary>Once, unless the state is left before. It waits in a pause, but unlike the state's frames not in a stun or hit pause.</summary>
    protected SchedulePayload After(float seconds, Action action) => (mTimers ??= new(mCharacter)).After(seconds, action);

    /// <summary>Until the state is left.</summary>
    protected SchedulePayload Every(float seconds, Action action) => (mTimers ??= new(mCharacter)).Every(seconds, action);

    // ---- frames

    public virtual void StateUpdate()
    {
        mElapsed += Clock.Delta;
        RunFrameStampedActions();
    }

    /// <summary>Only those of one frame in each update: a slow picture must not run a blow and its end together.</summary>
    private void RunFrameStampedActions()
    {
        CurrentFrameExecuted = null;
        for (int i = 0; i < mFrameStampedActions.Count; i++)         // an action may add or remove others
        {
            var action = mFrameStampedActions[i];
            if (action.AlreadyExecuted || action.TargetTime >= mElapsed) continue;
            if (CurrentFrameExecuted is { } frame && frame != action.TargetFrame) continue;
            CurrentFrameExecuted = action.TargetFrame;
            action.Execute();
        }
    }

    private void CalculateTargetTimes()
    {
        foreach (var action in mFrameStampedActions) action.CalculateTargetTime(GetEffectiveAnimationFPS());
    }

    /// <summary>How fast its clips play, and with them its frames.</summary>
    public virtual float GetAnimationSpeedMultiplier_Level1() => 1;

    /// <summary>For states that strike.</summary>
    protected virtual float GetAttackAnimationSpeedMultiplier() => 1 + mCharacter.BuffController.AttackSpeedPercentage;

    public float GetAnimationSpeedMultiplier() => GetAnimationSpeedMultiplier_Level1();
    public float GetEffectiveAnimationFPS() => REQUIRED_ANIMATION_FPS * GetAnimationSpeedMultiplier_Level1();
    public float ConvertFrameToSeconds(int frame) => frame / GetEffectiveAnimationFPS();
    public int ConvertSecondsToFrame(float seconds) => (int)(seconds * GetEffectiveAnimationFPS());
    public int GetCurrentFrame() => ConvertSecondsToFrame(mElapsed);

    public void AddFramestampedAction(int frame, Action action) => AddFramestampedAction(new FrameStampedAction(frame, action));

    public void AddFramestampedAction(FrameStampedAction action)
    {
        action.CalculateTargetTime(GetEffectiveAnimationFPS());
        mFrameStampedActions.Add(action);
    }

    public void RemoveFramestampedAction(FrameStampedAction action) => mFrameStampedActions.Remove(action);

    public void ClearFrameStampedActions() => mFrameStampedActions.Clear();
}

/// <summary>Runs once each time its state is entered, when the state reaches that frame.</summary>
public sealed class FrameStampedAction(int targetFrame, Action action)
{
    public int TargetFrame { get; } = targetFrame;
    /// <summary>Seconds after the state was entered.</summary>
    public float TargetTime { get; private set; }
    public Action Action { get; } = action;
    public bool AlreadyExecuted { get; private set; }

    public void Execute()
    {
        AlreadyExecuted = true;                  // first, since the action may enter its own state anew
        Action();
    }

    public void Reset() => AlreadyExecuted = false;

    public void CalculateTargetTime(float framesPerSecond) => TargetTime = TargetFrame / framesPerSecond;
}
