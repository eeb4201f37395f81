namespace Corvane.Engine;

/// <summary>A collider that met another one. Triggers only notice; solid contacts also know where.</summary>
public readonly record struct Touch(Collider Own, Collider Other, Vector3 Point)
{
    public SceneObject OtherObject => Other.Object;
}

/// <summary>
/// A piece of behaviour, a picture or a shape on a scene object. Override the callbacks you need; only those are ever called.
/// While disabled, or on an inactive object, a component gets no frame callbacks, but method calls and events still reach it.
/// </summary>
public abstract class Component : EngineObject
{
    internal Callbacks Callbacks;
    internal bool WasCreated, WasStarted, AwaitsFirstFrame, RunsNow;
    internal int FixedSlot = -1, FrameSlot = -1, LateSlot = -1;
    private bool mEnabled = true;

    public SceneObject Object { get; internal set; } = null!;
    public World World => Object.World;
    public string Name => Object.Name;

    /// <summary>The component's own switch. Whether it runs also depends on its object: see <see cref="IsRunning"/>.</summary>
    public bool Enabled
    {
        get => mEnabled;
        set
        {
            if (mEnabled == value) return;
            mEnabled = value;
            if (Object is { ActiveInHierarchy: true }) Object.World.Switch(this, value);
            EnabledChanged();
        }
    }

    /// <summary>Enabled, and on an active object.</summary>
    public bool IsRunning => mEnabled && Object.ActiveInHierarchy;

    /// <summary>For engine components that must notice the switch even on an inactive object.</summary>
    private protected virtual void EnabledChanged() { }
    /// <summary>For engine components that must know their object before its creation callbacks run.</summary>
    internal virtual void Attached() { }
    internal virtual void Detached() { }

    /// <summary>Once, before the call that made this component returns; for an inactive object at its first activation.</summary>
    protected internal virtual void OnCreated() { }
    protected internal virtual void OnEnabled() { }
    /// <summary>Once, in the first frame in which the component runs, before everything else of that frame.</summary>
    protected internal virtual void OnFirstFrame() { }
    /// <summary>Every 0.02 s of scaled time, before bodies move.</summary>
    protected internal virtual void OnFixedStep() { }
    protected internal virtual void OnFrame() { }
    /// <summary>After all frame callbacks, tweens and animators.</summary>
    protected internal virtual void OnLateFrame() { }
    protected internal virtual void OnDisabled() { }
    protected internal virtual void OnDestroyed() { }
    /// <summary>The program was minimised, suspended or left for another window.</summary>
    protected internal virtual void OnPaused() { }
    protected internal virtual void OnResumed() { }

    protected internal virtual void OnTriggerEntered(Touch touch) { }
    protected internal virtual void OnTriggerInside(Touch touch) { }
    /// <summary>Also when the other collider was switched off or destroyed, but not when its own was.</summary>
    protected internal virtual void OnTriggerLeft(Touch touch) { }
    protected internal virtual void OnContactBegan(Touch touch) { }
    protected internal virtual void OnContactHeld(Touch touch) { }
    protected internal virtual void OnContactEnded(Touch touch) { }

    /// <summary>Once for each authored component after loading, in the content check: mend small things, complain about the rest.</summary>
    protected internal virtual void OnAuthored(Action<string> complain) { }

    /// <summary>
    /// For the components on the objects of a scene's file, when all of the scene is read and nothing lives yet: here a class gathers
    /// what belongs to it, adds components and children, and complains about what can't work.
    /// </summary>
    protected internal virtual void OnPlaced(Action<string> complain) { }

    /// <summary>The first T on this object. T may be a class, a base class or an interface; so in all searches.</summary>
    public T? Find<T>() where T : class => Object.Find<T>();
    public T? FindBelow<T>(bool inactiveToo = false) where T : class => Object.FindBelow<T>(inactiveToo);
    public T? FindAbove<T>() where T : class => Object.FindAbove<T>();

    /// <summary>Takes this component off its object at the end of the frame.</summary>
    public void Destroy() => World.Destroy(this);
}

/// <summary>What acts: game logic, animators, UI. Renderers and colliders are the other two families.</summary>
public abstract class Behaviour : Component;
