using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;
using System.Xml.Linq;

namespace Corvane.Content.Art;

/// <summary>A picture to be painted: one group of a drawing.</summary>
/// <param name="Name">"drawing/group".</param>
/// <param name="Pixels">A unit of the drawing is this many pixels wide.</param>
/// <param name="Cut">Painted exactly from here to there (x, y, width, height), for pictures that join or are stretched; else as far as there is paint.</param>
/// <param name="IsLight">It brightens what lies below instead of covering it.</param>
internal sealed record Picture(string Name, string Svg, float Pixels, Vector4? Cut, bool IsLight)
{
    private const float WORLD_PIXELS = 2.7f, INTERFACE_PIXELS = 2;

    /// <summary>The same for pictures that look the same.</summary>
    public UInt128 Key { get; } = BinaryPrimitives.ReadUInt128LittleEndian(SHA256.HashData(Encoding.UTF8.GetBytes($"{Pixels} {Cut} {Svg}{(IsLight ? " lit" : "")}")));

    /// <summary>The joint, or the middle of the cell: where the picture is held.</summary>
    public Vector2 Pivot { get; init; }
    public Vector4? Field { get; init; }
    /// <summary>Left, top, right, bottom.</summary>
    public Vector4 Border { get; init; }
    public int Frames { get; init; }

    public static Picture Of(Drawings drawings, Drawing drawing, XElement group, Mistakes mistakes)
    {
        float usual = drawing.IsInterface ? INTERFACE_PIXELS : WORLD_PIXELS;
        return new($"{drawing.Name}/{group.Attribute("id")?.Value}", PlainSvg.Of(drawings, drawing, group, mistakes),
            Drawing.Numbers(drawing.Setting(group, "data-pixels")) is [var pixels] ? pixels : usual, Box(drawing.Setting(group, "data-cut")),
            (string?)group.Attribute("data-light") == "yes")
        {
            Pivot = Joint(drawing, group),
            Field = Box(drawing.Setting(group, "data-field")),
            Border = Box((string?)group.Attribute("data-border")) ?? default,
            Frames = (int?)group.Attribute("data-frames") ?? 0,
        };
    }

    /// <summary>Where a group turns; pictures that are lent to a part turn with it.</summary>
    public static Vector2 Joint(Drawing drawing, XElement group)
    {
        if (Drawing.Numbers((string?)group.Attribute("data-pivot")) is [var x, var y]) return new(x, y);
        string? owner = ((string?)group.Attribute("data-part"))?.Split(' ')[0];
        return owner is not null && drawing.Find(owner) is { } part && part != group ? Joint(drawing, part) : Vector2.Zero;
    }

    private static Vector4? Box(string? text) => Drawing.Numbers(text) is [var x, var y, var width, var height] ? new(x, y, width, height) : null;
}
