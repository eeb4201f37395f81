namespace Corvane.Engine.Window;

/// <summary>
/// Brings a camera's finished picture onto the screen, through the effects that are switched on. Each combination of effects is a
/// program of its own, so that those which are off cost nothing.
/// </summary>
internal sealed unsafe class PostProcessing : IDisposable
{
    [Flags] private enum Steps { None, Bloom = 1, Vignette = 2, Contrast = 4 }

    private const int GLOW_SHRINKS = 4;                  // the glow is blurred in a quarter of the size
    private const int BLUR_ROUNDS = 2;
    private const int CORNERS = 6;                       // of two triangles

    private const string VERTEX_CODE = """
        #version 330
        layout(location = 0) in vec2 place;
        uniform float upright;
        out vec2 uv;
        void main() { uv = place * 0.5 + 0.5; gl_Position = vec4(place.x, place.y * upright, 0.0, 1.0); }
        """;

    private const string HEAD = """
        #version 330
        in vec2 uv;
        uniform sampler2D picture; uniform sampler2D glow;
        uniform vec2 way; uniform vec2 bloom; uniform vec2 vignette; uniform float contrast;
        out vec4 color;

        """;

    private const string BRIGHT_CODE = HEAD + """
        void main() {
          vec3 c = texture(picture, uv).rgb;
          float light = dot(c, vec3(0.3, 0.59, 0.11));
          color = vec4(c * max(light - bloom.x, 0.0) / max(1.0 - bloom.x, 0.01), 1.0);
        }
        """;

    // Five points in three reads: the two outer ones lie between pixels.
    private const string BLUR_CODE = HEAD + """
        void main() {
          vec2 d = way * 1.333;
          color = vec4(texture(picture, uv).rgb * 0.294 + (texture(picture, uv + d).rgb + texture(picture, uv - d).rgb) * 0.353, 1.0);
        }
        """;

    private readonly Program?[] mFinal = new Program?[8];
    private readonly uint mArray, mBuffer;
    private Program? mBright, mBlur;
    private Sheet? mGlow, mSpare;

    public PostProcessing()
    {
        Gl.BindVertexArray(mArray = Gl.Make(Gl.GenVertexArrays));
        var corners = stackalloc Vector2[CORNERS] { new(-1, -1), new(1, -1), new(1, 1), new(-1, -1), new(1, 1), new(-1, 1) };     // a rectangle: see Gpu.DrawsInSoftware
        Gl.BindBuffer(Gl.ARRAY_BUFFER, mBuffer = Gl.Make(Gl.GenBuffers));
        Gl.BufferData(Gl.ARRAY_BUFFER, CORNERS * sizeof(Vector2), corners, Gl.STATIC_DRAW);
        Gl.VertexAttribPointer(0, 2, Gl.FLOAT, 0, sizeof(Vector2), null);
        Gl.EnableVertexAttribArray(0);
        Gl.BindVertexArray(0);
    }

    /// <param name="covers">Whether the picture replaces what lies below; else it is laid over it.</param>
    public void Draw(Sheet picture, Surface to, IReadOnlyList<ImageEffect> effects, bool covers)
    {
        var steps = Steps.None;
        Vector2 bloom = default, vignette = default;
        float contrast = 1;
        for (int i = 0; i < effects.Count; i++)
        {
            switch (effects[i])
            {
                case Bloom b: steps |= Steps.Bloom; bloom = new(b.Threshold, b.Intensity); break;
                case Vignette v: steps |= Steps.Vignette; vignette = new(v.Intensity, v.Fringe / 1000); break;
                case ContrastBoost c: steps |= Steps.Contrast; contrast = c.Contrast; break;
            }
        }
        Gpu.Cover();
        Gl.BindVertexArray(mArray);
        Gl.Disable(Gl.BLEND);
        if (steps.HasFlag(Steps.Bloom)) MakeGlow(picture, bloom);
        if (!covers) Gl.Enable(Gl.BLEND);
        var program = mFinal[(int)steps] ??= new(VERTEX_CODE, FinalCode(steps));
        program.Use(to);
        program.Set("bloom", bloom);
        program.Set("vignette", vignette);
        program.Set("contrast", contrast);
        if (steps.HasFlag(Steps.Bloom)) program.Set("glow", 1, mGlow!.Texture);
        program.Set("picture", 0, picture.Texture);
        Gl.DrawArrays(Gl.TRIANGLES, 0, CORNERS);
        Gl.Enable(Gl.BLEND);
        Gl.BindVertexArray(0);
        Gl.BindTexture(Gl.TEXTURE_2D, 0);
        Gl.UseProgram(0);
    }

