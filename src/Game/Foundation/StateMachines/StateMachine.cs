namespace vorel.Utils;

public interface IState<in TOwner>
{
    void Run(TOwner owner);
}

public interface IStateMachine<TOwner>
{
    object? RunningStateKey { get; }
    void AddState(object key, bool isPrioritary, IState<TOwner> state);
    void SetState(object key);
    void NotifyCompletion(object key);
}

/// <summary>
/// Runs steps one after the other. A step that has priority holds back all others until somebody reports its completion; they wait in
/// the order in which they were asked for.
/// </summary>
public class StateMachine<TOwner>(TOwner owner) : IStateMachine<TOwner>
{
    private readonly record struct StateContainer(bool IsPrioritary, IState<TOwner> ContainedState);

    private readonly Dictionary<object, StateContainer> mStates = [];
    private readonly Queue<object> mNextStateKeys = new();
    private bool mAlreadyCompletedState;

    public object? RunningStateKey { get; private set; }

    public void AddState(object key, bool isPrioritary, IState<TOwner> state)
    {
        if (state is ObjectState<TOwner> known) known.StateMachine = this;
        mStates.Add(key, new(isPrioritary, state));
    }

    public void SetState(object key)
    {
        if (!mStates.TryGetValue(key, out var state)) throw new ArgumentException($"no state \"{key}\" was added", nameof(key));
        if (RunningStateKey is not null && !mAlreadyCompletedState)
        {
            mNextStateKeys.Enqueue(key);
            return;
        }
        RunningStateKey = key;
        mAlreadyCompletedState = false;
        state.ContainedState.Run(owner);
        if (!mStates[RunningStateKey].IsPrioritary) RunNextState();          // it may have moved on meanwhile
    }

    /// <summary>Of whatever runs now; the key is for readers.</summary>
    public void NotifyCompletion(object key) => RunNextState();

    private void RunNextState()
    {
        mAlreadyCompletedState = true;
        if (mNextStateKeys.TryDequeue(out object? next)) SetState(next);
    }
}

/// <summary>A state that knows its machine, in order to report its completion.</summary>
public abstract class ObjectState<TOwner> : IState<TOwner>
{
    public IStateMachine<TOwner>? StateMachine { get; set; }

    public void Run(TOwner owner) => RunState(owner);

    protected abstract void RunState(TOwner owner);
}
