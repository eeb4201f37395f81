using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Corvane.Engine.Window;

/// <summary>Draws the quads of a camera in their order, with one call for each run of equal texture.</summary>
internal sealed unsafe class QuadBatch : IDisposable
{
    private const int MOST_QUADS = 16384;                // the library draws with 16-bit indices
    private const int FLOAT = 0x1406, UNSIGNED_BYTE = 0x1401, SHORT = 0x1402;

    [StructLayout(LayoutKind.Sequential, Pack = 4)]
    private struct Vertex
    {
        public Vector2 Place, Uv;
        public Look Look;
        public uint Tint;
    }

    /// <summary>Quads that can be drawn in one call.</summary>
    private record struct Run(Texture Texture, QuadRole Role, int From, int To);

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

    private readonly Vertex* mVertices = (Vertex*)NativeMemory.AlignedAlloc((nuint)(MOST_QUADS * 4 * sizeof(Vertex)), 64);
    private readonly uint[] mArrays = new uint[3], mBuffers = new uint[3];       // in turn, so that nobody waits for the picture before
    private readonly List<Run> mRuns = [];
    private readonly Shader mShader;
    private readonly int mScale;
    private readonly GpuTextures mTextures;
    private int mTurn;

    public QuadBatch(GpuTextures textures)
    {
        mTextures = textures;
        mShader = Raylib.LoadShaderFromMemory(VERTEX_CODE, FRAGMENT_CODE);
        mScale = Raylib.GetShaderLocation(mShader, "scale");
        var indices = new ushort[MOST_QUADS * 6];
        ReadOnlySpan<int> corners = [0, 1, 2, 0, 2, 3];
        for (int i = 0; i < indices.Length; i++) indices[i] = (ushort)(i / 6 * 4 + corners[i % 6]);
        for (int i = 0; i < mArrays.Length; i++)
        {
            mArrays[i] = Rlgl.LoadVertexArray();
            Rlgl.EnableVertexArray(mArrays[i]);
            mBuffers[i] = Rlgl.LoadVertexBuffer(null, MOST_QUADS * 4 * sizeof(Vertex), true);
            Describe(0, 2, FLOAT, nameof(Vertex.Place), 0);
            Describe(1, 2, FLOAT, nameof(Vertex.Uv), 0);
            Describe(2, 4, UNSIGNED_BYTE, nameof(Vertex.Tint), 0);
            for (uint row = 0; row < 3; row++) Describe(3 + row, 4, SHORT, nameof(Vertex.Look), (int)row * sizeof(ulong));
            fixed (ushort* p = indices) Rlgl.LoadVertexBufferElement(p, indices.Length * sizeof(ushort), false);
            Rlgl.DisableVertexArray();
        }
    }

    private static void Describe(uint at, int count, int type, string field, int offset)
    {
        offset += (int)Marshal.OffsetOf<Vertex>(field);
        Rlgl.SetVertexAttribute(at, count, type, type != FLOAT, sizeof(Vertex), offset);
        Rlgl.EnableVertexAttribute(at);
    }

    /// <summary>How often the GPU was told to draw since the picture began.</summary>
    public int Calls { get; set; }

    /// <param name="marks">Whether the surface's alpha is free to tell what of the marked figures can be seen.</param>
    public void Draw(DrawList list, in View view, Surface surface, bool marks)
    {
        if (list.Count == 0) return;
        surface.Use();
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthTest();
        Rlgl.EnableShader(mShader.Id);
        var scale = new Vector2(1 / view.HalfWidth, (surface.TopRowFirst ? -1 : 1) / view.HalfHeight);
        Rlgl.SetUniform(mScale, &scale, (int)ShaderUniformDataType.Vec2, 1);
        Rlgl.ActiveTextureSlot(0);
        Gpu.Cover();
        var order = list.Sort();
        if (!marks) order = WithoutShine(list.Quads, order);
        for (int from = 0; from < order.Length; from += MOST_QUADS)
            Draw(list.Quads, order.Slice(from, Math.Min(MOST_QUADS, order.Length - from)), marks);
        Rlgl.DisableVertexArray();
        Rlgl.DisableTexture();
        Rlgl.DisableShader();
    }

    // They come last.
    private static ReadOnlySpan<int> WithoutShine(ReadOnlySpan<Quad> quads, ReadOnlySpan<int> order)
    {
        while (order.Length > 0 && quads[order[^1]].Role == QuadRole.ShinesThrough) order = order[..^1];
        return order;
    }

    private void Draw(ReadOnlySpan<Quad> quads, ReadOnlySpan<int> order, bool marks)
    {
        Fill(quads, order, marks);
        mTurn = (mTurn + 1) % mBuffers.Length;
        Rlgl.UpdateVertexBuffer(mBuffers[mTurn], mVertices, order.Length * 4 * sizeof(Vertex), 0);
        Rlgl.EnableVertexArray(mArrays[mTurn]);
        foreach (var run in mRuns)
        {
            if (marks) Gpu.BlendMarking(run.Role);
            Rlgl.EnableTexture(mTextures.Use(run.Texture));
            Rlgl.DrawVertexArrayElements(run.From * 6, (run.To - run.From) * 6, null);
            Calls++;
        }
    }

    /// <summary>Writes the vertices and notes where another call becomes necessary.</summary>
    private void Fill(ReadOnlySpan<Quad> quads, ReadOnlySpan<int> order, bool marks)
    {
        mRuns.Clear();
        var run = new Run(quads[order[0]].Texture, quads[order[0]].Role, 0, 0);
        Vertex* v = mVertices;
        for (int i = 0; i < order.Length; i++, v += 4)
        {
            ref readonly Quad q = ref quads[order[i]];
            if (!ReferenceEquals(q.Texture, run.Texture) || marks && q.Role != run.Role)
            {
                mRuns.Add(run with { To = i });
                run = new(q.Texture, q.Role, i, 0);
            }
            uint tint = Premultiplied(q.Color, q.Adds);
            Write(v, q.A, q.UvA, q.Look, tint);
            Write(v + 1, q.B, q.UvB, q.Look, tint);
            Write(v + 2, q.C, q.UvC, q.Look, tint);
            Write(v + 3, q.D, q.UvD, q.Look, tint);
        }
        mRuns.Add(run with { To = order.Length });
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static void Write(Vertex* v, Vector2 place, Vector2 uv, in Look look, uint tint)
    {
        v->Place = place;
        v->Uv = uv;
        v->Look = look;
        v->Tint = tint;
    }

    /// <summary>Colour without alpha adds light and covers nothing.</summary>
    private static uint Premultiplied(Color color, bool adds)
    {
        var c = Vector4.Clamp(new Vector4(color.R, color.G, color.B, 1) * color.A, Vector4.Zero, Vector4.One) * 255 + new Vector4(0.5f);
        return (uint)c.X | (uint)c.Y << 8 | (uint)c.Z << 16 | (adds ? 0 : (uint)c.W << 24);
    }

    public void Dispose()
    {
        foreach (uint array in mArrays) Rlgl.UnloadVertexArray(array);
        foreach (uint buffer in mBuffers) Rlgl.UnloadVertexBuffer(buffer);
        Raylib.UnloadShader(mShader);
        NativeMemory.AlignedFree(mVertices);
    }
}
