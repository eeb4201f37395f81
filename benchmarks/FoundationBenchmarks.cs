using vorel.Utils;

namespace Corvane.Benchmarks;

/// <summary>What the whole game leans on: scheduled actions and pools.</summary>
public static class FoundationBenchmarks
{
    private const int ACTIONS = 1000, FRAMES = 2000, POPS = 10_000;
    private const float MICROSECONDS = 1000;                       // in a millisecond

    [Measures("1,000 scheduled actions")]
    public static void Scheduling(Report report)
    {
        using var world = new World();
        GameTimeScheduler.Create();
        int calls = 0;
        void Act() => calls++;
        for (int i = 0; i < ACTIONS; i++) GameTimeScheduler.Schedule(GameTimeScheduler.ScheduleType.Normal, Act, i % 60 / 60f);
        report.Say("scheduler: 1,000 actions, each due every second or sooner", 0.05, Report.Median(FRAMES, () => world.Step(1 / 60f)), "ms");
        report.Say("allocated in each frame", 0, Report.Bytes(FRAMES, () => world.Step(1 / 60f)), "bytes");
    }

    [Measures("thrown things")]
    public static void Throwing(Report report)
    {
        using var world = new World();
        for (int i = 0; i < 100; i++)
        {
            var thrown = world.NewObject("thrown");
            GeneralSimulator.Instance.StartSimulation(new SimulatedMovement_MUinXZ(thrown, new(1e6f, 0, 0), 100));
            GeneralSimulator.Instance.StartSimulation(new SimulatedMovement_MUVinY(thrown, 0, -2000, 1e4f));
        }
        report.Say("simulator: 100 things in the air", 0.05, Report.Median(FRAMES, () => world.Step(1 / 60f)), "ms");
        report.Say("allocated in each frame", 0, Report.Bytes(FRAMES, () => world.Step(1 / 60f)), "bytes");
    }

    [Measures("pools")]
    public static void Pools(Report report)
    {
        using var world = new World(CrowdedPools());
        var pools = PoolManager.Instance;
        double filling = Report.Median(10, () =>
        {
            foreach (string name in sNames) pools.CreatePool(name, COPIES, false);           // the ones before go
            world.Step(1 / 60f);
        });
        report.Say("pools: 1,000 copies made ahead, the old ones thrown away", 150, filling, "ms");
        void PopAndReturn()
        {
            for (int i = 0; i < POPS; i++) pools.Pop(sNames[i % KINDS])!.OnPoolElementActionFinished();
        }
        report.Say("a pop and its return", 2, Report.Median(20, PopAndReturn) / POPS * MICROSECONDS, "µs");
        report.Say("allocated by them", 0, Report.Bytes(20, PopAndReturn) / POPS, "bytes");
    }

    private const int KINDS = 100, COPIES = 10;
    private static readonly string[] sNames = NamesOfKinds();

    private static string[] NamesOfKinds()
    {
        var names = new string[KINDS];
        for (int i = 0; i < KINDS; i++) names[i] = $"Prefabs/Attacks/Attack_{i}";
        return names;
    }

    /// <summary>Each kind has a picture, a collider and a body, and something below it: what an attack or an item is made of.</summary>
    private static ContentLibrary CrowdedPools()
    {
        var content = new ContentLibrary();
        foreach (string name in sNames)
        {
            var root = new SceneObject(name);
            root.Add<PoolElement>();
            root.Add<Body>();
            root.Add<SphereCollider>(c => (c.Radius, c.IsTrigger) = (30, true));
            root.Add<SpriteRenderer>(r => r.Sprite = Sprite.White);
            var shadow = new SceneObject("shadow");
            shadow.Add<SpriteRenderer>(r => r.Sprite = Sprite.White);
            shadow.SetParent(root);
            content.Add(new Template(name, root));
        }
        return content;
    }
}
