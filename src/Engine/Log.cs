namespace Corvane.Engine;

/// <summary>Info is for developers who ask for it; the others are for players, too, who find there what they can do something about.</summary>
public enum LogLevel { Info, Notice, Warning, Error }

public readonly record struct LogLine(LogLevel Level, string Text);

/// <summary>
/// The game's log. One line says what is wrong, where, and what to do. Errors are remembered, since tests and play scripts
/// fail on those they did not expect.
/// </summary>
public static class Log
{
    private const int MAX_REMEMBERED = 1000;
    private static readonly List<string> sErrors = [];
    private static readonly Lock sLock = new();

    /// <summary>Who writes the lines down; the standard error stream unless told otherwise.</summary>
    public static Action<LogLine> Writer { get; set; } = line =>
        Console.Error.WriteLine(line.Level <= LogLevel.Notice ? line.Text : $"{line.Level.ToString().ToLowerInvariant()}: {line.Text}");

    /// <summary>For those who listen beside the writer. It is raised on the thread that logs.</summary>
    public static event Action<LogLine>? Written;

    public static string[] Errors
    {
        get { lock (sLock) return [.. sErrors]; }
    }

    public static void Info(string text) => Write(LogLevel.Info, text);
    public static void Notice(string text) => Write(LogLevel.Notice, text);
    public static void Warning(string text) => Write(LogLevel.Warning, text);
    public static void Error(string text) => Write(LogLevel.Error, text);
    public static void Error(string what, Exception e) => Write(LogLevel.Error, $"{what}: {e.GetType().Name}: {e.Message}\n{e.StackTrace}");

    /// <summary>Tests that provoke errors take them off the list, so that only the others count.</summary>
    public static string[] TakeErrors()
    {
        lock (sLock)
        {
            string[] taken = [.. sErrors];
            sErrors.Clear();
            return taken;
        }
    }

    private static void Write(LogLevel level, string text)
    {
        lock (sLock)
        {
            if (level == LogLevel.Error && sErrors.Count < MAX_REMEMBERED) sErrors.Add(text);
            Writer(new(level, text));
            Written?.Invoke(new(level, text));
        }
    }
}
