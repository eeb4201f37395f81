using Corvane.Engine.Window;

namespace Corvane.Desktop;

/// <summary>Puts the game together, and lets a player or a play script have it.</summary>
internal sealed class Play(StartOptions options, DataFolder data)
{
    private const int FAILED = 1;

    public int Run()
    {
        var script = options.Play is { } file ? PlayScript.Load(file) : null;
        if (options.Seed is { } seed) RandomSource.Seed(seed);
        using var window = options.IsHeadless ? null : OpenWindow();
        using var world = new World(data: data);
        var run = script is null ? null : new PlayRun(script, world, options.Output, window is null ? null : path => window.Screenshot(world, path));

        if (window is null)
            while (run!.Advance()) world.Step(1f / Clock.FRAMES_PER_SECOND);
        else if (run is null) window.Run(world);
        else window.Run(world, run.Advance, isSteady: true);
        return run is null ? 0 : Report(run);
    }

    private GameWindow OpenWindow()
    {
        if (options.Window is var (width, height)) return new("Corvane", width, height);
        return new("Corvane") { IsFullScreen = true };
    }

    private static int Report(PlayRun run)
    {
        if (run.Failure is null) return 0;
        Console.Error.WriteLine(run.Failure);
        return FAILED;
    }
}
