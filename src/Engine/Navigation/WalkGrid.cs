using System.Runtime.InteropServices;

namespace Corvane.Engine;

/// <summary>
/// The ground as cells in which the middle of a walker can be or not. Connected cells form an island, so whether two places are
/// joined is known without looking for a way.
/// </summary>
internal sealed class WalkGrid
{
    public const float CELL = 20;                        // units
    private const int MOST_CELLS = 1 << 22;

    private readonly Vector2 mMin;
    private readonly ushort[] mBlocks;                   // how many things block a cell: they come and go one by one
    private readonly List<Run> mRuns = [];               // free cells side by side, row by row
    private readonly int[] mFirstRuns;                   // of each row, and one more
    private bool mIsStale = true;

    private struct Run
    {
        public int Start, End, Island;
    }

    public readonly int Width, Height;

    public WalkGrid(in Bounds ground)
    {
        mMin = Footprint.Ground(ground.Min);
        var cells = Footprint.Ground(ground.Size) / CELL;
        if (!(cells.X * cells.Y <= MOST_CELLS))
            throw new ArgumentException($"a ground of {ground.Size.X} x {ground.Size.Z} units is too large to find ways on: {MOST_CELLS * CELL * CELL:N0} square units are the limit");
        Width = (int)MathF.Ceiling(cells.X);
        Height = (int)MathF.Ceiling(cells.Y);
        mBlocks = new ushort[Width * Height];
        mFirstRuns = new int[Height + 1];
        CloseRim();
    }

    // Searches look at all neighbours of a free cell without asking whether they exist.
    private void CloseRim()
    {
        for (int x = 0; x < Width; x++) mBlocks[x] = mBlocks[^(x + 1)] = 1;
        for (int z = 0; z < Height; z++) mBlocks[z * Width] = mBlocks[z * Width + Width - 1] = 1;
    }

    public int CellCount => mBlocks.Length;

    public bool IsFree(int cell) => mBlocks[cell] == 0;

    public Vector2 MiddleOf(int cell) => mMin + new Vector2(cell % Width + 0.5f, cell / Width + 0.5f) * CELL;

    public bool Covers(Vector2 place) => ColumnAndRow(place) is var (x, z) && x >= 0 && x < Width && z >= 0 && z < Height;

    public int CellAt(Vector2 place)
    {
        var (x, z) = ColumnAndRow(place);
        return Math.Clamp(z, 0, Height - 1) * Width + Math.Clamp(x, 0, Width - 1);
    }

    private (int X, int Z) ColumnAndRow(Vector2 place)
    {
        var cell = (place - mMin) / CELL;
        return ((int)MathF.Floor(cell.X), (int)MathF.Floor(cell.Y));
    }

    public void Block(in Footprint footprint, float margin) => Count(footprint, margin, 1);

    /// <summary>Takes back exactly one earlier <see cref="Block"/>.</summary>
    public void Unblock(in Footprint footprint, float margin) => Count(footprint, margin, -1);

    private void Count(in Footprint footprint, float margin, int change)
    {
        var reach = footprint.Reach + new Vector2(margin);
        var (minX, minZ) = ColumnAndRow(footprint.Middle - reach);
        var (maxX, maxZ) = ColumnAndRow(footprint.Middle + reach);
        for (int z = Math.Max(0, minZ); z <= Math.Min(Height - 1, maxZ); z++)
            for (int x = Math.Max(0, minX); x <= Math.Min(Width - 1, maxX); x++)
            {
                int cell = z * Width + x;
                if (footprint.DistanceTo(MiddleOf(cell)) < margin) mBlocks[cell] = (ushort)(mBlocks[cell] + change);
            }
        mIsStale = true;
    }

    // ---- islands

    /// <summary>Cells with the same number are joined. Only for free ones.</summary>
    public int IslandOf(int cell)
    {
        int z = cell / Width, x = cell % Width;
        int low = mFirstRuns[z], high = mFirstRuns[z + 1] - 1;
        while (low < high)
        {
            int middle = (low + high) / 2;
            if (mRuns[middle].End > x) high = middle;
            else low = middle + 1;
        }
        return mRuns[low].Island;
    }

    /// <summary>How many cells an island has; stops counting at a limit.</summary>
    public int CountIsland(int cell, int atMost)
    {
        int island = IslandOf(cell), count = 0;
        for (int i = 0; i < mRuns.Count && count < atMost; i++)
            if (mRuns[i].Island == island) count += mRuns[i].End - mRuns[i].Start;
        return Math.Min(count, atMost);
    }

