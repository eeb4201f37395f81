namespace Corvane.Content.Levels;

/// <summary>A level as its designer sees it: what stands where on the map, and who speaks of whom.</summary>
internal sealed class Level
{
    private readonly SceneFile mFile;

    public Level(SceneBuilder scene)
    {
        mFile = scene.File;
        Name = Path.GetFileNameWithoutExtension(mFile.Map.File.Name);
        Ground = scene.Ground;
        Roots = scene.Roots;
        var placements = scene.Library.AllTemplates;
        foreach (var room in mFile.Rooms)
        {
            foreach (var (template, column, row, line) in room.Signs)
                if (placements.PlacementOf(template) is { } placement) Things.Add(new(room, template, template, line.WithMembers(), placement, new(column, row)) { IsGrowth = true });
            foreach (var (name, _, map) in room.Map["objects"]?.Members ?? [])
                if (map["template"] is { } template && placements.PlacementOf(template.Text) is { } placement && map["at"] is { } at && room.TileOf(at) is { } tile)
                    Things.Add(new(room, name, template.Text, map, placements.PlacementOf(placements.VariantOf(map, placement) ?? template.Text) ?? placement, tile));
        }
    }

    public string Name { get; }
    public ContentNode Map => mFile.Map;
    public IReadOnlyList<RoomFile> Rooms => mFile.Rooms;
    public GroundPlan Ground { get; }
    /// <summary>As the game builds them.</summary>
    public IReadOnlyList<SceneObject> Roots { get; }
    public List<Thing> Things { get; } = [];

    /// <summary>Those that have a name of their own.</summary>
    public IEnumerable<Thing> Objects => Things.Where(thing => !thing.IsGrowth);

    /// <summary>By the name that something in a room has for it: "lever", "the mill/lever".</summary>
    public Thing? Find(RoomFile from, string name)
    {
        int slash = name.IndexOf('/');
        return slash < 0 ? Objects.FirstOrDefault(thing => thing.Room == from && thing.Name == name)
            : Objects.FirstOrDefault(thing => thing.Room.Name == name[..slash] && thing.Name == name[(slash + 1)..]);
    }

    /// <summary>Where one can arrive by this letter.</summary>
    public Thing? Entry(string letter) => Objects.FirstOrDefault(thing => thing.Text("letter") == letter);

    public RoomFile? RoomAt(int column, int row) =>
        mFile.Rooms.FirstOrDefault(room => column >= room.Left && row >= room.Bottom && column < room.Left + room.Columns && row < room.Bottom + room.Rows);

    /// <summary>Nobody walks there, but hooks and rafts get over it.</summary>
    public bool IsWater(int column, int row) => KindAt(column, row) is { IsClosed: true, Layer: nameof(PhysicsLayers.Ground) };

    /// <summary>Nothing gets through.</summary>
    public bool IsWall(int column, int row) => KindAt(column, row) is null or { IsClosed: true, Layer: nameof(PhysicsLayers.Scenery) };

    private TileKind? KindAt(int column, int row) => RoomAt(column, row) is null ? null : Ground.Kinds[Ground.Cells[row * Ground.Columns + column]];

    public void Complain(Thing thing, string text) => mFile.Complain(thing.Map, $"{thing.Name}: {text}");
    public void Complain(ContentNode node, string text) => mFile.Complain(node, text);
}

/// <summary>Something on the map: a named object, or a plant.</summary>
internal sealed record Thing(RoomFile Room, string Name, string Template, ContentNode Map, Placement Placement, Vector2 Tile)
{
    public bool IsGrowth { get; init; }

    /// <summary>Column and row in the whole level, counted from the south-west.</summary>
    public Vector2 Place { get; } = new(Room.Left + Tile.X, Room.Bottom + Room.Rows - 1 - Tile.Y);

    /// <summary>Half the width and depth of what nobody can walk through, in tiles.</summary>
    public Vector2 Reach { get; } = Size(Map, "feet") / 2 ?? Placement.Feet / 2 ?? default;

    /// <summary>A quest must first have begun or ended.</summary>
    public bool ComesLater => Map["since"] is not null || Map["after"] is not null;

    public string Text(string setting) => Map[setting]?.Text ?? "";
    public bool Is(string setting) => Map[setting] is { IsTrue: true };
    public ContentNode[] List(string setting) => Map[setting]?.Items ?? [];
    public IEnumerable<string> Texts(string setting) => List(setting).Select(item => item.Text);
    public int Number(string setting, int otherwise) => Map[setting] is { } number ? (int)number.Number : otherwise;
    public Vector2 Size(string setting) => Size(Map, setting) ?? default;

    /// <summary>What the hero gets here.</summary>
    public IEnumerable<string> Gifts => (Map[nameof(LifePercentageDrop)]?["lifeframes"]?.Items ?? []).Select(frame => frame["items"]).Append(Map["holds"])
        .SelectMany(items => items?.Members ?? []).Select(item => item.Name);

    /// <summary>Waves or a boss behind gates.</summary>
    public bool IsLockedFight => Template == "challenge" || Map["boss"] is not null;

    /// <summary>Follows all coloured levers of the level, and names none.</summary>
    public bool IsColouredGate => Template.StartsWith("gate-colour", StringComparison.Ordinal);

    private static Vector2? Size(ContentNode map, string setting) => map[setting] is { } size && PlainValues.ReadNumbers(size, 2, 2) is { } v ? new(v[0], v[1]) : null;

    public bool Equals(Thing? other) => ReferenceEquals(this, other);
    public override int GetHashCode() => System.Runtime.CompilerServices.RuntimeHelpers.GetHashCode(this);
}
