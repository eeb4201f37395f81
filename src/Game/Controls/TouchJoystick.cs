/// <summary>A stick on the screen that follows a finger and moves the hero as a real one does.</summary>
public sealed class TouchJoystick : Behaviour, IPointerDown, IPointerUp, IPointerDrag
{
    public enum Sticks { Walk, Fishing }

    private const float REACH = 290;                                     // from the middle of a stick that stays put; canvas units

    [Content("what it is for")] private Sticks _stick;
    [Content("goes where the finger is")] private UiRect _knob = null!;
    [Content("on a stick that throws: what it throws")] private UiImage? _sign;

    private Vector2 mShift;                                              // from where it rests; canvas units
    private int? mFinger;                                                // that holds it: the heel of a hand beside the thumb must not
    private bool mMustCatchUp;                                           // with a finger that nobody has told it of

    /// <summary>-1 to 1; right and up are positive.</summary>
    public event Action<Vector2>? ValueChanged;

    [Content("how far the knob goes; canvas units")] public float StickRange { get; set; } = 100;
    [Content("the middle of the stick, where nothing happens, as a share of its range")] public float DeadZone { get; set; } = 0.15f;

    /// <summary>Its middle jumps to where the finger lands, and back when that lifts.</summary>
    public bool FollowsTouch { get; set; }

    public Vector2 Value { get; private set; }

    public void OnPointerDown(PointerEvent e)
    {
        if (mFinger != e.Finger && IsHeld) return;
        mFinger = e.Finger;
        if (FollowsTouch && WayTo(e.Position) is { } way) Shift(way);
        Follow(e.Position);
    }

    public void OnDragged(PointerEvent e)
    {
        if (mFinger == e.Finger) Follow(e.Position);
    }

    public void OnPointerUp(PointerEvent e)
    {
        if (mFinger == e.Finger) OnLifted();
    }

    /// <summary>A finger is on it, be it in the middle.</summary>
    public bool IsHeld => HeldFinger is not null;

    private Finger? HeldFinger
    {
        get
        {
            foreach (var finger in World.Input.Fingers)
                if (finger.Id == mFinger && finger.Phase is not (FingerPhase.Ended or FingerPhase.Cancelled)) return finger;
            return null;
        }
    }

    protected override void OnFrame()
    {
        if (_stick == Sticks.Walk) FollowHeldFinger();
        if (_sign.Alive() is { } sign && InventoryManager.SelectedLure is { } lure && sign.Sprite != lure.MenuIcon) sign.Sprite = lure.MenuIcon;
    }

    // It rests while it is away.
    protected override void OnDisabled()
    {
        LetGo();
        mMustCatchUp = true;
    }

    /// <summary>A finger that was held, or put down, while the stick was hidden or covered moves the hero as soon as the stick is back, like a held key.</summary>
    private void FollowHeldFinger()
    {
        if (!IsHeld && FindRestingFinger() is { } resting) (mFinger, mMustCatchUp) = (resting, true);
        if (HeldFinger is not { } held) OnLifted();
        else if (mMustCatchUp || held.Phase == FingerPhase.Moved) Follow(held.Position);
        mMustCatchUp = false;
    }

    /// <summary>The nearest finger within reach. One that a dialog or window has taken counts only on the stick itself.</summary>
    private int? FindRestingFinger()
    {
        (int? nearest, float least) = (null, REACH);
        foreach (var finger in World.Input.Fingers)
        {
            if (finger.Phase is not (FingerPhase.Moved or FingerPhase.Stationary) || WayTo(finger.Position)?.Length() is not { } distance || distance >= least) continue;
            if (mMustCatchUp && distance < 2 * StickRange || !World.Ui.IsTaken(finger.Id)) (nearest, least) = (finger.Id, distance);
        }
        return nearest;
    }

    /// <summary>Also from beside it.</summary>
    internal bool Reaches(Vector2 finger) => WayTo(finger)?.Length() < REACH;

    private void OnLifted()
    {
        if (mFinger is null) return;
        mFinger = null;
        LetGo();
    }

    private void LetGo()
    {
        Shift(-mShift);
        Move(Vector2.Zero, Vector2.Zero);
    }

    private void Shift(Vector2 by)
    {
        mShift += by;
        Object.LocalPosition += new Vector3(by, 0);
    }

    /// <summary>From the stick's middle to the finger; canvas units.</summary>
    private Vector2? WayTo(Vector2 finger) => IsRunning && Object.GetParentCamera(includeInactive: true) is { } camera ? finger - camera.ToScreen(Object.Position) : null;

    private void Follow(Vector2 finger)
    {
        if (WayTo(finger) / StickRange is not { } way) return;
        if (way.LengthSquared() > 1) way = Vector2.Normalize(way);
        Move(way, way.Length() < DeadZone ? Vector2.Zero : way);
    }

    private void Move(Vector2 knob, Vector2 value)
    {
        _knob.AnchoredPosition = knob * StickRange;
        Value = value;
        var (x, y) = _stick == Sticks.Walk
            ? (InputDeviceActions.Move_Horizontal, InputDeviceActions.Move_Vertical)
            : (InputDeviceActions.Fishing_Aim_Horizontal, InputDeviceActions.Fishing_Aim_Vertical);
        World.Input.SetOnScreenAxis(x, Value.X);
        World.Input.SetOnScreenAxis(y, Value.Y);
        ValueChanged?.Invoke(Value);
    }
}

/// <summary>Lies behind the HUD, and hands a stick the thumbs that land beside it: those nearby, or all while it follows them.</summary>
public sealed class TouchJoystickArea : Behaviour, IPointerDown, IPointerUp, IPointerDrag
{
    [Content] private TouchJoystick _joystick = null!;

    public void OnPointerDown(PointerEvent e)
    {
        if (_joystick.IsRunning && (_joystick.FollowsTouch || _joystick.Reaches(e.Position))) _joystick.OnPointerDown(e);
    }

    public void OnDragged(PointerEvent e) => _joystick.OnDragged(e);
    public void OnPointerUp(PointerEvent e) => _joystick.OnPointerUp(e);
}

/// <summary>Turns an arrow to where a stick on the screen points. A stick at rest has none.</summary>
public sealed class InputDeviceFixForAsus : Behaviour
{
    [Content("what is turned")] private UiRect _sprt = null!;

    private TouchJoystick mJoystick = null!;

    protected override void OnFirstFrame()
    {
        mJoystick = Find<TouchJoystick>() ?? throw new InvalidOperationException($"\"{Name}\" has no {nameof(TouchJoystick)} to follow");
        mJoystick.ValueChanged += Turn;
    }

    private void Turn(Vector2 value)
    {
        _sprt.Object.Active = value != Vector2.Zero;
        _sprt.Object.LocalEulerAngles = new(0, 0, MathF.Atan2(value.Y, value.X) * 180 / MathF.PI);
    }

    public void AddToRange(float value) => mJoystick.StickRange += value;
}
