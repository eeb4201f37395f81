namespace Corvane.Engine;

/// <summary>Makes the objects that a scene's file describes: the level with its ground and walls, and the rooms with their things.</summary>
internal sealed class SceneBuilder(SceneFile scene, ContentLibrary library, TreeReader trees, FieldReader fields)
{
    private static readonly string[] sOfLevels = ["legend", "rooms", "tiles", "objects", "name", "leaves", "begins"], sOfRooms = ["cell", "cells", "tiles", "objects"];

    private readonly List<TreeReader.Draft> mDrafts = [];
    private readonly List<RoomBuilder> mRooms = [];

    public List<SceneObject> Roots { get; } = [];
    public SceneFile File => scene;
    public ContentLibrary Library => library;
    public FigureMaker Figures => trees.Figures;
    public GroundPlan Ground { get; } = new(scene, library);
    /// <summary>Whatever stands in a room has the components of this.</summary>
    public SceneObject? Anything { get; } = library.FindTemplate(TemplateTable.ANYTHING)?.Root;
    /// <summary>Of what stands in the way, unless its template names another.</summary>
    public int SolidLayer => Anything?.Layer ?? 0;

    /// <summary>Comes back after each piece of work, so that it can be spread over frames.</summary>
    public IEnumerable<bool> Steps()
    {
        trees.Figures.Leaves = scene.Map["leaves"]?.Text.Split(' ') ?? [];
        var level = BeginHead("level", scene.Map, sOfLevels);
        if (scene.HasRooms) level.LocalPosition = scene.Corner;
        foreach (var file in scene.Rooms)
        {
            SceneObject? parent = null;
            if (scene.HasRooms)
            {
                parent = BeginHead("room", file.Map, sOfRooms);
                parent.Name = file.Name;
                parent.LocalPosition = file.Corner;
                (parent.Find<RoomPlan>() ?? parent.Add<RoomPlan>()).Set(file);
            }
            mRooms.Add(new(this, file, parent));
        }
        foreach (var room in mRooms)
            foreach (bool step in room.Steps()) yield return step;
        foreach (var land in Outskirts.Of(this))
            foreach (bool step in new RoomBuilder(this, land, null).Steps()) yield return step;
        if (Ground.Cells.Length > 0) BuildGround(level);
        yield return true;
        fields.SetRest(0);
        foreach (var draft in mDrafts)
        {
            trees.AskRules(draft);
            yield return true;
        }
        foreach (var draft in mDrafts)
        {
            trees.TellPlaced(draft);
            yield return true;
        }
    }

    /// <summary>The object of the level or of a room: made from the template of that name, if there is one.</summary>
    private SceneObject BeginHead(string kind, ContentNode map, string[] others)
    {
        var members = map.Members.Where(m => !others.Contains(m.Name));
        if (scene.HasRooms && library.FindTemplate(kind) is not null) members = members.Prepend(new("template", map.At, map.TextHere(kind)));
        var outside = scene.HasRooms ? new RoomBuilder(this, scene.Rooms[0], null) : null;      // builds nothing: through it a head names "room/object"
        var root = Begin(kind, map.WithMembers([.. members]), outside);
        Roots.Add(root);
        return root;
    }

    public SceneObject Begin(string name, ContentNode map, RoomBuilder? room)
    {
        var draft = trees.Begin(name, map, room);
        mDrafts.Add(draft);
        return draft.Root;
    }

    public RoomBuilder? Room(string name) => mRooms.Find(room => room.File.Name == name);

    private void BuildGround(SceneObject level)
    {
        var map = level.Find<TileMap>() ?? level.Add<TileMap>();          // the head of the scene may have set its light
        map.Configure(Ground.Columns, Ground.Rows, [.. Ground.Kinds.Select(kind => kind.Ground)], Ground.Cells);
        (map.Tiles, map.Decks) = (Ground.Kinds, Ground.Decks);
        (map.BottomOrder, map.SortingOrder) = (LevelGrid.WATER_ORDER, LevelGrid.LAND_ORDER);
        var size = LevelGrid.Size(new(Ground.Columns, Ground.Rows));
        level.Add<WalkableGround>(ground => ground.Size = new(size.X, size.Z));
        foreach (var walls in Ground.Walls().Concat(Ground.Fence().Select(box => ("", box))).GroupBy(wall => wall.Item1, wall => wall.Item2))
        {
            var holder = new SceneObject($"walls {walls.Key}".TrimEnd()) { Layer = walls.Key == "" ? SolidLayer : trees.ReadLayer(scene.Map.TextHere(walls.Key)) };
            foreach (var wall in walls) AddBox(holder, wall);
            level.AddChild(holder);
        }
    }

    private static void AddBox(SceneObject holder, Bounds box) => holder.Add<BoxCollider>(collider => (collider.Center, collider.Size) = (box.Center, box.Size));

    /// <summary>A box that nobody walks through.</summary>
    /// <param name="feet">In tiles.</param>
    public static void AddSolid(SceneObject holder, Vector3 place, Vector2 feet)
    {
        const float HEIGHT = 200;
        var size = LevelGrid.Size(feet, HEIGHT) / Vector3.Abs(holder.LocalScale);          // drawn larger, it takes no more room than it says
        AddBox(holder, Bounds.Around(place + new Vector3(0, size.Y / 2, 0), size));
    }
}
