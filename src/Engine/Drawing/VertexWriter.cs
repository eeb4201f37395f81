using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Corvane.Engine;

/// <summary>A corner of a quad as the GPU reads it.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 4)]
internal struct Vertex
{
    public Vector2 Place, Uv;
    public Look Look;
    /// <summary>Premultiplied, one byte for each of red, green, blue and alpha. Colour without alpha adds light and covers nothing.</summary>
    public uint Tint;
}

/// <summary>Quads that can be drawn in one go.</summary>
internal record struct QuadRun(Texture Texture, QuadRole Role, bool IsPlain, int From, int To);

/// <summary>Writes the quads of a list in their order, and notes where the GPU must be told of another texture.</summary>
internal sealed class VertexWriter
{
    private readonly List<QuadRun> mRuns = [];

    public ReadOnlySpan<QuadRun> Runs => CollectionsMarshal.AsSpan(mRuns);

    /// <param name="byRole">Whether roles are drawn apart, too.</param>
    public void Write(ReadOnlySpan<Quad> quads, ReadOnlySpan<int> order, Span<Vertex> to, bool byRole)
    {
        mRuns.Clear();
        if (order.IsEmpty) return;
        var run = new QuadRun(quads[order[0]].Texture, quads[order[0]].Role, quads[order[0]].Look == Look.Plain, 0, 0);
        for (int i = 0; i < order.Length; i++)
        {
            ref readonly Quad q = ref quads[order[i]];
            bool isPlain = q.Look == Look.Plain;
            if (!ReferenceEquals(q.Texture, run.Texture) || isPlain != run.IsPlain || byRole && q.Role != run.Role)
            {
                mRuns.Add(run with { To = i });
                run = new(q.Texture, q.Role, isPlain, i, 0);
            }
            uint tint = Premultiplied(q.Color, q.Adds);
            var corners = to.Slice(i * 4, 4);
            Write(ref corners[0], q.A, q.UvA, q.Look, tint);
            Write(ref corners[1], q.B, q.UvB, q.Look, tint);
            Write(ref corners[2], q.C, q.UvC, q.Look, tint);
            Write(ref corners[3], q.D, q.UvD, q.Look, tint);
        }
        mRuns.Add(run with { To = order.Length });
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static void Write(ref Vertex v, Vector2 place, Vector2 uv, in Look look, uint tint)
    {
        v.Place = place;
        v.Uv = uv;
        v.Look = look;
        v.Tint = tint;
    }

    private static uint Premultiplied(Color color, bool adds)
    {
        var c = Vector4.Clamp(new Vector4(color.R, color.G, color.B, 1) * color.A, Vector4.Zero, Vector4.One) * 255 + new Vector4(0.5f);
        return (uint)c.X | (uint)c.Y << 8 | (uint)c.Z << 16 | (adds ? 0 : (uint)c.W << 24);
    }
}
