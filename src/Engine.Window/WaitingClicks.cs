using System.Runtime.InteropServices;

namespace Corvane.Engine.Window;

/// <summary>
/// Looks into the queue of an X11 window for presses of mouse buttons, before the window library reads it and keeps only the last state of
/// each. Finds nothing on other systems.
/// </summary>
internal static unsafe partial class WaitingClicks
{
    private const int BUTTON_PRESS = 4;                  // the event's type
    private const int BUTTON_AT = 84, EVENT_SIZE = 192;  // bytes, in a 64-bit process

    private static bool sIsPossible = OperatingSystem.IsLinux() && Environment.Is64BitProcess;

    /// <summary>One bit for each <see cref="MouseButton"/>. The events stay in the queue.</summary>
    public static int Peek()
    {
        int buttons = 0;
        byte* unused = stackalloc byte[EVENT_SIZE];
        try
        {
            if (sIsPossible && CurrentDisplay() is not 0 and var display) CheckIfEvent(display, unused, &Note, &buttons);
        }
        catch (TypeLoadException) { sIsPossible = false; }       // no X11 here
        return buttons;
    }

    [UnmanagedCallersOnly]
    private static int Note(nint display, byte* waiting, int* buttons)
    {
        if (*(int*)waiting != BUTTON_PRESS) return 0;
        *buttons |= *(int*)(waiting + BUTTON_AT) switch
        {
            1 => 1 << (int)MouseButton.Left,
            2 => 1 << (int)MouseButton.Middle,
            3 => 1 << (int)MouseButton.Right,
            _ => 0,
        };
        return 0;
    }

    [LibraryImport("libGL.so.1", EntryPoint = "glXGetCurrentDisplay")]
    private static partial nint CurrentDisplay();

    [LibraryImport("libX11.so.6", EntryPoint = "XCheckIfEvent")]
    private static partial int CheckIfEvent(nint display, byte* found, delegate* unmanaged<nint, byte*, int*, int> isWanted, int* argument);
}
