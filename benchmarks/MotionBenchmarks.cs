namespace Corvane.Benchmarks;

/// <summary>What moves by itself in a crowded room: figures, particles, tweens. None of it may allocate in steady play.</summary>
public static class MotionBenchmarks
{
    private const int FRAMES = 600;

    [Measures("60 animated figures of 25 parts")]
    public static void Figures(Report report)
    {
        using var world = new World();
        var root = new SceneObject("somebody");
        FigureTree.Build(root, NewFigure(25));
        root.Add<Animator>();
        var template = new Template("somebody", root);
        for (int i = 0; i < 60; i++)
        {
            var animator = template.Copy(new(i * 40, 0, i)).Find<Animator>()!;
            animator.Play("Walk", i / 60f);
        }
        Measure(report, world, "a frame with 60 figures of 25 parts, all moving", 0.5);
    }

    [Measures("1,000 particles")]
    public static void Particles(Report report)
    {
        using var world = new World();
        var picture = new Sprite("dust", new Texture(4, 4), new(0, 0, 1, 1), new(20, 20), new(-10, -10));
        for (int i = 0; i < 20; i++)
        {
            world.NewObject("dust").Add<ParticleEmitter>(e =>
            {
                (e.Pictures, e.Count, e.PerSecond, e.Lifetime, e.Loops, e.Prewarms) = ([picture], new(1), 50, new(1), true, true);
                (e.Velocity, e.Gravity, e.Drag, e.Spin, e.AlphaOverLife) = (new(50, 100), 200, 1, new(-90, 90), Curve.Linear((0, 1), (1, 0)));
            });
        }
        Measure(report, world, "a frame with 1,000 particles in the air", 0.2);
        var camera = world.NewObject("camera").Add<Camera>();
        var list = new DrawList();
        world.Step(1 / 60f);
        report.Say("putting their picture together", 0.3, Report.Median(FRAMES, () => world.Cameras.Draw(camera, list)), "ms");
    }

    [Measures("200 tweens")]
    public static void Tweens(Report report)
    {
        using var world = new World();
        for (int i = 0; i < 200; i++)
            world.Tweens.Move(world.NewObject("box"), new Vector3(100, 0, 0), 0.5f).Eased((Ease)(i % 32)).BackAndForth();
        Measure(report, world, "a frame with 200 tweens on their way", 0.1);
    }

    private static void Measure(Report report, World world, string what, double goal)
    {
        for (int i = 0; i < FRAMES; i++) world.Step(1 / 60f);             // until the compiler has done its best
        report.Say(what, goal, Report.Median(FRAMES, () => world.Step(1 / 60f)), "ms");
        report.Say("allocated in each", 0, Report.Bytes(FRAMES, () => world.Step(1 / 60f)), "bytes");
    }

    /// <summary>A chain of limbs, each with a turn, a picture and an opacity of its own.</summary>
    private static Figure NewFigure(int count)
    {
        var texture = new Texture(4, 4);
        Sprite Picture(string name) => new(name, texture, new(0, 0, 1, 1), new(20, 20), new(-10, -10));
        var parts = new FigurePart[count];
        var tracks = new ClipTrack[count];
        for (int i = 0; i < count; i++)
        {
            string name = "part " + i;
            parts[i] = new(name, i % 5 - 1 < 0 ? -1 : i - 1, new(5, 10), Picture(name), new Dictionary<string, Sprite> { ["a"] = Picture("a"), ["b"] = Picture("b") });
            PoseKey[] poses = [.. Enumerable.Range(0, 6).Select(k => new PoseKey(k * 4, PartPose.Rest with { Turn = k * 7 % 20, Y = k % 3 }, ClipEase.Soft))];
            tracks[i] = new(name, poses, [new(0, "a"), new(12, "b")], [], []);
        }
        return new("chain", parts, new() { ["Walk"] = new("Walk", 24, true, tracks, []) });
    }
}
