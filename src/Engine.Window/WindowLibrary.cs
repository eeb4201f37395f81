using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Corvane.Engine.Window;

/// <summary>Sets up SDL, which knows the windows, devices and loudspeakers of every system.</summary>
internal static unsafe class WindowLibrary
{
    private static bool sHasBegun;

    /// <summary>Before anything else is asked of it; once is enough.</summary>
    public static void Begin()
    {
        if (sHasBegun) return;
        sHasBegun = true;
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1"u8);             // the program itself answers requests to end
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8);             // a finger is no mouse,
        SDL_SetHint(SDL_HINT_PEN_TOUCH_EVENTS, "0"u8);               // and a pen is one, but no finger
        SDL_SetAppMetadata("Corvane", (string?)null, "corvane");
        SDL_SetLogPriorities(SDL_LogPriority.SDL_LOG_PRIORITY_WARN);
        SDL_SetLogOutputFunction(&Hear, 0);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Hear(nint unused, int category, SDL_LogPriority priority, byte* text) => Log.Warning(Marshal.PtrToStringUTF8((nint)text) ?? "");
}
