namespace Corvane.Game.Tests.Screens;

public sealed class BoxTests : IDisposable
{
    private readonly HeadlessGame mGame = GameHost.InScene("gallery screens");
    private readonly int mLayers;
    private string mHeard = "";

    public BoxTests()
    {
        mGame.Run(0.1f);
        mLayers = LayerManager.Instance.LayerCount;
    }

    public void Dispose() => mGame.Dispose();

    private static ConfirmationView Box => ConfirmationView.Instance;
    private static uint Locks => PhysicsPauseManager.Instance.NumberOfLocks;
    private int Opened => LayerManager.Instance.LayerCount - mLayers;

    private Action Hear(string what) => () => mHeard += what;
    private void AskTwo(string title = "Craft?") => Box.OpenView(title, "", "No", Hear("n"), "Yes", Hear("y"), 0, false, 0);

    private void UseGamepad()
    {
        mGame.Press("pad.DpadUp");
        mGame.Step();
    }

    [Theory]
    [InlineData("A price", 156)]
    [InlineData("Three buttons", 52.1f)]
    public void The_buttons_of_a_question_stay_in_its_row_whichever_device_is_taken_up_and_a_finger_hits_them(string question, float gap)
    {
        const float FINGER = 76;                                         // 1 cm on a tablet 25 cm wide; canvas units
        LastInputOrigin.Instance.SetLastInput(LastInputOrigin.eInputOrigin.Touch);
        var opener = mGame.FindAll<SelectableButton>().Find(button => button.TextMesh?.Text == question)!;
        opener.OnClick.Invoke(opener.Object);
        foreach (var device in (LastInputOrigin.eInputOrigin[])[LastInputOrigin.eInputOrigin.Touch, LastInputOrigin.eInputOrigin.Gamepad, LastInputOrigin.eInputOrigin.Touch])
        {
            LastInputOrigin.Instance.SetLastInput(device);
            mGame.Run(0.5f);
            var row = new List<UiRect>();
            foreach (var button in Box.Object.Descendant("buttons")!.Children)
                if (button.Active) row.Add(button.Find<UiRect>()!);
            Assert.All(row, button => Assert.True(button.Height >= FINGER));
            for (int i = 1; i < row.Count; i++) Assert.Equal(gap, row[i].AnchoredPosition.X - row[i - 1].AnchoredPosition.X - row[i].Width, 0.1f);
        }
    }

    [Fact]
    public void A_question_pauses_the_game_and_is_answered_once_however_fast_one_presses()
    {
        UseGamepad();
        AskTwo();
        mGame.Run(0.1f);
        Assert.Equal("Yes", ((SelectableButton)SelectableAbstract.Selected!).TextMesh!.Text);
        Assert.Equal((1u, 1, false), (Locks, Opened, OnScreenController.IsShowing));

        mGame.Press("pad.South");
        mGame.Step();
        mGame.Press("pad.South");
        mGame.Press("pad.East");                                         // back comes too late
        Assert.Equal("", mHeard);
        mGame.Run(0.12f);
        Assert.Equal(("y", 1), (mHeard, Opened));
        mGame.Run(0.15f);
        Assert.Equal(("y", 0, 0u, true), (mHeard, Opened, Locks, OnScreenController.IsShowing));
    }

    [Theory]
    [InlineData("", "y")]
    [InlineData("No", "n")]
    [InlineData("Yes", "y")]
    public void After_the_mouse_a_press_clicks_what_is_marked_or_else_the_preselected_button(string pointedAt, string heard)
    {
        mGame.Hands.Point(20, 20);
        mGame.Step();
        mGame.Hands.Point(30, 20);
        mGame.Step();
        AskTwo();
        mGame.Run(0.4f);
        var buttons = new List<SelectableButton>();
        Box.Object.FindAllBelow(buttons);
        if (buttons.Find(button => button.TextMesh!.Text == pointedAt) is { } target) SelectableUtils.InterpretMessage(target, SelectableUtils.SelectableMessages.Entered);
        mGame.Press("Enter");
        mGame.Run(0.3f);
        Assert.Equal(heard, mHeard);
        Assert.NotNull(SelectableAbstract.Selected);
    }

    [Theory]
    [InlineData(false, 1, "")]
    [InlineData(true, 1, "o")]
    [InlineData(false, 0, "")]                                           // a lesson has stopped the time
    public void Back_closes_a_box_and_says_ok_only_if_it_may(bool saysOk, float timeScale, string heard)
    {
        Clock.Scale = timeScale;
        Box.OpenView("Read this", "", "OK", Hear("o"), saysOk);
        mGame.Run(0.1f);
        mGame.Press("pad.DpadRight");                                    // there is nothing to the right
        mGame.Press("PAUSE");
        mGame.Run(0.3f);
        Assert.Equal((heard, 0, 0u), (mHeard, Opened, Locks));
    }

    [Fact]
    public void Several_errors_at_once_are_one_box_and_the_next_click_belongs_to_the_game()
    {
        ErrorMessageManager.ShowErrorMessage();
        ErrorMessageManager.ShowErrorMessage();
        mGame.Run(0.1f);
        ErrorMessageManager.ShowErrorMessage();
        mGame.Press("PAUSE");
        mGame.Run(0.4f);
        Assert.Equal((0, 0u, true, false), (Opened, Locks, OnScreenController.IsShowing, mGame.World.HasQuit));

        mGame.Click(180, 68);                                            // opens one of the boxes of the gallery
        Assert.Equal(1, Opened);
    }

    [Fact]
    public void A_question_that_an_answer_asks_waits_for_its_turn()
    {
        Box.OpenView("First", "", "Go on", () => AskTwo("Second"), true);
        mGame.Run(0.1f);
        mGame.Press("PAUSE");
        mGame.Run(0.3f);
        Assert.Equal((1, 1u), (Opened, Locks));
        mGame.Press("pad.DpadLeft");
        mGame.Press("pad.South");
        mGame.Run(0.5f);
        Assert.Equal(("n", 0, 0u), (mHeard, Opened, Locks));
    }

    [Fact]
    public void An_error_stands_above_a_question_and_a_change_of_scene_closes_both()
    {
        AskTwo();
        mGame.Run(0.1f);
        ErrorMessageManager.ShowErrorMessage();
        mGame.Run(0.1f);
        Assert.Equal(ErrorMessageView.Instance.Object, LayerManager.Instance.GetCurrentTopLayer());
        mGame.Press("PAUSE");
        mGame.Run(0.11f);                                                // the error is leaving now
        LayerManager.Instance.ClearAllLayers();
        Assert.Equal((0u, true), (Locks, OnScreenController.IsShowing));

        AskTwo();
        mGame.Run(0.1f);
        mGame.Press("pad.South");
        mGame.Run(0.3f);
        Assert.Equal(("y", 0, 0u), (mHeard, Opened, Locks));
    }
}
