namespace Corvane.Content.Levels;

/// <summary>
/// Walks through a level as the hero would who opens gate after gate, and finds what he never reaches. Tiles count from the south-west.
/// </summary>
internal sealed class LevelWalk
{
    private const float HOOK_REACH = 480;                // as the camera sees it; it always gets that far
    private const float TILE_SEEN_HIGH = 45;
    private const float BLAST = 1.5f;                    // tiles from a bomb flower to the next thing that it sets off
    private const int LANDING = 3;                       // tiles between an exit and the place where the hero lands
    private const float BUOY_REACH = 4.9f;               // tiles from a buoy to a hero who just lights it
    private const float FOES_SEE = AbstractEnemy.AGGRO_RANGE / LevelGrid.TILE_WIDTH;     // tiles
    private const string RAFT = "raft";

    private readonly Level mLevel;
    private readonly HashSet<string> mTools;
    private readonly HashSet<Thing> mOpen;
    private readonly Dictionary<(int, int), Thing> mSolid = [], mGates = [];

    public LevelWalk(Level level) : this(level, level.Map["tools"]?.Items.Select(tool => tool.Text) ?? [], []) { }

    private LevelWalk(Level level, IEnumerable<string> tools, IEnumerable<Thing> open)
    {
        (mLevel, mTools, mOpen) = (level, [.. tools], [.. open]);
        foreach (var thing in level.Things.Where(thing => thing.Reach != default && !thing.ComesLater && !thing.Placement.Holes))
        {
            var reach = thing.Placement.Gate ? Vector2.Max(thing.Reach, new(0.5f)) : thing.Reach;      // a gate also bars the way between two rows
            foreach (var tile in Covered(thing.Place, reach)) (thing.Placement.Gate ? mGates : mSolid).TryAdd(tile, thing);
        }
    }

    private static IEnumerable<(int, int)> Covered(Vector2 middle, Vector2 reach)
    {
        for (int row = (int)MathF.Ceiling(middle.Y - reach.Y); row <= middle.Y + reach.Y; row++)
            for (int column = (int)MathF.Ceiling(middle.X - reach.X); column <= middle.X + reach.X; column++) yield return (column, row);
    }

    /// <summary>Also those of which only a corner is covered.</summary>
    private static IEnumerable<(int, int)> Touched(Vector2 middle, Vector2 reach)
    {
        for (int row = (int)MathF.Floor(middle.Y - reach.Y); row <= MathF.Ceiling(middle.Y + reach.Y); row++)
            for (int column = (int)MathF.Floor(middle.X - reach.X); column <= MathF.Ceiling(middle.X + reach.X); column++) yield return (column, row);
    }

    // ---- what is free

    private bool IsOpened(Thing thing) => thing.Placement.Opens is { } tool && mTools.Contains(tool);

    private bool IsFree((int Column, int Row) at)
    {
        if (mLevel.Ground.IsClosed(at.Column, at.Row) || mLevel.RoomAt(at.Column, at.Row) is null) return false;
        if (mSolid.TryGetValue(at, out var thing) && !IsOpened(thing)) return false;
        return !mGates.TryGetValue(at, out var gate) || mOpen.Contains(gate);
    }

    private string WhatBars((int Column, int Row) at)
    {
        string room = mLevel.RoomAt(at.Column, at.Row)!.Name;
        return mLevel.Ground.IsClosed(at.Column, at.Row) ? $"\"{room}\" has closed ground there" : $"{(mSolid.GetValueOrDefault(at) ?? mGates[at]).Name} bars it in \"{room}\"";
    }

    private static (int, int) TileOf(Vector2 place) => ((int)MathF.Round(place.X), (int)MathF.Round(place.Y));

    /// <summary>Nothing stops a hook between two places.</summary>
    private bool IsClear(Vector2 from, Vector2 to)
    {
        var way = to - from;
        int steps = (int)(Math.Max(MathF.Abs(way.X), MathF.Abs(way.Y)) * 2) + 1;
        for (int i = 1; i < steps; i++)
        {
            var tile = TileOf(from + way * i / steps);
            var place = new Vector2(tile.Item1, tile.Item2);
            if (mLevel.IsWall(tile.Item1, tile.Item2) || mGates.TryGetValue(tile, out var gate) && !mOpen.Contains(gate)) return false;
            if (mSolid.TryGetValue(tile, out var thing) && !IsOpened(thing) && TilesApart(place, to) > 1 && TilesApart(place, from) > 1) return false;
        }
        return true;
    }

