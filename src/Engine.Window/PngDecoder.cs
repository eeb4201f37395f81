using Raylib_cs;

namespace Corvane.Engine.Window;

public static unsafe class PngDecoder
{
    /// <summary>Null when the bytes are no PNG file.</summary>
    public static Texture? Decode(byte[] file)
    {
        var image = Raylib.LoadImageFromMemory(".png", file);
        if (image.Data is null) return null;
        Raylib.ImageFormat(ref image, PixelFormat.UncompressedR8G8B8A8);
        Raylib.ImageAlphaPremultiply(ref image);
        var texture = new Texture(image.Width, image.Height);
        new ReadOnlySpan<byte>(image.Data, texture.Pixels!.Length).CopyTo(texture.Pixels);
        Raylib.UnloadImage(image);
        return texture;
    }
}
