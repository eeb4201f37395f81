namespace Corvane.Engine.Tests;

public sealed class ContentTests : IDisposable
{
    private readonly string mFolder = Directory.CreateTempSubdirectory("content").FullName;

    public void Dispose()
    {
        Directory.Delete(mFolder, true);
        Log.TakeErrors();
    }

    private ContentLibrary Load(string templates, string data = "{}")
    {
        Write("templates/all.json", templates);
        Write("data/all.json", data);
        return ContentLibrary.Load(mFolder, typeof(ContentTests).Assembly);
    }

    private void Write(string file, string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(mFolder, file))!);
        File.WriteAllText(Path.Combine(mFolder, file), text);
    }

    private enum Wood { Oak, Reed }

    private static class Left { public sealed class Latch : Behaviour; }
    private static class Right { public sealed class Latch : Behaviour; }

    private interface IOpens;

    [ContentData]
    private struct Amount
    {
        [Content] public Good Item;
        [Content] public int Count;
    }

    [ContentData]
    private abstract class Effect;

    private sealed class Burn : Effect
    {
        [Content] public float Seconds = 2;
        [Content] public Door? Door;
    }

    private sealed class Door : Behaviour, IOpens
    {
        [Content("degrees")] private float _angle = 90;
        [Content] public Wood Wood { get; private set; }
        [Content] public Color Paint { get; private set; }
        [Content] public Curve? Swing { get; private set; }
        [Content] public List<IOpens> Others { get; private set; } = [];
        [Content] public Effect[] Effects { get; private set; } = [];
        [Content(Kind = typeof(Good))] public Type? Needs { get; private set; }
        [Content] public Template? Splinter { get; private set; }
        public float Angle => _angle;

        protected internal override void OnAuthored(Action<string> complain)
        {
            if (_angle > 180) complain("opens too far");
            if (_angle < 0) throw new InvalidOperationException("it turns round and round");
        }
    }

    private class Good : Asset
    {
        [Content] public int Price { get; private set; }
        [Content] public Good? Better { get; private set; }
        [Content(Kind = typeof(Effect))] public ClassReference? Spell { get; private set; }
        [Content] public List<Amount> Parts { get; private set; } = [];
        [Content] public Dictionary<Wood, float> Chances { get; private set; } = [];
        [Content] public Good[] Inside { get; private set; } = [];
    }

    private sealed class Sword : Good
    {
        [Content] public string Motto { get; private set; }
    }

    [Fact]
    public void A_template_is_built_from_others_and_its_copies_refer_to_themselves()
    {
        var library = Load("""
            {
              // A path, as the game's code asks for it.
              "Prefabs/Doors/Gate": {
                "layer": 8,
                "Door": { "others": ["left", "right"], "splinter": "Prefabs/Doors/Gate" },
                "/left":  { "template": "door", "at": [-1, 0, 0], "Door": { "angle": 45 } },
                "/right": { "template": "door", "at": [1, 0, 0], "/hinge": { "scale": 2 }, "/sign": { "new": true, "active": false } },
              },
              "door": {
                "extends": "plank",
                "Door": { "effects": [{ "is": "Burn", "door": "." }, { "is": "Burn", "seconds": "infinite" }], "swing": [[0, 0], [2, 1]] },
              },
              "plank": { "Door": { "wood": "Reed", "paint": "#ff0000", "needs": "Sword" }, "/hinge": {} },
            }
            """);
        var gate = Template.CopyTree(Template.CopyTree(library.Template("Prefabs/Doors/Gate").Root));
        Assert.Empty(Log.Errors);
        Assert.Equal(("Gate", 8), (gate.Name, gate.Layer));
        var (own, left, right) = (gate.Find<Door>()!, gate.Child("left")!.Find<Door>()!, gate.Child("right")!.Find<Door>()!);
        Assert.Equal([left, right], own.Others);
        Assert.Equal((90, 45), (own.Angle, left.Angle));
        Assert.Equal((Wood.Reed, new Color(1, 0, 0), typeof(Sword)), (left.Wood, left.Paint, left.Needs));
        Assert.Equal(0.5f, left.Swing!.Evaluate(1));
        Assert.Same(left, ((Burn)left.Effects[0]).Door);
        Assert.Equal(float.PositiveInfinity, ((Burn)right.Effects[1]).Seconds);
        Assert.NotSame(left.Effects[1], right.Effects[1]);
        Assert.Same(library.Template("Prefabs/Doors/Gate"), own.Splinter);
        Assert.Equal(new Vector3(2), gate.Child("right/hinge")!.LocalScale);
        Assert.False(gate.Child("right/sign")!.Active);
    }

    [Fact]
    public void Another_drawing_keeps_what_a_template_says_of_its_parts()
    {
        static Figure Crab(string name) => new(name, [new("claw", -1, default, null, new Dictionary<string, Sprite>())], new() { ["Idle"] = new("Idle", 10, true, [], []) });
        new ArtFile([], [Crab("crab"), Crab("crab-red")]).Write(mFolder);
        var library = Load("""
            {
              "crab": { "figure": "crab", "/figure/rig/claw": { "layer": 3 }, "/hat": { "new": true } },
              "red crab": { "extends": "crab", "figure": "crab-red" },
            }
            """);
        var red = library.Template("red crab").Root;
        Assert.Empty(Log.Errors);
        Assert.Equal("crab-red", red.Find<FigureTree>()!.Figure.Name);
        Assert.Equal((2, 3), (red.ChildCount, red.Child("figure/rig/claw")!.Layer));
        Assert.NotNull(red.Find<Animator>());            // nobody else moves it
    }

    [Fact]
    public void Assets_name_each_other_in_circles_and_keep_their_order()
    {
        var library = Load("{}", """
            {
              "is": "Good",
              "reed": { "price": 1, "better": "oar", "chances": { "Oak": 0.5 } },
              "tool": { "unfinished": true, "price": 7, "parts": { "reed": 2 } },
              "oar": { "is": "Sword", "extends": "tool", "better": "reed", "motto": "row", "inside": ["reed", { "price": 3 }] },
            }
            """);
        var oar = library.Asset<Sword>("oar");
        Assert.Same(oar, oar.Better!.Better);
        Assert.Equal((7, 2, 3), (oar.Price, oar.Parts[0].Count, oar.Inside[1].Price));
        Assert.Equal(0.5f, library.Asset<Good>("reed").Chances[Wood.Oak]);
        Assert.Equal(["reed", "oar"], library.Assets<Good>().Select(g => g.Name));
        Assert.Null(library.FindAsset<Sword>("reed"));
        Assert.Equal("no Sword \"oat\"; did you mean \"oar\"?", Assert.Throws<ContentException>(() => library.Asset<Sword>("oat")).Message);
        Assert.Empty(Log.Errors);
    }

    [Theory]
    [InlineData("""{ "a": { "Door": { "angel": 3 } } }""", """1:20: Door has no field "angel"; did you mean "angle"?""")]
    [InlineData("""{ "a": { "Dor": {} } }""", """1:10: no Component class "Dor"; did you mean "Door"?""")]
    [InlineData("""{ "a": { "Latch": {}, "Left.Latch": {} } }""", """1:10: 2 classes are called "Latch": write Corvane.Engine.Tests.ContentTests.Left.Latch or Corvane.Engine.Tests.ContentTests.Right.Latch""")]
    [InlineData("""{ "a": { "Door": { "wood": "reed" } } }""", """1:28: wood: one of Oak, Reed expected; did you mean "Reed"?""")]
    [InlineData("""{ "a": { "Door": { "angle": "wide" } } }""", "1:29: angle: a number expected")]
    [InlineData("""{ "a": { "Door": { "needs": "Door" } } }""", """1:29: needs: "Door" is no Good""")]
    [InlineData("""{ "a": { "Door": { "angle": 200 } } }""", "1:10: a: opens too far")]
    [InlineData("""{ "a": { "Door": { "angle": -1 } } }""", "1:10: a: Door.OnAuthored can't work with this: it turns round and round")]
    [InlineData("""{ "a": { "Door": { "others": ["lid"] }, "/lit": {} } }""", """1:31: others 1: no object "lid"; did you mean "lit"?""")]
    [InlineData("""{ "a": { "Door": { "others": ["lit"] }, "/lit": {} } }""", """1:31: others 1: "lit" has no IOpens""")]
    [InlineData("""{ "a": { "Door": { "effects": [{}] } } }""", """1:32: which Effect? Say what it "is": Burn""")]
    [InlineData("""{ "a": { "Door": { "splinter": "b" } } }""", """1:32: splinter: no template "b"; did you mean "a"?""")]
    [InlineData("""{ "a": { "/hinge": {} }, "b": { "extends": "a", "/hing": {} } }""", """1:49: "b" has no child "hing"; did you mean "hinge"? (a new one says "new": true)""")]
    [InlineData("""{ "a": { "extends": "b" }, "b": { "/c": { "template": "a" } } }""", """1:8: "a" contains itself""")]
    [InlineData("""{ "a": { "layr": 3 } }""", """1:10: an object has no setting "layr"; did you mean "layer"?""")]
    [InlineData("""{ "a": {}, "a": {} }""", """1:12: "a" is written twice""")]
    [InlineData("{\n  // two lines down\n  \"a\": { \"at\" [] }\n}", "3:15: '[' is invalid after a property name. Expected a ':'.")]
    public void Each_mistake_in_a_template_is_named_with_its_place(string templates, string mistake)
    {
        Write("templates/all.json", templates);
        Assert.Equal(["templates/all.json:" + mistake], ContentLibrary.FindMistakes(mFolder, typeof(ContentTests).Assembly).Select(m => m.ToString()));
    }

    [Theory]
    [InlineData("""{ "a": {} }""", """1:8: "a" doesn't say what it "is" """)]
    [InlineData("""{ "a": { "is": "Sword" } }""", "1:8: a.motto must be set")]
    [InlineData("""{ "is": "Good", "a": { "parts": [{ "count": 1 }] } }""", "1:22: a.parts 1.item must be set")]
    [InlineData("""{ "is": "Good", "a": { "extends": "b" }, "b": { "is": "Good", "extends": "a" } }""", """1:35: "a" extends itself in a circle""")]
    [InlineData("""{ "is": "Good", "a": { "better": "b" } }""", """1:34: better: no Good "b"; did you mean "a"?""")]
    [InlineData("""{ "is": "Good", "wooden_spoon": {}, "a": { "better": "spoon" } }""", """1:54: better: no Good "spoon"; did you mean "wooden_spoon"?""")]
    [InlineData("""{ "is": "Good", "a": { "spell": "Effect" }, "c": { "spell": "Burm" } }""",
        """1:61: spell: no Effect class "Burm"; did you mean "Burn"?""")]
    [InlineData("""{ "is": "Effect", "a": {} }""", """1:9: "Effect" is no Asset""")]
    public void Each_mistake_in_the_data_is_named_with_its_place(string data, string mistake)
    {
        Write("data/all.json", data);
        Assert.Equal("data/all.json:" + mistake.TrimEnd(), ContentLibrary.FindMistakes(mFolder, typeof(ContentTests).Assembly).First().ToString());
    }

    [Theory]
    [InlineData("LID,Lid,", "LID has no text in \"pt\"")]
    [InlineData("LID,Lid {0},Tampa", "LID: \"pt\" has other gaps like {0} than \"en\"")]
    [InlineData("LID,Lid, old,Tampa", "LID: 4 cells in a row of 3; a text with a comma needs quotes")]
    [InlineData("DOOR,Door,Porta", "DOOR stands in the sheet already")]
    public void A_translators_slips_are_named_with_their_place(string row, string mistake)
    {
        Write("texts/UI.csv", "key,en,pt\nDOOR,\"Door,\nclosed\",Porta\n" + row);
        Assert.Equal($"texts/UI.csv:4:1: {mistake}", ContentLibrary.FindMistakes(mFolder, typeof(ContentTests).Assembly).First().ToString());
    }
}