    private static float TilesApart(Vector2 a, Vector2 b) => Math.Max(MathF.Abs(a.X - b.X), MathF.Abs(a.Y - b.Y));

    private static float SeenApart(Vector2 a, Vector2 b) => ((a - b) * new Vector2(LevelGrid.TILE_WIDTH, TILE_SEEN_HIGH)).Length();

    // ---- where things are

    /// <summary>The tiles that a raft comes over, its start and its end included.</summary>
    public static List<Vector2> Track(Thing raft)
    {
        var at = raft.Place;
        var track = new List<Vector2> { at };
        foreach (var step in raft.List("route"))
        {
            float length = float.Parse(step.Text.AsSpan(1), System.Globalization.CultureInfo.InvariantCulture);
            var way = step.Text[0] switch { 'n' => Vector2.UnitY, 's' => -Vector2.UnitY, 'e' => Vector2.UnitX, _ => -Vector2.UnitX };
            for (int i = 1; i < length; i++) track.Add(at + way * i);
            track.Add(at += way * length);
        }
        return track;
    }

    /// <summary>Rafts carry their ring along.</summary>
    private List<Vector2> Spots(Thing thing) =>
        thing.Map[RAFT] is { } name && mLevel.Find(thing.Room, name.Text) is { } raft ? Track(raft) : [thing.Place];

    private static bool IsNear(Thing thing, HashSet<(int, int)> seen, float far = 1.6f) =>
        Touched(thing.Place, thing.Reach + new Vector2(far)).Any(seen.Contains);

    /// <summary>From where he stands, the hook gets to it.</summary>
    private bool IsHooked(Thing thing, HashSet<(int, int)> seen)
    {
        foreach (var spot in Spots(thing))
        {
            var (column, row) = TileOf(spot);
            var room = mLevel.RoomAt(column, row);
            foreach (var tile in Covered(spot, new(HOOK_REACH / LevelGrid.TILE_WIDTH, HOOK_REACH / TILE_SEEN_HIGH)))
            {
                if (!seen.Contains(tile)) continue;
                var place = new Vector2(tile.Item1, tile.Item2);
                if (SeenApart(place, spot) <= HOOK_REACH && mLevel.RoomAt(tile.Item1, tile.Item2) == room && IsClear(place, spot)) return true;
            }
        }
        return false;
    }

    /// <summary>He need not get there: the hook does it, or a blast.</summary>
    private bool IsWorkedFromAfar(Thing thing, HashSet<(int, int)> seen)
    {
        if (thing.Placement.Afar || thing.Placement.Foe > 0) return IsHooked(thing, seen);
        if (thing.Template != "lever-rust") return false;
        var flowers = mLevel.Objects.Where(other => other.Room == thing.Room && other.Template == "bomb-flower").ToList();
        var chain = new List<Thing> { thing };
        for (int i = 0; i < chain.Count; i++) chain.AddRange([.. flowers.Except(chain).Where(flower => Vector2.Distance(flower.Place, chain[i].Place) <= BLAST)]);
        return chain.Any(link => (link != thing || mTools.Contains("bomb")) && IsHooked(link, seen));
    }

    // ---- the walk

    /// <summary>All tiles that he gets to, with everything that he opens and finds on the way.</summary>
    private HashSet<(int, int)> Run(IEnumerable<(int, int)> starts)
    {
        HashSet<(int, int)> seen = [], landings = [];
        var next = new Stack<(int, int)>(starts);
        while (next.Count > 0)
        {
            while (next.TryPop(out var tile))
            {
                if (!seen.Add(tile)) continue;
                foreach (var beside in Beside(tile))
                    if (!seen.Contains(beside) && (IsFree(beside) || landings.Contains(beside))) next.Push(beside);
            }
            foreach (var ring in mLevel.Objects.Where(thing => thing.Placement.Hook && !mOpen.Contains(thing) && IsHooked(thing, seen)).ToList())
            {
                mOpen.Add(ring);
                foreach (var spot in Spots(mLevel.Find(ring.Room, ring.Text("leads")) ?? ring))      // he may come out of another one
                    foreach (var tile in Covered(spot, new(0.99f)))
                        if (landings.Add(tile)) next.Push(tile);
            }
            bool isNew = mLevel.Objects.Where(thing => IsNear(thing, seen)).SelectMany(thing => thing.Gifts.Concat(thing.Texts("tools"))).Count(mTools.Add) > 0;
            foreach (var gate in mLevel.Objects.Where(thing => thing.Placement.Gate && !mOpen.Contains(thing) && Opens(thing, seen)).ToList()) isNew |= mOpen.Add(gate);
            if (!isNew) continue;
            foreach (var tile in seen) next.Push(tile);              // what he has seen now leads on
            seen.Clear();
        }
        return seen;
    }

