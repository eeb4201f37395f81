namespace Corvane.Engine;

// How objects come to life, are switched, and end; and the passes that call their components.
public sealed partial class World
{
    private const Callbacks TIMED = Callbacks.FirstFrame | Callbacks.FixedStep | Callbacks.Frame | Callbacks.LateFrame;

    private readonly List<SceneObject> mRoots = [];
    private readonly CallbackList mFixedSteps = new(), mFrames = new(), mLateFrames = new();
    private readonly List<Component> mAwaitingFirstFrame = [];
    private readonly List<EngineObject> mDoomed = [];

    /// <summary>Objects without parent, in the order of their arrival.</summary>
    public IReadOnlyList<SceneObject> Roots => mRoots;

    public SceneObject NewObject(string name, SceneObject? parent = null)
    {
        var created = new SceneObject(name);
        Insert(created, parent);
        return created;
    }

    /// <summary>Adds a finished tree to the world and runs its creation callbacks before it returns.</summary>
    public void Insert(SceneObject tree, SceneObject? parent = null)
    {
        AddTree(tree, parent);
        Refresh(tree);
    }

    /// <summary>All trees stand before the first creation callback runs, so that a level can measure itself in its own.</summary>
    public void InsertAll(IReadOnlyList<SceneObject> trees)
    {
        foreach (var tree in trees) AddTree(tree, null);
        foreach (var tree in trees)
            if (tree.Active) MarkActive(tree);
        foreach (var tree in trees)
            if (tree.ActiveInHierarchy) CreateAll(tree);
        foreach (var tree in trees)
            if (tree.ActiveInHierarchy) SwitchOnAll(tree);
    }

    private void AddTree(SceneObject tree, SceneObject? parent)
    {
        tree.Enter(this);
        if (parent is null) mRoots.Add(tree);
        else parent.AddChild(tree);
    }

    internal void AddRoot(SceneObject root) => mRoots.Add(root);
    internal void RemoveRoot(SceneObject root) => mRoots.Remove(root);

    internal void Arrived(Component component)
    {
        if (!component.Object.ActiveInHierarchy) return;
        Create(component);
        if (component.Enabled) Switch(component, true);
    }

    /// <summary>Brings an object in line with its own switch and its parents'.</summary>
    internal void Refresh(SceneObject o)
    {
        bool active = o.Active && (o.Parent is null || o.Parent.ActiveInHierarchy);
        if (active == o.ActiveInHierarchy) return;
        if (active)
        {
            MarkActive(o);
            CreateAll(o);
            SwitchOnAll(o);
        }
        else SwitchOffAll(o);
    }

    private static void MarkActive(SceneObject o)
    {
        o.ActiveInHierarchy = true;
        foreach (var child in o.Children)
            if (child.Active) MarkActive(child);
    }

    // These walk by index: a callback may add components and children, or switch off the object it stands on.
    private static void CreateAll(SceneObject o)
    {
        for (int i = 0; i < o.Components.Length; i++) Create(o.Components[i]);
        for (int i = 0; i < o.ChildCount; i++)
            if (o.Children[i].ActiveInHierarchy) CreateAll(o.Children[i]);
    }

    private void SwitchOnAll(SceneObject o)
    {
        for (int i = 0; i < o.Components.Length && o.ActiveInHierarchy; i++)
            if (o.Components[i].Enabled) Switch(o.Components[i], true);
        for (int i = 0; i < o.ChildCount && o.ActiveInHierarchy; i++)
            if (o.Children[i].ActiveInHierarchy) SwitchOnAll(o.Children[i]);
    }

    private void SwitchOffAll(SceneObject o)
    {
        o.ActiveInHierarchy = false;
        for (int i = 0; i < o.Components.Length; i++) Switch(o.Components[i], false);
        for (int i = 0; i < o.ChildCount; i++)
            if (o.Children[i].ActiveInHierarchy) SwitchOffAll(o.Children[i]);
    }

    private static void Create(Component component)
    {
        if (component.WasCreated) return;
        component.WasCreated = true;
        if ((component.Callbacks & Callbacks.Created) == 0) return;
        try { component.OnCreated(); }
        catch (Exception e) { Failed(component, nameof(Component.OnCreated), e); }
    }

    internal void Switch(Component component, bool on)
    {
        if (component.RunsNow == on) return;
        component.RunsNow = on;
        if (on)
        {
            if (component.WasStarted) Join(component);
            else if (!component.AwaitsFirstFrame && (component.Callbacks & TIMED) != 0)
            {
                component.AwaitsFirstFrame = true;
                mAwaitingFirstFrame.Add(component);
            }
            if ((component.Callbacks & Callbacks.Enabled) == 0) return;
            try { component.OnEnabled(); }
            catch (Exception e) { Failed(component, nameof(Component.OnEnabled), e); }
        }
        else
        {
            Leave(component);
            if ((component.Callbacks & Callbacks.Disabled) == 0) return;
            try { component.OnDisabled(); }
            catch (Exception e) { Failed(component, nameof(Component.OnDisabled), e); }
        }
    }

    private void Join(Component c)
    {
        if ((c.Callbacks & Callbacks.FixedStep) != 0) c.FixedSlot = mFixedSteps.Add(c);
        if ((c.Callbacks & Callbacks.Frame) != 0) c.FrameSlot = mFrames.Add(c);
        if ((c.Callbacks & Callbacks.LateFrame) != 0) c.LateSlot = mLateFrames.Add(c);
    }

    private void Leave(Component c)
    {
        if (c.FixedSlot >= 0) mFixedSteps.Remove(c.FixedSlot);
        if (c.FrameSlot >= 0) mFrames.Remove(c.FrameSlot);
        if (c.LateSlot >= 0) mLateFrames.Remove(c.LateSlot);
        c.FixedSlot = c.FrameSlot = c.LateSlot = -1;
    }

