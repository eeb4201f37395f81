using System.Collections;

namespace Corvane.Engine;

internal enum ContentShape : byte
{
    /// <summary>Numbers, texts, and whatever is shared: assets, sprites, templates.</summary>
    Plain,
    /// <summary>A scene object or one of its components.</summary>
    Reference,
    /// <summary>Written in place; each copy has its own.</summary>
    Data,
    List,
    Dictionary,
}

/// <summary>What kind of values a member holds: how content sets them, and how they are copied with their template.</summary>
internal sealed class ContentType
{
    private static readonly Dictionary<Type, ContentType?> sKnown = [];

    private ContentType(Type type, ContentShape shape, ContentType? item = null) => (Type, Shape, Item) = (type, shape, item);

    public Type Type { get; }
    public ContentShape Shape { get; }
    /// <summary>What a list, an array or a dictionary holds.</summary>
    public ContentType? Item { get; }
    public Type Key => Type.GetGenericArguments()[0];

    /// <summary>Null for types that content can't set.</summary>
    public static ContentType? Of(Type type)
    {
        lock (sKnown) return sKnown.TryGetValue(type, out var known) ? known : sKnown[type] = Make(type);
    }

    private static ContentType? Make(Type type)
    {
        var general = type.IsGenericType ? type.GetGenericTypeDefinition() : null;
        if (type.IsArray) return Of(type.GetElementType()!) is { } item ? new(type, ContentShape.List, item) : null;
        if (general == typeof(List<>)) return Of(type.GetGenericArguments()[0]) is { } item ? new(type, ContentShape.List, item) : null;
        if (general == typeof(Dictionary<,>)) return Of(type.GetGenericArguments()[1]) is { } item ? new(type, ContentShape.Dictionary, item) : null;
        if (type.IsDefined(typeof(ContentDataAttribute), true)) return new(type, ContentShape.Data);
        if (typeof(IEngineObject).IsAssignableFrom(type) || type.IsInterface) return new(type, ContentShape.Reference);
        return IsShared(type) ? new(type, ContentShape.Plain) : null;
    }

    private static bool IsShared(Type type) => type.IsValueType || type == typeof(string) || type == typeof(Type) || type == typeof(ClassReference) || type == typeof(Template)
        || type == typeof(Sprite) || type == typeof(Figure) || type == typeof(Material) || type == typeof(Curve) || typeof(Asset).IsAssignableFrom(type);

    // ---- copying

    /// <summary>The value for a copy: references into the copied tree point to the twins there.</summary>
    public object? Copy(object? value) => value is null ? null : Shape switch
    {
        ContentShape.Reference => value is EngineObject { Twin: { } twin } ? twin : value,
        ContentShape.Data => CopyData(value),
        ContentShape.List => CopyList((IList)value),
        ContentShape.Dictionary => CopyDictionary((IDictionary)value),
        _ => value,
    };

    private IList CopyList(IList from)
    {
        if (from is Array array)
        {
            var copy = (Array)array.Clone();
            if (Item!.Shape != ContentShape.Plain)
                for (int i = 0; i < copy.Length; i++) copy.SetValue(Item.Copy(array.GetValue(i)), i);
            return copy;
        }
        var to = (IList)Activator.CreateInstance(Type)!;
        for (int i = 0; i < from.Count; i++) to.Add(Item!.Copy(from[i]));
        return to;
    }

    private IDictionary CopyDictionary(IDictionary from)
    {
        var to = (IDictionary)Activator.CreateInstance(Type)!;
        foreach (DictionaryEntry entry in from) to.Add(entry.Key, Item!.Copy(entry.Value));
        return to;
    }

    private static object CopyData(object from)
    {
        object to = Activator.CreateInstance(from.GetType())!;
        foreach (var field in ContentField.Of(from.GetType())) field.Set(to, field.Kind.Copy(field.Get(from)));
        return to;
    }
}
