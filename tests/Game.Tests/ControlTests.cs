namespace Corvane.Game.Tests;

public sealed class ControlTests : IDisposable
{
    private readonly HeadlessGame mGame = GameHost.InScene("gallery foundation");

    public void Dispose() => mGame.Dispose();

    private static string Ask(string command) => string.Concat(
        ControllerManager.TestCommandDown(command) ? "down " : "", ControllerManager.TestCommand(command) ? "held " : "", ControllerManager.TestCommandUp(command) ? "up" : "");

    [Theory]
    [InlineData("ATTACK", "pad.West", "down held ", "held ", "up")]
    [InlineData("AIM", "mouse.Right", "down ", "", "up")]                // aiming is over when it has begun
    [InlineData("ARROW_UP", "pad.DpadUp", "down ", "", "")]
    [InlineData("attack", "J", "", "", "")]
    public void A_command_is_pressed_and_released_for_a_frame(string command, string button, string first, string then, string last)
    {
        mGame.Hands.Hold(button);
        mGame.Step();
        Assert.Equal(first, Ask(command));
        mGame.Step();
        Assert.Equal(then, Ask(command));
        mGame.Hands.Release(button);
        mGame.Step();
        Assert.Equal(last, Ask(command));
        mGame.Step();
        Assert.Equal("", Ask(command));
    }

    [Fact]
    public void Hints_show_what_the_player_uses()
    {
        var seen = new List<string>();
        LastInputOrigin.Instance.OnInputChange += () => seen.Add(CommandHint.Of("ROLL") + CommandHint.Of("SWAP_WEAPON"));
        PressPad("Wireless DualShock 4");
        mGame.Press("W");
        mGame.Run(0.1f);
        PressPad("XInput");
        Assert.Equal(["<sprite name=ps_circle><sprite name=ps_l2>", "<sprite name=key-space><key=1>", "<sprite name=xb_b><sprite name=xb_lt>"], seen);
    }

    [Fact]
    public void Hints_show_mouse_buttons_only_to_who_uses_the_mouse()
    {
        string seen = "";
        LastInputOrigin.Instance.OnInputChange += () => seen += CommandHint.Of("ATTACK") + CommandHint.Of("HOOK");
        mGame.Hands.Point(300, 300);
        mGame.Run(0.1f);
        mGame.Hands.Point(400, 300);
        mGame.Run(0.1f);
        mGame.Press("J");
        mGame.Run(0.1f);
        Assert.Equal("<sprite name=mouse-left><sprite name=mouse-right><key=J><key=K>", seen);
    }

    [Fact]
    public void Hints_name_keys_as_they_are_written_on_the_players_keyboard_unless_our_letters_lack_that()
    {
        string Look() => CommandHint.Of("WALK") + CommandHint.Of("SELECT") + CommandHint.Of("TALK") + CommandHint.Of("CANCEL_CAST");
        string seen = Look();
        LastInputOrigin.Instance.OnInputChange += () => seen += " " + Look();
        mGame.World.Input.Source = new Keyboard(new() { [Key.W] = 'Z', [Key.A] = 'Q', [Key.M] = ',', [Key.F] = 'Ф' });
        mGame.Step();
        Assert.Equal("<sprite name=keys-walk><key=M><key=F><key=Q> <key=Z>\n<key=Q><key=S><key=D><key=,><key=F><key=Q>", seen);
    }

    private sealed record Keyboard(Dictionary<Key, char> Labels) : IDeviceSource
    {
        public void Read(DeviceState devices) => devices.KeyLabels = Labels;
    }

    [Theory]
    [InlineData("Wireless Controller", PadLabel.Cross, PadLabel.Circle, "<sprite name=ps_cross><sprite name=ps_circle>")]
    [InlineData("Pro Controller", PadLabel.B, PadLabel.A, "<sprite name=xb_b><sprite name=xb_a>")]
    [InlineData("PlayStation adapter", PadLabel.Unknown, PadLabel.Unknown, "<sprite name=ps_cross><sprite name=ps_circle>")]
    public void Hints_show_what_is_written_on_the_gamepad(string name, PadLabel south, PadLabel east, string expected)
    {
        PressPad("XInput", PadLabel.A, PadLabel.B);
        mGame.Hands.UnplugGamepad();
        mGame.Step();
        PressPad(name, south, east);
        Assert.Equal(expected, CommandHint.Of("TALK") + CommandHint.Of("ROLL"));
    }

