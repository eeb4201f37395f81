using System.Runtime.InteropServices;

namespace Corvane.Engine.Window;

/// <summary>The sprite batch: draws the quads of a camera in their order, with one call for each run of equal texture.</summary>
internal sealed unsafe class QuadBatch : IDisposable
{
    private const int MOST_QUADS = 16384;                // indices have 16 bits
    // llvmpipe cuts longer runs between the two triangles of a quad. Graphics cards hardly notice: it makes two of the fifty calls for a room.
    private const int MOST_AT_ONCE = 170;

    private const string VERTEX_CODE = """
        #version 330
        layout(location = 0) in vec2 place; layout(location = 1) in vec2 uvIn; layout(location = 2) in vec4 tintIn;
        layout(location = 3) in vec4 redIn; layout(location = 4) in vec4 greenIn; layout(location = 5) in vec4 blueIn;
        uniform vec2 scale;
        out vec2 uv; out vec4 tint; flat out vec4 red; flat out vec4 green; flat out vec4 blue;
        void main() {
          uv = uvIn; tint = tintIn; red = redIn * 2.0; green = greenIn * 2.0; blue = blueIn * 2.0;
          gl_Position = vec4(place * scale, 0.0, 1.0);
        }
        """;

    // The picture's colours are premultiplied: its alpha stands for the light that a look adds, and no colour may exceed it.
    private const string FRAGMENT_CODE = """
        #version 330
        in vec2 uv; in vec4 tint; flat in vec4 red; flat in vec4 green; flat in vec4 blue;
        uniform sampler2D picture;
        out vec4 color;
        void main() {
          vec4 p = texture(picture, uv);
          color = vec4(clamp(vec3(dot(p, red), dot(p, green), dot(p, blue)), 0.0, p.a), p.a) * tint;
        }
        """;

    // For pictures in their own colours, thus for nearly all. The tint isn't to share a register with the place in the texture:
    // llvmpipe's fast way would mix them up.
    private const string PLAIN_VERTEX_CODE = """
        #version 330
        layout(location = 0) in vec2 place; layout(location = 1) in vec2 uvIn; layout(location = 2) in vec4 tintIn;
        uniform vec2 scale;
        out vec2 uv; noperspective out vec4 tint;
        void main() { uv = uvIn; tint = tintIn; gl_Position = vec4(place * scale, 0.0, 1.0); }
        """;

    private const string PLAIN_FRAGMENT_CODE = """
        #version 330
        in vec2 uv; noperspective in vec4 tint;
        uniform sampler2D picture;
        out vec4 color;
        void main() { color = texture(picture, uv) * tint; }
        """;

    // For areas of one colour, like haze over the whole picture: in software, reading a texture would make them eight times as slow.
    private const string FLAT_VERTEX_CODE = """
        #version 330
        layout(location = 0) in vec2 place; layout(location = 2) in vec4 tintIn;
        uniform vec2 scale;
        noperspective out vec4 tint;
        void main() { tint = tintIn; gl_Position = vec4(place * scale, 0.0, 1.0); }
        """;

    private const string FLAT_FRAGMENT_CODE = """
        #version 330
        noperspective in vec4 tint;
        out vec4 color;
        void main() { color = tint; }
        """;

    private readonly Vertex* mVertices = (Vertex*)NativeMemory.AlignedAlloc((nuint)(MOST_QUADS * 4 * sizeof(Vertex)), 64);
    private readonly uint[] mArrays = new uint[3], mBuffers = new uint[3], mIndices = new uint[3];       // in turn, so that nobody waits for the picture before
    private readonly VertexWriter mWriter = new();
    private readonly Shader mLooks = new(VERTEX_CODE, FRAGMENT_CODE), mPlain = new(PLAIN_VERTEX_CODE, PLAIN_FRAGMENT_CODE), mFlat = new(FLAT_VERTEX_CODE, FLAT_FRAGMENT_CODE);
    private readonly SoftwarePasses? mPasses = Gpu.DrawsInSoftware ? new() : null;
    private readonly GpuTextures mTextures;
    private Vector2 mScaleNow;
    private int mTurn;

    public QuadBatch(GpuTextures textures)
    {
        mTextures = textures;
        var indices = new ushort[MOST_QUADS * 6];
        ReadOnlySpan<int> corners = [0, 1, 2, 0, 2, 3];
        for (int i = 0; i < indices.Length; i++) indices[i] = (ushort)(i / 6 * 4 + corners[i % 6]);
        for (int i = 0; i < mArrays.Length; i++)
        {
            mArrays[i] = Gl.Make(Gl.GenVertexArrays);
            Gl.BindVertexArray(mArrays[i]);
            Gl.BindBuffer(Gl.ARRAY_BUFFER, mBuffers[i] = Gl.Make(Gl.GenBuffers));
            Gl.BufferData(Gl.ARRAY_BUFFER, MOST_QUADS * 4 * sizeof(Vertex), null, Gl.DYNAMIC_DRAW);
            Describe(0, 2, Gl.FLOAT, nameof(Vertex.Place), 0);
            Describe(1, 2, Gl.FLOAT, nameof(Vertex.Uv), 0);
            Describe(2, 4, Gl.UNSIGNED_BYTE, nameof(Vertex.Tint), 0);
            for (uint row = 0; row < 3; row++) Describe(3 + row, 4, Gl.SHORT, nameof(Vertex.Look), (int)row * sizeof(ulong));
            Gl.BindBuffer(Gl.ELEMENT_ARRAY_BUFFER, mIndices[i] = Gl.Make(Gl.GenBuffers));
            fixed (ushort* p = indices) Gl.BufferData(Gl.ELEMENT_ARRAY_BUFFER, indices.Length * sizeof(ushort), p, Gl.STATIC_DRAW);
            Gl.BindVertexArray(0);
        }
    }

