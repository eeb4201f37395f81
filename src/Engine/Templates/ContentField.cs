using System.Reflection;

namespace Corvane.Engine;

internal enum ContentShape { Plain, Reference, List, Data }

/// <summary>One member that content sets.</summary>
internal sealed class ContentField
{
    private readonly FieldInfo mField;

    private ContentField(FieldInfo field, MemberInfo member)
    {
        mField = field;
        Type = field.FieldType;
        Name = NameOf(member.Name);
        About = member.GetCustomAttribute<ContentAttribute>()!.About;
        Item = Type.IsArray ? Type.GetElementType()
            : Type.IsGenericType && Type.GetGenericTypeDefinition() == typeof(List<>) ? Type.GetGenericArguments()[0]
            : null;
        Shape = Item is null ? ShapeOf(Type, field) : ContentShape.List;
        ItemShape = Item is null ? Shape : ShapeOf(Item, field);
    }

    public string Name { get; }
    public string About { get; }
    public Type Type { get; }
    /// <summary>What a list or array holds; null for everything else.</summary>
    public Type? Item { get; }
    public ContentShape Shape { get; }
    public ContentShape ItemShape { get; }
    public FieldInfo Info => mField;

    public object? Get(object holder) => mField.GetValue(holder);
    public void Set(object holder, object? value) => mField.SetValue(holder, value);

    private static string NameOf(string member)
    {
        string name = member.TrimStart('_');
        return char.ToLowerInvariant(name[0]) + name[1..];
    }

    private static ContentShape ShapeOf(Type type, FieldInfo field)
    {
        if (typeof(IEngineObject).IsAssignableFrom(type)) return ContentShape.Reference;
        if (type.IsDefined(typeof(ContentDataAttribute))) return ContentShape.Data;
        if (type.IsValueType || type == typeof(string) || type == typeof(Type) || typeof(Asset).IsAssignableFrom(type) || type == typeof(Template)
            || type == typeof(Sprite) || type == typeof(Curve)) return ContentShape.Plain;
        if (type.IsInterface) return ContentShape.Reference;
        throw new NotSupportedException($"{field.DeclaringType!.Name}.{field.Name}: content can't set a {type.Name}; mark that class [ContentData] or take [Content] off");
    }

    // ---- by class, found once

    private static readonly Dictionary<Type, ContentField[]> sKnown = [];

    public static ContentField[] Of(Type type)
    {
        lock (sKnown)
        {
            if (sKnown.TryGetValue(type, out var known)) return known;
            var fields = new List<ContentField>();
            for (var at = type; at is not null && at != typeof(object); at = at.BaseType)
            {
                const BindingFlags OWN = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
                foreach (var field in at.GetFields(OWN))
                {
                    if (field.IsDefined(typeof(ContentAttribute))) fields.Add(new(field, field));
                    else if (PropertyBehind(field, at) is { } property && property.IsDefined(typeof(ContentAttribute))) fields.Add(new(field, property));
                }
            }
            return sKnown[type] = [.. fields];
        }
    }

    public static ContentField? Of(Type type, string name)
    {
        foreach (var field in Of(type))
            if (field.Name == name) return field;
        return null;
    }

    // An auto-property keeps its value in a field called "<Name>k__BackingField".
    private static PropertyInfo? PropertyBehind(FieldInfo field, Type type) =>
        field.Name.StartsWith('<') && field.Name.EndsWith(">k__BackingField", StringComparison.Ordinal)
            ? type.GetProperty(field.Name[1..field.Name.IndexOf('>')], BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
            : null;
}
