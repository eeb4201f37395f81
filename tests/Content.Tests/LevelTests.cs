using Corvane.Content.Levels;

namespace Corvane.Content.Tests;

/// <summary>A clearing with a stream down its middle: what the hero can't do there must be said.</summary>
public sealed class LevelTests : IDisposable
{
    private readonly string mFolder = Directory.CreateTempSubdirectory("levels").FullName;

    public LevelTests()
    {
        Write("data/tiles.json", """
            {
              "is": "TileKind",
              "grass": { "ground": "grass" },
              "water": { "ground": "water", "closed": true, "layer": "Ground" },
              "hedge": { "ground": "grass", "closed": true, "layer": "Scenery" },
            }
            """);
        Write("templates/things.json", """
            {
              "thing": { "layer": 8, "settings": { "later": "anything", "id": "text" } },
              "spawn": { "unseen": true, "settings": { "letter": "letter" } },
              "exit": { "unseen": true, "settings": { "letter": "letter", "to": "text", "there": "letter", "side": "west" } },
              "quiet-checkpoint": { "unseen": true, "settings": { "letter": "letter", "size": "size" } },
              "life-ring": { "flat": true },
              "chest": { "feet": [1, 1], "settings": { "holds": "amounts" } },
              "shoal": { "unseen": true, "on": "water" },
              "hatch": { "flat": true, "hook": true, "on": "water", "settings": { "leads": "name" } },
              "bridge": { "deck": [8, 2], "flat": true, "on": "water" },
              "lever": { "feet": [1, 1], "switch": true },
              "gate": { "feet": [1, 30], "gate": true, "settings": { "needs": "names", "keys": "anything", "side": "yes" } },
              "bar": { "feet": [40, 0.7], "gate": true, "settings": { "needs": "names", "side": "template gate" } },
              "bamboo": { "feet": [1, 30], "opens": "blade" },
            }
            """);
    }

    public void Dispose() => Directory.Delete(mFolder, recursive: true);

