/*
 * Fills the members of components, assets and data from content nodes, and names what doesn't fit.
 * Set finds the field for each name, TryRead picks a reader by the field's shape, and data inside
 * data comes back to Set. Two things are shared between calls: mLater holds members that wait for
 * objects, mDoubtful the holders that were read wrongly. Whoever reads a tree notes Waiting, calls
 * Set with waits, calls SetRest once the objects stand, and only then AskForMissing, as members
 * still waiting would look empty.
 */
using System.Collections;

namespace Corvane.Engine;

/// <summary>Looks up the objects that a field may name.</summary>
/// <param name="Own">The object whose component is being set.</param>
/// <param name="Root">The template or scene object that was written as one piece.</param>
/// <param name="Room">Has the other objects that may be named, if the object stands in a scene.</param>
internal sealed record ObjectNames(SceneObject Own, SceneObject Root, RoomBuilder? Room = null)
{
    /// <summary>
    /// The object's own tree goes before the rest of the scene, so a template's inner names keep
    /// their meaning wherever it is placed. A path that leads to the root itself is not taken from
    /// the tree but looked up in the room.
    /// </summary>
    public SceneObject? Find(string path) => path == "." ? Own : Root.Child(path) is { } found && found != Root ? found : Room?.Find(path);

    public IEnumerable<string> All => FieldReader.Paths(Root).Concat(Room?.AllNames ?? []);
}

/// <summary>Sets the [Content] members of components, assets and data from what is written in the files.</summary>
internal sealed class FieldReader(ContentLibrary library, ClassNames classes, Mistakes mistakes)
{
    private readonly record struct Later(object Holder, ContentField Field, ContentNode Value, ObjectNames? Names);

    /// <summary>
    /// Used like a stack: trees within trees add to its end, and each takes off only what lies
    /// behind the count it noted.
    /// </summary>
    private readonly List<Later> mLater = [];
    private readonly HashSet<object> mDoubtful = [];

    /// <summary>Something about it was read wrongly: more complaints would only follow from that.</summary>
    public void Doubt(object holder) => mDoubtful.Add(holder);
    public bool IsDoubtful(object holder) => mDoubtful.Contains(holder);

    /// <summary>Asks for members that must not stay empty, too.</summary>
    public bool IsStrict { get; set; }


    /// <param name="waits">Whatever may name objects is left to <see cref="SetRest"/>, when all of them stand.</param>
    public void Set(object holder, ContentNode map, ObjectNames? names = null, bool waits = false)
    {
        if (map.Kind != ContentKind.Map)
        {
            mistakes.Add(map, $"{holder.GetType().Name} takes {{ fields }}");
            return;
        }
        foreach (ref readonly var member in map.Members.AsSpan())
        {
            if (ContentField.Of(holder.GetType(), member.Name) is { } field)
            {
                // Lists, maps and data wait as well as references, since they may hold names of
                // objects further in. Plain values can't, and are set at once.
                if (waits && field.Kind.Shape != ContentShape.Plain) mLater.Add(new(holder, field, member.Value, names));
                else Set(holder, field, member.Value, names);
            }
            else if (holder is Component component && member.Name == "enabled") component.Enabled = member.Value.IsTrue;
            else if (holder is Component || !IsAboutItself(member.Name))
            {
                // The misspelt name may be the very member that is now empty, so the holder
                // becomes doubtful and isn't also blamed for that one.
                mistakes.Add(map.KeyOf(member), $"{holder.GetType().Name} has no field \"{member.Name}\"{Spelling.Suggest(member.Name, ContentField.Of(holder.GetType()).Select(f => f.Name))}");
                Doubt(holder);
            }
        }
    }

    /// <summary>
    /// When the value can't be read, the field keeps what the constructor gave it.
    /// </summary>
    private void Set(object holder, ContentField field, ContentNode value, ObjectNames? names)
    {
        if (TryRead(field, value, names, out object? read)) field.Set(holder, read);
        else Doubt(holder);
    }

    /// <summary>Takes the members it knows out of a map that also holds other things.</summary>
    public void SetKnown(object holder, ContentNode map)
    {
        // Other members are passed over without a complaint. No names of objects are handed on, so
        // a field that refers to one is a mistake here.
        foreach (ref readonly var member in map.Members.AsSpan())
            if (ContentField.Of(holder.GetType(), member.Name) is { } field) Set(holder, field, member.Value, null);
    }

