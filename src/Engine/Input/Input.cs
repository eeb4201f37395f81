using System.Runtime.InteropServices;

namespace Corvane.Engine;

/// <summary>Mouse and keyboard count as one.</summary>
public enum DeviceKind { Gamepad, Mouse, Touch }

/// <summary>
/// Keyboard, mouse, gamepads and touch, read once at the beginning of a frame. Pressed and released are true for exactly one frame.
/// </summary>
public sealed class Input
{
    /// <summary>Switches between a window and the full screen, whatever is shown: it is no answer to "press any key".</summary>
    public const Key FULL_SCREEN_KEY = Key.F11;

    private readonly DeviceState mDevices = new();
    private readonly List<Gamepad> mGamepads = [];
    private bool[] mActionHeld = [], mActionChanged = [];
    private float[] mAxes = [], mOnScreenAxes = [];
    private DeviceKind mLastDevice = DeviceKind.Mouse;
    private int? mPointingFinger;
    private bool mHasRead;

    /// <summary>Who reads the devices: the window, or the play script that stands in for a player.</summary>
    public IDeviceSource? Source { get; set; }

    public Bindings Bindings { get; set; } = new();

    // ---- actions of the game

    public bool IsActionHeld(int action) => action < mActionHeld.Length && mActionHeld[action];
    public bool IsActionPressed(int action) => IsActionHeld(action) && mActionChanged[action];
    public bool IsActionReleased(int action) => action < mActionHeld.Length && !mActionHeld[action] && mActionChanged[action];

    /// <summary>-1 to 1.</summary>
    public float Axis(int axis) => axis < mAxes.Length ? mAxes[axis] : 0;

    /// <summary>A stick drawn on the screen moves an axis as a real one does. The value stays until it is given another one.</summary>
    public void SetOnScreenAxis(int axis, float value)
    {
        if (axis >= mOnScreenAxes.Length) Array.Resize(ref mOnScreenAxes, axis + 1);
        mOnScreenAxes[axis] = value;
    }

    // ---- buttons

    public bool IsHeld(Button button) => mDevices.Buttons.IsHeld(button);
    public bool IsPressed(Button button) => mDevices.Buttons.IsPressed(button);
    public bool IsReleased(Button button) => mDevices.Buttons.IsReleased(button);
    /// <summary>Any key, mouse button or gamepad button.</summary>
    public bool AnyPressed => mDevices.Buttons.AnyPressed;
    public bool AnyReleased => mDevices.Buttons.AnyReleased;
    public bool AnyKeyHeld => mDevices.Buttons.AnyKeyHeld;

    // ---- pointer and touch

    /// <summary>The pointer, in canvas units from the lower left corner of the <see cref="Screen"/>; while a finger touches, that finger.</summary>
    public Vector2 Pointer { get; private set; }

    /// <summary>In this frame the mouse has moved, clicks or scrolls, or a finger touches.</summary>
    public bool IsPointerUsed { get; private set; }

    /// <summary>Whether the system's mouse pointer is to be seen.</summary>
    public bool ShowsPointer
    {
        get => mDevices.ShowsPointer;
        set => mDevices.ShowsPointer = value;
    }

    /// <summary>What the left mouse button or the pointing finger does; null while neither is down. A cancelled press is no click.</summary>
    public FingerPhase? PointerPress { get; private set; }

    /// <summary>The finger that <see cref="PointerPress"/> tells of.</summary>
    internal int? PointerFinger { get; private set; }

    /// <summary>Notches in this frame, up is positive.</summary>
    public float Wheel => mDevices.Wheel;

    /// <summary>For screens that listen to touches. The left mouse button is one of them: <see cref="Finger.MOUSE"/>.</summary>
    public ReadOnlySpan<Finger> Fingers => mDevices.Fingers.Now;

    // ---- devices

    /// <summary>The connected ones, the first to come first. They all move the same hero.</summary>
    public ReadOnlySpan<Gamepad> Gamepads => CollectionsMarshal.AsSpan(mGamepads);
    public event Action<Gamepad>? GamepadConnected, GamepadDisconnected;

    /// <summary>What the player used last. Set anew right after the devices are read, so that the click that changes it already counts.</summary>
    public DeviceKind LastDevice
    {
        get => mLastDevice;
        set
        {
            IsLastDeviceKnown = true;
            SetLastDevice(value);
        }
    }

    public event Action<DeviceKind>? LastDeviceChanged;

    /// <summary>False until the player uses something: <see cref="LastDevice"/> is then what he will most likely take.</summary>
    public bool IsLastDeviceKnown { get; private set; }

    /// <summary>What is written on a letter key: where Americans have W, the French have Z. Null where nobody knows.</summary>
    public char? LabelOf(Key key) => mDevices.KeyLabels?.TryGetValue(key, out char label) == true ? label : null;
    public event Action? KeyLabelsChanged;

    public bool HasFocus => mDevices.HasFocus;
    public bool HasMouse => mDevices.HasMouse;

    internal DeviceState Devices => mDevices;
    internal IEnumerable<Button> HeldButtons => mDevices.Buttons.Held;

    // ---- the frame

