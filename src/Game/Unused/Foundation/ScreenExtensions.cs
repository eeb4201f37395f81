namespace vorel.Utils;

public static class ScreenExtensions
{
    /// <summary>Canvas pixels: the window scales the picture to its own.</summary>
    public static void GetFixedDimensions(out int width, out int height) => (width, height) = ((int)Screen.Size.X, (int)Screen.Size.Y);
}
