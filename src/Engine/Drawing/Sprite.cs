namespace Corvane.Engine;

/// <summary>A picture by name: a piece of a texture, with its size and its joint in world units (interface pictures: canvas pixels).</summary>
public sealed class Sprite(string name, Texture texture, Vector4 uv, Vector2 size, Vector2 corner)
{
    public string Name { get; } = name;
    public Texture Texture { get; } = texture;
    /// <summary>Left, top, right, bottom in the texture, 0 to 1.</summary>
    public Vector4 Uv { get; } = uv;
    public Vector2 Size { get; } = size;
    /// <summary>From the pivot to the lower left corner.</summary>
    public Vector2 Corner { get; } = corner;
    /// <summary>Widths of the parts that aren't stretched: left, bottom, right, top. Zero for whole pictures.</summary>
    public Vector4 Border { get; init; }
    /// <summary>
    /// The field that an interface picture was drawn in, from the pivot: left, bottom, right, top. An image stretches the field, not the
    /// cut-out piece, to its rectangle, so that the icons of a sheet keep their sizes to each other. Zero: the piece itself.
    /// </summary>
    public Vector4 Field { get; init; }

    /// <summary>How long effects that consist of several pictures show this one, at 60 frames a second. Zero: as long as one likes.</summary>
    public int Frames { get; init; }

    /// <summary>A white square of one unit around its middle: scale and colour it for plain areas.</summary>
    public static Sprite White { get; } = new("white", Texture.White, new(0, 0, 1, 1), Vector2.One, new(-0.5f));

    public override string ToString() => Name;
}
