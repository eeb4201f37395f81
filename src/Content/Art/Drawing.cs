using System.Globalization;
using System.Xml;
using System.Xml.Linq;

namespace Corvane.Content.Art;

/// <summary>One file of drawings. Its top-level groups are pictures of their own; docs/art.md lists what may be written.</summary>
internal sealed class Drawing
{
    public static readonly XNamespace SVG = "http://www.w3.org/2000/svg";

    /// <summary>How many numbers belong into each setting.</summary>
    private static readonly Dictionary<string, int[]> sNumbers = new()
    {
        ["data-pivot"] = [2], ["data-cut"] = [4], ["data-field"] = [4], ["data-border"] = [4], ["data-pixels"] = [1], ["data-frames"] = [1], ["data-shadow"] = [1, 2],
        ["ink-width"] = [1], ["ink-dy"] = [1], ["w"] = [1], ["dy"] = [1], ["sx"] = [1], ["sy"] = [1], ["lw"] = [1],
    };

    private readonly Dictionary<string, XElement> mById = [];

    public Drawing(string name, string file, bool isInterface, XElement root, Mistakes mistakes)
    {
        (Name, File, IsInterface, Root) = (name, file, isInterface, root);
        foreach (var element in root.Descendants())
            if ((string?)element.Attribute("id") is { } id && !mById.TryAdd(id, element) && element.Parent == root)
                mistakes.Add(file, Line(element), $"there are two groups \"{id}\"; give one of them another name");
        foreach (var attribute in root.DescendantsAndSelf().Attributes().Where(a => !IsSound(a)).ToArray())
        {
            mistakes.Add(file, Line(attribute), $"{attribute} takes {string.Join(" or ", sNumbers[attribute.Name.LocalName])} numbers");
            attribute.Remove();
        }
        foreach (var group in Groups)
            if (group.Attribute("id") is null) mistakes.Add(file, Line(group), "a top-level group needs an id: it is the name of its picture");
    }

    public string Name { get; }
    public string File { get; }
    public bool IsInterface { get; }
    public XElement Root { get; }

    public IEnumerable<XElement> Groups => Root.Elements(SVG + "g");

    /// <summary>A sheet holds pictures that have nothing to do with each other, each around its own 0 0: icons, effects, tiles.</summary>
    public bool IsSheet => Groups.Any(g => g.Attribute("transform") is not null);

    /// <summary>The colours that it wears instead of those it was drawn in.</summary>
    public ColourSwap Dress { get; init; } = ColourSwap.None;

    /// <summary>Only there to be copied: eyes, mouths, boots.</summary>
    public bool IsForCopiesOnly => (string?)Root.Attribute("data-use") == "copies";

    public XElement? Find(string id) => mById.GetValueOrDefault(id);

    private static bool IsSound(XAttribute setting) => !sNumbers.TryGetValue(setting.Name.LocalName, out int[]? counts)
        || counts.Contains(Split(setting.Value).Length) && Split(setting.Value).All(n => float.TryParse(n, CultureInfo.InvariantCulture, out _));

    private static string[] Split(string numbers) => numbers.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);

    public static int Line(XObject place) => ((IXmlLineInfo)place).LineNumber;

    /// <summary>An attribute of a group, or of the whole drawing when the group has none.</summary>
    public string? Setting(XElement group, string name) => (string?)group.Attribute(name) ?? (string?)Root.Attribute(name);

    public static float[] Numbers(string? text) => text is null ? [] : [.. Split(text).Select(n => float.Parse(n, CultureInfo.InvariantCulture))];
}
