/// <summary>
/// The hero's way through a level from where he entered the room: over the ground, by rings across water, and through gates after a visit
/// to whatever opens them. So a gate that opens from behind sends him the long way round, and coral to whoever lends him a blade for it.
/// </summary>
public sealed class LevelRoute
{
    private const int NONE = -1;
    private const float CAST = 520;                      // how far the hook gets, as the camera sees it; units
    private const int CAST_LENGTH = 7;                   // what a cast counts for; tiles
    private const int BESIDE = 2;                        // tiles from the hero to what he works by hand, or to a place that counts as reached

    private readonly TileMap mTiles;
    private readonly RoomPlan[] mRooms;
    private readonly Barrier[] mBarriers;                // gates, and coral
    private readonly (int From, List<int> To)[] mRings;
    private readonly int[] mRoomOf, mBarrierOf, mCameFrom; // by tile
    private readonly List<(Barrier Gate, int Element)>?[] mOpeners;          // what can be worked by hand from a tile
    private readonly List<(Barrier Gate, int Element, int Tile)> mLevers = []; // the hook works them, too
    private readonly bool[] mIsUsed;                     // by ring
    private readonly bool[] mIsRoomReached;
    private readonly PriorityQueue<(int Tile, int From), int> mNext = new();
    private int mRoom = NONE, mBolts = NONE, mStart = NONE;

    public LevelRoute(TileMap tiles, List<IGate> gates, List<Puzzle_UnbreakableSpikes> corals, List<AbstractQuestGiver> givers, List<HatchRegular> rings)
    {
        mTiles = tiles;
        var rooms = new List<RoomPlan>();
        World.Current.FindAll(rooms);
        mRooms = [.. rooms];
        int count = tiles.Columns * tiles.Rows;
        (mRoomOf, mBarrierOf, mCameFrom) = (new int[count], new int[count], new int[count]);
        for (int tile = 0; tile < count; tile++) mRoomOf[tile] = Array.FindIndex(mRooms, room => room.Bounds.ContainsXAndZOnly(PlaceOf(tile)));
        Array.Fill(mBarrierOf, NONE);
        mOpeners = new List<(Barrier, int)>?[count];
        var lender = givers.Find(LendsCutter).Alive()?.Object;
        mBarriers =
        [
            .. gates.Select(gate => new Barrier(gate.Object, () => !gate.Object.ActiveInHierarchy || gate.IsOpened())),          // also when the scene has put it away
            .. corals.Select(coral => new Barrier(coral.Object, HasCutter, lender)),
        ];
        for (int i = 0; i < mBarriers.Length; i++) Place(i);
        mRings = [.. rings.Select(ring => (TileAt(ring.Object.Position), LandingsOf(ring)))];
        (mIsUsed, mIsRoomReached) = (new bool[mRings.Length], new bool[mRooms.Length]);
    }

    /// <summary>Grows with every search, after which stops lie elsewhere.</summary>
    public int Version { get; private set; }

    private static bool HasCutter() => InventoryManager.PlayerInventory?.Exists(static entry => entry.Amount > 0 && Puzzle_UnbreakableSpikes.IsCutBy(entry.Item)) == true;

    private static bool LendsCutter(AbstractQuestGiver giver) =>
        GameConfigurations.Instance.AllQuests.Any(quest => quest.QuestGiver?.Type == giver.GetType() && quest.ItemsGivenWhenQuestStarts.Any(entry => Puzzle_UnbreakableSpikes.IsCutBy(entry.Item)));

