using SDL;
using static SDL.SDL3;
using static SDL.SDL_EventType;
using static SDL.SDL_GamepadAxis;
using static SDL.SDL_GamepadButton;

namespace Corvane.Engine.Window;

/// <summary>What keyboard, mouse, fingers and gamepads do, as the window's events tell it.</summary>
internal sealed unsafe class Devices : IDeviceSource, IDisposable
{
    /// <summary>The number of keyboard, mouse and touch screen in the events that a script makes.</summary>
    public const uint OF_SCRIPT = 0x5C817;

    private const short TRIGGER_PULLED = short.MaxValue / 4;

    public static readonly (PadButton Ours, SDL_GamepadButton Theirs)[] PadButtons =
    [
        (PadButton.DpadUp, SDL_GAMEPAD_BUTTON_DPAD_UP), (PadButton.DpadRight, SDL_GAMEPAD_BUTTON_DPAD_RIGHT),
        (PadButton.DpadDown, SDL_GAMEPAD_BUTTON_DPAD_DOWN), (PadButton.DpadLeft, SDL_GAMEPAD_BUTTON_DPAD_LEFT),
        (PadButton.North, SDL_GAMEPAD_BUTTON_NORTH), (PadButton.East, SDL_GAMEPAD_BUTTON_EAST),
        (PadButton.South, SDL_GAMEPAD_BUTTON_SOUTH), (PadButton.West, SDL_GAMEPAD_BUTTON_WEST),
        (PadButton.L1, SDL_GAMEPAD_BUTTON_LEFT_SHOULDER), (PadButton.R1, SDL_GAMEPAD_BUTTON_RIGHT_SHOULDER),
        (PadButton.Select, SDL_GAMEPAD_BUTTON_BACK), (PadButton.Home, SDL_GAMEPAD_BUTTON_GUIDE), (PadButton.Start, SDL_GAMEPAD_BUTTON_START),
        (PadButton.LeftStick, SDL_GAMEPAD_BUTTON_LEFT_STICK), (PadButton.RightStick, SDL_GAMEPAD_BUTTON_RIGHT_STICK),
    ];

    private readonly GameWindow mWindow;
    private readonly List<(SDL_TouchID Screen, SDL_FingerID Finger)?> mFingers = [];       // the engine knows them by their place here
    private readonly SDL_Gamepad*[] mPads = new SDL_Gamepad*[DeviceState.MOST_GAMEPADS];
    private readonly uint[] mTapped = new uint[DeviceState.MOST_GAMEPADS];                 // a bit for each button that went down since the last frame
    private bool mShowsPointer = true;
    private bool? mHasMouse;                             // null when it must be looked for

