using System.Globalization;

namespace Corvane.Engine;

/// <summary>Red, green, blue and opacity, 0 to 1 each.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static Color White => new(1, 1, 1);
    public static Color Black => new(0, 0, 0);
    public static Color Clear => new(1, 1, 1, 0);

    public Vector3 Rgb => new(R, G, B);

    public Color WithAlpha(float alpha) => this with { A = alpha };

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    public static Color Lerp(Color a, Color b, float t) =>
        new(a.R + (b.R - a.R) * t, a.G + (b.G - a.G) * t, a.B + (b.B - a.B) * t, a.A + (b.A - a.A) * t);

    /// <summary>"#rgb", "#rrggbb" or "#rrggbbaa", with or without the #.</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        color = White;
        if (text.StartsWith("#")) text = text[1..];
        if (!uint.TryParse(text, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint v)) return false;
        switch (text.Length)
        {
            case 3: color = new((v >> 8) / 15f, (v >> 4 & 15) / 15f, (v & 15) / 15f); return true;
            case 6: color = new((v >> 16) / 255f, (v >> 8 & 255) / 255f, (v & 255) / 255f); return true;
            case 8: color = new((v >> 24) / 255f, (v >> 16 & 255) / 255f, (v >> 8 & 255) / 255f, (v & 255) / 255f); return true;
            default: return false;
        }
    }

    /// <summary>"RRGGBBAA", as texts write it behind their #.</summary>
    public string ToHex()
    {
        return $"{Byte(R):X2}{Byte(G):X2}{Byte(B):X2}{Byte(A):X2}";

        static int Byte(float share) => (int)MathF.Round(Math.Clamp(share, 0, 1) * 255);
    }

    public static Color Parse(string text) => TryParse(text, out var color) ? color : throw new FormatException($"\"{text}\" is no colour: write #rrggbb or #rrggbbaa");
}
