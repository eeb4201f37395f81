using System.Globalization;

namespace Corvane.Engine;

/// <summary>Turns the path of a letter, as SVG writes it, into short straight lines. It knows M, L, H, V, C, Z and the small v of dots.</summary>
internal static class PenPath
{
    private const int PIECES_OF_A_CURVE = 8;

    public static Vector4[] Parse(string path)
    {
        var lines = new List<Vector4>();
        Vector2 at = default, start = default;
        Span<float> values = stackalloc float[6];

        void LineTo(Vector2 to)
        {
            lines.Add(new(at.X, -at.Y, to.X, -to.Y));       // the file's y points down
            at = to;
        }

        for (int i = 0; i < path.Length;)
        {
            char step = path[i++];
            if (char.IsWhiteSpace(step)) continue;
            int end = i;
            while (end < path.Length && !char.IsAsciiLetter(path[end])) end++;
            int count = ReadNumbers(path.AsSpan(i, end - i), values);
            i = end;
            switch (step, count)
            {
                case ('M', 2): at = start = new(values[0], values[1]); break;
                case ('L', 2): LineTo(new(values[0], values[1])); break;
                case ('H', 1): LineTo(at with { X = values[0] }); break;
                case ('V', 1): LineTo(at with { Y = values[0] }); break;
                case ('v', 1): LineTo(at with { Y = at.Y + values[0] }); break;
                case ('Z', 0): LineTo(start); break;
                case ('C', 6):
                    Vector2 from = at, a = new(values[0], values[1]), b = new(values[2], values[3]), to = new(values[4], values[5]);
                    for (int piece = 1; piece <= PIECES_OF_A_CURVE; piece++)
                    {
                        float t = piece / (float)PIECES_OF_A_CURVE, u = 1 - t;
                        LineTo(u * u * u * from + 3 * u * u * t * a + 3 * u * t * t * b + t * t * t * to);
                    }
                    break;
                default: throw new FormatException($"\"{path}\": a letter's path can't have {step} with {count} numbers; use M, L, H, V, C, Z");
            }
        }
        return [.. lines];
    }

    private static int ReadNumbers(ReadOnlySpan<char> text, Span<float> into)
    {
        int count = 0;
        foreach (var range in text.SplitAny(' ', ','))
        {
            if (text[range].IsWhiteSpace()) continue;
            if (count == into.Length || !float.TryParse(text[range], NumberStyles.Float, CultureInfo.InvariantCulture, out into[count])) return -1;
            count++;
        }
        return count;
    }
}
