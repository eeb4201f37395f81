namespace Corvane.Engine;

/// <summary>Places the active children, in the order of siblings.</summary>
public abstract class LayoutGroup : Arranger, IHasPreferredSize
{
    private protected readonly List<UiRect> Items = [];

    [Content("room left free inside the rectangle: left, bottom, right, top")] private Vector4 _padding;
    [Content("where the children stand in the room that is left: 0, 0 is the lower left, 0.5, 0.5 the middle")] private Vector2 _alignment = new(0, 1);

    public Vector4 Padding { get => _padding; set => Change(ref _padding, value); }
    public Vector2 Alignment { get => _alignment; set => Change(ref _alignment, value); }

    private protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Changed();
    }

    private protected float PaddingOf(int axis) => axis == 0 ? _padding.X + _padding.Z : _padding.Y + _padding.W;

    private protected void CollectItems()
    {
        Items.Clear();
        foreach (var child in Object.Children)
            if (child.Active && child.Find<UiRect>() is { } rect) Items.Add(rect);
    }

    /// <summary>The lower or left end of a row of this length.</summary>
    private protected float Start(UiRect rect, int axis, float length)
    {
        var edges = rect.Edges;
        float from = axis == 0 ? edges.X + _padding.X : edges.Y + _padding.Y, room = rect.Size[axis] - PaddingOf(axis);
        return from + (room - length) * _alignment[axis];
    }

    private protected static void Put(UiRect item, int axis, float from)
    {
        var place = item.Object.LocalPosition;
        place[axis] = from + item.Size[axis] * item.Pivot[axis];
        item.Object.LocalPosition = place;
    }

    public float PreferredSize(int axis)
    {
        CollectItems();
        return Measure(axis) + PaddingOf(axis);
    }

    private protected abstract float Measure(int axis);
}

/// <summary>Children in one row or column.</summary>
public abstract class StackLayout : LayoutGroup
{
    [Content("between two children; canvas units")] private float _spacing;
    [Content("gives the children the width they wish for")] private bool _controlsWidth;
    [Content("gives the children the height they wish for")] private bool _controlsHeight;

    public float Spacing { get => _spacing; set => Change(ref _spacing, value); }

    /// <summary>0 for a row, 1 for a column.</summary>
    private protected abstract int Way { get; }

    private float SizeOf(UiRect item, int axis)
    {
        bool isFitted = item.Object.Find<ContentFit>() is { Enabled: true } fit && fit.Fits(axis);
        return isFitted || (axis == 0 ? _controlsWidth : _controlsHeight) ? PreferredSize(item.Object, axis) : item.Size[axis];
    }

    private protected override float Measure(int axis)
    {
        float sum = Math.Max(0, Items.Count - 1) * _spacing, largest = 0;
        foreach (var item in Items)
        {
            float size = SizeOf(item, axis);
            sum += size;
            largest = Math.Max(largest, size);
        }
        return axis == Way ? sum : largest;
    }

    private protected override void Arrange(int axis)
    {
        if (Object.Find<UiRect>() is not { } rect) return;
        CollectItems();
        if (Items.Count == 0) return;
        float length = Measure(axis), at = Start(rect, axis, length);
        if (axis == 1) at += length;                     // a column begins at its top
        foreach (var item in Items)
        {
            float size = SizeOf(item, axis);
            SetSize(item, axis, size);
            if (axis != Way) Put(item, axis, Start(rect, axis, size));
            else
            {
                Put(item, axis, axis == 1 ? at - size : at);
                at += (axis == 1 ? -1 : 1) * (size + _spacing);
            }
        }
    }
}

public sealed class HorizontalLayout : StackLayout
{
    private protected override int Way => 0;
}

/// <summary>From top to bottom.</summary>
public sealed class VerticalLayout : StackLayout
{
    private protected override int Way => 1;
}

/// <summary>Cells of one size, row by row from the upper left.</summary>
public sealed class GridLayout : LayoutGroup
{
    [Content("width and height of every child; canvas units")] private Vector2 _cellSize = new(100);
    [Content("between columns and between rows; canvas units")] private Vector2 _spacing;
    [Content("children in a row; 0 for as many as there is room for")] private int _columns;

    public Vector2 CellSize { get => _cellSize; set => Change(ref _cellSize, value); }
    public Vector2 Spacing { get => _spacing; set => Change(ref _spacing, value); }
    public int Columns { get => _columns; set => Change(ref _columns, value); }

    private int ColumnsIn(float width)
    {
        int wanted = _columns > 0 ? _columns : (int)((width - PaddingOf(0) + _spacing.X + 0.01f) / (_cellSize.X + _spacing.X));
        return Math.Clamp(wanted, 1, Math.Max(1, Items.Count));
    }

    private protected override float Measure(int axis)
    {
        int columns = ColumnsIn(Object.Find<UiRect>()?.Width ?? 0), rows = (Items.Count + columns - 1) / columns;
        int count = axis == 0 ? columns : rows;
        return count * _cellSize[axis] + Math.Max(0, count - 1) * _spacing[axis];
    }

    private protected override void Arrange(int axis)
    {
        if (Object.Find<UiRect>() is not { } rect) return;
        CollectItems();
        float length = Measure(axis), from = Start(rect, axis, length), step = _cellSize[axis] + _spacing[axis];
        int columns = ColumnsIn(rect.Width);
        for (int i = 0; i < Items.Count; i++)
        {
            SetSize(Items[i], axis, _cellSize[axis]);
            Put(Items[i], axis, axis == 0 ? from + i % columns * step : from + length - _cellSize.Y - i / columns * step);
        }
    }
}
