namespace Corvane.Engine;

// Pictures and what moves them.
public sealed partial class ContentLibrary
{
    private readonly Dictionary<string, Sprite> mSprites = [];
    private readonly Dictionary<string, Sprite> mPlaceholders = [];
    private readonly Dictionary<string, Figure> mFigures = [];

    /// <summary>For checks and galleries.</summary>
    public IReadOnlyCollection<string> SpriteNames => mSprites.Keys;
    public IReadOnlyCollection<string> FigureNames => mFigures.Keys;

    /// <summary>The kinds of ground that tiles are drawn of; each lies on those before it. A tile is called "ground-grass/full-0".</summary>
    public IReadOnlyList<string> Grounds { get; private set; } = [];

    /// <summary>By drawing and group: "hero/hook", "ui-frame/panel". The name of the drawing will do when it has a single group.</summary>
    public Sprite? FindSprite(string name) => mSprites.GetValueOrDefault(name);

    /// <summary>What texts show as a sign: its sheet may be left out.</summary>
    public Sprite? FindSign(string name)
    {
        if (FindSprite(name) is { } sprite) return sprite;
        foreach (string sheet in Styles.SignSheets)
            if (FindSprite($"{sheet}/{name}") is { } found) return found;
        return null;
    }

    /// <summary>Like <see cref="FindSprite"/>, but what is missing shows as a magenta square, and the log names it once.</summary>
    public Sprite Sprite(string name)
    {
        if (mSprites.TryGetValue(name, out var sprite) || mPlaceholders.TryGetValue(name, out sprite)) return sprite;
        Log.Error($"there is no sprite \"{name}\"; a magenta square stands for it. Draw the group in content/figures or content/interface, or mend the name");
        return mPlaceholders[name] = MakePlaceholder(name);
    }

    public Figure? FindFigure(string name) => mFigures.GetValueOrDefault(name);

    private void LoadArt(string folder)
    {
        if (!ArtFile.IsIn(folder)) return;                  // tests bring texts alone
        var art = ArtFile.Read(folder);
        Grounds = art.Grounds;
        foreach (var sprite in art.Sprites) mSprites.Add(sprite.Name, sprite);
        foreach (var figure in art.Figures)
        {
            mFigures.Add(figure.Name, figure);
            if (figure.Parts is [{ Sprite: { } only }]) mSprites.TryAdd(figure.Name, only);
        }
    }

    private static Sprite MakePlaceholder(string name)
    {
        Texture magenta = new(1, 1);
        new byte[] { 255, 0, 255, 255 }.CopyTo(magenta.Pixels!, 0);
        return new(name, magenta, new(0, 0, 1, 1), new(64), new(-32, 0));
    }
}
