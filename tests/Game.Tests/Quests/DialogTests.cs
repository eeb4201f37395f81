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

    [Theory, InlineData(false), InlineData(true)]
    public void A_talk_stops_the_game_only_if_its_caller_asks(bool pauseGame)
    {
        DialogManager.StartDialog(Lines("a"), LocalizationSheets.Quest, pauseGame);
        Assert.Equal(pauseGame, PhysicsPauseManager.Instance.IsPaused);
        ReadToTheEnd();
        Assert.False(PhysicsPauseManager.Instance.IsPaused);
    }

    [Theory]
    [InlineData("mouse.Left", "true")]                                   // a click brings the symbol
    [InlineData("TALK", "false")]
    public void For_a_moment_after_a_line_has_typed_itself_no_press_goes_on(string button, string waits)
    {
        const string LONG = "a-long-line-that-takes-its-time-and-then-some";
        mGame.Hands.Point(300, 300);
        DialogManager.StartDialog(Lines($"{LONG} b c"), LocalizationSheets.Quest);
        mGame.Run(0.5f);
        Assert.Equal((LONG, "true"), Press());                           // the rest of the line
        Assert.Equal(("b", "false"), Press());
        mGame.Run(0.2f);
        Assert.Equal(("b", waits), Press());
        mGame.Run(0.4f);
        Assert.Equal(("c", "false"), Press());

        (string, string) Press()
        {
            mGame.Press(button);
            mGame.Step();
            return (Ask("dialog.line"), Ask("dialog.waits"));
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
}
