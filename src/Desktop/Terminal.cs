using System.Runtime.InteropServices;
using Corvane.Engine.Window;

namespace Corvane.Desktop;

/// <summary>Says why the game ends: in the terminal that started it, and to a player who has none in a window.</summary>
internal static partial class Terminal
{
    private const int PARENT_PROCESS = -1, ERROR_STREAM = -12;
    private const string TITLE = "Corvane";

    private static bool sIsMissing;

    /// <summary>Before anything is written: on Windows the published game opens no console, and talks to the one that started it.</summary>
    public static void Join() => sIsMissing = OperatingSystem.IsWindows() && GetStdHandle(ERROR_STREAM) == 0 && AttachConsole(PARENT_PROCESS) == 0;

    /// <param name="isPlayed">By a player; a play script has nobody who could close a window.</param>
    public static void Complain(string sentence, bool isPlayed)
    {
        if (!sIsMissing) Console.Error.WriteLine(sentence);
        if (sIsMissing || isPlayed && Console.IsErrorRedirected) MessageWindow.Show(TITLE, sentence);
    }

    [LibraryImport("kernel32.dll")]
    private static partial nint GetStdHandle(int stream);

    [LibraryImport("kernel32.dll")]
    private static partial int AttachConsole(int process);
}
