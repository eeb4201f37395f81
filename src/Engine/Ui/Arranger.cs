namespace Corvane.Engine;

/// <summary>A graphic or a layout that knows how large it would like to be.</summary>
internal interface IHasPreferredSize
{
    /// <param name="axis">0 for the width, 1 for the height at the present width.</param>
    float PreferredSize(int axis);
}

/// <summary>What sizes and places rectangles: layouts and <see cref="ContentFit"/>. Works before the next picture, and only after something has changed.</summary>
public abstract class Arranger : Behaviour
{
    private bool mIsStale = true;
    private int mFamilyChanges = -1;

    internal bool IsStale => mIsStale || mFamilyChanges != Object.FamilyChanges;

    protected internal override void OnEnabled()
    {
        mIsStale = true;
        World.Ui.Add(this);
    }

    protected internal override void OnDisabled() => World.Ui.Remove(this);

    internal static void MarkStale(SceneObject at)
    {
        foreach (var component in at.Components)
            if (component is Arranger arranger) arranger.mIsStale = true;
    }

    /// <summary>After a setting has changed. Whoever arranges this object may have to look again too.</summary>
    private protected void Changed()
    {
        mIsStale = true;
        if (Object?.Parent is { } parent) MarkStale(parent);
    }

    /// <summary>Widths first, since the height of a text depends on its width.</summary>
    internal static void Arrange(SceneObject at)
    {
        // A rectangle that is arranged from above has to wait for its own size.
        while (at.Parent is { } parent && IsArranged(parent)) at = parent;
        Arrange(at, 0);
        Arrange(at, 1);
    }

    private static void Arrange(SceneObject at, int axis)
    {
        Run<ContentFit>(at, axis);                       // the rectangle, then what is in it
        Run<LayoutGroup>(at, axis);
        foreach (var child in at.Children)
            if (child.ActiveInHierarchy && IsArranged(child)) Arrange(child, axis);
    }

    private static void Run<T>(SceneObject at, int axis) where T : Arranger
    {
        if (at.Find<T>() is not { Enabled: true } arranger) return;
        arranger.Arrange(axis);
        if (axis == 0) return;
        arranger.mIsStale = false;
        arranger.mFamilyChanges = at.FamilyChanges;
    }

    private static bool IsArranged(SceneObject o) => o.Find<Arranger>() is { Enabled: true };

    private protected abstract void Arrange(int axis);

    /// <summary>What the object's graphics and layouts wish for; without any, what it has.</summary>
    private protected static float PreferredSize(SceneObject o, int axis)
    {
        float size = -1;
        foreach (var component in o.Components)
            if (component is IHasPreferredSize wish && component.Enabled) size = Math.Max(size, wish.PreferredSize(axis));
        return size >= 0 ? size : o.Find<UiRect>()?.Size[axis] ?? 0;
    }

    private protected static void SetSize(UiRect rect, int axis, float size)
    {
        var now = rect.Size;
        now[axis] = size;
        rect.Size = now;
    }
}

/// <summary>Makes the rectangle as large as its text, picture or layout wishes.</summary>
public sealed class ContentFit : Arranger
{
    [Content] private bool _width = true;
    [Content] private bool _height = true;

    public bool Width
    {
        get => _width;
        set
        {
            _width = value;
            Changed();
        }
    }

    public bool Height
    {
        get => _height;
        set
        {
            _height = value;
            Changed();
        }
    }

    internal bool Fits(int axis) => axis == 0 ? _width : _height;

    private protected override void Arrange(int axis)
    {
        if (Fits(axis) && Object.Find<UiRect>() is { } rect) SetSize(rect, axis, PreferredSize(Object, axis));
    }
}
