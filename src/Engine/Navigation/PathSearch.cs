namespace Corvane.Engine;

/// <summary>
/// Pathfinding (A*): the shortest way from cell to cell. The estimate of a whole way, what it has cost and at least will, never falls along it;
/// so the open cells need no sorted queue: a ring of lists, one for each estimate, does.
/// </summary>
internal sealed class PathSearch(WalkGrid grid)
{
    private const int STRAIGHT = 5, SLANTING = 7;        // costs of a step
    private const int LISTS = 16;                        // more than one step can add to an estimate, which is 2 x 7

    private readonly Visit[] mVisits = new Visit[grid.CellCount];
    private readonly int[] mLists = new int[LISTS];
    private OpenCell[] mOpen = new OpenCell[1024];
    private int mOpenCount, mSearch, mGoalX, mGoalZ;

    private struct Visit
    {
        public int Search, Cost, From;
        public bool IsDone;
    }

    private readonly record struct OpenCell(int Cell, int Next);

    /// <summary>All cells from the goal back to the start; none when they are not joined.</summary>
    public void Find(int start, int goal, List<int> way)
    {
        way.Clear();
        mSearch++;
        mOpenCount = 0;
        Array.Fill(mLists, -1);
        (mGoalX, mGoalZ) = (goal % grid.Width, goal / grid.Width);
        Open(start, -1, 0);
        int estimate = AtLeast(start);
        for (int emptyLists = 0; emptyLists < LISTS;)
        {
            int first = mLists[estimate % LISTS];
            if (first < 0)
            {
                emptyLists++;
                estimate++;
                continue;
            }
            emptyLists = 0;
            var (cell, next) = mOpen[first];
            mLists[estimate % LISTS] = next;
            if (cell == goal)
            {
                for (; cell >= 0; cell = mVisits[cell].From) way.Add(cell);
                return;
            }
            if (mVisits[cell].IsDone) continue;
            mVisits[cell].IsDone = true;
            LookAround(cell);
        }
    }

    private void LookAround(int cell)
    {
        int width = grid.Width, cost = mVisits[cell].Cost;
        bool east = TryStep(cell, cell + 1, cost + STRAIGHT), west = TryStep(cell, cell - 1, cost + STRAIGHT);
        bool north = TryStep(cell, cell + width, cost + STRAIGHT), south = TryStep(cell, cell - width, cost + STRAIGHT);
        // No cutting of corners: both cells beside a slanting step must be free.
        if (north && east) TryStep(cell, cell + width + 1, cost + SLANTING);
        if (north && west) TryStep(cell, cell + width - 1, cost + SLANTING);
        if (south && east) TryStep(cell, cell - width + 1, cost + SLANTING);
        if (south && west) TryStep(cell, cell - width - 1, cost + SLANTING);
    }

    /// <summary>False when the cell is blocked.</summary>
    private bool TryStep(int from, int to, int cost)
    {
        if (!grid.IsFree(to)) return false;
        ref var known = ref mVisits[to];
        if (known.Search != mSearch || !known.IsDone && cost < known.Cost) Open(to, from, cost);
        return true;
    }

    private void Open(int cell, int from, int cost)
    {
        mVisits[cell] = new() { Search = mSearch, Cost = cost, From = from };
        int list = (cost + AtLeast(cell)) % LISTS;
        if (mOpenCount == mOpen.Length) Array.Resize(ref mOpen, mOpenCount * 2);
        mOpen[mOpenCount] = new(cell, mLists[list]);
        mLists[list] = mOpenCount++;
    }

    /// <summary>What the way to the goal costs if nothing stands in it.</summary>
    private int AtLeast(int cell)
    {
        int x = Math.Abs(cell % grid.Width - mGoalX), z = Math.Abs(cell / grid.Width - mGoalZ);
        return STRAIGHT * Math.Max(x, z) + (SLANTING - STRAIGHT) * Math.Min(x, z);
    }
}
