/*
 * Finds by reflection the fields that content sets in a class, and reads and writes them for the
 * code that copies templates. Of climbs from a class to its bases and keeps each result in sKnown,
 * so the reflection is done once for a class. A marked member whose type ContentType doesn't know
 * throws as soon as its class is looked up.
 */
using System.Reflection;

namespace Corvane.Engine;

/// <summary>One member that content sets.</summary>
internal sealed class ContentField
{
    /// <summary>
    /// DeclaredOnly, since Of visits each base class itself: inherited fields would otherwise be
    /// found twice.
    /// </summary>
    private const BindingFlags OWN = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private static readonly Dictionary<Type, ContentField[]> sKnown = [];
    private static readonly NullabilityInfoContext sNullability = new();

    /// <summary>
    /// Holds the value; mMember bears the name and the attribute. They differ only for an
    /// auto-property.
    /// </summary>
    private readonly FieldInfo mField;
    private readonly MemberInfo mMember;
    private ContentAttribute? mAttribute;

    private ContentField(FieldInfo field, MemberInfo member)
    {
        (mField, mMember) = (field, member);
        // Both "_maxSpeed" and "MaxSpeed" become "maxSpeed".
        string name = member.Name.TrimStart('_');
        Name = char.ToLowerInvariant(name[0]) + name[1..];
        Kind = ContentType.Of(field.FieldType) ?? throw new NotSupportedException(
            $"{field.DeclaringType!.Name}.{member.Name}: content can't set a {field.FieldType.Name}; mark that class [ContentData] or take [Content] off");
    }

    public string Name { get; }
    public ContentType Kind { get; }
    public Type Type => mField.FieldType;
    /// <summary>The class that declares it.</summary>
    public Type Owner => mField.DeclaringType!;
    public ContentAttribute Attribute => mAttribute ??= mMember.GetCustomAttribute<ContentAttribute>()!;

    /// <summary>Declared as never null, so content must give it a value.</summary>
    public bool IsRequired => !Type.IsValueType && sNullability.Create(mField).ReadState == NullabilityState.NotNull;

    public object? Get(object holder) => mField.GetValue(holder);
    /// <summary>
    /// A struct must come boxed, as CopyData passes it; the value is set inside that box.
    /// </summary>
    public void Set(object holder, object? value) => mField.SetValue(holder, value);

    // ---- by class, found once

    public static ContentField[] Of(Type type)
    {
        // The call for the base class takes this lock again, which the same thread may do.
        lock (sKnown)
        {
            if (sKnown.TryGetValue(type, out var known)) return known;
            if (type.BaseType is not { } above) return [];
            var own = new List<ContentField>();
            foreach (var field in type.GetFields(OWN))
                if (Marked(field, type) is { } member) own.Add(new(field, member));
            // Own members stand before inherited ones, so a search by name meets the derived
            // class's first. Callers share this array and must not change it.
            return sKnown[type] = [.. own, .. Of(above)];
        }
    }

    public static ContentField? Of(Type type, string name)
    {
        foreach (var field in Of(type))
            if (field.Name == name) return field;
        return null;
    }

    /// <summary>The field itself or the auto-property that keeps its value in it, if it is marked.</summary>
    private static MemberInfo? Marked(FieldInfo field, Type type)
    {
        MemberInfo? member = field;
        if (field.Name.StartsWith('<'))          // the compiler calls it "<Name>k__BackingField"
            member = type.GetProperty(field.Name[1..field.Name.IndexOf('>')], OWN);
        return member is not null && member.IsDefined(typeof(ContentAttribute)) ? member : null;
    }
}
