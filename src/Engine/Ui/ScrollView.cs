namespace Corvane.Engine;

/// <summary>
/// A window on a higher rectangle, moved up and down by dragging, by the wheel, by a bar, or by whoever moves the content itself.
/// Put a <see cref="UiMask"/> beside it to hide what reaches out.
/// </summary>
public sealed class ScrollView : Behaviour, IPointerDrag, IPointerWheel
{
    private const float WHEEL_STEP = 120;                // canvas units for a notch
    private const float SLOWING = 9;                     // how quickly a push runs out; per second
    private const float STILL = 5;                       // units per second
    private const float EVEN = 0.01f;

    [Content("what is moved; hangs below this object")]
    public UiRect? Content { get; set; }

    [Content]
    public ScrollBar? VerticalBar { get; set; }

    private float mValue = 1, mSize = 1, mSpeed;
    private int? mFinger;                                // that drags it: a second one doesn't make it faster

    public event Action<float>? ValueChanged;

    /// <summary>1 shows the upper end, 0 the lower one.</summary>
    public float Value
    {
        get => mValue;
        set
        {
            if (Content && Measure(out float above, out float range)) Move(Math.Clamp(1 - value, 0, 1) * range - above);
            mSpeed = 0;
            Update();
            if (VerticalBar) VerticalBar.Show(mValue, mSize);    // it may have been dragged where the content can't follow
        }
    }

    /// <summary>How much of the content is seen: 1 when all of it fits.</summary>
    public float Size => mSize;

    protected internal override void OnCreated()
    {
        if (!VerticalBar) return;
        VerticalBar.ValueChanged += value => Value = value;
        VerticalBar.Wheeled += OnWheel;
        VerticalBar.Show(mValue, mSize);
    }

    public void OnDragBegan(PointerEvent e) => mFinger ??= e.Finger;

    public void OnDragged(PointerEvent e)
    {
        mFinger ??= e.Finger;
        if (e.Finger != mFinger) return;
        Push(e.Moved.Y);
        if (Clock.UnscaledDelta > 0) mSpeed = float.Lerp(mSpeed, e.Moved.Y / Clock.UnscaledDelta, 0.5f);
    }

    public void OnDragEnded(PointerEvent e)
    {
        if (e.Finger == mFinger) mFinger = null;
    }

    public void OnWheel(PointerEvent e, float notches) => mSpeed -= notches * WHEEL_STEP * SLOWING;

    protected internal override void OnLateFrame()
    {
        float seconds = Clock.UnscaledDelta;             // menus are open while the game stands still
        if (mFinger is null && mSpeed != 0) Push(mSpeed * seconds);
        mSpeed *= MathF.Exp(-SLOWING * seconds);
        if (MathF.Abs(mSpeed) < STILL) mSpeed = 0;
        Update();
    }

    private void Push(float up)
    {
        if (Content) Move(up);
    }

    private void Move(float up)
    {
        if (up != 0) Content!.AnchoredPosition += new Vector2(0, up);
    }

    /// <param name="above">How much is hidden above the window; less than nothing when the content hangs too low.</param>
    /// <param name="range">How far the content can move.</param>
    private bool Measure(out float above, out float range)
    {
        (above, range) = (0, 0);
        if (Object.Find<UiRect>() is not { } window) return false;
        Vector4 inside = Content!.EdgesIn(window), edges = window.Edges;
        above = inside.W - edges.W;
        range = Math.Max(0, inside.W - inside.Y - (edges.W - edges.Y));
        return true;
    }

    /// <summary>Keeps the content at its ends, whoever moved it, and tells about the change.</summary>
    private void Update()
    {
        if (!Content || !Measure(out float above, out float range)) return;
        float allowed = Math.Clamp(above, 0, range);
        if (MathF.Abs(allowed - above) > EVEN)
        {
            Move(allowed - above);
            mSpeed = 0;
        }
        float value = range < EVEN ? 1 : 1 - allowed / range, size = range < EVEN ? 1 : 1 - range / Content.Height;
        if (value == mValue && size == mSize) return;
        (mValue, mSize) = (value, size);
        if (VerticalBar) VerticalBar.Show(value, size);
        ValueChanged?.Invoke(value);
    }
}

/// <summary>An upright track with a float on it, which is only there while something can be scrolled.</summary>
public sealed class ScrollBar : Behaviour, IPointerDown, IPointerDrag, IPointerWheel
{
    [Content("moves along this object's rectangle")]
    public UiRect? Knob { get; set; }

    private float mValue = 1;

    /// <summary>The player or the game has moved it; not raised when it follows its scroll view.</summary>
    public event Action<float>? ValueChanged;

    internal event Action<PointerEvent, float>? Wheeled;

    /// <summary>1 is the upper end, 0 the lower one.</summary>
    public float Value
    {
        get => mValue;
        set
        {
            Show(value, Size);
            ValueChanged?.Invoke(mValue);
        }
    }

    /// <summary>How much of the content is seen: 1 when there is nothing to scroll.</summary>
    public float Size { get; private set; } = 1;

    public void OnPointerDown(PointerEvent e) => Follow(e);
    public void OnDragged(PointerEvent e) => Follow(e);
    public void OnWheel(PointerEvent e, float notches) => Wheeled?.Invoke(e, notches);

    private void Follow(PointerEvent e)
    {
        if (!IsRunning || Object.Find<UiRect>() is not { } track || World.Ui.PointIn(track, e.Position) is not { } point) return;
        float knob = Knob ? Knob.Height : 0, way = Math.Max(1, track.Height - knob);
        Value = (point.Y - track.Edges.Y - knob / 2) / way;
    }

    internal void Show(float value, float size)
    {
        (mValue, Size) = (Math.Clamp(value, 0, 1), size);
        if (Object.Find<UiImage>() is { } track) track.Enabled = size < 1;
        if (!Knob) return;
        Knob.Object.Active = size < 1;
        // Held by its lower end below and by its upper end above, the knob never leaves the track.
        (Knob.AnchorMin, Knob.AnchorMax) = (Knob.AnchorMin with { Y = mValue }, Knob.AnchorMax with { Y = mValue });
        Knob.Pivot = Knob.Pivot with { Y = mValue };
        Knob.AnchoredPosition = Knob.AnchoredPosition with { Y = 0 };
    }
}
