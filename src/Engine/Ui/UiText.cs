namespace Corvane.Engine;

public enum TextAlign { Left, Middle, Right }

/// <summary>Where lines stand in a rectangle that is higher than they are.</summary>
public enum TextStand { Middle, Top, Bottom }

/// <summary>
/// A text in the game's own letters. On an object with a <see cref="UiRect"/> it fills that rectangle and is drawn by the canvas above;
/// on any other object it stands in the world, around the object's place, and cameras see it like a sprite. Tags in the text:
/// &lt;color=#RRGGBBAA&gt;, &lt;b&gt;, &lt;s&gt;, their ends with a slash, &lt;sprite=0&gt;, &lt;sprite name=x&gt; and &lt;key=ENTER&gt;.
/// </summary>
public sealed partial class UiText : UiGraphic, IHasPreferredSize
{
    private const float SMALLEST_SIZE = 8;
    private const float SIZE_STEP = 0.5f;

    [Content("what is written, with its tags")] private string? _text = "";
    [Content("height of a capital; canvas units. With shrinks: the largest height")] private float _size = 24;
    [Content("width of the pen in hundredths of the size: 18 for reading, 24 for titles and numbers")] private float _weight = 18;
    [Content("added between letters, in hundredths of the size")] private float _letterSpacing;
    [Content("from line to line, in sizes")] private float _lineSpacing = Lettering.LINE_SPACING;
    [Content("breaks lines that are longer than the rectangle is wide")] private bool _wraps;
    [Content("what wraps goes on below the text, not below a picture that stands before it")] private bool _hangs;
    [Content("makes itself smaller until it fits into the rectangle")] private bool _shrinks;
    [Content("gives every digit the same room, for numbers that run")] private bool _steadyDigits;
    [Content("pictures for the tags sprite=0, sprite=1 and so on, instead of the usual ones")] private Sprite[]? _signs;

    private readonly TextBlock mBlock = new();
    private char[]? mWritten;                            // by Write; else the text is _text
    private int mWrittenLength;
    private float mLaidSize;
    private Vector2 mLaidRoom;
    private bool mIsLaid;
    private Func<ReadOnlySpan<char>, (Sprite? Picture, bool IsKey)>? mFindSprite;

    public string Text
    {
        get => _text ??= new(mWritten.AsSpan(0, mWrittenLength));
        set
        {
            if (_text is not null && _text == value) return;
            _text = value ?? "";
            mWritten = null;
            Relay();
        }
    }

    public float Size { get => _size; set => Change(ref _size, value); }
    public float Weight { get => _weight; set => Change(ref _weight, value); }
    public float LetterSpacing { get => _letterSpacing; set => Change(ref _letterSpacing, value); }
    public float LineSpacing { get => _lineSpacing; set => Change(ref _lineSpacing, value); }
    public bool Wraps { get => _wraps; set => Change(ref _wraps, value); }
    public bool Shrinks { get => _shrinks; set => Change(ref _shrinks, value); }
    public bool SteadyDigits { get => _steadyDigits; set => Change(ref _steadyDigits, value); }

    [Content] public TextAlign Align { get; set; }
    [Content] public TextStand Stand { get; set; }
    [Content("how far it stands above its place; canvas units")] public float Raise { get; set; }
    [Content("width of the outline; canvas units")] public float Ink { get; set; }
    [Content] public Color InkColor { get; set; } = new(0.169f, 0.106f, 0.247f);
    [Content("how far the outline's shadow falls; canvas units")] public float Drop { get; set; }

    /// <summary>How many characters are shown, for texts that type themselves. Tags don't count.</summary>
    public int VisibleCharacters { get; set; } = int.MaxValue;

    /// <summary>All that is not a tag; known at once, like the sizes.</summary>
    public int CharacterCount => Laid.CharacterCount;
    public int LineCount => Laid.LineCount;

    /// <summary>Width of the longest line, and height from the top of the first capitals to the last baseline.</summary>
    public Vector2 TextSize => Laid.Size;

    /// <summary>The height of capitals after shrinking.</summary>
    public float ShownSize
    {
        get
        {
            _ = Laid;
            return mLaidSize;
        }
    }

