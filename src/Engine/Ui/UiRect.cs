namespace Corvane.Engine;

/// <summary>
/// The rectangle of an interface object, in canvas units with y upwards. Its anchors are two points of the parent's rectangle, as shares
/// of it; where they differ, the rectangle grows and shrinks with the parent, or with the screen if it has none. The object's local position is that of the pivot:
/// moving the object moves the rectangle, and the other way round.
/// </summary>
public sealed class UiRect : Behaviour
{
    [Content("lower left anchor: a point of the parent's rectangle, 0 to 1 from left and bottom")]
    private Vector2 _anchorMin = new(0.5f);
    [Content("upper right anchor; differs from the lower left one to stretch with the parent")]
    private Vector2 _anchorMax = new(0.5f);
    [Content("the point of the own rectangle that is placed, turned and scaled about; 0 to 1")]
    private Vector2 _pivot = new(0.5f);
    [Content("of the pivot, from its place between the anchors; canvas units")]
    private Vector2 _anchoredPosition;
    [Content("width and height beyond the way between the anchors; canvas units")]
    private Vector2 _sizeDelta = new(100);

    private SceneObject? mParent;
    private Vector2 mSize, mReference, mPivotBefore;
    private bool mIsPlaced;

    public Vector2 AnchorMin
    {
        get => _anchorMin;
        set => Change(ref _anchorMin, value);
    }

    public Vector2 AnchorMax
    {
        get => _anchorMax;
        set => Change(ref _anchorMax, value);
    }

    public Vector2 Pivot
    {
        get => _pivot;
        set => Change(ref _pivot, value);
    }

    /// <summary>Where the pivot is, seen from its place between the anchors.</summary>
    public Vector2 AnchoredPosition
    {
        get
        {
            Place();
            return Spot - mReference;
        }
        set
        {
            Place();
            _anchoredPosition = value;
            Spot = mReference + value;
        }
    }

    /// <summary>What the size has beyond the way between the anchors: the size itself where they are one point.</summary>
    public Vector2 SizeDelta
    {
        get => _sizeDelta;
        set => Change(ref _sizeDelta, value);
    }

    public Vector2 Size
    {
        get
        {
            Place();
            return mSize;
        }
        set => SizeDelta = value - ParentSize * (_anchorMax - _anchorMin);
    }

    public float Width
    {
        get => Size.X;
        set => Size = Size with { X = value };
    }

    public float Height
    {
        get => Size.Y;
        set => Size = Size with { Y = value };
    }

    /// <summary>From the lower left anchor to the lower left corner. Setting it leaves the other corner alone.</summary>
    public Vector2 OffsetMin
    {
        get => AnchoredPosition - _sizeDelta * _pivot;
        set => SetOffsets(value, OffsetMax);
    }

    /// <summary>From the upper right anchor to the upper right corner.</summary>
    public Vector2 OffsetMax
    {
        get => AnchoredPosition + _sizeDelta * (Vector2.One - _pivot);
        set => SetOffsets(OffsetMin, value);
    }

    public void SetOffsets(Vector2 min, Vector2 max)
    {
        SizeDelta = max - min;
        AnchoredPosition = min + _sizeDelta * _pivot;
    }

    /// <summary>Fills the parent's rectangle.</summary>
    public void Stretch()
    {
        (AnchorMin, AnchorMax) = (Vector2.Zero, Vector2.One);
        SetOffsets(Vector2.Zero, Vector2.Zero);
    }

    /// <summary>For the outermost rectangle of a canvas, which stays where its object was put.</summary>
    internal void FillScreen() => (AnchorMin, AnchorMax, SizeDelta) = (Vector2.Zero, Vector2.One, Vector2.Zero);

    /// <summary>Left, bottom, right and top, from the pivot.</summary>
    public Vector4 Edges
    {
        get
        {
            Vector2 size = Size, low = -size * _pivot, high = low + size;
            return new(low.X, low.Y, high.X, high.Y);
        }
    }

