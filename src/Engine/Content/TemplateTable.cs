namespace Corvane.Engine;

/// <summary>The templates by name. Each is built when it is first copied.</summary>
internal sealed class TemplateTable(Mistakes mistakes)
{
    private readonly Dictionary<string, (Template Template, ContentNode? Node)> mByName = [];

    public TreeReader Trees { get; set; } = null!;
    public IEnumerable<string> Names => mByName.Keys;

    public void Add(ContentNode file)
    {
        foreach (ref readonly var member in file.Members.AsSpan())
        {
            var (name, node) = (member.Name, member.Value);
            if (!mByName.TryGetValue(name, out var other)) mByName[name] = (new(name, () => Trees.ReadTemplate(name, node)), node);
            else if (other.Node?.File is { } otherFile && otherFile != file.File) mistakes.Add(file.KeyOf(member), $"\"{name}\" exists already in {otherFile.Name}");
        }
    }

    public void Add(Template template) => mByName[template.Name] = (template, null);

    public Template? Find(string name) => mByName.GetValueOrDefault(name).Template;

    /// <summary>A fresh tree with another drawing.</summary>
    public SceneObject ReadWith(Template template, ContentNode figure) =>
        mByName[template.Name].Node is { } node ? Trees.ReadTemplate(template.Name, node, figure) : Template.CopyTree(template.Root);

    // ---- how things stand in scenes

    /// <summary>The template whose short names count for all objects.</summary>
    public const string ANYTHING = "thing";

    /// <summary>Begins the meaning of a short name that asks for another template.</summary>
    public const string VARIANT = "template ";

    private readonly Dictionary<string, Placement> mPlacements = [];

    public Placement? PlacementOf(string name)
    {
        if (mPlacements.TryGetValue(name, out var known)) return known;
        if (mByName.GetValueOrDefault(name).Node is not { } node) return null;
        var placement = mPlacements[name] = new();
        if (node["extends"] is { } above && PlacementOf(above.Text) is { } from)
            foreach (var field in ContentField.Of(typeof(Placement))) field.Set(placement, field.Kind.Copy(field.Get(from)));
        var inherited = placement.Settings;
        Trees.Fields.SetKnown(placement, node);
        foreach (var (word, target) in inherited) placement.Settings.TryAdd(word, target);
        return placement;
    }

    /// <summary>What a short name stands for in objects that are placed like this.</summary>
    public string? FindShort(Placement? placement, string name) =>
        placement?.Settings.GetValueOrDefault(name) ?? PlacementOf(ANYTHING)?.Settings.GetValueOrDefault(name);

    public IEnumerable<string> ShortNames(Placement? placement) => new[] { placement, PlacementOf(ANYTHING) }.SelectMany(each => each?.Settings.Keys.ToArray() ?? []);

    /// <summary>Another template that a setting asks for: a gate that stands "side"ways.</summary>
    public string? VariantOf(ContentNode map, Placement? placement)
    {
        foreach (ref readonly var member in map.Members.AsSpan())
            if (member.Value.IsTrue && FindShort(placement, member.Name) is { } target && target.StartsWith(VARIANT, StringComparison.Ordinal)) return target[VARIANT.Length..];
        return null;
    }

    public string WhyNot(string name) => $"no template \"{name}\"{Spelling.Suggest(name, Names)}";

    // ---- for the content check

    public void Complain(Template template, string text)
    {
        if (mByName[template.Name].Node is { } node) Complain(node, $"{template.Name}: {text}");
    }

    public void Complain(ContentNode node, string text) => mistakes.Add(node, text);

    /// <summary>As they are written.</summary>
    public IEnumerable<ContentNode> Nodes => mByName.Values.Select(entry => entry.Node).OfType<ContentNode>();

    public IEnumerable<Template> All => mByName.Values.Select(entry => entry.Template);

    public void ReadAll()
    {
        foreach (var (template, _) in mByName.Values) _ = template.Root;
    }
}
