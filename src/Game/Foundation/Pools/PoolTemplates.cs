using System.Reflection;

namespace vorel.Utils;

/// <summary>
/// The templates of pooled objects. A missing one is an error of the content check; in play it is logged, and a placeholder with
/// the right component lets the game go on.
/// </summary>
public static class PoolTemplates
{
    private static readonly Dictionary<string, Template?> sPlaceholders = [];

    static PoolTemplates() => ProcessState.OnReset(sPlaceholders.Clear);

    public static Template? Find(string path)
    {
        if (World.Current.Content.FindTemplate(path) is { } template) return template;
        if (sPlaceholders.TryGetValue(path, out var placeholder)) return placeholder;
        placeholder = MakePlaceholder(path);
        sPlaceholders[path] = placeholder;
        Log.Error(placeholder is null
            ? $"No template \"{path}\", and no pooled class names it: its pool stays empty"
            : $"No template \"{path}\": a placeholder takes its place; write it in content/templates");
        return placeholder;
    }

    /// <summary>Paths that pooled classes name and content lacks.</summary>
    public static IEnumerable<string> Missing(ContentLibrary content)
    {
        foreach (var reference in PoolDatabaseAsset.Instance.AllReferences())
            if (content.FindTemplate(reference.Path) is null) yield return reference.Path;
    }

    private static Template? MakePlaceholder(string path)
    {
        foreach (var type in typeof(PoolTemplates).Assembly.GetTypes())
        {
            if (type.GetCustomAttribute<PoolElementDescriptorAttribute>(false)?.Path != path) continue;
            var root = new SceneObject(path[(path.LastIndexOf('/') + 1)..]);
            root.Add<PoolElement>();
            root.Add(type);
            return new(path, root);
        }
        return null;
    }
}