    private static void Describe(uint at, int count, uint type, string field, int offset)
    {
        offset += (int)Marshal.OffsetOf<Vertex>(field);
        Gl.VertexAttribPointer(at, count, type, type == Gl.FLOAT ? (byte)0 : (byte)1, sizeof(Vertex), (void*)offset);
        Gl.EnableVertexAttribArray(at);
    }

    public void BeginPicture() => mPasses?.BeginPicture();

    /// <param name="marks">Whether the surface's alpha is free to tell what of the marked figures can be seen.</param>
    public void Draw(DrawList list, in View view, Surface surface, bool marks)
    {
        if (list.Count == 0) return;
        mPasses?.BeginCamera(view);
        mScaleNow = new Vector2(1 / view.HalfWidth, (surface.TopRowFirst ? -1 : 1) / view.HalfHeight) / surface.UseForQuads();
        var order = list.Sort();
        if (!marks) order = WithoutShine(list.Quads, order);
        for (int from = 0; from < order.Length; from += MOST_QUADS)
            Draw(list.Quads, order.Slice(from, Math.Min(MOST_QUADS, order.Length - from)), marks);
        Gl.BindVertexArray(0);
        Gl.BindTexture(Gl.TEXTURE_2D, 0);
        Gl.UseProgram(0);
    }

    // They come last.
    private static ReadOnlySpan<int> WithoutShine(ReadOnlySpan<Quad> quads, ReadOnlySpan<int> order)
    {
        while (order.Length > 0 && quads[order[^1]].Role == QuadRole.ShinesThrough) order = order[..^1];
        return order;
    }

    private void Draw(ReadOnlySpan<Quad> quads, ReadOnlySpan<int> order, bool marks)
    {
        mWriter.Write(quads, order, new(mVertices, MOST_QUADS * 4), marks);
        mTurn = (mTurn + 1) % mBuffers.Length;
        Gl.BindBuffer(Gl.ARRAY_BUFFER, mBuffers[mTurn]);
        Gl.BufferSubData(Gl.ARRAY_BUFFER, 0, order.Length * 4 * sizeof(Vertex), mVertices);
        Gl.BindVertexArray(mArrays[mTurn]);
        Gl.ActiveTexture(Gl.TEXTURE0);
        QuadRole? role = null;
        Shader? shader = null;
        foreach (var run in mWriter.Runs)
        {
            var wanted = !run.IsPlain ? mLooks : run.Texture == Texture.White ? mFlat : mPlain;
            if (role != run.Role || shader != wanted) Begin(run.Role, marks, wanted);
            (role, shader) = (run.Role, wanted);
            if (wanted != mFlat) Gl.BindTexture(Gl.TEXTURE_2D, mTextures.Use(run.Texture));
            int from = run.From;
            for (int at = from; at < run.To; at++)
            {
                bool beginsPass = mPasses?.BeginsWith(quads[order[at]], run.IsPlain) == true;
                if (!beginsPass && at - from < MOST_AT_ONCE) continue;
                Send(from, at);
                if (beginsPass) Gl.Flush();
                from = at;
            }
            Send(from, run.To);
        }
    }

    private static void Send(int from, int to)
    {
        if (to > from) Gl.DrawElements(Gl.TRIANGLES, (to - from) * 6, Gl.UNSIGNED_SHORT, (void*)(from * 6 * sizeof(ushort)));
    }

    private void Begin(QuadRole role, bool marks, Shader shader)
    {
        if (marks) Gpu.BlendMarking(role);
        else Gpu.Cover();
        Gl.UseProgram(shader.Program);
        Gl.Uniform2f(shader.Scale, mScaleNow.X, mScaleNow.Y);
    }

    public void Dispose()
    {
        foreach (uint array in mArrays) Gl.Free(Gl.DeleteVertexArrays, array);
        foreach (uint buffer in mBuffers.Concat(mIndices)) Gl.Free(Gl.DeleteBuffers, buffer);
        foreach (var shader in new[] { mLooks, mPlain, mFlat }) Gl.DeleteProgram(shader.Program);
        NativeMemory.AlignedFree(mVertices);
    }

    private sealed record Shader(uint Program, int Scale)
    {
        public Shader(string vertexCode, string fragmentCode) : this(Gl.MakeProgram(vertexCode, fragmentCode), 0) => Scale = Gl.PlaceOf(Program, "scale");
    }
}
