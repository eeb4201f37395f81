namespace Corvane.Engine;

/// <summary>
/// Collision detection: moves bodies, keeps them out of solids, tells who touches whom, and answers questions about shapes. The ground
/// is the plane of X and Z; heights count too.
/// </summary>
public sealed partial class Physics
{
    private const int CROWD = 64;                        // as many as ever stand close together, so that lists don't grow in play

    private readonly ColliderGrid mGrid = new();
    private readonly List<Collider> mStale = [];         // moved, resized or switched since the last question
    private readonly List<Collider> mChanged = [];       // the same since the last fixed step
    private readonly List<Collider> mFound = new(CROWD);
    private readonly Touches mTouches;

    internal Physics()
    {
        Layers = new(LookAgainAtAll);
        mTouches = new(this);
    }

    /// <summary>Which layers notice each other.</summary>
    public LayerTable Layers { get; }

    /// <summary>Told of each collider that was moved, changed or switched, as soon as its new state is known.</summary>
    internal event Action<Collider>? Settled;

    /// <summary>After a change of rules.</summary>
    internal void LookAgainAtAll()
    {
        var everywhere = new Bounds(new(float.NegativeInfinity), new(float.PositiveInfinity));
        foreach (var collider in Find(everywhere)) Changed(collider);
    }

    /// <summary>Two colliders that take no notice of each other, whatever their layers.</summary>
    public void Ignore(Collider a, Collider b)
    {
        a.Ignore(b);
        b.Ignore(a);
    }

    internal void Step(float seconds)
    {
        MoveBodies(seconds);
        PushOutOfSolids();
        mTouches.Find(mChanged);
        mTouches.Deliver();
    }

    internal void Changed(Collider collider)
    {
        if (collider.State.IsStale) return;
        collider.State.IsStale = true;
        mStale.Add(collider);
    }

    /// <summary>Brings what has changed up to date; every question begins with it, so no answer is ever stale.</summary>
    internal void Refresh()
    {
        for (int i = 0; i < mStale.Count; i++) Refresh(mStale[i]);
        mStale.Clear();
    }

    /// <summary>All whose bounds meet a box. The list is reused by the next call.</summary>
    internal List<Collider> Find(in Bounds box, int layerMask = LayerTable.ALL)
    {
        Refresh();
        mFound.Clear();
        mGrid.Find(box, mFound, layerMask);
        return mFound;
    }

    private void Refresh(Collider collider)
    {
        ref var state = ref collider.State;
        state.IsStale = false;
        bool isOn = collider.IsOn;
        if (isOn)
        {
            collider.Measure();
            if (state.IsInGrid) mGrid.Move(collider);
            else mGrid.Insert(collider);
        }
        else if (state.IsInGrid) mGrid.Remove(collider);
        state.IsInGrid = isOn;
        JoinBody(collider, isOn ? collider.Body : null);
        if (!state.HasChanged)
        {
            state.HasChanged = true;
            mChanged.Add(collider);
        }
        Settled?.Invoke(collider);
    }

    private static void JoinBody(Collider collider, Body? body)
    {
        ref var state = ref collider.State;
        if (ReferenceEquals(state.Body, body)) return;
        state.Body?.Colliders.Remove(collider);
        state.Body = body;
        body?.Colliders.Add(collider);
    }

    /// <summary>Whether two colliders have anything to do with each other.</summary>
    internal bool Meet(Collider a, Collider b) =>
        Layers.Meets(a.Object.Layer, b.Object.Layer)
        && !ReferenceEquals(a.Object, b.Object)
        && (a.State.Body is null || !ReferenceEquals(a.State.Body, b.State.Body))
        && !a.Overlooks(b) && !b.Overlooks(a)
        && !a.Ignores(b);
}
