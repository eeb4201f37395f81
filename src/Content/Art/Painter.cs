using System.Runtime.InteropServices;
using SkiaSharp;
using Svg.Skia;

namespace Corvane.Content.Art;

/// <summary>Pixels of a picture, premultiplied, four bytes each.</summary>
/// <param name="Left">Of the first pixel, counted in pixels from the picture's 0 0; downwards for Top.</param>
/// <param name="Edge">Pixels on each side that only keep the picture's own edge clean when it is filtered; they are not part of it.</param>
internal sealed record Painting(int Width, int Height, int Left, int Top, int Edge, byte[] Pixels)
{
    public static Painting Nothing { get; } = new(0, 0, 0, 0, 0, []);
}

/// <summary>Turns plain SVG into pixels.</summary>
internal static class Painter
{
    /// <summary>Blank around whatever is cut at its paint, so that turned and scaled edges stay soft.</summary>
    private const int BLANK = 1;
    private const int CUT_EDGE = 4;                        // still clean in the copies at half and quarter size that the GPU takes for small windows

    public static Painting Paint(Picture picture)
    {
        using SKSvg svg = new();
        if (svg.FromSvg(picture.Svg) is not { } drawn) return Painting.Nothing;
        if (picture.Cut is { } cut) return PaintCut(drawn, cut, picture.Pixels);

        // The package's bounds forget wide strokes here and there: paint further out until nothing touches the border.
        var bounds = drawn.CullRect;
        for (float margin = 8; ; margin *= 4)
        {
            var area = SKRect.Inflate(bounds, margin, margin);
            int left = (int)MathF.Floor(area.Left * picture.Pixels), top = (int)MathF.Floor(area.Top * picture.Pixels);
            int width = (int)MathF.Ceiling(area.Right * picture.Pixels) - left, height = (int)MathF.Ceiling(area.Bottom * picture.Pixels) - top;
            byte[] pixels = Paint(drawn, width, height, SKMatrix.CreateScaleTranslation(picture.Pixels, picture.Pixels, -left, -top));
            if (Trim(pixels, width) is not { } paint) return Painting.Nothing;
            if (margin < 1000 && (paint.Left == 0 || paint.Top == 0 || paint.Right == width || paint.Bottom == height)) continue;
            paint.Inflate(BLANK, BLANK);
            paint.Intersect(new(0, 0, width, height));
            if (picture.IsLight) Uncover(pixels);
            return new(paint.Width, paint.Height, left + paint.Left, top + paint.Top, 0, Crop(pixels, width, paint));
        }
    }

    private static Painting PaintCut(SKPicture drawn, Vector4 cut, float pixels)
    {
        int width = (int)MathF.Round(cut.Z * pixels), height = (int)MathF.Round(cut.W * pixels);
        float x = width / cut.Z, y = height / cut.W;
        byte[] painted = Paint(drawn, width + 2 * CUT_EDGE, height + 2 * CUT_EDGE, SKMatrix.CreateScaleTranslation(x, y, CUT_EDGE - cut.X * x, CUT_EDGE - cut.Y * y));
        return new(width + 2 * CUT_EDGE, height + 2 * CUT_EDGE, 0, 0, CUT_EDGE, painted);
    }

    private static byte[] Paint(SKPicture drawn, int width, int height, SKMatrix matrix)
    {
        byte[] pixels = new byte[width * height * 4];
        var pin = GCHandle.Alloc(pixels, GCHandleType.Pinned);
        try
        {
            using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul), pin.AddrOfPinnedObject(), width * 4);
            surface.Canvas.SetMatrix(matrix);
            surface.Canvas.DrawPicture(drawn);
        }
        finally
        {
            pin.Free();
        }
        return pixels;
    }

    /// <summary>Premultiplied colour is added to what lies below; the alpha takes away from that. Half of it keeps the light warm on blue ground.</summary>
    private static void Uncover(byte[] pixels)
    {
        for (int alpha = 3; alpha < pixels.Length; alpha += 4) pixels[alpha] /= 2;
    }

    private static SKRectI? Trim(byte[] pixels, int width)
    {
        var all = MemoryMarshal.Cast<byte, uint>(pixels);
        int top = all.IndexOfAnyExcept(0u) / width, bottom = all.LastIndexOfAnyExcept(0u) / width;
        if (all.IndexOfAnyExcept(0u) < 0) return null;
        int left = width, right = 0;
        for (int y = top; y <= bottom; y++)
        {
            var row = all.Slice(y * width, width);
            int first = row.IndexOfAnyExcept(0u);
            if (first < 0) continue;
            left = Math.Min(left, first);
            right = Math.Max(right, row.LastIndexOfAnyExcept(0u));
        }
        return new(left, top, right + 1, bottom + 1);
    }

    private static byte[] Crop(byte[] pixels, int width, SKRectI part)
    {
        byte[] cropped = new byte[part.Width * part.Height * 4];
        for (int y = 0; y < part.Height; y++)
            pixels.AsSpan(((part.Top + y) * width + part.Left) * 4, part.Width * 4).CopyTo(cropped.AsSpan(y * part.Width * 4));
        return cropped;
    }
}
