namespace Corvane.Engine;

/// <summary>
/// Finds the way out of gaps that a body fits into, but no cell of the <see cref="WalkGrid"/> does: between a chest and a wall, for example.
/// It feels its way in small steps from where the body stands.
/// </summary>
internal sealed class NookSearch(Physics physics, WalkGrid grid, Func<Collider, bool> blocks)
{
    private const float STEP = 8;                        // units
    private const float SLIMMEST_WALKER = 22;            // radius; units
    private const float RADIUS = SLIMMEST_WALKER - STEP / 2;     // no step may lie right in the middle of a gap
    private const int REACH = 24;                        // steps to each side
    private const int WIDTH = 2 * REACH + 1;
    private const int MOST_CELLS = 16;                   // of an island that may be the inside of a nook
    private const int MOST_KNOWN = 500;                  // places that it remembers

    private static readonly (int X, int Z)[] sNeighbours = [(1, 0), (-1, 0), (0, 1), (0, -1), (1, 1), (-1, 1), (1, -1), (-1, -1)];

    private readonly int[] mFrom = new int[WIDTH * WIDTH];       // the place that each was reached from, plus 1; 0 when it wasn't
    private readonly Queue<int> mOpen = [];
    private readonly Dictionary<int, (int Exit, Vector2[] Corners)> mKnown = new(MOST_KNOWN);

    /// <summary>After a change of what stands on the ground.</summary>
    public void Forget() => mKnown.Clear();

    /// <summary>The nearest free cell outside, or -1; and the turns of the way there.</summary>
    /// <param name="start">The cell that would be taken otherwise; -1 for none.</param>
    public int FindExit(Vector2 place, int start, out Vector2[] corners)
    {
        corners = [];
        if (!MayBeNook(place, start)) return -1;
        int cell = grid.CellAt(place);
        if (!mKnown.TryGetValue(cell, out var known))
        {
            if (mKnown.Count == MOST_KNOWN) Forget();
            known = mKnown[cell] = Search(place);
        }
        corners = known.Corners;
        return known.Exit;
    }

    /// <summary>Whether a body gets straight from one place to another.</summary>
    public bool IsOpen(Vector2 from, Vector2 to)
    {
        float length = Vector2.Distance(from, to);
        for (float walked = STEP; walked < length; walked += STEP)
            if (!HasRoom(Vector2.Lerp(from, to, walked / length))) return false;
        return true;
    }

    private bool MayBeNook(Vector2 place, int start) => (start < 0 || IsSmall(start)) && HasRoom(place);

    private bool IsSmall(int cell) => grid.CountIsland(cell, MOST_CELLS + 1) <= MOST_CELLS;

    private (int, Vector2[]) Search(Vector2 place)
    {
        Array.Clear(mFrom);
        mOpen.Clear();
        int middle = REACH * WIDTH + REACH;
        mFrom[middle] = middle + 1;
        mOpen.Enqueue(middle);
        while (mOpen.TryDequeue(out int at))
        {
            int cell = grid.CellAt(PlaceOf(at));
            if (grid.IsFree(cell) && !IsSmall(cell)) return (cell, CornersTo(at));
            foreach (var (x, z) in sNeighbours)
            {
                int next = at + z * WIDTH + x;
                if (at % WIDTH + x is < 0 or >= WIDTH || next < 0 || next >= mFrom.Length || mFrom[next] != 0 || !HasRoom(PlaceOf(next))) continue;
                mFrom[next] = at + 1;
                mOpen.Enqueue(next);
            }
        }
        return (-1, []);

        Vector2 PlaceOf(int at) => place + new Vector2(at % WIDTH - REACH, at / WIDTH - REACH) * STEP;

        Vector2[] CornersTo(int at)
        {
            var corners = new List<Vector2>();
            for (int step = 0; mFrom[at] != at + 1; step = at - mFrom[at] + 1, at = mFrom[at] - 1)
                if (at - mFrom[at] + 1 != step) corners.Add(PlaceOf(at));
            corners.Reverse();
            return [.. corners];
        }
    }

    private bool HasRoom(Vector2 place)
    {
        if (!grid.Covers(place)) return false;
        var walker = Shape.Capsule(new(place.X, RADIUS, place.Y), new(place.X, Navigation.WALKER_HEIGHT - RADIUS, place.Y), RADIUS);
        foreach (var collider in physics.Find(walker.Bounds))
            if (blocks(collider) && walker.Overlaps(collider.MeasuredShape)) return false;
        return true;
    }
}
