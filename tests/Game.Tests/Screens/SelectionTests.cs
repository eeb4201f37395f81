using static SelectableUtils;

namespace Corvane.Game.Tests.Screens;

public sealed class SelectionTests : IDisposable
{
    private const float LEFT = 460, RIGHT = 1460, MIDDLE = 540;      // where the two buttons are

    private readonly HeadlessGame mGame = GameHost.InScene("gallery foundation");
    private readonly SceneObject mCanvas;
    private readonly SelectableButton mA, mB;
    private string mClicked = "";

    public SelectionTests()
    {
        var layer = DynamicInputReceivable.Create("page");
        mCanvas = mGame.World.NewObject("canvas", layer.UniqueLayer.Object);
        mCanvas.Add<Canvas>();
        (mA, mB) = (NewButton("A", LEFT), NewButton("B", RIGHT));
        LayerManager.Instance.AddLayerOnTop(layer.Object, true);
        mGame.Run(0.1f);
    }

    public void Dispose() => mGame.Dispose();

    private SelectableButton NewButton(string name, float x)
    {
        var button = mGame.World.NewObject(name, mCanvas);
        button.Add<UiRect>(rect => (rect.Size, rect.AnchoredPosition) = (new(200, 100), new(x - 960, 0)));
        var image = button.Add<UiImage>();
        var selectable = button.Add<SelectableButton>(b => b.Graphic = image);
        selectable.OnClick.Happened += () => mClicked += name;
        return selectable;
    }

    private void Point(float x)
    {
        mGame.Hands.Point(x, MIDDLE);
        mGame.Step();
    }

    [Fact]
    public void A_press_belongs_to_the_button_it_began_on()
    {
        Point(LEFT);
        Assert.Equal(mA, SelectableAbstract.Selected);
        mGame.Hands.Hold("mouse.Left");
        mGame.Step();
        Point(RIGHT);
        mGame.Hands.Release("mouse.Left");
        mGame.Step();
        Assert.Equal(("A", mA), (mClicked, SelectableAbstract.Selected));
    }

    [Fact]
    public void A_finger_that_slides_off_a_button_clicks_it_all_the_same()
    {
        foreach (float x in new[] { LEFT, RIGHT })
        {
            mGame.Hands.Touch(x, MIDDLE);
            mGame.Step();
        }
        mGame.Hands.LiftFinger();
        mGame.Step();
        Assert.Equal("A", mClicked);
    }

    [Fact]
    public void The_first_click_after_a_gamepad_brings_the_pointer_back_and_counts()
    {
        mGame.Press("pad.South");
        mGame.Run(0.1f);
        Assert.Equal((LastInputOrigin.eInputOrigin.Gamepad, false), (LastInputOrigin.Instance.LastInput, mGame.World.Input.ShowsPointer));
        Point(LEFT);
        Assert.Null(SelectableAbstract.Selected);
        mGame.Press("mouse.Left");
        mGame.Step();
        Assert.Equal(("A", true), (mClicked, mGame.World.Input.ShowsPointer));
    }

    [Fact]
    public void A_held_button_that_vanishes_doesnt_block_the_others()
    {
        InterpretMessage(mA, SelectableMessages.Pressed);
        InterpretMessage(mB, SelectableMessages.Entered);
        Assert.Equal(mA, SelectableAbstract.Selected);
        mA.Object.Active = false;
        InterpretMessage(mA, SelectableMessages.Lifted);
        InterpretMessage(mB, SelectableMessages.Pressed);
        mB.Object.Destroy();
        mGame.Step();
        mA.Object.Active = true;
        InterpretMessage(mA, SelectableMessages.Pressed);
        InterpretMessage(mA, SelectableMessages.Lifted);
        Assert.Equal("A", mClicked);
    }

    [Theory]
    [InlineData(10, -20)]                                // its top comes to 30 below the top of the list
    [InlineData(200, 0)]
    [InlineData(285, 15)]                                // its bottom comes to 30 above the bottom
    public void A_list_follows_who_selects_without_a_pointer(float below, float way)
    {
        var window = mGame.World.NewObject("list", mCanvas);
        window.Add<UiRect>(rect => rect.Size = new(300, 400));
        var content = mGame.World.NewObject("content", window);
        content.Add<UiRect>(rect => (rect.Size, rect.AnchoredPosition) = (new(300, 1000), new(0, 0)));
        var list = window.Add<ScrollView>(view => view.Content = content.Find<UiRect>());
        var item = mGame.World.NewObject("item", content);
        item.Add<UiRect>(rect => (rect.Size, rect.AnchoredPosition) = (new(300, 100), new(0, 150 - below)));
        var selectable = item.Add<SelectableContainer>(s => s.ScrollRect = list);
        mGame.Press("pad.South");
        mGame.Run(0.1f);

        float before = content.Position.Y;
        InterpretMessage(selectable, SelectableMessages.Entered);
        mGame.Run(0.4f);
        Assert.Equal(way, content.Position.Y - before, 1);
    }
}