    private static string FinalCode(Steps steps)
    {
        string code = HEAD + "void main() { vec4 c = texture(picture, uv);\n";
        if (steps.HasFlag(Steps.Vignette)) code += """
            vec2 d = uv - 0.5; float edge = length(d) * 1.4; vec2 part = d * edge * edge * vignette.y * 2.0;
            c.r = texture(picture, uv - part).r; c.b = texture(picture, uv + part).b;

            """;
        if (steps.HasFlag(Steps.Bloom)) code += "c.rgb += texture(glow, uv).rgb * bloom.y;\n";
        if (steps.HasFlag(Steps.Contrast)) code += "c.rgb = (c.rgb - 0.5) * contrast + 0.5;\n";
        if (steps.HasFlag(Steps.Vignette)) code += "c.rgb = mix(c.rgb, vec3(0.07, 0.2, 0.33), max(edge * 2.0 - 1.0, 0.0) * vignette.x);\n";
        return code + "color = c; }";
    }

    private void MakeGlow(Sheet picture, Vector2 bloom)
    {
        int width = picture.Width / GLOW_SHRINKS, height = picture.Height / GLOW_SHRINKS;
        if (mGlow is null || mGlow.Width != width || mGlow.Height != height)
        {
            mGlow?.Dispose();
            mSpare?.Dispose();
            (mGlow, mSpare) = (new(width, height), new(width, height));
        }
        mBright ??= new(VERTEX_CODE, BRIGHT_CODE);
        mBlur ??= new(VERTEX_CODE, BLUR_CODE);
        Pass(mBright, "bloom", bloom, picture, mGlow);
        for (int i = 0; i < BLUR_ROUNDS; i++)
        {
            Pass(mBlur, "way", new(1f / width, 0), mGlow, mSpare!);
            Pass(mBlur, "way", new(0, 1f / height), mSpare!, mGlow);
        }
    }

    private static void Pass(Program program, string parameter, Vector2 value, Sheet from, Sheet to)
    {
        program.Use(to.Surface);
        program.Set(parameter, value);
        program.Set("picture", 0, from.Texture);
        Gl.DrawArrays(Gl.TRIANGLES, 0, CORNERS);
    }

    public void Dispose()
    {
        foreach (var program in mFinal) program?.Dispose();
        mBright?.Dispose();
        mBlur?.Dispose();
        mGlow?.Dispose();
        mSpare?.Dispose();
        Gl.Free(Gl.DeleteVertexArrays, mArray);
        Gl.Free(Gl.DeleteBuffers, mBuffer);
    }

    private sealed class Program(string vertexCode, string fragmentCode) : IDisposable
    {
        private readonly uint mShader = Gl.MakeProgram(vertexCode, fragmentCode);
        private readonly Dictionary<string, int> mPlaces = [];

        private int PlaceOf(string name)
        {
            if (!mPlaces.TryGetValue(name, out int place)) mPlaces[name] = place = Gl.PlaceOf(mShader, name);
            return place;
        }

        public void Use(Surface to)
        {
            to.Use();
            Gl.UseProgram(mShader);
            Set("upright", to.TopRowFirst ? -1 : 1);
        }

        public void Set(string name, float value) => Gl.Uniform1f(PlaceOf(name), value);
        public void Set(string name, Vector2 value) => Gl.Uniform2f(PlaceOf(name), value.X, value.Y);

        public void Set(string name, int slot, uint texture)
        {
            Gl.Uniform1i(PlaceOf(name), slot);
            Gl.ActiveTexture(Gl.TEXTURE0 + (uint)slot);
            Gl.BindTexture(Gl.TEXTURE_2D, texture);
        }

        public void Dispose() => Gl.DeleteProgram(mShader);
    }
}
