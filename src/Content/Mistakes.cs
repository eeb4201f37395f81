namespace Corvane.Content;

/// <summary>
/// What is wrong in content/, collected so that one run names everything. The lines have the form that build tools understand:
/// editors and CI lead to the place.
/// </summary>
public sealed class Mistakes
{
    private readonly SortedSet<(string File, int Line, int Column, string Text)> mFound = [];

    public int Count
    {
        get { lock (mFound) return mFound.Count; }
    }

    /// <param name="line">Counted from 1; 0 when the whole file is meant.</param>
    /// <param name="text">What is wrong, and what to write instead.</param>
    /// <param name="column">Counted from 1; 0 when it isn't known.</param>
    public void Add(string file, int line, string text, int column = 0)
    {
        lock (mFound) mFound.Add((file, line, column, text));
    }

    public void AddAll(Mistakes others)
    {
        lock (mFound) mFound.UnionWith(others.mFound);
    }

    public void Write(TextWriter to)
    {
        lock (mFound)
            foreach (var (file, line, column, text) in mFound)
                to.WriteLine($"{Path.GetRelativePath(Directory.GetCurrentDirectory(), file)}{(column > 0 ? $"({line},{column})" : line > 0 ? $"({line})" : "")}: error: {text}");
    }
}
