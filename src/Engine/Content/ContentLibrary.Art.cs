namespace Corvane.Engine;

// Pictures and what moves them.
public sealed partial class ContentLibrary
{
    private readonly Dictionary<string, Sprite> mSprites = [];
    private readonly Dictionary<string, Figure> mFigures = [];

    /// <summary>By drawing and group: "hero/face", "ui-frame/panel".</summary>
    public Sprite? FindSprite(string name) => mSprites.GetValueOrDefault(name);

    public Figure? FindFigure(string name) => mFigures.GetValueOrDefault(name);
}