    public void Refresh()
    {
        if (!mIsStale) return;
        mIsStale = false;
        mRuns.Clear();
        for (int z = 0; z < Height; z++)
        {
            mFirstRuns[z] = mRuns.Count;
            FindRuns(z);
        }
        mFirstRuns[Height] = mRuns.Count;
        var runs = CollectionsMarshal.AsSpan(mRuns);
        for (int i = 0; i < runs.Length; i++) runs[i].Island = runs[runs[i].Island].Island;      // an island has the number of its first run
    }

    private void FindRuns(int z)
    {
        var row = mBlocks.AsSpan(z * Width, Width);
        int above = z == 0 ? 0 : mFirstRuns[z - 1], aboveEnd = mFirstRuns[z];
        for (int start = 0; start < Width;)
        {
            int free = row[start..].IndexOf((ushort)0);
            if (free < 0) return;
            start += free;
            int length = row[start..].IndexOfAnyExcept((ushort)0);
            int end = length < 0 ? Width : start + length;
            int number = mRuns.Count;
            mRuns.Add(new() { Start = start, End = end, Island = number });
            while (above < aboveEnd && mRuns[above].End <= start) above++;
            for (int other = above; other < aboveEnd && mRuns[other].Start < end; other++) Join(number, other);
            start = end;
        }
    }

    private void Join(int a, int b)
    {
        var runs = CollectionsMarshal.AsSpan(mRuns);
        int x = FirstOf(runs, a), y = FirstOf(runs, b);
        runs[Math.Max(x, y)].Island = Math.Min(x, y);
    }

    private static int FirstOf(Span<Run> runs, int run)
    {
        while (runs[run].Island != run) run = runs[run].Island = runs[runs[run].Island].Island;
        return run;
    }

    // ---- places

    public const int ANY_ISLAND = -1;

    /// <summary>The free cell nearest to a place, ring by ring; -1 when there is none within reach.</summary>
    public int Nearest(Vector2 place, int island, float reach)
    {
        int center = CellAt(place);
        if (IsWanted(center, island)) return center;
        int x0 = center % Width, z0 = center / Width, best = -1;
        float nearest = reach;
        for (int ring = 1; (ring - 1) * CELL <= nearest && ring < Math.Max(Width, Height); ring++)
            for (int z = Math.Max(0, z0 - ring); z <= Math.Min(Height - 1, z0 + ring); z++)
            {
                bool isWholeRow = z == z0 - ring || z == z0 + ring;
                for (int x = x0 - ring; x <= x0 + ring; x += isWholeRow ? 1 : 2 * ring)
                {
                    if (x < 0 || x >= Width || !IsWanted(z * Width + x, island)) continue;
                    float distance = Vector2.Distance(MiddleOf(z * Width + x), place);
                    if (distance > nearest) continue;
                    nearest = distance;
                    best = z * Width + x;
                }
            }
        return best;
    }

    private bool IsWanted(int cell, int island) => mBlocks[cell] == 0 && (island == ANY_ISLAND || IslandOf(cell) == island);

    /// <summary>Whether a straight line crosses free cells only.</summary>
    public bool IsClear(Vector2 from, Vector2 to)
    {
        var (x, z) = ColumnAndRow(from);
        var (endX, endZ) = ColumnAndRow(to);
        Vector2 way = to - from, start = (from - mMin) / CELL;
        int stepX = way.X > 0 ? 1 : -1, stepZ = way.Y > 0 ? 1 : -1;
        // Parts of the way until the next column and row, and from one to the next.
        float eachX = way.X == 0 ? float.PositiveInfinity : CELL / MathF.Abs(way.X), eachZ = way.Y == 0 ? float.PositiveInfinity : CELL / MathF.Abs(way.Y);
        float nextX = way.X == 0 ? float.PositiveInfinity : (way.X > 0 ? x + 1 - start.X : start.X - x) * eachX;
        float nextZ = way.Y == 0 ? float.PositiveInfinity : (way.Y > 0 ? z + 1 - start.Y : start.Y - z) * eachZ;
        for (int left = Math.Abs(endX - x) + Math.Abs(endZ - z); ; left--)
        {
            if (mBlocks[z * Width + x] != 0) return false;
            if (left == 0) return true;
            if (nextX < nextZ)
            {
                x += stepX;
                nextX += eachX;
            }
            else
            {
                z += stepZ;
                nextZ += eachZ;
            }
        }
    }
}
