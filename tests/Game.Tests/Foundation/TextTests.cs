using vorel.Utils.Text;
using vorel.Utils.Typing;

namespace Corvane.Game.Tests.Foundation;

public sealed class TextTests : IDisposable
{
    private readonly HeadlessGame mGame = new();
    private readonly SceneObject mSign;

    public TextTests()
    {
        GameTimeScheduler.Create();
        mSign = mGame.World.NewObject("sign");
    }

    public void Dispose() => mGame.Dispose();

    /// <summary>Every letter is one unit wide, at scale 1.</summary>
    private sealed class Paper : ITextMesh, ITypingMethod
    {
        public string Text { get; set; } = "";
        public Vector3 Scale { get; set; } = Vector3.One;
        public int MaxChars { get; set; }
        public Bounds GetEstimatedMeshBoundsForString(string text) => Bounds.Around(default, new Vector3(text.GetLines().Max(line => line.Length), 1, 0) * Scale);
        public void Type(char charToType) => Text += charToType;
        public void TypeAllString(string stringToType) => Text = stringToType;
    }

    [Theory]
    [InlineData("Hello world", 2, 6, "Hello\nworld", 1)]
    [InlineData("Hello world", 1, 6, "Hello world", 0.5f)]
    [InlineData("a\nbb cc dd", 3, 5, "a\nbb cc\ndd", 1)]
    [InlineData("one\ntwo\nthree", 2, 9, "one\ntwo\nthree", 0.05f)]        // can never fit, and must not shrink away
    [InlineData("Hello world", int.MaxValue, 1, "Hello world", 1)]
    public void Texts_fit_by_breaking_at_blanks_then_by_shrinking(string text, int lines, float width, string fitted, float scale)
    {
        var paper = new Paper { Text = text };
        Assert.Equal(fitted, TextMeshFormatter.FormatTextMesh(paper, lines, width, setText: true));
        Assert.Equal((fitted, fitted.Length), (paper.Text, paper.MaxChars));
        Assert.Equal(scale, paper.Scale.X, 3);
    }

    [Theory]
    [InlineData("{red}ab{blue}c", new[] { "{red}a", "b", "{blue}c" })]
    [InlineData("{red}{big}a{/}", new[] { "{red}{big}a{/}" })]
    [InlineData("{red}", new string[0])]
    public void Tags_come_with_the_character_that_they_colour(string text, string[] pieces)
    {
        var paper = new Paper();
        var typing = mSign.Add<TypingBehaviour>();
        (typing.TypingMethod, typing.TextInterpreter) = (paper, new ColoredTextInterpreter());
        var seen = new List<string>();
        typing.EventTypingDidEnd += () => seen.Add("end");
        typing.Begin(text, 0.1f);
        typing.Begin("ignored", 0.1f);
        Clock.Scale = 0;
        for (int i = 0; i <= pieces.Length; i++)
        {
            string before = paper.Text;
            mGame.World.Step(0.1f);
            if (paper.Text.Length > before.Length) seen.Add(paper.Text[before.Length..]);
        }
        Assert.Equal([.. pieces, "end"], seen);
    }

    [Fact]
    public void Typing_can_be_held_and_skipped()
    {
        var paper = new Paper();
        var typing = mSign.Add<TypingBehaviour>(t => t.TypingMethod = paper);
        int ends = 0;
        typing.EventTypingDidEnd += () => ends++;
        typing.Begin("abcdef", 0.1f);
        mGame.World.Step(0.1f);
        typing.Pause();
        ((PausableBehaviour)typing).Pause(true);
        ((PausableBehaviour)typing).Pause(false);
        mGame.World.Step(0.1f);
        Assert.Equal("a", paper.Text);
        typing.SkipTyping();
        typing.Unpause();
        mGame.World.Step(0.1f);
        Assert.Equal(("abcdef", 1), (paper.Text, ends));
    }

    [Fact]
    public void Numbers_run_to_their_goal()
    {
        var paper = new Paper();
        var marquee = mSign.Add<MarqueeBehaviour>(m => (m.TargetTextMesh, m.CustomFormat, m.AdditionalData) = (paper, "{0} / {1}", "20"));
        int ends = 0;
        marquee.OnEnded += _ => ends++;
        marquee.StartRunning(0, 10, 1);
        Assert.Equal("0 / 20", paper.Text);
        mGame.Run(0.5f);
        Assert.Equal("5 / 20", paper.Text);
        mGame.Run(0.6f);
        Assert.Equal(("10 / 20", 1), (paper.Text, ends));
    }

    [Theory]
    [InlineData("US$ 4.99", "US$ ", 4.99)]
    [InlineData("€1,200.50", "€", 1200.50)]
    [InlineData("12€", "", null)]
    [InlineData("free", null, null)]
    public void Prices_are_read_as_shops_write_them(string text, string? symbol, double? price) =>
        Assert.Equal((symbol, (decimal?)price), (text.GetCurrencySymbol(), text.GetPrice()));

    [Fact]
    public void Only_web_pages_are_opened()
    {
        var opened = new List<string>();
        mGame.World.Browser = address => opened.Add(address.ToString());
        ApplicationExtensions.OpenURL("file:///etc/passwd");
        ApplicationExtensions.OpenURL("no address");
        TwitterExtensions.OpenProfilePage("a b");
        Assert.Equal(["https://twitter.com/a%20b"], opened.Select(address => address.Replace(" ", "%20")));
    }
}
