namespace Corvane.Content.Levels;

/// <summary>What must hold in every level, and between them, whatever its designer had in mind.</summary>
internal sealed class LevelRules(IReadOnlyList<Level> levels)
{
    private const int MOST_IN_A_WAVE = 7;
    private const float NORTHMOST_EXIT = 1.7f;           // row, where no room lies behind it
    private const string QUIET_CHECKPOINT = "quiet-checkpoint";

    public static void Check(IEnumerable<SceneBuilder> scenes)
    {
        var rules = new LevelRules([.. scenes.Where(scene => scene.File.HasRooms).Select(scene => new Level(scene))]);
        foreach (var level in rules.Levels) rules.Check(level);
        rules.CheckKeys();
        rules.CheckIds();
    }

    /// <summary>What grows by itself is in nobody's way, and has no use.</summary>
    public static void CheckCover(ContentLibrary library)
    {
        foreach (var cover in library.Assets<GroundCover>())
            foreach (var plant in new[] { cover.Coast, cover.Fish }.OfType<Template>().Concat(cover.Plants.Select(entry => entry.Plant)))
                if (plant.Root.FindBelow<Collider>(inactiveToo: true) is not null || library.AllTemplates.PlacementOf(plant.Name)?.Feet is not null)
                    library.AllAssets.Complain(cover, $"{plant.Name} has a collider or feet");
    }

    private IReadOnlyList<Level> Levels => levels;

    private void Check(Level level)
    {
        CheckLetters(level);
        foreach (var thing in level.Objects)
        {
            if (thing.Template is "exit" or "portal") CheckWay(level, thing);
            if (thing.Placement.Gate && thing.Map["keys"] is null && !thing.IsColouredGate) CheckGate(level, thing);
            if (thing.Template == "challenge" && !thing.Is("lesson")) CheckWaves(level, thing);
            if (thing.IsLockedFight && !thing.Is("lesson")) CheckGatesOfFight(level, thing);
            if (thing.Map["wave"] is not null && !level.Objects.Any(other => other.Room == thing.Room && other.Template is "challenge" or "summon" or "summon-old" or "quest-spawn"))
                level.Complain(thing, "belongs to a wave, but the room has no challenge");
            if (thing.Template == "raft") CheckRaft(level, thing);
            if (thing.Gifts.FirstOrDefault(gift => gift.StartsWith("Enchantment_", StringComparison.Ordinal)) is { } gem)
                level.Complain(thing, $"{gem} has no use in the bag, for gems are only set where they are sold: give pearls for one");
            if (thing.Template == QUIET_CHECKPOINT && !level.Objects.Any(other => other.Template == "life-ring" && Covers(thing, other.Place) || other.Template is "exit" or "spawn" && Covers(thing, LevelWalk.Arrival(other))))
                level.Complain(thing, "fills hearts where nobody expects it: put a \"life-ring\" on its ground");
        }
        new LevelWalk(level).Check();
        ShoalRules.Check(level);
    }

    private static void CheckLetters(Level level)
    {
        var entries = level.Objects.Where(thing => thing.Map["letter"] is not null).ToList();
        if (entries.Count == 0) level.Complain(level.Map, "nobody can arrive here: no object has a letter");
        foreach (var twins in entries.GroupBy(thing => thing.Text("letter")).Where(group => group.Count() > 1))
            level.Complain(twins.Last(), $"the letter {twins.Key} belongs to \"{twins.First().Name}\" already");
    }

    private void CheckWay(Level level, Thing way)
    {
        string to = way.Text("to"), there = way.Text("there");
        if (levels.FirstOrDefault(other => other.Name == to) is not { } goal) level.Complain(way, $"leads to \"{to}\", which does not exist");
        else if (goal.Entry(there) is not { } end) level.Complain(way, $"\"{to}\" has no place {there}");
        else if (end.Text("to") != level.Name || end.Text("there") != way.Text("letter")) level.Complain(way, $"the way back from \"{to}\" ({end.Name}) leads elsewhere");
        else if (way.Template == "exit" && !level.Objects.Any(thing => thing.Template == QUIET_CHECKPOINT && Covers(thing, LevelWalk.Arrival(way))))
            level.Complain(way, "whoever comes in gets no hearts, as he does elsewhere: put a \"quiet-checkpoint\" where he arrives");
        if (way.Text("side") == "north" && way.Tile.Y < NORTHMOST_EXIT && level.RoomAt((int)way.Place.X, way.Room.Bottom + way.Room.Rows) is null)
            level.Complain(way, $"the hero's hat leaves the picture before he leaves the level: put it in row {NORTHMOST_EXIT} or south of it");
    }

    private static bool Covers(Thing area, Vector2 place)
    {
        var apart = Vector2.Abs(place - area.Place) - area.Size("size") / 2;
        return apart is { X: <= 0, Y: <= 0 };
    }

