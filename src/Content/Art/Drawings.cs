/*
 * Loads the palette, the kinds of ground and the SVG files below two folders, and keeps a drawing
 * for each under a unique name. Read is the only way to an instance: it reads the SVG files in
 * parallel, then adds the drawings made for the kinds of ground. Both go through the same Add
 * methods, which also make the regional variants and report names that are taken.
 */
using System.Collections.Concurrent;
using System.Xml;
using System.Xml.Linq;

namespace Corvane.Content.Art;

/// <summary>All drawings of content/ by name. Folders below figures/ and interface/ only keep them in order.</summary>
internal sealed class Drawings
{
    /// <summary>
    /// Concurrent because Read adds to it from several threads.
    /// </summary>
    private readonly ConcurrentDictionary<string, Drawing> mByName = [];

    private Drawings(Palette palette) => Palette = palette;

    public Palette Palette { get; }

    /// <summary>
    /// Sorted by name, so that the order does not depend on which thread finished first.
    /// </summary>
    public IEnumerable<Drawing> All => mByName.Values.OrderBy(d => d.Name, StringComparer.Ordinal);

    /// <summary>Kinds of ground, the lowest first.</summary>
    public IReadOnlyList<string> Grounds { get; private init; } = [];

    public Drawing? Find(string name) => mByName.GetValueOrDefault(name);

    /// <summary>Clips lie beside their drawing. Drawings that move alike share those of one of them: data-clips names it.</summary>
    public string? ClipFileOf(Drawing drawing, Mistakes mistakes)
    {
        string? like = (string?)drawing.Root.Attribute("data-clips");
        if (like is not null && Find(like) is null) mistakes.Add(drawing.File, 1, $"data-clips names a drawing \"{like}\" that doesn't exist");
        // The clip file has the drawing's path with another extension: wolf.svg goes with
        // wolf.json. If data-clips is missing or names no drawing, the drawing's own path is used.
        string file = Path.ChangeExtension((Find(like ?? "") ?? drawing).File, ".json");
        return File.Exists(file) ? file : null;
    }

    /// <summary>Null when there are no colours or no kinds of ground to draw with.</summary>
    public static Drawings? Read(string content, Mistakes mistakes)
    {
        string ground = Path.Combine(content, "ground.json");
        var colours = JsonLines.Read<Dictionary<string, string>>(Path.Combine(content, "palette.json"), mistakes);
        var kinds = JsonLines.Read<OrderedDictionary<string, GroundKind>>(ground, mistakes);
        // Tested only after both files are read, so that mistakes in either are reported in one
        // run.
        if (colours is null || kinds is null) return null;
        Drawings drawings = new(new(colours)) { Grounds = [.. kinds.Keys] };
        // Folders that don't exist are left out, since listing their files would throw.
        string[] folders = [.. new[] { "figures", "interface" }.Select(f => Path.Combine(content, f)).Where(Directory.Exists)];
        Parallel.ForEach(folders.SelectMany(f => Directory.EnumerateFiles(f, "*.svg", SearchOption.AllDirectories)), file =>
        {
            bool isInterface = Path.GetRelativePath(content, file).StartsWith("interface");
            try
            {
                // Without SetLineInfo the elements would carry no line numbers, and Drawing.Line
                // could not tell where a mistake is.
                drawings.Add(file, isInterface, XElement.Load(file, LoadOptions.SetLineInfo), mistakes);
            }
            catch (XmlException e)
            {
                // A file that is not well-formed is reported and left out; the others are still
                // read.
                mistakes.Add(file, e.LineNumber, e.Message);
            }
        });
        foreach (var (name, kind) in kinds)
            if (GroundSheets.KnowsMarks(kind.Marks)) drawings.Add(ground, isInterface: false, GroundSheets.Draw(name, kind), mistakes);
            else mistakes.Add(ground, 0, $"\"{name}\" has marks \"{kind.Marks}\", which nobody has drawn: the head of the file names them");
        return drawings;
    }

    private void Add(string file, bool isInterface, XElement root, Mistakes mistakes)
    {
        string name = (string?)root.Attribute("id") ?? Path.GetFileNameWithoutExtension(file);
        Add(new(name, file, isInterface, root, mistakes), mistakes);
        // The same plant grows in other regions with their leaves: "tree" is there "tree-swamp".
        string own = (string?)root.Attribute("data-leaves") ?? "";
        // With data-regions="swamp snow", "tree" also yields "tree-swamp" and "tree-snow". They
        // share one XElement, so a change to it shows in all of them; only name and Dress differ.
        foreach (string region in ((string?)root.Attribute("data-regions") ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries))
            Add(new($"{name}-{region}", file, isInterface, root, mistakes) { Dress = ColourSwap.LeavesOf(region, own) }, mistakes);
    }

    /// <summary>
    /// The first drawing of a name stays. Among SVG files, which one comes first depends on the
    /// threads.
    /// </summary>
    private void Add(Drawing drawing, Mistakes mistakes)
    {
        if (!mByName.TryAdd(drawing.Name, drawing))
            mistakes.Add(drawing.File, 0, $"there is another drawing \"{drawing.Name}\": {mByName[drawing.Name].File}; names are unique in all folders");
    }
}
