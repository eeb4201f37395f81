namespace Corvane.Engine.Tests;

public sealed class CanvasTests : IDisposable
{
    private readonly World mWorld = new();
    private readonly Camera mCamera;
    private readonly SceneObject mScreen;

    public CanvasTests()
    {
        mScreen = mWorld.NewObject("screen");
        mScreen.Position = new(0, 3_283_440, 1_020_000);                    // as far away as screens get
        mCamera = mScreen.Add<Camera>();
        mScreen.Add<Canvas>();
    }

    public void Dispose() => mWorld.Dispose();

    private SceneObject Box(SceneObject parent, float x, float y, float width, float height, float red = 1)
    {
        var box = mWorld.NewObject("box", parent);
        box.Add<UiRect>(r => (r.AnchoredPosition, r.Size) = (new(x, y), new(width, height)));
        box.Add<UiImage>(i => i.Color = new(red, 0, 0));
        return box;
    }

    /// <summary>What is drawn, back to front.</summary>
    private List<Quad> Draw()
    {
        mWorld.Step(1 / 60f);
        var list = new DrawList();
        mWorld.Cameras.Draw(mCamera, list);
        var quads = new List<Quad>();
        foreach (int i in list.Sort()) quads.Add(list.Quads[i]);
        return quads;
    }

    private static float Area(Quad q) => Cross(q.B - q.A, q.C - q.A) + Cross(q.C - q.A, q.D - q.A);
    private static float Cross(Vector2 a, Vector2 b) => (a.X * b.Y - a.Y * b.X) / 2;

    [Fact]
    public void Later_siblings_are_in_front_and_groups_fade_all_below_them()
    {
        var group = Box(mScreen, 0, 0, 300, 300, 0.1f);
        group.Add<CanvasGroup>(g => g.Alpha = 0.5f);
        var inner = Box(group, 0.1f, 0, 100, 100, 0.2f);
        inner.Add<CanvasGroup>(g => g.Alpha = 0.5f);
        var last = Box(mScreen, 0, 0, 50, 50, 0.3f);
        Assert.Equal([(0.1f, 0.5f), (0.2f, 0.25f), (0.3f, 1f)], Draw().Select(q => (q.Color.R, q.Color.A)));
        Assert.Equal(-49.9f, Draw()[1].A.X, 3);                              // exact, though floats step by quarter units out there
        last.SiblingIndex = 0;
        group.Find<CanvasGroup>()!.Alpha = 0;
        Assert.Equal([0.3f], Draw().Select(q => q.Color.R));
    }

    [Theory]
    [InlineData(0, 0, 0, 0, 10_000)]
    [InlineData(50, 50, 0, 0, 2_500)]
    [InlineData(200, 0, 0, 0, 0)]
    [InlineData(0, 0, 45, 0, 8_284)]                                        // the corners are cut off
    [InlineData(0, 0, 0, 50, 7_877)]                                        // a circle, but for its 32 corners
    public void Masks_cut_what_reaches_out(float x, float y, float turn, float radius, float area)
    {
        var window = Box(mScreen, -300, 100, 100, 100);
        window.Add<UiMask>(m => m.Radius = radius);
        var box = Box(window, x, y, 100, 100);
        box.EulerAngles = new(0, 0, turn);
        window.Find<UiImage>()!.Enabled = false;
        var quads = Draw();
        Assert.Equal(area, quads.Sum(Area), 0.5);
        foreach (var q in quads)
            foreach (var corner in (Vector2[])[q.A, q.B, q.C, q.D])
                Assert.InRange(Vector2.Distance(Vector2.Clamp(corner, new(-350, 50), new(-250, 150)), corner), 0, 0.01f);
    }

    [Theory]
    [InlineData(-960.1f, 333.3f, 1920.3f, 512.7f)]
    [InlineData(700.7f, -533.3f, 613.1f, 77.7f)]
    public void A_cut_rectangle_stays_one_to_the_last_bit(float x, float y, float width, float height)
    {
        Box(mScreen, 0, 0, 1920, 1080).Add<UiMask>();
        Box(mScreen.Children[^1], x, y, width, height);
        Assert.All(Draw(), quad => Assert.True(quad.IsUpright));
    }

    [Fact]
    public void Pictures_leave_out_their_holes_while_the_frames_are_seen()
    {
        SceneObject dim = Box(mScreen, 0, 0, 200, 200), left = Box(mScreen, -50, 0, 60, 60), right = Box(mScreen, 10, 20, 100, 40);
        dim.Find<UiImage>()!.Holes = [left.Find<UiImage>()!, right.Find<UiImage>()!];
        foreach (var frame in (SceneObject[])[left, right]) frame.Find<UiImage>()!.Color = new(0, 0, 1);
        Assert.Equal(40_000 - 3_600 - 4_000 + 20 * 30, Dim(), 0.5);          // they overlap
        right.Active = false;
        Assert.Equal(40_000 - 3_600, Dim(), 0.5);

        float Dim() => Draw().Where(q => q.Color.R == 1).Sum(Area);
    }

