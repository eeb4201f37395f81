using System.Diagnostics;
using vorel.Corvane.Characters;
using vorel.Utils;

namespace Corvane.Benchmarks;

public static class PropBenchmarks
{
    private const int PROPS = 200, COINS = 50;
    private const int FRAMES = 600;

    private static readonly string[] sKinds = ["bush", "barrel", "crate", "vase", "grass-tall", "rock", "totem-1", "mushroom"];

    [Measures("props")]
    public static void Props(Report report)
    {
        using var world = Begin(out var step);
        for (int i = 0; i < PROPS; i++) AddProp(world, sKinds[i % sKinds.Length], new(200 + i % 20 * 75, 0, 900 + i / 20 * 60));
        Run(step, 10 * FRAMES);
        report.Say($"a whole frame with {PROPS} more props, to which nothing happens", 0.2, Frame(step, FRAMES), "ms");
    }

    [Measures("drops")]
    public static void Coins(Report report)
    {
        using var world = Begin(out var step);
        var coin = world.Content.Asset<AbstractItem>("Item_Coin_1");
        var hero = MainCharacter.Instance!;

        // The first rounds fill the pool and warm up the code.
        double thrown = 0;
        for (int round = 0; round < 60; round++)
        {
            PoolManager.Instance.PushAllElements();
            DropItemManager.DropSingleItem(new(coin, COINS), hero.Position + new Vector3(500, 0, 0), callDropItemEvent: false);
            thrown = Frame(step, 30);
        }

        // From so far away that they don't arrive.
        var coins = new List<ItemBehaviour_Base>();
        world.FindAll(coins);
        foreach (var one in coins) one.Object.Position += new Vector3(100_000, 0, 0);
        Run(step, FRAMES);
        double flying = Frame(step, FRAMES), garbage = Report.Bytes(FRAMES, step);

        PoolManager.Instance.PushAllElements();
        double without = Frame(step, FRAMES);
        report.Say($"{COINS} coins that are thrown, a frame", 0.2, thrown - without, "ms");
        report.Say($"{COINS} coins that fly to the hero, a frame", 0.2, flying - without, "ms");
        report.Say("their garbage", 0, garbage - Report.Bytes(FRAMES, step), "B");
    }

    private static World Begin(out Action step)
    {
        var world = GameHost.Begin(scene: "gallery things");
        step = () => world.Step(1f / Clock.FRAMES_PER_SECOND);
        Run(step, FRAMES);
        return world;
    }

    private static void Run(Action step, int frames)
    {
        for (int i = 0; i < frames; i++) step();
    }

    /// <summary>Six frames at a time: the magnet works only in every sixth, and physics in five of them.</summary>
    private static double Frame(Action step, int frames)
    {
        var times = new List<double>();
        for (int i = 0; i < frames; i += 6)
        {
            long start = Stopwatch.GetTimestamp();
            Run(step, 6);
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds / 6);
        }
        times.Sort();
        return times[times.Count / 2];
    }

    private static void AddProp(World world, string template, Vector3 place)
    {
        var prop = Template.CopyTree(world.Content.Template(template).Root);
        prop.LocalPosition = place;
        if (!prop.Find<Collider>()) prop.Add<BoxCollider>(feet => feet.Size = new(50, 200, 44));
        world.Insert(prop);
        prop.Find<BaseObjectLifetimeController>()!.InvokeOnActivate();
    }
}
