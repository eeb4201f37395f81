namespace Corvane.Engine;

/// <summary>
/// Builds objects from what is written about them: a name with a capital letter is a component with its fields, a name with a slash
/// a child, everything else a setting.
/// </summary>
internal sealed class TreeReader(ContentLibrary library, FieldReader fields, ClassNames classes, Mistakes mistakes)
{
    /// <summary>An object whose components may still miss the other objects that they name.</summary>
    public readonly record struct Draft(SceneObject Root, ContentNode Map, int FirstWritten, int Written);

    /// <summary>What is known while the settings of one object are read.</summary>
    /// <param name="Placement">Of the template that it was made from.</param>
    private readonly record struct Context(ObjectNames Names, bool IsTemplate = false, Placement? Placement = null);

    // What a short name may stand for besides fields and kinds of values.
    private const string FIGURE = "figure";

    private static readonly string[] sSettings = ["template", "at", "turn", "scale", "layer", "active", "kept", "figure"];

    private readonly HashSet<string> mBeingRead = [];
    private readonly List<(Component Component, ContentNode Place)> mWritten = [];

    public FieldReader Fields => fields;
    public FigureMaker Figures { get; } = new(library, mistakes);

    /// <param name="figure">Another drawing than its own.</param>
    public SceneObject ReadTemplate(string name, ContentNode map, ContentNode? figure = null)
    {
        string last = name[(name.LastIndexOf('/') + 1)..];
        if (!mBeingRead.Add(name))
        {
            mistakes.Add(map, $"\"{name}\" contains itself");
            return new(last);
        }
        int waiting = fields.Waiting;
        try
        {
            var draft = Begin(last, map, null, isTemplate: true, figure);
            fields.SetRest(waiting);
            var placement = library.AllTemplates.PlacementOf(name);
            FigureMaker.LayDown(draft.Root, placement);
            if (map["unfinished"] is null) AskRules(draft, placement);
            mWritten.RemoveRange(draft.FirstWritten, draft.Written);
            return draft.Root;
        }
        finally { mBeingRead.Remove(name); }
    }

    /// <param name="room">Where it will stand in a scene.</param>
    public Draft Begin(string name, ContentNode map, RoomBuilder? room) => Begin(name, map, room, isTemplate: false, null);

    private Draft Begin(string name, ContentNode map, RoomBuilder? room, bool isTemplate, ContentNode? figure)
    {
        int written = mWritten.Count;
        var root = Make(name, map, isTemplate, figure, out var placement);
        Fill(root, map, new(new(root, root, room), isTemplate, placement), root.ChildCount > 0);
        FigureMaker.LetIdle(root);
        return new(root, map, written, mWritten.Count - written);
    }

    /// <summary>A new object, from its template if it has one.</summary>
    private SceneObject Make(string name, ContentNode map, bool isTemplate, ContentNode? figure, out Placement? placement)
    {
        placement = null;
        var template = (map["extends"] ?? map["template"]) is { } from ? FindTemplate(from, from.Text, out placement) : null;
        if (!isTemplate && library.AllTemplates.VariantOf(map, placement) is { } variant) template = FindTemplate(map, variant, out placement);
        figure ??= FigureOf(map, isTemplate, placement) ?? Dressed(template, map);

        // The drawing comes first, in the innermost template: all others may change its parts.
        SceneObject made;
        if (template is not null) made = figure is null ? Template.CopyTree(template.Root) : library.AllTemplates.ReadWith(template, figure);
        else
        {
            made = new();
            if (figure is not null) Figures.Build(made, figure);
        }
        made.Name = name;
        FigureMaker.LayDown(made, placement);
        return made;
    }

    private ContentNode? Dressed(Template? template, ContentNode place)
    {
        if (Figures.Leaves.Length == 0 || template?.Root.Find<FigureTree>() is not { } tree) return null;
        var dressed = Figures.Dress(tree.Figure);
        return dressed == tree.Figure ? null : place.TextHere(dressed.Name);
    }

    private Template? FindTemplate(ContentNode place, string name, out Placement? placement)
    {
        placement = library.AllTemplates.PlacementOf(name);
        if (library.FindTemplate(name) is { } template) return template;
        mistakes.Add(place, library.AllTemplates.WhyNot(name));
        return null;
    }

