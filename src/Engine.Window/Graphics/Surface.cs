using SDL;
using static SDL.SDL3;

namespace Corvane.Engine.Window;

/// <summary>Something to draw on: the window or a texture, or a part of either. Textures for cameras keep their top row first, as all others do.</summary>
internal readonly unsafe record struct Surface(uint Framebuffer, int X, int Y, int Width, int Height, bool TopRowFirst = false)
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
        Gl.BindFramebuffer(Gl.FRAMEBUFFER, Framebuffer);
        Gl.Viewport(X, Y, Width, Height);
        Gl.Enable(Gl.SCISSOR_TEST);
        Gl.Scissor(X, Y, Width, Height);
    }

    /// <summary>The same for quads, which may stick out.</summary>
    /// <returns>So many times smaller must their places be given.</returns>
    public float UseForQuads()
    {
        Use();
        if (!Gpu.DrawsInSoftware) return 1;
        Gl.Viewport(X - Width, Y - Height, 3 * Width, 3 * Height);        // so that none is cut at the border
        return 3;
    }

    /// <param name="alpha">Left behind in the surface's alpha; by default the colour's own.</param>
    public void Clear(Color color, float? alpha = null)
    {
        static float Whole(float share) => (byte)(Math.Clamp(share, 0, 1) * 255 + 0.5f) / 255f;
        Gl.ClearColor(Whole(color.R * color.A), Whole(color.G * color.A), Whole(color.B * color.A), Whole(alpha ?? color.A));
        Gl.Clear(Gl.COLOR_BUFFER_BIT);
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
        Framebuffer = Gl.Make(Gl.GenFramebuffers);
        Gl.BindFramebuffer(Gl.FRAMEBUFFER, Framebuffer);
        Gl.FramebufferTexture2D(Gl.FRAMEBUFFER, Gl.COLOR_ATTACHMENT0, Gl.TEXTURE_2D, Texture, 0);
        if (Gl.CheckFramebufferStatus(Gl.FRAMEBUFFER) != Gl.FRAMEBUFFER_COMPLETE) throw new InvalidOperationException($"the graphics driver can't draw on a texture of {width} x {height}");
        Gl.BindFramebuffer(Gl.FRAMEBUFFER, 0);
    }

    public int Width { get; }
    public int Height { get; }
    public uint Texture { get; }
    public uint Framebuffer { get; }
    public Surface Surface => new(Framebuffer, 0, 0, Width, Height);

    /// <summary>As a PNG file without transparency.</summary>
    public void Save(string path)
    {
        var pixels = ReadPixels();
        fixed (uint* first = pixels)
        {
            var image = SDL_CreateSurfaceFrom(Width, Height, SDL_PixelFormat.SDL_PIXELFORMAT_XBGR8888, (nint)first, Width * 4);
            bool isSaved = SDL_SavePNG(image, path);
            SDL_DestroySurface(image);
            if (!isSaved) throw new IOException($"can't write the picture {path}: does its folder exist?");
        }
    }

    /// <summary>The middle of the picture, as a PNG file.</summary>
    public byte[] CutOut(int width, int height)
    {
        var pixels = ReadPixels();
        fixed (uint* first = pixels)
        {
            uint* corner = first + (Height - height) / 2 * Width + (Width - width) / 2;
            var image = SDL_CreateSurfaceFrom(width, height, SDL_PixelFormat.SDL_PIXELFORMAT_XBGR8888, (nint)corner, Width * 4);
            var memory = SDL_IOFromDynamicMem();
            SDL_SavePNG_IO(image, memory, false);
            SDL_DestroySurface(image);
            byte[] png = new byte[SDL_TellIO(memory)];
            SDL_SeekIO(memory, 0, SDL_IOWhence.SDL_IO_SEEK_SET);
            fixed (byte* to = png) SDL_ReadIO(memory, (nint)to, (nuint)png.Length);
            SDL_CloseIO(memory);
            return png;
        }
    }

    private uint[] ReadPixels()
    {
        var pixels = new uint[Width * Height];
        Gl.BindTexture(Gl.TEXTURE_2D, Texture);
        fixed (uint* first = pixels) Gl.GetTexImage(Gl.TEXTURE_2D, 0, Gl.RGBA, Gl.UNSIGNED_BYTE, first);
        return pixels;
    }

    public void Dispose()
    {
        Gl.Free(Gl.DeleteFramebuffers, Framebuffer);
        Gl.Free(Gl.DeleteTextures, Texture);
    }
}
