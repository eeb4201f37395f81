/*
 * Turns a node of a content file into a value of the type that is asked for. Of looks up the form
 * of a type; its Read gives the boxed value, or null where the node doesn't fit, and its Wanted is
 * the text for a mistake. Nothing is reported here, so callers must check for null. Enums go
 * through ReadEnum instead, which needs the type itself for parsing.
 */
namespace Corvane.Engine;

/// <summary>How numbers, texts, colours and the like are written in content files.</summary>
internal static class PlainValues
{
    /// <param name="Wanted">What a mistake says was expected.</param>
    /// <param name="Read">Null when the text is none of this kind.</param>
    public sealed record Form(string Wanted, Func<ContentNode, object?> Read);

    /// <summary>
    /// Wanted serves twice: NameOf cuts it at " like" and drops a leading "a ", so "a colour like
    /// ..." is listed as "colour". Whole numbers must survive the cast unchanged: 3 passes, 2.5
    /// becomes 2 and is refused.
    /// </summary>
    private static readonly Dictionary<Type, Form> sForms = new()
    {
        [typeof(float)] = new("a number", n => ReadNumber(n) is { } number ? (float)number : null),
        [typeof(double)] = new("a number", n => ReadNumber(n)),
        [typeof(int)] = new("a whole number", n => n.Kind == ContentKind.Number && n.Number == (int)n.Number ? (int)n.Number : null),
        [typeof(long)] = new("a whole number", n => n.Kind == ContentKind.Number && n.Number == (long)n.Number ? (long)n.Number : null),
        [typeof(bool)] = new("true or false", n => n.Kind == ContentKind.Truth ? n.IsTrue : null),
        [typeof(string)] = new("a text", n => n.Kind == ContentKind.Text ? n.Text : null),
        [typeof(char)] = new("one letter", n => n is { Kind: ContentKind.Text, Text.Length: 1 } ? n.Text[0] : null),
        [typeof(Vector2)] = new("[x, y]", n => ReadNumbers(n, 2, 2) is { } v ? new Vector2(v[0], v[1]) : null),
        [typeof(Vector3)] = new("[x, y, z]", n => ReadNumbers(n, 3, 3) is { } v ? new Vector3(v[0], v[1], v[2]) : null),
        [typeof(Vector4)] = new("[x, y, z, w]", n => ReadNumbers(n, 4, 4) is { } v ? new Vector4(v[0], v[1], v[2], v[3]) : null),
        [typeof(Color)] = new("a colour like \"#ffcc00\" or [1, 0.8, 0]", ReadColor),
        [typeof(Curve)] = new("a curve like [[time, value], ...] or [[time, value, slope before, slope after], ...]", ReadCurve),
    };

    /// <summary>
    /// Matches the exact type only; null for one without an entry.
    /// </summary>
    public static Form? Of(Type type) => sForms.GetValueOrDefault(type);

    /// <summary>What the list of fields calls it: "number", "colour".</summary>
    public static string? NameOf(Type type) => Of(type)?.Wanted.Split(" like")[0] is { } wanted ? wanted.StartsWith("a ") ? wanted[2..] : wanted : null;

    /// <summary>
    /// Both bounds are inclusive. One item that is no number spoils the whole list.
    /// </summary>
    public static float[]? ReadNumbers(ContentNode node, int least, int most)
    {
        if (node.Kind != ContentKind.List || node.Items.Length < least || node.Items.Length > most) return null;
        var numbers = new float[node.Items.Length];
        for (int i = 0; i < numbers.Length; i++)
        {
            if (ReadNumber(node.Items[i]) is not { } number) return null;
            numbers[i] = (float)number;
        }
        return numbers;
    }

    /// <summary>Flags are written with commas: "North, East".</summary>
    public static object? ReadEnum(Type type, ContentNode node) =>
        node.Kind == ContentKind.Text && node.Text.Length > 0 && char.IsLetter(node.Text[0]) | node.Text[0] == '_' && Enum.TryParse(type, node.Text, out object? value) ? value : null;

    /// <summary>
    /// The words for infinity count wherever this is used, also inside vectors; the whole-number
    /// forms test the kind themselves and refuse them.
    /// </summary>
    private static double? ReadNumber(ContentNode node) => node switch
    {
        { Kind: ContentKind.Number } => node.Number,
        { Kind: ContentKind.Text, Text: "infinite" } => double.PositiveInfinity,
        { Kind: ContentKind.Text, Text: "-infinite" } => double.NegativeInfinity,
        _ => null,
    };

    private static object? ReadColor(ContentNode node)
    {
        if (node.Kind == ContentKind.Text) return Color.TryParse(node.Text, out var color) ? color : null;
        // Three numbers give an opaque colour, as alpha is then 1.
        return ReadNumbers(node, 3, 4) is { } v ? new Color(v[0], v[1], v[2], v.Length == 4 ? v[3] : 1) : null;
    }

    private static Curve? ReadCurve(ContentNode node)
    {
        if (node.Kind != ContentKind.List) return null;
        // Items that can't be read become null here; the length patterns below refuse them.
        var points = Array.ConvertAll(node.Items, item => ReadNumbers(item, 2, 4)!);
        // An empty list passes this test too and gives a curve from no points.
        if (points.All(p => p is { Length: 2 })) return Curve.Linear([.. points.Select(p => (p[0], p[1]))]);
        // Points of three numbers, or a mix of two and four, match neither form and give null.
        return points.All(p => p is { Length: 4 }) ? new([.. points.Select(p => new CurveKey(p[0], p[1], p[2], p[3]))]) : null;
    }
}
