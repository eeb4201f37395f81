namespace Corvane.Game.Tests;

/// <summary>Whatever is pressed, nothing fails, and there is a way back into play or to the title. CORVANE_MONKEY_SEED gives another monkey.</summary>
public sealed class MonkeyTests
{
    private const string WAY_BACK = "try COMMIT COMMIT BACK PAUSE TALK RIGHT ROLL ATTACK until control == player 90";

    private static readonly int sSeed = int.TryParse(Environment.GetEnvironmentVariable("CORVANE_MONKEY_SEED"), out int seed) ? seed : 1;

    public static TheoryData<string> Scenes =>
        [.. Directory.GetFiles(Path.Combine(ContentLibrary.FindFolder(), "scenes"), "*.json").Select(file => Path.GetFileNameWithoutExtension(file)).Where(name => !name.StartsWith("gallery"))];

    [Theory]
    [MemberData(nameof(Scenes))]
    public void The_monkey_finds_no_dead_end_in(string scene) => Play($"scene {scene}\nwait 3\nmonkey 20\n{WAY_BACK}");

    [Theory]
    [InlineData("the cards", 2)]
    [InlineData("the question about a new game", 3)]
    [InlineData("the difficulty", 4)]
    public void The_monkey_finds_no_dead_end_at_the_title(string menu, int presses) =>
        Play($"scene MainMenu # {menu}\n{string.Concat(System.Linq.Enumerable.Repeat("wait 1.5\npress COMMIT\n", presses))}monkey 10\n{WAY_BACK}");

    private static void Play(string script) => PlayTests.Play(new("monkey", script), sSeed);
}
