public enum ObjectLifetimeState { Created, Slept, Awoken, Activated }

/// <summary>
/// Lets an object sleep while nobody is near: all that is seen of it and all that acts in it is switched off. When it wakes, everything
/// is as it was when it was made. Colliders stay.
/// </summary>
public abstract class BaseObjectLifetimeController : Behaviour
{
    private readonly List<(Component Part, bool WasEnabled)> mOriginalStates = [];       // renderers first
    private bool mIsRecorded, mRoomIsActive;

    /// <summary>Before it wakes, also while it is absent.</summary>
    public event Action? RoomWillWake;
    /// <summary>The room was entered: whoever listens takes the object back to its beginning.</summary>
    public event Action? OnSubAreaAwake;
    public event Action? OnActivate;
    public event Action? OnSleep;

    public ObjectLifetimeState CurrentState { get; private set; }

    /// <summary>Whether it was last asked to wake, or to sleep.</summary>
    public bool SubAreaAwoken { get; private set; }

    /// <summary>The story has no place for it now: it is switched off, whatever its room does.</summary>
    public bool IsAbsent { get; private set; }

    /// <summary>For components that live with their room: each stands beside one.</summary>
    public static BaseObjectLifetimeController Beside(Component component) => component.Find<BaseObjectLifetimeController>()
        ?? throw new InvalidOperationException($"{component.GetType().Name} on \"{component.Name}\" needs an AreaObjectLifetimeController or a DefaultObjectLifetimeController beside it: add one to its template");

    public void Subscribe(Action onSubAreaAwake, Action onActivate, Action onSleep)
    {
        OnSubAreaAwake += onSubAreaAwake;
        OnActivate += onActivate;
        OnSleep += onSleep;
    }

    // Not when it is created: the other components may then still switch parts off, or ask to be left alone.
    protected override void OnEnabled() => RecordOnce();

    private void RecordOnce()
    {
        if (!mIsRecorded) RecordOriginalStatesOfRendereresAndBehaviours();
    }

    public void RecordOriginalStatesOfRendereresAndBehaviours()
    {
        mIsRecorded = true;
        Record<Renderer>();
        Record<Behaviour>();
    }

    private void Record<T>() where T : Component
    {
        var found = new List<T>();
        Object.FindAllBelow(found);
        foreach (var part in found)
        {
            int known = mOriginalStates.FindIndex(state => ReferenceEquals(state.Part, part));
            if (known < 0) mOriginalStates.Add((part, part.Enabled));
            else mOriginalStates[known] = (part, part.Enabled);
        }
    }

    /// <summary>From now on, sleep and waking switch nothing.</summary>
    public void RemoveOriginalStatesOfRendereresAndBehaviours()
    {
        mIsRecorded = true;
        mOriginalStates.Clear();
    }

    /// <summary>For what must hear of other rooms while its own sleeps, as gates do: only its pictures are switched off.</summary>
    public void SleepOnlyRenderers()
    {
        RemoveOriginalStatesOfRendereresAndBehaviours();
        Record<Renderer>();
    }

    /// <summary>From now on, it wakes as it is now.</summary>
    public void RefreshOriginalStatesOfRendereresAndBehaviours()
    {
        RemoveOriginalStatesOfRendereresAndBehaviours();
        RecordOriginalStatesOfRendereresAndBehaviours();
    }

    /// <summary>When it comes back, it catches up with its room.</summary>
    public void SetAbsent(bool isAbsent)
    {
        if (isAbsent == IsAbsent) return;
        if (isAbsent && CurrentState != ObjectLifetimeState.Created) Sleep();
        IsAbsent = isAbsent;
        Object.Active = !isAbsent;
        if (isAbsent || !SubAreaAwoken) return;
        if (mRoomIsActive) InvokeOnActivate();
        else InvokeOnSubAreaAwake();
    }

    public void InvokeOnSubAreaAwake()
    {
        if (!SubAreaAwoken) RoomWillWake?.Invoke();
        if (!IsAbsent && CurrentState is ObjectLifetimeState.Created or ObjectLifetimeState.Slept)
        {
            RecordOnce();
            foreach (var (part, wasEnabled) in mOriginalStates)
                if (part) part.Enabled = wasEnabled;
            CurrentState = ObjectLifetimeState.Awoken;
            OnSubAreaAwake?.Invoke();
        }
        SubAreaAwoken = true;
    }

    public void InvokeOnActivate()
    {
        mRoomIsActive = true;
        if (CurrentState is ObjectLifetimeState.Created or ObjectLifetimeState.Slept) InvokeOnSubAreaAwake();
        if (CurrentState != ObjectLifetimeState.Awoken) return;
        CurrentState = ObjectLifetimeState.Activated;
        OnActivate?.Invoke();
    }

    public void InvokeOnSleep()
    {
        Sleep();
        SubAreaAwoken = mRoomIsActive = false;
    }

    private void Sleep()
    {
        if (CurrentState == ObjectLifetimeState.Slept) return;
        RecordOnce();
        CurrentState = ObjectLifetimeState.Slept;
        OnSleep?.Invoke();
        foreach (var (part, _) in mOriginalStates)
            if (part) part.Enabled = false;
    }
}

/// <summary>Of objects outside of rooms: they act from the beginning to the end.</summary>
public sealed class DefaultObjectLifetimeController : BaseObjectLifetimeController
{
    protected override void OnFirstFrame() => InvokeOnActivate();

    protected override void OnDestroyed() => InvokeOnSleep();
}
