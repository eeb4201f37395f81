using System.Text;
using System.Text.RegularExpressions;

namespace Corvane.Desktop;

/// <summary>Writes the log down beside the settings, so that somebody can send it in. The log of the time before is kept too.</summary>
internal sealed partial class LogFile : IDisposable
{
    private readonly FileStream? mFile;
    private readonly Action<LogLine> mConsole = Log.Writer;
    private readonly LogLevel mLowest;

    public string Path { get; }

    [GeneratedRegex("</?(b|color(=[^>]*)?)>")]
    private static partial Regex ColorTags { get; }

    /// <param name="hasDetails">Also what only developers can use.</param>
    public LogFile(DataFolder data, bool hasDetails)
    {
        mLowest = hasDetails ? LogLevel.Info : LogLevel.Notice;
        Path = data.In("log.txt");
        Log.Writer = Write;
        try
        {
            Directory.CreateDirectory(data.Path);
            if (File.Exists(Path)) File.Move(Path, data.In("log.before.txt"), overwrite: true);
            mFile = new(Path, FileMode.Create, FileAccess.Write, FileShare.Read, bufferSize: 0);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Log.Warning($"no log is written: {e.Message}"); }
    }

    private void Write(LogLine line)
    {
        if (line.Level < mLowest) return;
        line = line with { Text = ColorTags.Replace(line.Text, "") };
        try
        {
            mConsole(line);
            mFile?.Write(Encoding.UTF8.GetBytes($"{DateTime.Now:HH:mm:ss} {line.Level,-7} {line.Text}{Environment.NewLine}"));
        }
        catch (IOException) { }                          // a full disk costs the line, not the game
    }

    public void Dispose()
    {
        Log.Writer = mConsole;
        mFile?.Dispose();
    }
}
