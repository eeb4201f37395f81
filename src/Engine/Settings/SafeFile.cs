namespace Corvane.Engine;

/// <summary>Writes files so that a crash or a full disk leaves either the old content or the new one, never half of it.</summary>
public static class SafeFile
{
    private const string UNFINISHED = ".new";

    public static void Write(string path, ReadOnlySpan<byte> content)
    {
        if (Path.GetDirectoryName(path) is { Length: > 0 } folder) Directory.CreateDirectory(folder);
        try
        {
            using (var file = new FileStream(path + UNFINISHED, FileMode.Create, FileAccess.Write, FileShare.None))
            {
                file.Write(content);
                file.Flush(flushToDisk: true);
            }
            File.Move(path + UNFINISHED, path, overwrite: true);
        }
        catch
        {
            Discard(path + UNFINISHED);
            throw;
        }
    }

    /// <summary>Half a file on a full disk would take the last room from smaller ones.</summary>
    private static void Discard(string unfinished)
    {
        try { File.Delete(unfinished); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { }       // the failure before this one says more
    }

    /// <summary>Gives a damaged file another name, so that nothing of it is lost; answers with that name.</summary>
    public static string SetAside(string path)
    {
        string aside = $"{path}.damaged-{DateTime.Now:yyyy-MM-ddTHH-mm-ss}";
        File.Move(path, aside, overwrite: true);
        return aside;
    }
}
