using System.Globalization;
using System.Security;
using System.Text;
using System.Xml.Linq;

namespace Corvane.Content.Art;

/// <summary>
/// Writes one group of a drawing as a plain SVG of its own. The short notation ends here: inked shapes (s), copies of other groups
/// (copy) and names of colours become paths and numbers. Equal groups give equal texts, whatever drawings they stand in.
/// </summary>
internal sealed class PlainSvg
{
    /// <summary>Copies within copies; more can only be a circle.</summary>
    private const int MOST_COPIES = 20;

    private static readonly string[] sDefinitions = ["clipPath", "radialGradient", "linearGradient"];

    private readonly Drawings mDrawings;
    private readonly Mistakes mMistakes;
    private readonly float mInkWidth, mInkSink;
    private readonly StringBuilder mDefinitions = new();
    private readonly Dictionary<string, string> mNames = [];
    private int mCopies;

    /// <summary>Where an element stands, and which colours it wears there.</summary>
    private readonly record struct Place(Drawing Drawing, ColourSwap Swap);

    private PlainSvg(Drawings drawings, Drawing drawing, Mistakes mistakes)
    {
        (mDrawings, mMistakes) = (drawings, mistakes);
        mInkWidth = Number(drawing.Root, "ink-width", 2.2f);
        mInkSink = Number(drawing.Root, "ink-dy", 0);
    }

    /// <summary>The group around its own 0 0, shown even if it is hidden at first; "" when nothing is drawn in it.</summary>
    public static string Of(Drawings drawings, Drawing drawing, XElement group, Mistakes mistakes)
    {
        if (!group.HasElements) return "";
        PlainSvg writer = new(drawings, drawing, mistakes);
        StringBuilder body = new();
        Place here = new(drawing, drawing.Dress);
        string[] places = ["id", "display", "transform"];
        body.Append("<g");
        writer.WriteAttributes(group.Attributes().Where(a => !places.Contains(a.Name.LocalName)), here, body);
        body.Append('>');
        writer.WriteChildren(group, here, body);
        return $"<svg xmlns=\"{Drawing.SVG}\">{writer.mDefinitions}{body}</g></svg>";
    }

    private void WriteChildren(XElement parent, Place here, StringBuilder to)
    {
        foreach (var child in parent.Elements()) Write(child, here, to);
    }

    private void Write(XElement element, Place here, StringBuilder to)
    {
        string tag = element.Name.LocalName;
        if (tag == "s") WriteInked(element, here, to);
        else if (tag == "copy") WriteCopy(element, here, to);
        else if (!sDefinitions.Contains(tag)) WritePlain(element, here, to, null);
    }

    private void WritePlain(XElement element, Place here, StringBuilder to, string? id)
    {
        string tag = element.Name.LocalName;
        to.Append('<').Append(tag);
        if (id is not null) to.Append(" id=\"").Append(id).Append('"');
        WriteAttributes(element.Attributes(), here, to);
        if (!element.HasElements)
        {
            to.Append("/>");
            return;
        }
        to.Append('>');
        WriteChildren(element, here, to);
        to.Append("</").Append(tag).Append('>');
    }

    private void WriteAttributes(IEnumerable<XAttribute> attributes, Place here, StringBuilder to)
    {
        foreach (var attribute in attributes)
        {
            string name = attribute.Name.LocalName;
            if (attribute.IsNamespaceDeclaration || name == "id" || name.StartsWith("data-")) continue;
            string value = attribute.Value;
            if (name == "href") value = $"#{Define(value[1..], attribute, here)}";
            else if (value.StartsWith("url(#")) value = $"url(#{Define(value[5..^1], attribute, here)})";
            Write(to, name, Colour(value, attribute, here));
        }
    }

    /// <summary>Brings along what is referred to: leaves, clip paths, gradients.</summary>
    private string Define(string id, XAttribute user, Place here)
    {
        string key = $"{here.Drawing.Name}#{id} {here.Swap.Text}";
        if (mNames.TryGetValue(key, out string? name)) return name;
        mNames[key] = name = $"d{mNames.Count}";
        if (here.Drawing.Find(id) is not { } element)
        {
            mMistakes.Add(here.Drawing.File, Drawing.Line(user), $"nothing here has the id \"{id}\"");
            return name;
        }
        StringBuilder text = new();
        if (element.Name.LocalName == "s") mMistakes.Add(here.Drawing.File, Drawing.Line(user), $"\"{id}\" is an inked shape; put it into a group with that id");
        else WritePlain(element, here, text, name);
        // Without <defs> a plain shape would be seen where it is defined, too.
        mDefinitions.Append("<defs>").Append(text).Append("</defs>");
        return name;
    }

