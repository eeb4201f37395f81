namespace Corvane.Game.Tests.Rooms;

/// <summary>A level without a picture: rooms on the grid, and boxes that stand in them.</summary>
public sealed class SmallLevel : IDisposable
{
    private sealed class FlatGround : BaseAreaContainer
    {
        public override Bounds CalculateBounds() => new(Corner, Corner + new Vector3(100_000, 0, 100_000));
        public override GroundType GetGroundType(Vector3 position) => GroundType.Grass;
    }

    /// <summary>Something to be seen, of any size.</summary>
    public sealed class Box : Renderer
    {
        public Bounds Size { get; set; }
        public override Bounds Bounds => Size;
        protected override void Draw(in View view, DrawList list) { }
    }

    /// <summary>The grid needn't begin at the middle of the world.</summary>
    public static readonly Vector3 Corner = new(500, 0, -300);

    public const float CELL_WIDTH = 1920, CELL_DEPTH = 1527.12f;

    public HeadlessGame Game { get; } = GameHost.InScene("gallery foundation");
    public SubAreaManager Manager { get; private set; } = null!;
    public List<AreaObjectLifetimeController> Things { get; } = [];

    /// <param name="boxes">Seen from the corner of the grid.</param>
    public SmallLevel(SubAreaIdentification[] rooms, params Bounds[] boxes)
    {
        var level = new SceneObject("level");
        level.Add<FlatGround>();
        level.Add<SubAreaManager>(manager => manager.SubAreas.AddRange(rooms));
        var all = new List<SceneObject> { level };
        foreach (var box in boxes)
        {
            var thing = new SceneObject("thing");
            thing.Add<Box>(renderer => renderer.Size = new(box.Min + Corner, box.Max + Corner));
            Things.Add(thing.Add<AreaObjectLifetimeController>());
            all.Add(thing);
        }
        Game.World.OpenScene("test", all);
        Manager = SubAreaManager.Instance!;
        Manager.CacheSubAreas();
    }

    public static SubAreaIdentification Room(int west, int south, int wide = 1, int high = 1, string letters = "") =>
        new((west, west + wide), (south, south + high), [.. letters.ToCharArray().Select(letter => new SpawnPoint(letter, new(100, 200)))]);

    public static Dictionary<GameStateManager.SaveNames, AbstractGameState> NewGame() => new()
    {
        [GameStateManager.SaveNames.SAVE_GAMEPLAY] = new GameState(1),
        [GameStateManager.SaveNames.SAVE_CONFIGURATION] = new GameState_Config(1, 0),
        [GameStateManager.SaveNames.SAVE_TIME] = new GameState_Time(1),
    };

    public void Dispose() => Game.Dispose();
}
