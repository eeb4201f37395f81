namespace Corvane.Engine;

public enum MaterialKind
{
    /// <summary>The picture as it was drawn, recoloured and lit by the values.</summary>
    Plain,
    /// <summary>One flat colour in the shape of the picture: the flash of a hit.</summary>
    FlatTint,
    /// <summary>One of red, green and blue wins over the others: poison.</summary>
    ChannelTint,
    /// <summary>Lit up, with a bright line around the whole figure.</summary>
    Highlight,
    /// <summary>A highlight that also shines through whatever stands in front of the figure.</summary>
    HighlightBehind,
    /// <summary>A highlight that fills all figures wearing it as one shape, in front of everything.</summary>
    HighlightThrough,
}

public enum ColorChannel { Red, Green, Blue }

/// <summary>What happens to a picture's colours on their way to the screen. Shared: a changed value shows on everybody who wears it.</summary>
public sealed class Material : Asset
{
    // A one-channel tint is worn for long: one must still know the figure, and not be dazzled.
    private const float TINT_DEPTH = 0.5f;               // the rest are the picture's own colours
    private const float TINT_GLARE = 0.35f;              // of brightness and contrast

    private static readonly Vector4 sGrey = new(0.3f, 0.6f, 0.1f, 0);

    [Content] private MaterialKind _kind;
    [Content("of the flat tint, and of the line around a highlight")] private Color _color = Color.White;
    [Content("what the picture's greens turn into")] private Color? _green;
    [Content("what the picture's blues turn into")] private Color? _blue;
    [Content("falls on the picture, whose colours are multiplied with it")] private Color _light = Color.White;
    [Content("0 is neutral")] private float _brightness;
    [Content("1 is neutral")] private float _contrast = 1;
    [Content("the colour that a one-channel tint keeps")] private ColorChannel? _keptChannel;
    [Content("around a highlight; units")] private float _lineWidth = 4;
    [Content("how brightly a highlight shines through other things; 0 to 1")] private float _shine = 0.35f;
    [Content("how much the one-channel tint takes from the other two; 0 to 1")] private float _removal = 0.3f;

    public Material() { }

    public Material(string name, MaterialKind kind = MaterialKind.Plain)
    {
        Name = name;
        _kind = kind;
    }

    public static Material Plain { get; } = new("Plain");

    public MaterialKind Kind { get => _kind; set => Set(ref _kind, value); }

    /// <summary>Of the flat tint and of the line around a highlight.</summary>
    public Color Color { get => _color; set => Set(ref _color, value); }

    /// <summary>What the picture's greens turn into; null leaves them.</summary>
    public Color? Green { get => _green; set => Set(ref _green, value); }

    /// <summary>What the picture's blues turn into; null leaves them.</summary>
    public Color? Blue { get => _blue; set => Set(ref _blue, value); }

    /// <summary>Falls on the picture, whose colours are multiplied with it.</summary>
    public Color Light { get => _light; set => Set(ref _light, value); }

    /// <summary>0 is neutral.</summary>
    public float Brightness { get => _brightness; set => Set(ref _brightness, value); }

    /// <summary>1 is neutral.</summary>
    public float Contrast { get => _contrast; set => Set(ref _contrast, value); }

    /// <summary>The colour that a one-channel tint keeps; null for none, which leaves the picture as it is.</summary>
    public ColorChannel? KeptChannel { get => _keptChannel; set => Set(ref _keptChannel, value); }

    /// <summary>How much the one-channel tint takes from the other two, 0 to 1.</summary>
    public float Removal { get => _removal; set => Set(ref _removal, value); }

    /// <summary>Of the line around a highlight, in units.</summary>
    public float LineWidth { get => _lineWidth; set => Set(ref _lineWidth, value); }

    /// <summary>How brightly a highlight shines through other things, 0 to 1.</summary>
    public float Shine { get => _shine; set => Set(ref _shine, value); }

    /// <summary>Counts the changes, so that renderers know when to work out their look again.</summary>
    internal int Version { get; private set; }

    public bool IsHighlight => _kind >= MaterialKind.Highlight;

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Version++;
    }

    internal Look LookWith(in MaterialValues own)
    {
        float brightness = own.Brightness ?? Brightness, contrast = own.Contrast ?? Contrast;
        switch (Kind)
        {
            case MaterialKind.FlatTint: return Look.Flat(Color.Rgb, Color.A);
            case MaterialKind.ChannelTint when KeptChannel is { } kept:
                Vector4 Row(ColorChannel channel) => Vector4.Lerp(Axis(channel), sGrey, TINT_DEPTH) * (channel == kept ? 1 : 1 - Removal);
                return Look.Lit(Row(ColorChannel.Red), Row(ColorChannel.Green), Row(ColorChannel.Blue), brightness * TINT_GLARE, 1 + (contrast - 1) * TINT_GLARE);
            default: return Look.Recolored((own.Green ?? Green)?.Rgb ?? Vector3.UnitY, (own.Blue ?? Blue)?.Rgb ?? Vector3.UnitZ, Light.Rgb, brightness, contrast);
        }
    }

    private static Vector4 Axis(ColorChannel channel) => channel switch
    {
        ColorChannel.Red => Vector4.UnitX,
        ColorChannel.Green => Vector4.UnitY,
        _ => Vector4.UnitZ,
    };
}

/// <summary>What one renderer does differently from its material; null takes the material's value.</summary>
public readonly record struct MaterialValues
{
    public Color? Green { get; init; }
    public Color? Blue { get; init; }
    public float? Brightness { get; init; }
    public float? Contrast { get; init; }
}
