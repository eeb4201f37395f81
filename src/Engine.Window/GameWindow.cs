using System.Diagnostics;
using Raylib_cs;

namespace Corvane.Engine.Window;

/// <summary>There is no screen, or none that can draw the game.</summary>
public sealed class NoScreenException(string message) : Exception(message);

/// <summary>
/// The game's window: shows a world, keeps its pace, and tells it when it was put away. The picture keeps 16:9, with bars where the
/// window has another shape.
/// </summary>
public sealed class GameWindow : IDisposable
{
    private const int LEAST_WIDTH = 480, LEAST_HEIGHT = 270;
    private static readonly TimeSpan sMinimizedNap = TimeSpan.FromSeconds(0.05);

    private readonly FramePace mPace = new();
    private readonly Devices mDevices = new();
    private readonly Painter mPainter;
    private bool mWasMinimized;
    private volatile bool mMustClose;

    public GameWindow(string title, int width = 1280, int height = 720)
    {
        LibraryLog.Begin();
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow | ConfigFlags.VSyncHint | ConfigFlags.HighDpiWindow);
        Raylib.InitWindow(width, height, title);
        Raylib.SetExitKey(KeyboardKey.Null);             // Escape belongs to the game
        Raylib.SetWindowMinSize(LEAST_WIDTH, LEAST_HEIGHT);
        SoftwareDrawing.Detect();
        mPainter = new();
    }

    /// <summary>Covers the whole screen, without changing its resolution.</summary>
    public bool IsFullScreen
    {
        get => Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode);
        set
        {
            if (IsFullScreen != value) Raylib.ToggleBorderlessWindowed();
            Raylib.ClearWindowState(ConfigFlags.TopmostWindow);          // the library sets it, and nobody could switch away
        }
    }

    /// <summary>Plays the world until the window is closed. The player's devices move it, unless somebody else holds its controls.</summary>
    /// <param name="beforeFrame">Called before each frame of the game; ends the play by answering false.</param>
    /// <param name="isSteady">Every frame counts 1/60 s, however long it took: for plays that must go the same way each time.</param>
    public void Run(World world, Func<bool>? beforeFrame = null, bool isSteady = false)
    {
        world.Input.Source ??= mDevices;
        bool isPlayed = ReferenceEquals(world.Input.Source, mDevices);
        Action look = isPlayed ? mDevices.Look : mDevices.Poll;
        if (isPlayed) ScreenSaver.Forbid();
        mPace.Restart();
        while (IsOpen)
        {
            if (IsPutAway(world)) continue;
            var (frames, seconds) = mPace.Wait(look);
            for (int i = 0; i < frames; i++)
            {
                look();
                if (beforeFrame?.Invoke() == false) return;
                long start = Stopwatch.GetTimestamp();
                world.Step(isSteady ? 1f / Clock.FRAMES_PER_SECOND : seconds);
                mPace.StepTook(Stopwatch.GetElapsedTime(start).TotalSeconds);
            }
            if (world.IsSceneFitToShow) Draw(world);
        }
    }

    /// <summary>For scripts: frames of 1/60 s as fast as they go, and a picture for each second of the game.</summary>
    public void RunFreely(World world, Func<bool> beforeFrame)
    {
        for (int frame = 0; IsOpen && beforeFrame(); frame++)
        {
            world.Step(1f / Clock.FRAMES_PER_SECOND);
            if (frame % Clock.FRAMES_PER_SECOND != 0) continue;
            mDevices.Poll();
            Draw(world);
        }
    }

    /// <summary>As if its close button were clicked. Any thread may ask, also while the window is put away.</summary>
    public void Close() => mMustClose = true;

    private bool IsOpen => !mMustClose && !mDevices.IsCloseAsked;

    private bool IsPutAway(World world)
    {
        bool minimized = Raylib.IsWindowMinimized();
        if (minimized != mWasMinimized)
        {
            world.SetApplicationPaused(minimized);
            mPace.Restart();
        }
        mWasMinimized = minimized;
        if (!minimized) return false;
        Thread.Sleep(sMinimizedNap);
        mDevices.Poll();
        return true;
    }

    /// <summary>Shows the world as it is now, without a step.</summary>
    public void Draw(World world)
    {
        var window = new Surface(0, 0, 0, Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        var picture = window.Part(PictureArea(window.Width, window.Height));
        if (picture != window)
        {
            window.Use();
            window.Clear(Color.Black);
        }
        mPainter.Draw(world, picture);
        Raylib.SwapScreenBuffer();
    }

    /// <summary>Saves the world as it is now as a PNG file of the reference size, whatever the size of the window.</summary>
    public void Screenshot(World world, string path)
    {
        using var canvas = Paint(world);
        canvas.Save(path);
    }

    /// <summary>The middle of such a picture, as a PNG file in memory.</summary>
    public byte[] Capture(World world, int width, int height)
    {
        using var canvas = Paint(world);
        return canvas.CutOut(width, height);
    }

    private Sheet Paint(World world)
    {
        var canvas = new Sheet((int)Camera.CANVAS_WIDTH, (int)Camera.CANVAS_HEIGHT);
        mPainter.Draw(world, canvas.Surface with { TopRowFirst = true });
        return canvas;
    }

    // ---- between window and canvas

    /// <summary>The largest area of 16:9 in the middle: left, bottom, width and height as shares of the window.</summary>
    private static Vector4 PictureArea(float width, float height)
    {
        float scale = Math.Min(width / Camera.CANVAS_WIDTH, height / Camera.CANVAS_HEIGHT);
        var size = new Vector2(Camera.CANVAS_WIDTH * scale / width, Camera.CANVAS_HEIGHT * scale / height);
        return new((1 - size.X) / 2, (1 - size.Y) / 2, size.X, size.Y);
    }

    /// <summary>From the mouse's place in the window, which counts from the upper left corner, to the reference canvas.</summary>
    public static Vector2 ToCanvas(Vector2 mouse)
    {
        float width = Raylib.GetScreenWidth(), height = Raylib.GetScreenHeight();
        var area = PictureArea(width, height);
        var share = new Vector2(mouse.X / width, 1 - mouse.Y / height);
        return (share - new Vector2(area.X, area.Y)) / new Vector2(area.Z, area.W) * new Vector2(Camera.CANVAS_WIDTH, Camera.CANVAS_HEIGHT);
    }

    public void Dispose()
    {
        mPainter.Dispose();
        Raylib.CloseWindow();
    }
}
