namespace Corvane.Engine.Tests;

public sealed class SceneTests : IDisposable
{
    private readonly string mFolder = Directory.CreateTempSubdirectory("content").FullName;

    public SceneTests()
    {
        Write("data/tiles.json", """
            {
              "is": "TileKind",
              "grass": { "ground": "grass" },
              "water": { "ground": "water", "closed": true, "layer": "20" },
              "hedge": { "ground": "grass", "closed": true, "layer": "8" },
            }
            """);
        Write("templates/things.json", """
            {
              "thing": { "layer": 8, "settings": { "looks": "left|right" } },
              "level": { "SceneTests.Level": {}, "settings": { "title": "SceneTests.Level.title" } },
              "stone": { "feet": [1, 1] },
              "plank": { "deck": [2, 1], "step": [0, 1], "settings": { "long": "number" } },
              "lever": { "settings": { "opens": "Lever.opens", "size": "Lever.reach in tiles", "way": "Lever.way as places" } },
              "gate": { "Gate": {}, "settings": { "side": "template side gate", "needs": "names" } },
              "side gate": { "extends": "gate", "turn": [0, 90, 0] },
            }
            """);
    }

    public void Dispose()
    {
        Directory.Delete(mFolder, true);
        Log.TakeErrors();
    }

    private void Write(string file, string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(mFolder, file))!);
        File.WriteAllText(Path.Combine(mFolder, file), text);
    }

    private sealed class Level : Behaviour
    {
        [Content] public string Title { get; private set; }
    }

    private sealed class Gate : Behaviour;

    private sealed class Lever : Behaviour
    {
        [Content] public Gate? Opens { get; private set; }
        [Content] public Vector3 Reach { get; private set; }
        [Content] public List<Vector3> Way { get; private set; } = [];
    }

    /// <summary>24 rows of 30 signs: the given ones from the third on, with hedge around them.</summary>
    private static string Tiles(params string[] rows)
    {
        var all = Enumerable.Repeat(new string('#', 30), 24).ToArray();
        for (int i = 0; i < rows.Length; i++) all[i + 2] = $"#{rows[i].PadRight(28, '.')}#";
        return string.Join(",\n", all.Select(row => $"\"{row}\""));
    }

    private void WriteTwoRooms(string moreInSouth = "") => Write("scenes/two.json", $$"""
        {
          "title": "Two Rooms",
          "legend": { "#": "hedge", ".": "grass", "~": "water", "*": "stone" },
          "rooms": {
            "north": { "cell": [0, 1], "tiles": [{{Tiles("..G", "")}}], "objects": { "gate": { "template": "gate", "at": "G", "side": true } } },
            "south": {
              "cell": [0, 0],
              "tiles": [{{Tiles("..*.L", "", "~~~~~~~~~~~~~~~~~~~~~~~~~~~~", "~~~~~~~~~~~~~~~~~~~~~~~~~~~~", "", "")}}],
              "objects": {
                "lever": { "template": "lever", "at": "L", "opens": "north/gate", "size": [2, 1], "way": [[0, 23], [1, 23]] },
                "bridge": { "template": "plank", "at": [2.5, 4], "long": 2 },
                {{moreInSouth}}
              },
            },
          },
        }
        """);

    [Fact]
    public void A_level_stands_on_its_grid_with_walls_where_nobody_walks()
    {
        WriteTwoRooms();
        var library = ContentLibrary.Load(mFolder, typeof(SceneTests).Assembly);
        using var world = new World(library);
        world.OpenScene("two", library.Scene("two"));
        Assert.Empty(Log.Errors);

        Assert.Equal("Two Rooms", world.Find<Level>()!.Title);
        var north = world.FindObject("north")!;
        Assert.Equal((0, 1), (north.Find<RoomPlan>()!.Column, north.Find<RoomPlan>()!.Row));
        Assert.Equal(1527.12f, north.Position.Z, 2);
        Assert.Equal(1527.12f, north.Find<RoomPlan>()!.Bounds.Size.Z, 2);

        var lever = world.Find<Lever>()!;
        Assert.Equal(5.5f * 64, lever.Object.Position.X);
        Assert.Equal(21.5f * 1527.12f / 24, lever.Object.Position.Z, 1);
        Assert.Same(north.Child("gate")!.Find<Gate>(), lever.Opens);
        Assert.Equal(90, lever.Opens!.Object.EulerAngles.Y, 3);
        Assert.Equal((128f, 63.63f), (lever.Reach.X, MathF.Round(lever.Reach.Z, 2)));
        Assert.Equal([32f, 96f], lever.Way.Select(place => place.X));

        Assert.Equal(PathStatus.Complete, world.Navigation.Status(At(1, 3), At(9, 7)));       // over the bridge
        Assert.Equal(PathStatus.Invalid, world.Navigation.Status(At(1, 3), At(1, 10)));       // in the hedge
        Assert.Equal(PathStatus.Partial, world.Navigation.Status(At(1, 3), north.Position + At(1, 2)));
        Assert.True(IsSolid(world, At(3, 2), layer: 8));                                      // the stone
        Assert.True(IsSolid(world, At(5, 4), layer: 20));
        Assert.False(IsSolid(world, At(2, 4), layer: 20));
    }

    private static bool IsSolid(World world, Vector3 place, int layer) => world.Physics.Overlap(Shape.Sphere(place, 10), new Collider[1], 1 << layer) > 0;

    private sealed class Swimmer : Behaviour
    {
        [Content] public float Angle { get; private set; }
        [Content] public float Long { get; private set; }
    }

    [Fact]
    public void Water_moves_by_itself_with_coasts_along_its_long_shores_and_fish_that_stay_in_it()
    {
        Write("data/ponds.json", """{ "is": "TileKind", "pond": { "ground": "water", "closed": true, "cover": "pond life" } }""");
        Write("data/cover.json", """{ "is": "GroundCover", "pond life": { "coast": "coast", "fish": "fish", "plants": [{ "plant": "wave", "open": 1 }] } }""");
        Write("templates/water.json", """
            { "coast": {}, "wave": {}, "fish": { "SceneTests.Swimmer": {}, "settings": { "angle": "SceneTests.Swimmer.angle", "long": "SceneTests.Swimmer.long" } } }
            """);
        string lake = "..~~~~~~~~~~~~", ditch = "....................~~~~";
        Write("scenes/lake.json", $$"""
            {
              "legend": { "#": "hedge", ".": "grass", "~": "pond" },
              "rooms": { "lake": { "cell": [0, 0], "tiles": [{{Tiles(["", .. Enumerable.Repeat(lake, 12), "", ditch, ditch])}}] } },
            }
            """);
        var library = ContentLibrary.Load(mFolder, typeof(SceneTests).Assembly);
        using var world = new World(library);
        world.OpenScene("lake", library.Scene("lake"));
        Assert.Empty(Log.Errors);

        var found = world.FindObject("lake")!.Children.ToArray().ToLookup(thing => thing.Name, thing => (Column: thing.Position.X / 64 - 0.5f, Row: 23.5f - thing.Position.Z * 24 / 1527.12f, Thing: thing));
        Assert.Equal([(5, 3, 0), (8, 3, 0), (11, 3, 0), (5, 14, 180), (8, 14, 180), (11, 14, 180)],
            found["coast"].Select(piece => (MathF.Floor(piece.Column), MathF.Round(piece.Row), MathF.Abs(MathF.Round(piece.Thing.EulerAngles.Z)))));
        Assert.NotEmpty(found["wave"]);
        Assert.All(found["wave"], wave => Assert.True(wave is { Column: > 3.5f and < 13.5f, Row: > 3.5f and < 13.5f }, $"{wave}"));
        Assert.NotEmpty(found["fish"]);
        Assert.All(found["fish"], fish =>
        {
            var swimmer = fish.Thing.Find<Swimmer>()!;
            Assert.Equal((11, swimmer.Angle == 0 ? 3 : 14), (swimmer.Long, MathF.Round(fish.Column)));
            Assert.InRange(fish.Row, 4, 13);
        });
    }

    /// <summary>Drawings of one picture each, 60 x 100.</summary>
    private void WriteFigures(params string[] names)
    {
        Sprite[] sprites = [.. names.Select(name => new Sprite(name, new Texture(4, 4, name), new(0, 0, 1, 1), new(60, 100), new(-30, 0)))];
        new ArtFile(sprites, [.. sprites.Select(sprite => new Figure(sprite.Name, [new("picture", -1, default, sprite, new Dictionary<string, Sprite>())], []))]).Write(mFolder);
    }

    /// <summary>What a camera sees that looks at a tile of the southernmost rooms, first drawn first.</summary>
    private static string[] Drawn(World world, float column, float row, float halfHeight)
    {
        var o = world.NewObject("camera");
        o.Position = At(column, row) + new Vector3(0, 1000, -1000);
        var camera = o.Add<Camera>(c => (c.Pitch, c.HalfHeight) = (45, halfHeight));
        world.Step(0);
        DrawList list = new();
        world.Cameras.Draw(camera, list);
        Log.TakeErrors();                                 // the ground has no pictures here
        o.Destroy();
        return [.. list.Sort().ToArray().Select(i => Path.GetFileName(list.Quads[i].Texture.File ?? "")).Where(name => name.Length > 0)];
    }

    /// <summary>An L of walls: its long side counts from the northern end, the foot of the L stands where it is.</summary>
    [Theory]
    [InlineData(2, 4, 3)]                                 // beside the long side
    [InlineData(4, 4, 3)]                                 // behind the foot
    [InlineData(3, 1, 6)]
    public void Whoever_stands_beside_a_wall_is_drawn_over_it_and_whoever_stands_behind_it_is_not(int column, int row, int tilesBeforeHim)
    {
        WriteFigures("wall", "he");
        Write("data/walls.json", """{ "is": "TileKind", "masonry": { "ground": "grass", "closed": true, "grows": "wall" } }""");
        Write("templates/walls.json", """{ "wall": { "figure": "wall", "inLine": true }, "he": { "figure": "he" } }""");
        Write("scenes/walls.json", $$"""
            { "legend": { "#": "hedge", ".": "grass", "%": "masonry" }, "rooms": { "yard": { "cell": [0, 0], "tiles": [{{Tiles("..%", "..%", "..%", "..%%%")}}],
              "objects": { "he": { "template": "he", "at": [{{column}}, {{row}}] } } } } }
            """);
        var library = ContentLibrary.Load(mFolder, typeof(SceneTests).Assembly);
        using var world = new World(library);
        world.OpenScene("walls", library.Scene("walls"));
        Assert.Empty(Log.Errors);
        Assert.Equal([.. Enumerable.Repeat("wall", 6 - tilesBeforeHim), "he", .. Enumerable.Repeat("wall", tilesBeforeHim)], Drawn(world, 15, 12, 540));
    }

    /// <summary>A picture that ends with the room shows nothing of what grows beside it.</summary>
    [Fact]
    public void Beside_a_room_that_is_seen_from_afar_the_hedge_of_its_rim_goes_on()
    {
        WriteFigures("leaves");
        Write("data/hedges.json", """{ "is": "TileKind", "thick hedge": { "ground": "grass", "closed": true, "hedge": "leaves" } }""");
        int[] LeavesIn(string stage)
        {
            Write("templates/stage.json", $$"""{ "leaves": { "figure": "leaves" }, "stage": { "far": {{stage}} } }""");
            Write("scenes/stage.json", $$"""
                { "legend": { "#": "thick hedge", ".": "grass" }, "rooms": { "hall": { "cell": [0, 0], "tiles": [{{Tiles("")}}],
                  "objects": { "stage": { "template": "stage", "at": [15, 12] } } } } }
                """);
            var library = ContentLibrary.Load(mFolder, typeof(SceneTests).Assembly);
            using var world = new World(library);
            world.OpenScene("stage", library.Scene("stage"));
            Assert.Empty(Log.Errors);
            return [.. new float[] { 540, 720 }.Select(halfHeight => Drawn(world, 14.5f, 11.5f, halfHeight).Length)];
        }
        int[] bare = LeavesIn("false"), grown = LeavesIn("true");
        Assert.Equal((bare[0], bare[0]), (bare[1], grown[0]));
        Assert.InRange(grown[1], 2 * bare[0], 20 * bare[0]);
    }

    [Fact]
    public void Beside_a_room_that_is_seen_from_afar_its_water_goes_on()
    {
        Write("templates/stage.json", """{ "stage": { "far": true } }""");
        Write("scenes/lake.json", $$"""
            { "legend": { "#": "hedge", ".": "grass", "~": "water" }, "rooms": {
              "the lake": { "cell": [0, 1], "tiles": [{{Tiles("", "").Replace('#', '~')}}], "objects": { "stage": { "template": "stage", "at": [15, 2] } } },
              "the hedge": { "cell": [1, 0], "tiles": [{{Tiles("")}}] } } }
            """);
        var library = ContentLibrary.Load(mFolder, typeof(SceneTests).Assembly);
        using var world = new World(library);
        world.OpenScene("lake", library.Scene("lake"));
        Assert.Empty(Log.Errors);
        var map = world.Find<TileMap>()!;
        Assert.Equal(["water", "water", "grass"], new[] { 29, 30, 45 }.Select(column => map.KindName(map.KindAt(column, 40))));
    }

    [Theory]
    [InlineData(""" "a": { "template": "leaver", "at": [1, 2] } """, """template "leaver"; did you mean "lever"?""")]
    [InlineData(""" "a": { "template": "lever", "at": "Z" } """, "at: the letter Z is not on the map of this room")]
    [InlineData(""" "a": { "template": "lever", "at": "L" } """, "2 objects stand at the letter L")]
    [InlineData(""" "a": { "template": "lever", "at": [1, 2], "opens": "gate" } """, """opens: no object "gate" """)]
    [InlineData(""" "a": { "template": "gate", "at": [1, 2], "needs": ["levr"] } """, """needs: no object "levr"; did you mean "lever"?""")]
    [InlineData(""" "a": { "template": "lever", "at": [1, 2], "opns": "gate" } """, """an object has no setting "opns"; did you mean "opens"?""")]
    [InlineData(""" "a": { "template": "lever", "at": [1, 2], "looks": "up" } """, "looks: one of left|right expected")]
    public void Each_mistake_in_a_scene_is_named(string objects, string mistake)
    {
        WriteTwoRooms(objects);
        var found = Assert.Single(ContentLibrary.FindMistakes(mFolder, typeof(SceneTests).Assembly));
        Assert.Equal("scenes/two.json", found.File);
        Assert.EndsWith(mistake.TrimEnd(), found.Text);
    }

    [Fact]
    public void A_map_must_fit_the_grid_and_its_legend()
    {
        Write("scenes/odd.json", """
            {
              "title": "odd", "legend": { "#": "hedge", "x": "grass" },
              "rooms": {
                "a": { "cell": [0, 0], "tiles": ["##.#"] },
                "b": { "cell": [0, -1], "tiles": [] },
              },
            }
            """);
        Assert.Equal(
        [
            """2:45: "x" can't be a sign of the map: letters and digits are places of objects, and a sign is one character""",
            "4:37: 1 rows of tiles instead of 24",
            "4:38: row 1 has 4 signs instead of 30",
            "4:38: row 1: the sign . is not in the legend",
            """5:10: "b" lies on "a" """.TrimEnd(),
            "5:20: cell: [column, row] expected, both at least 0",
            "5:38: 0 rows of tiles instead of 24",
        ], ContentLibrary.FindMistakes(mFolder, typeof(SceneTests).Assembly).Select(m => $"{m.Line}:{m.Column}: {m.Text}"));
    }

    [Fact]
    public void A_developer_scene_needs_no_rooms()
    {
        Write("scenes/gallery.json", """
            { "SceneTests.Level": { "title": "gallery" }, "objects": { "gate": { "template": "gate", "at": [10, 0, 20] } } }
            """);
        var objects = ContentLibrary.Load(mFolder, typeof(SceneTests).Assembly).Scene("gallery");
        Assert.Equal("gallery", objects[0].Find<Level>()!.Title);
        Assert.Equal(new Vector3(10, 0, 20), objects[1].LocalPosition);
        Assert.Empty(Log.Errors);
    }

    [Theory]
    [InlineData("{ \"objects\": { \"gate\"", "damaged")]
    [InlineData(null, "missing")]
    public void A_scene_that_cannot_be_read_is_no_empty_scene(string? text, string state)
    {
        string file = Path.Combine(mFolder, "scenes", "title.json");
        Write("scenes/title.json", text ?? "");
        var library = ContentLibrary.Load(mFolder);
        if (text is null) File.Delete(file);
        Assert.Contains($"{file} is {state}", Assert.Throws<ContentException>(() => library.Scene("title")).Message);
    }

    /// <summary>The middle of a tile of the southern room, rows from the north.</summary>
    private static Vector3 At(float column, float row) => new((column + 0.5f) * 64, 0, (23.5f - row) * 1527.12f / 24);
}
