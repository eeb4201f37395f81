namespace Corvane.Engine;

/// <summary>
/// Marks a field or an auto-property that content sets. Its name in the files is the member's, without the leading underscore
/// and starting small. Copies of a template take these members over; everything else starts fresh in each copy.
/// A member that may stay empty is declared nullable: the content check demands all others.
/// </summary>
/// <param name="about">What it means and its unit, for the people who write content; the list of components shows it.</param>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class ContentAttribute(string about = "") : Attribute
{
    public string About { get; } = about;

    /// <summary>For members that hold a class: what it must be. Content names it, and only classes that can be made count.</summary>
    public Type? Kind { get; init; }
}

/// <summary>
/// Marks a plain class or record whose values are written in place, inside the member that holds it. If that member is of a base class,
/// "is" says which one is meant.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class ContentDataAttribute : Attribute;

/// <summary>A shared, read-only piece of game data with a name: an item, a quest, an area.</summary>
public abstract class Asset
{
    public string Name { get; internal set; } = "";

    /// <summary>Once, when it has been read: mend small things, complain about the rest.</summary>
    protected internal virtual void OnAuthored(Action<string> complain) { }

    public override string ToString() => Name;
}
