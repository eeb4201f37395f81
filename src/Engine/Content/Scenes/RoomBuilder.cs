namespace Corvane.Engine;

/// <summary>Puts the things of one room in their places.</summary>
/// <param name="parent">The object of the room; null in developer scenes without rooms.</param>
internal sealed class RoomBuilder(SceneBuilder scene, RoomFile file, SceneObject? parent)
{
    private readonly Dictionary<string, SceneObject> mObjects = [];

    public RoomFile File => file;

    public IEnumerable<bool> Steps()
    {
        Growth? growth = null;
        if (file.Rows > 0)                                       // screens have no map
        {
            growth = new(scene, file);
            foreach (var (template, column, row, line) in file.Signs)
                if (!growth.TryPlant(template, column, row) && file.Beyond is null) Place(template, new(column, row), line, []);
            growth.CloseGaps();
            if (file.Beyond is not null) growth.Object.LocalPosition = file.Corner;
            Add(growth.Object);
        }
        yield return true;
        file.FindStrayLetters();
        foreach (var (name, _, map) in file.Map["objects"]?.Members ?? [])
        {
            mObjects[name] = Place(name, map, map["at"] is { } at ? file.TileOf(at) ?? default : default);
            yield return true;
        }
        if (growth is not null) new CoverPlanter(scene, this, growth).Plant();
        yield return true;
    }

    private void Add(SceneObject made)
    {
        if (parent is null) scene.Roots.Add(made);
        else parent.AddChild(made);
    }

    // ---- names

    /// <summary>"lever", "gate/bar 1", or from another room "the mill/lever".</summary>
    public SceneObject? Find(string path)
    {
        int slash = path.IndexOf('/');
        string first = slash < 0 ? path : path[..slash];
        if (mObjects.TryGetValue(first, out var found)) return slash < 0 ? found : found.Child(path[(slash + 1)..]);
        return slash < 0 ? null : scene.Room(first) is { } other && other != this ? other.Find(path[(slash + 1)..]) : null;
    }

    /// <summary>Whether an object of that name is written, though it may not be built yet.</summary>
    public bool Has(string path)
    {
        int slash = path.IndexOf('/');
        return slash < 0 ? file.Map["objects"]?[path] is not null : scene.Room(path[..slash])?.Has(path[(slash + 1)..]) ?? false;
    }

    public IEnumerable<string> AllNames => file.Map["objects"]?.Members.Select(m => m.Name) ?? [];

    // ---- places

    /// <summary>Something that has no name of its own in the scene. It acts as long as its room is awake, so a scene without rooms has none.</summary>
    /// <param name="settings">One number, or the numbers of a list.</param>
    public void Place(string template, Vector2 tile, params ReadOnlySpan<(string Name, float[] Value)> settings)
    {
        if (parent is not null) Place(template, tile, file.Map, settings);
    }

    /// <param name="line">Where mistakes are reported.</param>
    private SceneObject Place(string template, Vector2 tile, ContentNode line, ReadOnlySpan<(string Name, float[] Value)> settings)
    {
        var members = new List<ContentMember> { new("template", line.At, line.TextHere(template)) };
        foreach (var (name, value) in (ReadOnlySpan<(string, float[])>)[("at", [tile.X, tile.Y]), .. settings])
            members.Add(new(name, line.At, value.Length == 1 ? line.NumberHere(value[0]) : line.ListHere([.. value.Select(number => line.NumberHere(number))])));
        return Place(template, line.WithMembers([.. members]), tile);
    }

    private SceneObject Place(string name, ContentNode map, Vector2 tile)
    {
        var made = scene.Begin(name, map, this);
        if (parent is not null && scene.Anything is { } anything) Template.Complete(made, anything);
        Add(made);
        if (map["template"] is not { } template || scene.Library.AllTemplates.PlacementOf(template.Text) is not { } placement) return made;
        if (map["looks"] is { Text: "left" }) made.LocalScale *= new Vector3(-1, 1, 1);
        if (placement.Deck is not null) LayDeck(made, placement, map, tile);
        if (placement.Gate) Renderer.MakeScenery(made);          // whoever fights behind its bars must be seen
        if (FeetOf(placement, map) is not { } feet) return made;
        if (made.FindBelow<Collider>(inactiveToo: true) is not null) return made;
        Renderer.MakeScenery(made);
        if (made.Layer == 0) made.Layer = scene.SolidLayer;
        SceneBuilder.AddSolid(made, default, feet);
        return made;
    }

    private static Vector2? FeetOf(Placement placement, ContentNode map)
    {
        if (placement.Gate || placement.Holes) return null;
        if (map["feet"] is { } own && PlainValues.ReadNumbers(own, 2, 2) is { } v) return new(v[0], v[1]);
        return placement.Feet;
    }

    /// <summary>
    /// Jetties and bridges are as long as their object says, and laid out piece by piece. They lie on whole tiles, for one can walk to
    /// the edge of these.
    /// </summary>
    private void LayDeck(SceneObject made, Placement placement, ContentNode map, Vector2 tile)
    {
        var pieces = PiecesOf(placement, map);
        var corner = tile + pieces[0] - placement.Deck!.Value / 2;
        var toEdges = new Vector2(MathF.Floor(corner.X) + 0.5f, MathF.Floor(corner.Y) + 0.5f) - corner;
        foreach (var piece in pieces)
        {
            var middle = tile + toEdges + piece;
            scene.Ground.Open(new(file.Left + middle.X, file.Bottom + file.Rows - 1 - middle.Y), placement.Deck.Value);
        }
        made.LocalPosition += OnGround(toEdges + pieces[0]);
        for (int i = 1; i < pieces.Count; i++)
        {
            var like = new ContentMember("template", map.At, map["template"]!);
            int other = (int)(Growth.Chance((int)pieces[i].X, (int)pieces[i].Y, 0) * (placement.Others.Length + 1));
            string? figure = i == pieces.Count - 1 && placement.End is not null && map["end"] is { IsTrue: true } ? placement.End : placement.Others.ElementAtOrDefault(other);
            var next = scene.Begin($"piece {i + 1}", figure is not null ? map.WithMembers(like, new("figure", map.At, map.TextHere(figure))) : map.WithMembers(like), this);
            next.LocalPosition = OnGround(pieces[i] - pieces[0]);
            made.AddChild(next);
        }
    }

    private static List<Vector2> PiecesOf(Placement placement, ContentNode map)
    {
        var pieces = new List<Vector2>();
        if (map["size"] is { } area && PlainValues.ReadNumbers(area, 2, 2) is { } size)
        {
            for (float south = placement.Step.Y / 2; south <= size[1]; south += placement.Step.Y)
                for (float east = placement.Step.X / 2; east <= size[0]; east += placement.Step.X) pieces.Add(new(east - size[0] / 2, south - size[1] / 2));
        }
        else for (int i = 0; i < (map["long"]?.Number ?? 1); i++) pieces.Add(placement.Step * i);
        return pieces;
    }

    /// <summary>A way in tiles, east and south.</summary>
    private static Vector3 OnGround(Vector2 tiles) => LevelGrid.Size(tiles * new Vector2(1, -1));
}
