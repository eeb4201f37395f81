namespace Corvane.Engine;

/// <summary>A way of writing that screens share, by name: "title", "button", "number". See <see cref="UiText"/> for the values.</summary>
public sealed class TextStyle
{
    private const float USUAL_WEIGHT = 18;

    public float Size { get; init; }
    public float Weight { get; init; }
    public Color Color { get; init; }
    public TextAlign Align { get; init; }
    public TextStand Stand { get; init; }
    public bool Wraps { get; init; }
    public float LineSpacing { get; init; }
    public float Ink { get; init; }
    public float Drop { get; init; }
    public float Raise { get; init; }

    public void ApplyTo(UiText text)
    {
        (text.Size, text.Weight, text.Color, text.Align, text.Stand) = (Size, Weight, Color, Align, Stand);
        (text.Wraps, text.LineSpacing, text.Ink, text.Drop, text.Raise) = (Wraps, LineSpacing, Ink, Drop, Raise);
    }

    /// <summary>
    /// { size, weight, colour, align, valign, step, ink, drop, up }: step is the distance of lines in canvas units, and texts without it
    /// are a single line; up is how far the text stands above its place.
    /// </summary>
    internal static TextStyle Read(ContentNode node, Mistakes mistakes)
    {
        float size = Number("size", 24), step = Number("step", 0);
        return new()
        {
            Size = size,
            Weight = Number("weight", USUAL_WEIGHT),
            Color = node["colour"] is not { } colour ? Color.White : Color.TryParse(colour.Text, out var read) ? read : Wrong(colour, "a colour like \"#ffcc00\"", Color.White),
            Align = Choose<TextAlign>("align"),
            Stand = Choose<TextStand>("valign"),
            Wraps = step > 0,
            LineSpacing = step > 0 ? step / size : Lettering.LINE_SPACING,
            Ink = Number("ink", 0),
            Drop = Number("drop", 0),
            Raise = Number("up", 0),
        };

        float Number(string name, float usual) =>
            node[name] is not { } value ? usual : value.Kind == ContentKind.Number ? (float)value.Number : Wrong(value, $"{name}: a number", usual);

        T Choose<T>(string name) where T : struct, Enum =>
            node[name] is not { } value ? default : Enum.TryParse<T>(value.Text, true, out var read) ? read : Wrong(value, $"{name}: one of {string.Join(", ", Enum.GetNames<T>()).ToLowerInvariant()}", default(T));

        T Wrong<T>(ContentNode value, string wanted, T instead)
        {
            mistakes.Add(value, $"{wanted} expected");
            return instead;
        }
    }
}
