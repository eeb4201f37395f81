namespace Corvane.Desktop;

/// <summary>Writes the log down beside the settings, so that somebody can send it in. The log of the time before is kept too.</summary>
internal sealed class LogFile : IDisposable
{
    private readonly StreamWriter? mFile;
    private readonly Action<LogLine> mConsole = Log.Writer;

    public string Path { get; }

    public LogFile(DataFolder data)
    {
        Path = data.In("log.txt");
        try
        {
            Directory.CreateDirectory(data.Path);
            if (File.Exists(Path)) File.Move(Path, data.In("log.before.txt"), overwrite: true);
            mFile = new(Path) { AutoFlush = true };
            Log.Writer = Write;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Log.Warning($"no log is written: {e.Message}"); }
    }

    private void Write(LogLine line)
    {
        mConsole(line);
        mFile!.WriteLine($"{DateTime.Now:HH:mm:ss} {line.Level,-7} {line.Text}");
    }

    public void Dispose()
    {
        Log.Writer = mConsole;
        mFile?.Dispose();
    }
}
