namespace Corvane.Engine;

/// <summary>Four corners with a piece of a texture between them: lower left, lower right, upper right, upper left, as <see cref="View.Project"/> gives them.</summary>
public struct Quad
{
    public Vector2 A, B, C, D;
    /// <summary>The place in the texture that each corner shows, 0 to 1. Radial fills and cut corners need them one by one.</summary>
    public Vector2 UvA, UvB, UvC, UvD;
    public Texture Texture;
    public Color Color;
    public Material Material;
    /// <summary>Light is added to what lies below instead of covering it.</summary>
    public bool Adds;
    /// <summary>Smaller keys are drawn first: <see cref="DrawList.Key"/>.</summary>
    public ulong Key;

    /// <summary>An upright piece of the texture: left, top, right, bottom.</summary>
    public Vector4 Uv
    {
        set => (UvA, UvB, UvC, UvD) = (new(value.X, value.W), new(value.Z, value.W), new(value.Z, value.Y), new(value.X, value.Y));
    }
}

/// <summary>What one camera draws in one frame.</summary>
public sealed class DrawList
{
    private Quad[] mQuads = new Quad[1024];

    public int Count { get; private set; }

    public ref Quad Add()
    {
        if (Count == mQuads.Length) Array.Resize(ref mQuads, Count * 2);
        return ref mQuads[Count++];
    }

    /// <summary>Sorting order first, then what stands further north, then the caller's own order.</summary>
    public static ulong Key(int order, float groundZ, int tie)
    {
        int bits = BitConverter.SingleToInt32Bits(groundZ);
        uint ascending = (uint)(bits ^ ((bits >> 31) | int.MinValue));
        return (ulong)(ushort)(order + 32768) << 48 | (ulong)~ascending << 16 | (ushort)tie;
    }

    public void Add(in View view, Renderer renderer, Sprite sprite) => throw new NotImplementedException();

    public void Clear() => Count = 0;
}
