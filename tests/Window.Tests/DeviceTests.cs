using SDL;
using static SDL.SDL3;
using static SDL.SDL_EventType;

namespace Corvane.Engine.Window.Tests;

/// <summary>What a player does reaches the game through the events of the window library, and nothing else does.</summary>
public sealed unsafe class DeviceTests(SharedWindow shared) : IClassFixture<SharedWindow>, IDisposable
{
    private const short PULLED = short.MaxValue;

    private readonly World mWorld = new();
    private Input Input => mWorld.Input;

    public void Dispose() => mWorld.Dispose();

    private static void Push(SDL_Event e) => SDL_PushEvent(&e);
    private static void Push(SDL_EventType what) => Push(new SDL_Event { type = (uint)what });

    private static void PushKey(SDL_Scancode key, bool down, bool repeat = false) =>
        Push(new SDL_Event { key = new() { type = down ? SDL_EVENT_KEY_DOWN : SDL_EVENT_KEY_UP, scancode = key, down = down, repeat = repeat } });

    private static void PushClick(SDLButton button, float x, float y, bool down) =>
        Push(new SDL_Event { button = new() { type = down ? SDL_EVENT_MOUSE_BUTTON_DOWN : SDL_EVENT_MOUSE_BUTTON_UP, button = (byte)button, x = x, y = y, down = down } });

    private static void PushFinger(SDL_EventType what, ulong finger, float x = 0, float y = 0, SDL_TouchID screen = (SDL_TouchID)7ul) =>
        Push(new SDL_Event { tfinger = new() { type = what, touchID = screen, fingerID = (SDL_FingerID)finger, x = x, y = y } });

    /// <summary>Runs a frame after each move, and notes what the game sees in it.</summary>
    private T[] See<T>(Func<T> look, params Action[] moves)
    {
        var seen = new List<T>();
        int frame = 0;
        shared.Window.Run(mWorld, () =>
        {
            if (frame > 0) seen.Add(look());
            if (frame == moves.Length) return false;
            moves[frame++]();
            return true;
        }, isSteady: true);
        return [.. seen];
    }

    [ScreenFact]
    public void Clicks_and_keys_shorter_than_a_frame_arrive_at_their_place()
    {
        var seen = See(() => (Input.IsPressed(MouseButton.Right), Input.IsPressed(Key.F11), Input.IsHeld(Key.A), Input.Pointer),
            () =>
            {
                // The window has 640 x 400 points, and so the screen 1920 x 1200 canvas units.
                PushClick(SDLButton.SDL_BUTTON_RIGHT, 320, 20, down: true);
                PushClick(SDLButton.SDL_BUTTON_RIGHT, 320, 20, down: false);
                PushKey(SDL_Scancode.SDL_SCANCODE_F11, down: true);
                PushKey(SDL_Scancode.SDL_SCANCODE_F11, down: false);
                PushKey(SDL_Scancode.SDL_SCANCODE_A, down: true);
            },
            () => PushKey(SDL_Scancode.SDL_SCANCODE_A, down: true, repeat: true),
            () => Push(SDL_EVENT_WINDOW_FOCUS_LOST),
            () => Push(SDL_EVENT_WINDOW_FOCUS_GAINED));
        Vector2 top = new(960, 1140);
        Assert.Equal([(true, true, true, top), (false, false, true, top), (false, false, false, top), (false, false, false, top)], seen);
    }

    [ScreenFact]
    public void Two_fingers_are_no_mouse_and_one_that_the_system_takes_away_is_cancelled()
    {
        var seen = See(() => string.Join(" ", Input.Fingers.ToArray().Select(finger => $"{finger.Id}:{finger.Position.X:0}:{finger.Phase}")),
            () =>
            {
                PushFinger(SDL_EVENT_FINGER_DOWN, 1ul << 40, 0.25f, 0.5f);
                PushFinger(SDL_EVENT_FINGER_DOWN, 9, 0.5f, 0.5f);
                PushFinger(SDL_EVENT_FINGER_DOWN, 1, 0.5f, 0.5f, SDL_PEN_TOUCHID);           // a pen moves the mouse
            },
            () => PushFinger(SDL_EVENT_FINGER_MOTION, 9, 0.75f, 0.5f),
            () =>
            {
                PushFinger(SDL_EVENT_FINGER_CANCELED, 1ul << 40);
                PushFinger(SDL_EVENT_FINGER_UP, 9);
            },
            () => PushFinger(SDL_EVENT_FINGER_DOWN, 10, 0, 0.5f));
        Assert.Equal(["0:480:Began 1:960:Began", "0:480:Stationary 1:1440:Moved", "0:480:Cancelled 1:1440:Ended", "0:0:Began"], seen);
        Assert.Equal(DeviceKind.Touch, Input.LastDevice);
        Assert.False(Input.IsHeld(MouseButton.Left));
    }

