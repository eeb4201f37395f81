/*
 * Turns the top-level groups of one drawing into the parts of a figure, using sprites that were
 * made before. Groups without data-part become parts; those with it only lend their sprites to the
 * parts they name. Part builds each one and looks up its parent in mParts, whose order therefore
 * gives both the drawing order and the parent numbers.
 */
using System.Xml.Linq;

namespace Corvane.Content.Art;

/// <summary>Makes a figure of a drawing: its top-level groups are the parts, back to front, and what they may show.</summary>
internal sealed class FigureReader(Drawing drawing, IReadOnlyDictionary<string, Sprite> sprites, Mistakes mistakes)
{
    private const float SHADOW_HEIGHT = 0.36f;            // of its width, unless the drawing says more

    private readonly XElement[] mParts = [.. drawing.Groups.Where(g => g.Attribute("data-part") is null)];

    public Figure Read(Dictionary<string, Clip> clips)
    {
        // One number is the width: 50 gives a height of 50 * 0.36 = 18. A second number replaces
        // that height, and without any the shadow stays at its default.
        var shadow = Drawing.Numbers((string?)drawing.Root.Attribute("data-shadow"));
        return new(drawing.Name, [.. mParts.Select(Part)], clips)
        {
            Shadow = shadow.Length == 0 ? default : new(shadow[0], shadow.Length > 1 ? shadow[1] : shadow[0] * SHADOW_HEIGHT),
        };
    }

    private FigurePart Part(XElement group)
    {
        string name = Name(group);
        // A group may lend itself to several parts, with their names separated by spaces.
        var lent = drawing.Groups.Where(g => ((string?)g.Attribute("data-part"))?.Split(' ').Contains(name) == true).ToArray();
        // A group with content shows itself at rest. An empty one shows the last lent group that
        // is not hidden, or nothing if there is none.
        var atRest = group.HasElements ? group : lent.LastOrDefault(g => !IsHidden(g));
        int parent = Parent(group);
        // Measured from the parent's joint, with y turned upwards: a joint at 30 50 under a parent
        // at 20 80 gives 10 30.
        var joint = Joint(group) - (parent < 0 ? default : Joint(mParts[parent]));
        return new(name, parent, new(joint.X, -joint.Y), atRest is null ? null : Find(atRest), lent.Select(g => (Name: Name(g), Sprite: Find(g)))
            .Where(s => s.Sprite is not null).ToDictionary(s => s.Name, s => s.Sprite!))
        {
            Tint = (string?)group.Attribute("data-tint") is { } tint ? Tint(group, tint) : Color.White,
            IsHidden = IsHidden(group),
            When = (string?)group.Attribute("data-when") ?? "",
            Layer = (string?)group.Attribute("data-layer") ?? "",
        };
    }

    private Vector2 Joint(XElement group) => Picture.Joint(drawing, group);

    /// <summary>
    /// Null if no sprite has the key "drawing/group"; Part leaves such lent groups out.
    /// </summary>
    private Sprite? Find(XElement group) => sprites.GetValueOrDefault($"{drawing.Name}/{Name(group)}");

    /// <summary>
    /// Returns an index into mParts, or -1 for the root. An unknown parent is reported and also
    /// gives -1. A parent may stand behind its child in the list.
    /// </summary>
    private int Parent(XElement group)
    {
        string parent = (string?)group.Attribute("data-parent") ?? "root";
        if (parent == "root") return -1;
        int place = Array.FindIndex(mParts, p => Name(p) == parent);
        if (place < 0) mistakes.Add(drawing.File, Drawing.Line(group), $"\"{Name(group)}\" hangs on \"{parent}\", which is no part of this drawing");
        return place;
    }

    private Color Tint(XElement group, string text)
    {
        if (Color.TryParse(text, out var tint)) return tint;
        mistakes.Add(drawing.File, Drawing.Line(group), $"data-tint=\"{text}\" is no colour: write #rrggbb");
        return Color.White;
    }

    private static string Name(XElement group) => (string?)group.Attribute("id") ?? "";

    private static bool IsHidden(XElement group) => (string?)group.Attribute("display") == "none";
}
