namespace Corvane.Engine;

/// <summary>The round shadow under whatever stands: one picture for all, so that they are drawn in one go.</summary>
internal static class GroundShadow
{
    /// <summary>Above what lies on the ground, below all that stands on it.</summary>
    public const int SORTING_ORDER = -700;

    private const int SIZE = 256;                                 // pixels; sharp enough under the widest boss
    private static readonly Color sColor = Color.Parse("#173457").WithAlpha(0.3f);
    private static Texture? sDisc;

    /// <param name="reach">Half of its width and height, as seen on the screen.</param>
    public static Sprite Of(Vector2 reach) => new(Figure.SHADOW, sDisc ??= DrawDisc(), new(0, 0, 1, 1), reach * 2, -reach);

    private static Texture DrawDisc()
    {
        const float MIDDLE = (SIZE - 1) / 2f, RADIUS = SIZE / 2f - 1;
        var disc = new Texture(SIZE, SIZE);
        for (int y = 0; y < SIZE; y++)
        {
            for (int x = 0; x < SIZE; x++)
            {
                float alpha = sColor.A * Math.Clamp(RADIUS + 0.5f - MathF.Sqrt((x - MIDDLE) * (x - MIDDLE) + (y - MIDDLE) * (y - MIDDLE)), 0, 1);
                var pixel = disc.Pixels.AsSpan((y * SIZE + x) * 4, 4);
                (pixel[0], pixel[1], pixel[2], pixel[3]) = (Byte(sColor.R * alpha), Byte(sColor.G * alpha), Byte(sColor.B * alpha), Byte(alpha));
            }
        }
        disc.Changed(0, SIZE);
        return disc;
    }

    private static byte Byte(float share) => (byte)MathF.Round(share * 255);
}
