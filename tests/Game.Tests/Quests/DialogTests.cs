using vorel.Corvane.Characters;

namespace Corvane.Game.Tests.Quests;

public sealed class DialogTests : IDisposable
{
    private readonly HeadlessGame mGame = GameHost.InScene("1_1");
    private readonly List<string> mHappened = [];

    public DialogTests() => mGame.Run(4);                                // until the place has been announced

    public void Dispose() => mGame.Dispose();

    private string Ask(string path) => mGame.World.State.Find(path)?.ToString() ?? "";
    private static DialogProperties[] Lines(string texts) => [.. texts.Split(' ').Select(text => new DialogProperties(text, null, formatText: false))];

    private void ReadToTheEnd()
    {
        while (DialogManager.IsDialogHappening)
        {
            mGame.RunUntil(() => Ask("dialog.waits") is "true" or "", 3);
            if (!DialogManager.IsDialogHappening) return;
            mHappened.Add(Ask("dialog.line"));
            mGame.Press("TALK");
            mGame.Step();
        }
    }

    [Theory]
    [InlineData(0, "action a b c joined d callback")]
    [InlineData(2, "a b action c joined d callback")]
    [InlineData(9, "a b c action joined d callback")]
    public void The_action_runs_after_its_line_and_a_second_request_only_adds_its_lines_and_action(int index, string expected)
    {
        mGame.World.State.Do("peace");
        DialogManager.StartDialog(Lines("a b c"), _ => mHappened.Add("action"), index, LocalizationSheets.Quest, callback: () => mHappened.Add("callback"));
        DialogManager.StartDialog(Lines("d"), _ => mHappened.Add("joined"), 0, LocalizationSheets.Quest, pauseGame: true, callback: () => mHappened.Add("ignored"));
        Assert.False(PhysicsPauseManager.Instance.IsPaused);
        ReadToTheEnd();
        Assert.Equal(expected, string.Join(" ", mHappened));
        Assert.Equal((true, false, typeof(VudOverState_Idle)), (OnScreenController.IsShowing, FadeSimple.IsOn, MainCharacter.Instance!.StateMachine.CurrentStateType));
    }

    [Theory]
    [InlineData("", false, true)]
    [InlineData("", true, false)]                                        // a boss moves as he speaks
    [InlineData("peace", false, false)]
    public void Foes_wait_until_everything_is_read(string before, bool isBossDialog, bool isPaused)
    {
        if (before != "") mGame.World.State.Do(before);
        DialogManager.StartDialog(Lines("a"), LocalizationSheets.Quest, isBossDialog: isBossDialog);
        Assert.Equal(isPaused, PhysicsPauseManager.Instance.IsPaused);
        ReadToTheEnd();
        Assert.False(PhysicsPauseManager.Instance.IsPaused);
    }

    [Theory]
    [InlineData("mouse.Left")]
    [InlineData("TALK")]
    public void A_press_shows_the_rest_of_a_line_or_its_symbol_before_it_goes_on(string button)
    {
        const string LONG = "a-long-line-that-takes-its-time-and-then-some";
        mGame.Hands.Point(300, 300);
        DialogManager.StartDialog(Lines($"{LONG} b c"), LocalizationSheets.Quest);
        mGame.Run(0.5f);
        Assert.Equal((LONG, "true"), Press());
        Assert.Equal(("b", "false"), Press());
        mGame.Run(0.1f);                                                 // it types itself
        Assert.Equal(("b", "true"), Press());
        Assert.Equal(("c", "false"), Press());

        (string, string) Press()
        {
            mGame.Press(button);
            mGame.Step();
            return (Ask("dialog.line"), Ask("dialog.waits"));
        }
    }

    [Theory]
    [InlineData("mouse.Left", 0.2f)]
    [InlineData("mouse.Left", 0.4f)]
    [InlineData("TALK", 0.2f)]
    public void Whoever_strikes_on_when_somebody_speaks_up_reads_every_line(string button, float every)
    {
        Strike();
        DialogManager.StartDialog(Lines("a b"), LocalizationSheets.Quest);
        for (int strikes = 0; strikes < 5; strikes++) Strike();
        Assert.Equal("a", Ask("dialog.line"));
        mGame.RunUntil(() => Ask("dialog.waits") is "true", 2);
        Strike();
        Assert.Equal("b", Ask("dialog.line"));

        void Strike()
        {
            if (button == "TALK") mGame.Press(button);
            else mGame.Click(300, 300);
            mGame.Run(every);
        }
    }

    [Fact]
    public void A_request_while_the_view_closes_is_shown_right_after()
    {
        DialogManager.StartDialog(Lines("a"), LocalizationSheets.Quest, pauseGame: true);
        mGame.Run(1);
        mGame.Press("TALK");
        DialogManager.StartDialog(Lines("late"), LocalizationSheets.Quest, callback: () => mHappened.Add("callback"));
        ReadToTheEnd();
        Assert.Equal(("late callback", false), (string.Join(" ", mHappened), PhysicsPauseManager.Instance.IsPaused));
    }

    [Theory]
    [InlineData(0)]                                                      // while it comes in
    [InlineData(1)]
    public void A_scene_load_ends_the_dialog_with_all_that_it_holds(float seconds)
    {
        DialogManager.StartDialog(Lines("a b"), LocalizationSheets.Quest, pauseGame: true);
        mGame.Run(seconds);
        LoadingManager.LoadAnotherScene("Camp");
        mGame.Run(8);
        Assert.Equal((false, true, false), (PhysicsPauseManager.Instance.IsPaused, OnScreenController.IsShowing, FadeSimple.IsOn));
        DialogManager.StartDialog(Lines("c"), LocalizationSheets.Quest);
        ReadToTheEnd();
        Assert.Equal(["c"], mHappened);
    }

    [Fact]
    public void A_board_is_read_within_its_range_while_it_has_its_interaction()
    {
        mGame.World.State.Do("peace");                                   // nobody reads while he is hunted
        var board = mGame.Find("sign that asks for quiet").Find<InteractableGameObject>()!;
        bool IsReadFrom(float distance)
        {
            MainCharacter.Instance!.Position = board.Position + new Vector3(distance, 0, 0);
            mGame.Run(1.3f);
            mGame.Press("TALK");
            bool isRead = DialogManager.IsDialogHappening;
            ReadToTheEnd();
            return isRead;
        }
        Assert.Equal((false, true), (IsReadFrom(202), IsReadFrom(198)));
        board.RemoveInteraction();
        Assert.False(IsReadFrom(198));
        board.RestoreInteraction();
        Assert.True(IsReadFrom(198));
        Assert.Equal(["SCENE_SIGN_1", "SCENE_SIGN_1"], mHappened);
    }

    [Theory]
    [InlineData("ATTACK", "", true)]
    [InlineData("ATTACK", "ATTACK", false)]
    [InlineData("ATTACK", "mouse.Right", false)]
    public void A_board_is_read_right_after_the_blow_in_which_it_was_asked_for_unless_he_wants_something_else(string first, string afterwards, bool isRead)
    {
        mGame.World.State.Do("peace");
        mGame.World.State.Do("equip Hook");
        MainCharacter.Instance!.Position = mGame.Find("sign that asks for quiet").Position + new Vector3(0, 0, -100);
        mGame.Run(1.3f);
        mGame.Press(first);
        mGame.Run(0.15f);
        mGame.Press("TALK");
        mGame.Run(0.05f);
        if (afterwards != "") mGame.Hands.Hold(afterwards);
        mGame.Run(1.5f);
        Assert.Equal(isRead, DialogManager.IsDialogHappening);
    }
}
