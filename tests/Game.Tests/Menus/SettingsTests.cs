namespace Corvane.Game.Tests.Menus;

public sealed class SettingsTests : MenuTestBase
{
    private const string OPEN = "PAUSE TAB_NEXT TAB_NEXT UP";            // with the keyboard, the first key only shows which row is chosen

    private static SettingsMenu Settings => Menu.GetModule<SettingsModule>().Settings;

    [Fact]
    public void A_held_direction_moves_a_volume_once_then_rests_half_a_second_and_its_left_end_is_silence()
    {
        Press(OPEN + " DOWN");
        Game.Hands.Hold("RIGHT");
        Game.Run(0.45f);
        Assert.Equal(-8.25f, AudioManager.Instance.MusicVolume, 0.001f);
        Game.Run(0.1f);
        float before = AudioManager.Instance.MusicVolume;
        Game.Step();
        Assert.Equal(0.3f, AudioManager.Instance.MusicVolume - before, 0.001f);
        Game.Hands.Release("RIGHT");
        Game.Hold("LEFT", 2.5f);
        Assert.Equal(-80, Game.World.Settings.GetFloat("BgmVolume"));
    }

    [Fact]
    public void A_list_fades_where_more_of_it_lies_beyond()
    {
        Press(OPEN);
        var ends = Settings.FindBelow<ScrollviewEdgeState>()!;
        var list = ends.FindAbove<ScrollView>()!;
        (bool, bool) Shown() => (ends.FadeTop.Object.Active, ends.FadeBot.Object.Active);

        var rows = list.Content!.Object.Children.ToArray();
        foreach (var row in rows) row.Active = true;
        Game.Run(0.1f);
        Assert.Equal((false, true), Shown());
        list.Value = 0.5f;
        Assert.Equal((true, true), Shown());
        list.Value = 0;
        Assert.Equal((true, false), Shown());
        list.Value = 1;
        Assert.Equal((false, true), Shown());
        foreach (var row in rows[1..]) row.Active = false;
        Game.Run(0.1f);
        Assert.Equal((false, false), Shown());
    }

    [Theory]
    [InlineData(0, "RIGHT RIGHT", 1)]
    [InlineData(1, "RIGHT", 1)]
    [InlineData(2, "LEFT RIGHT COMMIT LEFT LEFT RIGHT RIGHT", 2)]
    [InlineData(2, "LEFT COMMIT", 1)]
    [InlineData(2, "LEFT LEFT COMMIT", 2)]
    [InlineData(2, "LEFT BACK", 2)]
    public void The_difficulty_rises_no_higher_than_it_is_stored_but_always_above_the_easiest_and_leaves_the_hardest_after_a_question(int stored, string keys, int reached)
    {
        GameStateManager.ActiveGameStateConfig!.DifficultyLevel = stored;
        Press($"{OPEN} DOWN DOWN DOWN {keys}");
        Assert.Equal(reached, Settings.DifficultyContainer.ChosenOptionIndex);
    }

    [Fact]
    public void After_changes_of_difficulty_and_graphics_only_the_first_is_asked_about_and_only_once()
    {
        Press(OPEN + " DOWN DOWN DOWN LEFT DOWN RIGHT UP UP UP UP RIGHT PAUSE");      // another language too, which must not undo the choices
        Assert.Equal((0, 1), (GameStateManager.ActiveGameStateConfig!.DifficultyLevel, GraphicSettingsManager.INSTANCE.GetGraphicSettingsIndex()));
        Assert.Equal(GameTexts.UI("DIFFICULTY_CHANGES_POPUP_TITLE"), ConfirmationView.Instance.Object.Descendant("title")!.Find<UiText>()!.Text);
        Press("BACK");
        Assert.Null(TopLayer);
        Press("PAUSE PAUSE");
        Assert.Null(TopLayer);
    }

    [Fact]
    public void The_long_press_that_closes_a_question_does_not_close_the_menu_below_it()
    {
        State.SeenTutorials.Clear();                                     // keys skip the rows that are hidden
        Press($"{OPEN} DOWN DOWN DOWN DOWN DOWN COMMIT");
        Assert.Equal(nameof(ConfirmationView), TopLayer);
        Game.Hold("BACK", 0.5f);
        Game.Run(0.2f);
        Assert.Equal("PlayerMenuView", TopLayer);
    }

    [Fact]
    public void The_dead_zone_belongs_to_the_gamepad_that_it_was_chosen_for()
    {
        Press(OPEN + " pad.DpadDown DOWN DOWN DOWN DOWN LEFT");
        var gamepad = Game.World.Input.Gamepads[0];
        Assert.Equal(0.156f, gamepad.DeadZone, 0.0001f);
        Assert.Equal(gamepad.DeadZone, Game.World.Settings.GetFloat("gamepad_AxisSensitivity"));

        gamepad.IsConnected = false;
        Game.Step();
        (gamepad.IsConnected, gamepad.Name) = (true, "another");
        Game.Step();
        Assert.Equal((0.15f, false), (gamepad.DeadZone, Game.World.Settings.Has("gamepad_AxisSensitivity")));
    }

    [Fact]
    public void The_dead_zone_is_kept_when_older_settings_name_the_gamepad_otherwise()
    {
        var settings = Game.World.Settings;
        settings.Set("LastJoystickConnected", "Microsoft X-Box 360 pad");
        settings.Set("Microsoft X-Box 360 pad_AxisSensitivity", 0.4f);
        Game.Press("pad.South");
        Assert.Equal((0.4f, false), (Game.World.Input.Gamepads[0].DeadZone, settings.Has("Microsoft X-Box 360 pad_AxisSensitivity")));
    }

