namespace Corvane.Engine;

/// <summary>The collision matrix: which of the 32 layers collide with or trigger each other. All do until told otherwise.</summary>
public sealed class LayerTable
{
    public const int COUNT = 32;
    public const int ALL = -1;

    private readonly int[] mMasks = new int[COUNT];
    private readonly Action mChanged;

    internal LayerTable(Action changed)
    {
        mChanged = changed;
        Array.Fill(mMasks, ALL);
    }

    public bool Meets(int a, int b) => (mMasks[a] >> b & 1) != 0;

    /// <summary>The layers that a layer meets, as a mask for physics queries: one bit each.</summary>
    public int MaskOf(int layer) => mMasks[layer];

    public void SetMeets(int a, int b, bool meets)
    {
        if (Meets(a, b) == meets) return;
        mMasks[a] ^= 1 << b;
        if (a != b) mMasks[b] ^= 1 << a;
        mChanged();
    }
}
