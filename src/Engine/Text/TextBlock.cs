using System.Globalization;
using System.Runtime.InteropServices;

namespace Corvane.Engine;

/// <summary>What decides where the letters of a text stand. Size is the height of a capital.</summary>
/// <param name="Weight">Width of the pen in hundredths of the size: 18 for reading, 24 for titles and numbers.</param>
/// <param name="LetterSpacing">Added between letters, in hundredths of the size.</param>
/// <param name="LineSpacing">From one baseline to the next, in sizes.</param>
/// <param name="Width">Where lines wrap; infinite for texts that don't.</param>
/// <param name="SteadyDigits">All digits take the room of a 0, so that running numbers don't jitter.</param>
/// <param name="Hangs">What wraps goes on below the text, not below a picture that stands before it.</param>
internal readonly record struct TextMeasure(float Size, float Weight, float LetterSpacing, float LineSpacing, float Width, bool SteadyDigits, bool Hangs);

/// <summary>One letter, picture or key of a laid-out text.</summary>
internal struct PlacedPart
{
    public Letter? Letter;
    public Sprite? Sprite;
    public bool IsKey, IsStruck;
    public Color? Color;
    public int Line, Character;
    /// <summary>From the beginning of the line.</summary>
    public float X;
    public float Width, Size, Weight;
}

/// <summary>A text broken into lines: where each letter stands, and how large the whole is.</summary>
internal sealed class TextBlock
{
    // Pictures and keys in a line, in heights of a capital.
    private const float PICTURE_ROOM = 1.6f, PICTURE_GAP = 0.3f;       // pictures have margins of their own, which may reach under the letters
    private const float KEY_LEAST = 2.1f, KEY_PICTURE = 2.5f, KEY_MARGINS = 1.5f, KEY_LETTER = 0.72f, KEY_GAP = 0.4f;
    private const float BOLDER = 6;

    private readonly List<PlacedPart> mParts = [];
    private readonly List<float> mLineWidths = [];

    // While laying out: the pen in the current line, and the last place where that line may break.
    private float mPen, mWidth;
    private Letter? mBefore;
    private int mBreakPart;
    private float mBreakPen, mBreakWidth;
    private float mIndent;                               // of the lines that wrap

    public ReadOnlySpan<PlacedPart> Parts => CollectionsMarshal.AsSpan(mParts);
    public int LineCount => mLineWidths.Count;
    /// <summary>All that is not a tag: letters, spaces, line breaks, pictures and keys.</summary>
    public int CharacterCount { get; private set; }
    /// <summary>From the top of the first line's capitals to the last baseline.</summary>
    public Vector2 Size { get; private set; }

    public float WidthOfLine(int line) => mLineWidths[line];

    /// <param name="findSprite">Finds the pictures in the text by number or name, and says which ones are drawn like keys: as large as those.</param>
    public void Lay(ReadOnlySpan<char> text, in TextMeasure measure, Lettering lettering, Func<ReadOnlySpan<char>, (Sprite? Picture, bool IsKey)> findSprite)
    {
        mParts.Clear();
        mLineWidths.Clear();
        CharacterCount = 0;
        BeginLine();
        var rich = new RichText(text, stackalloc Color[RichText.DEEPEST_COLOR]);
        while (rich.Next())
        {
            switch (rich.Part)
            {
                case RichTextPart.LineBreak: EndLine(); break;
                case RichTextPart.Space: AddSpace(rich, measure); break;
                case RichTextPart.Letter: AddLetter(rich, measure, lettering); break;
                case RichTextPart.Sprite: AddSprite(measure, findSprite(rich.Name)); break;
                case RichTextPart.Key: AddKey(rich, measure, lettering); break;
            }
            CharacterCount++;
            if (mWidth > measure.Width + 0.01f && mBreakPart > 0) WrapLine();
        }
        EndLine();
        float widest = 0;
        foreach (float width in mLineWidths) widest = Math.Max(widest, width);
        Size = new(widest, measure.Size * (1 + (LineCount - 1) * measure.LineSpacing));
    }

    private void BeginLine()
    {
        mPen = mWidth = 0;
        mBefore = null;
        mBreakPart = 0;
    }

    private void EndLine()
    {
        mLineWidths.Add(mWidth);
        mIndent = 0;
        BeginLine();
    }