    private void Place(int number)
    {
        var (barrier, gate) = (mBarriers[number], mBarriers[number].Object);
        var volume = (gate.FindBelow<ColliderContainer>(inactiveToo: true)?.Collider ?? gate.FindBelow<Collider>(inactiveToo: true))!.Bounds;
        var parts = new List<Collider>();
        gate.FindAllBelow(parts);
        foreach (var part in parts)
            if (part.Enabled && !part.IsTrigger) volume = volume.With(part.Bounds);      // or a way would lead between the gate and the posts of its arch
        var (west, south) = mTiles.TileAt(volume.Min);
        var (east, north) = mTiles.TileAt(volume.Max);
        for (int row = Math.Max(0, south); row <= Math.Min(mTiles.Rows - 1, north); row++)
            for (int column = Math.Max(0, west); column <= Math.Min(mTiles.Columns - 1, east); column++) mBarrierOf[row * mTiles.Columns + column] = number;
        var elements = barrier.Elements;
        for (int i = 0; i < elements.Count; i++)
            if (elements[i])
            {
                foreach (int tile in Near(TileAt(elements[i].Position), BESIDE, BESIDE)) (mOpeners[tile] ??= []).Add((barrier, i));
                if (elements[i].FindBelow<LeverSwitchTrigger>()) mLevers.Add((barrier, i, TileAt(elements[i].Position)));
            }
    }

    private List<int> LandingsOf(HatchRegular ring)
    {
        if (ring is Puzzle_Hatch_Teleport teleport) ring = teleport.HatchDestiny;
        IReadOnlyList<Vector3> places = ring.MovingPlatformDestiny.Alive()?.TargetPositions ?? [ring.Object.Position];
        var landings = new List<int>();
        foreach (var place in places) landings.AddRange(Near(TileAt(place), 1, 1));
        return landings;
    }

    // ---- tiles

    private int TileAt(Vector3 place) => mTiles.TileAt(place) is var (column, row) && column >= 0 && row >= 0 && column < mTiles.Columns && row < mTiles.Rows ? row * mTiles.Columns + column : NONE;

    private Vector3 PlaceOf(int tile) =>
        mTiles.Object.Position + new Vector3((tile % mTiles.Columns + 0.5f) * TileMap.TILE, 0, (tile / mTiles.Columns + 0.5f) * TileMap.DEPTH);

    private IEnumerable<int> Near(int tile, int columns, int rows)
    {
        if (tile == NONE) yield break;
        for (int row = Math.Max(0, tile / mTiles.Columns - rows); row <= Math.Min(mTiles.Rows - 1, tile / mTiles.Columns + rows); row++)
            for (int column = Math.Max(0, tile % mTiles.Columns - columns); column <= Math.Min(mTiles.Columns - 1, tile % mTiles.Columns + columns); column++)
                yield return row * mTiles.Columns + column;
    }

    private TileKind? KindOf(int tile) => mTiles.KindAt(tile % mTiles.Columns, tile / mTiles.Columns) is >= 0 and var kind ? mTiles.Tiles[kind] : null;

    private bool IsGround(int tile) => mTiles.HasDeck(tile % mTiles.Columns, tile / mTiles.Columns) || KindOf(tile) is { IsClosed: false };

    private bool StopsHook(int tile) => !IsGround(tile) && KindOf(tile) is not { Layer: nameof(PhysicsLayers.Ground) };

    // ---- the search

    /// <summary>Looks again when the hero has entered another room, or done something for a gate.</summary>
    public void Follow(Vector3 hero)
    {
        var (start, shut) = (TileAt(hero), 0);
        foreach (var barrier in mBarriers) shut = shut * 31 + barrier.Bolts;          // a lever may open one and shut another
        if (start == NONE || mRoomOf[start] == NONE || mRoomOf[start] == mRoom && shut == mBolts) return;
        (mRoom, mBolts, mStart) = (mRoomOf[start], shut, start);
        Search();
        Version++;
    }

    private void Search()
    {
        Array.Fill(mCameFrom, NONE);
        Array.Clear(mIsUsed);
        Array.Clear(mIsRoomReached);
        foreach (var barrier in mBarriers) barrier.Reset();
        mNext.Clear();
        mNext.Enqueue((mStart, mStart), 0);
        do
        {
            while (mNext.TryDequeue(out var step, out int length)) Visit(step.Tile, step.From, length);
        } while (ForceGate());
    }