    /// <summary>
    /// Words that may stand beside the fields of assets and data. They are only asked about when no
    /// field has that name, and for a component they are mistakes.
    /// </summary>
    private static bool IsAboutItself(string word) => word is "is" or "extends" or "name" or "unfinished";

    /// <summary>How many members wait now. Whoever begins a tree remembers it, since trees are read within trees.</summary>
    public int Waiting => mLater.Count;

    /// <summary>
    /// Expects the value that Waiting had before the tree was begun. If 3 members waited then and
    /// the tree added 2, entries 3 and 4 are set and removed, and the outer tree's 3 stay.
    /// </summary>
    public void SetRest(int from)
    {
        for (int i = from; i < mLater.Count; i++) Set(mLater[i].Holder, mLater[i].Field, mLater[i].Value, mLater[i].Names);
        mLater.RemoveRange(from, mLater.Count - from);
    }

    // ---- values

    private bool TryRead(ContentField field, ContentNode node, ObjectNames? names, out object? value) =>
        TryRead(field.Kind, node, new(field.Name, field.Type == typeof(Type) || field.Type == typeof(ClassReference) || field.Kind.Item is not null ? field.Attribute.Kind : null, names), out value);

    /// <summary>What the reading of a value must know of the member it is for.</summary>
    private readonly record struct Place(string Field, Type? ClassKind, ObjectNames? Names);

    /// <summary>
    /// False means that the value must not be used, even where one was made. True can come with
    /// null, when the file says null and the type allows it.
    /// </summary>
    private bool TryRead(ContentType kind, ContentNode node, in Place place, out object? value)
    {
        value = null;
        // Classes and nullable values take a null; for a plain int or bool it is a mistake. Wrong
        // stands last because it complains as soon as it is called.
        if (node.Kind == ContentKind.Nothing) return !kind.Type.IsValueType || Nullable.GetUnderlyingType(kind.Type) is not null || Wrong(node, place, "a value");
        return kind.Shape switch
        {
            ContentShape.Reference => TryFind(kind.Type, node, place, out value),
            ContentShape.Data => TryReadData(kind.Type, node, place, out value),
            ContentShape.List => TryReadList(kind, node, place, out value),
            ContentShape.Dictionary => TryReadDictionary(kind, node, place, out value),
            _ => TryReadPlain(kind.Type, node, place, out value),
        };
    }

    private bool TryReadPlain(Type type, ContentNode node, in Place place, out object? value)
    {
        // An int? is read as an int: boxed, the two are the same.
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (PlainValues.Of(type) is { } form)
        {
            value = form.Read(node);
            return value is not null || Wrong(node, place, form.Wanted);
        }
        if (type.IsEnum)
        {
            value = PlainValues.ReadEnum(type, node);
            return value is not null || Wrong(node, place, $"one of {string.Join(", ", Enum.GetNames(type))}", node.Text, Enum.GetNames(type));
        }
        // An asset may be written on the spot as a map instead of being named. This must come
        // before the look-up by name, which accepts only text.
        if (typeof(Asset).IsAssignableFrom(type) && node.Kind == ContentKind.Map)
        {
            value = library.AllAssets.ReadInPlace(type, node, place.Field);
            return value is not null;
        }
        value = null;
        return node.Kind == ContentKind.Text ? TryFindNamed(type, node, place, out value) : Wrong(node, place, $"the name of a {NameOf(type)}");
    }

