namespace Corvane.Engine.Window.Tests;

/// <summary>For tests that look at what the graphics card made. They are left out where there is no screen.</summary>
public sealed class ScreenFactAttribute : FactAttribute
{
    private static readonly string[] sScreens = ["DISPLAY", "WAYLAND_DISPLAY", "SDL_VIDEO_DRIVER"];

    public ScreenFactAttribute()
    {
        bool hasScreen = !OperatingSystem.IsLinux() || sScreens.Any(name => Environment.GetEnvironmentVariable(name) is { Length: > 0 });
        if (!hasScreen || OperatingSystem.IsMacOS()) Skip = "needs a screen: set SDL_VIDEO_DRIVER=offscreen";
    }
}

/// <summary>One window for all tests of a class, opened by the first that looks.</summary>
public sealed class SharedWindow : IDisposable
{
    private GameWindow? mWindow;

    public GameWindow Window => mWindow ??= new("test", 640, 400);

    public void Dispose() => mWindow?.Dispose();
}