    internal void Update()
    {
        mDevices.Wheel = 0;
        var before = mDevices.Pointer;
        var labels = mDevices.KeyLabels;
        Source?.Read(mDevices);
        if (mDevices.KeyLabels != labels) Listeners.Tell(KeyLabelsChanged, told => told(), "the keyboard has another layout");
        if (!mDevices.HasFocus) LetGo();
        foreach (var pad in mDevices.Gamepads) Update(pad);
        UpdatePadButtons();
        mDevices.Buttons.Advance();
        UpdateFingers();
        UpdateActions();
        UpdateAxes();
        UpdateLastDevice();
        // Where the mouse lies in the first frame is no movement.
        IsPointerUsed = mHasRead && before != mDevices.Pointer || Fingers.Length > 0 || IsHeld(MouseButton.Right) || Wheel != 0;
        mHasRead = true;
    }

    /// <summary>Nothing counts as held, nor as pressed since the last frame.</summary>
    internal void LetGo()
    {
        mDevices.Buttons.ReleaseAll();
        mDevices.Fingers.CancelAll();
        foreach (var pad in mDevices.Gamepads) pad.Release();
    }

    private void Update(Gamepad pad)
    {
        if (!pad.IsConnected) pad.Release();
        pad.Advance();
        if (pad.IsConnected == pad.WasConnected) return;
        pad.WasConnected = pad.IsConnected;
        if (pad.IsConnected) mGamepads.Add(pad);
        else mGamepads.Remove(pad);
        Tell(pad.IsConnected ? GamepadConnected : GamepadDisconnected, pad);
    }

    private void UpdatePadButtons()
    {
        for (var button = PadButton.DpadUp; button <= PadButton.RightStickLeft; button++)
        {
            bool held = false;
            foreach (var pad in mGamepads) held |= pad.IsHeld(button);
            mDevices.Buttons.Set(button, held);
        }
    }

    private void UpdateFingers()
    {
        if (IsHeld(MouseButton.Left)) mDevices.Fingers.Put(Finger.MOUSE, mDevices.Pointer);
        else mDevices.Fingers.Lift(Finger.MOUSE, cancelled: !HasFocus);
        mDevices.Fingers.Advance();

        (PointerPress, PointerFinger) = (null, null);
        if (Fingers.Length == 0) Pointer = mDevices.Pointer;
        foreach (var finger in Fingers)
        {
            if (mPointingFinger is null && finger.Phase == FingerPhase.Began) mPointingFinger = finger.Id;
            if (mPointingFinger != finger.Id) continue;
            (Pointer, PointerPress, PointerFinger) = (finger.Position, finger.Phase, finger.Id);
            if (finger.Phase is FingerPhase.Ended or FingerPhase.Cancelled) mPointingFinger = null;
            break;
        }
    }

    private void UpdateActions()
    {
        var actions = Bindings.Actions;
        if (mActionHeld.Length < actions.Length)
        {
            Array.Resize(ref mActionHeld, actions.Length);
            Array.Resize(ref mActionChanged, actions.Length);
        }
        for (int i = 0; i < actions.Length; i++)
        {
            bool held = IsAnyHeld(actions[i]);
            mActionChanged[i] = held != mActionHeld[i];
            mActionHeld[i] = held;
        }
    }

    private void UpdateAxes()
    {
        var axes = Bindings.Axes;
        int count = Math.Max(axes.Length, mOnScreenAxes.Length);
        if (mAxes.Length < count) Array.Resize(ref mAxes, count);
        for (int i = 0; i < mAxes.Length; i++)
        {
            mAxes[i] = i < mOnScreenAxes.Length ? mOnScreenAxes[i] : 0;
            if (i >= axes.Length) continue;
            Push(ref mAxes[i], (IsAnyHeld(axes[i].More) ? 1 : 0) - (IsAnyHeld(axes[i].Less) ? 1 : 0));
            foreach (var pad in mGamepads) Push(ref mAxes[i], Read(pad, axes[i].Stick));
        }
    }

    // Whoever pushes hardest moves the axis.
    private static void Push(ref float axis, float value)
    {
        if (Math.Abs(value) > Math.Abs(axis)) axis = value;
    }

    private static float Read(Gamepad pad, PadAxis axis) => axis switch
    {
        PadAxis.LeftX => pad.LeftStick.X,
        PadAxis.LeftY => pad.LeftStick.Y,
        PadAxis.RightX => pad.RightStick.X,
        PadAxis.RightY => pad.RightStick.Y,
        _ => 0,
    };

    private bool IsAnyHeld(Button[] buttons)
    {
        foreach (var button in buttons)
            if (IsHeld(button)) return true;
        return false;
    }

    private void SetLastDevice(DeviceKind device)
    {
        if (mLastDevice == device) return;
        mLastDevice = device;
        Tell(LastDeviceChanged, device);
    }

    private void UpdateLastDevice()
    {
        if (!IsLastDeviceKnown) SetLastDevice(mGamepads.Count > 0 ? DeviceKind.Gamepad : HasMouse ? DeviceKind.Mouse : DeviceKind.Touch);
        foreach (var pad in mGamepads)
        {
            if (!pad.IsUsed) continue;
            LastDevice = DeviceKind.Gamepad;
            return;
        }
        foreach (var finger in Fingers)
        {
            if (finger.Id == Finger.MOUSE) continue;
            LastDevice = DeviceKind.Touch;
            return;
        }
        if (AnyKeyHeld || IsPressed(MouseButton.Left) || IsPressed(MouseButton.Right)) LastDevice = DeviceKind.Mouse;
    }

    private static void Tell<T>(Action<T>? listeners, T news) => Listeners.Tell(listeners, told => told(news), $"the input devices have changed ({news})");
}
