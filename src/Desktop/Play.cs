using System.Diagnostics;
using System.Runtime.InteropServices;
using Corvane.Engine.Window;

namespace Corvane.Desktop;

/// <summary>Puts the game together, and lets a player or a play script have it.</summary>
internal sealed class Play(StartOptions options, DataFolder data)
{
    private const int FAILED = 1;
    private static readonly PosixSignal[] sRequestsToEnd = [PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP];

    private volatile bool mMustEnd;

    public int Run()
    {
        var script = options.Play is { } file ? PlayScript.Load(file) : null;
        if (options.Seed is { } seed) RandomSource.Seed(seed);
        using var loudspeaker = new SoundDevice();
        using var window = options.IsHeadless ? null : OpenWindow();
        using var world = GameHost.Begin(data, options.Scene);
        if (window is not null) loudspeaker.TryOpen(world.Sound);
        var run = script is null ? null : new PlayRun(script, world, options.Output, window is null ? null : path => window.Screenshot(world, path));

        var requests = Array.ConvertAll(sRequestsToEnd, s => PosixSignalRegistration.Create(s, EndSoon));
        bool GoesOn() => !mMustEnd && !world.HasQuit && (run is null || run.Advance());
        if (window is not null && run is null) world.Browser = ShowPage;
        if (window is not null) window.Run(world, GoesOn, isSteady: run is not null);
        else
            while (GoesOn()) world.Step(1f / Clock.FRAMES_PER_SECOND);
        foreach (var request in requests) request.Dispose();
        return run is null ? 0 : Report(run);
    }

    // Settings and saves are written when the frame is over. Who asks twice doesn't want to wait for that.
    private void EndSoon(PosixSignalContext request)
    {
        request.Cancel = !mMustEnd;
        mMustEnd = true;
    }

    private static void ShowPage(Uri address)
    {
        try { Process.Start(new ProcessStartInfo(address.AbsoluteUri) { UseShellExecute = true })?.Dispose(); }
        catch (Exception e) { Log.Warning($"no browser would open {address} ({e.Message}): copy the address"); }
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