    [Theory]
    [InlineData(LastInputOrigin.eInputOrigin.Gamepad, "<sprite name=stick_r><sprite name=xb_rt>")]
    [InlineData(LastInputOrigin.eInputOrigin.Touch, "<sprite name=finger-hook>")]
    public void The_hook_needs_a_stick_and_for_gamepads_also_a_trigger(LastInputOrigin.eInputOrigin hand, string expected)
    {
        PressPad("XInput");
        LastInputOrigin.Instance.SetLastInput(hand);
        Assert.Equal(expected, CommandHint.Of("HOOK"));
        foreach (string command in (string[])["WALK", "ATTACK", "ROLL"]) Assert.StartsWith("<sprite name=", CommandHint.Of(command));
    }

    [Fact]
    public void A_tablet_shows_the_controls_for_fingers_before_the_first_touch()
    {
        mGame.World.Input.Source = new Tablet();
        mGame.Step();
        Assert.Equal(LastInputOrigin.eInputOrigin.Touch, LastInputOrigin.Instance.LastInput);
        Assert.False(mGame.World.Input.ShowsPointer);
    }

    private sealed class Tablet : IDeviceSource
    {
        public void Read(DeviceState devices) => devices.HasMouse = false;
    }

    private void PressPad(string name, PadLabel south = default, PadLabel east = default)
    {
        mGame.World.Input.Source = new Pad(name, south, east, IsPressed: true);
        mGame.Run(0.1f);
        mGame.World.Input.Source = new Pad(name, south, east, IsPressed: false);
        mGame.Run(0.1f);
        mGame.World.Input.Source = mGame.Hands;
    }

    private sealed record Pad(string Name, PadLabel South, PadLabel East, bool IsPressed) : IDeviceSource
    {
        public void Read(DeviceState devices)
        {
            var pad = devices.Gamepad(0);
            (pad.IsConnected, pad.Name) = (true, Name);
            pad.SetLabel(PadButton.South, South);
            pad.SetLabel(PadButton.East, East);
            pad.Set(PadButton.South, IsPressed);
        }
    }

    [Fact]
    public void A_touch_on_the_attack_button_is_a_tap_then_held_then_let_go()
    {
        var button = mGame.World.NewObject("attack").Add<TouchButton_Attack>();
        var seen = new List<(bool, bool)>();
        mGame.World.NewObject("hero").Add<Watcher>(watcher => watcher.Look = () => seen.Add((button.IsPressed, button.IsPressing)));
        button.OnPointerDown(default);
        mGame.Run(0.05f);
        button.OnPointerUp(default);
        mGame.Run(0.05f);
        Assert.Equal([(true, false), (true, true), (true, true), (false, true), (false, false), (false, false)], seen);
    }

    private sealed class Watcher : Behaviour
    {
        public Action Look { get; set; } = () => { };
        protected override void OnFrame() => Look();
    }

    [Fact]
    public void The_hud_is_back_when_the_last_one_has_given_it_back()
    {
        var heard = new List<bool>();
        OnScreenController.VisibilityChanged += heard.Add;
        OnScreenController.HideStacked();
        OnScreenController.HideStacked();
        OnScreenController.ShowStacked();
        Assert.False(OnScreenController.IsShowing);
        OnScreenController.ShowStacked();
        OnScreenController.ShowStacked();                        // one too many is forgotten
        OnScreenController.HideStacked();
        Assert.Equal([false, true, false], heard);
    }

    [Fact]
    public void Who_hides_the_hud_just_as_it_comes_back_can_give_it_back()
    {
        var holder = mGame.World.NewObject("holder");
        OnScreenController.VisibilityChanged += HideAgain;
        OnScreenController.HideStacked();
        OnScreenController.ShowStacked();
        Assert.Equal((false, false), (OnScreenController.IsShowing, ControllerHUD.Instance.Object.Active));
        OnScreenController.ShowStacked(holder);
        Assert.Equal((true, true), (OnScreenController.IsShowing, ControllerHUD.Instance.Object.Active));

        void HideAgain(bool isShown)
        {
            if (!isShown) return;
            OnScreenController.VisibilityChanged -= HideAgain;
            OnScreenController.HideStacked(holder);
        }
    }
}
