using System.Runtime.InteropServices;

namespace Corvane.Engine.Window;

/// <summary>Textures and blending.</summary>
internal static unsafe class Gpu
{
    private const uint ZERO = 0, ONE = 1, ONE_MINUS_SOURCE_ALPHA = 0x0303, ONE_MINUS_TARGET_ALPHA = 0x0305;
    private const uint WRAP_X = 0x2802, WRAP_Y = 0x2803, WHEN_LARGER = 0x2800, WHEN_SMALLER = 0x2801, LOD_BIAS = 0x8501;
    private const int REPEAT = 0x2901, CLAMP = 0x812F, LINEAR = 0x2601, LINEAR_NEAREST_MIPMAP = 0x2701;
    private const float PREFERS_SHARPNESS = -0.6f;       // levels

    /// <summary>
    /// Machines without a graphics card draw with Mesa's llvmpipe. It draws upright rectangles twice as fast when all these hold: textures
    /// and target keep blue first, the target has no depth, textures are read without smaller copies, the shader only multiplies, and no
    /// quad of the same call is cut at the border. One other triangle makes its whole tile of 64 x 64 pixels slow.
    /// </summary>
    public static bool DrawsInSoftware { get; private set; }

    /// <summary>Once the window's context is there.</summary>
    public static void Begin()
    {
        Gl.Load();
        DrawsInSoftware = Marshal.PtrToStringUTF8((nint)Gl.GetString(Gl.RENDERER))?.Contains("llvmpipe") == true;
    }

    /// <param name="pixels">Red first; null for a texture that is drawn on.</param>
    public static uint LoadTexture(void* pixels, int width, int height)
    {
        uint texture = Gl.Make(Gl.GenTextures);
        Gl.BindTexture(Gl.TEXTURE_2D, texture);
        Gl.TexParameteri(Gl.TEXTURE_2D, WHEN_SMALLER, LINEAR);       // first: else the driver makes room for smaller copies
        if (DrawsInSoftware)
        {
            Gl.TexImage2D(Gl.TEXTURE_2D, 0, (int)Gl.RGBA, width, height, 0, Gl.BGRA, Gl.UNSIGNED_BYTE, null);   // keeps the order of the pixels
            if (pixels is not null) Gl.TexSubImage2D(Gl.TEXTURE_2D, 0, 0, 0, width, height, Gl.RGBA, Gl.UNSIGNED_BYTE, pixels);
        }
        else Gl.TexImage2D(Gl.TEXTURE_2D, 0, (int)Gl.RGBA8, width, height, 0, Gl.RGBA, Gl.UNSIGNED_BYTE, pixels);
        return texture;
    }

    public static void Smooth(uint texture, bool repeats)
    {
        Gl.BindTexture(Gl.TEXTURE_2D, texture);
        Gl.TexParameteri(Gl.TEXTURE_2D, WHEN_SMALLER, LINEAR);
        Gl.TexParameteri(Gl.TEXTURE_2D, WHEN_LARGER, LINEAR);
        Gl.TexParameteri(Gl.TEXTURE_2D, WRAP_X, repeats ? REPEAT : CLAMP);
        Gl.TexParameteri(Gl.TEXTURE_2D, WRAP_Y, repeats ? REPEAT : CLAMP);
    }

    /// <summary>
    /// For pictures that are drawn larger than most screens show them. Down to half their size they are sharpest as they are; in
    /// smaller windows, thin lines would flicker without a smaller copy.
    /// </summary>
    public static void SmoothWhenSmaller(uint texture)
    {
        Smooth(texture, false);
        if (DrawsInSoftware) return;
        Gl.GenerateMipmap(Gl.TEXTURE_2D);
        Gl.TexParameteri(Gl.TEXTURE_2D, WHEN_SMALLER, LINEAR_NEAREST_MIPMAP);
        Gl.TexParameterf(Gl.TEXTURE_2D, LOD_BIAS, PREFERS_SHARPNESS);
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

    private static void Blend(uint source, uint target, uint sourceAlpha, uint targetAlpha)
    {
        Gl.Enable(Gl.BLEND);
        Gl.BlendFuncSeparate(source, target, sourceAlpha, targetAlpha);
    }
}
