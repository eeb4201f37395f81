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

    private static Texture DrawDisc() => RoundPicture.Paint(SIZE, sColor, distance => (1 - distance) * SIZE / 2);
}
