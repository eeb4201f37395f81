namespace Corvane.Engine;

/// <summary>Writes files so that a crash or a full disk leaves either the old content or the new one, never half of it.</summary>
public static class SafeFile
{
    private const string UNFINISHED = ".new";

    public static void Write(string path, ReadOnlySpan<byte> content)
    {
        if (Path.GetDirectoryName(path) is { Length: > 0 } folder) Directory.CreateDirectory(folder);
        using (var file = new FileStream(path + UNFINISHED, FileMode.Create, FileAccess.Write, FileShare.None))
        {
            file.Write(content);
            file.Flush(flushToDisk: true);
        }
        File.Move(path + UNFINISHED, path, overwrite: true);
    }

    /// <summary>Gives a damaged file another name, so that nothing of it is lost; answers with that name.</summary>
    public static string SetAside(string path)
    {
        string aside = $"{path}.damaged-{DateTime.Now:yyyy-MM-ddTHH-mm-ss}";
        File.Move(path, aside, overwrite: true);
        return aside;
    }
}
