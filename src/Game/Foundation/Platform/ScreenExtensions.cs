namespace vorel.Utils;

public static class ScreenExtensions
{
    /// <summary>The size that everything is laid out for, in pixels: the window scales the picture to its own.</summary>
    public static void GetFixedDimensions(out int width, out int height) => (width, height) = ((int)Camera.CANVAS_WIDTH, (int)Camera.CANVAS_HEIGHT);
}
