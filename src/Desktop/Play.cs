using System.Diagnostics;
using System.Runtime.InteropServices;
using Corvane.Engine.Window;
using Corvane.Pilot;

namespace Corvane.Desktop;

/// <summary>Puts the game together, and lets a player or a play script have it.</summary>
internal sealed class Play(StartOptions options, DataFolder data)
{
    private const int FAILED = 1;
    private const string ICON = "portrait-hero";
    private const string FULL_SCREEN = "fullScreen";     // setting: 1 or 0
    private static readonly PosixSignal[] sRequestsToEnd = [PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP];

    private readonly PilotSteps mPilot = new(options.Pilot);
    private volatile bool mMustEnd;
    private bool mIsSaveMissing;
    private GameWindow? mWindow;

    public int Run()
    {
        var script = options.Play is { } file ? PlayScript.Load(file, mPilot.Steps) : null;
        if (options.Seed is { } seed) RandomSource.Seed(seed);
        var requests = Array.ConvertAll(sRequestsToEnd, request => PosixSignalRegistration.Create(request, EndSoon));
        try
        {
            int code = options.IsHeadless ? PlayUnseen(script!) : PlayInWindow(script);
            if (mIsSaveMissing) Terminal.Complain("Your game could not be saved at the end. Is the disk full? The save before it is still there.", isPlayed: script is null && !mMustEnd);
            return code;
        }
        finally { Array.ForEach(requests, request => request.Dispose()); }
    }

    private int PlayUnseen(PlayScript script)
    {
        var world = Begin();
        var run = new PlayRun(script, world, options.Output) { Director = mPilot.Direct, Restarter = Restart };
        try
        {
            using var recorder = options.Sound is { } file ? new SoundRecorder(run.OutputPath(file)) : null;
            while (run.Advance() && GoesOn(world))
            {
                world.Step(1f / Clock.FRAMES_PER_SECOND);
                recorder?.Record(world.Sound);
            }
        }
        finally { world.Dispose(); }
        return Report(run);

        World Restart()
        {
            world.Dispose();
            return world = Begin();
        }

        World Begin()
        {
            var begun = GameHost.Begin(data, options.Scene);
            if (options.Window is var (width, height)) Screen.Fit(new(width, height));
            return begun;
        }
    }

    private int PlayInWindow(PlayScript? script)
    {
        GameHost.ReadContentAhead();
        using var sound = new SoundDevice();             // before the window: closing it takes a while, and nobody should have to watch
        using var window = options.Window is var (width, height) ? new("Corvane", width, height) : new GameWindow("Corvane");
        mWindow = window;
        using var world = GameHost.Begin(data, options.Scene);
        world.Ending += () => mIsSaveMissing = GameStateManager.IsSaveMissing;       // after the last save
        sound.TryOpen(world.Sound);
        world.ScreenCapture = (width, height) => window.Capture(world, width, height);
        if (script is not null)
        {
            var run = new PlayRun(script, world, options.Output, window.LetScriptPlay(), path => window.Screenshot(world, path)) { Director = mPilot.Direct };
            bool Advance() => run.Advance() && GoesOn(world);
            if (options.IsPaced) window.Run(world, Advance, isSteady: true);
            else window.RunFreely(world, Advance);
            return Report(run);
        }
        GameHost.WarmUpCode();
        Localization.FollowMachine();
        world.Browser = ShowPage;
        world.PictureDecoder = PngDecoder.Decode;
        if (world.Content.FindSprite(ICON) is { } icon) WindowIcon.Show(window, icon);
        window.IsFullScreen = options.Window is null && world.Settings.GetInt(FULL_SCREEN, 1) == 1;
        window.Run(world, () =>
        {
            if (world.Input.IsPressed(Input.FULL_SCREEN_KEY)) SwitchFullScreen(window, world.Settings);
            return GoesOn(world);
        });
        return 0;
    }

    private bool GoesOn(World world) => world.Failure is { } failure ? throw failure : !mMustEnd && !world.HasQuit;

    // Settings and saves are written when the frame is over. Who asks twice doesn't want to wait for that.
    private void EndSoon(PosixSignalContext request)
    {
        request.Cancel = !mMustEnd;
        mMustEnd = true;
        mWindow?.Close();                                // while the game rests there are no frames
    }

    private static void SwitchFullScreen(GameWindow window, Settings settings)
    {
        window.IsFullScreen = !window.IsFullScreen;
        settings.Set(FULL_SCREEN, window.IsFullScreen ? 1 : 0);
    }

    private static void ShowPage(Uri address)
    {
        try { Process.Start(new ProcessStartInfo(address.AbsoluteUri) { UseShellExecute = true })?.Dispose(); }
        catch (Exception e) { Log.Warning($"no browser would open {address} ({e.Message}): copy the address"); }
    }

    private static int Report(PlayRun run)
    {
        Console.WriteLine(run.Summary);
        if (run.Failure is null) return 0;
        Console.Error.WriteLine(run.Failure);
        return FAILED;
    }
}
