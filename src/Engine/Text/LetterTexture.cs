using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Corvane.Engine;

/// <summary>How a letter is drawn into the shared texture. Lengths are quarters of a pixel, so that nearly equal wishes share one picture.</summary>
/// <param name="Pen">Width of the round pen.</param>
/// <param name="Drop">How many whole pixels below the first a second copy lies: the shadow of an outline.</param>
/// <param name="Shift">How far right of a whole pixel the letter begins, 0 to 3.</param>
internal readonly record struct LetterPrint(int Letter, int Size, int Pen, int Drop, int Shift);

/// <summary>Where a drawn letter lies in the texture, and where that piece belongs: pixels right and up from the beginning of the letter's baseline.</summary>
internal readonly record struct PrintedLetter(Vector4 Uv, Vector2 Corner, Vector2 Size);

/// <summary>
/// Draws each letter once, at the size and weight in which it is seen, into one texture that all texts share.
/// A pixel is covered by its distance to the letter's lines, which gives every weight and every outline.
/// </summary>
internal sealed class LetterTexture
{
    public const int STEPS_PER_PIXEL = 4;
    private const int SIDE = 2048;
    private const int MARGIN = 1;                        // empty pixels around each letter, for the sampler's sake
    private const float FAR = 1e9f;

    private static readonly Vector<float> sLanes = new(Enumerable.Range(0, Vector<float>.Count).Select(i => (float)i).ToArray());

    private readonly Dictionary<LetterPrint, PrintedLetter> mPrinted = [];
    private float[] mDistances = new float[64 * 64];     // squared, of the letter that is being drawn
    private readonly List<(int X, int Y)> mFree = [];    // how far down the letters reach: steps from left to right, each up to the next one
    private bool mIsFull;

    public LetterTexture()
    {
        Texture = new(SIDE, SIDE);
        Begin();
    }

    public Texture Texture { get; }
    public int Count => mPrinted.Count;

    /// <summary>A piece that is white all over, for lines and plain areas.</summary>
    public Vector4 White { get; private set; }

    /// <summary>
    /// Begins anew if a letter has found no room. Then everything must be drawn again that was to be seen with it, since the letters lie
    /// elsewhere now: a picture without some of them would turn a word into another one.
    /// </summary>
    public bool MakeRoom()
    {
        if (!mIsFull) return false;
        Begin();
        Texture.Changed(0, SIDE);
        return true;
    }

    private void Begin()
    {
        const int WHITE = 4;
        Array.Clear(Texture.Pixels!);                    // also fetches the memory now, not in the midst of a title
        mPrinted.Clear();
        mFree.Clear();
        mFree.AddRange([(0, WHITE), (WHITE, 0)]);
        mIsFull = false;
        for (int y = 0; y < WHITE; y++) Texture.Pixels.AsSpan(y * SIDE * 4, WHITE * 4).Fill(255);
        Texture.Changed(0, WHITE);
        White = new Vector4(1, 1, WHITE - 1, WHITE - 1) / SIDE;
    }

    /// <summary>False when there is no room for it: see <see cref="MakeRoom"/>.</summary>
    public bool TryFind(Letter letter, in LetterPrint print, out PrintedLetter printed) =>
        mPrinted.TryGetValue(print, out printed) || TryPrint(letter, print, out printed);

    private bool TryPrint(Letter letter, in LetterPrint print, out PrintedLetter printed)
    {
        const float PIXELS = 1f / STEPS_PER_PIXEL;
        printed = default;
        float scale = print.Size * PIXELS / 100, pen = print.Pen * PIXELS / 2;
        float shift = print.Shift * PIXELS, reach = pen + 0.5f;
        int left = (int)MathF.Floor(letter.Reach.X * scale + shift - reach), right = (int)MathF.Ceiling(letter.Reach.Z * scale + shift + reach);
        int bottom = (int)MathF.Floor(letter.Reach.Y * scale - reach) - print.Drop, top = (int)MathF.Ceiling(letter.Reach.W * scale + reach);
        int width = Math.Max(right - left, Vector<float>.Count), height = top - bottom;
        if (!TryPlace(width + 2 * MARGIN, height + 2 * MARGIN, out int x, out int y)) return false;

        if (mDistances.Length < width * height) mDistances = new float[width * height];
        var distances = mDistances.AsSpan(0, width * height);
        distances.Fill(FAR);
        foreach (var line in letter.Lines)
        {
            var (from, to) = (new Vector2(line.X, line.Y) * scale, new Vector2(line.Z, line.W) * scale);
            var origin = new Vector2(left - shift, bottom);
            Measure(distances, width, height, from - origin, to - origin, reach);
        }
        for (int row = 0; print.Drop > 0 && row < height - print.Drop; row++) Merge(distances.Slice(row * width, width), distances.Slice((row + print.Drop) * width, width));
        Cover(distances, width, height, x + MARGIN, y + MARGIN, reach);

        const float PIXEL = 1f / SIDE;
        printed = new(new Vector4(x, y, x + width + 2 * MARGIN, y + height + 2 * MARGIN) * PIXEL,
            new(left - MARGIN, bottom - MARGIN), new(width + 2 * MARGIN, height + 2 * MARGIN));
        mPrinted[print] = printed;
        return true;
    }

