using System.Runtime.InteropServices;
using Raylib_cs;

namespace Corvane.Engine.Window;

/// <summary>
/// Machines without a graphics card draw with Mesa's llvmpipe. It draws upright rectangles twice as fast when all these hold: textures
/// and target keep blue first, the target has no depth (a window always has), textures are read without smaller copies, the shader only
/// multiplies, and no quad of the same call is cut at the border. One other triangle makes its whole tile of 64 x 64 pixels slow.
/// </summary>
internal static unsafe partial class SoftwareDrawing
{
    private const uint TEXTURE = 0x0DE1, RENDERER = 0x1F01, BLUE_FIRST = 0x80E1, BYTE = 0x1401, READ_FROM = 0x8CA8, DRAW_TO = 0x8CA9, COLORS = 0x4000, NEAREST = 0x2600;
    private const int RGBA = 0x1908;                      // without a size: the library then keeps the order of the pixels

    /// <summary>Known once there is a window.</summary>
    public static bool IsOn { get; private set; }

    public static void Detect()
    {
        try { IsOn = OperatingSystem.IsLinux() && Marshal.PtrToStringUTF8(GetString(RENDERER))?.Contains("llvmpipe") == true; }
        catch (TypeLoadException) { }                    // the library has another name here
    }

    /// <summary>Makes room for the pixels of a texture anew, with blue first. They are still written with red first.</summary>
    public static void PutBlueFirst(uint texture, int width, int height)
    {
        Rlgl.EnableTexture(texture);
        SetImage(TEXTURE, 0, RGBA, width, height, 0, BLUE_FIRST, BYTE, null);
        Rlgl.DisableTexture();
    }

    /// <summary>Pixel by pixel, to a part of the window of the same size.</summary>
    public static void Show(Sheet picture, Surface window)
    {
        Rlgl.DisableScissorTest();
        Rlgl.BindFramebuffer(READ_FROM, picture.Framebuffer);
        Rlgl.BindFramebuffer(DRAW_TO, window.Framebuffer);
        Copy(0, 0, picture.Width, picture.Height, window.X, window.Y, window.X + window.Width, window.Y + window.Height, COLORS, NEAREST);
        Rlgl.DisableFramebuffer();
    }

    [LibraryImport("libGL.so.1", EntryPoint = "glBlitFramebuffer")]
    private static partial void Copy(int left, int low, int right, int high, int toLeft, int toLow, int toRight, int toHigh, uint what, uint filter);

    [LibraryImport("libGL.so.1", EntryPoint = "glGetString")]
    private static partial nint GetString(uint name);

    [LibraryImport("libGL.so.1", EntryPoint = "glTexImage2D")]
    private static partial void SetImage(uint target, int level, int kept, int width, int height, int border, uint format, uint type, void* pixels);
}