    private void Visit(int tile, int from, int length)
    {
        if (mCameFrom[tile] != NONE) return;
        if (mBarrierOf[tile] != NONE && mBarriers[mBarrierOf[tile]] is var gate)
        {
            if (!gate.IsPassable)
            {
                gate.Waiting.Add((tile, from, length));
                return;
            }
            if (gate.Opener != NONE) from = gate.Opener;         // also when he has come by there before
        }
        mCameFrom[tile] = from;
        if (mRoomOf[tile] != NONE) mIsRoomReached[mRoomOf[tile]] = true;
        int column = tile % mTiles.Columns;
        if (column > 0) Step(tile - 1);
        if (column < mTiles.Columns - 1) Step(tile + 1);
        if (tile >= mTiles.Columns) Step(tile - mTiles.Columns);
        if (tile + mTiles.Columns < mCameFrom.Length) Step(tile + mTiles.Columns);
        for (int i = 0; i < mRings.Length; i++)
            if (!mIsUsed[i] && IsHooked(mRings[i].From, tile))
            {
                mIsUsed[i] = true;
                foreach (int landing in mRings[i].To) mNext.Enqueue((landing, tile), length + CAST_LENGTH);
            }
        if (mOpeners[tile] is { } openers)
            foreach (var (barrier, element) in openers) Work(barrier, element);
        foreach (var (barrier, element, lever) in mLevers)
            if (!barrier.IsPassable && IsHooked(lever, tile)) Work(barrier, element);

        void Work(Barrier barrier, int element)
        {
            if (barrier.Reach(element, tile)) Open(barrier, length);
        }

        void Step(int next)
        {
            if (mCameFrom[next] == NONE && IsGround(next)) mNext.Enqueue((next, tile), length + 1);
        }
    }

    /// <summary>The way comes to it from the nearest thing that still keeps it shut.</summary>
    private void Open(Barrier barrier, int length)
    {
        barrier.IsPassable = true;
        foreach (var (tile, _, before) in barrier.Waiting) mNext.Enqueue((tile, barrier.Opener), Math.Max(length, before) + 1);
    }

    /// <summary>
    /// Some wait for a key, a quest or a feat from afar: the way leads to them when there is no other. Last comes what opens from
    /// a room that he can't get to: he would stand before a short cut, on its wrong side.
    /// </summary>
    private bool ForceGate()
    {
        (Barrier? next, (int, int) least) = (null, default);
        foreach (var barrier in mBarriers)
        {
            if (barrier.IsPassable || barrier.Waiting is not [var (_, _, length), ..]) continue;
            var rank = (barrier.Elements.Count == 0 ? 0 : OpensFromBeyond(barrier) ? 2 : 1, length);
            if (next is null || rank.CompareTo(least) < 0) (next, least) = (barrier, rank);
        }
        if (next is null) return false;
        next.IsPassable = true;
        foreach (var (tile, from, length) in next.Waiting) mNext.Enqueue((tile, from), length);
        return true;
    }

    private bool OpensFromBeyond(Barrier barrier)
    {
        foreach (var element in barrier.Elements)
            if (element && !barrier.IsDone(element) && TileAt(element.Position) is not NONE and var tile && mRoomOf[tile] is not NONE and var room && !mIsRoomReached[room]) return true;
        return false;
    }

    private (int X, int Y) Apart(int a, int b) => a == NONE ? (int.MaxValue, 0) : (Math.Abs(a % mTiles.Columns - b % mTiles.Columns), Math.Abs(a / mTiles.Columns - b / mTiles.Columns));

    private bool IsHooked(int ring, int from)
    {
        if (ring == NONE || mRoomOf[ring] != mRoomOf[from]) return false;
        Vector3 start = PlaceOf(from), way = PlaceOf(ring) - start;
        if (new Vector2(way.X, way.Z / LevelGrid.STRETCH).Length() > CAST) return false;
        int steps = Apart(ring, from) is var (across, along) ? Math.Max(across, along) : 0;
        for (int i = 1; i < steps; i++)
        {
            int tile = TileAt(start + way * i / steps);
            if (StopsHook(tile) || mBarrierOf[tile] != NONE && !mBarriers[mBarrierOf[tile]].IsPassable) return false;
        }
        return true;
    }

