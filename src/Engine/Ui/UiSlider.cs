namespace Corvane.Engine;

/// <summary>A value that a knob is dragged to, or a bar that shows one. Fill and knob lie in rectangles that span the whole way.</summary>
public sealed class UiSlider : Behaviour, IPointerDown, IPointerDrag
{
    [Content] private float _value;
    [Content] private float _minimum;
    [Content] private float _maximum = 1;
    [Content("values in between are rounded to whole numbers")] private bool _wholeNumbers;
    [Content("stretched from the left end to the value")] private UiRect? _fill;
    [Content("moved to the value")] private UiRect? _knob;

    [Content("off: it only shows the value")]
    public bool Interactable { get; set; } = true;

    public event Action<float>? ValueChanged;

    public float Minimum { get => _minimum; set => Change(ref _minimum, value); }
    public float Maximum { get => _maximum; set => Change(ref _maximum, value); }
    public bool WholeNumbers { get => _wholeNumbers; set => Change(ref _wholeNumbers, value); }
    public UiRect? Knob { get => _knob; set => Change(ref _knob, value); }

    public float Value
    {
        get => _value;
        set
        {
            if (!Set(value)) return;
            ValueChanged?.Invoke(_value);
        }
    }

    /// <summary>0 to 1 between minimum and maximum.</summary>
    public float Share
    {
        get => _maximum == _minimum ? 0 : (_value - _minimum) / (_maximum - _minimum);
        set => Value = _minimum + (_maximum - _minimum) * value;
    }

    bool IPointerDrag.IsDraggedSideways => true;

    /// <summary>Without telling anybody.</summary>
    public void SetSilently(float value) => Set(value);

    protected internal override void OnCreated() => Show();

    public void OnPointerDown(PointerEvent e) => Follow(e);
    public void OnDragged(PointerEvent e) => Follow(e);

    private void Follow(PointerEvent e)
    {
        if (!Interactable || !IsRunning) return;
        var way = (_knob?.Object.Parent ?? Object).Find<UiRect>() ?? Object.Find<UiRect>()!;
        if (World.Ui.PointIn(way, e.Position) is { } point) Share = Math.Clamp((point.X - way.Edges.X) / way.Width, 0, 1);
    }

    private void Change<T>(ref T field, T value)
    {
        field = value;
        Set(_value);
        Show();
    }

    private bool Set(float value)
    {
        value = Math.Clamp(value, Math.Min(_minimum, _maximum), Math.Max(_minimum, _maximum));
        if (_wholeNumbers) value = MathF.Round(value);
        if (value == _value) return false;
        _value = value;
        Show();
        return true;
    }

    private void Show()
    {
        float share = Share;
        if (_fill) (_fill.AnchorMin, _fill.AnchorMax) = (_fill.AnchorMin with { X = 0 }, _fill.AnchorMax with { X = share });
        if (_knob) (_knob.AnchorMin, _knob.AnchorMax) = (_knob.AnchorMin with { X = share }, _knob.AnchorMax with { X = share });
    }
}
