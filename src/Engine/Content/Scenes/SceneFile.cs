namespace Corvane.Engine;

/// <summary>What the file of a scene says, before anything of it exists. It touches nothing else, so any thread may read it.</summary>
internal sealed class SceneFile
{
    private readonly Mistakes mMistakes;
    private readonly Dictionary<char, string> mLegend = [];
    private readonly Dictionary<string, string?> mGrounds;

    /// <param name="grounds">The names of all kinds of tiles, with the templates that grow there; what else the legend names are templates.</param>
    public SceneFile(ContentFile file, Dictionary<string, string?> grounds, Mistakes mistakes)
    {
        (mGrounds, mMistakes) = (grounds, mistakes);
        Map = ContentNode.Read(file, mistakes);
        ReadLegend();
        if (Map["begins"] is { } begins)
        {
            if (PlainValues.ReadNumbers(begins, 2, 2) is { } tiles) Corner = LevelGrid.Size(new(tiles[0], tiles[1]));
            else mMistakes.Add(begins, "begins: [tiles to the east, tiles to the north] expected");
        }
        if (Map["rooms"] is { } rooms) Rooms = [.. rooms.Members.Select(room => new RoomFile(this, room.Name, room.Value))];
        else Rooms = [new(this, "", Map)];
        HasRooms = Map["rooms"] is not null;
        (Columns, Rows) = (Rooms.Max(r => r.Left + r.Columns), Rooms.Max(r => r.Bottom + r.Rows));
        if (HasRooms) FindOverlaps();
    }

    public ContentNode Map { get; }
    public RoomFile[] Rooms { get; }
    /// <summary>Developer scenes do without, and may be of any size.</summary>
    public bool HasRooms { get; }
    /// <summary>The south-west corner of cell [0, 0] in the world.</summary>
    public Vector3 Corner { get; }
    /// <summary>Of the whole scene, in tiles.</summary>
    public int Columns { get; }
    public int Rows { get; }

    public bool IsGround(string word) => mGrounds.ContainsKey(word);

    /// <summary>The template that a word of the legend puts on the map, if any.</summary>
    public string? ThingOf(string word) => mGrounds.TryGetValue(word, out string? grows) ? grows : word;

    public string? Meaning(char sign) => mLegend.GetValueOrDefault(sign);

    private void ReadLegend()
    {
        foreach (var member in Map["legend"]?.Members ?? [])
        {
            if (member.Name.Length == 1 && !char.IsAsciiLetterOrDigit(member.Name[0])) mLegend[member.Name[0]] = member.Value.Text;
            else mMistakes.Add(Map.KeyOf(member), $"\"{member.Name}\" can't be a sign of the map: letters and digits are places of objects, and a sign is one character");
        }
    }

    private void FindOverlaps()
    {
        foreach (var room in Rooms)
            if (Rooms.FirstOrDefault(other => other != room && room.Lies(other)) is { } other && room.Map.At > other.Map.At)
                mMistakes.Add(room.Map, $"\"{room.Name}\" lies on \"{other.Name}\"");
        if (Rooms.Min(r => r.Left) != 0 || Rooms.Min(r => r.Bottom) != 0) mMistakes.Add(Rooms[0].Map, "the cells of the rooms must begin at [0, 0] in the south-west");
    }

    public void Complain(ContentNode node, string text) => mMistakes.Add(node, text);
}

/// <summary>A room as it is written: rows of signs from the north, and objects.</summary>
internal sealed class RoomFile
{
    private readonly SceneFile mScene;
    private readonly string[] mTiles;
    private readonly Dictionary<char, Vector2> mLetters = [];

    public RoomFile(SceneFile scene, string name, ContentNode map)
    {
        (mScene, Name, Map) = (scene, name, map);
        var lines = map["tiles"]?.Items ?? [];
        mTiles = [.. lines.Select(line => line.Text)];
        (Column, Row) = ReadPair("cell", 0);
        (CellsWide, CellsHigh) = ReadPair("cells", 1);
        (Left, Bottom) = (Column * LevelGrid.COLUMNS, Row * LevelGrid.ROWS);
        bool isOnGrid = scene.Map["rooms"] is not null;
        Columns = isOnGrid ? CellsWide * LevelGrid.COLUMNS : mTiles.Length == 0 ? 0 : mTiles[0].Length;
        Rows = isOnGrid ? CellsHigh * LevelGrid.ROWS : mTiles.Length;
        if (mTiles.Length != Rows) scene.Complain(map["tiles"] ?? map, $"{mTiles.Length} rows of tiles instead of {Rows}");
        for (int row = 0; row < mTiles.Length; row++) ReadLine(lines[row], row);
    }