    /// <summary>Changes the text without keeping a string: for what changes every frame.</summary>
    public void Write(ReadOnlySpan<char> text)
    {
        if (text.SequenceEqual(Characters)) return;
        if (mWritten is null || mWritten.Length < text.Length) mWritten = new char[Math.Max(16, text.Length * 2)];
        text.CopyTo(mWritten);
        mWrittenLength = text.Length;
        _text = null;
        Relay();
    }

    /// <param name="digits">Filled up with zeros to so many.</param>
    public void Write(int number, int digits = 1)
    {
        Span<char> text = stackalloc char[32];
        Span<char> format = stackalloc char[3];
        format[0] = 'D';
        Math.Clamp(digits, 1, 20).TryFormat(format[1..], out int length);
        number.TryFormat(text, out int written, format[..(length + 1)]);
        Write(text[..written]);
    }

    private ReadOnlySpan<char> Characters => _text is null ? mWritten.AsSpan(0, mWrittenLength) : _text;

    // ---- laying out

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Relay();
    }

    private void Relay()
    {
        mIsLaid = false;
        ContentChanged();
    }

    private TextBlock Laid
    {
        get
        {
            var room = Rect?.Size ?? new Vector2(float.PositiveInfinity);
            if (mIsLaid && (room == mLaidRoom || !_wraps && !_shrinks)) return mBlock;
            (mIsLaid, mLaidRoom) = (true, room);
            Lay(mBlock, _size, _wraps ? room.X : float.PositiveInfinity);
            if (_shrinks && _size > SMALLEST_SIZE && !Fits(room)) Shrink(room);
            if (_wraps && Align == TextAlign.Middle && mBlock.LineCount > 1) Balance(room.X);
            return mBlock;
        }
    }

    private void Lay(TextBlock block, float size, float width)
    {
        mLaidSize = size;
        block.Lay(Characters, new(size, _weight, _letterSpacing, _lineSpacing, width, _steadyDigits, _hangs), World.Content.Lettering, mFindSprite ??= FindSprite);
    }

    private (Sprite? Picture, bool IsKey) FindSprite(ReadOnlySpan<char> name)
    {
        if (TextBlock.IsNumber(name, out int number) && _signs is { } signs) return (number < signs.Length ? signs[number] : null, false);
        var sign = World.Ui.FindSign(name, this);
        return (sign, World.Content.Styles.IsKey(sign));
    }

    private bool Fits(Vector2 room) => mBlock.Size.X <= room.X + 0.01f && mBlock.Size.Y <= room.Y + 0.01f;

    private void Shrink(Vector2 room)
    {
        int fits = (int)(SMALLEST_SIZE / SIZE_STEP), tooLarge = (int)MathF.Ceiling(_size / SIZE_STEP);
        while (tooLarge - fits > 1)
        {
            int middle = (fits + tooLarge) / 2;
            Lay(mBlock, middle * SIZE_STEP, _wraps ? room.X : float.PositiveInfinity);
            if (Fits(room)) fits = middle;
            else tooLarge = middle;
        }
        Lay(mBlock, fits * SIZE_STEP, _wraps ? room.X : float.PositiveInfinity);
    }

    /// <summary>Makes the lines of a centred text about equally long, so that no word is left alone in the last one.</summary>
    private void Balance(float width)
    {
        int lines = mBlock.LineCount;
        float narrowest = mBlock.Size.X / lines, fits = mBlock.Size.X;
        while (fits - narrowest > mLaidSize / 2)
        {
            float middle = (narrowest + fits) / 2;
            Lay(mBlock, mLaidSize, middle);
            if (mBlock.LineCount == lines && mBlock.Size.X <= width + 0.01f) fits = middle;
            else narrowest = middle;
        }
        Lay(mBlock, mLaidSize, fits);
    }

    /// <summary>Without shrinking; the width also without wrapping.</summary>
    public float PreferredSize(int axis)
    {
        if (!_shrinks && (axis == 1 || !_wraps)) return TextSize[axis];
        float laidSize = mLaidSize;
        var block = World.Ui.Measuring;
        Lay(block, _size, _wraps && axis == 1 ? Rect?.Width ?? float.PositiveInfinity : float.PositiveInfinity);
        mLaidSize = laidSize;
        return block.Size[axis];
    }
}
