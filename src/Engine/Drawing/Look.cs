using System.Runtime.InteropServices;

namespace Corvane.Engine;

/// <summary>
/// What happens to the colours of a picture: how much of its red, green and blue, and how much of nothing but light, goes into each
/// colour on the screen. Every corner of a quad carries one, so that a flash, a poisoned and a plain figure are drawn in one go.
/// </summary>
[StructLayout(LayoutKind.Sequential, Pack = 4)]
public readonly record struct Look(ulong Red, ulong Green, ulong Blue)
{
    private const float LARGEST = 1.9999f;               // of a factor; they are stored as 16 bits for -2 to 2

    public static Look Plain { get; } = Of(Vector4.UnitX, Vector4.UnitY, Vector4.UnitZ);

    /// <summary>One row for each colour on the screen: shares of the picture's red, green and blue, and light of its own.</summary>
    public static Look Of(Vector4 red, Vector4 green, Vector4 blue) => new(Pack(red), Pack(green), Pack(blue));

    private static ulong Pack(Vector4 row)
    {
        row = Vector4.Clamp(row, new(-LARGEST), new(LARGEST)) * 16384;
        return Bits(row.X) | Bits(row.Y) << 16 | Bits(row.Z) << 32 | Bits(row.W) << 48;
    }

    private static ulong Bits(float value) => (ushort)(short)MathF.Round(value);

    /// <summary>The whole picture moves towards one colour; at 1 only its outline is left.</summary>
    public static Look Flat(Vector3 color, float strength = 1)
    {
        float rest = 1 - strength;
        return Of(new(rest, 0, 0, color.X * strength), new(0, rest, 0, color.Y * strength), new(0, 0, rest, color.Z * strength));
    }

    /// <summary>
    /// What is greener than it is red takes the first colour, what is bluer than it is red the second. Greys stay grey, so that
    /// outlines, eyes and glints survive every change of colour.
    /// </summary>
    /// <param name="light">Multiplied with the colours that come out.</param>
    public static Look Recolored(Vector3 green, Vector3 blue, Vector3 light, float brightness, float contrast)
    {
        Vector3 red = Vector3.One - green - blue;
        return Lit(new Vector4(red.X, green.X, blue.X, 0) * light.X, new Vector4(red.Y, green.Y, blue.Y, 0) * light.Y, new Vector4(red.Z, green.Z, blue.Z, 0) * light.Z, brightness, contrast);
    }

    /// <summary>Brightness (0 is neutral) lights up what is light already; contrast (1 is neutral) drives light and dark apart.</summary>
    public static Look Lit(Vector4 red, Vector4 green, Vector4 blue, float brightness, float contrast)
    {
        float factor = contrast + brightness;
        var light = new Vector4(0, 0, 0, (1 - contrast) / 2);
        return Of(red * factor + light, green * factor + light, blue * factor + light);
    }
}
