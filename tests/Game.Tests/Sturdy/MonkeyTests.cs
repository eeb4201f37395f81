using vorel.Corvane.Characters;

namespace Corvane.Game.Tests;

/// <summary>Whatever is pressed, nothing fails, the hero keeps his feet on the ground, and there is a way back into play or to the title.</summary>
public sealed class MonkeyTests
{
    // The hero fits into nooks that are too narrow for a path.
    private static readonly Vector3[] sSteps = [Vector3.Zero, new(50, 0, 0), new(-50, 0, 0), new(0, 0, 50), new(0, 0, -50)];

    public static TheoryData<string> Scenes =>
        [.. Directory.GetFiles(Path.Combine(ContentLibrary.FindFolder(), "scenes"), "*.json").Select(file => Path.GetFileNameWithoutExtension(file)).Where(name => !name.StartsWith("gallery"))];

    /// <summary>The first round begins at the entrance, each further one in a room that chance picks.</summary>
    [Theory]
    [MemberData(nameof(Scenes))]
    public void The_monkey_finds_no_dead_end_in(string scene)
    {
        for (int round = 0; round < Ordeal.Times; round++)
        {
            using var game = new HeadlessGame(() => GameHost.Begin(), Ordeal.Seed + round);
            game.Play(scene, $"scene {scene}\nwait 3");
            if (MainCharacter.Instance) Ordeal.FillInventory();
            if (round > 0 && MainCharacter.Instance) GoToAnyRoom(game, $"{scene}, round {round}");
            game.Play($"{scene}, round {round}", $"monkey 20\n{Ordeal.WAY_BACK}");
            if (MainCharacter.Instance.Alive() is { IsInMovingPlatform: false } hero)
                Assert.True(Array.Exists(sSteps, step => IsGround(hero.Position + step)), $"round {round}: the hero stands at {hero.Position} of {game.World.SceneName}, where nobody can walk");
        }
    }

    private static bool IsGround(Vector3 place) => World.Current.Navigation.Status(place, place) == PathStatus.Complete;

    private static void GoToAnyRoom(HeadlessGame game, string name)
    {
        game.Play(name, Ordeal.WAY_BACK);
        if (SubAreaManager.Instance.Alive() is not { } rooms) return;
        var room = rooms.SubAreas[RandomSource.Range(0, rooms.SubAreas.Count)].ThisSubArea!.Bounds;
        var place = room.Center with { Y = 0 };
        while (!IsGround(place)) place = new(RandomSource.Range(room.Min.X, room.Max.X), 0, RandomSource.Range(room.Min.Z, room.Max.Z));
        PlayDeeds.Place(game.World.Navigation.NearestGround(place));
    }

    [Theory]
    [InlineData("the cards", 2)]
    [InlineData("the question about a new game", 3)]
    [InlineData("the difficulty", 4)]
    public void The_monkey_finds_no_dead_end_at_the_title(string menu, int presses)
    {
        for (int round = 0; round < Ordeal.Times; round++)
        {
            using var game = new HeadlessGame(() => GameHost.Begin(), Ordeal.Seed + round);
            game.Play($"{menu}, round {round}", $"scene MainMenu\n{string.Concat(System.Linq.Enumerable.Repeat("wait 1.5\npress COMMIT\n", presses))}monkey 10\n{Ordeal.WAY_BACK}");
        }
    }
}
