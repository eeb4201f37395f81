namespace Corvane.Engine;

/// <summary>Puts the parts of one text into a draw list, as the camera sees them.</summary>
internal readonly ref struct LetterBrush
{
    private const float PICTURE_SIDE = 2.1f;             // all in heights of a capital
    private const float KEY_HEIGHT = 2, KEY_FIELD = 1.5f;        // a key is drawn in a field half again as large
    private const float LABEL_LIFT = 0.05f;
    private const float STRIKE_HEIGHT = 0.4f, STRIKE_WEIGHT = 0.6f;
    private const float EVEN = 0.001f;
    private const int LARGE = 36;                        // pixels

    private readonly UiSystem mUi;
    private readonly UiText mText;
    private readonly View mView;
    private readonly DrawList mList;
    private readonly Frame mFrame;
    private readonly Vector2 mPixels, mMiddle;           // in a unit on the screen; from the picture's lower left corner to its middle
    private readonly float mStretch;                     // letters are drawn anew for objects that are much larger or smaller than usual
    private readonly bool mSnaps;

    /// <param name="rests">Letters that stand still are put on whole pixels, which keeps them sharp; moving ones would jump from pixel to pixel.</param>
    public LetterBrush(UiSystem ui, UiText text, in View view, in Frame frame, DrawList list, bool rests)
    {
        (mUi, mText, mView, mFrame, mList) = (ui, text, view, frame, list);
        mMiddle = list.PixelSize / 2;
        mPixels = mMiddle / new Vector2(view.HalfWidth, view.HalfHeight);
        mStretch = StretchOf(mFrame.Up.Length());
        mSnaps = rests && Vector2.DistanceSquared(mFrame.Right, Vector2.UnitX) < EVEN && Vector2.DistanceSquared(mFrame.Up, Vector2.UnitY) < EVEN;
    }

    // Buttons that spring and signs that grow go through a hundred sizes; a few are enough.
    private static float StretchOf(float scale) =>
        scale is > 0.75f and < 1.3f ? 1 : MathF.Pow(2, Math.Clamp(MathF.Round(MathF.Log2(scale) * 2) / 2, -2, 2));

    public void DrawInk(in PlacedPart part, Vector2 at) =>
        Print(part, at, part.Weight * part.Size / 100 + 2 * mText.Ink, mText.Drop, Faded(mText.InkColor));

    public void Draw(in PlacedPart part, Vector2 at)
    {
        if (part.Sprite is { } sprite) DrawSprite(sprite, part, at);
        else if (part is { IsKey: true, Letter: null }) DrawKey(part, at);
        else if (part.IsKey) Print(part, at + new Vector2(0, LABEL_LIFT * part.Size), part.Weight * part.Size / 100, 0, Faded(mText.InkColor));
        else if (part.Letter is not null) Print(part, at, part.Weight * part.Size / 100, 0, ColorOf(part));
        if (part.IsStruck) Strike(part, at);
    }

    private Color Faded(Color color) => color.WithAlpha(color.A * mText.Color.A);
    private Color ColorOf(in PlacedPart part) => part.Color is { } color ? Faded(color) : mText.Color;

    private void Print(in PlacedPart part, Vector2 at, float pen, float drop, Color color)
    {
        float steps = mPixels.Y * mStretch * LetterTexture.STEPS_PER_PIXEL;
        int size = Math.Max(1, (int)MathF.Round(part.Size * steps)), shift = 0;
        float unit = part.Size * LetterTexture.STEPS_PER_PIXEL / size;
        Frame frame = new(mFrame.Origin + mFrame.Right * at.X + mFrame.Up * at.Y, mFrame.Right * unit, mFrame.Up * unit);
        if (mSnaps)
        {
            // Small letters begin at quarters of a pixel, or their distances would look uneven.
            Vector2 pixel = frame.Origin * mPixels + mMiddle;
            int grid = size < LARGE * LetterTexture.STEPS_PER_PIXEL ? 1 : LetterTexture.STEPS_PER_PIXEL;
            int x = (int)MathF.Round(pixel.X * LetterTexture.STEPS_PER_PIXEL / grid) * grid;
            shift = x & LetterTexture.STEPS_PER_PIXEL - 1;
            pixel = new((x - shift) / LetterTexture.STEPS_PER_PIXEL, MathF.Round(pixel.Y));
            frame = new((pixel - mMiddle) / mPixels, new(1 / mPixels.X, 0), new(0, 1 / mPixels.Y));
        }
        LetterPrint print = new(part.Letter!.Index, size, (int)MathF.Round(pen * steps), (int)MathF.Round(drop * steps / LetterTexture.STEPS_PER_PIXEL), shift);
        if (!mUi.Letters.TryFind(part.Letter, print, out var printed)) return;
        ref Quad quad = ref mList.Add(mView, mText, mUi.Letters.Texture);
        quad.Uv = printed.Uv;
        quad.Color = color;
        var end = printed.Corner + printed.Size;
        quad.Place(frame, printed.Corner.X, printed.Corner.Y, end.X, end.Y);
    }

    private void DrawSprite(Sprite sprite, in PlacedPart part, Vector2 at)
    {
        float side = (part.IsKey ? KEY_HEIGHT * KEY_FIELD : PICTURE_SIDE) * part.Size, left = at.X + (part.Width - side) / 2, bottom = at.Y + (part.Size - side) / 2;
        int from = mList.Count;
        mList.Add(mView, mText, sprite, mFrame, UiImage.Fit(sprite, new(left, bottom, left + side, bottom + side), true));
        Whiten(from);
    }

    private void DrawKey(in PlacedPart part, Vector2 at)
    {
        if (mUi.KeyPicture is not { } key) return;
        float height = KEY_HEIGHT * part.Size, around = height * (KEY_FIELD - 1) / 2, middle = at.Y + part.Size / 2;
        float scale = height * KEY_FIELD / key.Size.Y;    // its borders shrink with it
        var edges = new Vector4(at.X - around, middle - height / 2 - around, at.X + part.Width + around, middle + height / 2 + around) / scale;
        int from = mList.Count;
        mList.AddSliced(mView, mText, key, new(mFrame.Origin, mFrame.Right * scale, mFrame.Up * scale), edges);
        Whiten(from);
    }

    private void Whiten(int from)
    {
        foreach (ref Quad quad in mList.Since(from)) quad.Color = Color.White.WithAlpha(mText.Color.A);
    }

    private void Strike(in PlacedPart part, Vector2 at)
    {
        float half = part.Weight * STRIKE_WEIGHT * part.Size / 200, gap = (Lettering.GAP + part.Weight) * part.Size / 200, height = at.Y + STRIKE_HEIGHT * part.Size;
        ref Quad quad = ref mList.Add(mView, mText, mUi.Letters.Texture);
        quad.Uv = mUi.Letters.White;
        quad.Color = ColorOf(part);
        quad.Place(mFrame, at.X - gap, height - half, at.X + part.Width + gap, height + half);
    }
}