    private static void CheckGate(Level level, Thing gate)
    {
        var needs = gate.List("needs");
        if (needs.Length == 0 && level.Map[nameof(Level_Tutorial)]?["comboGate"]?.Text != $"{gate.Room.Name}/{gate.Name}") level.Complain(gate, "nothing opens it");
        foreach (var name in needs)
            if (level.Find(gate.Room, name.Text) is { Placement: { Switch: false, Foe: 0 } } thing && !ReceivesTasks(thing)) level.Complain(name, $"{gate.Name} cannot wait for {thing.Name}");
        if (gate.Template == "dungeon-gate" && needs.Length is < 2 or > 8) level.Complain(gate, "waits for two to eight foes");
    }

    private static bool ReceivesTasks(Thing thing) => thing.Map.Members.Any(member => member.Name.StartsWith("TaskReceiver_", StringComparison.Ordinal));

    /// <summary>A gate knows that it was opened by its key being spent, so a second gate of that key would open by itself.</summary>
    private void CheckKeys()
    {
        var owners = new Dictionary<string, string>();
        foreach (var level in levels.Where(level => !level.Name.StartsWith("gallery", StringComparison.Ordinal)))
            foreach (var gate in level.Objects)
                foreach (var key in gate.List("keys"))
                    if (!owners.TryAdd(key.Text, $"\"{gate.Name}\" in {level.Name}")) level.Complain(key, $"{key.Text} opens {owners[key.Text]} already: give each gate a key of its own");
    }

    /// <summary>Saved games know by it what is solved. It often comes along with a copied fight.</summary>
    private void CheckIds()
    {
        var owners = new Dictionary<string, string>();
        foreach (var level in levels)
            foreach (var thing in level.Objects.Where(thing => thing.Map["id"] is not null))
                if (!owners.TryAdd(thing.Text("id"), $"\"{thing.Name}\" in {level.Name}")) level.Complain(thing, $"{owners[thing.Text("id")]} has the same id, so both would be solved at once: leave it out of the newer one");
    }

    private static void CheckWaves(Level level, Thing challenge)
    {
        var waves = level.Objects.Where(thing => thing.Room == challenge.Room && thing.Map["wave"] is not null).CountBy(thing => thing.Number("wave", 0)).ToDictionary();
        int expected = challenge.Number("waves", 1);
        if (!waves.Keys.Order().SequenceEqual(Enumerable.Range(1, expected))) level.Complain(challenge, $"has {expected} waves, but foes stand in waves {string.Join(", ", waves.Keys.Order())}");
        foreach (var (wave, foes) in waves)
            if (foes > MOST_IN_A_WAVE) level.Complain(challenge, $"wave {wave} is a crowd of {foes}; at most {MOST_IN_A_WAVE} can be fought");
    }

    private static void CheckGatesOfFight(Level level, Thing challenge)
    {
        var field = challenge.Size("size") / 2 + Vector2.One;
        foreach (var name in challenge.List("gates"))
        {
            if (level.Find(challenge.Room, name.Text) is not { } gate) continue;
            if (gate.Room != challenge.Room) level.Complain(name, $"{gate.Name} stands in another room");
            if (!gate.List("needs").Any(need => need.Text == challenge.Name)) level.Complain(name, $"{gate.Name} does not wait for {challenge.Name}");
            var apart = Vector2.Abs(gate.Place - challenge.Place);
            if (apart.X <= field.X && apart.Y <= field.Y) level.Complain(name, $"{gate.Name} would fall on the hero");
        }
        if (challenge.Map["shows"] is not { } shown) return;
        if (!challenge.List("gates").Any(name => name.Text == shown.Text)) level.Complain(shown, $"{shown.Text} is not one of its gates");
        else if (level.Find(challenge.Room, shown.Text)?.Is("open") == false) level.Complain(shown, $"the fight begins when the camera has seen {shown.Text} fall: show a gate that is \"open\"");
    }

    private static void CheckRaft(Level level, Thing raft)
    {
        var route = raft.List("route");
        for (int i = 1; i < route.Length; i++)
            if (IsAcross(route[i]) == IsAcross(route[i - 1])) level.Complain(route[i], "a raft turns at every step: across, up, across");
        var track = LevelWalk.Track(raft);
        if (raft.Is("loop") && (route.Length % 2 != 0 || Vector2.Distance(track[^1], raft.Place) > 0.01f)) level.Complain(raft, "a loop has an even number of steps and ends where it began");
        foreach (var place in track)
            if (!level.IsWater((int)MathF.Round(place.X), (int)MathF.Round(place.Y)))
            {
                level.Complain(raft, $"runs aground {place.X - raft.Place.X:0.#} tiles east and {place.Y - raft.Place.Y:0.#} north of its start");
                break;
            }
    }

    private static bool IsAcross(ContentNode step) => step.Text[0] is 'e' or 'w';
}