    /// <summary>Land beside a room, on which only plants and rocks stand.</summary>
    /// <param name="beyond">The border behind which it lies, and the way out over it as it is seen.</param>
    public RoomFile(RoomFile room, (int Left, int Bottom, int Columns, int Rows) tiles, (Vector3 Border, Vector2 Way) beyond)
    {
        (mScene, Name, Map, mTiles, Beyond) = (room.mScene, "", room.Map.WithMembers(), [], beyond);
        (Left, Bottom, Columns, Rows) = tiles;
    }

    public string Name { get; }
    public ContentNode Map { get; }
    /// <summary>Null for all that are rooms.</summary>
    public (Vector3 Border, Vector2 Way)? Beyond { get; }
    /// <summary>The cell of the room grid where it begins, from the south-west.</summary>
    public int Column { get; }
    public int Row { get; }
    public int CellsWide { get; }
    public int CellsHigh { get; }
    /// <summary>In tiles.</summary>
    public int Columns { get; }
    public int Rows { get; }
    public int Left { get; }
    public int Bottom { get; }

    /// <summary>The signs that stand for things: plants, rocks.</summary>
    public List<(string Template, int Column, int Row, ContentNode Line)> Signs { get; } = [];

    public bool Covers(int cellColumn, int cellRow) =>
        cellColumn >= Column && cellRow >= Row && cellColumn < Column + CellsWide && cellRow < Row + CellsHigh;

    public bool Lies(RoomFile on) =>
        Column < on.Column + on.CellsWide && on.Column < Column + CellsWide && Row < on.Row + on.CellsHigh && on.Row < Row + CellsHigh;

    private (int, int) ReadPair(string name, int otherwise)
    {
        if (Map[name] is not { } pair) return (otherwise, otherwise);
        if (PlainValues.ReadNumbers(pair, 2, 2) is { } v && v[0] >= otherwise && v[1] >= otherwise) return ((int)v[0], (int)v[1]);
        mScene.Complain(pair, $"{name}: [column, row] expected, both at least {otherwise}");
        return (otherwise, otherwise);
    }

    private void ReadLine(ContentNode line, int row)
    {
        if (line.Text.Length != Columns) mScene.Complain(line, $"row {row + 1} has {line.Text.Length} signs instead of {Columns}");
        for (int column = 0; column < line.Text.Length; column++)
        {
            char sign = line.Text[column];
            if (char.IsAsciiLetterOrDigit(sign))
            {
                if (!mLetters.TryAdd(sign, new(column, row))) mScene.Complain(line, $"the letter {sign} stands twice on the map of this room");
            }
            else if (mScene.Meaning(sign) is not { } word) mScene.Complain(line, $"row {row + 1}: the sign {sign} is not in the legend");
            else if (mScene.ThingOf(word) is { } thing) Signs.Add((thing, column, row, line));
        }
    }

    public void FindStrayLetters()
    {
        foreach (char letter in mLetters.Keys)
        {
            int there = Map["objects"]?.Members.Count(m => m.Value["at"] is { Kind: ContentKind.Text } at && at.Text == letter.ToString()) ?? 0;
            if (there != 1) mScene.Complain(Map["tiles"]!, there == 0 ? $"no object stands at the letter {letter}" : $"{there} objects stand at the letter {letter}");
        }
    }

    /// <summary>Column and row of a letter, or as they are written; fractions are allowed.</summary>
    public Vector2? TileOf(ContentNode at)
    {
        if (at.Kind == ContentKind.Text) return at.Text.Length == 1 && mLetters.TryGetValue(at.Text[0], out var place) ? place : null;
        return PlainValues.ReadNumbers(at, 2, 2) is { } v ? new(v[0], v[1]) : null;
    }

    /// <summary>Rooms are written from the north, scenes count from the south.</summary>
    public int RowInScene(int row) => Bottom + Rows - 1 - row;

    /// <summary>Its south-west corner in the world.</summary>
    public Vector3 Corner => mScene.Corner + LevelGrid.Size(new(Left, Bottom));

    /// <summary>The middle of a tile, seen from the south-west corner of the room.</summary>
    public Vector3 PlaceOf(Vector2 tile) => new((tile.X + 0.5f) * LevelGrid.TILE_WIDTH, 0, (Rows - tile.Y - 0.5f) * LevelGrid.TILE_DEPTH);

    /// <summary>The kind of ground at a place; things and letters stand on the ground left of them.</summary>
    public string? GroundAt(int column, int row)
    {
        if (row >= mTiles.Length) return null;
        string line = mTiles[row];
        for (int at = Math.Min(column, line.Length - 1); at >= 0; at--)
            if (mScene.Meaning(line[at]) is { } word && mScene.IsGround(word)) return word;
        for (int at = column + 1; at < line.Length; at++)
            if (mScene.Meaning(line[at]) is { } word && mScene.IsGround(word)) return word;
        return null;
    }
}
