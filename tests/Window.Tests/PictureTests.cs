namespace Corvane.Engine.Window.Tests;

public sealed class PictureTests(SharedWindow shared) : IClassFixture<SharedWindow>, IDisposable
{
    private readonly World mWorld = new();

    public void Dispose() => mWorld.Dispose();

    private Camera NewCamera(float depth = 0, Action<Camera>? set = null) => mWorld.NewObject("camera").Add<Camera>(c =>
    {
        (c.Depth, c.Clears, c.Background) = (depth, depth == 0, Color.Parse("#204060"));
        set?.Invoke(c);
    });

    /// <summary>A square of 100 around a place, counted from the middle.</summary>
    private SpriteRenderer NewSquare(float x, float y, string color, Action<SpriteRenderer>? set = null)
    {
        var o = mWorld.NewObject("square");
        (o.Position, o.LocalScale) = (new(x, y, 0), new(100, 100, 1));
        return o.Add<SpriteRenderer>(s =>
        {
            (s.Sprite, s.Color) = (Sprite.White, Color.Parse(color));
            set?.Invoke(s);
        });
    }

    private string[] Look(params (float X, float Y)[] places)
    {
        string file = Path.Combine(Path.GetTempPath(), $"corvane-{Environment.ProcessId}.png");
        mWorld.Step(0);
        shared.Window.Draw(mWorld);
        shared.Window.Screenshot(mWorld, file);
        var image = PngDecoder.Decode(File.ReadAllBytes(file))!;
        File.Delete(file);
        return [.. places.Select(p => (540 - (int)p.Y) * image.Width + 960 + (int)p.X).Select(i => $"#{Convert.ToHexStringLower(image.Pixels!, i * 4, 3)}")];
    }

    [ScreenFact]
    public void Colours_arrive_as_painted_faded_and_changed()
    {
        NewCamera();
        NewSquare(-300, 100, "#ff8000");
        NewSquare(-150, 100, "#ff800080");
        NewSquare(0, 100, "#ff8000", s => s.Material = new("flash", MaterialKind.FlatTint));
        NewSquare(150, 100, "#ffffff", s => (s.Material, s.Color) = (new("dim") { Brightness = -0.5f }, Color.White));
        Assert.Equal(["#204060", "#ff8000", "#906030", "#ffffff", "#808080"], Look((-400, 100), (-300, 100), (-150, 100), (0, 100), (150, 100)));
    }

    [ScreenFact]
    public void Effects_and_coarser_pictures_leave_everything_in_its_place()
    {
        var camera = NewCamera(0, c => c.Resolution = 0.5f);
        NewSquare(300, 200, "#808080");
        var label = NewCamera(1, c => c.Layers = 2);
        NewSquare(300, 200, "#ff0000", s => s.Object.LocalScale = new(10, 10, 1)).Object.Layer = 1;
        camera.Layers = 1;
        Assert.Equal(["#ff0000", "#808080", "#204060"], Look((300, 200), (320, 200), (300, 260)));
        var contrast = camera.Object.Add<ContrastBoost>(c => c.Contrast = 2);
        camera.Object.Add<Vignette>(v => (v.Intensity, v.Fringe) = (1, 0));
        Assert.Equal(["#ff0000", "#818181", "#000141", "#103254"], Look((300, 200), (320, 200), (0, 0), (-959, 539)));
        contrast.Enabled = false;
        label.Enabled = false;
        Assert.Equal(["#808080", "#204060"], Look((300, 200), (0, 0)));
    }

    [ScreenFact]
    public void Highlights_are_seen_through_what_stands_in_front_but_not_through_themselves()
    {
        NewCamera();
        Material lit = new("lit", MaterialKind.HighlightBehind) { Shine = 0.5f, LineWidth = 10 };
        NewSquare(0, 0, "#ff0000", s => s.Material = lit);
        NewSquare(50, 0, "#000000", s => s.SortingOrder = 1);
        Assert.Equal(["#ffffff", "#ff0000", "#808080", "#ffffff", "#000000"], Look((-55, 0), (-20, 0), (30, 0), (55, 0), (80, 0)));
    }

    /// <summary>Drawn in software, the land comes from a picture that is kept while the camera glides.</summary>
    [ScreenFact]
    public void Land_looks_the_same_wherever_the_camera_has_come_from()
    {
        const int WIDTH = 640, HEIGHT = 360, STILL = 10;         // frames until the picture is as sharp as it gets
        _ = shared.Window;
        using var world = new World(ContentLibrary.Load(ContentLibrary.FindFolder()));
        var meadow = new Meadow(world);
        meadow.Build();
        using var painter = new Painter();
        using var sheet = new Sheet(WIDTH, HEIGHT);
        foreach (var (east, north, halfHeight) in ((float, float, float)[])[(0, 0, 300), (1.3f, 0.4f, 300), (150, 3, 300), (150, -100, 300), (-80, 90, 300), (-80, 90, 200), (-2000, 0, 200), (20, 20, 200)])
        {
            (meadow.Camera.Object.Position, meadow.Camera.HalfHeight) = (new(east, 1000, north - 1000), halfHeight);
            world.Step(0);
            var tiles = Paint(isOneOfMany: false);
            Assert.InRange(Difference(tiles, Paint(isOneOfMany: true)), 0, 1);                  // on its way, it is a little softer
            for (int i = 0; i < STILL; i++) Paint(isOneOfMany: true);
            Assert.InRange(Difference(tiles, Paint(isOneOfMany: true)), 0, 0.1);
        }

        byte[] Paint(bool isOneOfMany)
        {
            painter.Draw(world, sheet.Surface with { TopRowFirst = true }, isOneOfMany);
            return PngDecoder.Decode(sheet.CutOut(WIDTH, HEIGHT))!.Pixels!;
        }

        static double Difference(byte[] one, byte[] other) => one.Zip(other).Average(pair => Math.Abs(pair.First - pair.Second));
    }

    /// <summary>Each is two points wide: orange and half a blue, or two greys.</summary>
    [Theory]
    [InlineData("few colours", "iVBORw0KGgoAAAANSUhEUgAAAAIAAAABCAMAAADD/I+4AAAABlBMVEX/gAAAAP/dR00cAAAAAnRSTlP/gAgPs2oAAAALSURBVHicY2BgBAAABAACv3o/SgAAAABJRU5ErkJggg==", "ff8000ff00008080")]
    [InlineData("no alpha", "iVBORw0KGgoAAAANSUhEUgAAAAIAAAABCAIAAAB7QOjdAAAAD0lEQVR4nGP438DAwPAfAAmAAn8XgclLAAAAAElFTkSuQmCC", "ff8000ff0000ffff")]
    [InlineData("greys", "iVBORw0KGgoAAAANSUhEUgAAAAIAAAABCAAAAADRSSBWAAAAC0lEQVR4nGNo+A8AAgIBgG5WixMAAAAASUVORK5CYII=", "808080ffffffffff")]
    public void Every_kind_of_png_is_read(string kind, string file, string pixels) =>
        Assert.Equal((kind, pixels), (kind, Convert.ToHexStringLower(PngDecoder.Decode(Convert.FromBase64String(file))!.Pixels!)));
}
