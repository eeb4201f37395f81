namespace Corvane.Engine;

/// <summary>
/// Builds objects from what is written about them: a name with a capital letter is a component with its fields, a name with a slash
/// a child, everything else a setting.
/// </summary>
internal sealed class TreeReader(ContentLibrary library, FieldReader fields, ClassNames classes, Mistakes mistakes)
{
    private static readonly string[] sSettings = ["extends", "template", "unfinished", "new", "at", "turn", "scale", "layer", "active", "kept"];

    private readonly HashSet<string> mBeingRead = [];
    private readonly List<(Component Component, ContentNode Place)> mWritten = [];

    public SceneObject ReadTemplate(string name, ContentNode map)
    {
        string last = name[(name.LastIndexOf('/') + 1)..];
        if (!mBeingRead.Add(name))
        {
            mistakes.Add(map, $"\"{name}\" contains itself");
            return new(last);
        }
        try { return Read(last, map, null); }
        finally { mBeingRead.Remove(name); }
    }

    /// <param name="beyond">Finds the other objects of the scene, if there is one.</param>
    public SceneObject Read(string name, ContentNode map, Func<string, SceneObject?>? beyond)
    {
        var (waiting, written, known) = (fields.Waiting, mWritten.Count, mistakes.Count);
        var root = Begin(map);
        root.Name = name;
        Fill(root, map, new(root, root, beyond), root.ChildCount > 0);
        fields.SetRest(waiting);
        if (mistakes.Count == known && map["unfinished"] is null) AskRules(root, map, written);       // one slip, one line
        mWritten.RemoveRange(written, mWritten.Count - written);
        return root;
    }

    private SceneObject Begin(ContentNode map)
    {
        if ((map["extends"] ?? map["template"]) is not { } name) return new();
        if (library.FindTemplate(name.Text) is { } template) return Template.CopyTree(template.Root);
        mistakes.Add(name, library.AllTemplates.WhyNot(name.Text));
        return new();
    }

    /// <param name="isKnown">The object came with its children from a template: new ones must say so, since they may be misspelt.</param>
    private void Fill(SceneObject o, ContentNode map, ObjectNames names, bool isKnown)
    {
        if (map.Kind != ContentKind.Map) mistakes.Add(map, $"\"{o.Name}\": an object with {{ components, children and settings }} expected");
        foreach (ref readonly var member in map.Members.AsSpan())
        {
            if (member.Name.StartsWith('/')) FillChild(o, map, member, names, isKnown);
            else if (member.Name.Length > 0 && char.IsUpper(member.Name[0])) SetComponent(o, map.KeyOf(member), member.Value, names);
            else Set(o, map.KeyOf(member), member.Value);
        }
    }

    private void FillChild(SceneObject o, ContentNode map, in ContentMember member, ObjectNames names, bool isKnown)
    {
        string path = member.Name[1..];
        var child = o.Child(path);
        bool isNew = child is null;
        if (child is null)
        {
            int slash = path.LastIndexOf('/');
            var parent = slash < 0 ? o : o.Child(path[..slash]);
            if (parent is null || isKnown && member.Value["template"] is null && member.Value["new"] is null)
            {
                mistakes.Add(map.KeyOf(member), $"\"{o.Name}\" has no child \"{path}\"{Spelling.Suggest(path, FieldReader.Paths(o))} (a new one says \"new\": true)");
                return;
            }
            child = Begin(member.Value);
            child.Name = path[(slash + 1)..];
            parent.AddChild(child);
        }
        Fill(child, member.Value, names with { Own = child }, !isNew || child.ChildCount > 0);
    }

    /// <summary>"BoxCollider 2" is the second one of its class.</summary>
    private void SetComponent(SceneObject o, ContentNode name, ContentNode value, ObjectNames names)
    {
        int space = name.Text.IndexOf(' ');
        int number = space > 0 && int.TryParse(name.Text.AsSpan(space), out int written) ? written : 1;
        string className = space > 0 ? name.Text[..space] : name.Text;
        if (classes.Find(className, typeof(Component)) is not { } type)
        {
            mistakes.Add(name, classes.WhyNot(className, typeof(Component)));
            return;
        }
        var component = Component(o, type, number);
        fields.Set(component, value, names, waits: true);
        mWritten.Add((component, name));
    }

    private static Component Component(SceneObject o, Type type, int number)
    {
        foreach (var component in o.Components)
            if (component.GetType() == type && --number == 0) return component;
        var added = (Component)Activator.CreateInstance(type)!;
        o.Attach(added);
        return added;
    }

    private void Set(SceneObject o, ContentNode name, ContentNode value)
    {
        switch (name.Text)
        {
            case "extends" or "template" or "unfinished" or "new": break;
            case "at": o.LocalPosition = Read<Vector3>(name, value); break;
            case "turn": o.LocalEulerAngles = Read<Vector3>(name, value); break;
            case "scale": o.LocalScale = value.Kind == ContentKind.Number ? new((float)value.Number) : Read<Vector3>(name, value); break;
            case "layer": o.Layer = Read<int>(name, value); break;
            case "active": o.Active = Read<bool>(name, value); break;
            case "kept": o.KeptAcrossScenes = Read<bool>(name, value); break;
            default: mistakes.Add(name, $"an object has no setting \"{name.Text}\"{Spelling.Suggest(name.Text, sSettings)}"); break;
        }
    }

    private T? Read<T>(ContentNode name, ContentNode value)
    {
        var form = PlainValues.Of(typeof(T))!;
        if (form.Read(value) is T read) return read;
        mistakes.Add(value, $"{name.Text}: {form.Wanted} expected");
        return default;
    }

    // ---- rules

    /// <summary>Every component may mend itself or complain, once.</summary>
    private void AskRules(SceneObject o, ContentNode map, int written)
    {
        foreach (var component in o.Components)
        {
            var place = map;
            for (int i = written; i < mWritten.Count; i++)
                if (ReferenceEquals(mWritten[i].Component, component)) place = mWritten[i].Place;
            component.OnAuthored(text => mistakes.Add(place, $"{o.Name}: {text}"));
            fields.AskForMissing(component, place, $"{o.Name}: {component.GetType().Name}");
        }
        foreach (var child in o.Children) AskRules(child, map, written);
    }
}
