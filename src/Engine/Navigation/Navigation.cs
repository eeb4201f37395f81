namespace Corvane.Engine;

/// <summary>Complete: it leads there. Partial: the goal lies on another island; it leads as near as one can walk. Invalid: there is no walkable ground at one of the ends.</summary>
public enum PathStatus { Complete, Partial, Invalid }

/// <summary>
/// Knows where one can walk, and the way there. Walkable is the ground of the scene less solid scenery and <see cref="NavObstacle"/>s, and
/// less the radius of a walker around them. Changes count from the next question on.
/// </summary>
public sealed class Navigation
{
    /// <summary>Of everybody who walks; units.</summary>
    public const float WALKER_RADIUS = 25, WALKER_HEIGHT = 122;
    /// <summary>A place this close to walkable ground counts as standing on it; units.</summary>
    public const float REACH = 60;

    private readonly Physics mPhysics;
    private readonly Dictionary<Component, Footprint> mBlocking = [];
    private readonly List<NavObstacle> mChanged = [];
    private readonly List<int> mWay = [];
    private WalkGrid? mGrid;
    private PathSearch? mSearch;
    private NookSearch? mNooks;

    internal Navigation(Physics physics)
    {
        mPhysics = physics;
        physics.Settled += collider => Consider(collider, BlocksWalkers(collider), collider.Shape);
    }

    /// <summary>Lays out the ground of a scene, seen from above. Until then there is no way anywhere.</summary>
    public void SetGround(in Bounds ground)
    {
        mGrid = new(ground);
        mSearch = new(mGrid);
        mNooks = new(mPhysics, mGrid, BlocksWalkers);
        foreach (var footprint in mBlocking.Values) mGrid.Block(footprint, WALKER_RADIUS);
    }

    internal void ForgetGround()
    {
        mGrid = null;
        mSearch = null;
        mNooks = null;
    }

    // ---- what stands on the ground

    /// <summary>What has a <see cref="Body"/> never does: it may go away.</summary>
    private bool BlocksWalkers(Collider collider) =>
        collider.State.IsInGrid && !collider.IsTrigger && collider.State.Body is null && collider.Bounds.Max.Y > 0 && collider.Bounds.Min.Y < WALKER_HEIGHT;

    internal void Changed(NavObstacle obstacle) => mChanged.Add(obstacle);

    private void Consider(Component component, bool blocks, in Shape shape)
    {
        bool didBlock = mBlocking.TryGetValue(component, out var before);
        if (!blocks && !didBlock) return;
        var now = blocks ? Footprint.Of(shape) : default;
        if (blocks && didBlock && now == before) return;
        mNooks?.Forget();
        if (didBlock) mGrid?.Unblock(before, WALKER_RADIUS);
        if (blocks) mGrid?.Block(now, WALKER_RADIUS);
        if (blocks) mBlocking[component] = now;
        else mBlocking.Remove(component);
    }

    private bool IsReady()
    {
        mPhysics.Refresh();
        foreach (var obstacle in mChanged) Consider(obstacle, obstacle.IsInForce, obstacle.TakeShape());
        mChanged.Clear();
        mGrid?.Refresh();
        return mGrid is not null;
    }

    // ---- questions

    /// <summary>Whether one can walk from one place to another, without looking for the way: cheap enough to try hundreds of places.</summary>
    public PathStatus Status(Vector3 from, Vector3 to) => FindEnds(Footprint.Ground(from), Footprint.Ground(to), out _, out _, out _, out _);

    /// <summary>A place within <see cref="REACH"/> of the ground may lie in water or in a wall: this is where one can stand instead. Any other stays as it is.</summary>
    public Vector3 NearestGround(Vector3 place)
    {
        var here = Footprint.Ground(place);
        int cell = IsReady() ? mGrid!.Nearest(here, WalkGrid.ANY_ISLAND, REACH) : -1;
        if (cell < 0 || cell == mGrid!.CellAt(here)) return place;
        var middle = mGrid.MiddleOf(cell);
        return new(middle.X, place.Y, middle.Y);
    }

    /// <param name="wayOut">Of the nook in which the walker stands, if he does.</param>
    /// <param name="wayOutOfGoal">Of the nook in which the goal lies; null if it lies in none.</param>
    private PathStatus FindEnds(Vector2 from, Vector2 to, out int start, out int goal, out Vector2[] wayOut, out Vector2[]? wayOutOfGoal)
    {
        (start, goal, wayOut, wayOutOfGoal) = (-1, -1, [], null);
        if (!IsReady()) return PathStatus.Invalid;
        start = mGrid!.Nearest(from, WalkGrid.ANY_ISLAND, REACH);
        goal = mGrid.Nearest(to, WalkGrid.ANY_ISLAND, REACH);
        if (AreOnOneIsland(start, goal)) return PathStatus.Complete;
        if (mNooks!.FindExit(from, start, out wayOut) is >= 0 and var exit) start = exit;
        if (start < 0) return PathStatus.Invalid;
        if (AreOnOneIsland(start, goal)) return PathStatus.Complete;
        int entrance = mNooks.FindExit(to, goal, out var way);
        if (!AreOnOneIsland(start, entrance)) return goal < 0 ? PathStatus.Invalid : PathStatus.Partial;
        (goal, wayOutOfGoal) = (entrance, way);
        return PathStatus.Complete;
    }

    private bool AreOnOneIsland(int cell, int other) => cell >= 0 && other >= 0 && mGrid!.IslandOf(cell) == mGrid.IslandOf(other);

    /// <summary>The way as corners to walk to, the first being the start; empty when it is invalid. All lie at the height of the start.</summary>
    public PathStatus Find(Vector3 from, Vector3 to, List<Vector3> corners)
    {
        corners.Clear();
        Vector2 here = Footprint.Ground(from), there = Footprint.Ground(to);
        var status = FindEnds(here, there, out int start, out int goal, out var wayOut, out var wayOutOfGoal);
        if (status == PathStatus.Invalid) return status;
        if (status == PathStatus.Partial) goal = mGrid!.Nearest(there, mGrid.IslandOf(start), float.PositiveInfinity);
        if (mGrid!.CellAt(there) != goal) there = mGrid.MiddleOf(goal);

        corners.Add(from);
        foreach (var turn in wayOut) AddCorner(turn);
        SkipPassed();
        bool standsOnGround = mGrid.CellAt(here) == start;
        if (!standsOnGround || !mGrid.IsClear(here, there))
        {
            mSearch!.Find(start, goal, mWay);
            if (!standsOnGround) AddCorner(mGrid.MiddleOf(start));
            for (int i = mWay.Count - 2; i > 0; i--)
            {
                var next = i == 1 ? there : mGrid.MiddleOf(mWay[i - 1]);
                if (!mGrid.IsClear(Footprint.Ground(corners[^1]), next)) AddCorner(mGrid.MiddleOf(mWay[i]));
            }
        }
        AddCorner(there);
        if (wayOutOfGoal is null) return status;
        for (int i = wayOutOfGoal.Length - 1; i >= 0; i--) AddCorner(wayOutOfGoal[i]);
        AddCorner(Footprint.Ground(to));
        if (start == goal) SkipPassed();
        return status;

        // Walkers ask anew at each step: the turns of a nook that lie behind them would call them back.
        void SkipPassed()
        {
            int last = corners.Count - 1;
            while (last > 1 && !mNooks!.IsOpen(here, Footprint.Ground(corners[last]))) last--;
            if (last > 1) corners.RemoveRange(1, last - 1);
        }

        void AddCorner(Vector2 place) => corners.Add(new(place.X, from.Y, place.Y));
    }
}
