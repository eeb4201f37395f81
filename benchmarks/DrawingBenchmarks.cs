namespace Corvane.Benchmarks;

public static class DrawingBenchmarks
{
    private const int SPRITES = 2000, UNSEEN = 3000;

    [Measures("drawing")]
    public static void Pictures(Report report)
    {
        using var world = new World();
        var camera = world.NewObject("camera").Add<Camera>(c => (c.HalfHeight, c.Pitch) = (400, 45));
        var random = new Random(3);
        Material[] materials = [Material.Plain, new("flash", MaterialKind.FlatTint), new("poison", MaterialKind.ChannelTint), new("lit") { Brightness = 0.3f }];
        var moving = new List<SceneObject>();
        for (int i = 0; i < SPRITES + UNSEEN; i++)
        {
            var o = world.NewObject("sprite");
            o.Position = new(random.Next(-700, 700) + (i < SPRITES ? 0 : 5000), 0, random.Next(-500, 500));
            o.Add<SpriteRenderer>(s => (s.Sprite, s.Material) = (Sprite.White, materials[i % 7 < 3 ? i % 7 + 1 : 0]));
            if (i < SPRITES && i % 2 == 0) moving.Add(o);
        }
        var list = new DrawList();
        var writer = new VertexWriter();
        var vertices = new Vertex[SPRITES * 4];

        void Picture()
        {
            foreach (var o in moving) o.LocalPosition += new Vector3(0, 0, 0.01f);
            world.Cameras.Update();
            world.Cameras.Draw(camera, list);
            writer.Write(list.Quads, list.Sort(), vertices, false);
        }
        report.Say("2000 sprites, half of them moving, four materials; 3000 unseen", 0.3, Report.Median(500, Picture), "ms");
        report.Say("  memory for each picture", 0, Report.Bytes(500, Picture), "B");
    }
}
