namespace Corvane.Engine.Tests;

public sealed class ScreenTests : IDisposable
{
    private readonly string mFolder = Directory.CreateTempSubdirectory("screens").FullName;

    public void Dispose() => Directory.Delete(mFolder, true);

    private void Write(string elements)
    {
        string screens = Directory.CreateDirectory(Path.Combine(mFolder, "interface", "screens")).FullName;
        File.WriteAllText(Path.Combine(screens, "styles.json"), """{ "text": { "title": { "size": 30, "colour": "#ff0000", "align": "right", "step": 60 } } }""");
        File.WriteAllText(Path.Combine(screens, "shop.json"), $$"""{ "elements": [ {{elements}} ] }""");
        Directory.CreateDirectory(Path.Combine(mFolder, "templates"));
        File.WriteAllText(Path.Combine(mFolder, "templates", "shop.json"), """{ "Shop": { "extends": "screen/shop", "/box/price": { "UiButton": { "clicked": { "calls": [{ "operation": "Open", "target": "slots" }] } } } } }""");
    }

    [Fact]
    public void A_screen_becomes_a_template_that_others_give_life()
    {
        Write("""
            { "name": "box", "x": 100, "y": 100, "width": 400, "height": 200, "anchor": "top-left" },
            { "name": "price", "in": "box", "x": 400, "y": 250, "width": 100, "height": 50, "anchor": "bottom-right", "text": "{E} Buy", "style": "title" },
            { "name": "price", "x": 0, "y": 0, "width": 1920, "height": 540, "anchor": "stretch" },
            { "name": "slots", "x": 10, "y": 20, "width": 50, "height": 60, "grid": [3, 2, 55, 70] }
            """);
        Assert.Empty(ContentLibrary.FindMistakes(mFolder));
        using var world = new World(ContentLibrary.Load(mFolder));
        var shop = world.Content.Template("Shop").Copy();
        var screen = shop.Find<UiRect>()!;
        Vector4 EdgesOf(string path) => shop.Child(path)!.Find<UiRect>()!.EdgesIn(screen);

        world.Step(0.01f);
        shop.Child("box/price")!.Find<UiButton>()!.Click();
        Assert.Contains("no component of \"slots\"", Assert.Single(Log.TakeErrors()));
        Assert.Equal(new(-860, 240, -460, 440), EdgesOf("box"));
        Assert.Equal(new(-560, 240, -460, 290), EdgesOf("box/price"));
        Assert.Equal(new(-960, 0, 960, 540), EdgesOf("price 2"));
        Assert.Equal(new(-840, 390, -790, 450), EdgesOf("slots/6"));         // the last of the second row
        var text = shop.Child("box/price")!.Find<UiText>()!;
        Assert.Equal(("<key=E> Buy", 30f, 2f, TextAlign.Right), (text.Text, text.Size, text.LineSpacing, text.Align));
        shop.Child("box")!.Find<UiRect>()!.Width += 100;
        Assert.Equal(-410, EdgesOf("box/price").Z);
    }

    [Theory]
    [InlineData("""{ "name": "a", "x": 1, "y": 1, "width": 1, "hight": 1 }""", "\"hight\"; did you mean \"height\"?", "height: a number expected")]
    [InlineData("""{ "name": "a", "x": 1, "y": 1, "width": 1, "height": 1, "text": "b", "style": "titel" }""", "\"titel\"; did you mean \"title\"?")]
    [InlineData("""{ "name": "a", "x": 1, "y": 1, "width": 1, "height": 1, "anchor": "top-lift", "picture": "none" }""", "\"top-lift\": combine", "no picture \"none\"")]
    [InlineData("""{ "name": "a", "x": 1, "y": 1, "width": 1, "height": 1, "in": "b" }""", "no element \"b\" stands before")]
    public void Mistakes_are_named_with_their_place(string element, params string[] mistakes)
    {
        Write(element);
        File.Delete(Path.Combine(mFolder, "templates", "shop.json"));
        var found = ContentLibrary.FindMistakes(mFolder);
        Assert.Equal(mistakes.Length, found.Length);
        foreach (string mistake in mistakes) Assert.Contains(found, m => m.File == "interface/screens/shop.json" && m.Text.Contains(mistake));
    }
}
