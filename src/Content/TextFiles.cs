namespace Corvane.Content;

/// <summary>Copies what the game reads as it was written: scenes, templates, data, texts, screens.</summary>
internal static class TextFiles
{
    /// <summary>Folders of content/ that others turn into something else.</summary>
    private static readonly string[] sBuilt = ["figures", "sounds", "music"];

    public static void Copy(string source, string output)
    {
        foreach (string folder in Directory.GetDirectories(source).Where(f => !sBuilt.Contains(Path.GetFileName(f))))
        {
            string to = Path.Combine(output, Path.GetFileName(folder));
            HashSet<string> wanted = [.. Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories).Where(IsText).Select(f => Path.GetRelativePath(folder, f))];
            foreach (string file in wanted) CopyIfNewer(Path.Combine(folder, file), Path.Combine(to, file));
            if (!Directory.Exists(to)) continue;
            foreach (string old in Directory.EnumerateFiles(to, "*", SearchOption.AllDirectories))
                if (!wanted.Contains(Path.GetRelativePath(to, old))) File.Delete(old);
        }
    }

    // Clips have gone into the figures: the files beside a drawing.
    private static bool IsText(string file) => Path.GetExtension(file) is ".json" or ".csv" or ".txt" && !File.Exists(Path.ChangeExtension(file, ".svg"));

    private static void CopyIfNewer(string from, string to)
    {
        if (File.Exists(to) && File.GetLastWriteTimeUtc(from) == File.GetLastWriteTimeUtc(to)) return;
        Directory.CreateDirectory(Path.GetDirectoryName(to)!);
        File.Copy(from, to, overwrite: true);
    }
}