    /// <summary>Lower left, lower right, upper right, upper left, in the world.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        var edges = Edges;
        ref readonly var here = ref Object.Placement;
        corners[0] = here.Point(new(edges.X, edges.Y, 0));
        corners[1] = here.Point(new(edges.Z, edges.Y, 0));
        corners[2] = here.Point(new(edges.Z, edges.W, 0));
        corners[3] = here.Point(new(edges.X, edges.W, 0));
    }

    /// <summary>The box around this rectangle as another one sees it: left, bottom, right and top from its pivot. Exact, however far away the canvas stands.</summary>
    public Vector4 EdgesIn(UiRect other)
    {
        var edges = Edges;
        ref readonly var here = ref Object.Placement;
        ref readonly var there = ref other.Object.Placement;
        var origin = here.PlaceFrom(there.X, there.Y, there.Z);
        Vector2 low = new(float.MaxValue), high = new(float.MinValue);
        ReadOnlySpan<Vector2> corners = [new(edges.X, edges.Y), new(edges.Z, edges.Y), new(edges.Z, edges.W), new(edges.X, edges.W)];
        foreach (var corner in corners)
        {
            var seen = there.LocalDirection(origin + here.Direction(new(corner, 0)));
            Vector2 flat = new(seen.X, seen.Y);
            (low, high) = (Vector2.Min(low, flat), Vector2.Max(high, flat));
        }
        return new(low.X, low.Y, high.X, high.Y);
    }

    // ---- keeping up with the parent

    private Vector2 Spot
    {
        get => new(Object.LocalPosition.X, Object.LocalPosition.Y);
        set => Object.LocalPosition = new(value, Object.LocalPosition.Z);
    }

    private Vector2 ParentSize => Object.Parent?.Find<UiRect>()?.Size ?? Screen.Size;

    protected internal override void OnCreated() => Place();
    protected internal override void OnEnabled() => TellLayout();
    protected internal override void OnDisabled() => TellLayout();

    /// <summary>
    /// A fresh copy takes its authored place when somebody first asks for it. One that was hung below another parent keeps its place and
    /// is measured from the new anchors.
    /// </summary>
    private void Place()
    {
        if (mIsPlaced && ReferenceEquals(mParent, Object.Parent)) return;
        bool isNew = !mIsPlaced;
        mIsPlaced = true;
        mParent = Object.Parent;
        Measure(out var size);
        // A canvas stands where its object was put.
        if (isNew && (_anchoredPosition != default || mParent?.Find<UiRect>() is not null)) Spot = mReference + _anchoredPosition;
        Resize(size);
    }

    private void Measure(out Vector2 size)
    {
        var parent = mParent?.Find<UiRect>();
        var parentSize = parent?.Size ?? Screen.Size;
        size = parentSize * (_anchorMax - _anchorMin) + _sizeDelta;
        mReference = parent is null ? Vector2.Zero : parentSize * (_anchorMin + (_anchorMax - _anchorMin) * _pivot - parent._pivot);
    }

    private void Change(ref Vector2 field, Vector2 value)
    {
        if (field == value) return;
        Place();
        field = value;
        Follow();
    }

    /// <summary>After the screen has changed; the parent sees to all others.</summary>
    internal void FollowScreen()
    {
        if (mIsPlaced && Object.Parent?.Find<UiRect>() is null) Follow();
    }

    /// <summary>Keeps the distance from the anchors after they, the pivot or the parent have changed.</summary>
    private void Follow()
    {
        var before = mReference;
        Measure(out var size);
        Spot += mReference - before;
        Resize(size);
    }

    private void Resize(Vector2 size)
    {
        if (size == mSize && _pivot == mPivotBefore) return;
        (mSize, mPivotBefore) = (size, _pivot);
        foreach (var child in Object.Children)
            if (child.Find<UiRect>() is { mIsPlaced: true } rect && ReferenceEquals(rect.mParent, Object)) rect.Follow();
        TellLayout();
    }

    /// <summary>Whoever arranges this rectangle or what is in it looks again before the next picture.</summary>
    internal void TellLayout()
    {
        Arranger.MarkStale(Object);
        if (Object.Parent is { } parent) Arranger.MarkStale(parent);
    }
}