    private bool TryFindNamed(Type type, ContentNode node, in Place place, out object? value)
    {
        var kind = place.ClassKind ?? typeof(object);
        if (type == typeof(ClassReference))
        {
            // Made without looking for the class, which is left to the reference itself when
            // somebody asks. Only a strict reader looks now, to name the mistake early, and there
            // a base class will do; a field of type Type needs a class that can be made.
            value = new ClassReference(node.Text);
            return !IsStrict || classes.FindAny(node.Text, kind) is not null || Say(node, place, classes.WhyNot(node.Text, kind));
        }
        value = type == typeof(Type) ? classes.Find(node.Text, kind)
            : type == typeof(Template) ? library.FindTemplate(node.Text)
            : type == typeof(Sprite) ? library.FindSprite(node.Text)
            : type == typeof(Figure) ? library.FindFigure(node.Text)
            : library.AllAssets.Find(node.Text, type);
        // These cases must follow the same order of types as the look-up above, or the complaint
        // would speak of the wrong kind of thing.
        return value is not null || Say(node, place,
            type == typeof(Type) ? classes.WhyNot(node.Text, kind)
            : type == typeof(Template) ? library.AllTemplates.WhyNot(node.Text)
            : type == typeof(Sprite) ? $"no sprite \"{node.Text}\"{Spelling.Suggest(node.Text, library.SpriteNames)}"
            : type == typeof(Figure) ? $"no drawing \"{node.Text}\"{Spelling.Suggest(node.Text, library.FigureNames)}"
            : library.AllAssets.WhyNot(node.Text, type));
    }

    private bool TryFind(Type type, ContentNode node, in Place place, out object? value)
    {
        value = null;
        // Names are missing where the holder belongs to no tree of objects.
        if (place.Names is null) return Say(node, place, "only objects of a template or scene can be named here, and this is neither");
        if (node.Kind != ContentKind.Text) return Wrong(node, place, "the name of an object");
        if (place.Names.Find(node.Text) is not { } found) return Say(node, place, $"no object \"{node.Text}\"{Spelling.Suggest(node.Text, place.Names.All)}");
        // The object itself goes first, if the field can hold it; otherwise the first of its
        // components that fits, in their order.
        if (type.IsInstanceOfType(found)) value = found;
        foreach (var component in found.Components)
            if (value is null && type.IsInstanceOfType(component)) value = component;
        return value is not null || Say(node, place, $"\"{node.Text}\" has no {type.Name}");
    }

    private bool TryReadData(Type type, ContentNode node, in Place place, out object? value)
    {
        value = null;
        if (node.Kind != ContentKind.Map) return Wrong(node, place, $"{{ {string.Join(", ", ContentField.Of(type).Select(f => f.Name))} }}");
        // ClassOf has named the mistake already, so nothing is added here.
        if (ClassOf(type, node) is not { } made) return false;
        value = Activator.CreateInstance(made)!;
        // The short form of a pair: in { "Rope": 2 } the only member is no field of the class, so
        // with two fields it becomes { "item": "Rope", "amount": 2 }. { "amount": 2 } stays as it
        // is, because that name is a field.
        if (node.Members.Length == 1 && ContentField.Of(made, node.Members[0].Name) is null && Pairs(made, node) is [var pair]) node = pair;
        // Mistakes inside make this new object doubtful, not the one that holds it, which still
        // gets the data with whatever could be read.
        Set(value, node, place.Names);
        return true;
    }

    /// <summary>What "is" names, or the class that the member is declared with.</summary>
    public Type? ClassOf(Type declared, ContentNode map)
    {
        if (map["is"] is not { } name)
        {
            if (!declared.IsAbstract) return declared;
            // An abstract class can't be made, so the file has to choose; the complaint lists the
            // classes it can choose from.
            mistakes.Add(map, $"which {declared.Name}? Say what it \"is\": {string.Join(", ", classes.All(declared).Select(t => t.Name))}");
            return null;
        }
        var found = classes.Find(name.Text, declared);
        if (found is null) mistakes.Add(name, classes.WhyNot(name.Text, declared));
        return found;
    }

    private bool TryReadList(ContentType kind, ContentNode node, in Place place, out object? value)
    {
        value = null;
        // A map will do for a list of pairs: { "Rope": 2, "Nail": 5 } gives two items. For other
        // data Pairs gives null, which ends in the complaint below.
        var items = node.Kind == ContentKind.List ? node.Items
            : node.Kind == ContentKind.Map && kind.Item!.Shape == ContentShape.Data ? Pairs(kind.Item.Type, node) : null;
        if (items is null) return Wrong(node, place, "a [list]");
        // An item that can't be read leaves its slot at null or zero, so the others keep their
        // positions and the list is still set.
        var array = Array.CreateInstance(kind.Item!.Type, items.Length);
        for (int i = 0; i < items.Length; i++)
            if (TryRead(kind.Item, items[i], place with { Field = $"{place.Field} {i + 1}" }, out object? item)) array.SetValue(item, i);
        // The variable is declared as Array, so it is passed as one argument to a constructor that
        // takes a collection. As an object[] its items would become the arguments.
        value = kind.Type.IsArray ? array : Activator.CreateInstance(kind.Type, array);
        return true;
    }

