using Raylib_cs;

namespace Corvane.Engine.Window;

/// <summary>What the window library leaves to us.</summary>
internal static class Gpu
{
    private const int ZERO = 0, ONE = 1, ONE_MINUS_SOURCE_ALPHA = 0x0303, ONE_MINUS_TARGET_ALPHA = 0x0305, SUM = 0x8006;
    private const int WRAP_X = 0x2802, WRAP_Y = 0x2803, WHEN_LARGER = 0x2800, WHEN_SMALLER = 0x2801;
    private const int REPEAT = 0x2901, CLAMP = 0x812F, LINEAR = 0x2601, LINEAR_NEAREST_MIPMAP = 0x2701;
    private const int MIPMAP_BIAS = 0x4000, PREFERS_SHARPNESS = -60;         // hundredths of a level

    /// <param name="pixels">Red first; null for a texture that is drawn on.</param>
    public static unsafe uint LoadTexture(void* pixels, int width, int height)
    {
        if (!SoftwareDrawing.IsOn) return Rlgl.LoadTexture(pixels, width, height, PixelFormat.UncompressedR8G8B8A8, 1);
        uint texture = Rlgl.LoadTexture(null, width, height, PixelFormat.UncompressedR8G8B8A8, 1);
        SoftwareDrawing.PutBlueFirst(texture, width, height);
        if (pixels is not null) Rlgl.UpdateTexture(texture, 0, 0, width, height, PixelFormat.UncompressedR8G8B8A8, pixels);
        return texture;
    }

    public static void Smooth(uint texture, bool repeats)
    {
        Rlgl.TextureParameters(texture, WHEN_SMALLER, LINEAR);
        Rlgl.TextureParameters(texture, WHEN_LARGER, LINEAR);
        Rlgl.TextureParameters(texture, WRAP_X, repeats ? REPEAT : CLAMP);
        Rlgl.TextureParameters(texture, WRAP_Y, repeats ? REPEAT : CLAMP);
    }

    /// <summary>
    /// For pictures that are drawn larger than most screens show them. Down to half their size they are sharpest as they are; in
    /// smaller windows, thin lines would flicker without a smaller copy.
    /// </summary>
    public static unsafe void SmoothWhenSmaller(uint texture, int width, int height)
    {
        Smooth(texture, false);
        if (SoftwareDrawing.IsOn) return;
        int copies;
        Rlgl.GenTextureMipmaps(texture, width, height, PixelFormat.UncompressedR8G8B8A8, &copies);
        Rlgl.TextureParameters(texture, WHEN_SMALLER, LINEAR_NEAREST_MIPMAP);
        Rlgl.TextureParameters(texture, MIPMAP_BIAS, PREFERS_SHARPNESS);
    }

    /// <summary>Textures hold premultiplied colours, so one way of blending serves covering and adding quads.</summary>
    public static void Cover() => Blend(ONE, ONE_MINUS_SOURCE_ALPHA, ONE, ONE_MINUS_SOURCE_ALPHA);

    /// <summary>While figures are seen through others, the target's alpha tells how much of the marked figures can still be seen.</summary>
    public static void BlendMarking(QuadRole role)
    {
        if (role == QuadRole.Covers) Blend(ONE, ONE_MINUS_SOURCE_ALPHA, ZERO, ONE_MINUS_SOURCE_ALPHA);
        else if (role == QuadRole.CoversAndMarks) Blend(ONE, ONE_MINUS_SOURCE_ALPHA, ONE, ONE_MINUS_SOURCE_ALPHA);
        else Blend(ONE_MINUS_TARGET_ALPHA, ONE, ONE_MINUS_TARGET_ALPHA, ONE);
    }

    private static void Blend(int source, int target, int sourceAlpha, int targetAlpha)
    {
        Rlgl.EnableColorBlend();
        Rlgl.SetBlendFactorsSeparate(source, target, sourceAlpha, targetAlpha, SUM, SUM);
        Rlgl.SetBlendMode(BlendMode.CustomSeparate);
    }
}
