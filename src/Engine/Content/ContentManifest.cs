namespace Corvane.Engine;

/// <summary>The files of the built content with their lengths, so that a broken download or copy is noticed at the start and named.</summary>
public static class ContentManifest
{
    private const string FILE = "manifest.txt", END = "end";

    /// <summary>Folders that begin with a dot belong to the build, and are left out.</summary>
    public static void Write(string folder)
    {
        var files = Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories).Select(file => Path.GetRelativePath(folder, file).Replace('\\', '/'));
        var lines = files.Where(file => file != FILE && file[0] != '.').Order(StringComparer.Ordinal).Select(file => $"{LengthOf(folder, file)} {file}");
        File.WriteAllLines(Path.Combine(folder, FILE), [.. lines, END]);
    }

    /// <exception cref="ContentException">A file is missing or has another length.</exception>
    public static void Verify(string folder)
    {
        if (LengthOf(folder, FILE) < 0 || File.ReadAllLines(Path.Combine(folder, FILE)) is not [.. var lines, END]) throw Broken(folder, FILE);
        foreach (string line in lines)
        {
            if (line.Split(' ', 2) is not [var length, var file]) throw Broken(folder, FILE);
            if (length != $"{LengthOf(folder, file)}") throw Broken(folder, file);
        }
    }

    private static long LengthOf(string folder, string file) => new FileInfo(Path.Combine(folder, file)) is { Exists: true } found ? found.Length : -1;

    internal static ContentException Broken(string folder, string file) =>
        new($"The game's file {Path.Combine(folder, file)} is {(LengthOf(folder, file) < 0 ? "missing" : "damaged")}: "
            + (ContentLibrary.IsPublished ? "install the game again." : $"delete {folder} and build again."));
}
