using Corvane.Content.Art;

namespace Corvane.Content.Tests;

/// <summary>Builds small drawings and looks at what the game gets of them.</summary>
public sealed class ArtTests : IDisposable
{
    private const string INK = "#2b1b3f";

    private readonly string mFolder = Directory.CreateTempSubdirectory("art").FullName;
    private readonly Mistakes mMistakes = new();
    private readonly List<string> mSaid = [];

    public ArtTests()
    {
        Write("palette.json", $$"""{ "ink": "{{INK}}", "shadow": "#173457", "red-d": "#aa0000", "red": "#ff0000", "blue-d": "#0000aa", "blue": "#0000ff", "blue-l": "#8888ff" }""");
        Write("ground.json", """{ "sand": { "base": "#f3dca0", "dark": "#dcbc7d", "light": "#fff0c4", "marks": "ripple" } }""");
        Write("interface/screens/hud.json", """{ "elements": [] }""");
    }

    public void Dispose() => Directory.Delete(mFolder, recursive: true);

    private string Source => Path.Combine(mFolder, "content");
    private string Output => Path.Combine(mFolder, "built");

    private void Write(string file, string text)
    {
        string path = Path.Combine(Source, file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    private void Draw(string name, string groups, string settings = "") =>
        Write($"figures/{name}.svg", $"""<svg xmlns="http://www.w3.org/2000/svg" ink-width="2" {settings}>{groups}</svg>""");

    private ContentLibrary Build()
    {
        ArtBuild.Run(Source, Output, Directory.CreateDirectory(Path.Combine(mFolder, "memory")).FullName, mMistakes, mSaid.Add);
        return ContentLibrary.Load(Output);
    }

    private string Mistakes()
    {
        ArtCheck.Run(Source, mMistakes);
        StringWriter text = new();
        mMistakes.Write(text);
        return text.ToString();
    }

    /// <summary>The colour that a sprite shows at a place seen from its pivot, y upwards; "" where it is clear or has ended.</summary>
    private static string ColourAt(Sprite sprite, float x, float y)
    {
        var texture = sprite.Texture;
        uint[] pixels = new uint[texture.Width * texture.Height];
        texture.ReadFile(pixels);
        var at = (new Vector2(x, y) - sprite.Corner) / sprite.Size;
        if (at.X is < 0 or >= 1 || at.Y is < 0 or >= 1) return "";
        int column = (int)((sprite.Uv.X + (sprite.Uv.Z - sprite.Uv.X) * at.X) * texture.Width), row = (int)((sprite.Uv.W + (sprite.Uv.Y - sprite.Uv.W) * at.Y) * texture.Height);
        uint pixel = pixels[row * texture.Width + column];
        return pixel >> 24 == 0 ? "" : $"#{pixel & 255:x2}{pixel >> 8 & 255:x2}{pixel >> 16 & 255:x2}";
    }

    [Fact]
    public void An_inked_shape_has_its_ink_outside_and_shade_and_light_inside()
    {
        Draw("box", """<g id="side"><s d="M0,-40 H40 V0 H0Z" f="$blue" sh="$blue-d" sy="10" li="$blue-l" lw="4"><path d="M-50,-22 H50 V-18 H-50Z" fill="$red"/></s></g>""");
        var side = Build().Sprite("box/side");
        (float X, float Y, string Colour)[] looks = [(-1, 20, INK), (41, 20, INK), (20, 41, INK), (20, 38, "#8888ff"), (20, 30, "#0000ff"), (20, 20, "#ff0000"), (20, 5, "#0000aa"), (-4, 20, "")];
        Assert.Equal(looks.Select(l => l.Colour), looks.Select(l => ColourAt(side, l.X, l.Y)));
    }

    [Fact]
    public void A_copy_wears_other_colours_and_brings_its_leaves_along()
    {
        Draw("tree", """<defs><path id="leaf" d="M0,0 h10 v10 h-10Z" fill="$red"/></defs><g id="crown"><use href="#leaf"/></g>""");
        Draw("other", """<g id="crown"><copy of="tree.crown" swap="red=blue"/></g>""");
        var content = Build();
        Assert.Equal(("#ff0000", "#0000ff"), (ColourAt(content.Sprite("tree/crown"), 5, -5), ColourAt(content.Sprite("other/crown"), 5, -5)));
    }

    [Fact]
    public void Parts_hang_on_their_joints_and_show_what_is_lent_to_them()
    {
        Draw("man", """
            <g id="hand" data-parent="body" data-pivot="15 -50"/>
            <g id="body" data-parent="root" data-pivot="5 -20"><path d="M0,-60 h10 v40 h-10Z" fill="$red"/></g>
            <g id="fist" data-part="hand"><path d="M10,-55 h10 v10 h-10Z" fill="$blue"/></g>
            <g id="palm" data-part="hand" display="none"><path d="M10,-55 h10 v10 h-10Z" fill="$red"/></g>
            """, "data-shadow=\"30\"");
        Write("figures/man.json", """{"clips": {"Wave": {"length": 20, "sampleRate": 40, "loop": true, "keys": {"0": {"hand": [10, 2], "ease": "in"}, "8": {"hand.sprite": "palm"}}, "events": {"5": "Say hello you"}}}}""");
        var content = Build();
        var man = content.FindFigure("man")!;
        var (hand, body) = (man.Parts[0], man.Parts[1]);

        Assert.Equal((1, new Vector2(10, 30), new Vector2(5, 20)), (hand.Parent, hand.Joint, body.Joint));
        Assert.Same(content.FindSprite("man/fist"), hand.Sprite);
        Assert.Equal("#0000ff", ColourAt(hand.Sprite!, -4, 4));
        Assert.Equal(["fist", "palm"], hand.Sprites.Keys);
        Assert.Equal(30 * 0.36f, man.Shadow.Y, 3);
        var wave = man.Clips["Wave"];
        Assert.Equal(0.5f, wave.Seconds);
        Assert.Equal(new PoseKey(0, new(10, 2, 0, 1, 1), ClipEase.In), wave.Tracks[0].Poses[0]);
        Assert.Equal(new SpriteKey(8, "palm"), wave.Tracks[0].Sprites[0]);
        Assert.Equal(new ClipEvent(5, "Say", "hello you"), wave.Events[0]);
    }

    [Fact]
    public void A_cut_picture_covers_exactly_its_field_so_that_it_joins_to_itself()
    {
        Draw("rope", """<g id="line" transform="translate(90 90)" data-cut="0 0 25 8"><path d="M-9,2 H40 V6 H-9Z" fill="$red"/></g>""");
        var line = Build().Sprite("rope/line");
        Assert.Equal((new Vector2(25, 8), new Vector2(0, -8)), (line.Size, line.Corner));
        Assert.Equal(["#ff0000", "#ff0000", ""], [ColourAt(line, 0, -4), ColourAt(line, 24.9f, -4), ColourAt(line, 12, -0.5f)]);
    }

    [Fact]
    public void A_change_leaves_all_other_pictures_as_they_were()
    {
        Draw("a", """<g id="one"><path d="M0,0 h10 v10 h-10Z" fill="$red"/></g><g id="two"><path d="M0,0 h30 v10 h-30Z" fill="$blue"/></g>""");
        Build();
        string[] Pages() => [.. Directory.GetFiles(Path.Combine(Output, "pages")).Order()];
        string[] before = Pages();
        Build();
        Assert.Equal(before, Pages());

        Draw("a", """<g id="one"><path d="M0,0 h10 v90 h-10Z" fill="$blue-d"/></g><g id="two"><path d="M0,0 h30 v10 h-30Z" fill="$blue"/></g>""");
        var content = Build();
        Assert.Equal(("#0000aa", "#0000ff"), (ColourAt(content.Sprite("a/one"), 5, -80), ColourAt(content.Sprite("a/two"), 25, -5)));
        Assert.Equal(before.Length, Pages().Length);
    }

    [Theory]
    [InlineData("""<g id="a"><s d="M0,0 h9" f="$blu"/></g>""", "", "man.svg(1): error: there is no colour $blu")]
    [InlineData("""<g id="a"><copy of="woman.b"/></g>""", "", "man.svg(1): error: there is no group \"woman.b\"")]
    [InlineData("""<g id="a"><copy of="a"/></g>""", "", "copies itself")]
    [InlineData("""<g id="a"><use href="#b"/></g>""", "", "nothing here has the id \"b\"")]
    [InlineData("""<g id="a" data-parent="b"/>""", "", "\"a\" hangs on \"b\"")]
    [InlineData("""<g id="a" data-pivot="1 x"/>""", "", "man.svg(1): error: ")]
    [InlineData("""<g id="a">""", "", "man.svg(1): error: ")]
    [InlineData("""<g id="a"/>""", "\"keys\": {\n\"0\": {\"b\": [0]}}", "man.json(2): error: the drawing man has no part \"b\"")]
    [InlineData("""<g id="a"><path/></g>""", "\"keys\": {\"0\": {\"a.sprite\": \"b\"}}", "the part \"a\" of man has no picture \"b\"")]
    [InlineData("""<g id="a"/>""", "\"keys\": {}, \"events\": {\"11\": \"Hit\"}", "event at frame 11 never comes")]
    [InlineData("""<g id="a"/>""", "\"keys\": {\"0\": {\"a\": \"up\"}}", "man.json(1): error: ")]
    [InlineData("""<g id="a"/>""", "\"keys\": {,}", "man.json(1): error: ")]
    public void The_check_names_each_mistake_with_its_place(string groups, string clip, string mistake)
    {
        Draw("man", groups);
        Write("figures/man.json", "{\"clips\": {\"Wave\": {\"length\": 10" + (clip == "" ? "" : ", " + clip) + "}}}");
        Assert.Contains(mistake, Mistakes());
    }

    [Theory]
    [InlineData(1, 50, 2)]
    [InlineData(37, 1, 3)]
    [InlineData(64, 900, 1)]
    [InlineData(300, 40, 1000)]
    public void Packed_pixels_come_back_as_they_were(int width, int height, int colours)
    {
        Random chance = new(width);
        uint[] pixels = new uint[width * height], back = new uint[pixels.Length];
        for (int i = 0; i < pixels.Length; i++) pixels[i] = chance.Next(4) == 0 || i == 0 ? (uint)chance.Next(colours) : pixels[i - 1];
        PackedPixels.Unpack(PackedPixels.Pack(pixels, width), back, width);
        Assert.Equal(pixels, back);
    }

    [Fact]
    public void Pictures_on_a_page_keep_their_distance()
    {
        Random chance = new(5);
        (int Width, int Height)[] sizes = [.. Enumerable.Range(0, 400).Select(_ => (chance.Next(1, 90), chance.Next(1, 90)))];
        var (spots, heights) = AtlasPacker.Pack(512, 512, sizes);
        for (int i = 0; i < sizes.Length; i++)
        {
            Assert.True(spots[i].X + sizes[i].Width <= 512 && spots[i].Y + sizes[i].Height <= heights[spots[i].Page]);
            for (int j = 0; j < i; j++)
                Assert.True(spots[i].Page != spots[j].Page || spots[i].X + sizes[i].Width + 2 <= spots[j].X || spots[j].X + sizes[j].Width + 2 <= spots[i].X
                    || spots[i].Y + sizes[i].Height + 2 <= spots[j].Y || spots[j].Y + sizes[j].Height + 2 <= spots[i].Y, $"{i} and {j} touch");
        }
        Assert.True(sizes.Sum(s => s.Width * s.Height) > heights.Sum() * 512 * 0.8f, "too much of the pages is empty");
    }
}