    private bool Opens(Thing gate, HashSet<(int, int)> seen)
    {
        if (gate.Map["keys"] is not null) return gate.Texts("keys").All(mTools.Contains);
        if (gate.IsColouredGate) return mLevel.Objects.Any(lever => lever.Template == "lever-colour" && IsHooked(lever, seen));      // either colour, in turn
        var needs = gate.List("needs").Select(name => mLevel.Find(gate.Room, name.Text)).ToList();
        if (gate.Is("open") && needs.All(thing => thing is { IsLockedFight: true })) return true;      // it falls only when their fight begins
        return needs.All(thing => thing is not null && (IsNear(thing, seen) && (thing.Placement.Opens is null || IsOpened(thing)) || IsWorkedFromAfar(thing, seen)));
    }

    // ---- complaints

    public void Check()
    {
        FindMisplaced();
        var entries = mLevel.Objects.Where(thing => thing.Map["letter"] is not null && thing.Template != "quiet-checkpoint").ToList();
        foreach (var entry in entries)
            if (entry.Template != "waypoint" && !IsFree(TileOf(Arrival(entry)))) mLevel.Complain(entry, "the hero would arrive in something");
        foreach (var place in mLevel.Objects.Where(thing => thing.Template is "checkpoint" or "quiet-checkpoint" or "waypoint").ToList()) CheckRespawn(place);
        if ((entries.Find(entry => entry.Text("letter") == "A") ?? entries.FirstOrDefault()) is { } first) FindUnreached(first, entries);
        FindBadDoors();
        foreach (var fight in mLevel.Objects.Where(thing => thing.IsLockedFight && thing.List("gates").Length > 0)) FindWayOutOf(fight);
        foreach (var gate in mLevel.Objects.Where(thing => thing.Placement.Gate).ToList()) LookBehind(gate);
    }

    /// <summary>On both sides there must be more than a corner with nothing in it.</summary>
    private void LookBehind(Thing gate)
    {
        const int CORNER = 30;                           // tiles
        var closed = new LevelWalk(mLevel, mTools, mLevel.Objects.Where(thing => thing.Placement.Gate && thing != gate));
        foreach (var start in mGates.Where(entry => entry.Value == gate).SelectMany(entry => Beside(entry.Key)).Where(closed.IsFree))
        {
            var next = new Stack<(int, int)>([start]);
            var seen = next.ToHashSet();
            while (seen.Count <= CORNER && next.TryPop(out var tile))
                foreach (var beside in Beside(tile))
                    if (closed.IsFree(beside) && seen.Add(beside)) next.Push(beside);
            if (seen.Count > CORNER || mLevel.Objects.Any(thing => thing != gate && (!thing.Placement.Unseen || thing.Template == "exit") && (IsNear(thing, seen) || thing.Placement.Hook && closed.IsHooked(thing, seen)))) continue;
            mLevel.Complain(gate, $"leads nowhere: behind it are {seen.Count} tiles, and nothing else");
            return;
        }
    }

    /// <summary>Its gates must keep the hero in, and with him the foes that run or teleport.</summary>
    private void FindWayOutOf(Thing fight)
    {
        var gates = fight.Texts("gates").Select(name => mLevel.Find(fight.Room, name)).ToList();
        var closed = new LevelWalk(mLevel, [], mLevel.Objects.Where(thing => thing.Placement.Gate && !gates.Contains(thing)));
        var next = new Stack<(int Column, int Row)>([TileOf(fight.Place)]);
        var seen = next.ToHashSet();
        while (next.TryPop(out var tile))
        {
            var (column, row) = tile;
            var exit = mLevel.Objects.FirstOrDefault(thing => thing.Template == "exit" && TilesApart(thing.Place, new(column, row)) < 1);
            if (exit is not null || mLevel.RoomAt(column, row) != fight.Room)
            {
                mLevel.Complain(fight, $"its gates leave a way out to {exit?.Name ?? mLevel.RoomAt(column, row)!.Name}");
                return;
            }
            foreach (var beside in Beside(tile))
                if (closed.IsFree(beside) && seen.Add(beside)) next.Push(beside);
        }
    }

