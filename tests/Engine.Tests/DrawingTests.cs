namespace Corvane.Engine.Tests;

public sealed class DrawingTests : IDisposable
{
    private readonly World mWorld = new();
    private readonly DrawList mList = new();
    private readonly Dictionary<Texture, string> mNames = [];

    public void Dispose()
    {
        mWorld.Dispose();
        Log.TakeErrors();
    }

    private Camera NewCamera(Vector3 place, float pitch = 45)
    {
        var o = mWorld.NewObject("camera");
        o.Position = place;
        return o.Add<Camera>(c => (c.Pitch, c.HalfHeight) = (pitch, 400));
    }

    private SpriteRenderer NewSprite(string name, Vector3 place, SceneObject? parent = null, Action<SpriteRenderer>? set = null)
    {
        Texture texture = new(1, 1);
        mNames[texture] = name;
        var o = mWorld.NewObject(name, parent);
        o.LocalPosition = place;
        return o.Add<SpriteRenderer>(s =>
        {
            s.Sprite = new(name, texture, new(0, 0, 1, 1), new(60, 100), new(-30, 0));
            set?.Invoke(s);
        });
    }

    private string Drawn(Camera camera)
    {
        mWorld.Step(0);
        mWorld.Cameras.Draw(camera, mList);
        var names = new List<string>();
        foreach (int at in mList.Sort()) names.Add(mNames[mList.Quads[at].Texture]);
        return string.Join(' ', names);
    }

    [Theory]
    [InlineData(45, 0, 1000, -1000)]
    [InlineData(45, 5000, 1000, 700)]
    [InlineData(90, 30, 1000, 40)]
    public void A_point_of_the_screen_and_the_ground_under_it_belong_together(float pitch, float x, float y, float z)
    {
        var camera = NewCamera(new(x, y, z), pitch);
        var ground = Ground(960, 540);
        Assert.Equal(x, ground.X, 2);
        Assert.Equal(pitch == 45 ? z + y : z, ground.Z, 2);
        var back = camera.ToScreen(Ground(1700, 200));
        Assert.Equal((1700, 200), (MathF.Round(back.X), MathF.Round(back.Y)));

        Vector3 Ground(float screenX, float screenY)
        {
            var (from, way) = camera.RayThrough(new(screenX, screenY));
            return from + way * (-from.Y / way.Y);
        }
    }

    [Fact]
    public void Screens_far_away_are_drawn_exactly()
    {
        var far = mWorld.NewObject("far");
        far.LocalPosition = new(0, 3_280_000, 20_000);
        var camera = NewCamera(default, 0);
        camera.Object.SetParent(far, keepPlace: false);
        NewSprite("button", new(0, 0.1f, 5), far);
        Assert.Equal("button", Drawn(camera));
        Assert.Equal(0.1f, mList.Quads[0].A.Y, 4);
    }

    [Fact]
    public void Figures_are_sorted_as_a_whole_by_where_they_stand()
    {
        var camera = NewCamera(new(0, 1000, -1000));
        // The near one's arm reaches north of the far one; the bird flies in front of both, however high.
        foreach (var (name, z) in new[] { ("near", 0f), ("far", 20f) })
        {
            var figure = mWorld.NewObject(name);
            figure.LocalPosition = new(0, 0, z);
            figure.Add<SortingGroup>();
            NewSprite(name + "-head", new(0, 50, 0), figure, s => s.PartOrder = 2);
            NewSprite(name + "-arm", new(0, 30, 30), figure, s => s.PartOrder = 1);
            NewSprite(name + "-shadow", default, figure, s => s.SortingOrder = -700);
        }
        NewSprite("bird", new(0, 200, -10));
        Assert.Equal("far-shadow near-shadow far-arm far-head near-arm near-head bird", Drawn(camera));

        mWorld.FindObject("far-head")!.SetParent(mWorld.FindObject("near"));       // caught: now a part of the near one
        Assert.Equal("far-shadow near-shadow far-arm near-arm near-head far-head bird", Drawn(camera));
    }

    [Fact]
    public void What_has_no_opacity_is_left_out()
    {
        var camera = NewCamera(new(0, 1000, -1000));
        NewSprite("ghost", default, set: s => s.Color = Color.White.WithAlpha(0));
        NewSprite("foe", default);
        Assert.Equal("foe", Drawn(camera));
    }

    [Fact]
    public void Being_seen_ends_with_leaving_the_view_switching_off_and_destruction()
    {
        var camera = NewCamera(new(0, 1000, -1000));
        var heard = new List<string>();
        var sprite = NewSprite("foe", new(2000, 0, 0));
        sprite.SeenChanged += seen => heard.Add($"{Clock.Frame}{(seen ? "+" : "-")}");
        void Frame(Action change)
        {
            change();
            mWorld.Step(0);
        }
        Frame(() => { });
        Frame(() => sprite.Object.LocalPosition = default);
        Frame(() => sprite.Object.LocalPosition = new(0, 0, 700));                 // its feet are above the view, which reaches 566 units north
        Frame(() => sprite.Object.LocalPosition = new(0, 0, 560));
        Frame(() => sprite.Object.Layer = 5);
        Frame(() => camera.Layers = ~(1 << 5));
        Frame(() => camera.Layers = -1);
        Frame(() => sprite.Object.Active = false);                                 // at once
        Frame(() => sprite.Object.Active = true);
        Frame(() => sprite.Object.Destroy());
        Assert.Equal(["2+", "3-", "4+", "6-", "7+", "7-", "9+", "10-"], heard);
    }