    /// <summary>What stands in another group, in other colours if wanted.</summary>
    private void WriteCopy(XElement copy, Place here, StringBuilder to)
    {
        string[] path = ((string?)copy.Attribute("of") ?? "").Split('.');
        var drawing = path.Length == 1 ? here.Drawing : mDrawings.Find(path[0]);
        if (drawing?.Find(path[^1]) is not { } group)
        {
            mMistakes.Add(here.Drawing.File, Drawing.Line(copy), $"there is no group \"{string.Join('.', path)}\" to copy");
            return;
        }
        if (mCopies == MOST_COPIES)
        {
            mMistakes.Add(here.Drawing.File, Drawing.Line(copy), "this group copies itself");
            return;
        }
        mCopies++;
        ColourSwap own = new((string?)copy.Attribute("swap") ?? "");
        WriteChildren(group, new(drawing, own.Within(here.Swap)), to);
        mCopies--;
    }

    /// <summary>
    /// An outline with ink around it, a shade that shows along the bottom (or the right) and a light along the top edge. What stands
    /// in it is cut off at the outline.
    /// </summary>
    private void WriteInked(XElement shape, Place here, StringBuilder to)
    {
        string Of(string name) => Colour((string?)shape.Attribute(name) ?? "", shape.Attribute(name), here);
        if (shape.Attribute("d") is null || shape.Attribute("f") is null)
        {
            mMistakes.Add(here.Drawing.File, Drawing.Line(shape), "an inked shape needs its outline d and its colour f");
            return;
        }
        string outline = $"<path d=\"{SecurityElement.Escape(Of("d"))}\"", fill = Of("f");
        float ink = Number(shape, "w", mInkWidth), sink = Number(shape, "dy", mInkSink);
        if (ink > 0)
        {
            string colour = shape.Attribute("ink") is null ? mDrawings.Palette["ink"] : Of("ink");
            to.Append(outline);
            Write(to, "fill", colour);
            Write(to, "stroke", colour);
            Write(to, "stroke-width", 2 * ink);
            Write(to, "stroke-linejoin", "round");
            Move(to, 0, sink);
            to.Append("/>");
        }
        if (!shape.HasElements && shape.Attribute("sh") is null && shape.Attribute("li") is null)
        {
            to.Append(outline);
            Write(to, "fill", fill);
            to.Append("/>");
            return;
        }
        string clip = $"c{mNames.Count}";
        mNames[clip] = clip;
        to.Append("<clipPath id=\"").Append(clip).Append("\">").Append(outline).Append("/></clipPath><g clip-path=\"url(#").Append(clip).Append(")\">");
        if (shape.Attribute("sh") is not null)
        {
            to.Append(outline);
            Write(to, "fill", Of("sh"));
            to.Append("/>").Append(outline);
            Write(to, "fill", fill);
            Move(to, -Number(shape, "sx", 0), -Number(shape, "sy", 5));
        }
        else
        {
            to.Append(outline);
            Write(to, "fill", fill);
        }
        to.Append("/>");
        WriteChildren(shape, here, to);
        if (shape.Attribute("li") is not null)
        {
            float width = Number(shape, "lw", 2.6f);
            to.Append(outline);
            Write(to, "fill", "none");
            Write(to, "stroke", Of("li"));
            Write(to, "stroke-width", width);
            Move(to, 0, width / 2);
            to.Append("/>");
        }
        to.Append("</g>");
    }

    private string Colour(string text, XAttribute? place, Place here) => mDrawings.Palette.Fill(text, here.Swap, name =>
        mMistakes.Add(here.Drawing.File, Drawing.Line(place!), $"there is no colour {name} in palette.json"));

    private static float Number(XElement element, string name, float otherwise) =>
        element.Attribute(name) is { } value ? float.Parse(value.Value, CultureInfo.InvariantCulture) : otherwise;

    private static void Move(StringBuilder to, float x, float y)
    {
        if (x != 0 || y != 0) Write(to, "transform", string.Create(CultureInfo.InvariantCulture, $"translate({x:0.###} {y:0.###})"));
    }

    private static void Write(StringBuilder to, string name, float value) => Write(to, name, value.ToString("0.###", CultureInfo.InvariantCulture));

    private static void Write(StringBuilder to, string name, string value) =>
        to.Append(' ').Append(name).Append("=\"").Append(SecurityElement.Escape(value)).Append('"');
}