    private void Write(string file, string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(mFolder, file))!);
        File.WriteAllText(Path.Combine(mFolder, file), text);
    }

    private string[] Mistakes(string objects, string stream = "~~~~", SceneObject? stranger = null)
    {
        string bank = new('.', (28 - stream.Length) / 2);
        var rows = Enumerable.Repeat($"#{bank}{stream}{bank}#", 22).Prepend(new string('#', 30)).Append(new string('#', 30));
        Write("scenes/stream.json", $$"""
            {
              "legend": { "#": "hedge", ".": "grass", "~": "water" },
              "rooms": { "clearing": { "cell": [0, 0], "tiles": [{{string.Join(", ", rows.Select(row => $"\"{row}\""))}}], "objects": {
                "start": { "template": "spawn", "at": [3, 12], "letter": "A" },
                {{objects}}
              } } },
            }
            """);
        return [.. ContentLibrary.FindMistakes(mFolder, [TextCheck.Game], (_, scenes) =>
        {
            if (stranger is not null) scenes[0].Roots.Add(stranger);
            LevelRules.Check(scenes);
        }).Select(mistake => mistake.Text)];
    }

    private const string CHEST = """ "chest": { "template": "chest", "at": [25, 12], "holds": { "coin": 1 } }, """;
    private const string BRIDGE = """ "bridge": { "template": "bridge", "at": [14.5, 5] }, """;

    [Theory]
    [InlineData(CHEST, "chest: cannot be reached")]
    [InlineData(CHEST + """ "ring": { "template": "hatch", "at": [19, 12] } """)]
    [InlineData(CHEST + """ "ring": { "template": "hetch", "at": [19, 12] } """, "no template \"hetch\"; did you mean \"hatch\"?")]      // and no word of the chest yet
    [InlineData(CHEST + """ "bridge": { "template": "bridge", "at": [14.5, 5] } """)]
    [InlineData(CHEST + """ "bridge": { "template": "bridge", "at": [14.5, 5] }, "gate": { "template": "gate", "at": [20, 12], "needs": ["lever"] }, "lever": { "template": "lever", "at": [5, 5] } """)]
    [InlineData(CHEST + """ "bridge": { "template": "bridge", "at": [14.5, 5] }, "gate": { "template": "gate", "at": [20, 12], "needs": ["lever"] }, "lever": { "template": "lever", "at": [27, 5] } """,
        "chest: cannot be reached", "gate: never opens", "lever: cannot be reached")]
    [InlineData(CHEST + BRIDGE + """ "bar": { "template": "bar", "at": [20, 10], "side": true, "needs": ["lever"] }, "lever": { "template": "lever", "at": [5, 5] } """)]
    [InlineData(CHEST + BRIDGE + """ "bar": { "template": "bar", "at": [12, 8.5], "needs": ["lever"] }, "lever": { "template": "lever", "at": [5, 2] } """,
        "bar: never opens", "chest: cannot be reached", "lever: cannot be reached")]
    [InlineData(CHEST + BRIDGE + """ "gate": { "template": "gate", "at": [20, 12], "keys": ["sun", "moon"] }, "box": { "template": "chest", "at": [5, 5], "holds": { "sun": 1 } } """,
        "chest: cannot be reached", "gate: never opens")]
    [InlineData(BRIDGE + """ "gate": { "template": "gate", "at": [27, 12], "needs": ["lever"] }, "lever": { "template": "lever", "at": [5, 5] } """,
        "gate: leads nowhere: behind it are 22 tiles, and nothing else")]
    [InlineData(CHEST + """ "near": { "template": "hatch", "at": [6, 12], "leads": "far" }, "far": { "template": "hatch", "at": [26, 18] } """)]
    [InlineData(""" "bamboo": { "template": "bamboo", "at": [8, 12] }, "chest": { "template": "chest", "at": [10, 12], "holds": { "coin": 1 }, "later": "blade" } """)]
    [InlineData(""" "chest": { "template": "chest", "at": [10, 12], "holds": { "coin": 1 }, "later": "blade" } """, "chest: can be reached without the blade")]
    [InlineData(""" "chest": { "template": "chest", "at": [14, 12], "holds": { "coin": 1 } } """, "chest: stands in the water")]
    [InlineData(""" "chest": { "template": "chest", "at": [10, 12], "holds": { "Enchantment_Ruby_1": 1 } } """, "chest: Enchantment_Ruby_1 has no use in the bag, for gems are only set where they are sold: give pearls for one")]
    [InlineData(""" "way": { "template": "exit", "at": [2, 2], "letter": "B", "to": "nowhere", "there": "A", "side": "west" } """, "way: leads to \"nowhere\", which does not exist")]
    [InlineData(""" "rest": { "template": "quiet-checkpoint", "at": [5, 5], "size": [3, 3], "letter": "B" } """, "rest: fills hearts where nobody expects it: put a \"life-ring\" on its ground")]
    [InlineData(""" "rest": { "template": "quiet-checkpoint", "at": [5, 5], "size": [3, 3], "letter": "B" }, "ring": { "template": "life-ring", "at": [5, 4] } """)]
    [InlineData(""" "other": { "template": "spawn", "at": [5, 5], "letter": "A" } """, "other: the letter A belongs to \"start\" already")]
    [InlineData(""" "a": { "template": "lever", "at": [5, 5], "id": "x" }, "b": { "template": "lever", "at": [8, 5], "id": "x" } """,
        "b: \"a\" in stream has the same id, so both would be solved at once: leave it out of the newer one")]
    public void What_the_hero_can_not_do_is_named(string objects, params string[] mistakes) =>
        Assert.Equal(mistakes, Mistakes(objects).Order());

    [Fact]
    public void A_ring_too_far_away_helps_nobody() =>
        Assert.Contains("chest: cannot be reached", Mistakes(CHEST + """ "ring": { "template": "hatch", "at": [21, 12] } """, stream: "~~~~~~~~~~"));

    [Theory]
    [InlineData(13, 0, "shoal: white stands before it and hides 100% of its jumping fish: move one of them")]
    [InlineData(11, 0)]
    [InlineData(13, 3)]
    public void Nothing_hides_a_jumping_fish(int row, int columnsAside, params string[] mistakes)
    {
        var crown = new SceneObject("crown") { LocalPosition = LevelGrid.Size(new(14.5f + columnsAside, 23.5f - row)), LocalScale = new(1, LevelGrid.STRETCH, 1) };
        crown.Add<SpriteRenderer>(picture => (picture.Sprite, picture.Mode, picture.Size) = (Sprite.White, SpriteMode.Sliced, new(240, 480)));
        Assert.Equal(mistakes, Mistakes(""" "shoal": { "template": "shoal", "at": [14, 12] } """, stranger: crown));
    }
}