    // ---- the passes of a frame

    private void RunFirstFrames()
    {
        for (int i = 0; i < mAwaitingFirstFrame.Count; i++)       // grows while it runs: what is created here starts here
        {
            var component = mAwaitingFirstFrame[i];
            component.AwaitsFirstFrame = false;
            if (!component.RunsNow || component.WasStarted) continue;       // switched off again: waits for its next activation
            component.WasStarted = true;
            Join(component);
            if ((component.Callbacks & Callbacks.FirstFrame) == 0) continue;
            try { component.OnFirstFrame(); }
            catch (Exception e) { Failed(component, nameof(Component.OnFirstFrame), e); }
        }
        mAwaitingFirstFrame.Clear();
    }

    // One try block surrounds a whole pass: no cost for each call, and after an error the pass goes on with the next component.
    private void RunFixedSteps()
    {
        mFixedSteps.Tidy(static (component, slot) => component.FixedSlot = slot);
        int at = 0, count = mFixedSteps.Count;
        while (at < count)
        {
            try { while (at < count) mFixedSteps[at++]?.OnFixedStep(); }
            catch (Exception e) { Failed(mFixedSteps[at - 1], nameof(Component.OnFixedStep), e); }
        }
    }

    private void RunFrames()
    {
        mFrames.Tidy(static (component, slot) => component.FrameSlot = slot);
        int at = 0, count = mFrames.Count;
        while (at < count)
        {
            try { while (at < count) mFrames[at++]?.OnFrame(); }
            catch (Exception e) { Failed(mFrames[at - 1], nameof(Component.OnFrame), e); }
        }
    }

    private void RunLateFrames()
    {
        mLateFrames.Tidy(static (component, slot) => component.LateSlot = slot);
        int at = 0, count = mLateFrames.Count;
        while (at < count)
        {
            try { while (at < count) mLateFrames[at++]?.OnLateFrame(); }
            catch (Exception e) { Failed(mLateFrames[at - 1], nameof(Component.OnLateFrame), e); }
        }
    }

    internal static void Failed(Component? component, string callback, Exception e) =>
        Log.Error(component is null ? $"{callback} of a component that switched itself off" : $"{component.GetType().Name}.{callback} on \"{component.Name}\"", e);

    /// <summary>Tells everybody that the player has left the program for a while, or is back.</summary>
    public void SetApplicationPaused(bool paused)
    {
        Sound.SetAsleep(paused);
        var all = new List<Component>();
        FindAll(all);
        foreach (var component in all)
        {
            if ((component.Callbacks & (paused ? Callbacks.Paused : Callbacks.Resumed)) == 0) continue;
            try
            {
                if (paused) component.OnPaused();
                else component.OnResumed();
            }
            catch (Exception e) { Failed(component, paused ? nameof(Component.OnPaused) : nameof(Component.OnResumed), e); }
        }
    }

    // ---- the end

    /// <summary>Takes effect at the end of the frame; until then the object lives on.</summary>
    internal void Destroy(SceneObject o)
    {
        if (o.IsDestroyed || o.IsDoomed) return;
        o.IsDoomed = true;
        mDoomed.Add(o);
    }

    internal void Destroy(Component component)
    {
        if (!component.IsDestroyed && !mDoomed.Contains(component)) mDoomed.Add(component);
    }

    private void DestroyDoomed()
    {
        for (int i = 0; i < mDoomed.Count; i++)                   // callbacks may doom more
        {
            if (mDoomed[i].IsDestroyed) continue;
            if (mDoomed[i] is SceneObject o) End(o);
            else End((Component)mDoomed[i]);
        }
        mDoomed.Clear();
    }

    private void End(SceneObject o)
    {
        if (o.ActiveInHierarchy) SwitchOffAll(o);
        if (o.Parent is { } parent) parent.RemoveChild(o);
        else mRoots.Remove(o);
        EndTree(o);
    }

    private void End(Component component)
    {
        Switch(component, false);
        component.Object.Detach(component);
        TellDestroyed(component);
        component.IsDestroyed = true;
    }

    private static void EndTree(SceneObject o)
    {
        foreach (var child in o.Children.ToArray())
            if (ReferenceEquals(child.Parent, o)) EndTree(child);             // else a callback has just set it free
        foreach (var component in o.Components) TellDestroyed(component);
        foreach (var component in o.Components) component.IsDestroyed = true;
        o.IsDestroyed = true;
    }

    private static void TellDestroyed(Component component)
    {
        if (!component.WasCreated || (component.Callbacks & Callbacks.Destroyed) == 0) return;
        try { component.OnDestroyed(); }
        catch (Exception e) { Failed(component, nameof(Component.OnDestroyed), e); }
    }

    // ---- searches over the whole world

    /// <summary>The first T on an active object; T may be a class, a base class or an interface.</summary>
    public T? Find<T>() where T : class
    {
        foreach (var root in mRoots)
            if (root.ActiveInHierarchy && root.FindBelow<T>() is { } found) return found;
        return null;
    }

    public void FindAll<T>(List<T> into, bool inactiveToo = false) where T : class
    {
        foreach (var root in mRoots)
            if (inactiveToo || root.ActiveInHierarchy) root.FindAllBelow(into, inactiveToo);
    }

    /// <summary>An active object by name, roots first.</summary>
    public SceneObject? FindObject(string name)
    {
        foreach (var root in mRoots)
            if (root.ActiveInHierarchy && root.Name == name) return root;
        foreach (var root in mRoots)
            if (root.ActiveInHierarchy && root.Descendant(name) is { ActiveInHierarchy: true } found) return found;
        return null;
    }
}