    public Devices(GameWindow window)
    {
        mWindow = window;
        SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD);           // where that fails, the game goes on without
    }

    /// <summary>Whoever watches a script can't disturb it.</summary>
    public bool HearsOnlyScript { get; set; }

    public void Read(DeviceState devices)
    {
        mWindow.Listen(devices);
        devices.HasMouse = HearsOnlyScript || (mHasMouse ??= FindMouse());
        for (int i = 0; i < mPads.Length; i++)
            if (mPads[i] is not null) Read(i, devices.Gamepad(i));
        if (mShowsPointer == devices.ShowsPointer) return;
        mShowsPointer = devices.ShowsPointer;
        if (mShowsPointer) SDL_ShowCursor();
        else SDL_HideCursor();
    }

    public void Hear(in SDL_Event e, DeviceState devices)
    {
        if (HearsOnlyScript && !IsOfScript(e)) return;
        switch (e.Type)
        {
            case SDL_EVENT_WINDOW_FOCUS_GAINED or SDL_EVENT_WINDOW_FOCUS_LOST: devices.HasFocus = e.Type == SDL_EVENT_WINDOW_FOCUS_GAINED; break;
            case SDL_EVENT_KEY_DOWN or SDL_EVENT_KEY_UP:
                if (!e.key.repeat && Enum.IsDefined((Key)e.key.scancode)) devices.Set((Key)e.key.scancode, e.key.down);
                break;
            case SDL_EVENT_MOUSE_ADDED or SDL_EVENT_MOUSE_REMOVED: mHasMouse = null; break;
            case SDL_EVENT_MOUSE_MOTION: devices.Pointer = FromMouse(e.motion.x, e.motion.y); break;
            case SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EVENT_MOUSE_BUTTON_UP:
                devices.Pointer = FromMouse(e.button.x, e.button.y);
                if (ButtonOf(e.button.Button) is { } button) devices.Set(button, e.button.down);
                break;
            case SDL_EVENT_MOUSE_WHEEL: devices.Wheel += e.wheel.y; break;
            case SDL_EVENT_FINGER_DOWN or SDL_EVENT_FINGER_MOTION: PutFinger(e.tfinger, devices); break;
            case SDL_EVENT_FINGER_UP or SDL_EVENT_FINGER_CANCELED: TakeFingerAway(e.tfinger, devices); break;
            case SDL_EVENT_GAMEPAD_ADDED: Connect(e.gdevice.which, devices); break;
            case SDL_EVENT_GAMEPAD_REMOVED: Disconnect(e.gdevice.which, devices); break;
            case SDL_EVENT_GAMEPAD_BUTTON_DOWN:
                if (SlotOf(e.gbutton.which) is { } slot) mTapped[slot] |= 1u << e.gbutton.button;
                break;
        }
    }

    private static bool IsOfScript(in SDL_Event e) => e.Type switch
    {
        SDL_EVENT_KEY_DOWN or SDL_EVENT_KEY_UP => (uint)e.key.which == OF_SCRIPT,
        SDL_EVENT_MOUSE_MOTION => (uint)e.motion.which == OF_SCRIPT,
        SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EVENT_MOUSE_BUTTON_UP => (uint)e.button.which == OF_SCRIPT,
        SDL_EVENT_MOUSE_WHEEL => (uint)e.wheel.which == OF_SCRIPT,
        SDL_EVENT_FINGER_DOWN or SDL_EVENT_FINGER_MOTION or SDL_EVENT_FINGER_UP or SDL_EVENT_FINGER_CANCELED => (ulong)e.tfinger.touchID == OF_SCRIPT,
        SDL_EVENT_GAMEPAD_ADDED => SDL_IsJoystickVirtual(e.gdevice.which),
        SDL_EVENT_GAMEPAD_REMOVED or SDL_EVENT_GAMEPAD_BUTTON_DOWN => true,
        _ => false,
    };

    // ---- mouse and fingers

    private Vector2 FromMouse(float x, float y) => mWindow.ToCanvas(new Vector2(x, y) / mWindow.Size);

    /// <summary>X11 also calls touch screens mice, and what only other programs move.</summary>
    private static bool FindMouse()
    {
        using var mice = SDL_GetMice();
        using var screens = SDL_GetTouchDevices();
        for (int i = 0; i < mice?.Count; i++)
        {
            string name = SDL_GetMouseNameForID(mice[i]) ?? "";
            bool isScreen = false;
            for (int j = 0; j < screens?.Count; j++) isScreen |= SDL_GetTouchDeviceName(screens[j]) == name;
            if (!isScreen && !name.StartsWith("Virtual core")) return true;
        }
        return false;
    }

    private static MouseButton? ButtonOf(SDLButton button) => button switch
    {
        SDLButton.SDL_BUTTON_LEFT => MouseButton.Left,
        SDLButton.SDL_BUTTON_MIDDLE => MouseButton.Middle,
        SDLButton.SDL_BUTTON_RIGHT => MouseButton.Right,
        SDLButton.SDL_BUTTON_X1 => MouseButton.Side,
        SDLButton.SDL_BUTTON_X2 => MouseButton.Extra,
        _ => null,
    };

    private void PutFinger(in SDL_TouchFingerEvent touch, DeviceState devices)
    {
        if (touch.touchID >= SDL_PEN_TOUCHID) return;    // touchpads and pens, which move the mouse
        var finger = (touch.touchID, touch.fingerID);
        int id = mFingers.IndexOf(finger);
        if (id < 0) id = mFingers.IndexOf(null);
        if (id < 0)
        {
            id = mFingers.Count;
            mFingers.Add(null);
        }
        mFingers[id] = finger;
        devices.PutFinger(id, mWindow.ToCanvas(new(touch.x, touch.y)));
    }

    private void TakeFingerAway(in SDL_TouchFingerEvent touch, DeviceState devices)
    {
        int id = mFingers.IndexOf((touch.touchID, touch.fingerID));
        if (id < 0) return;
        mFingers[id] = null;
        if (touch.type == SDL_EVENT_FINGER_UP) devices.LiftFinger(id);
        else devices.CancelFinger(id);                   // the system has made a gesture of it
    }

    // ---- gamepads

    private int? SlotOf(SDL_JoystickID id)
    {
        for (int i = 0; i < mPads.Length; i++)
            if (mPads[i] is not null && SDL_GetGamepadID(mPads[i]) == id) return i;
        return null;
    }

    private void Connect(SDL_JoystickID id, DeviceState devices)
    {
        if (SlotOf(id) is not null) return;
        for (int i = 0; i < mPads.Length; i++)
        {
            var pad = devices.Gamepad(i);
            if (mPads[i] is not null || pad.WasConnected) continue;  // the game must first hear that the other one is gone
            mPads[i] = SDL_OpenGamepad(id);
            if (mPads[i] is null) return;
            (pad.IsConnected, pad.Name) = (true, SDL_GetGamepadName(mPads[i]) ?? "");
            foreach (var (ours, theirs) in PadButtons)
                if (ours is >= PadButton.North and <= PadButton.West) pad.SetLabel(ours, (PadLabel)SDL_GetGamepadButtonLabel(mPads[i], theirs));
            return;
        }
    }

    private void Disconnect(SDL_JoystickID id, DeviceState devices)
    {
        if (SlotOf(id) is not { } slot) return;
        SDL_CloseGamepad(mPads[slot]);
        mPads[slot] = null;
        mTapped[slot] = 0;                               // the next one must not press it
        devices.Gamepad(slot).IsConnected = false;
    }

    private void Read(int slot, Gamepad pad)
    {
        var theirs = mPads[slot];
        foreach (var (ours, button) in PadButtons) pad.Set(ours, SDL_GetGamepadButton(theirs, button) || (mTapped[slot] >> (int)button & 1) != 0);
        mTapped[slot] = 0;
        pad.Set(PadButton.L2, SDL_GetGamepadAxis(theirs, SDL_GAMEPAD_AXIS_LEFT_TRIGGER) > TRIGGER_PULLED);
        pad.Set(PadButton.R2, SDL_GetGamepadAxis(theirs, SDL_GAMEPAD_AXIS_RIGHT_TRIGGER) > TRIGGER_PULLED);
        pad.LeftStick = Stick(theirs, SDL_GAMEPAD_AXIS_LEFTX, SDL_GAMEPAD_AXIS_LEFTY);
        pad.RightStick = Stick(theirs, SDL_GAMEPAD_AXIS_RIGHTX, SDL_GAMEPAD_AXIS_RIGHTY);
    }

    // Theirs count downwards, and one further to that side.
    private static Vector2 Stick(SDL_Gamepad* pad, SDL_GamepadAxis x, SDL_GamepadAxis y) =>
        Vector2.Max(new Vector2(SDL_GetGamepadAxis(pad, x), -SDL_GetGamepadAxis(pad, y)) / short.MaxValue, -Vector2.One);

    public void Dispose()
    {
        foreach (var pad in mPads)
            if (pad is not null) SDL_CloseGamepad(pad);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD);
    }
}
