namespace Corvane.Content;

/// <summary>
/// What is wrong in content/, collected so that one run names everything. The lines have the form that build tools understand:
/// editors and CI lead to the place.
/// </summary>
public sealed class Mistakes
{
    private readonly SortedSet<(string File, int Line, string Text)> mFound = [];

    public int Count
    {
        get { lock (mFound) return mFound.Count; }
    }

    /// <param name="line">Counted from 1; 0 when the whole file is meant.</param>
    /// <param name="text">What is wrong, and what to write instead.</param>
    public void Add(string file, int line, string text)
    {
        lock (mFound) mFound.Add((file, line, text));
    }

    public void Write(TextWriter to)
    {
        lock (mFound)
            foreach (var (file, line, text) in mFound)
                to.WriteLine($"{Path.GetRelativePath(Directory.GetCurrentDirectory(), file)}{(line > 0 ? $"({line})" : "")}: error: {text}");
    }
}