    /// <summary>Takes what follows the last space over to a new line.</summary>
    private void WrapLine()
    {
        var moved = CollectionsMarshal.AsSpan(mParts)[mBreakPart..];
        foreach (ref var part in moved)
        {
            part.X -= mBreakPen - mIndent;
            part.Line++;
        }
        mLineWidths.Add(mBreakWidth);
        mPen -= mBreakPen - mIndent;
        mWidth -= mBreakPen - mIndent;
        mBreakPart = 0;
    }

    private void AddSpace(in RichText rich, in TextMeasure measure)
    {
        float width = (Lettering.SPACE + measure.LetterSpacing) * measure.Size / 100;
        // The line is drawn through spaces too.
        if (rich.IsStruck) mParts.Add(new() { Line = LineCount, Character = CharacterCount, X = mPen, Width = width, Size = measure.Size, Weight = measure.Weight, IsStruck = true, Color = rich.Color });
        mPen += width;
        mBefore = null;
        if (measure.Hangs && mParts.Count > 0 && mParts[^1] is { Sprite: not null, X: 0 }) mIndent = mPen;
        if (rich.Letter == '\u00a0' || mParts.Count == 0 || mWidth == 0) return;
        (mBreakPart, mBreakPen, mBreakWidth) = (mParts.Count, mPen, mWidth);
    }

    private void AddLetter(in RichText rich, in TextMeasure measure, Lettering lettering)
    {
        var letter = lettering.Find(rich.Letter);
        float weight = measure.Weight + (rich.IsBold ? BOLDER : 0), scale = measure.Size / 100;
        bool isSteady = measure.SteadyDigits && char.IsAsciiDigit(rich.Letter);
        float room = isSteady ? lettering.Find('0').Width : letter.Width;
        if (mBefore is { } before && !isSteady) mPen += lettering.Pair(before, letter) * scale;
        mParts.Add(new()
        {
            Letter = letter, Line = LineCount, Character = CharacterCount, X = mPen + (room - letter.Width) / 2 * scale, Width = room * scale,
            Size = measure.Size, Weight = weight, IsStruck = rich.IsStruck, Color = rich.Color,
        });
        Advance(room * scale, (Lettering.GAP + weight + measure.LetterSpacing) * scale);
        mBefore = letter;
    }

    private void AddSprite(in TextMeasure measure, (Sprite? Picture, bool IsKey) sprite)
    {
        float room = measure.Size * (sprite.IsKey ? KEY_PICTURE : PICTURE_ROOM);
        if (sprite.Picture is { } picture) mParts.Add(new() { Sprite = picture, IsKey = sprite.IsKey, Line = LineCount, Character = CharacterCount, X = mPen, Width = room, Size = measure.Size });
        Advance(room, measure.Size * (sprite.IsKey ? KEY_GAP : PICTURE_GAP));
    }

    private void AddKey(in RichText rich, in TextMeasure measure, Lettering lettering)
    {
        const float LABEL_SIZE = 0.95f, LABEL_WEIGHT = 24;
        float width = measure.Size * (rich.Name.Length == 1 ? KEY_LEAST : KEY_MARGINS + KEY_LETTER * rich.Name.Length);
        mParts.Add(new() { IsKey = true, Line = LineCount, Character = CharacterCount, X = mPen, Width = width, Size = measure.Size });
        int first = mParts.Count;
        float scale = measure.Size * LABEL_SIZE / 100, pen = 0, end = 0;
        Letter? before = null;
        foreach (char c in rich.Name)
        {
            var letter = lettering.Find(c);
            if (before is not null) pen += lettering.Pair(before, letter) * scale;
            mParts.Add(new() { Letter = letter, IsKey = true, Line = LineCount, Character = CharacterCount, X = mPen + pen, Size = measure.Size * LABEL_SIZE, Weight = LABEL_WEIGHT });
            end = pen + letter.Width * scale;
            pen = end + (Lettering.GAP + LABEL_WEIGHT) * scale;
            before = letter;
        }
        foreach (ref var part in CollectionsMarshal.AsSpan(mParts)[first..]) part.X += (width - end) / 2;
        Advance(width, measure.Size * KEY_GAP);
    }

    private void Advance(float width, float gap)
    {
        mWidth = mPen + width;
        mPen = mWidth + gap;
        mBefore = null;
    }

    /// <summary>The number in &lt;sprite=0&gt;.</summary>
    public static bool IsNumber(ReadOnlySpan<char> name, out int number) => int.TryParse(name, NumberStyles.None, CultureInfo.InvariantCulture, out number);
}