    /// <summary>What the GPU makes of a colour.</summary>
    private static string Through(Material material, MaterialValues own, string color)
    {
        var c = Color.Parse(color);
        var look = material.LookWith(own);
        byte Row(ulong row)
        {
            float Share(int at) => (short)(row >> at * 16) / 16384f;
            return (byte)Math.Clamp(255 * (Share(0) * c.R + Share(1) * c.G + Share(2) * c.B + Share(3)) + 0.5f, 0, 255);
        }
        return $"#{Row(look.Red):x2}{Row(look.Green):x2}{Row(look.Blue):x2}";
    }

    [Fact]
    public void Materials_change_colours_as_they_say()
    {
        Material plain = new(), flash = new("flash", MaterialKind.FlatTint), poison = new("poison", MaterialKind.ChannelTint);
        Assert.Equal("#8a4fd0", Through(plain, default, "#8a4fd0"));
        Assert.Equal("#ffffff", Through(flash, default, "#8a4fd0"));
        Assert.Equal("#808080", Through(poison, default, "#808080"));
        poison.KeptChannel = ColorChannel.Green;
        Assert.Equal("#5a805a", Through(poison, default, "#808080"));
        var red = new MaterialValues { Green = new Color(1, 0, 0) };
        Assert.Equal("#606060", Through(plain, red, "#606060"));                    // greys stay
        Assert.Equal("#ff0000", Through(plain, red, "#00ff00"));
        Assert.Equal("#260000", Through(plain, new() { Contrast = 1.5f, Brightness = -0.5f }, "#660000"));
    }

    [Fact]
    public void A_highlight_draws_its_line_behind_the_whole_figure_and_shines_last()
    {
        var camera = NewCamera(new(0, 1000, -1000));
        var figure = mWorld.NewObject("figure");
        figure.Add<SortingGroup>();
        Material lit = new("lit", MaterialKind.HighlightBehind);
        NewSprite("body", default, figure, s => s.Material = lit);
        NewSprite("head", default, figure, s => s.Material = lit);
        NewSprite("tree", new(0, 0, -5));
        string lines = string.Join(' ', Enumerable.Repeat("body", 8).Concat(Enumerable.Repeat("head", 8)));
        Assert.Equal($"{lines} body head tree body head {lines}", Drawn(camera));
    }

    [Fact]
    public void Scenery_turns_thin_before_a_foe()
    {
        var camera = NewCamera(new(0, 1000, -1000));
        var foe = NewSprite("foe", default, null, s => s.ThinsScenery = true);
        var trees = mWorld.NewObject("trees").Add<Scenery>();
        foreach (var place in new Vector3[] { new(0, 0, 5), new(0, 0, -5), new(400, 0, -5) }) trees.Add(foe.Sprite!, place);
        var bar = new Sprite("bar", foe.Sprite!.Texture, new(0, 0, 1, 1), new(10, 100), new(-5, 0));
        foreach (float east in new[] { 20, 200 }) trees.Add(bar, new(east, 0, -10));       // beside his middle, but before him
        Drawn(camera);
        Assert.Equal([1, 1, 0.45f, 1, 0.45f, 1], mList.Sort().ToArray().Select(i => mList.Quads[i].Color.A));
    }

    [Fact]
    public void A_tree_turns_thin_with_all_that_hangs_in_it_but_not_the_one_beside_it()
    {
        var camera = NewCamera(new(0, 1000, -1000));
        NewSprite("foe", default, null, s => s.ThinsScenery = true);
        foreach (string name in new[] { "tree", "other" })
        {
            var figure = mWorld.NewObject(name);
            figure.LocalPosition = new(name == "tree" ? 0 : 300, 0, -5);
            figure.Add<SortingGroup>();
            NewSprite(name + "-middle", default, figure);
            NewSprite(name + "-side", new(150, 0, 0), figure);
            Renderer.MakeScenery(figure);
        }
        var seen = Drawn(camera).Split(' ').Zip(mList.Sort().ToArray().Select(i => mList.Quads[i].Color.A)).ToDictionary();
        Assert.Equal((0.45f, 0.45f, 1, 1), (seen["tree-middle"], seen["tree-side"], seen["other-middle"], seen["other-side"]));
    }

    [Fact]
    public void A_giant_turns_thin_before_others_but_not_before_himself()
    {
        var camera = NewCamera(new(0, 1000, -1000));
        var foe = NewSprite("foe", new(500, 0, 5), null, s => s.ThinsScenery = true);
        var giant = mWorld.NewObject("giant");
        giant.Add<SortingGroup>();
        NewSprite("body", default, giant, s => s.ThinsScenery = true);
        NewSprite("shell", default, giant);
        Renderer.MakeScenery(giant);
        float Opacity()
        {
            Drawn(camera);
            return mList.Quads.ToArray().Min(q => q.Color.A);
        }
        Assert.Equal(1, Opacity());
        foe.Object.LocalPosition = new(0, 0, 5);
        Assert.Equal(0.45f, Opacity());
    }

