using System.Runtime.InteropServices;
using static SDL.SDL3;

namespace Corvane.Engine.Window;

/// <summary>The functions of OpenGL 3.3 that the game uses, under their own names without "gl".</summary>
internal static unsafe class Gl
{
    public const uint TEXTURE_2D = 0x0DE1, RGBA = 0x1908, RGBA8 = 0x8058, BGRA = 0x80E1, UNSIGNED_BYTE = 0x1401, SHORT = 0x1402, UNSIGNED_SHORT = 0x1403, FLOAT = 0x1406;
    public const uint FRAMEBUFFER = 0x8D40, COLOR_ATTACHMENT0 = 0x8CE0, FRAMEBUFFER_COMPLETE = 0x8CD5;
    public const uint BLEND = 0x0BE2, SCISSOR_TEST = 0x0C11, COLOR_BUFFER_BIT = 0x4000, TRIANGLES = 4, RENDERER = 0x1F01;
    public const uint ARRAY_BUFFER = 0x8892, ELEMENT_ARRAY_BUFFER = 0x8893, STATIC_DRAW = 0x88E4, DYNAMIC_DRAW = 0x88E8, TEXTURE0 = 0x84C0;
    private const uint VERTEX_SHADER = 0x8B31, FRAGMENT_SHADER = 0x8B30, COMPILE_STATUS = 0x8B81, LINK_STATUS = 0x8B82;

    public static delegate* unmanaged<uint, byte*> GetString;
    public static delegate* unmanaged<void> Flush, Finish;
    public static delegate* unmanaged<int, int, int, int, void> Viewport, Scissor;
    public static delegate* unmanaged<uint, void> Enable, Disable, Clear, GenerateMipmap, BindVertexArray, EnableVertexAttribArray, CompileShader, DeleteShader, LinkProgram, DeleteProgram, UseProgram, ActiveTexture;
    public static delegate* unmanaged<float, float, float, float, void> ClearColor;
    public static delegate* unmanaged<uint, uint, uint, uint, void> BlendFuncSeparate;
    public static delegate* unmanaged<int, uint*, void> GenTextures, DeleteTextures, GenFramebuffers, DeleteFramebuffers, GenVertexArrays, DeleteVertexArrays, GenBuffers, DeleteBuffers;
    public static delegate* unmanaged<uint, uint, void> BindTexture, BindFramebuffer, BindBuffer, AttachShader;
    public static delegate* unmanaged<uint, int, int, int, int, int, uint, uint, void*, void> TexImage2D, TexSubImage2D;
    public static delegate* unmanaged<uint, int, int, int, int, int, int, int, void> CopyTexSubImage2D;
    public static delegate* unmanaged<uint, int, uint, uint, void*, void> GetTexImage;
    public static delegate* unmanaged<uint, uint, int, void> TexParameteri;
    public static delegate* unmanaged<uint, uint, float, void> TexParameterf;
    public static delegate* unmanaged<uint, uint, uint, uint, int, void> FramebufferTexture2D;
    public static delegate* unmanaged<uint, uint> CheckFramebufferStatus, CreateShader;
    public static delegate* unmanaged<uint, nint, void*, uint, void> BufferData;
    public static delegate* unmanaged<uint, nint, nint, void*, void> BufferSubData;
    public static delegate* unmanaged<uint, int, uint, byte, int, void*, void> VertexAttribPointer;
    public static delegate* unmanaged<uint, int, uint, void*, void> DrawElements;
    public static delegate* unmanaged<uint, int, int, void> DrawArrays;
    public static delegate* unmanaged<uint, int, byte**, int*, void> ShaderSource;
    public static delegate* unmanaged<uint, uint, int*, void> GetShaderiv, GetProgramiv;
    public static delegate* unmanaged<uint, int, int*, byte*, void> GetShaderInfoLog, GetProgramInfoLog;
    public static delegate* unmanaged<uint> CreateProgram;
    public static delegate* unmanaged<uint, byte*, int> GetUniformLocation;
    public static delegate* unmanaged<int, float, void> Uniform1f;
    public static delegate* unmanaged<int, int, void> Uniform1i;
    public static delegate* unmanaged<int, float, float, void> Uniform2f;

    /// <summary>Once the window's context is there.</summary>
    public static void Load()
    {
        foreach (var field in typeof(Gl).GetFields())
        {
            if (field.IsLiteral) continue;
            nint address = SDL_GL_GetProcAddress("gl" + field.Name);
            if (address == 0) throw new NoScreenException($"Corvane needs OpenGL 3.3, but the driver of the graphics card has no gl{field.Name}: install the one that its maker offers.");
            field.SetValue(null, address);
        }
    }

    public static uint Make(delegate* unmanaged<int, uint*, void> generate)
    {
        uint id;
        generate(1, &id);
        return id;
    }

    public static void Free(delegate* unmanaged<int, uint*, void> delete, uint id) => delete(1, &id);

    public static uint MakeProgram(string vertexCode, string fragmentCode)
    {
        uint program = CreateProgram();
        uint vertex = Compile(VERTEX_SHADER, vertexCode), fragment = Compile(FRAGMENT_SHADER, fragmentCode);
        AttachShader(program, vertex);
        AttachShader(program, fragment);
        LinkProgram(program);
        Check(program, GetProgramiv, LINK_STATUS, GetProgramInfoLog);
        DeleteShader(vertex);
        DeleteShader(fragment);
        return program;
    }

    public static int PlaceOf(uint program, string uniform)
    {
        fixed (byte* name = System.Text.Encoding.UTF8.GetBytes(uniform + '\0')) return GetUniformLocation(program, name);
    }

    private static uint Compile(uint kind, string code)
    {
        uint shader = CreateShader(kind);
        fixed (byte* text = System.Text.Encoding.UTF8.GetBytes(code + '\0')) ShaderSource(shader, 1, &text, null);
        CompileShader(shader);
        Check(shader, GetShaderiv, COMPILE_STATUS, GetShaderInfoLog);
        return shader;
    }

    private static void Check(uint what, delegate* unmanaged<uint, uint, int*, void> ask, uint status, delegate* unmanaged<uint, int, int*, byte*, void> read)
    {
        const int LONGEST = 2000;
        int isFine;
        ask(what, status, &isFine);
        if (isFine != 0) return;
        byte* text = stackalloc byte[LONGEST];
        read(what, LONGEST, null, text);
        throw new InvalidOperationException($"the graphics driver doesn't take a shader: {Marshal.PtrToStringUTF8((nint)text)}");
    }
}
