/*
 * Paints changed drawings onto texture pages and writes the art file that describes sprites and
 * figures. Run cuts the pictures, has one atlas per drawing painted in parallel, and then makes
 * sprites from the places the cache remembers. Figures need those sprites, so they are read after
 * them. ArtCheck also calls Cut and ReadFigures, so a change to either affects the check too.
 */
using System.Collections.Concurrent;

namespace Corvane.Content.Art;

/// <summary>Turns the drawings and clips of content/ into texture pages, sprites and figures.</summary>
public static class ArtBuild
{
    private const int TELL_EVERY = 500;                   // pictures; a first build paints some 3000

    /// <summary>Only what has changed is painted again.</summary>
    /// <param name="memory">A folder for what this build wants to know next time.</param>
    public static void Run(string source, string output, string memory, Mistakes mistakes, Action<string> say)
    {
        // Without drawings the build ends here and leaves earlier pages and the cache as they are.
        if (Drawings.Read(source, mistakes) is not { } drawings) return;
        var pictures = Cut(drawings, mistakes);
        string pages = Directory.CreateDirectory(Path.Combine(output, ArtFile.PAGES)).FullName;
        ArtCache painted = new(Path.Combine(memory, "art.json"), pages);
        int count = 0;
        Parallel.ForEach(pictures.GroupBy(p => p.Drawing.Name, p => p.Picture), atlas => new Atlas(atlas.Key, pages, painted).Build([.. atlas], () =>
        {
            // Several threads call this. Each increment yields its own number, so every multiple
            // of 500 is told once.
            if (Interlocked.Increment(ref count) % TELL_EVERY == 0) say($"{count} pictures painted");
        }));
        // Saving also forgets atlases whose drawings are gone, which the deletion of pages at the
        // end relies on.
        painted.Save(pictures.Select(p => p.Drawing.Name));

        Dictionary<string, Texture> textures = [];
        // Each picture must have a place in the cache by now. Those of zero width give no sprite,
        // and two sprites of one name would throw.
        var sprites = pictures.Select(p => MakeSprite(p.Picture, painted.Find(p.Drawing.Name, p.Picture)!, textures)).OfType<Sprite>().ToDictionary(s => s.Name);
        new ArtFile([.. sprites.Values], [.. ReadFigures(drawings, sprites, mistakes).Select(f => f.Figure), .. ReadScreens(source, mistakes)]) { Grounds = drawings.Grounds }.Write(output);
        // Pages that no remembered picture lies on are deleted last, once the new art file is
        // written.
        foreach (string page in Directory.GetFiles(pages).Except(painted.Pages.Select(p => Path.Combine(pages, p)))) File.Delete(page);
    }

    /// <summary>
    /// AsOrdered keeps the drawings' order although they are cut in parallel. Groups that yield no
    /// SVG are dropped.
    /// </summary>
    internal static (Drawing Drawing, Picture Picture)[] Cut(Drawings drawings, Mistakes mistakes)
    {
        return [.. drawings.All.Where(d => !d.IsForCopiesOnly).AsParallel().AsOrdered().SelectMany(drawing => drawing.Groups
            .Select(group => (drawing, Picture: Picture.Of(drawings, drawing, group, mistakes)))).Where(p => p.Picture.Svg.Length > 0)];
    }

    private static Sprite? MakeSprite(Picture picture, Placed place, Dictionary<string, Texture> textures)
    {
        if (place.Width == 0) return null;
        // Sprites on the same page share one Texture object.
        if (!textures.TryGetValue(place.Page, out var texture)) textures[place.Page] = texture = new(place.PageWidth, place.PageHeight, place.Page);
        // Drawings count downwards, the game upwards.
        Vector4 Upwards(Vector4 box) => new(box.X - picture.Pivot.X, picture.Pivot.Y - box.Y - box.W, box.X + box.Z - picture.Pivot.X, picture.Pivot.Y - box.Y);
        // Without a cut of its own, the box is the painted place turned from pixels into the
        // drawing's units: 64 pixels at 2 per unit are 32.
        var box = picture.Cut ?? new Vector4(place.Left, place.Top, place.Width, place.Height) / picture.Pixels;
        // The edge is taken off on each side and the rest becomes a share of the page: X = 100,
        // Width = 50 and Edge = 2 on a page 1000 wide give 0.102 to 0.148.
        var uv = new Vector4(place.X + place.Edge, place.Y + place.Edge, place.X + place.Width - place.Edge, place.Y + place.Height - place.Edge)
            / new Vector4(place.PageWidth, place.PageHeight, place.PageWidth, place.PageHeight);
        // A box at (10, 20), 30 wide and 40 high, with its pivot at (25, 60), becomes left -15,
        // bottom 0, right 15, top 40.
        var corner = Upwards(box);
        // The border's second and fourth values change places for the same reason: (1, 2, 3, 4)
        // becomes (1, 4, 3, 2).
        return new(picture.Name, texture, uv, new(box.Z, box.W), new(corner.X, corner.Y))
        {
            Border = new(picture.Border.X, picture.Border.W, picture.Border.Z, picture.Border.Y),
            Field = picture.Field is { } field ? Upwards(field) : default,
            Frames = picture.Frames,
        };
    }

    /// <summary>All drawings but sheets are figures, even if they have a single part and never move.</summary>
    internal static (Drawing Drawing, ClipFile? Clips, Figure Figure)[] ReadFigures(Drawings drawings, Dictionary<string, Sprite> sprites, Mistakes mistakes)
    {
        // Drawings may share a clip file. GetOrAdd can run its factory twice when threads meet,
        // but the Lazy it keeps reads the file once, so its mistakes aren't added twice.
        ConcurrentDictionary<string, Lazy<ClipFile>> files = [];
        return [.. drawings.All.Where(d => !d.IsForCopiesOnly && !d.IsSheet).AsParallel().AsOrdered().Select(drawing =>
        {
            var clips = drawings.ClipFileOf(drawing, mistakes) is { } file ? files.GetOrAdd(file, f => new(() => new(f, mistakes))).Value : null;
            return (drawing, clips, new FigureReader(drawing, sprites, mistakes).Read(clips?.Clips ?? []));
        })];
    }

    /// <summary>Screens may have clips that move their elements. The game finds the parts itself: they are whatever the screen says.</summary>
    private static IEnumerable<Figure> ReadScreens(string source, Mistakes mistakes)
    {
        string folder = Path.Combine(source, "interface", "screens");
        if (!Directory.Exists(folder)) yield break;
        // Ordinal order doesn't depend on the machine's language. A file without clips yields no
        // figure.
        foreach (string file in Directory.GetFiles(folder, "*.json").Order(StringComparer.Ordinal))
            if (new ClipFile(file, mistakes, isScreen: true).Clips is { Count: > 0 } clips)
                yield return new($"screen/{Path.GetFileNameWithoutExtension(file)}", [], clips);
    }
}
