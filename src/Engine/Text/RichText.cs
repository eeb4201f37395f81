namespace Corvane.Engine;

internal enum RichTextPart { Letter, Space, LineBreak, Sprite, Key }

/// <summary>
/// Reads a text part by part and keeps track of what its tags say: &lt;color=#RRGGBBAA&gt;, &lt;b&gt;, &lt;s&gt; and their ends,
/// &lt;sprite=0&gt;, &lt;sprite name=x&gt;, &lt;key=ENTER&gt;. Whatever else stands between angle brackets is shown as it is.
/// </summary>
internal ref struct RichText(ReadOnlySpan<char> text, Span<Color> colors)
{
    public const int DEEPEST_COLOR = 8;

    private readonly ReadOnlySpan<char> mText = text;
    private readonly Span<Color> mColors = colors;       // those around this place, the innermost last
    private int mAt, mColorDepth;

    public RichTextPart Part { get; private set; }
    public char Letter { get; private set; }
    /// <summary>Of a sprite: its number or name. Of a key: what stands on it.</summary>
    public ReadOnlySpan<char> Name { get; private set; }
    public bool IsBold { get; private set; }
    public bool IsStruck { get; private set; }
    public readonly Color? Color => mColorDepth == 0 ? null : mColors[Math.Min(mColorDepth, mColors.Length) - 1];

    public bool Next()
    {
        while (mAt < mText.Length)
        {
            char c = mText[mAt];
            if (c == '<' && mText[mAt..].IndexOf('>') is > 0 and var length)
            {
                var tag = mText.Slice(mAt + 1, length - 1);
                if (ReadPicture(tag))
                {
                    mAt += length + 1;
                    return true;
                }
                if (ReadLook(tag))
                {
                    mAt += length + 1;
                    continue;
                }
            }
            mAt++;
            if (c == '\r') continue;
            (Letter, Part) = (c, c switch { '\n' => RichTextPart.LineBreak, ' ' or '\t' or '\u00a0' => RichTextPart.Space, _ => RichTextPart.Letter });
            return true;
        }
        return false;
    }

    private bool ReadPicture(ReadOnlySpan<char> tag) =>
        IsPicture(tag, "sprite=", RichTextPart.Sprite) || IsPicture(tag, "sprite name=", RichTextPart.Sprite) || IsPicture(tag, "key=", RichTextPart.Key);

    private bool IsPicture(ReadOnlySpan<char> tag, string beginning, RichTextPart part)
    {
        if (!tag.StartsWith(beginning)) return false;
        Part = part;
        Name = tag[beginning.Length..].Trim('"');
        return true;
    }

    private bool ReadLook(ReadOnlySpan<char> tag)
    {
        switch (tag)
        {
            case "b": IsBold = true; return true;
            case "/b": IsBold = false; return true;
            case "s": IsStruck = true; return true;
            case "/s": IsStruck = false; return true;
            case "/color": mColorDepth = Math.Max(0, mColorDepth - 1); return true;
        }
        if (!tag.StartsWith("color=") || !Engine.Color.TryParse(tag["color=".Length..], out var color)) return false;
        if (mColorDepth++ < mColors.Length) mColors[mColorDepth - 1] = color;
        return true;
    }
}
