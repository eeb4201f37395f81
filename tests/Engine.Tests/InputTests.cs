namespace Corvane.Engine.Tests;

public sealed class InputTests : IDisposable, IDeviceSource
{
    private const int ATTACK = 4, WALK_X = 0;

    private readonly World mWorld = new();
    private Action<DeviceState> mHands = _ => { };

    private Input Input => mWorld.Input;

    public InputTests()
    {
        Input.Source = this;
        Input.Bindings = new Bindings()
            .Add(ATTACK, "ATTACK", Key.J, MouseButton.Left, PadButton.West)
            .AddAxis(WALK_X, PadAxis.LeftX, Key.A, Key.D, Key.Left, Key.Right);
    }

    public void Dispose() => mWorld.Dispose();

    void IDeviceSource.Read(DeviceState devices)
    {
        mHands(devices);
        mHands = _ => { };
    }

    private void Frame(Action<DeviceState>? hands = null)
    {
        if (hands is not null) mHands = hands;
        mWorld.Step(1 / 60f);
    }

    private string Attack() =>
        (Input.IsActionPressed(ATTACK) ? "pressed " : "") + (Input.IsActionHeld(ATTACK) ? "held" : "") + (Input.IsActionReleased(ATTACK) ? "released" : "");

    [Theory]
    [InlineData("1", "pressed held, held, held, held")]
    [InlineData("1 . 0", "pressed held, held, released, ")]
    [InlineData("10", "pressed held, released, , ")]                 // down and up within one frame
    [InlineData("1 01", "pressed held, released, pressed held, held")]
    [InlineData("1010101", "pressed held, held, held, held")]        // trembling
    public void A_press_and_a_release_last_one_frame_each_and_none_is_lost(string reports, string seen)
    {
        var frames = reports.Split(' ');
        var heard = new List<string>();
        for (int i = 0; i < 4; i++)
        {
            string now = i < frames.Length ? frames[i] : "";
            Frame(d => { foreach (char c in now) if (c != '.') d.Set(Key.J, c == '1'); });
            heard.Add(Attack());
        }
        Assert.Equal(seen, string.Join(", ", heard));
    }

    [Fact]
    public void The_key_for_the_full_screen_does_not_count_as_any_key()
    {
        Frame(d => d.Set(Input.FULL_SCREEN_KEY, true));
        Assert.Equal((true, false), (Input.IsPressed(Input.FULL_SCREEN_KEY), Input.AnyPressed));
        Frame(d => d.Set(Input.FULL_SCREEN_KEY, false));
        Assert.False(Input.AnyReleased);
        Frame(d => d.Set(Key.J, true));
        Assert.True(Input.AnyPressed);
    }

    [Fact]
    public void Two_buttons_of_one_action_make_one_press()
    {
        Frame(d => d.Set(Key.J, true));
        Frame(d => d.Set(PadButton.West, true));
        Assert.Equal("held", Attack());
        Frame(d => d.Set(Key.J, false));
        Assert.Equal("held", Attack());
        Frame(d => d.Gamepad(0).IsConnected = false);                // pulled out while held
        Assert.Equal("released", Attack());
    }

    [Fact]
    public void Without_focus_nothing_is_held_and_a_press_ends_without_a_click()
    {
        Frame(d => { d.Set(MouseButton.Left, true); d.Set(Key.D, true); });
        Assert.Equal((FingerPhase.Began, 1f), (Input.PointerPress, Input.Axis(WALK_X)));
        Frame(d => d.HasFocus = false);
        Assert.Equal("released", Attack());
        Assert.Equal((FingerPhase.Cancelled, 0f), (Input.PointerPress, Input.Axis(WALK_X)));
        Frame(d => d.Set(Key.J, true));
        Assert.Equal("", Attack());
    }

    [Fact]
    public void A_finger_that_was_down_when_the_focus_went_is_ignored_until_it_is_lifted()
    {
        Frame(d => d.PutFinger(0, new(5, 5)));
        Frame(d => d.HasFocus = false);
        Frame(d => d.HasFocus = true);
        Frame(d => { d.PutFinger(0, new(9, 5)); d.PutFinger(1, new(50, 5)); });
        Assert.Equal([new Finger(1, new(50, 5), FingerPhase.Began)], Input.Fingers.ToArray());
        Frame(d => { d.LiftFinger(0); d.PutFinger(0, new(7, 5)); });
        Assert.Contains(new Finger(0, new(7, 5), FingerPhase.Began), Input.Fingers.ToArray());
    }

