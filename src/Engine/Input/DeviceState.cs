namespace Corvane.Engine;

/// <summary>The window, a test or a play script: whoever knows what the player's hands do.</summary>
public interface IDeviceSource
{
    /// <summary>Called once at the beginning of each frame. What isn't written stays as it was.</summary>
    void Read(DeviceState devices);
}

/// <summary>Devices that <see cref="Hands"/> can move. Places are canvas units from the lower left corner of the <see cref="Screen"/>.</summary>
public interface IMovableDevices
{
    void Set(Button button, bool down);
    void Point(Vector2 at);
    void TurnWheel(float notches);
    void PutFinger(int id, Vector2 at);
    void LiftFinger(int id);

    /// <summary>The system takes it away, for a gesture or a call: nobody has lifted it.</summary>
    void CancelFinger(int id);

    /// <summary>The sticks of the first gamepad, which is plugged in for it.</summary>
    void Tilt(Vector2 left, Vector2 right);
    void UnplugGamepad();
}

/// <summary>What keyboard, mouse, gamepads and touch screen report. <see cref="Input"/> makes presses and releases of it.</summary>
public sealed class DeviceState : IMovableDevices
{
    internal readonly ButtonStates Buttons = new();
    internal readonly Fingers Fingers = new();
    internal readonly Gamepad[] Gamepads = [new(), new(), new(), new()];

    public const int MOST_GAMEPADS = 4;

    /// <summary>Canvas units from the lower left corner of the <see cref="Screen"/>.</summary>
    public Vector2 Pointer { get; set; }

    /// <summary>Notches since the last frame, up is positive.</summary>
    public float Wheel { get; set; }

    /// <summary>What the game wants of the system's mouse pointer.</summary>
    public bool ShowsPointer { get; internal set; } = true;

    /// <summary>While the program is out of focus, nothing counts as held.</summary>
    public bool HasFocus { get; set; } = true;

    /// <summary>False on tablets, until one is plugged in. Keyboards tell nothing: some tablets count their buttons as one.</summary>
    public bool HasMouse { get; set; } = true;

    /// <summary>What is written on the letter keys; null where nobody knows.</summary>
    public IReadOnlyDictionary<Key, char>? KeyLabels { get; set; }

    public void Set(Button button, bool down)
    {
        if (button.IsPad) Gamepads[0].Set(button.AsPad, down);
        else Buttons.Set(button, down);
    }

    public Gamepad Gamepad(int slot) => Gamepads[slot];

    public void PutFinger(int id, Vector2 at) => Fingers.Put(id, at);
    public void LiftFinger(int id) => Fingers.Lift(id);
    public void CancelFinger(int id) => Fingers.Lift(id, cancelled: true);

    void IMovableDevices.Point(Vector2 at) => Pointer = at;
    void IMovableDevices.TurnWheel(float notches) => Wheel += notches;
    void IMovableDevices.Tilt(Vector2 left, Vector2 right) => (Gamepads[0].IsConnected, Gamepads[0].LeftStick, Gamepads[0].RightStick) = (true, left, right);
    void IMovableDevices.UnplugGamepad() => Gamepads[0].IsConnected = false;
}

public sealed class Gamepad
{
    private const int BUTTONS = (int)PadButton.RightStick + 1;
    private readonly PadLabel[] mLabels = new PadLabel[PadButton.West - PadButton.North + 1];
    private uint mButtons;
    private Vector2 mLeft, mRight, mOldLeft, mOldRight;

    internal bool WasConnected;

    public bool IsConnected { get; set; }
    public string Name { get; set; } = "";

    /// <summary>What is written on it; unknown but for <see cref="PadButton.North"/>, East, South and West.</summary>
    public PadLabel LabelOf(PadButton button) => button is >= PadButton.North and <= PadButton.West ? mLabels[button - PadButton.North] : PadLabel.Unknown;

    public void SetLabel(PadButton button, PadLabel label) => mLabels[button - PadButton.North] = label;

    /// <summary>How far a stick must be pushed to count, 0 to 1. Worn ones need more.</summary>
    public float DeadZone { get; set; } = 0.15f;

    /// <summary>-1 to 1, right and up are positive; nothing inside the dead zone.</summary>
    public Vector2 LeftStick
    {
        get => mLeft;
        set => mLeft = OutsideDeadZone(value);
    }

    public Vector2 RightStick
    {
        get => mRight;
        set => mRight = OutsideDeadZone(value);
    }

    /// <summary>Any but the sticks.</summary>
    public bool IsAnyButtonHeld => mButtons != 0;

    /// <summary>A button is held, or a stick has moved in this frame.</summary>
    public bool IsUsed { get; private set; }

    public bool IsHeld(PadButton button) => (int)button < BUTTONS
        ? (mButtons >> (int)button & 1) != 0
        : Vector2.Dot(button < PadButton.RightStickUp ? mLeft : mRight, DirectionOf(button)) > 0.5f;

    public void Set(PadButton button, bool down)
    {
        if (!IsConnected) (IsConnected, Name) = (true, "gamepad");
        var way = down ? DirectionOf(button) : Vector2.Zero;
        if (button >= PadButton.RightStickUp) mRight = way;
        else if (button >= PadButton.LeftStickUp) mLeft = way;
        else if (down) mButtons |= 1u << (int)button;
        else mButtons &= ~(1u << (int)button);
    }

    internal void Release()
    {
        mButtons = 0;
        mLeft = mRight = Vector2.Zero;
    }

    internal void Advance()
    {
        IsUsed = mButtons != 0 || mLeft != mOldLeft || mRight != mOldRight;
        (mOldLeft, mOldRight) = (mLeft, mRight);
    }

    // The rest of the way is not stretched: a game that asks for more than a slight push must get the real one.
    private Vector2 OutsideDeadZone(Vector2 stick) => stick.LengthSquared() <= DeadZone * DeadZone ? Vector2.Zero : stick;

    private static Vector2 DirectionOf(PadButton button) => button switch
    {
        PadButton.LeftStickUp or PadButton.RightStickUp => Vector2.UnitY,
        PadButton.LeftStickRight or PadButton.RightStickRight => Vector2.UnitX,
        PadButton.LeftStickDown or PadButton.RightStickDown => -Vector2.UnitY,
        _ => -Vector2.UnitX,
    };
}