    [Theory]
    [InlineData(StickModes.Fixed, 0.8f)]
    [InlineData(StickModes.Floating, 0.3f)]
    public void A_floating_stick_counts_from_where_the_finger_lands(StickModes mode, float pushed)
    {
        StickModeHelper.SetMode(TouchJoystick.Sticks.Walk, mode);
        LastInputOrigin.Instance.SetLastInput(LastInputOrigin.eInputOrigin.Touch);
        var stick = ControllerHUD.Instance.MobileWalkStick;
        var rest = stick.LocalPosition;
        foreach (int x in (int[])[270, 300])
        {
            Game.Hands.Touch(x, 860);
            Game.Run(0.05f);
        }
        Assert.Equal(pushed, stick.Find<TouchJoystick>()!.Value.X, 0.01f);
        Game.Hands.LiftFinger();
        Game.Run(0.05f);
        Assert.True(Vector3.Distance(rest, stick.LocalPosition) < 0.01f);
    }

    [Theory]
    [InlineData(StickModes.Fixed, 450, true)]
    [InlineData(StickModes.Fixed, 800, false)]
    [InlineData(StickModes.Floating, 800, true)]
    public void The_walking_stick_takes_a_thumb_that_lands_beside_it_and_from_further_away_while_it_floats(StickModes mode, int x, bool isTaken)
    {
        StickModeHelper.SetMode(TouchJoystick.Sticks.Walk, mode);
        LastInputOrigin.Instance.SetLastInput(LastInputOrigin.eInputOrigin.Touch);
        Game.Run(0.1f);
        foreach (int way in (int[])[0, 60])
        {
            Game.Hands.Touch(x + way, 860);
            Game.Run(0.05f);
        }
        Assert.Equal(isTaken, ControllerHUD.Instance.MobileWalkStick.Find<TouchJoystick>()!.Value.X > 0);
    }

    [Theory]
    [InlineData(StickModes.Fixed)]
    [InlineData(StickModes.Floating)]
    public void The_heel_of_a_hand_beside_the_thumb_neither_moves_the_walking_stick_nor_lets_go_of_it(StickModes mode)
    {
        StickModeHelper.SetMode(TouchJoystick.Sticks.Walk, mode);
        LastInputOrigin.Instance.SetLastInput(LastInputOrigin.eInputOrigin.Touch);
        Game.Run(0.1f);
        var stick = ControllerHUD.Instance.MobileWalkStick.Find<TouchJoystick>()!;
        Action[] moves =
        [
            () => Game.Hands.Touch(260, 860), () => Game.Hands.Touch(340, 860),
            () => Game.Hands.Touch(260, 1000, finger: 1), () => Game.Hands.LiftFinger(1),
            () => stick.Object.Active = false, () => stick.Object.Active = true, () => Game.Hands.Touch(350, 860),           // a talk comes between
            () => Game.Hands.LiftFinger(),
        ];
        var seen = new List<bool>();
        foreach (var move in moves)
        {
            move();
            Game.Run(0.05f);
            seen.Add(stick.Value is { X: > 0.5f, Y: 0 });
        }
        Assert.Equal([false, true, true, true, false, true, true, false], seen);
    }

    /// <summary>The other one taps the talk away.</summary>
    [Fact]
    public void A_thumb_that_rests_on_the_walking_stick_since_a_talk_walks_on_after_it()
    {
        LastInputOrigin.Instance.SetLastInput(LastInputOrigin.eInputOrigin.Touch);
        Game.Run(0.1f);
        DialogManager.StartDialog(DialogProperties.GetPropertiesFromLines(null, ["NPC_COMPANION"]), LocalizationSheets.Quest);
        Game.Run(3);
        Game.Hands.Touch(330, 860);
        Game.RunUntil(() =>
        {
            if (Clock.Frame % 60 == 0) Game.Hands.Touch(1500, 600, finger: 1);
            if (Clock.Frame % 60 == 6) Game.Hands.LiftFinger(1);
            return !DialogManager.IsDialogHappening;
        }, 10);
        Game.Run(1);
        Assert.True(ControllerHUD.Instance.MobileWalkStick.Find<TouchJoystick>()!.Value.X > 0);
    }

    [Fact]
    public void The_walking_stick_takes_a_thumb_that_landed_on_what_lay_over_it_but_none_that_holds_something_else()
    {
        LastInputOrigin.Instance.SetLastInput(LastInputOrigin.eInputOrigin.Touch);
        Game.World.Ui.DeliversPointerEvents = false;
        Game.Run(0.1f);
        (Action Move, bool Walks)[] steps =
        [
            (() => Game.Hands.Touch(450, 860), true), (() => Game.World.Ui.DeliversPointerEvents = true, true),
            (() => Game.Hands.Touch(260, 1000, finger: 1), true), (() => Game.Hands.LiftFinger(), false),                   // the heel of the hand is still there
            (() => Game.Hands.LiftFinger(1), false), (() => Game.Hands.Touch(1720, 890), false), (() => Game.Hands.Touch(300, 860), false),          // from the attack button
        ];
        var stick = ControllerHUD.Instance.MobileWalkStick.Find<TouchJoystick>()!;
        var seen = new List<bool>();
        foreach (var (move, _) in steps)
        {
            move();
            Game.Run(0.05f);
            seen.Add(stick.Value != Vector2.Zero);
        }
        Assert.Equal(steps.Select(step => step.Walks), seen);
    }
}
