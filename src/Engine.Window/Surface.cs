using Raylib_cs;

namespace Corvane.Engine.Window;

/// <summary>Something to draw on: the window or a texture, or a part of either. Textures for cameras keep their top row first, as all others do.</summary>
internal readonly record struct Surface(uint Framebuffer, int X, int Y, int Width, int Height, bool TopRowFirst = false)
{
    /// <summary>Left, bottom, width and height as shares of this surface.</summary>
    public Surface Part(Vector4 area)
    {
        float bottom = TopRowFirst ? 1 - area.Y - area.W : area.Y;
        int left = X + (int)MathF.Round(area.X * Width), low = Y + (int)MathF.Round(bottom * Height);
        int right = X + (int)MathF.Round((area.X + area.Z) * Width), high = Y + (int)MathF.Round((bottom + area.W) * Height);
        return this with { X = left, Y = low, Width = right - left, Height = high - low };
    }

    /// <summary>What is drawn from now on lands here, and nowhere beside it.</summary>
    public void Use()
    {
        Rlgl.EnableFramebuffer(Framebuffer);
        Rlgl.Viewport(X, Y, Width, Height);
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(X, Y, Width, Height);
    }

    /// <summary>The same for quads, which may stick out.</summary>
    /// <returns>So many times smaller must their places be given.</returns>
    public float UseForQuads()
    {
        Use();
        if (!SoftwareDrawing.IsOn) return 1;
        Rlgl.Viewport(X - Width, Y - Height, 3 * Width, 3 * Height);        // so that none is cut at the border
        return 3;
    }

    /// <param name="alpha">Left behind in the surface's alpha; by default the colour's own.</param>
    public void Clear(Color color, float? alpha = null)
    {
        static byte Byte(float share) => (byte)(Math.Clamp(share, 0, 1) * 255 + 0.5f);
        Rlgl.ClearColor(Byte(color.R * color.A), Byte(color.G * color.A), Byte(color.B * color.A), Byte(alpha ?? color.A));
        Rlgl.ClearScreenBuffers();
    }
}

/// <summary>A texture that can be drawn on.</summary>
internal sealed unsafe class Sheet : IDisposable
{
    public Sheet(int width, int height)
    {
        (Width, Height) = (width, height);
        Texture = Gpu.LoadTexture(null, width, height);
        Gpu.Smooth(Texture, false);
        Framebuffer = Rlgl.LoadFramebuffer();
        Rlgl.FramebufferAttach(Framebuffer, Texture, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        if (!Rlgl.FramebufferComplete(Framebuffer)) throw new InvalidOperationException($"the graphics driver can't draw on a texture of {width} x {height}");
    }

    public int Width { get; }
    public int Height { get; }
    public uint Texture { get; }
    public uint Framebuffer { get; }
    public Surface Surface => new(Framebuffer, 0, 0, Width, Height);

    /// <summary>As a PNG file without transparency.</summary>
    public void Save(string path)
    {
        var image = ReadImage();
        bool isSaved = Raylib.ExportImage(image, path);
        Raylib.UnloadImage(image);
        if (!isSaved) throw new IOException($"can't write the picture {path}: does its folder exist?");
    }

    /// <summary>The middle of the picture, as a PNG file.</summary>
    public byte[] CutOut(int width, int height)
    {
        var image = ReadImage();
        Raylib.ImageCrop(ref image, new((Width - width) / 2, (Height - height) / 2, width, height));
        int length;
        fixed (byte* format = ".png"u8)
        {
            var file = Raylib.ExportImageToMemory(image, (sbyte*)format, &length);
            byte[] png = new ReadOnlySpan<byte>(file, length).ToArray();
            Raylib.MemFree(file);
            Raylib.UnloadImage(image);
            return png;
        }
    }

    private Image ReadImage()
    {
        byte* pixels = (byte*)Rlgl.ReadTexturePixels(Texture, Width, Height, PixelFormat.UncompressedR8G8B8A8);
        for (int i = 3; i < Width * Height * 4; i += 4) pixels[i] = 255;
        return new() { Data = pixels, Width = Width, Height = Height, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8 };
    }

    public void Dispose()
    {
        Rlgl.UnloadFramebuffer(Framebuffer);
        Rlgl.UnloadTexture(Texture);
    }
}
