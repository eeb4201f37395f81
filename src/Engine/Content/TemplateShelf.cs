namespace Corvane.Engine;

/// <summary>The templates by name. Each is built when it is first copied.</summary>
internal sealed class TemplateShelf(Mistakes mistakes)
{
    private readonly Dictionary<string, (Template Template, ContentNode? Node)> mByName = [];

    public TreeReader Trees { get; set; } = null!;
    public IEnumerable<string> Names => mByName.Keys;
    public int Count => mByName.Count;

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

    public string WhyNot(string name) => $"no template \"{name}\"{Spelling.Suggest(name, Names)}";

    /// <summary>For the content check.</summary>
    public void ReadAll()
    {
        foreach (var (template, _) in mByName.Values) _ = template.Root;
    }
}