    /// <summary>A pair may be written as { "Rope": 2 } for { "item": "Rope", "amount": 2 }, and a list of pairs as one map.</summary>
    private static ContentNode[]? Pairs(Type pair, ContentNode map)
    {
        var fields = ContentField.Of(pair);
        // The first field takes the name and the second the value, so the order of the fields
        // matters. Both keep their own offsets, and a mistake points at the right half.
        return fields.Length != 2 ? null : [.. map.Members.Select(m => map.WithMembers(new(fields[0].Name, m.At, map.KeyOf(m)), new(fields[1].Name, m.Value.At, m.Value)))];
    }

    private bool TryReadDictionary(ContentType kind, ContentNode node, in Place place, out object? value)
    {
        value = null;
        if (node.Kind != ContentKind.Map) return Wrong(node, place, "a { map }");
        var map = (IDictionary)Activator.CreateInstance(kind.Type)!;
        // An entry is left out when its key or its value can't be read. Of two equal keys the
        // later one stays.
        foreach (var member in node.Members)
            if (TryReadPlain(kind.Key, node.KeyOf(member), place, out object? key) && TryRead(kind.Item!, member.Value, place with { Field = $"{place.Field} \"{member.Name}\"" }, out object? item))
                map[key!] = item;
        value = map;
        return true;
    }

    /// <summary>Complains of members that are declared as never null and were given nothing.</summary>
    /// <param name="settledLater">Says for which members that is all right, since scenes set them.</param>
    public void AskForMissing(object holder, ContentNode place, string path, Func<ContentField, bool>? settledLater = null)
    {
        // Doubtful holders are left out together with the data inside them.
        if (!IsStrict || IsDoubtful(holder)) return;
        foreach (var field in ContentField.Of(holder.GetType()))
        {
            object? value = field.Get(holder);
            // Without settledLater the comparison is with null, so the complaint is made; only a
            // clear true prevents it.
            if (value is null && field.IsRequired && settledLater?.Invoke(field) != true) mistakes.Add(place, $"{path}.{field.Name} must be set");
            // Goes on only into data and into what holds data. For the second item of a list the
            // path grows to "Chest.loot 2.item".
            if (value is null || (field.Kind.Item ?? field.Kind).Shape != ContentShape.Data) continue;
            // settledLater is not handed down: it speaks of the outer holder's members, and data
            // inside must be complete by itself.
            if (field.Kind.Item is null) AskForMissing(value, place, $"{path}.{field.Name}");
            else if (value is IList items)
                for (int i = 0; i < items.Count; i++)
                    if (items[i] is { } item) AskForMissing(item, place, $"{path}.{field.Name} {i + 1}");
        }
    }

    // ---- mistakes

    private bool Wrong(ContentNode node, in Place place, string wanted, string word = "", string[]? known = null) =>
        Say(node, place, $"{wanted} expected{(known is null ? "" : Spelling.Suggest(word, known))}");

    /// <summary>
    /// Returns false so that a reader can complain and refuse in a single expression.
    /// </summary>
    private bool Say(ContentNode node, in Place place, string text)
    {
        mistakes.Add(node, $"{place.Field}: {text}");
        return false;
    }

    private static string NameOf(Type type) => type == typeof(Type) ? "class" : type.Name;

    /// <summary>How the objects below one are called from there.</summary>
    public static IEnumerable<string> Paths(SceneObject root)
    {
        // Each child comes before what lies below it, and the root is left out: an "arm" with a
        // "hand" gives "arm", then "arm/hand".
        for (int i = 0; i < root.ChildCount; i++)
        {
            var child = root.Children[i];
            yield return child.Name;
            foreach (string path in Paths(child)) yield return $"{child.Name}/{path}";
        }
    }
}
