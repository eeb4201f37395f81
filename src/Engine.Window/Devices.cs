using Raylib_cs;

namespace Corvane.Engine.Window;

/// <summary>
/// Reads keyboard, mouse and gamepads through the window. The window library forgets a mouse button that goes down and up between two
/// looks, as the tap on a touchpad does; so <see cref="Look"/> is called before each frame and while the game waits for it, and
/// <see cref="WaitingClicks"/> finds those that are shorter still.
/// </summary>
internal sealed class Devices : IDeviceSource
{
    private static readonly MouseButton[] sMouseButtons = Enum.GetValues<MouseButton>();
    private static readonly (PadButton Ours, GamepadButton Theirs)[] sPadButtons =
    [
        (PadButton.DpadUp, GamepadButton.LeftFaceUp), (PadButton.DpadRight, GamepadButton.LeftFaceRight),
        (PadButton.DpadDown, GamepadButton.LeftFaceDown), (PadButton.DpadLeft, GamepadButton.LeftFaceLeft),
        (PadButton.North, GamepadButton.RightFaceUp), (PadButton.East, GamepadButton.RightFaceRight),
        (PadButton.South, GamepadButton.RightFaceDown), (PadButton.West, GamepadButton.RightFaceLeft),
        (PadButton.L1, GamepadButton.LeftTrigger1), (PadButton.L2, GamepadButton.LeftTrigger2),
        (PadButton.R1, GamepadButton.RightTrigger1), (PadButton.R2, GamepadButton.RightTrigger2),
        (PadButton.Select, GamepadButton.MiddleLeft), (PadButton.Home, GamepadButton.Middle), (PadButton.Start, GamepadButton.MiddleRight),
        (PadButton.LeftStick, GamepadButton.LeftThumb), (PadButton.RightStick, GamepadButton.RightThumb),
    ];

    private readonly List<(Button Button, bool Down)> mReports = [];
    private readonly List<Key> mKeysDown = [];
    private string mTyped = "";
    private float mWheel;

    /// <summary>The window's close button was clicked. The library forgets that at its next poll.</summary>
    public bool IsCloseAsked { get; private set; }

    /// <summary>Lets the window answer the system, without listening to the player.</summary>
    public void Poll()
    {
        Raylib.PollInputEvents();
        IsCloseAsked |= Raylib.WindowShouldClose();
    }

    /// <summary>Notes what has happened since the last look.</summary>
    public void Look()
    {
        int clicked = WaitingClicks.Peek();
        Poll();
        foreach (var button in sMouseButtons)
            if ((clicked >> (int)button & 1) != 0) mReports.Add((button, true));
        for (int i = mKeysDown.Count - 1; i >= 0; i--)
        {
            if (Raylib.IsKeyDown((KeyboardKey)mKeysDown[i])) continue;
            mReports.Add((mKeysDown[i], false));
            mKeysDown.RemoveAt(i);
        }
        for (int key; (key = Raylib.GetKeyPressed()) != 0;)
        {
            mReports.Add(((Key)key, true));
            if (!mKeysDown.Contains((Key)key)) mKeysDown.Add((Key)key);
        }
        foreach (var button in sMouseButtons) mReports.Add((button, Raylib.IsMouseButtonDown((Raylib_cs.MouseButton)button)));
        for (int letter; (letter = Raylib.GetCharPressed()) != 0;) mTyped += char.ConvertFromUtf32(letter);
        mWheel += Raylib.GetMouseWheelMove();
    }

    void IDeviceSource.Read(DeviceState devices)
    {
        devices.HasFocus = Raylib.IsWindowFocused();
        foreach (var (button, down) in mReports) devices.Set(button, down);
        devices.Pointer = GameWindow.ToCanvas(Raylib.GetMousePosition());
        devices.Wheel = mWheel;
        if (mTyped.Length > 0) devices.Type(mTyped);
        (mTyped, mWheel) = ("", 0);
        mReports.Clear();
        if (Raylib.IsCursorHidden() == devices.ShowsPointer) ShowPointer(devices.ShowsPointer);
        for (int i = 0; i < DeviceState.MOST_GAMEPADS; i++) Read(i, devices.Gamepad(i));
    }

    private static void ShowPointer(bool shows)
    {
        if (shows) Raylib.ShowCursor();
        else Raylib.HideCursor();
    }

    private static void Read(int slot, Gamepad pad)
    {
        bool isConnected = Raylib.IsGamepadAvailable(slot);
        if (isConnected != pad.IsConnected) pad.Name = isConnected ? Raylib.GetGamepadName_(slot) : "";
        pad.IsConnected = isConnected;
        if (!isConnected) return;
        foreach (var (ours, theirs) in sPadButtons) pad.Set(ours, Raylib.IsGamepadButtonDown(slot, theirs));
        pad.LeftStick = Stick(slot, GamepadAxis.LeftX, GamepadAxis.LeftY);
        pad.RightStick = Stick(slot, GamepadAxis.RightX, GamepadAxis.RightY);
    }

    private static Vector2 Stick(int slot, GamepadAxis x, GamepadAxis y) =>
        new(Raylib.GetGamepadAxisMovement(slot, x), -Raylib.GetGamepadAxisMovement(slot, y));
}
