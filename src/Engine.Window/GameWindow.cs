using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;
using static SDL.SDL_EventType;

namespace Corvane.Engine.Window;

/// <summary>There is no screen, or none that can draw the game.</summary>
public sealed class NoScreenException(string message) : Exception(message);

/// <summary>
/// The game's window: shows a world, keeps its pace, and lets it rest while the player is elsewhere. The picture takes the window's shape;
/// only very wide and very narrow windows keep bars.
/// </summary>
public sealed unsafe class GameWindow : IDisposable
{
    private const int LEAST_WIDTH = 480, LEAST_HEIGHT = 270;
    private const int NAP = 50;                          // milliseconds, while it rests
    private const int MOST_EVENTS = 32;                  // fetched at once

    private readonly FramePace mPace = new();
    private readonly Devices mDevices;
    private readonly SDL_Window* mWindow;
    private readonly SDL_GLContextState* mContext;
    private readonly Painter mPainter;
    private readonly bool mIsOnWayland;
    private readonly GCHandle mHandle;
    private World? mWorld;
    private bool mIsShown, mIsPutAway, mIsResting, mIsFullScreen;
    private volatile bool mMustClose;

    public GameWindow(string title, int width = 1280, int height = 720)
    {
        WindowLibrary.Begin();
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO)) throw NoScreen("start it from a desktop, or with --headless to run it without a picture");
        mIsOnWayland = SDL_GetCurrentVideoDriver() == "wayland";
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);        // see Gpu.DrawsInSoftware
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_ALPHA_SIZE, 0);
        // Hidden until there is a picture: it then appears in full screen at once.
        const SDL_WindowFlags FLAGS = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY | SDL_WindowFlags.SDL_WINDOW_HIDDEN;
        mWindow = SDL_CreateWindow(title, width, height, FLAGS);
        if (mWindow is not null) mContext = SDL_GL_CreateContext(mWindow);
        if (mContext is null) throw NoScreen("install the driver of the graphics card, or start with --headless to run without a picture");
        SDL_GL_SetSwapInterval(1);
        SDL_SetWindowMinimumSize(mWindow, LEAST_WIDTH, LEAST_HEIGHT);
        Gpu.Begin();
        mPainter = new();
        mDevices = new(this);
        mHandle = GCHandle.Alloc(this);
        SDL_AddEventWatch(&Watch, GCHandle.ToIntPtr(mHandle));
    }

    private static NoScreenException NoScreen(string advice) => new($"Corvane needs a screen with OpenGL 3.3, and found none ({SDL_GetError()}): {advice}.");

    internal SDL_Window* Handle => mWindow;

    /// <summary>For play scripts: from now on, only they move the window's devices.</summary>
    public IMovableWindow LetScriptPlay() => new ScriptDevices(this, mDevices);

    /// <summary>Covers the whole screen, without changing its resolution.</summary>
    public bool IsFullScreen
    {
        get => mIsFullScreen;
        set
        {
            if (mIsFullScreen != value && SDL_SetWindowFullscreen(mWindow, value)) mIsFullScreen = value;
        }
    }

    /// <summary>Plays the world until the window is closed. The player's devices move it, unless a script does: see <see cref="LetScriptPlay"/>.</summary>
    /// <param name="beforeFrame">Called before each frame of the game; ends the play by answering false.</param>
    /// <param name="isSteady">Every frame counts 1/60 s, however long it took, and none waits for the focus: for plays that must go the same way each time.</param>
    public void Run(World world, Func<bool>? beforeFrame = null, bool isSteady = false)
    {
        bool IsAway() => mIsPutAway || !world.Input.HasFocus && !isSteady;
        mWorld = world;
        world.Input.Source ??= mDevices;
        mPace.Restart();
        while (!mMustClose)
        {
            if (IsAway())
            {
                WaitUntilBack(world, IsAway);
                continue;
            }
            var (frames, seconds) = mPace.Wait();
            for (int i = 0; i < frames; i++)
            {
                if (beforeFrame?.Invoke() == false) return;
                long start = Stopwatch.GetTimestamp();
                Screen.Fit(Size);
                world.Step(isSteady ? 1f / Clock.FRAMES_PER_SECOND : seconds);
                mPace.StepTook(Stopwatch.GetElapsedTime(start).TotalSeconds);
            }
            if (world.IsSceneFitToShow && !mIsPutAway) Draw(world);
        }
    }

    /// <summary>For scripts: frames of 1/60 s as fast as they go, and a picture for each second of the game.</summary>
    public void RunFreely(World world, Func<bool> beforeFrame)
    {
        for (int frame = 0; !mMustClose && beforeFrame(); frame++)
        {
            Screen.Fit(Size);
            world.Step(1f / Clock.FRAMES_PER_SECOND);
            if (frame % Clock.FRAMES_PER_SECOND == 0) Draw(world);
        }
    }

    /// <summary>As if its close button were clicked. Any thread may ask, also while the game rests.</summary>
    public void Close() => mMustClose = true;

    private void WaitUntilBack(World world, Func<bool> isAway)
    {
        world.SetApplicationPaused(mIsResting = true);
        while (isAway() && !mMustClose)
        {
            SDL_WaitEventTimeout(null, NAP);
            Listen(world.Input.Devices);
            if (!world.Input.HasFocus) world.Input.LetGo();      // or a click would be heard when the game goes on
        }
        world.SetApplicationPaused(mIsResting = false);
        mPace.Restart();
    }

    /// <summary>Hears what has happened to the window, and what the player did.</summary>
    internal void Listen(DeviceState devices)
    {
        var events = stackalloc SDL_Event[MOST_EVENTS];
        SDL_PumpEvents();
        while (SDL_PeepEvents(events, MOST_EVENTS, SDL_EventAction.SDL_GETEVENT, (uint)SDL_EVENT_FIRST, (uint)SDL_EVENT_LAST) is > 0 and var count)
        {
            for (int i = 0; i < count; i++)
            {
                Hear(events[i].Type);
                mDevices.Hear(events[i], devices);
            }
        }
    }

    private void Hear(SDL_EventType what)
    {
        switch (what)
        {
            case SDL_EVENT_QUIT: mMustClose = true; break;
            case SDL_EVENT_WINDOW_ENTER_FULLSCREEN or SDL_EVENT_WINDOW_LEAVE_FULLSCREEN:
                mIsFullScreen = what == SDL_EVENT_WINDOW_ENTER_FULLSCREEN;
                SDL_SetWindowMouseGrab(mWindow, mIsFullScreen);      // as long as it has the focus: a blow near the edge must not land on another screen
                break;
            case SDL_EVENT_WINDOW_MINIMIZED: mIsPutAway = true; break;
            case SDL_EVENT_WINDOW_RESTORED or SDL_EVENT_WINDOW_MAXIMIZED: mIsPutAway = false; break;
            // Wayland tells no more than this of a window that it puts away.
            case SDL_EVENT_WINDOW_OCCLUDED or SDL_EVENT_WINDOW_EXPOSED when mIsOnWayland: mIsPutAway = what == SDL_EVENT_WINDOW_OCCLUDED; break;
        }
    }

    /// <summary>
    /// While a player drags an edge of the window, Windows and macOS let no frame go on and only ask for pictures: the world stands still then,
    /// but takes the window's shape. So it does while it rests.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool Watch(nint handle, SDL_Event* e)
    {
        const int IS_DRAGGED = 1;
        if (e->Type is SDL_EVENT_WINDOW_EXPOSED or SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED
            && GCHandle.FromIntPtr(handle).Target is GameWindow { mWorld: { IsSceneFitToShow: true } world } window && (e->window.data1 == IS_DRAGGED || window.mIsResting))
        {
            Screen.Fit(window.Size);
            world.FitScreen();
            window.Draw(world);
        }
        return true;
    }

    /// <summary>Shows the world as it is now, without a step.</summary>
    public void Draw(World world)
    {
        if (!mIsShown) mIsShown = SDL_ShowWindow(mWindow);
        int width, height;
        SDL_GetWindowSizeInPixels(mWindow, &width, &height);
        var window = new Surface(0, 0, 0, width, height);
        var picture = window.Part(PictureArea(new(width, height)));
        if (picture != window)
        {
            window.Use();
            window.Clear(Color.Black);
        }
        mPainter.Draw(world, picture, isOneOfMany: true);
        SDL_GL_SwapWindow(mWindow);
        if (Gpu.DrawsInSoftware) Gl.Finish();            // without a screen, nobody else holds back pictures that are not drawn yet
    }

    /// <summary>Saves the world as it is now as a PNG file: a pixel for each canvas unit, whatever the size of the window.</summary>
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
        var canvas = new Sheet((int)Screen.Size.X, (int)Screen.Size.Y);
        mPainter.Draw(world, canvas.Surface with { TopRowFirst = true }, isOneOfMany: false);
        return canvas;
    }

    // ---- between window and canvas

    /// <summary>In the units of mouse events, which are larger than pixels on dense screens.</summary>
    internal Vector2 Size
    {
        get
        {
            int width, height;
            SDL_GetWindowSize(mWindow, &width, &height);
            return new(width, height);
        }
    }

    internal void Resize(int width, int height)
    {
        SDL_SetWindowSize(mWindow, width, height);
        SDL_SyncWindow(mWindow);
    }

    /// <summary>The largest area in the middle that has the picture's shape: left, bottom, width and height as shares of the window.</summary>
    private static Vector4 PictureArea(Vector2 window)
    {
        var size = Screen.Size * Math.Min(window.X / Screen.Size.X, window.Y / Screen.Size.Y) / window;
        return new((1 - size.X) / 2, (1 - size.Y) / 2, size.X, size.Y);
    }

    /// <param name="share">Of the window's width and height, from its upper left corner.</param>
    internal Vector2 ToCanvas(Vector2 share)
    {
        var area = PictureArea(Size);
        return (new Vector2(share.X, 1 - share.Y) - new Vector2(area.X, area.Y)) / new Vector2(area.Z, area.W) * Screen.Size;
    }

    /// <summary>The way back from <see cref="ToCanvas"/>.</summary>
    internal Vector2 FromCanvas(Vector2 at)
    {
        var area = PictureArea(Size);
        var share = at / Screen.Size * new Vector2(area.Z, area.W) + new Vector2(area.X, area.Y);
        return new(share.X, 1 - share.Y);
    }

    public void Dispose()
    {
        SDL_RemoveEventWatch(&Watch, GCHandle.ToIntPtr(mHandle));
        mHandle.Free();
        mPainter.Dispose();
        mDevices.Dispose();
        SDL_GL_DestroyContext(mContext);
        SDL_DestroyWindow(mWindow);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }
}
