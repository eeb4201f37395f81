using SDL;
using static SDL.SDL3;

namespace Corvane.Engine.Window;

public static unsafe class PngDecoder
{
    private const SDL_PixelFormat RED_FIRST = SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888;

    /// <summary>Null when the bytes are no PNG file.</summary>
    public static Texture? Decode(byte[] file)
    {
        fixed (byte* bytes = file)
        {
            var image = SDL_LoadPNG_IO(SDL_IOFromConstMem((nint)bytes, (nuint)file.Length), true);
            if (image is null) return null;
            var texture = new Texture(image->w, image->h);
            var plain = SDL_ConvertSurface(image, RED_FIRST);        // files of few colours have a palette, which the next step doesn't know
            fixed (byte* pixels = texture.Pixels)
                SDL_PremultiplyAlpha(plain->w, plain->h, RED_FIRST, plain->pixels, plain->pitch, RED_FIRST, (nint)pixels, plain->w * 4, false);
            SDL_DestroySurface(plain);
            SDL_DestroySurface(image);
            return texture;
        }
    }
}
