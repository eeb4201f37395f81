namespace Corvane.Engine;

/// <summary>
/// A shape that others notice (trigger) or that stands in their way (solid). It lies on the layer of its object. Everything about
/// it can change at any time: the next fixed step works with the new state, questions see it at once.
/// </summary>
public abstract class Collider : Component, IMoveListener
{
    private static int sCreated;

    [Content("noticed, but in nobody's way")] private bool _isTrigger;
    [Content("for small fast things: touches are found along their way, not only at its end")] private bool _isSwept;
    [Content("middle of the shape, seen from its object; units")] private Vector3 _center;
    private int mOverlookedLayers;

    private Shape mShape;
    private Bounds mBounds;
    private bool mIsMeasured;

    /// <summary>Order of creation: decides between equals, so that the same inputs always give the same game.</summary>
    internal readonly int Number = Interlocked.Increment(ref sCreated);

    public bool IsTrigger
    {
        get => _isTrigger;
        set => Set(ref _isTrigger, value);
    }

    public bool IsSwept
    {
        get => _isSwept;
        set => Set(ref _isSwept, value);
    }

    public Vector3 Center
    {
        get => _center;
        set => Set(ref _center, value);
    }

    /// <summary>Layers that for now have nothing to do with it, whatever the table says; one bit each.</summary>
    public int OverlookedLayers
    {
        get => mOverlookedLayers;
        set => Set(ref mOverlookedLayers, value);
    }

    /// <summary>The box around the shape in the world, also while it is off.</summary>
    public Bounds Bounds
    {
        get
        {
            Measure();
            return mBounds;
        }
    }

    /// <summary>The shape as it stands in the world now.</summary>
    public Shape Shape
    {
        get
        {
            Measure();
            return mShape;
        }
    }

    /// <summary>The body that carries this shape: on its object or the nearest one above.</summary>
    public Body? Body => Object.FindAbove<Body>();

    /// <summary>Of the shape, to a point in the world; the point itself when it lies inside.</summary>
    public Vector3 ClosestPoint(Vector3 point) => Shape.ClosestPoint(point);

    private protected abstract Shape ShapeOn(in Affine place);

    private protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Changed();
    }

    internal void Measure()
    {
        if (mIsMeasured) return;
        mShape = ShapeOn(Object.Placement);
        mBounds = mShape.Bounds;
        mIsMeasured = true;
    }

    // ---- what physics remembers of it

    internal ColliderState State;

    /// <summary>Refers to the shape without copying it; up to date after <see cref="Physics.Refresh()"/>.</summary>
    internal ref readonly Shape MeasuredShape => ref mShape;
    internal ref readonly Bounds MeasuredBounds => ref mBounds;

    internal bool IsOn => IsRunning && !IsDestroyed;

    internal override void Attached()
    {
        Object.AddMoveListener(this);
        Changed();
    }

    internal override void Detached()
    {
        Object.RemoveMoveListener(this);
        Changed();
    }

    private protected override void EnabledChanged() => Changed();

    void IMoveListener.ObjectMoved() => Changed();

    internal void Changed()
    {
        mIsMeasured = false;
        if (Object is not { IsInWorld: true }) return;
        if (!IsRunning)
        {
            State.TimesSwitchedOff++;
            State.HasBefore = false;
        }
        Object.World.Physics.Changed(this);
    }

    /// <summary>Colliders that this one takes no notice of, and they none of it.</summary>
    private HashSet<Collider>? mIgnored;

    internal bool Overlooks(Collider other) => (mOverlookedLayers >> other.Object.Layer & 1) != 0;

    internal bool Ignores(Collider other) => mIgnored is not null && mIgnored.Contains(other);

    internal void Ignore(Collider other)
    {
        (mIgnored ??= []).Add(other);
        Changed();
    }
}

/// <summary>Bookkeeping of <see cref="Physics"/>, kept with the collider because a look-up would cost more than the work itself.</summary>
internal struct ColliderState
{
    public bool IsInGrid, IsStale, HasChanged;
    /// <summary>The fixed step that last looked for its touches.</summary>
    public int LookedAtIn;
    /// <summary>Tells a collider from itself before it went off and came back, perhaps within one step.</summary>
    public int TimesSwitchedOff;
    public Body? Body;
    /// <summary>Where it stood at the last look; swept ones are followed from there.</summary>
    public Shape Before;
    public bool HasBefore;
    public CellRange Cells;
    public int Layer;
    public int FoundBy;
}
