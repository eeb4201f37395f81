using System.Reflection;

namespace vorel.Utils;

/// <summary>
/// The templates of pooled objects. One that nobody has made yet is replaced by a placeholder with the right component, so that
/// the game goes on; the content check counts those.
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
        Log.Warning(placeholder is null
            ? $"No template \"{path}\", and no pooled class names it: its pool stays empty"
            : $"No template \"{path}\" yet: a placeholder takes its place");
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