    /// <summary>As high as there is room for it.</summary>
    private bool TryPlace(int width, int height, out int x, out int y)
    {
        int first = -1, behind = 0;
        (x, y) = (0, SIDE);
        for (int i = 0; i < mFree.Count && mFree[i].X + width <= SIDE; i++)
        {
            int next = i + 1, top = mFree[i].Y;
            for (; next < mFree.Count && mFree[next].X < mFree[i].X + width; next++) top = Math.Max(top, mFree[next].Y);
            if (top < y) (first, behind, x, y) = (i, next, mFree[i].X, top);
        }
        if (y + height > SIDE)
        {
            mIsFull = true;
            return false;
        }
        int end = behind < mFree.Count ? mFree[behind].X : SIDE, rest = mFree[behind - 1].Y;
        mFree.RemoveRange(first, behind - first);
        if (x + width < end) mFree.Insert(first, (x + width, rest));
        mFree.Insert(first, (x, y + height));
        return true;
    }

    /// <summary>Keeps the nearest distance to one line for all pixels that its pen may touch.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]       // the first screen needs hundreds of letters at once
    private static void Measure(Span<float> distances, int width, int height, Vector2 from, Vector2 to, float reach)
    {
        Vector2 low = Vector2.Min(from, to) - new Vector2(reach), high = Vector2.Max(from, to) + new Vector2(reach);
        int x0 = Math.Max(0, (int)low.X), x1 = Math.Min(width, (int)high.X + 1), y0 = Math.Max(0, (int)low.Y), y1 = Math.Min(height, (int)high.Y + 1);
        var way = to - from;
        float perLength = 1 / MathF.Max(way.LengthSquared(), 1e-6f);
        int lanes = Vector<float>.Count;
        for (int y = y0; y < y1; y++)
        {
            var row = distances.Slice(y * width, width);
            float up = y + 0.5f - from.Y;
            for (int x = x0; x < x1; x += lanes)
            {
                // The last pixels of a row are done together with some before them.
                int first = Math.Max(0, Math.Min(x, width - lanes));
                var right = sLanes + new Vector<float>(first + 0.5f - from.X);
                var along = Vector.Min(Vector.Max((right * way.X + new Vector<float>(up * way.Y)) * perLength, Vector<float>.Zero), Vector<float>.One);
                Vector<float> besideX = right - along * way.X, besideY = new Vector<float>(up) - along * way.Y;
                var here = row[first..];
                Vector.Min(new Vector<float>(here), besideX * besideX + besideY * besideY).CopyTo(here);
            }
        }
    }

    private static void Merge(Span<float> row, ReadOnlySpan<float> above)
    {
        for (int i = 0; i < row.Length; i++) row[i] = Math.Min(row[i], above[i]);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Cover(ReadOnlySpan<float> distances, int width, int height, int x, int y, float reach)
    {
        var pixels = MemoryMarshal.Cast<byte, uint>(Texture.Pixels.AsSpan());
        for (int row = 0; row < height; row++)           // the texture's first row is the top
        {
            var to = pixels.Slice((y + height - 1 - row) * SIDE + x, width);
            var from = distances.Slice(row * width, width);
            for (int i = 0; i < width; i++)
                if (from[i] < reach * reach) to[i] = (uint)(Math.Min(reach - MathF.Sqrt(from[i]), 1) * 255 + 0.5f) * 0x01010101;
        }
        Texture.Changed(y, y + height);
    }
}
