using System.Text;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Corvane.Game.Tests;

/// <summary>A file of a late game is mutilated or made absurd. The game starts all the same, can be played, and leaves the other slot alone.</summary>
public sealed class DamagedFileTests
{
    private const int FILES = 40, PLAYED_SLOT = 1, OTHER_SLOT = 2;
    private const string LATE_QUEST = "E4_Tomorrow", LATE_SCENE = "4_3";

    private static readonly string[] sAbsurd =
    [
        "null", "0", "-1", "7", "2147483647", "-2147483648", "1e38", "0.5", "true", "\"\"", "\"Z\"", "\"Hook\"", "\"Camp\"", "\"MainMenu\"", "\"A1_LastLesson\"",
        "\"9999-12-31T23:59:59\"", "\"0001-01-01T00:00:00\"", "\"../../x\"", "\"<b>{0}\"", "[]", "[null]", "[1,2,3,4,5,6,7,8,9]", "{}",
    ];

    /// <param name="Scene">Where the game must go on all the same; null when it may start anew.</param>
    /// <param name="Kept">Files that must be as they are afterwards.</param>
    private readonly record struct Trouble(string What, string? Scene, params string[] Kept);

    [Fact]
    public void No_damaged_file_stops_the_game_or_harms_another_slot()
    {
        using var sound = DataFolder.Temporary();
        SaveLateGame(sound, OTHER_SLOT);
        SaveLateGame(sound, PLAYED_SLOT);
        Assert.Equal(LATE_SCENE, Continue(sound.Path, Ordeal.Seed));
        List<string> failures = [];
        for (int seed = Ordeal.Seed; seed < Ordeal.Seed + FILES * Ordeal.Times; seed++)
        {
            using var copy = DataFolder.Temporary();
            Copy(sound.Path, copy.Path);
            var trouble = MakeTrouble(copy.Path, new(seed));
            string[] kept = Array.ConvertAll(trouble.Kept, File.ReadAllText);
            try
            {
                string scene = Continue(copy.Path, seed);
                Assert.Equal(trouble.Scene ?? scene, scene);
                Assert.Equal(kept, Array.ConvertAll(trouble.Kept, File.ReadAllText));
            }
            catch (Exception e) { failures.Add($"seed {seed}, {trouble.What}: {e.Message}"); }
        }
        Assert.True(failures.Count == 0, string.Join('\n', failures));
    }

    private static void SaveLateGame(DataFolder folder, int slot)
    {
        using var game = new HeadlessGame(() => GameHost.Begin(new(folder.Path)));
        game.Play("late game", "wait scene MainMenu 20\nwait 2");
        GameStateManager.AssignGameState(GameStateManager.NewGame(slot));
        game.Play("late game", $"scene {LATE_SCENE}\nwait 2\ndo quest {LATE_QUEST} running");
        Ordeal.FillInventory();
        GameStateManager.ActiveGameState!.LastSpawnArea = AreaData.FindAreaBySceneName(LATE_SCENE);
        for (int minute = 0; minute < 3; minute++)                   // so that there are older files
        {
            WallClock.Set(new DateTime(2024, 7, 18, 16, 0, 0).AddMinutes(minute));
            foreach (var name in Enum.GetValues<GameStateManager.SaveNames>())
            {
                GameStateManager.GetSaveSate<AbstractGameState>(name)!.HasChanged = true;
                GameStateManager.Save(name);
            }
            game.Run(1);
        }
    }

    /// <summary>Answers where the game went on.</summary>
    private static string Continue(string folder, int seed)
    {
        var otherSlot = FilesOf(folder, OTHER_SLOT).Select(File.ReadAllText).ToArray();
        string scene;
        using (var game = new HeadlessGame(() => GameHost.Begin(new(folder)), seed))
        {
            game.Play("title", "wait scene MainMenu 20\n" + string.Concat(System.Linq.Enumerable.Repeat("wait 1.5\npress COMMIT\n", 3)) + "wait 4");
            game.Play("play", $"{Ordeal.WAY_BACK}\npress PAUSE\nwait 1\n{Ordeal.WAY_BACK}");
            scene = game.World.SceneName;
        }
        Assert.Equal(otherSlot, FilesOf(folder, OTHER_SLOT).Select(File.ReadAllText).ToArray());
        return scene;
    }

