using Corvane.Game.Tests.Saves;

namespace Corvane.Game.Tests;

/// <summary>Plays the scripts of tests/plays through the real game, as fast as it goes.</summary>
public sealed class PlayTests
{
    internal static string Folder { get; } = FindFolder();

    /// <summary>Those of the road build on each other's saves, and are played by CI.</summary>
    public static TheoryData<string> Plays =>
        [.. Directory.GetFiles(Folder, "*.play", SearchOption.AllDirectories).Select(file => Path.GetRelativePath(Folder, file)).Where(file => !file.StartsWith("road"))];

    [Theory]
    [MemberData(nameof(Plays))]
    public void The_game_can_be_played(string script) => Play(PlayScript.Load(Path.Combine(Folder, script), Pilot.PilotSteps.Create()));

    /// <param name="build">The number of another build that plays it.</param>
    internal static void Play(PlayScript script, DataFolder? data = null, string? build = null)
    {
        using var game = new HeadlessGame(() => GameHost.Begin(data));
        if (build is not null) OtherBuild.TakeOver(build);
        var run = new PlayRun(script, game.World, game.World.Data.Path);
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
