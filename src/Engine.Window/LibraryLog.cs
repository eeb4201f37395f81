using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Corvane.Engine.Window;

/// <summary>Brings complaints of the window library into the game's log, and notices when it finds nothing to draw on.</summary>
internal static unsafe partial class LibraryLog
{
    private const int NO_SCREEN_EXIT_CODE = 3;
    private const string NO_SCREEN = "Corvane needs a screen with OpenGL 3.3, and found none";

    // Its codes for: no OpenGL, not in this version, not in this format.
    private static readonly string[] sFatal = ["Failed to initialize", "Error: 65542", "Error: 65543", "Error: 65545"];

    public static void Begin()
    {
        if (OperatingSystem.IsLinux() && !HasDisplay())
            throw new NoScreenException(NO_SCREEN + ": start it from a desktop, or with --headless to run it without a picture.");
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetTraceLogCallback(&Hear);
    }

    private static bool HasDisplay()
    {
        // It stays open: a virtual screen starts anew when its last visitor leaves, and would turn the window away.
        try { return XOpenDisplay(null) != 0; }
        catch (DllNotFoundException) { return false; }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Hear(int level, sbyte* text, sbyte* values)
    {
        string message = Logging.GetLogMessage((nint)text, (nint)values);
        // The library would go on without a window and crash in its next line.
        if (!Raylib.IsWindowReady() && sFatal.Any(message.Contains))
        {
            Log.Error(NO_SCREEN + ": install the driver of the graphics card, or start with --headless to run without a picture.");
            Environment.Exit(NO_SCREEN_EXIT_CODE);
        }
        Log.Warning(message);
    }

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XOpenDisplay(string? name);
}
