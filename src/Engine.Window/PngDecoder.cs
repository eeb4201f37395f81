using SDL;
using static SDL.SDL3;

namespace Corvane.Engine.Window;

public static unsafe class PngDecoder
{
    /// <summary>Null when the bytes are no PNG file.</summary>
    public static Texture? Decode(byte[] file)
    {
        fixed (byte* bytes = file)
        {
            var image = SDL_LoadPNG_IO(SDL_IOFromConstMem((nint)bytes, (nuint)file.Length), true);
            if (image is null) return null;
            var texture = new Texture(image->w, image->h);
            fixed (byte* pixels = texture.Pixels)
                SDL_PremultiplyAlpha(image->w, image->h, image->format, image->pixels, image->pitch, SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888, (nint)pixels, image->w * 4, false);
            SDL_DestroySurface(image);
            return texture;
        }
    }
}
