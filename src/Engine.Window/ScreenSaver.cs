using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Corvane.Engine.Window;

/// <summary>Keeps the screen from going dark: no system takes a gamepad for a sign of life.</summary>
internal static partial class ScreenSaver
{
    private const uint FROM_NOW_ON = 0x80000000, NEEDS_SCREEN = 2;

    public static void Forbid()
    {
        if (OperatingSystem.IsWindows()) SetThreadExecutionState(FROM_NOW_ON | NEEDS_SCREEN);
        else if (OperatingSystem.IsMacOS()) Run("caffeinate", "-d", "-w", $"{Environment.ProcessId}");
        else if (IsDesktop("GNOME")) Run("gnome-session-inhibit", ["--inhibit", "idle", .. UntilTheGameEnds]);
        else if (IsDesktop("KDE")) Run("kde-inhibit", ["--screenSaver", .. UntilTheGameEnds]);
    }

    private static string[] UntilTheGameEnds => ["tail", $"--pid={Environment.ProcessId}", "-f", "/dev/null"];

    private static bool IsDesktop(string name) => Environment.GetEnvironmentVariable("XDG_CURRENT_DESKTOP")?.Contains(name) == true;

    private static void Run(string program, params string[] arguments)
    {
        try { Process.Start(new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true, RedirectStandardError = true })?.Dispose(); }
        catch (Win32Exception) { }                       // the screen may go dark, then
    }

    [LibraryImport("kernel32.dll")]
    private static partial uint SetThreadExecutionState(uint state);
}
