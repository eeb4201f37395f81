using System.Runtime.InteropServices;
using SkiaSharp;

namespace Corvane.Content.Art;

/// <summary>Draws what a camera sees without a window, as the game would. Materials and effects are left out.</summary>
internal sealed class QuadPainter
{
    private readonly Dictionary<Texture, SKShader> mShaders = [];

    /// <param name="scale">Pixels for each unit of the view.</param>
    public void Paint(DrawList list, SKCanvas canvas, Vector2 middle, float scale)
    {
        SKPoint At(Vector2 place) => new(middle.X + place.X * scale, middle.Y - place.Y * scale);
        using SKPaint paint = new();
        foreach (int i in list.Sort())
        {
            var quad = list.Quads[i];
            SKPoint In(Vector2 uv) => new(uv.X * quad.Texture.Width, uv.Y * quad.Texture.Height);
            SKColor tint = new(Byte(quad.Color.R), Byte(quad.Color.G), Byte(quad.Color.B), Byte(quad.Color.A));
            paint.Shader = ShaderOf(quad.Texture);
            paint.BlendMode = quad.Adds ? SKBlendMode.Plus : SKBlendMode.SrcOver;
            using var corners = SKVertices.CreateCopy(SKVertexMode.TriangleFan, [At(quad.A), At(quad.B), At(quad.C), At(quad.D)],
                [In(quad.UvA), In(quad.UvB), In(quad.UvC), In(quad.UvD)], [tint, tint, tint, tint]);
            canvas.DrawVertices(corners, SKBlendMode.Modulate, paint);
        }
    }

    private SKShader ShaderOf(Texture texture)
    {
        if (mShaders.TryGetValue(texture, out var shader)) return shader;
        SKImageInfo info = new(texture.Width, texture.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        byte[] pixels = texture.Pixels ?? new byte[info.BytesSize];
        if (texture.File is not null) texture.ReadFile(MemoryMarshal.Cast<byte, uint>(pixels.AsSpan()));
        using var image = SKImage.FromPixelCopy(info, pixels);
        var ends = texture.Repeats ? SKShaderTileMode.Repeat : SKShaderTileMode.Clamp;
        return mShaders[texture] = image.ToShader(ends, ends, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
    }

    private static byte Byte(float share) => (byte)Math.Clamp(share * 255 + 0.5f, 0, 255);
}