    [Theory]
    [InlineData(0.1f, 0.1f, 0)]              // 0.14 long: inside the dead zone
    [InlineData(0.1f, 0.12f, 0.1f)]          // 0.156 long: outside, and not stretched
    [InlineData(-1f, 0, -1)]
    public void The_dead_zone_is_round(float x, float y, float expected)
    {
        Frame(d => (d.Gamepad(2).IsConnected, d.Gamepad(2).LeftStick) = (true, new(x, y)));
        Assert.Equal(expected, Input.Axis(WALK_X));
    }

    [Fact]
    public void A_stick_pushed_halfway_presses_its_direction()
    {
        Frame(d => (d.Gamepad(0).IsConnected, d.Gamepad(0).LeftStick) = (true, new(0.2f, 0.6f)));
        Assert.True(Input.IsPressed(PadButton.LeftStickUp));
        Assert.False(Input.IsHeld(PadButton.LeftStickRight));
    }

    [Fact]
    public void The_last_device_changes_once_and_before_the_frame_callbacks()
    {
        var changes = new List<DeviceKind>();
        Input.LastDeviceChanged += changes.Add;
        Frame(d => d.Set(PadButton.South, true));
        Frame(d => d.Set(PadButton.South, false));
        Frame(d => d.PutFinger(0, new(5, 5)));
        Frame(d => d.LiftFinger(0));
        Frame(d => d.Pointer = new(900, 500));                       // a finger moves the pointer, too
        Assert.Equal(DeviceKind.Touch, Input.LastDevice);
        Frame(d => d.Set(MouseButton.Left, true));
        Assert.Equal([DeviceKind.Gamepad, DeviceKind.Touch, DeviceKind.Mouse], changes);
    }

    [Fact]
    public void Before_anything_is_used_a_gamepad_counts_also_one_that_wakes_late_and_a_pointer_that_appears_does_not()
    {
        Frame(_ => { });
        Frame(d => d.Gamepad(0).IsConnected = true);
        Frame(d => d.Pointer = new(900, 500));                       // the window opens under the mouse
        Assert.Equal((DeviceKind.Gamepad, false), (Input.LastDevice, Input.IsLastDeviceKnown));
        Frame(d => d.Gamepad(0).IsConnected = false);
        Assert.Equal(DeviceKind.Mouse, Input.LastDevice);
        Frame(d => d.PutFinger(0, new(5, 5)));
        Frame(d => d.LiftFinger(0));
        Frame(d => d.Gamepad(0).IsConnected = true);
        Assert.Equal((DeviceKind.Touch, true), (Input.LastDevice, Input.IsLastDeviceKnown));
    }

    [Fact]
    public void After_a_gamepad_the_mouse_counts_when_it_is_clicked()
    {
        Frame(d => (d.Gamepad(0).IsConnected, d.Pointer) = (true, new(900, 500)));
        Frame(d => d.Set(PadButton.South, true));
        Frame(d => d.Set(PadButton.South, false));
        Frame(d => d.Pointer = new(1500, 500));
        Assert.Equal(DeviceKind.Gamepad, Input.LastDevice);
        Frame(d => d.Set(MouseButton.Left, true));
        Assert.Equal(DeviceKind.Mouse, Input.LastDevice);
    }

    [Fact]
    public void Fingers_begin_move_rest_and_end_and_the_first_one_points()
    {
        var phases = new List<string>();
        void See()
        {
            foreach (var finger in Input.Fingers) phases.Add($"{finger.Id} {finger.Phase}");
            phases.Add($"at {Input.Pointer.X}");
        }
        Frame(d => { d.PutFinger(1, new(10, 0)); d.LiftFinger(1); d.PutFinger(1, new(20, 0)); });      // a tap, and down again at once
        See();
        for (int i = 0; i < 4; i++)
        {
            Frame(d => { if (i == 2) d.PutFinger(1, new(30, 0)); });
            See();
        }
        Assert.Equal("1 Began, at 10, 1 Ended, at 10, 1 Began, at 20, 1 Moved, at 30, 1 Stationary, at 30", string.Join(", ", phases));
    }
}
