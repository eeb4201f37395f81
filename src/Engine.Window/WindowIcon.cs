using SDL;
using static SDL.SDL3;

namespace Corvane.Engine.Window;

/// <summary>The picture in the window's corner and in the task bar.</summary>
public static unsafe class WindowIcon
{
    private const int SIZE = 128;

    public static void Show(GameWindow window, Sprite sprite)
    {
        var page = sprite.Texture;
        var pixels = new uint[page.Width * page.Height];
        page.ReadFile(pixels);
        var (left, top) = ((int)(sprite.Uv.X * page.Width), (int)(sprite.Uv.Y * page.Height));
        int width = (int)(sprite.Uv.Z * page.Width) - left, height = (int)(sprite.Uv.W * page.Height) - top, side = Math.Max(width, height);

        var square = new uint[side * side];
        for (int y = 0; y < height; y++)
            for (int x = 0; x < width; x++)
                square[(y + (side - height) / 2) * side + x + (side - width) / 2] = Plain(pixels[(top + y) * page.Width + left + x]);
        fixed (uint* first = square)
        {
            var image = SDL_CreateSurfaceFrom(side, side, SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888, (nint)first, side * 4);
            var small = SDL_ScaleSurface(image, SIZE, SIZE, SDL_ScaleMode.SDL_SCALEMODE_LINEAR);
            SDL_SetWindowIcon(window.Handle, small);
            SDL_DestroySurface(small);
            SDL_DestroySurface(image);
        }
    }

    /// <summary>Desktops don't want their colours multiplied with the opacity.</summary>
    private static uint Plain(uint pixel)
    {
        uint alpha = pixel >> 24;
        if (alpha is 0 or 255) return pixel;
        uint Part(int shift) => Math.Min((pixel >> shift & 255) * 255 / alpha, 255) << shift;
        return Part(0) | Part(8) | Part(16) | alpha << 24;
    }
}
