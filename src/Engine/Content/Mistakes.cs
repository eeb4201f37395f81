namespace Corvane.Engine;

/// <summary>Something wrong in a content file: where, what, and what was probably meant.</summary>
public readonly record struct Mistake(string File, int Line, int Column, string Text)
{
    public override string ToString() => $"{File}:{Line}:{Column}: {Text}";
}

/// <summary>All mistakes found so far. Reading goes on after each, so that one run names them all.</summary>
internal sealed class Mistakes
{
    private readonly List<Mistake> mFound = [];

    /// <summary>Told of each mistake at once; the running game logs them.</summary>
    public Action<Mistake>? Found { get; set; }

    public Mistake[] All
    {
        get { lock (mFound) return [.. mFound.Distinct().OrderBy(m => m.File, StringComparer.Ordinal).ThenBy(m => m.Line).ThenBy(m => m.Column)]; }
    }

    public void Add(ContentNode node, string text) => Add(node.File, node.At, text);

    /// <summary>For code that broke on what is written there. That is a mistake of its place like any other, and the rest is still read.</summary>
    public void Add(ContentNode node, string name, Exception e) =>
        Add(node, $"{name}: {e.TargetSite?.DeclaringType?.Name}.{e.TargetSite?.Name} can't work with this: {e.Message}");

    public void Add(ContentFile file, int at, string text)
    {
        var (line, column) = file.Place(at);
        var mistake = new Mistake(file.Name, line, column, text);
        lock (mFound) mFound.Add(mistake);
        Found?.Invoke(mistake);
    }
}
