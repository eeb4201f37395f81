namespace Corvane.Engine;

/// <summary>A named thing in the scene: a place, children, and components that make it do something.</summary>
public sealed partial class SceneObject : EngineObject
{
    private Component[] mComponents = [];
    private SceneObject[] mChildren = [];
    private int mComponentCount, mChildCount;
    private World? mWorld;
    private bool mActive = true;

    internal bool IsDoomed;

    public SceneObject(string name = "") => Name = name;

    public string Name { get; set; }

    /// <summary>0 to 31. Decides which colliders notice each other and which cameras draw the object; numbers have names in the game.</summary>
    public int Layer
    {
        get => mLayer;
        set
        {
            if (mLayer == value) return;
            mLayer = value;
            NotifyMoved();
        }
    }
    private int mLayer;

    /// <summary>Outlives a change of scene, with everything below it. Counts only on objects without parent.</summary>
    public bool KeptAcrossScenes { get; set; }

    public World World => mWorld ?? throw new InvalidOperationException($"\"{Name}\" belongs to a template or was never put into the world: copy it first");
    public bool IsInWorld => mWorld is not null && !IsDestroyed;

    /// <summary>The object's own switch; <see cref="ActiveInHierarchy"/> also asks its parents.</summary>
    public bool Active
    {
        get => mActive;
        set
        {
            if (mActive == value) return;
            mActive = value;
            mWorld?.Refresh(this);
        }
    }

    public bool ActiveInHierarchy
    {
        get;
        internal set
        {
            if (field == value) return;
            field = value;
            NotifyMoved();
        }
    }

    public ReadOnlySpan<Component> Components => mComponents.AsSpan(0, mComponentCount);
    public ReadOnlySpan<SceneObject> Children => mChildren.AsSpan(0, mChildCount);
    public int ChildCount => mChildCount;

    public T Add<T>(Action<T>? configure = null) where T : Component, new()
    {
        var component = new T();
        Attach(component);
        configure?.Invoke(component);           // before its creation callback, which may need what is set here
        mWorld?.Arrived(component);
        return component;
    }

    public Component Add(Type type)
    {
        var component = (Component)Activator.CreateInstance(type)!;
        Attach(component);
        mWorld?.Arrived(component);
        return component;
    }

    internal void Attach(Component component)
    {
        component.Object = this;
        component.Callbacks = CallbackTable.Of(component.GetType());
        if (mComponentCount == mComponents.Length) Array.Resize(ref mComponents, Math.Max(2, mComponentCount * 2));
        mComponents[mComponentCount++] = component;
        component.Attached();
    }

    internal void Detach(Component component)
    {
        int at = Array.IndexOf(mComponents, component, 0, mComponentCount);
        if (at < 0) return;
        Array.Copy(mComponents, at + 1, mComponents, at, --mComponentCount - at);
        mComponents[mComponentCount] = null!;
        component.Detached();
    }

    /// <summary>For the destroyed objects of a scene that has ended: whoever still remembers one of them shall not keep all the others in memory.</summary>
    internal void ReleaseReferences()
    {
        foreach (var child in Children) child.ReleaseReferences();
        (mChildren, mChildCount, mComponents, mComponentCount, mMoveListeners) = ([], 0, [], 0, null);
    }

    internal void Enter(World world)
    {
        mWorld = world;
        foreach (var child in Children) child.Enter(world);
    }

    public void Destroy()
    {
        if (mWorld is null) IsDestroyed = true;
        else mWorld.Destroy(this);
    }

    public override string ToString() => Name;

    // ---- family

    public SceneObject? Parent { get; private set; }

    /// <summary>Counts the children that came, went or changed places, for those who arrange them.</summary>
    internal int FamilyChanges { get; private set; }

