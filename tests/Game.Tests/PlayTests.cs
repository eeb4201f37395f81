namespace Corvane.Game.Tests;

/// <summary>Plays the scripts of tests/plays through the real game, as fast as it goes.</summary>
public sealed class PlayTests
{
    public static TheoryData<string> Plays => [.. Directory.GetFiles(FindFolder(), "*.play").Select(file => Path.GetFileName(file))];

    [Theory]
    [MemberData(nameof(Plays))]
    public void The_game_can_be_played(string script)
    {
        using var game = new HeadlessGame(() => GameHost.Begin());
        var run = new PlayRun(PlayScript.Load(Path.Combine(FindFolder(), script)), game.World, game.World.Data.Path);
        while (run.Advance()) game.Step();
        game.TakeErrors();                       // the run has judged them
        Assert.True(run.Failure is null, run.Failure);
    }

    private static string FindFolder()
    {
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        while (!Directory.Exists(Path.Combine(folder.FullName, "tests", "plays"))) folder = folder.Parent!;
        return Path.Combine(folder.FullName, "tests", "plays");
    }
}
