namespace Corvane.Engine;

/// <summary>
/// The whole picture, in canvas units. The 1920 x 1080 that everything is laid out for are always to be seen in its middle; a window of
/// another shape shows more on the left and right, or above and below. Without a window there is no more, unless a play script asks for
/// another shape.
/// </summary>
public static class Screen
{
    /// <summary>Width by height. Beyond these a window keeps bars: just so far, the game's usual view is filled by a room of one <see cref="LevelGrid"/> cell.</summary>
    private const float NARROWEST = 4f / 3, WIDEST = 2.4f;

    private static readonly Vector2 sUsual = new(Camera.CANVAS_WIDTH, Camera.CANVAS_HEIGHT);

    public static Vector2 Size { get; private set; } = sUsual;

    /// <summary>The lower left corner of those 1920 x 1080.</summary>
    public static Vector2 UsualCorner => (Size - sUsual) / 2;

    /// <summary>Takes the shape of a window, between two frames. Canvases follow at the end of the next.</summary>
    public static void Fit(Vector2 window)
    {
        float aspect = Math.Clamp(window.X / window.Y, NARROWEST, WIDEST), width = MathF.Round(sUsual.Y * aspect);
        Size = width >= sUsual.X ? sUsual with { X = width } : sUsual with { Y = MathF.Round(sUsual.X / aspect) };
    }

    internal static void Reset() => Size = sUsual;
}
