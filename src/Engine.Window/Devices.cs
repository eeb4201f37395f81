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
    private readonly List<SDL_JoystickID> mWaitingPads = [];                               // until one of those places is free
    private readonly uint[] mTapped = new uint[DeviceState.MOST_GAMEPADS];                 // a bit for each PadButton that went down since the last frame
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
        if (!HearsOnlyScript) devices.KeyLabels ??= ReadKeyLabels();
        if (mWaitingPads.Count > 0) ConnectWaiting(devices);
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
            case SDL_EVENT_KEYMAP_CHANGED: devices.KeyLabels = null; break;
            case SDL_EVENT_MOUSE_ADDED or SDL_EVENT_MOUSE_REMOVED: mHasMouse = null; break;
            case SDL_EVENT_MOUSE_MOTION: devices.Pointer = FromMouse(e.motion.x, e.motion.y); break;
            case SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EVENT_MOUSE_BUTTON_UP:
                devices.Pointer = FromMouse(e.button.x, e.button.y);
                if (ButtonOf(e.button.Button) is { } button) devices.Set(button, e.button.down);
                break;
            case SDL_EVENT_MOUSE_WHEEL: devices.Wheel += e.wheel.y; break;
            case SDL_EVENT_FINGER_DOWN or SDL_EVENT_FINGER_MOTION: PutFinger(e.tfinger, devices); break;
            case SDL_EVENT_FINGER_UP or SDL_EVENT_FINGER_CANCELED: TakeFingerAway(e.tfinger, devices); break;
            case SDL_EVENT_JOYSTICK_ADDED: ExplainUnknown(e.jdevice.which); break;
            case SDL_EVENT_GAMEPAD_ADDED:
                if (SlotOf(e.gdevice.which) is null && !mWaitingPads.Contains(e.gdevice.which)) mWaitingPads.Add(e.gdevice.which);
                break;
            case SDL_EVENT_GAMEPAD_REMOVED: Disconnect(e.gdevice.which, devices); break;
            case SDL_EVENT_GAMEPAD_BUTTON_DOWN:
                foreach (var (ours, theirs) in PadButtons)
                    if ((byte)theirs == e.gbutton.button) Tap(e.gbutton.which, ours, devices);
                break;
            case SDL_EVENT_GAMEPAD_AXIS_MOTION when e.gaxis.value > TRIGGER_PULLED:
                if (e.gaxis.axis == (byte)SDL_GAMEPAD_AXIS_LEFT_TRIGGER) Tap(e.gaxis.which, PadButton.L2, devices);
                if (e.gaxis.axis == (byte)SDL_GAMEPAD_AXIS_RIGHT_TRIGGER) Tap(e.gaxis.which, PadButton.R2, devices);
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
        SDL_EVENT_GAMEPAD_REMOVED or SDL_EVENT_GAMEPAD_BUTTON_DOWN or SDL_EVENT_GAMEPAD_AXIS_MOTION => true,
        _ => false,
    };

    // Named as in events, in which keyboards with another script have Latin letters: those are written on them, too.
    private static Dictionary<Key, char> ReadKeyLabels()
    {
        var labels = new Dictionary<Key, char>();
        for (var key = Key.A; key <= Key.Z; key++)
            if (SDL_GetKeyName(SDL_GetKeyFromScancode((SDL_Scancode)key, SDL_Keymod.SDL_KMOD_NONE, true)) is [var label]) labels[key] = label;
        return labels;
    }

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
            for (int j = 0; j < screens?.Count; j++) isScreen |= name != "" && SDL_GetTouchDeviceName(screens[j]) == name;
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

    private static void ExplainUnknown(SDL_JoystickID id)
    {
        if (SDL_IsGamepad(id) || SDL_GetJoystickNameForID(id) is not { } name) return;           // without a name, it is gone again
        Log.Notice($"\"{name}\" is no gamepad that the game knows, so its buttons do nothing. If it has a switch or a key "
            + "combination for XInput, choose that and plug it in again; or put its SDL mapping into the environment variable SDL_GAMECONTROLLERCONFIG.");
    }

    private void ConnectWaiting(DeviceState devices)
    {
        for (int i = 0; i < mPads.Length && mWaitingPads.Count > 0; i++)
        {
            if (mPads[i] is not null || devices.Gamepad(i).WasConnected) continue;   // the game must first hear that the other one is gone
            Connect(mWaitingPads[0], i, devices.Gamepad(i));
            mWaitingPads.RemoveAt(0);
        }
    }

    private void Connect(SDL_JoystickID id, int slot, Gamepad pad)
    {
        var theirs = mPads[slot] = SDL_OpenGamepad(id);
        if (theirs is null)
        {
            Log.Notice($"the gamepad \"{SDL_GetGamepadNameForID(id)}\" can't be read ({SDL_GetError()}): plug it in again");
            return;
        }
        (pad.IsConnected, pad.Name) = (true, SDL_GetGamepadName(theirs) ?? "");
        foreach (var (ours, button) in PadButtons)
            if (ours is >= PadButton.North and <= PadButton.West) pad.SetLabel(ours, (PadLabel)SDL_GetGamepadButtonLabel(theirs, button));
    }

    private void Disconnect(SDL_JoystickID id, DeviceState devices)
    {
        mWaitingPads.Remove(id);
        if (SlotOf(id) is not { } slot) return;
        SDL_CloseGamepad(mPads[slot]);
        mPads[slot] = null;
        mTapped[slot] = 0;                               // the next one must not press it
        devices.Gamepad(slot).IsConnected = false;
    }

    private void Tap(SDL_JoystickID id, PadButton button, DeviceState devices)
    {
        // A trigger also reports its way back: that must not hold it for another frame.
        if (SlotOf(id) is { } slot && !devices.Gamepad(slot).IsHeld(button)) mTapped[slot] |= 1u << (int)button;
    }

    private void Read(int slot, Gamepad pad)
    {
        var theirs = mPads[slot];
        uint tapped = mTapped[slot];
        mTapped[slot] = 0;
        void Set(PadButton button, bool down) => pad.Set(button, down || (tapped >> (int)button & 1) != 0);
        foreach (var (ours, button) in PadButtons) Set(ours, SDL_GetGamepadButton(theirs, button));
        Set(PadButton.L2, SDL_GetGamepadAxis(theirs, SDL_GAMEPAD_AXIS_LEFT_TRIGGER) > TRIGGER_PULLED);
        Set(PadButton.R2, SDL_GetGamepadAxis(theirs, SDL_GAMEPAD_AXIS_RIGHT_TRIGGER) > TRIGGER_PULLED);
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