    private ContentNode? FigureOf(ContentNode map, bool isTemplate, Placement? placement)
    {
        foreach (ref readonly var member in map.Members.AsSpan())
            if (member.Name == FIGURE || !isTemplate && library.AllTemplates.FindShort(placement, member.Name) == FIGURE) return member.Value;
        return null;
    }

    /// <param name="isKnown">The object came with its children from a template: new ones must say so, since they may be misspelt.</param>
    private void Fill(SceneObject o, ContentNode map, Context context, bool isKnown)
    {
        if (map.Kind != ContentKind.Map) mistakes.Add(map, $"\"{o.Name}\": an object with {{ components, children and settings }} expected");
        foreach (ref readonly var member in map.Members.AsSpan())
        {
            try
            {
                if (member.Name.StartsWith('/')) FillChild(o, map, member, context, isKnown);
                else if (member.Name.Length > 0 && char.IsUpper(member.Name[0])) SetComponent(o, map.KeyOf(member), member.Value, context.Names);
                else Set(o, map.KeyOf(member), member.Value, context);
            }
            catch (Exception e) { mistakes.Add(map.KeyOf(member), o.Name, e); }
        }
    }

    private void FillChild(SceneObject o, ContentNode map, in ContentMember member, Context context, bool isKnown)
    {
        string path = member.Name[1..];
        if (o.Child(path) is { } known)
        {
            Fill(known, member.Value, new(context.Names with { Own = known }), isKnown: true);
            return;
        }
        int slash = path.LastIndexOf('/');
        var parent = slash < 0 ? o : o.Child(path[..slash]);
        if (parent is null || isKnown && member.Value["template"] is null && member.Value["new"] is null)
        {
            mistakes.Add(map.KeyOf(member), $"\"{o.Name}\" has no child \"{path}\"{Spelling.Suggest(path, FieldReader.Paths(o))} (a new one says \"new\": true)");
            return;
        }
        var child = Make(path[(slash + 1)..], member.Value, isTemplate: false, null, out var placement);
        parent.AddChild(child);
        Fill(child, member.Value, new(context.Names with { Own = child }, false, placement), child.ChildCount > 0);
    }

    // ---- components

    /// <summary>"BoxCollider 2" is the second one of its class.</summary>
    private void SetComponent(SceneObject o, ContentNode name, ContentNode value, ObjectNames names)
    {
        int space = name.Text.IndexOf(' ');
        int number = space > 0 && int.TryParse(name.Text.AsSpan(space), out int written) ? written : 1;
        if (FindComponent(o, name, space > 0 ? name.Text[..space] : name.Text, number) is not { } component) return;
        fields.Set(component, value, names, waits: true);
        mWritten.Add((component, name));
    }

    private Component? FindComponent(SceneObject o, ContentNode place, string className, int number)
    {
        if (classes.Find(className, typeof(Component)) is not { } type)
        {
            mistakes.Add(place, classes.WhyNot(className, typeof(Component)));
            fields.Doubt(o);
            return null;
        }
        foreach (var component in o.Components)
            if (component.GetType() == type && --number == 0) return component;
        var added = (Component)Activator.CreateInstance(type)!;
        o.Attach(added);
        return added;
    }

    // ---- settings

    private void Set(SceneObject o, ContentNode name, ContentNode value, Context context)
    {
        if (context.IsTemplate ? ContentField.Of(typeof(Placement), name.Text) is not null : TrySetShort(o, name, value, context)) return;
        switch (name.Text)
        {
            case "extends" or "template" or "unfinished" or "new" or "figure": break;
            case "at": o.LocalPosition = ReadPlace(o, name, value, context.Names); break;
            case "turn": o.LocalEulerAngles = Read<Vector3>(name, value); break;
            case "scale": o.LocalScale = value.Kind == ContentKind.Number ? new((float)value.Number) : Read<Vector3>(name, value); break;
            case "layer": o.Layer = ReadLayer(value); break;
            case "active": o.Active = Read<bool>(name, value); break;
            case "kept": o.KeptAcrossScenes = Read<bool>(name, value); break;
            default: mistakes.Add(name, $"an object has no setting \"{name.Text}\"{Spelling.Suggest(name.Text, [.. sSettings, .. library.AllTemplates.ShortNames(context.Placement)])}"); break;
        }
    }

