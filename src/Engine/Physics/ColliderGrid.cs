namespace Corvane.Engine;

/// <summary>The cells of <see cref="ColliderGrid"/> that a collider lies in.</summary>
internal readonly record struct CellRange(int MinX, int MaxX, int MinZ, int MaxZ)
{
    private const float CELL = 256;                      // units; a few characters side by side
    private const float LAST_CELL = 1 << 24;             // also for what flew off into infinity

    public static CellRange Of(in Bounds bounds) => new(At(bounds.Min.X), At(bounds.Max.X), At(bounds.Min.Z), At(bounds.Max.Z));

    private static int At(float place) => (int)Math.Clamp(MathF.Floor(place / CELL), -LAST_CELL, LAST_CELL);

    public long Count => ((long)MaxX - MinX + 1) * ((long)MaxZ - MinZ + 1);
}

/// <summary>
/// Finds colliders by place. The ground is cut into cells, each with a chain of the colliders in it; the pattern of cells repeats
/// itself, so a world of any size needs no more memory.
/// </summary>
internal sealed class ColliderGrid
{
    private const int SIDE = 64;
    private const int MOST_CELLS = 64;                   // what lies in more is kept apart and always looked at

    private readonly List<Collider> mLarge = [];
    private readonly int[] mFirst = new int[SIDE * SIDE];
    private Link[] mLinks = new Link[4096];
    private int mFree = -1, mUsed, mSearch;

    private struct Link
    {
        public Collider? Collider;
        public int Next;
        public int LayerBit;                             // here, so that a heap of coins is skipped without looking at each
    }

    public ColliderGrid() => Array.Fill(mFirst, -1);

    private static int Chain(int x, int z) => (x & SIDE - 1) + (z & SIDE - 1) * SIDE;

    public void Insert(Collider collider)
    {
        var cells = collider.State.Cells = CellRange.Of(collider.MeasuredBounds);
        collider.State.Layer = collider.Object.Layer;
        if (cells.Count > MOST_CELLS)
        {
            mLarge.Add(collider);
            return;
        }
        for (int z = cells.MinZ; z <= cells.MaxZ; z++)
            for (int x = cells.MinX; x <= cells.MaxX; x++)
            {
                ref int first = ref mFirst[Chain(x, z)];
                int link = TakeLink();
                mLinks[link] = new() { Collider = collider, Next = first, LayerBit = 1 << collider.State.Layer };
                first = link;
            }
    }

    private int TakeLink()
    {
        if (mFree >= 0)
        {
            int link = mFree;
            mFree = mLinks[link].Next;
            return link;
        }
        if (mUsed == mLinks.Length) Array.Resize(ref mLinks, mUsed * 2);
        return mUsed++;
    }

    public void Move(Collider collider)
    {
        if (collider.State.Cells == CellRange.Of(collider.MeasuredBounds) && collider.State.Layer == collider.Object.Layer) return;
        Remove(collider);
        Insert(collider);
    }

    public void Remove(Collider collider)
    {
        var cells = collider.State.Cells;
        if (cells.Count > MOST_CELLS)
        {
            mLarge.Remove(collider);
            return;
        }
        for (int z = cells.MinZ; z <= cells.MaxZ; z++)
            for (int x = cells.MinX; x <= cells.MaxX; x++)
            {
                ref int at = ref mFirst[Chain(x, z)];
                while (!ReferenceEquals(mLinks[at].Collider, collider)) at = ref mLinks[at].Next;
                int link = at;
                at = mLinks[link].Next;
                mLinks[link] = new() { Next = mFree };
                mFree = link;
            }
    }

    /// <summary>Adds all whose bounds meet a box, each once.</summary>
    /// <param name="layerMask">Saves work; very large colliders of other layers are added all the same.</param>
    public void Find(in Bounds box, List<Collider> into, int layerMask = LayerTable.ALL)
    {
        mSearch++;
        foreach (var collider in mLarge)
            if (collider.MeasuredBounds.Intersects(box)) into.Add(collider);
        var cells = CellRange.Of(box);
        int endX = Math.Min(cells.MaxX, cells.MinX + SIDE - 1);                  // from there on the pattern repeats
        int endZ = Math.Min(cells.MaxZ, cells.MinZ + SIDE - 1);
        for (int z = cells.MinZ; z <= endZ; z++)
            for (int x = cells.MinX; x <= endX; x++)
                for (int link = mFirst[Chain(x, z)]; link >= 0; link = mLinks[link].Next)
                {
                    if ((mLinks[link].LayerBit & layerMask) == 0) continue;
                    var collider = mLinks[link].Collider!;
                    if (collider.State.FoundBy == mSearch) continue;
                    collider.State.FoundBy = mSearch;
                    if (collider.MeasuredBounds.Intersects(box)) into.Add(collider);
                }
    }
}
