/*
 * Lists the classes that content files can use, found by looking through the assemblies
 * themselves. All sorts the types from ClassNames into components, assets and marked data and
 * drops the rest. Each one left is made once, so that Describe can see which members start out
 * empty, and the second Describe puts their types into words.
 */
using System.Reflection;

namespace Corvane.Engine;

/// <summary>A class that content can use, for the list that people who write content look things up in.</summary>
public sealed record ContentClass(string Name, string Kind, string Base, IReadOnlyList<ContentClass.Field> Fields)
{
    public sealed record Field(string Name, string Type, bool IsRequired, string About);

    /// <summary>
    /// The first match counts and everything is an object, so that entry must stay last: further up
    /// it would turn components and assets into data.
    /// </summary>
    private static readonly (Type Type, string Name)[] sKinds = [(typeof(Component), "component"), (typeof(Asset), "asset"), (typeof(object), "data")];

    /// <summary>All components, assets and data classes of the engine and the game, by name.</summary>
    public static IReadOnlyList<ContentClass> All(params Assembly[] code) =>
    [
        .. from type in new ClassNames([typeof(ContentClass).Assembly, .. code]).All(typeof(object))
           let kind = sKinds.First(k => k.Type.IsAssignableFrom(type)).Name
           where kind != "data" || type.IsDefined(typeof(ContentDataAttribute), true) && type != typeof(Placement)
           orderby type.Name
           select new ContentClass(type.Name, kind, type.BaseType!.Name, [.. Describe(type)]),
    ];

    private static IEnumerable<Field> Describe(Type type)
    {
        object fresh = Activator.CreateInstance(type, nonPublic: true)!;
        // Required means declared so and still null in a new object: a member that starts with an
        // empty list may be left out.
        foreach (var field in ContentField.Of(type)) yield return new(field.Name, Describe(field.Kind), field.IsRequired && field.Get(fresh) is null, field.Attribute.About);
    }

    private static string Describe(ContentType kind)
    {
        var type = Nullable.GetUnderlyingType(kind.Type) ?? kind.Type;
        if (kind.Shape == ContentShape.List) return $"list of {Describe(kind.Item!)}";
        if (kind.Shape == ContentShape.Dictionary) return $"map of {Describe(ContentType.Of(kind.Key)!)} to {Describe(kind.Item!)}";
        if (type.IsEnum) return string.Join(" | ", Enum.GetNames(type));
        return PlainValues.NameOf(type) ?? (type == typeof(Type) || type == typeof(ClassReference) ? "class" : type.Name);
    }
}
