using System.Diagnostics.CodeAnalysis;
using vorel.Corvane.Characters;
using vorel.Corvane.Props;
using PropMessage = PropStateMachine.eStateMachineMessage;

/// <summary>Names a state of one prop. Keys are compared by identity; the name is for logs and play scripts.</summary>
public sealed class PropStateKey(string stateName)
{
    public string StateName { get; } = stateName;

    public override string ToString() => StateName;
}

/// <summary>
/// A state of a prop: it plays a clip, runs actions at frames of it, and sends <see cref="PropMessage.WaitTimeFinished"/> once when the
/// clip is over. Props write theirs as a table: <c>State(mHit, "Shake").On(WaitTimeFinished, mIdle)</c>.
/// </summary>
/// <param name="animationName">Empty for none; such a state is over at its first update.</param>
public class PropState(BaseGroundProp prop, PropStateKey stateKey, string animationName = "", bool hasCrossFade = false, bool isLoop = false)
{
    private bool mHasCrossFade = hasCrossFade, mIsLoop = isLoop, mIsWaitTimeFinished;
    private int mActivations;

    public BaseGroundProp Prop { get; } = prop;
    public PropStateKey StateKey { get; } = stateKey;
    public string AnimationName { get; } = animationName;

    /// <summary>A function that answers null uses the message up without a change of state.</summary>
    public Dictionary<PropMessage, Func<PropStateKey?>> DictionaryMessageState { get; } = [];
    public List<FrameStampedAction> FrameStampedActions { get; } = [];

    public Action<AbstractPropStateDataPack?>? InternalOnStateActivated { get; set; }
    public Action? InternalOnStateUpdate { get; set; }
    public Action? InternalOnStateDeactivated { get; set; }

    /// <summary>Seconds of game time since the activation.</summary>
    public float Elapsed { get; private set; }
    /// <summary>Seconds; known from the first activation on.</summary>
    public float StateDuration { get; private set; }
    /// <summary>Seconds, instead of the length of the clip.</summary>
    public float? OverrideStateDuration { get; set; }
    public bool IgnoresDuration { get; set; }

    public static float ConvertFrameToSeconds(int frame) => frame / (float)Clock.FRAMES_PER_SECOND;

    // ---- writing the table

    public PropState On(PropMessage message, PropStateKey next) => On(message, () => next);

    public PropState On(PropMessage message, Func<PropStateKey?> next)
    {
        DictionaryMessageState[message] = next;
        return this;
    }

    public PropState AtFrame(int frame, Action action)
    {
        FrameStampedActions.Add(new(frame, action));
        return this;
    }

    public PropState OnEnter(Action action) => OnEnter(_ => action());

    /// <summary>Runs before the clip begins.</summary>
    public PropState OnEnter(Action<AbstractPropStateDataPack?> action)
    {
        InternalOnStateActivated += action;
        return this;
    }

    public PropState OnUpdate(Action action)
    {
        InternalOnStateUpdate += action;
        return this;
    }

    public PropState OnExit(Action action)
    {
        InternalOnStateDeactivated += action;
        return this;
    }

    public PropState Lasting(float seconds)
    {
        OverrideStateDuration = seconds;
        return this;
    }

    /// <summary>It never sends <see cref="PropMessage.WaitTimeFinished"/>.</summary>
    public PropState Endless()
    {
        IgnoresDuration = true;
        return this;
    }

    /// <summary>The animators go on when the state's time is up.</summary>
    public PropState Looping(bool isLoop = true)
    {
        mIsLoop = isLoop;
        return this;
    }

    public PropState CrossFading()
    {
        mHasCrossFade = true;
        return this;
    }

    // ---- running

    public bool TryInterpretMessage(PropMessage message, [NotNullWhen(true)] out PropStateKey? stateToTransitionTo)
    {
        stateToTransitionTo = DictionaryMessageState.GetValueOrDefault(message)?.Invoke();
        return stateToTransitionTo is not null;
    }

    public virtual void OnStateActivated(AbstractPropStateDataPack? datapack)
    {
        (Elapsed, mIsWaitTimeFinished) = (0, false);
        mActivations++;
        InternalOnStateActivated?.Invoke(datapack);
        foreach (var action in FrameStampedActions)
        {
            action.Reset();
            action.CalculateTargetTime(Clock.FRAMES_PER_SECOND);
        }
        if (AnimationName.Length > 0) Prop.PlayAnimation(AnimationName, mHasCrossFade);
        StateDuration = OverrideStateDuration ?? (AnimationName.Length > 0 ? Prop.ClipLength(AnimationName) : 0);
    }

    public virtual void OnStateDeactivated() => InternalOnStateDeactivated?.Invoke();

    public virtual void StateUpdate()
    {
        int activation = mActivations;
        Elapsed += Clock.Delta;
        foreach (var action in FrameStampedActions)
        {
            if (!action.AlreadyExecuted && action.TargetTime < Elapsed) action.Execute();
            if (WasLeft(activation)) return;
        }
        InternalOnStateUpdate?.Invoke();
        if (WasLeft(activation) || IgnoresDuration || mIsWaitTimeFinished || Elapsed < StateDuration) return;
        mIsWaitTimeFinished = true;
        if (!mIsLoop) Prop.RestAnimators();
        Prop.StateMachine.InterpretMessage(PropMessage.WaitTimeFinished);
    }

    /// <summary>An action may have sent a message: the end of this state's time must not reach the next state.</summary>
    private bool WasLeft(int activation) => activation != mActivations || Prop.StateMachine.CurrentState != this;
}

/// <summary>Shows the prop broken. Unless the prop resets with its room, it stays so for the rest of the scene.</summary>
public sealed class PropState_Destroyed(BaseGroundProp prop, PropStateKey stateKey, string animationName = "", bool hasCrossFade = false, bool isLoop = false)
    : PropState(prop, stateKey, animationName, hasCrossFade, isLoop)
{
    public override void OnStateActivated(AbstractPropStateDataPack? datapack)
    {
        base.OnStateActivated(datapack);
        Prop.DestroyProp();
        if (!Prop.ShouldResetStatus()) Prop.RefreshOriginalStatesOfRendereresAndBehaviours(StopSubAreaReset: true);
    }
}

/// <summary>Travels with a message to the activation of the state that it leads to.</summary>
public abstract class AbstractPropStateDataPack;

/// <summary>An enemy throws a bomb prop from <paramref name="origin"/> to <paramref name="destiny"/>.</summary>
public sealed class StateDataPack_Prop_BombThrow(Vector3 direction, Vector3 origin, Vector3 destiny, float height, float velocity, Character? whoHitBomb)
    : AbstractPropStateDataPack
{
    public Vector3 Direction { get; } = direction;
    public Vector3 Origin { get; } = origin;
    public Vector3 Destiny { get; } = destiny;
    public float Height { get; } = height;               // units
    public float Velocity { get; } = velocity;           // units a second
    public Character? WhotHitBomb { get; } = whoHitBomb;
}

/// <summary>Whether becoming the chosen checkpoint may save the game.</summary>
public sealed class StateDataPack_Prop_CanSave(bool canSave) : AbstractPropStateDataPack
{
    public bool CanSave { get; } = canSave;
}