    [ScreenFact]
    public void A_gamepad_tells_what_is_written_on_it_and_lets_go_of_all_when_it_is_pulled_out()
    {
        SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1"u8);           // other windows may lie over this one
        var pad = PlugIn(vendor: 0x057e, product: 0x2009);                 // Switch Pro
        string Look() => string.Join(" ", Input.Gamepads.ToArray().Select(one => $"{one.LabelOf(PadButton.South)}{one.LabelOf(PadButton.East)} {one.LeftStick.Y:0.0}"))
            + (Input.IsHeld(PadButton.South) ? " South" : "") + (Input.IsHeld(PadButton.R2) ? " R2" : "");
        var seen = See(Look,
            () => { },
            () =>
            {
                SDL_SetJoystickVirtualButton(SDL_GetJoystickFromID(pad), (int)SDL_GamepadButton.SDL_GAMEPAD_BUTTON_SOUTH, true);
                SDL_SetJoystickVirtualAxis(SDL_GetJoystickFromID(pad), (int)SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHT_TRIGGER, PULLED);
                SDL_SetJoystickVirtualAxis(SDL_GetJoystickFromID(pad), (int)SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTY, -PULLED);
            },
            () => SDL_DetachVirtualJoystick(pad),
            () => pad = PlugIn(vendor: 0x054c, product: 0x0ce6),           // DualSense
            () => SDL_DetachVirtualJoystick(pad));
        Assert.Equal(["BA 0.0", "BA 1.0 South R2", "", "CrossCircle 0.0", ""], seen);
    }

    [ScreenFact]
    public void A_trigger_pulled_for_less_than_a_frame_counts_for_one()
    {
        SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1"u8);
        var pad = PlugIn();
        void Pull(short to)
        {
            SDL_SetJoystickVirtualAxis(SDL_GetJoystickFromID(pad), (int)SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHT_TRIGGER, to);
            SDL_UpdateJoysticks();
        }
        var seen = See(() => Input.IsHeld(PadButton.R2),
            () => Pull(-PULLED),
            () => { Pull(PULLED); Pull(-PULLED); },
            () => { },
            () => Pull(PULLED),
            () => { Pull(PULLED / 2); Pull(-PULLED); },              // its way back
            () => SDL_DetachVirtualJoystick(pad));
        Assert.Equal([false, true, false, true, false, false], seen);
    }

    [ScreenFact]
    public void A_fifth_gamepad_waits_for_a_place_and_one_that_nobody_knows_is_named()
    {
        var notices = new List<string>();
        void Hear(LogLine line) => notices.Add(line.Text);
        Log.Written += Hear;
        SDL_JoystickID[] pads = [];
        var seen = See(() => Input.Gamepads.Length,
            () => pads = [PlugIn(), PlugIn(), PlugIn(), PlugIn(), PlugIn(), PlugIn(type: SDL_JoystickType.SDL_JOYSTICK_TYPE_UNKNOWN)],
            () => SDL_DetachVirtualJoystick(pads[1]),
            () => { },
            () => { foreach (var pad in pads) SDL_DetachVirtualJoystick(pad); });
        Log.Written -= Hear;
        Assert.Equal([4, 3, 4, 0], seen);
        Assert.Contains("Virtual Joystick", Assert.Single(notices));
    }

    private static SDL_JoystickID PlugIn(ushort vendor = 0, ushort product = 0, SDL_JoystickType type = SDL_JoystickType.SDL_JOYSTICK_TYPE_GAMEPAD)
    {
        SDL_VirtualJoystickDesc pad = new()
        {
            version = (uint)sizeof(SDL_VirtualJoystickDesc), type = (ushort)type,
            naxes = 6, nbuttons = 15, vendor_id = vendor, product_id = product,
        };
        return SDL_AttachVirtualJoystick(&pad);
    }

    [ScreenFact]
    public void A_window_that_is_put_away_or_loses_the_focus_rests_until_it_is_back_and_can_be_closed_meanwhile()
    {
        foreach (var (away, back) in ((SDL_EventType, SDL_EventType)[])
            [(SDL_EVENT_WINDOW_MINIMIZED, SDL_EVENT_WINDOW_RESTORED), (SDL_EVENT_WINDOW_FOCUS_LOST, SDL_EVENT_WINDOW_FOCUS_GAINED)])
        {
            using var window = new GameWindow("another", 640, 400);
            int frames = 0;
            using var player = new Timer(_ => { if (frames < 2) Push(back); else window.Close(); }, null, 100, 100);
            Input.Source = null;
            window.Run(mWorld, () =>
            {
                frames++;
                Push(away);
                return true;
            });
            Assert.Equal(2, frames);
        }
    }

    [ScreenFact]
    public void A_click_into_a_resting_game_isnt_heard_when_it_goes_on()
    {
        const int RESTS_AFTER = 3;                           // frames: a window gets the focus with its first picture
        using var window = new GameWindow("another", 640, 400);
        int frames = 0, ticks = 0;
        bool isHeard = false;
        using var player = new Timer(_ =>
        {
            if (frames < RESTS_AFTER) return;
            if (ticks++ > 0) Push(SDL_EVENT_WINDOW_FOCUS_GAINED);
            else foreach (bool down in new[] { true, false }) PushClick(SDLButton.SDL_BUTTON_LEFT, 320, 200, down);
        }, null, 100, 100);
        Input.Source = null;
        window.Run(mWorld, () =>
        {
            isHeard |= Input.AnyPressed;
            if (frames + 1 == RESTS_AFTER) Push(SDL_EVENT_WINDOW_FOCUS_LOST);
            return ++frames < 2 * RESTS_AFTER;
        });
        Assert.False(isHeard);
    }
}