    // ---- the answer

    /// <summary>A person may stand behind a counter, and an exit on the edge of the ground.</summary>
    private int NearestReached(int tile)
    {
        int best = NONE;
        foreach (int near in Near(tile, BESIDE, BESIDE))
            if (mCameFrom[near] != NONE && (best == NONE || Steps(near) < Steps(best))) best = near;
        return best;

        int Steps(int other) => Apart(other, tile) is var (across, along) ? across + along : 0;
    }

    /// <summary>The hero's.</summary>
    public Bounds? Room => mRoom == NONE ? null : mRooms[mRoom].Bounds;

    /// <summary>In the hero's room.</summary>
    public bool IsHere(Vector3 place) => TileAt(place) is not NONE and var tile && mRoomOf[tile] == mRoom;

    /// <summary>
    /// Where he must go next for a place in another room: to a shut gate of this room, to what opens one elsewhere, to whoever lends him a blade for coral, or out of
    /// it. The place itself if it lies here, or no way is known.
    /// </summary>
    public Vector3 NextStop(Vector3 goal)
    {
        int tile = TileAt(goal);
        if (tile == NONE || mRoom == NONE || mRoomOf[tile] == mRoom) return goal;
        var stop = goal;
        tile = NearestReached(tile);
        if (tile == NONE) return goal;
        for (; tile != mStart; tile = mCameFrom[tile])
        {
            var shut = mBarrierOf[tile] is not NONE and var gate && !mBarriers[gate].IsOpen ? mBarriers[gate] : null;
            if (shut?.FirstElement.Alive() is { } element && IsHere(element.Position) && (shut.Lender || mRoomOf[tile] != mRoom)) stop = element.Position;
            else if (mRoomOf[tile] != mRoom) stop = PlaceOf(tile);
            else if (shut is not null) stop = shut.Object.Position;
        }
        return stop;
    }

    /// <summary>A gate or coral during a search.</summary>
    private sealed class Barrier(SceneObject body, Func<bool> isOpen, SceneObject? lender = null)
    {
        private readonly Warnable? mWarnable = body.Find<Warnable>();
        private readonly SceneObject[] mLenders = lender ? [lender] : [];
        private readonly HashSet<int> mReached = [];

        public SceneObject Object => body;
        public SceneObject? Lender => lender;
        public IReadOnlyList<SceneObject> Elements => mWarnable ? mWarnable.ElementsNeededToClear : mLenders;
        public bool IsPassable { get; set; }

        /// <summary>The nearest that still keeps it shut; null until the search has got there.</summary>
        public SceneObject? FirstElement { get; private set; }

        /// <summary>The tile from which that is worked.</summary>
        public int Opener { get; private set; } = NONE;
        public List<(int Tile, int From, int Length)> Waiting { get; } = [];

        public bool IsOpen => isOpen();

        private int MissingElements => mWarnable ? mWarnable.CurrentElementCount : mLenders.Length;

        /// <summary>How many things still keep it shut.</summary>
        public int Bolts => IsOpen ? 0 : 1 + MissingElements;

        public void Reset()
        {
            mReached.Clear();
            Waiting.Clear();
            (FirstElement, Opener) = (null, NONE);
            IsPassable = IsOpen || body.Find<RedYellowGate>();   // the level's levers open it whenever he likes
        }

        public bool IsDone(SceneObject element) => mWarnable.Alive()?.IsClear(element) == true;

        /// <summary>True when that was the last of what opens it.</summary>
        public bool Reach(int element, int tile)
        {
            if (IsPassable || IsDone(Elements[element]) || !mReached.Add(element)) return false;
            if (mReached.Count == 1) (FirstElement, Opener) = (Elements[element], tile);
            return mReached.Count == MissingElements;
        }
    }
}
