/*
 * Finds parts and pictures that drawings or clips name but the figures don't have. Run cuts the
 * pictures and reads the figures with ArtBuild's own methods, so the check sees what the build
 * would see, but it writes no pages. CheckLent and CheckClips then look at one figure at a time,
 * and FindLonelyClips goes through the folder by itself. What they find goes into the Mistakes
 * handed in.
 */
namespace Corvane.Content.Art;

/// <summary>Holds drawings and clips against each other.</summary>
internal static class ArtCheck
{
    /// <summary>
    /// Clips may use this name without a check, as CheckClips leaves it out.
    /// </summary>
    private const string ROOT = "root";

    public static void Run(string source, Mistakes mistakes)
    {
        if (Drawings.Read(source, mistakes) is not { } drawings) return;
        Texture nothing = new(1, 1);
        // Only the sprites' names matter here, so they share one blank texture and have empty
        // measures.
        var sprites = ArtBuild.Cut(drawings, mistakes).ToDictionary(p => p.Picture.Name, p => new Sprite(p.Picture.Name, nothing, default, default, default));
        // Takes the second piece of each name, "slug/eye" giving "eye", so every name needs a
        // slash. CanShow asks this set about parts that have no pictures.
        HashSet<string> shown = [.. sprites.Keys.Select(name => name.Split('/')[1])];
        foreach (var (drawing, clips, figure) in ArtBuild.ReadFigures(drawings, sprites, mistakes))
        {
            CheckLent(drawing, figure, mistakes);
            if (clips is not null) CheckClips(clips, figure, shown, mistakes);
        }
        FindLonelyClips(source, mistakes);
    }

    /// <summary>
    /// The attribute may list several parts separated by spaces, and each is looked up. A group
    /// without it lends to none.
    /// </summary>
    private static void CheckLent(Drawing drawing, Figure figure, Mistakes mistakes)
    {
        foreach (var group in drawing.Groups)
            foreach (string owner in ((string?)group.Attribute("data-part") ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries))
                if (figure.IndexOf(owner) < 0)
                    mistakes.Add(drawing.File, Drawing.Line(group), $"\"{group.Attribute("id")?.Value}\" is a picture of the part \"{owner}\", which doesn't exist");
    }

    private static void CheckClips(ClipFile clips, Figure figure, HashSet<string> shown, Mistakes mistakes)
    {
        // The same pair of part and sprite is reported once, at its first use, however many clips
        // repeat it.
        foreach (var (line, name, sprite) in clips.Uses.Where(use => use.Part != ROOT).DistinctBy(use => (use.Part, use.Sprite)))
        {
            // A negative place means the part is missing, and then its picture isn't asked about.
            // An empty or absent sprite needs no picture.
            int place = figure.IndexOf(name);
            if (place < 0) mistakes.Add(clips.Path, line, $"the drawing {figure.Name} has no part \"{name}\"");
            else if (sprite is { Length: > 0 } && !CanShow(figure.Parts[place], sprite, shown))
                mistakes.Add(clips.Path, line, $"the part \"{name}\" of {figure.Name} has no picture \"{sprite}\"");
        }
    }

    /// <summary>A part without pictures of its own shows those of whatever drawing is hung on it.</summary>
    private static bool CanShow(FigurePart part, string sprite, HashSet<string> shown) =>
        part.Sprites.Count == 0 && part.Sprite is null ? shown.Contains(sprite) : part.Sprites.ContainsKey(sprite) || part.Name == sprite;

    private static void FindLonelyClips(string source, Mistakes mistakes)
    {
        // Searches subfolders too and expects the drawing in the same folder: slug.json needs
        // slug.svg. The folder "figures" must exist, or GetFiles throws.
        foreach (string file in Directory.GetFiles(Path.Combine(source, "figures"), "*.json", SearchOption.AllDirectories))
            if (!File.Exists(Path.ChangeExtension(file, ".svg"))) mistakes.Add(file, 0, $"these clips have no drawing: {Path.GetFileNameWithoutExtension(file)}.svg belongs beside them");
    }
}