    private static (int, int)[] Beside((int Column, int Row) at) => [(at.Column + 1, at.Row), (at.Column - 1, at.Row), (at.Column, at.Row + 1), (at.Column, at.Row - 1)];

    /// <summary>Where the hero stands when he comes in here.</summary>
    public static Vector2 Arrival(Thing entry) => entry.Template switch
    {
        "exit" => entry.Place + LANDING * entry.Text("side") switch { "north" => -Vector2.UnitY, "south" => Vector2.UnitY, "west" => Vector2.UnitX, "east" => -Vector2.UnitX, _ => default },
        "checkpoint" or "portal" => entry.Place - 2 * Vector2.UnitY,
        _ => entry.Place,
    };

    private void CheckRespawn(Thing place)
    {
        foreach (var foe in mLevel.Objects.Where(thing => thing.Room == place.Room && (thing.Placement.Foe > 0 || thing.Template == "bubble-toad") && thing.Map["wave"] is null))
            if (Vector2.Distance(foe.Place, Arrival(place)) is var apart && apart < FOES_SEE)
                mLevel.Complain(foe, $"sees who respawns at {place.Name}: put it {FOES_SEE - apart:0.0} tiles further away");
        if (place.Template == "checkpoint") CheckReachOf(place);
    }

    /// <summary>Lit from behind a wall, a gate or water, a buoy would take the hero to the other side.</summary>
    private void CheckReachOf(Thing buoy)
    {
        const float DETOUR = 4;                          // tiles beyond its reach that one may walk to get to it
        var next = new Stack<(int Column, int Row)>([TileOf(Arrival(buoy))]);
        var near = next.ToHashSet();
        while (next.TryPop(out var tile))
            foreach (var beside in Beside(tile))
                if (IsFree(beside) && TilesFrom(beside) <= BUOY_REACH + DETOUR && near.Add(beside)) next.Push(beside);
        foreach (var tile in Covered(buoy.Place, new(BUOY_REACH)))
            if (TilesFrom(tile) <= BUOY_REACH && IsFree(tile) && !near.Contains(tile))
            {
                mLevel.Complain(buoy, $"is lit from column {tile.Item1 - buoy.Room.Left}, row {buoy.Room.Bottom + buoy.Room.Rows - 1 - tile.Item2}, from where one can't walk to it");
                return;
            }

        float TilesFrom((int Column, int Row) tile) => Vector2.Distance(buoy.Place, new(tile.Column, tile.Row));
    }

    private void FindMisplaced()
    {
        foreach (var thing in mLevel.Objects)
        {
            var (column, row) = TileOf(thing.Place);
            if (mLevel.RoomAt(column, row) is null) mLevel.Complain(thing, "stands outside the rooms");
            else if (mLevel.Ground.IsClosed(column, row) && !IsAtHome(thing, column, row) && !(thing.Placement.Unseen && thing.Map["size"] is not null))
                mLevel.Complain(thing, mLevel.IsWater(column, row) ? "stands in the water" : "stands in a wall");
            else if (thing.Reach != default && thing.Placement.Deck is null && !thing.Placement.Flat && mSolid.TryGetValue((column, row), out var other) && other != thing && other.Placement.Deck is null)
                mLevel.Complain(thing, $"stands in {other.Name}");
        }
    }

    private bool IsAtHome(Thing thing, int column, int row) =>
        thing.Placement.On is { } home && mLevel.Ground.Kinds[mLevel.Ground.Cells[row * mLevel.Ground.Columns + column]] is var kind
        && (kind.Name == home || home == "water" && mLevel.IsWater(column, row) || home == "undergrowth" && mLevel.IsWall(column, row));

