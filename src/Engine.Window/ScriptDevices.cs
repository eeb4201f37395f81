using SDL;
using static SDL.SDL3;
using static SDL.SDL_EventType;
using static SDL.SDL_GamepadAxis;

namespace Corvane.Engine.Window;

/// <summary>
/// Moves a window's devices for a play script. All goes the way of a player's hands: keys, mouse and fingers through the events of the
/// window library, and a gamepad that it takes for a real one.
/// </summary>
internal sealed unsafe class ScriptDevices : IMovableWindow
{
    private readonly GameWindow mWindow;
    private readonly Devices mDevices;
    private Vector2 mMouse;                              // in the window
    private SDL_Joystick* mPad;

    public ScriptDevices(GameWindow window, Devices devices)
    {
        (mWindow, mDevices) = (window, devices);
        devices.HearsOnlyScript = true;
        SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1"u8);           // other windows may lie over this one
    }

    public void Read(DeviceState devices) => mDevices.Read(devices);

    public void Resize(int width, int height) => mWindow.Resize(width, height);

    private static void Push(SDL_Event e) => SDL_PushEvent(&e);

    public void Set(Button button, bool down)
    {
        if (button.IsPad) Set(button.AsPad, down);
        else if (button.IsKey) Push(new() { key = new() { type = down ? SDL_EVENT_KEY_DOWN : SDL_EVENT_KEY_UP, which = (SDL_KeyboardID)Devices.OF_SCRIPT, scancode = (SDL_Scancode)button.AsKey, down = down } });
        else Push(new() { button = new() { type = down ? SDL_EVENT_MOUSE_BUTTON_DOWN : SDL_EVENT_MOUSE_BUTTON_UP, which = (SDL_MouseID)Devices.OF_SCRIPT, button = NumberOf(button.AsMouse), down = down, x = mMouse.X, y = mMouse.Y } });
    }

    private static byte NumberOf(MouseButton button) => (byte)(button switch
    {
        MouseButton.Left => SDLButton.SDL_BUTTON_LEFT,
        MouseButton.Right => SDLButton.SDL_BUTTON_RIGHT,
        MouseButton.Middle => SDLButton.SDL_BUTTON_MIDDLE,
        MouseButton.Side => SDLButton.SDL_BUTTON_X1,
        _ => SDLButton.SDL_BUTTON_X2,
    });

    public void Point(Vector2 at)
    {
        mMouse = mWindow.FromCanvas(at) * mWindow.Size;
        Push(new() { motion = new() { type = SDL_EVENT_MOUSE_MOTION, which = (SDL_MouseID)Devices.OF_SCRIPT, x = mMouse.X, y = mMouse.Y } });
    }

    public void TurnWheel(float notches) => Push(new() { wheel = new() { type = SDL_EVENT_MOUSE_WHEEL, which = (SDL_MouseID)Devices.OF_SCRIPT, y = notches } });

    public void PutFinger(int id, Vector2 at) => Push(SDL_EVENT_FINGER_DOWN, id, mWindow.FromCanvas(at));
    public void LiftFinger(int id) => Push(SDL_EVENT_FINGER_UP, id, default);
    public void CancelFinger(int id) => Push(SDL_EVENT_FINGER_CANCELED, id, default);

    private static void Push(SDL_EventType what, int finger, Vector2 at) =>
        Push(new() { tfinger = new() { type = what, touchID = (SDL_TouchID)Devices.OF_SCRIPT, fingerID = (SDL_FingerID)(ulong)finger, x = at.X, y = at.Y } });

    // ---- the gamepad

    public void Tilt(Vector2 left, Vector2 right)
    {
        Turn(SDL_GAMEPAD_AXIS_LEFTX, left.X);
        Turn(SDL_GAMEPAD_AXIS_LEFTY, -left.Y);
        Turn(SDL_GAMEPAD_AXIS_RIGHTX, right.X);
        Turn(SDL_GAMEPAD_AXIS_RIGHTY, -right.Y);
    }

    private void Set(PadButton button, bool down)
    {
        if (button is PadButton.L2 or PadButton.R2) Turn(button == PadButton.L2 ? SDL_GAMEPAD_AXIS_LEFT_TRIGGER : SDL_GAMEPAD_AXIS_RIGHT_TRIGGER, down ? 1 : -1);
        else if (button > PadButton.RightStick) Push(button, down ? 1 : 0);
        else SDL_SetJoystickVirtualButton(Pad, (int)Array.Find(Devices.PadButtons, pair => pair.Ours == button).Theirs, down);
    }

    private void Push(PadButton stick, float by)
    {
        bool isLeft = stick < PadButton.RightStickUp;
        int way = (stick - PadButton.LeftStickUp) % 4;               // up, right, down, left
        Turn(isLeft ? SDL_GAMEPAD_AXIS_LEFTX : SDL_GAMEPAD_AXIS_RIGHTX, way == 1 ? by : way == 3 ? -by : 0);
        Turn(isLeft ? SDL_GAMEPAD_AXIS_LEFTY : SDL_GAMEPAD_AXIS_RIGHTY, way == 2 ? by : way == 0 ? -by : 0);
    }

    private void Turn(SDL_GamepadAxis axis, float to) => SDL_SetJoystickVirtualAxis(Pad, (int)axis, (short)MathF.Round(to * short.MaxValue));

    private SDL_Joystick* Pad => mPad is null ? mPad = PlugIn() : mPad;

    private static SDL_Joystick* PlugIn()
    {
        fixed (byte* name = "gamepad"u8)
        {
            SDL_VirtualJoystickDesc pad = new()
            {
                version = (uint)sizeof(SDL_VirtualJoystickDesc), type = (ushort)SDL_JoystickType.SDL_JOYSTICK_TYPE_GAMEPAD, name = name,
                naxes = (ushort)SDL_GAMEPAD_AXIS_COUNT, nbuttons = (ushort)Devices.PadButtons.Length,
            };
            var plugged = SDL_OpenJoystick(SDL_AttachVirtualJoystick(&pad));
            return plugged is not null ? plugged : throw new PlayFailure($"there is no gamepad for the script: {SDL_GetError()}");
        }
    }

    public void UnplugGamepad()
    {
        if (mPad is null) return;
        var id = SDL_GetJoystickID(mPad);
        SDL_CloseJoystick(mPad);
        SDL_DetachVirtualJoystick(id);
        mPad = null;
    }
}