    /// <summary>A short name that the template has for a field.</summary>
    private bool TrySetShort(SceneObject o, ContentNode name, ContentNode value, Context context)
    {
        if (library.AllTemplates.FindShort(context.Placement, name.Text) is not { } target) return false;
        if (target == FIGURE || target.StartsWith(TemplateTable.VARIANT, StringComparison.Ordinal)) return true;
        if (!char.IsUpper(target[0]))
        {
            ShortSettings.Check(target, name, value, context.Names, mistakes);
            return true;
        }
        string[] parts = target.Split(' ', 2);
        int dot = parts[0].LastIndexOf('.');
        if ((FindOfKind(o, parts[0][..dot]) ?? FindComponent(o, name, parts[0][..dot], 1)) is not { } component) return true;
        var field = new ContentMember(parts[0][(dot + 1)..], name.At, parts.Length == 1 ? value : ShortSettings.Convert(parts[1], value, context.Names));
        fields.Set(component, value.WithMembers(field), context.Names, waits: true);
        return true;
    }

    /// <summary>Short names may speak of a base class, so that templates of its subclasses can take them over.</summary>
    private static Component? FindOfKind(SceneObject o, string className)
    {
        foreach (var component in o.Components)
            if (IsKindOf(component.GetType(), className)) return component;
        return null;
    }

    public static bool IsKindOf(Type? type, string className) => type is not null && (type.Name == className || IsKindOf(type.BaseType, className));

    private T? Read<T>(ContentNode name, ContentNode value)
    {
        var form = PlainValues.Of(typeof(T))!;
        if (form.Read(value) is T read) return read;
        mistakes.Add(value, $"{name.Text}: {form.Wanted} expected");
        return default;
    }

    /// <summary>In units; what stands in a scene may also name a letter of the map, or a column and row.</summary>
    private Vector3 ReadPlace(SceneObject o, ContentNode name, ContentNode value, ObjectNames names)
    {
        if (names.Room is not { File: var room } || !ReferenceEquals(o, names.Root) || value.Items.Length == 3) return Read<Vector3>(name, value);
        if (room.TileOf(value) is { } tile) return room.PlaceOf(tile);
        mistakes.Add(value, value.Kind == ContentKind.Text ? $"at: the letter {value.Text} is not on the map of this room" : "at: a letter of the map or [column, row] expected");
        return default;
    }

    /// <summary>A number, or a name from the game's enumeration PhysicsLayers.</summary>
    public int ReadLayer(ContentNode value)
    {
        if (value.Kind == ContentKind.Number) return (int)value.Number;
        if (classes.Find("PhysicsLayers", typeof(Enum)) is { } layers && PlainValues.ReadEnum(layers, value) is { } layer) return Convert.ToInt32(layer);
        if (int.TryParse(value.Text, out int number)) return number;
        mistakes.Add(value, $"no layer \"{value.Text}\"");
        return 0;
    }

    // ---- rules

    /// <summary>Every component may mend itself or complain, once. Whoever was read wrongly isn't asked: one slip, one line.</summary>
    /// <param name="placement">Of a template: scenes will set the fields that it has short names for.</param>
    public void AskRules(in Draft draft, Placement? placement = null) => AskRules(draft.Root, draft, placement);

    public void TellPlaced(Draft draft)
    {
        if (fields.IsDoubtful(draft.Root)) return;
        foreach (var component in draft.Root.Components.ToArray())
        {
            if (fields.IsDoubtful(component)) continue;
            try { component.OnPlaced(text => mistakes.Add(draft.Map, $"{draft.Root.Name}: {text}")); }
            catch (Exception e) { mistakes.Add(draft.Map, draft.Root.Name, e); }
        }
    }

    private void AskRules(SceneObject o, in Draft draft, Placement? placement)
    {
        foreach (var component in o.Components)
        {
            if (fields.IsDoubtful(o) || fields.IsDoubtful(component)) continue;
            var place = draft.Map;
            for (int i = draft.FirstWritten; i < draft.FirstWritten + draft.Written; i++)
                if (ReferenceEquals(mWritten[i].Component, component)) place = mWritten[i].Place;
            try
            {
                component.OnAuthored(text => mistakes.Add(place, $"{o.Name}: {text}"));
                fields.AskForMissing(component, place, $"{o.Name}: {component.GetType().Name}", field => placement?.HasShort(component.GetType(), field.Name) ?? false);
            }
            catch (Exception e) { mistakes.Add(place, o.Name, e); }
        }
        foreach (var child in o.Children) AskRules(child, draft, placement);
    }
}
