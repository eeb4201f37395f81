namespace Corvane.Game.Tests.Screens;

/// <summary>Buttons and lists of layers that fingers find with a ray.</summary>
public sealed class TouchTests : IDisposable, IDeviceSource
{
    private readonly HeadlessGame mGame = new();
    private readonly DynamicInputReceivable mPage;
    private readonly List<string> mHeard = [];
    private readonly Queue<Action<DeviceState>> mMoves = [];

    public TouchTests()
    {
        mGame.World.NewObject("game").Add<Camera>();
        GameHost.CreateLayers();
        mGame.World.Input.Source = this;
        mPage = DynamicInputReceivable.Create("page");
        LayerManager.Instance.AddLayerOnTop(mPage.Object, true);
        mGame.Run(0.1f);
    }

    public void Dispose() => mGame.Dispose();

    void IDeviceSource.Read(DeviceState devices)
    {
        if (mMoves.TryDequeue(out var move)) move(devices);
    }

    private SceneObject NewButton(string name, float x)
    {
        var button = mGame.World.NewObject(name);
        button.Add<BoxCollider>(box => box.Size = new(100, 100, 1));
        button.Add<ITouchable>(touchable =>
        {
            touchable.TouchBegan += _ => mHeard.Add(name + " gives way");
            touchable.TouchEnded += _ => mHeard.Add(name + " comes back");
        });
        button.Position = mPage.Object.Position + new Vector3(x, 0, 0);
        mPage.AddClickableObject(button, _ => { }, _ => mHeard.Add(name + "!"));
        return button;
    }

    /// <summary>"100" puts finger 1 there, seen from the middle; "up" lifts it, "gone" is the system taking it away.</summary>
    private string Do(string steps)
    {
        mHeard.Clear();
        foreach (string step in steps.Split(' '))
        {
            mMoves.Enqueue(step switch
            {
                "up" => d => d.LiftFinger(1),
                "gone" => d => d.CancelFinger(1),
                _ => d => d.PutFinger(1, new(960 + float.Parse(step), 540)),
            });
            mGame.Step();
        }
        return string.Join(", ", mHeard);
    }

    [Theory]
    [InlineData("0 10 up", "A gives way, A comes back, A!")]
    [InlineData("0 200 up", "A gives way, A comes back")]                                            // let go on B, which never got the press
    [InlineData("0 100 0 up", "A gives way, A comes back, A gives way, A comes back, A!")]           // back in time
    [InlineData("0 gone 200 up", "A gives way, A comes back, B gives way, B comes back, B!")]        // the next touch counts
    public void A_button_acts_when_the_finger_is_lifted_where_it_began(string steps, string heard)
    {
        NewButton("A", 0);
        NewButton("B", 200);
        Assert.Equal(heard, Do(steps));
    }

    [Fact]
    public void A_button_without_an_action_only_gives_way()
    {
        mPage.RemoveClickableObject(NewButton("A", 0));
        Assert.Equal("A gives way, A comes back", Do("0 up"));
    }

    [Theory]
    [InlineData(0.5f, 0.275f)]                           // beyond its end the content follows less and less
    [InlineData(1, 0.32f)]
    [InlineData(-40, -40)]
    public void A_list_gives_a_little_at_its_end(float finger, float content)
    {
        var list = NewList();
        list.OnTouchBegan(new(960, 540, 0), default, isAnyButtonPressed: false);
        list.OnTouchMoved(new(960 + finger, 540, 0));
        Assert.Equal(content, list.Object.LocalPosition.X, 3);
        list.OnTouchEnded(default);
        mGame.Run(2);
        Assert.InRange(list.Object.LocalPosition.X, -100, 0.01f);
    }

    [Fact]
    public void A_press_becomes_a_scroll_once_the_finger_has_clearly_moved()
    {
        var list = NewList();
        NewButton("A", 0).SetParent(list.Object);
        Assert.Equal("A gives way, A comes back", Do("0 -10 -40 -40 up"));
        Assert.InRange(list.Object.LocalPosition.X, -60, -40);       // it runs on
    }

    /// <summary>200 wide, behind a window of 100: it can go 100 to the left.</summary>
    private ScrollingArea NewList()
    {
        SceneObject corner = NewCorner(-100), other = NewCorner(0), content = mGame.World.NewObject("list", mPage.UniqueLayer.Object);
        var wide = mGame.World.NewObject("wide", content);
        wide.Add<SpriteRenderer>(picture => picture.Sprite = Sprite.White);
        wide.LocalScale = new(200, 100, 1);
        var area = content.Add<ScrollingArea>(a => (a.ScrollAreaBottomLeft, a.ScrollAreaTopRight, a.VerticalScrollEnabled) = (corner, other, false));
        area.Initialize();
        return area;
    }

    private SceneObject NewCorner(float x)
    {
        var corner = mGame.World.NewObject("corner", mPage.UniqueLayer.Object);
        corner.LocalPosition = new(x, x / 2, 0);
        return corner;
    }
}