    [Theory]
    [InlineData(ImageFill.FromLeft, 0.3f)]
    [InlineData(ImageFill.FromTop, 0.9f)]
    [InlineData(ImageFill.Clockwise, 0.125f)]
    [InlineData(ImageFill.Clockwise, 0.5f)]
    [InlineData(ImageFill.Clockwise, 0.875f)]
    [InlineData(ImageFill.Clockwise, 0f)]
    public void Fills_show_their_share_with_the_right_piece_of_the_picture(ImageFill fill, float amount)
    {
        var image = Box(mScreen, 0, 0, 200, 200).Find<UiImage>()!;
        (image.Fill, image.FillAmount) = (fill, amount);
        var quads = Draw();
        Assert.Equal(amount * 40_000, quads.Sum(Area), 1.0);
        foreach (var q in quads)
            foreach (var (at, uv) in ((Vector2, Vector2)[])[(q.A, q.UvA), (q.B, q.UvB), (q.C, q.UvC), (q.D, q.UvD)])
                Assert.InRange(Vector2.Distance(uv, new(at.X / 200 + 0.5f, 0.5f - at.Y / 200)), 0, 1e-4f);
    }

    [Fact]
    public void Sprites_below_a_canvas_are_drawn_in_their_turn_and_by_nobody_else()
    {
        var behind = mWorld.NewObject("sprite", mScreen);
        behind.Add<SpriteRenderer>(s => (s.Sprite, s.Color) = (Sprite.White, new(0.1f, 0, 0)));
        Box(mScreen, 0, 0, 10, 10, 0.2f);
        Assert.Equal([0.1f, 0.2f], Draw().Select(q => q.Color.R));
        behind.SetParent(null);                                              // out of the canvas, into the world
        Assert.Equal([0.1f, 0.2f], Draw().Select(q => q.Color.R).Order());
        behind.SetParent(mScreen);
        Assert.Equal([0.2f, 0.1f], Draw().Select(q => q.Color.R));
    }

    [Theory]
    [InlineData(1280, 720, 1920, 1080)]
    [InlineData(1680, 1050, 1920, 1200)]
    [InlineData(1440, 1080, 1920, 1440)]
    [InlineData(2560, 1080, 2560, 1080)]
    [InlineData(3840, 1080, 2592, 1080)]                                     // the rest are bars
    [InlineData(1080, 1920, 1920, 1440)]
    public void The_screen_takes_the_shape_of_the_window_around_the_usual_picture(float windowWidth, float windowHeight, float width, float height)
    {
        var corner = Box(mScreen, 0, 0, 100, 100);
        corner.Find<UiRect>()!.AnchorMin = corner.Find<UiRect>()!.AnchorMax = Vector2.One;
        var game = mWorld.NewObject("game").Add<Camera>(c => (c.Pitch, c.HalfHeight, c.Depth) = (45, 400, -1));
        var hidden = mWorld.NewObject("hidden");
        hidden.Add<Canvas>();
        mWorld.Step(1 / 60f);
        hidden.Active = false;

        Screen.Fit(new(windowWidth, windowHeight));
        mWorld.Step(1 / 60f);
        hidden.Active = true;
        Vector2 size = new(width, height), usual = new(1920, 1080), middle = size / 2;
        Assert.Equal((size, size, size), (Screen.Size, mScreen.Find<UiRect>()!.Size, hidden.Find<UiRect>()!.Size));
        Assert.Equal(size, mWorld.Ui.PlaceOf(corner.Find<UiRect>()!));
        Assert.Equal(3_283_440, mScreen.Position.Y);
        var seen = game.ToScreen(new(-400 * 16 / 9f, 400 / game.View.Up, 0));                                           // a corner of the usual picture
        Assert.Equal(0, Vector2.Distance(new(middle.X - 960, middle.Y + 540), seen), 0.01f);
        Assert.Equal(new(0, 1080), Hands.PlaceOf(middle - usual / 2));
    }

    [Fact]
    public void A_canvas_of_a_pitched_camera_fills_its_picture()
    {
        var game = mWorld.NewObject("game");
        var camera = game.Add<Camera>(c => (c.Pitch, c.HalfHeight, c.Depth) = (45, 400, -1));
        game.Position = new(500, 300, 100);
        var hud = mWorld.NewObject("hud");
        hud.Add<Canvas>(c => c.Camera = camera);
        Box(hud, 0, 0, 1920, 1080);
        mWorld.Step(1 / 60f);
        var list = new DrawList();
        mWorld.Cameras.Draw(camera, list);
        var quad = Assert.Single(list.Quads.ToArray());
        Assert.Equal(-400, quad.A.Y, 2);
        Assert.Equal(400 * 16 / 9f, quad.C.X, 2);
        Assert.Empty(Draw());
    }
}