    /// <summary>By default the object keeps its place in the world; with <paramref name="keepPlace"/> false it keeps its local values.</summary>
    public void SetParent(SceneObject? parent, bool keepPlace = true)
    {
        if (ReferenceEquals(parent, Parent) || IsDestroyed) return;             // nobody comes back to life in another place
        for (var above = parent; above is not null; above = above.Parent)
            if (ReferenceEquals(above, this)) throw new InvalidOperationException($"\"{Name}\" can't hang below itself");

        var (position, rotation, scale) = keepPlace ? (Position, Rotation, WorldScale) : default;
        if (Parent is { } old) old.RemoveChild(this);
        else mWorld?.RemoveRoot(this);
        if (parent is not null) parent.AddChild(this);
        else mWorld?.AddRoot(this);
        Moved();
        if (keepPlace)
        {
            Position = position;
            Rotation = rotation;
            LocalScale = Vector3.One;
            LocalScale = scale / WorldScale;                // what the parents alone do to it is undone
        }
        mMovedInStep = 0;
        SortingGroup.FamilyChanged(this);
        if (parent is { mWorld: { } world } && mWorld is null) Enter(world);
        mWorld?.Refresh(this);
    }

    /// <summary>Place among the brothers and sisters; UI draws later ones in front.</summary>
    public int SiblingIndex
    {
        get => Parent is null ? 0 : Array.IndexOf(Parent.mChildren, this, 0, Parent.mChildCount);
        set
        {
            if (Parent is not { } parent) return;
            int to = Math.Clamp(value, 0, parent.mChildCount - 1);
            parent.RemoveChild(this);
            parent.AddChild(this);
            Array.Copy(parent.mChildren, to, parent.mChildren, to + 1, parent.mChildCount - 1 - to);
            parent.mChildren[to] = this;
        }
    }

    internal void AddChild(SceneObject child)
    {
        child.Parent = this;
        FamilyChanges++;
        if (mChildCount == mChildren.Length) Array.Resize(ref mChildren, Math.Max(2, mChildCount * 2));
        mChildren[mChildCount++] = child;
    }

    internal void RemoveChild(SceneObject child)
    {
        int at = Array.IndexOf(mChildren, child, 0, mChildCount);
        if (at < 0) return;
        Array.Copy(mChildren, at + 1, mChildren, at, --mChildCount - at);
        mChildren[mChildCount] = null!;
        child.Parent = null;
        FamilyChanges++;
    }

    // ---- searches: depth first, in the order of siblings, without allocating

    public T? Find<T>() where T : class
    {
        foreach (var component in Components)
            if (component is T found) return found;
        return null;
    }

    /// <summary>On this object, then on its descendants.</summary>
    public T? FindBelow<T>(bool inactiveToo = false) where T : class
    {
        if (Find<T>() is { } own) return own;
        foreach (var child in Children)
            if ((inactiveToo || child.mActive) && child.FindBelow<T>(inactiveToo) is { } found) return found;
        return null;
    }

    /// <summary>On this object, then on its ancestors.</summary>
    public T? FindAbove<T>() where T : class
    {
        for (var at = this; at is not null; at = at.Parent)
            if (at.Find<T>() is { } found) return found;
        return null;
    }

    /// <summary>Adds every T on this object and below to the list.</summary>
    public void FindAllBelow<T>(List<T> into, bool inactiveToo = false) where T : class
    {
        foreach (var component in Components)
            if (component is T found) into.Add(found);
        foreach (var child in Children)
            if (inactiveToo || child.mActive) child.FindAllBelow(into, inactiveToo);
    }

    /// <summary>By path: "body/face", or "../lever" from here.</summary>
    public SceneObject? Child(string path)
    {
        var at = this;
        foreach (var range in path.AsSpan().Split('/'))
        {
            var step = path.AsSpan()[range];
            if (step.IsEmpty) continue;
            at = step is ".." ? at.Parent : at.DirectChild(step);
            if (at is null) return null;
        }
        return at;
    }

    private SceneObject? DirectChild(ReadOnlySpan<char> name)
    {
        foreach (var child in Children)
            if (name.SequenceEqual(child.Name)) return child;
        return null;
    }

    /// <summary>The first descendant of that name, at any depth, inactive ones included.</summary>
    public SceneObject? Descendant(string name)
    {
        foreach (var child in Children)
        {
            if (child.Name == name) return child;
            if (child.Descendant(name) is { } found) return found;
        }
        return null;
    }
}
