namespace Corvane.Engine;

/// <summary>Everything that people wrote and drew for the game, by name: templates, data assets, scenes, sprites, figures.</summary>
public sealed partial class ContentLibrary
{
    private readonly Dictionary<string, Template> mTemplates = [];
    private readonly Dictionary<string, Asset> mAssets = [];

    /// <summary>For tests that bring their own objects.</summary>
    public static ContentLibrary Empty => new();

    public Template? FindTemplate(string name) => mTemplates.GetValueOrDefault(name);

    public T? FindAsset<T>(string name) where T : Asset => mAssets.GetValueOrDefault(name) as T;
}
