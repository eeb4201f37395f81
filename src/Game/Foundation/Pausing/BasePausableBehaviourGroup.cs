namespace vorel.Utils;

/// <summary>Freezes components of the scene, each in its own way, and releases exactly those again.</summary>
public abstract class BasePausableBehaviourGroup : Behaviour
{
    /// <summary>Freezes a component and gives the way back; null when it isn't of that kind.</summary>
    private delegate Action? Freezer(Component component);

    // In this order: a loading screen switches its animator on again when it is told of the pause, so animators come before that.
    // What one of them takes, CanBeFrozen must name.
    private static readonly Freezer[] sFreezers = [FreezeBody, FreezeTrail, FreezeAnimator, FreezeBehaviour, FreezeParticles, FreezeWithPlugin];
    private static readonly Dictionary<Type, BasePausableBehaviourGroupPlugin> sPlugins = [];
    private static readonly HashSet<Component> sFrozenByAnyGroup = [];

    private readonly List<(Component Component, Action Release)> mFrozen = [];

    static BasePausableBehaviourGroup() => ProcessState.OnReset(() =>
    {
        sPlugins.Clear();
        sFrozenByAnyGroup.Clear();
    });

    public bool IsPaused { get; private set; }

    /// <summary>Tells how another kind of component is paused. Each kind can be registered once.</summary>
    public static void AddPlugin<T>(BasePausableBehaviourGroupPlugin plugin) where T : Component => sPlugins.Add(typeof(T), plugin);

    /// <summary>The components to freeze, in a list that is emptied afterwards.</summary>
    protected abstract List<Component> SearchComponentsToPause(HashSet<Component> exceptionComponents);

    public void SetPauseState(bool isPaused, HashSet<Component> exceptionComponents)
    {
        IsPaused = isPaused;
        if (isPaused) Freeze(SearchComponentsToPause(exceptionComponents));
        else Release();
    }

    private void Freeze(List<Component> components)
    {
        components.RemoveAll(sFrozenByAnyGroup.Contains);     // frozen twice, it would remember being frozen
        foreach (var freezer in sFreezers)
        {
            foreach (var component in components)
            {
                if (freezer(component) is not { } release) continue;
                mFrozen.Add((component, release));
                sFrozenByAnyGroup.Add(component);
            }
        }
        components.Clear();
    }

    private void Release()
    {
        foreach (var (component, release) in mFrozen)
        {
            sFrozenByAnyGroup.Remove(component);
            if (component) release();
        }
        mFrozen.Clear();
    }

    /// <summary>Most of a level's ten thousand components stand still by themselves: a pause passes over them as fast as it can.</summary>
    public static bool CanBeFrozen(Component component) =>
        component is PausableBehaviour or Animator or Body or TrailRenderer or ParticleEmitter || HasPlugin(component);

    private static bool HasPlugin(Component component)
    {
        foreach (var type in sPlugins.Keys)
            if (type.IsInstanceOfType(component)) return true;
        return false;
    }

    // The tests stand apart from what remembers, or each component would cost a closure.
    private static Action? FreezeBody(Component component) => component is Body body ? Freeze(body) : null;
    private static Action? FreezeTrail(Component component) => component is TrailRenderer trail && trail.Find<ImNotAPausable>() is null ? Freeze(trail) : null;
    private static Action? FreezeAnimator(Component component) => component is Animator animator ? Freeze(animator) : null;
    private static Action? FreezeBehaviour(Component component) => component is PausableBehaviour behaviour ? Freeze(behaviour) : null;
    private static Action? FreezeParticles(Component component) => component is ParticleEmitter particles ? Freeze(particles) : null;

    private static Action Freeze(Body body)
    {
        var (velocity, wasKinematic) = (body.Velocity, body.IsKinematic);
        body.IsKinematic = true;
        return () =>
        {
            body.IsKinematic = wasKinematic;
            if (!wasKinematic) body.Velocity = velocity;
        };
    }

    private static Action Freeze(TrailRenderer trail)
    {
        float time = trail.Lifetime;
        trail.Lifetime = float.PositiveInfinity;               // it stops fading
        return () => trail.Lifetime = time;
    }

    private static Action Freeze(Animator animator)
    {
        bool wasEnabled = animator.Enabled;
        animator.Enabled = false;
        return () => animator.Enabled |= wasEnabled;
    }

    private static Action Freeze(PausableBehaviour behaviour)
    {
        behaviour.Pause(true);
        return () => behaviour.Pause(false);
    }

    private static Action Freeze(ParticleEmitter particles)
    {
        float speed = particles.Speed;
        particles.Speed = 0;
        return () => particles.Speed = speed;
    }

    private static Action? FreezeWithPlugin(Component component)
    {
        Action? release = null;
        foreach (var (type, plugin) in sPlugins)
            if (type.IsInstanceOfType(component)) release += FreezeWith(plugin, component);
        return release;
    }

    private static Action FreezeWith(BasePausableBehaviourGroupPlugin plugin, Component component)
    {
        plugin.SetPauseState(component, true);
        return () => plugin.SetPauseState(component, false);
    }
}

/// <summary>How one more kind of component is paused.</summary>
public abstract class BasePausableBehaviourGroupPlugin
{
    public abstract void SetPauseState(Component component, bool isPaused);
}

/// <summary>Marks a trail that goes on fading during a pause.</summary>
public sealed class ImNotAPausable : Behaviour;

/// <summary>The group over the whole scene; there is one from start-up on.</summary>
public sealed class OverallPausableBehaviourGroup : BasePausableBehaviourGroup
{
    private readonly List<Component> mFound = [];        // keeps its room: a level has ten thousand components

    public static OverallPausableBehaviourGroup Create()
    {
        var holder = World.Current.NewObject(nameof(OverallPausableBehaviourGroup));
        holder.KeptAcrossScenes = true;
        return holder.Add<OverallPausableBehaviourGroup>();
    }

    protected override List<Component> SearchComponentsToPause(HashSet<Component> exceptionComponents)
    {
        World.FindAll(mFound);
        mFound.RemoveAll(component => !CanBeFrozen(component) || exceptionComponents.Contains(component));
        return mFound;
    }
}