    private static string[] FilesOf(string folder, int slot) => FilesIn(Path.Combine(folder, "Saves"), $"{slot:00}_*");

    private static string[] FilesIn(string folder, string pattern = "*") =>
        [.. System.Linq.Enumerable.Order(Directory.GetFiles(folder, pattern, SearchOption.AllDirectories), StringComparer.Ordinal)];

    private static void Copy(string from, string to)
    {
        foreach (string file in FilesIn(from))
        {
            string copy = Path.Combine(to, Path.GetRelativePath(from, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
    }

    private static Trouble MakeTrouble(string folder, Random chance) => chance.Next(7) switch
    {
        0 => SignAsNewerBuild(folder),
        1 => AddNamedCopy(folder, chance),
        _ => new(Damage(folder, chance), null),
    };

    private static Trouble SignAsNewerBuild(string folder)
    {
        string[] files = [.. FilesOf(folder, PLAYED_SLOT), .. FilesOf(folder, OTHER_SLOT)];            // both, or he goes on with the other game
        foreach (string file in files) File.WriteAllText(file, Regex.Replace(File.ReadAllText(file), "\"[\\d.]+\"}$", "\"2.0.0.001\"}"), Encoding.UTF8);
        return new("signed by a newer build", "MainMenu", files);
    }

    private static Trouble AddNamedCopy(string folder, Random chance)
    {
        string newest = NewestGameplay(folder), ending = ((string[])["backup", "~", "zz", "2031-05-04"])[chance.Next(4)];
        string copy = Path.Combine(Path.GetDirectoryName(newest)!, $"01_SAVE_GAMEPLAY_{ending}.sav");
        File.WriteAllText(copy, File.ReadAllText(newest).Replace($"\"LastSpawnArea\":\"{LATE_SCENE}\"", "\"LastSpawnArea\":\"Camp\""));
        return new($"with a copy called {ending}", LATE_SCENE, copy);
    }

    private static string NewestGameplay(string folder) => Array.FindLast(FilesOf(folder, PLAYED_SLOT), name => name.Contains("GAMEPLAY"))!;

    /// <summary>Every other time it is the newest gameplay save, which has most to go wrong. Answers what was done.</summary>
    private static string Damage(string folder, Random chance)
    {
        string[] spared = FilesOf(folder, OTHER_SLOT);
        string[] files = [.. FilesIn(folder).Where(file => !spared.Contains(file) && new FileInfo(file).Length > 0)];
        string file = chance.Next(2) == 0 ? NewestGameplay(folder) : files[chance.Next(files.Length)];
        return $"{Path.GetRelativePath(folder, file)} {(chance.Next(4) > 0 && MakeAbsurd(file, chance) is { } change ? change : Mutilate(file, chance))}";
    }

    private static string Mutilate(string file, Random chance)
    {
        byte[] bytes = File.ReadAllBytes(file);
        int at = chance.Next(bytes.Length);
        bool isCut = chance.Next(2) == 0;
        bytes[at] ^= (byte)(1 << chance.Next(8));
        File.WriteAllBytes(file, isCut ? bytes[..at] : bytes);
        return isCut ? $"cut at {at}" : $"with a wrong bit at {at}";
    }

    /// <summary>It stays JSON; null for a file that is none.</summary>
    private static string? MakeAbsurd(string file, Random chance)
    {
        string text = File.ReadAllText(file);
        if (!text.StartsWith('{')) return null;
        var root = JsonNode.Parse(text)!;
        var node = root;
        while (ChildrenOf(node) is { Length: > 0 } children && (node == root || chance.Next(5) > 0)) node = children[chance.Next(children.Length)];
        if (node == root) return null;
        string path = node.GetPath(), value = sAbsurd[chance.Next(sAbsurd.Length)];
        if (node.Parent is JsonArray list) list[node.GetElementIndex()] = JsonNode.Parse(value);
        else node.Parent![node.GetPropertyName()] = JsonNode.Parse(value);
        File.WriteAllText(file, root.ToJsonString(), Encoding.UTF8);
        return $"with {path} = {value}";
    }

    private static JsonNode[] ChildrenOf(JsonNode node) => node switch
    {
        JsonObject members => [.. members.Select(member => member.Value).OfType<JsonNode>()],
        JsonArray list => [.. list.OfType<JsonNode>()],
        _ => [],
    };
}
