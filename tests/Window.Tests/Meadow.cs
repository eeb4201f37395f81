namespace Corvane.Engine.Window.Tests;

/// <summary>A corner of the first forest, laid out as the art was once designed: to see that the engine draws it the same way.</summary>
internal sealed class Meadow(World world)
{
    private const float WIDTH = 1422, HEIGHT = 800;      // of the picture, in units
    private const float TO_GROUND = 1.41421356f;         // what lies on the ground looks shorter
    private const int COLUMNS = 26, ROWS = 20;

    private static readonly string[] sGrounds = ["water", "sand", "path", "grass", "lush"];
    private static readonly Vector2[] sPath = [new(-60, 520), new(250, 505), new(560, 480), new(820, 410), new(985, 270), new(1012, -60)];

    private static readonly (string Figure, float X, float Y, float Scale)[] sFigures =
    [
        ("thicket", 40, 110, .95f), ("thicket", 235, 70, -.95f), ("thicket", 430, 60, .95f), ("thicket", 630, 40, -.95f), ("thicket", 800, 70, .95f),
        ("thicket", 1225, 95, -.95f), ("thicket", 1400, 120, .95f), ("thicket", 1450, 270, -.95f), ("thicket", -30, 300, -.95f), ("thicket", -60, 700, .95f),
        ("tree", 150, 235, 1), ("tree", 545, 165, -.85f), ("tree", 1318, 250, .95f), ("tree", 20, 430, -1.02f),
        ("checkpoint", 395, 262, 1), ("gate", 1012, 140, 1), ("chest", 1225, 372, 1), ("barrel", 1062, 470, 1), ("barrel", 1112, 446, 1),
        ("rock", 235, 668, 1), ("lever", 898, 178, 1), ("bush", 262, 345, 1), ("bush", 331, 322, -.8f), ("bush", 715, 205, 1), ("bush", 785, 222, .8f),
        ("bush", 119, 640, 1.05f), ("bush", 800, 700, -.95f), ("bush", 735, 728, .85f), ("bush", 1350, 420, .9f),
        ("hero", 620, 490, 1), ("warrior", 838, 486, -1), ("slug", 425, 612, 1),
    ];

    private static readonly (string Sprite, float X, float Y, float Scale)[] sPlants =
    [
        ("fern", 655, 190, 1), ("fern", 1390, 330, 1), ("fern", 66, 540, 1.1f), ("fern", 500, 765, 1), ("flower", 590, 262, 1), ("flower", 345, 705, 1),
        ("daisy", 480, 690, 1), ("daisy", 1120, 290, 1), ("fallen-leaves", 330, 430, 1), ("fallen-leaves", 880, 585, .9f), ("mushrooms", 225, 262, 1),
        ("pebbles", 925, 640, 1), ("lily-pad", 1240, 705, 1.1f), ("lily-pad", 1345, 655, .9f), ("reeds", 1040, 705, 1), ("reeds", 1400, 570, 1),
        ("starfish", 975, 735, .9f), ("shell", 1130, 580, .8f), ("log", 590, 712, 1),
        ("tall-grass", 100, 300, 1), ("tall-grass", 185, 395, .8f), ("tall-grass", 300, 232, -.9f), ("tall-grass", 600, 330, .8f), ("tall-grass", 655, 318, -.9f),
        ("tall-grass", 860, 300, 1), ("tall-grass", 1085, 330, 1), ("tall-grass", 1290, 470, -1), ("tall-grass", 1240, 500, 1), ("tall-grass", 960, 560, .9f),
        ("tall-grass", 300, 610, 1), ("tall-grass", 170, 720, -1), ("tall-grass", 400, 740, .9f), ("tall-grass", 650, 770, 1), ("tall-grass", 905, 700, 1),
    ];

    public Camera Camera { get; } = NewCamera(world);

    private static Camera NewCamera(World world)
    {
        var o = world.NewObject("camera");
        o.Position = new(0, 1000, -1000);
        return o.Add<Camera>(c => (c.Pitch, c.HalfHeight, c.Clears) = (45, HEIGHT / 2, true));
    }

    public void Build()
    {
        LayGround();
        foreach (var (name, x, y, scale) in sFigures) Put(name, Ground(x, y), scale);
        foreach (var (name, x, y, scale) in sPlants)
        {
            var plant = world.NewObject(name);
            plant.Position = Ground(x, y);
            plant.LocalScale = new(scale, MathF.Abs(scale) * TO_GROUND, 1);
            plant.Add<SpriteRenderer>(s => s.Sprite = world.Content.Sprite("decals/" + name));
        }
    }

    public SceneObject Put(string name, Vector3 place, float scale = 1)
    {
        var figure = new SceneObject(name) { LocalPosition = place, LocalScale = new(scale, MathF.Abs(scale), 1) };
        FigureTree.Build(figure, world.Content.FindFigure(name) ?? throw new ArgumentException($"there is no figure {name}"));
        world.Insert(figure);
        return figure;
    }

    /// <summary>From a point of the picture, counted from its upper left corner.</summary>
    public static Vector3 Ground(float x, float y) => new(x - WIDTH / 2, 0, (HEIGHT / 2 - y) * TO_GROUND);

    private void LayGround()
    {
        var map = world.NewObject("ground");
        map.Position = new(-COLUMNS / 2 * TileMap.TILE, 0, -ROWS / 2 * TileMap.TILE);
        var cells = new byte[COLUMNS * ROWS];
        for (int i = 0; i < cells.Length; i++)
        {
            var middle = map.Position + new Vector3(i % COLUMNS + .5f, 0, i / COLUMNS + .5f) * TileMap.TILE;
            cells[i] = GroundAt(middle.X + WIDTH / 2, HEIGHT / 2 - middle.Z / TO_GROUND);
        }
        map.Add<TileMap>(m => (m.BottomOrder, m.SortingOrder) = (-2000, -2000)).Configure(COLUMNS, ROWS, sGrounds, cells);
    }

    private static byte GroundAt(float x, float y)
    {
        float angle = MathF.Atan2(y - 880, x - 1440);
        float lake = new Vector2((x - 1440) / 470, (y - 880) / 330).Length() + .05f * MathF.Sin(angle * 9) + .03f * MathF.Sin(angle * 17 + 1);
        if (lake < 1) return 0;
        if (lake < 1.22f) return 1;
        if (FromPath(new(x, y)) < 80 + 14 * MathF.Sin(x / 70)) return 2;
        return MathF.Sin((x + y) / 130 + 1) + MathF.Sin((x - 1.6f * y) / 170) > .95f || y < 130 || x + .5f * y < 210 ? (byte)4 : (byte)3;
    }

    private static float FromPath(Vector2 place)
    {
        Vector2 stretch = new(1, TO_GROUND);
        float nearest = float.MaxValue;
        for (int i = 1; i < sPath.Length; i++)
        {
            Vector2 from = sPath[i - 1] * stretch, way = sPath[i] * stretch - from, to = place * stretch - from;
            float share = Math.Clamp(Vector2.Dot(to, way) / way.LengthSquared(), 0, 1);
            nearest = Math.Min(nearest, Vector2.Distance(to, way * share));
        }
        return nearest;
    }
}
