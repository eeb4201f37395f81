using System.Runtime.InteropServices;

namespace Corvane.Desktop;

/// <summary>On Windows the published game opens no console. It talks to the one that started it, and to a player who has none in a box.</summary>
internal static partial class Terminal
{
    private const int PARENT_PROCESS = -1, ERROR_STREAM = -12;
    private const uint ERROR_ICON = 0x10;

    private static bool sIsMissing;

    /// <summary>Before anything is written.</summary>
    public static void Join() => sIsMissing = OperatingSystem.IsWindows() && GetStdHandle(ERROR_STREAM) == 0 && AttachConsole(PARENT_PROCESS) == 0;

    public static void Complain(string sentence)
    {
        if (sIsMissing) MessageBoxW(0, sentence, "Corvane", ERROR_ICON);
        else Console.Error.WriteLine(sentence);
    }

    [LibraryImport("kernel32.dll")]
    private static partial nint GetStdHandle(int stream);

    [LibraryImport("kernel32.dll")]
    private static partial int AttachConsole(int process);

    [LibraryImport("user32.dll", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBoxW(nint owner, string text, string caption, uint type);
}
