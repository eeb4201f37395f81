namespace Corvane.Game.Tests.Screens;

/// <summary>Pages that come up by themselves, and a player who presses on.</summary>
public sealed class PressTests : IDisposable
{
    private readonly HeadlessGame mGame = GameHost.InScene("1_1");

    public PressTests() => mGame.Run(4);                                 // until the place has been announced

    public void Dispose() => mGame.Dispose();

    private T Asset<T>(string name) where T : Asset => mGame.World.Content.Asset<T>(name);

    private void Open(string page)
    {
        switch (page)
        {
            case "quest":
                NewQuestView.Instance.SetQuest(Asset<QuestData>("B1_LowWater"));
                LayerManager.Instance.AddLayerOnTop(NewQuestView.Instance.Object, inputShallNotPass: true);
                break;
            case "challenge": ChallengePortalView.Instance.Open(null, ["One", "Two"], "HEADER_CHALLENGE_PORTAL"); break;
            case "line": DialogManager.StartDialog([new("A line that takes its time until it is all there", null, formatText: false)], LocalizationSheets.Quest); break;
            default:
                InventoryManager.SetItemOnInventory(new(Asset<AbstractItem>(page), 1));
                ControllerHUD.Instance.ItemPopup.ShowNewItemWindow(Asset<AbstractItem>(page), 1);
                break;
        }
    }

    /// <summary>Mouse and finger go for the button of the page, if it has one.</summary>
    private void Press(string hand)
    {
        var place = new Vector2(960, 540);
        foreach (var button in mGame.FindAll<SelectableButton>())
            if (LayerManager.Instance.GetCurrentTopLayer()?.Find<Camera>() is { } camera && button.Object.GetParentCamera(includeInactive: true) == camera) place = camera.ToScreen(button.Object.Position);
        if (hand == "mouse") mGame.Click(place.X, 1080 - place.Y);
        else if (hand != "finger") mGame.Press(hand);
        else Tap(place.X, 1080 - place.Y);
    }

    private void Tap(float x, float y)
    {
        mGame.Hands.Touch(x, y);
        mGame.Step();
        mGame.Hands.LiftFinger();
        mGame.Step();
    }

    [Fact]
    public void Who_taps_on_where_the_sword_was_has_to_pause_before_an_item_is_put_away()
    {
        Open("Material_Rope");
        for (int i = 0; i < 10; i++)
        {
            mGame.Run(0.4f);
            Tap(1725, 890);
        }
        Assert.True(PhysicsPauseManager.Instance.IsPaused);
        mGame.Run(0.7f);
        Tap(1725, 890);
        mGame.Run(0.4f);
        Assert.False(PhysicsPauseManager.Instance.IsPaused);
    }

    /// <summary>The first press makes all of it be there, the second puts it away. Who hammers on from a fight doesn't.</summary>
    [Theory]
    [InlineData("Material_Rope"), InlineData("Item_Upgrade_Life"), InlineData("Item_Upgrade_Energy"), InlineData("quest"), InlineData("challenge"), InlineData("line")]
    public void Every_press_counts_on_a_page_that_is_still_coming(string page)
    {
        int layers = LayerManager.Instance.LayerCount;
        foreach (string hand in (string[])["F", "pad.South", "mouse", "finger"])
        {
            Open(page);
            mGame.Run(0.2f);
            Press(hand);
            mGame.Run(0.4f);
            Assert.True(LayerManager.Instance.LayerCount > layers, $"{hand} has closed it unseen");
            Press(hand);
            mGame.Run(0.4f);
            Assert.True(LayerManager.Instance.LayerCount == layers, $"{hand} was not heard");
            mGame.Run(1);

            Open(page);
            for (int i = 0; i < 5; i++)
            {
                mGame.Run(0.1f);
                Press(hand);
            }
            Assert.True(LayerManager.Instance.LayerCount > layers, $"{hand} has hammered it away");
            mGame.Run(0.5f);
            Press(hand);
            mGame.Run(1);
        }
    }

    /// <summary>Somebody has spoken up while the first item was put away, and makes room for the second.</summary>
    [Theory, InlineData("mouse"), InlineData("finger")]
    public void A_window_can_be_put_away_while_a_dialog_waits_for_it(string hand)
    {
        Open("Material_Rope");
        mGame.Run(1.5f);
        mGame.Press("F");
        mGame.RunUntil(() => LayerManager.Instance.LayerCount == 0, 1);
        Open("line");
        DialogManager.DialogView.Pause();
        mGame.Run(0.5f);
        Open("Material_Rope");
        mGame.Run(1.5f);
        Press(hand);
        mGame.Run(0.5f);
        Assert.Equal(DialogManager.DialogView.Object, LayerManager.Instance.GetCurrentTopLayer());
    }
}