    private void FindUnreached(Thing first, List<Thing> entries)
    {
        var seen = Run([TileOf(Arrival(first))]);
        foreach (var entry in entries)                   // every other way in leads to the rest, or at least out again
        {
            if (entry == first || IsNear(entry, seen)) continue;
            var visit = new LevelWalk(mLevel, mTools, mOpen);
            var own = visit.Run([TileOf(Arrival(entry))]);
            if (!own.Overlaps(seen)) mLevel.Complain(entry, "who arrives here never gets away");
            seen.UnionWith(own);
            mOpen.UnionWith(visit.mOpen);
        }

        var later = mLevel.Objects.Select(thing => thing.Text("later")).Where(tool => tool.Length > 0).ToHashSet();
        var visitLater = new LevelWalk(mLevel, mTools.Union(later), mOpen);
        var seenLater = later.Count == 0 ? seen : visitLater.Run(seen);      // on another visit, with what was missing

        var lost = mLevel.Rooms.Where(room => !seen.Any(tile => mLevel.RoomAt(tile.Item1, tile.Item2) == room)).ToHashSet();
        foreach (var room in lost) mLevel.Complain(room.Map, $"\"{room.Name}\" cannot be reached");
        foreach (var thing in mLevel.Objects)
        {
            if (thing.Text("later") is { Length: > 0 } tool)
            {
                if (!mTools.Contains(tool) && IsNear(thing, seen, 0.8f)) mLevel.Complain(thing, $"can be reached without the {tool}");
                else if (!IsNear(thing, seenLater, 2.5f)) mLevel.Complain(thing, "cannot be reached on a later visit either");
            }
            else if (!lost.Contains(thing.Room) && IsWanted(thing)) CheckReached(thing, seen, seenLater);
        }
    }

    /// <summary>Whether it matters that the hero gets there.</summary>
    private static bool IsWanted(Thing thing)
    {
        if (thing.Placement.Unseen) return thing.IsLockedFight || thing.Template == "task";
        return thing.Placement.Deck is null && thing.Template != RAFT && (thing.Placement.On != "water" || thing.Placement.Hook);
    }

    private void CheckReached(Thing thing, HashSet<(int, int)> seen, HashSet<(int, int)> seenLater)
    {
        if (thing.Placement.Gate)
        {
            if (!mOpen.Contains(thing)) mLevel.Complain(thing, "never opens");
            return;
        }
        bool isForNow = thing.Template is "chest" or "person" or "lever" or "challenge" or "task";
        float far = thing.Placement.Opens == "Lure_Saw" ? 9 : 2.5f;          // the saw flies a long way
        if (!IsNear(thing, isForNow ? seen : seenLater, far) && !IsWorkedFromAfar(thing, seen)) mLevel.Complain(thing, "cannot be reached");
    }

    /// <summary>Whoever comes through a door is carried straight on to here.</summary>
    private void CheckLanding((int Column, int Row) at)
    {
        if (!IsFree(at) && mLevel.RoomAt(at.Column, at.Row) is { } room)
            mLevel.Complain(room.Map, $"the hero comes out of a door into something solid, in column {at.Column - room.Left}, row {room.Bottom + room.Rows - 1 - at.Row}: {WhatBars(at)}");
    }

    /// <summary>Where rooms meet, both sides must be open, and the door wide enough.</summary>
    private void FindBadDoors()
    {
        const int NARROWEST = 3;
        foreach (var room in mLevel.Rooms)
        {
            foreach (bool isEast in new[] { true, false })
            {
                int length = isEast ? room.Rows : room.Columns, open = 0;
                for (int i = 0; i <= length; i++)
                {
                    var here = isEast ? (room.Left + room.Columns - 1, room.Bottom + i) : (room.Left + i, room.Bottom + room.Rows - 1);
                    var there = isEast ? (here.Item1 + 1, here.Item2) : (here.Item1, here.Item2 + 1);
                    bool isDoor = i < length && mLevel.RoomAt(there.Item1, there.Item2) is not null;
                    if (isDoor && IsFree(here) != IsFree(there)) mLevel.Complain(room.Map, $"the {(isEast ? "east" : "north")} side of \"{room.Name}\" is half open {(isEast ? $"in row {room.Rows - 1 - i}" : $"in column {i}")}: {WhatBars(IsFree(here) ? there : here)}");
                    if (isDoor && IsFree(here) && IsFree(there))
                    {
                        open++;
                        CheckLanding(isEast ? (there.Item1 + 1, there.Item2) : (there.Item1, there.Item2 + 2));
                        CheckLanding(isEast ? (here.Item1 - 1, here.Item2) : (here.Item1, here.Item2 - 1));
                    }
                    else
                    {
                        if (open is > 0 and < NARROWEST) mLevel.Complain(room.Map, $"a door in the {(isEast ? "east" : "north")} of \"{room.Name}\" is only {open} tiles wide");
                        open = 0;
                    }
                }
            }
        }
    }
}
