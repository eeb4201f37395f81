namespace Corvane.Engine;

/// <summary>
/// Marks a field or an auto-property that content sets. Its name in the files is the member's, without the leading underscore
/// and starting small. Copies of a template take these members over; everything else starts fresh in each copy.
/// </summary>
/// <param name="about">What it means and its unit, for the people who write content; docs/content.md lists it.</param>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class ContentAttribute(string about = "") : Attribute
{
    public string About { get; } = about;
}

/// <summary>Marks a plain class whose values are written in place, inside the field that holds it.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ContentDataAttribute : Attribute;

/// <summary>A shared, read-only piece of game data with a name: an item, a quest, an area.</summary>
public abstract class Asset
{
    public string Name { get; internal set; } = "";

    /// <summary>Once after loading, in the content check: mend small things, complain about the rest.</summary>
    protected internal virtual void OnAuthored(Action<string> complain) { }

    public override string ToString() => Name;
}
