namespace Corvane.Engine.Tests;

public sealed class TextTests : IDisposable
{
    private static readonly Lettering sLettering = Lettering.Read(File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "lettering.json")));

    private readonly World mWorld = new(new ContentLibrary { Lettering = sLettering });

    public void Dispose() => mWorld.Dispose();

    private UiText Text(string text, float size = 24, Vector2? room = null, Action<UiText>? configure = null)
    {
        var o = mWorld.NewObject("text");
        if (room is { } given) o.Add<UiRect>(r => r.Size = given);
        return o.Add<UiText>(t =>
        {
            (t.Text, t.Size) = (text, size);
            configure?.Invoke(t);
        });
    }

    private List<Quad> Draw(UiText text)
    {
        var list = new DrawList();
        text.Draw(new(0, 0, 0, 540, 16 / 9f, 1, 0), list);
        return [.. list.Quads];
    }

    /// <summary>Widths as the artists' own tool measures them.</summary>
    [Theory]
    [InlineData("Something Pointed", 23, 24, 299.92f)]
    [InlineData("Você já é Şef? AVATAR, To.", 19, 18, 303.05f)]
    [InlineData("Åse Dvořák, Győző Łęcki, Nguyễn", 20, 18, 423.6f)]             // the last accent isn't drawn
    [InlineData("01343", 30, 24, 114.3f)]
    [InlineData("i ı . …", 100, 18, 266f)]
    [InlineData("<b></b>A<color=#ff0000>V</color>", 100, 18, 131f)]             // tags don't part a pair
    public void Letters_stand_as_far_apart_as_they_were_drawn_to(string text, float size, float weight, float width) =>
        Assert.Equal(width, Text(text, size, null, t => t.Weight = weight).TextSize.X, 2);

    [Theory]
    [InlineData("Make Swordfish? The materials won’t come back.", 720, 2)]
    [InlineData("Make Swordfish? The materials won’t come back.", 300, 3)]
    [InlineData("one\ntwo\n\nfour", 300, 4)]
    [InlineData("Unbreakablewordthatislongerthanitsline and more", 100, 3)]
    [InlineData("a\u00a0b\u00a0c\u00a0d\u00a0e\u00a0f\u00a0g\u00a0h", 100, 1)]
    public void Lines_wrap_at_spaces(string text, float width, int lines)
    {
        var wrapped = Text(text, 24, new(width, 500), t => (t.Wraps, t.LineSpacing) = (true, 2));
        Assert.Equal(lines, wrapped.LineCount);
        Assert.Equal(24 + (lines - 1) * 48, wrapped.TextSize.Y);
        wrapped.Rect!.Width = 5000;
        Assert.Equal(text.Count(c => c == '\n') + 1, wrapped.LineCount);
    }

    [Theory]
    [InlineData("", 2)]
    [InlineData("Once\n", 3)]
    public void Centred_lines_leave_no_word_alone(string before, int lines)
    {
        const string TEXT = "Foes nibble. Hearts are everywhere.";
        float length = Text(TEXT).TextSize.X;
        var wrapped = Text(before + TEXT, 24, new(length - 10, 500), t => (t.Wraps, t.Align) = (true, TextAlign.Middle));
        Assert.Equal(lines, wrapped.LineCount);
        Assert.InRange(wrapped.TextSize.X, length * 0.4f, length * 0.65f);
    }

    [Theory]
    [InlineData("ab <b>c</b>", 4, 3)]
    [InlineData("<sprite=0> 12", 4, 2)]                                          // a picture counts, though this one is missing
    [InlineData("a<b c>d", 7, 6)]                                                // no tag: shown as it is
    [InlineData("1 < 2", 5, 3)]
    [InlineData("<key=ENTER> ok", 4, 7)]                                         // the key's own letters come with it
    [InlineData("", 0, 0)]
    public void Tags_are_no_characters(string text, int characters, int letters)
    {
        var written = Text(text);
        Assert.Equal(characters, written.CharacterCount);
        Assert.Equal(letters, Draw(written).Count);
    }

    [Fact]
    public void Colours_nest_and_the_text_types_itself()
    {
        var text = Text("a<color=#ff0000>b<color=#0000ff80>c</color>d</color>e", configure: t => t.Color = Color.White.WithAlpha(0.5f));
        var colors = Draw(text).ConvertAll(q => q.Color);
        Assert.Equal([new(1, 1, 1, 0.5f), new(1, 0, 0, 0.5f), new(0, 0, 1, 128 / 255f / 2), new(1, 0, 0, 0.5f), new(1, 1, 1, 0.5f)], colors);
        text.VisibleCharacters = 2;
        Assert.Equal(2, Draw(text).Count);
        text.Ink = 4;
        Assert.Equal(4, Draw(text).Count);
    }

    [Fact]
    public void A_text_shrinks_until_it_fits_and_grows_back()
    {
        var text = Text("A long title for a narrow sign", 60, new(400, 80), t => t.Shrinks = true);
        Assert.InRange(text.TextSize.X, 390, 400);
        float alone = text.ShownSize;
        text.Wraps = true;
        Assert.True(text.ShownSize > alone);
        Assert.InRange(text.TextSize.Y, 0, 80);
        text.Text = "Short";
        Assert.Equal(60, text.ShownSize);
        Assert.True(text.PreferredSize(0) < 400);
    }

    [Fact]
    public void Running_numbers_keep_their_width()
    {
        var text = Text("", configure: t => t.SteadyDigits = true);
        text.Write(111, 5);
        Assert.Equal("00111", text.Text);
        float width = text.TextSize.X;
        text.Write(84_999);
        Assert.Equal(width, text.TextSize.X, 3);
        text.Write(-7);
        Assert.Equal("-7", text.Text);
    }

    [Fact]
    public void A_missing_letter_is_a_box_and_is_told_once()
    {
        var lines = new List<string>();
        var writer = Log.Writer;
        Log.Writer = line => lines.Add(line.Text);
        Assert.Equal(3, Draw(Text("漢字漢")).Count);
        Log.Writer = writer;
        Assert.Equal(2, lines.Count);
        Assert.Contains("U+6F22", lines[0]);
    }

    [Fact]
    public void Letters_are_drawn_sharp_in_the_size_in_which_they_are_seen()
    {
        var letters = new LetterTexture();
        var bar = sLettering.Find('I');                                          // a single upright line
        Assert.True(letters.TryFind(bar, new(bar.Index, 40 * 4, 8 * 4, 0, 0), out var printed));
        int side = letters.Texture.Width, left = (int)(printed.Uv.X * side), top = (int)(printed.Uv.Y * side), width = (int)printed.Size.X;
        var row = Enumerable.Range(left, width).Select(x => letters.Texture.Pixels![(((top + 25) * side) + x) * 4]).ToArray();
        Assert.Equal(8 * 255, row.Sum(b => b), 4 * 255 / 100.0);                 // eight pixels wide, whatever its place
        Assert.True(letters.TryFind(bar, new(bar.Index, 40 * 4, 8 * 4, 0, 0), out _));
        Assert.Equal(1, letters.Count);
    }

    [Fact]
    public void No_letter_is_ever_missing_when_their_texture_is_full()
    {
        const string TEXT = "Teo still thinks so: a heron ate a boat";
        var text = Text(TEXT);
        var camera = mWorld.NewObject("camera").Add<Camera>();
        var list = new DrawList();
        int begun = 0, known = 0;
        for (int size = 20; size < 120; size++)
        {
            text.Size = size;
            mWorld.Step(1 / 60f);
            mWorld.Cameras.Draw(camera, list);
            Assert.Equal(TEXT.Count(c => c != ' '), list.Count);
            if (mWorld.Ui.Letters.Count < known) begun++;
            known = mWorld.Ui.Letters.Count;
        }
        Assert.NotEqual(0, begun);
    }
}
