using System.Globalization;
using System.Xml.Linq;

namespace Corvane.Content.Art;

/// <summary>
/// Draws the tiles of all kinds of ground, one sheet "ground-KIND" each, as the camera sees them: 64 wide and 45 high.
/// "edge-CORNERS-VARIANT" lies between four tile centres and shows the kind on some of them (see <see cref="GroundEdge"/>); thick
/// ground reaches 9 units further down. "full-VARIANT" has that ground all over, with loose marks; edge-15 is the same without marks.
/// </summary>
internal static class GroundSheets
{
    public const int EDGE_VARIANTS = 2, FULL_VARIANTS = 8;

    private const float SHADOW_DROP = 9, LIP_DROP = 4;

    /// <summary>Rows of pixels then fall together with the tile's lower edge and its shadow's.</summary>
    private const string PIXELS = "2.66667", SOFT_PIXELS = "1.33333";

    private static readonly Dictionary<string, (int Count, string Shape)> sMarks = new()
    {
        ["tuft"] = (3, "M-6,-5 Q-3,-4 -1,0 Q-2,-6 1,-10 Q1,-5 1.6,0 Q3,-4 7,-6 Q5,-2 3,1 H-2 Q-3,-2 -6,-5Z"),
        ["pebble"] = (3, "M-4,0 Q-3,-3 0,-3 Q4,-3 5,0 Q2,2 -4,0Z"),
        ["ripple"] = (2, "M-12,0 Q-5,-4 1,-1 T13,-2 Q7,2 1,1 T-12,0Z"),
        ["wave"] = (1, "M-14,0 Q-7,-5 0,-1 Q7,-5 14,0 Q7,-2.4 0,2 Q-7,-2.4 -14,0Z"),
    };

    public static bool KnowsMarks(string marks) => sMarks.ContainsKey(marks);

    public static XElement Draw(string name, GroundKind kind)
    {
        XElement sheet = Element("svg", ("id", $"ground-{name}"), ("data-pixels", kind.Soft ? SOFT_PIXELS : PIXELS));
        for (int variant = 0; variant < FULL_VARIANTS; variant++)
            sheet.Add(Cell($"full-{variant}", 0, Ground(kind, new(GroundEdge.FULL, 0, 0)), Marks(kind, variant)));
        for (int corners = 1; corners < GroundEdge.FULL; corners++)
            for (int variant = 0; variant < EDGE_VARIANTS; variant++)
                sheet.Add(Cell($"edge-{corners}-{variant}", kind.Lip is null ? 0 : SHADOW_DROP, Ground(kind, new(corners, variant, kind.Fringe))));
        sheet.Add(Cell($"edge-{GroundEdge.FULL}", 0, Ground(kind, new(GroundEdge.FULL, 0, 0))));
        return sheet;
    }

    private static XElement Cell(string name, float below, params object[] content)
    {
        var cell = Element("g", ("id", name), ("transform", ""), ("data-cut", $"0 0 {GroundEdge.WIDTH} {GroundEdge.HEIGHT + below}"));
        cell.Add(content);
        return cell;
    }

    private static IEnumerable<XElement> Ground(GroundKind kind, GroundEdge edge)
    {
        XElement Body(string colour, float drop, float reach)
        {
            // Cut at the cell's lower edge: what is below belongs to the next cell, which is laid over this one.
            string id = $"cut-{reach}";
            return Element("g", [("transform", $"translate(0 {drop})")],
                Element("clipPath", [("id", id)], Element("rect", ("x", "-12"), ("y", Text(-reach)), ("width", "88"), ("height", Text(GroundEdge.HEIGHT + 2 * reach)))),
                Element("g", [("clip-path", $"url(#{id})"), ("fill", colour)], [.. edge.Shapes.Select(d => Element("path", ("d", d)))]));
        }
        XElement Line(string colour, float width) => Element("path", ("d", string.Join(' ', edge.Lines)), ("fill", "none"), ("stroke", colour), ("stroke-width", Text(width)), ("stroke-linejoin", "round"));

        bool hasEdge = edge.Lines.Count > 0;
        if (hasEdge)
            foreach (var (colour, width) in kind.Shore) yield return Line(colour, width);
        if (hasEdge && kind.Lip is not null)
        {
            yield return Element("g", [("opacity", ".28")], Body("$shadow", SHADOW_DROP, 0));
            yield return Body(kind.Lip, LIP_DROP, 0);
            yield return Body(kind.Base, 0, .6f);
        }
        else yield return Body(kind.Base, 0, 12);
        if (hasEdge && kind.Rim > 0) yield return Line(kind.Dark, kind.Rim);
    }

    /// <summary>They never touch the border of their tile.</summary>
    private static IEnumerable<XElement> Marks(GroundKind kind, int variant)
    {
        Random chance = new(variant * 31 + 7);
        float Between(float from, float to) => from + (to - from) * (float)chance.NextDouble();
        var (count, shape) = sMarks[kind.Marks];
        for (int i = 0; i < count; i++)
        {
            float x = Between(10, GroundEdge.WIDTH - 14), y = Between(11, GroundEdge.HEIGHT - 5), size = Between(.75f, 1.2f);
            string mirrored = chance.Next(2) == 0 ? "-" : "";
            yield return Element("path", ("d", shape), ("fill", chance.NextDouble() < .6 ? kind.Dark : kind.Light),
                ("transform", $"translate({Text(x)} {Text(y)}) scale({mirrored}{Text(size)} {Text(size)})"));
        }
    }

    private static XElement Element(string tag, params (string Name, string Value)[] attributes) => Element(tag, attributes, []);

    private static XElement Element(string tag, (string Name, string Value)[] attributes, params XElement[] content) =>
        new(Drawing.SVG + tag, attributes.Select(a => new XAttribute(a.Name, a.Value)), content);

    private static string Text(float number) => number.ToString("0.##", CultureInfo.InvariantCulture);
}