    [Fact]
    public void Sliced_pictures_keep_their_borders_and_repeated_ones_are_cut_off()
    {
        var camera = NewCamera(default, 0);
        var sprite = NewSprite("panel", default, null, s => s.Size = new(300, 250));
        sprite.Sprite = new("panel", sprite.Sprite!.Texture, new(0, 0, 1, 1), new(100, 100), default) { Border = new(20, 30, 40, 10) };
        string Quads()
        {
            Drawn(camera);
            return string.Join(' ', mList.Quads.ToArray().Select(q => $"{q.C.X - q.A.X:0}x{q.C.Y - q.A.Y:0}:{q.UvC.X - q.UvA.X:0.#}"));
        }
        sprite.Mode = SpriteMode.Sliced;
        Assert.Equal("20x30:0.2 240x30:0.4 40x30:0.4 20x210:0.2 240x210:0.4 40x210:0.4 20x10:0.2 240x10:0.4 40x10:0.4", Quads());
        sprite.Mode = SpriteMode.Tiled;
        Assert.Equal("100x100:1 100x100:1 100x100:1 100x100:1 100x100:1 100x100:1 100x50:1 100x50:1 100x50:1", Quads());
    }

    [Fact]
    public void A_chain_repeats_its_links_and_runs_along()
    {
        var camera = NewCamera(default, 0);
        var line = mWorld.NewObject("chain").Add<LineRenderer>(l => (l.TextureScale, l.TextureOffset) = (2, -0.25f));
        line.SetPoints([new(0, 0, 0), new(50, 0, 0), new(100, 0, 0)]);
        mWorld.Step(0);
        mWorld.Cameras.Draw(camera, mList);
        Assert.Equal(["0-13", "13-50", "50-63", "63-100"], mList.Quads.ToArray().Select(q => $"{q.A.X:0}-{q.B.X:0}"));
        Assert.All(mList.Quads.ToArray(), q => Assert.Equal((4, 4), (MathF.Round(q.D.Y - q.A.Y), MathF.Round(q.C.Y - q.B.Y))));
    }

    [Fact]
    public void A_trail_follows_its_object_and_fades()
    {
        var o = mWorld.NewObject("bolt");
        var trail = o.Add<TrailRenderer>(t => (t.Lifetime, t.Spacing) = (0.5f, 5));
        for (int i = 1; i <= 10; i++)
        {
            o.LocalPosition = new(i * 10, 0, 0);
            mWorld.Step(0.1f);
        }
        Assert.InRange(trail.Bounds.Size.X, 50, 100);
        trail.Grows = false;
        for (int i = 0; i < 6; i++) mWorld.Step(0.1f);
        Assert.Equal(Vector3.Zero, trail.Bounds.Size);
    }

    [Fact]
    public void A_tile_map_knows_its_tiles_and_draws_only_those_in_view()
    {
        var o = mWorld.NewObject("ground");
        o.Position = new(-100 * TileMap.TILE, 0, -100 * TileMap.DEPTH);
        var map = o.Add<TileMap>();
        var cells = new byte[200 * 200];
        cells[100 * 200 + 100] = 1;
        cells[5] = 2;
        map.Configure(200, 200, ["grass", "path", ""], cells);
        Assert.Equal(((99, 100), (100, 100), (100, 100)), (map.TileAt(new(-1, 0, 5)), map.TileAt(new(1, 0, 1)), map.TileAt(new(63, 900, 62))));
        Assert.Equal((0, 1, TileMap.NONE, TileMap.NONE), (map.KindAt(99, 100), map.KindAt(100, 100), map.KindAt(5, 0), map.KindAt(100, 201)));
        var camera = NewCamera(new(0, 1000, -1000));
        mWorld.Step(0);
        mWorld.Cameras.Draw(camera, mList);
        // 1422 x 1131 units of ground, and the path with its four edges on top.
        Assert.InRange(mList.Count, 23 * 18 + 4, 25 * 21 + 4);
        Log.TakeErrors();                        // about the missing pictures
    }

    [Fact]
    public void What_moves_in_fixed_steps_glides_from_picture_to_picture()
    {
        var camera = NewCamera(default);
        var runner = NewSprite("runner", default).Object;
        var body = runner.Add<Body>(b => b.Velocity = new(300, 0, 0));
        float Shown()
        {
            mWorld.Step(1f / Clock.FRAMES_PER_SECOND);
            mWorld.Cameras.Draw(camera, mList);
            return mList.Quads[0].A.X;
        }
        Shown();
        float before = Shown();
        for (int i = 0; i < 12; i++)
        {
            float now = Shown();
            Assert.Equal(5, now - before, 0.01f);
            before = now;
        }
        body.MoveTo(new(500, 0, 0));                                 // a jump is no way
        Assert.InRange(Shown() - before, 380, 450);
    }
}
