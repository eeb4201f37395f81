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
        double before = Report.Median(FRAMES, step);
        for (int i = 0; i < PROPS; i++) AddProp(world, sKinds[i % sKinds.Length], new(200 + i % 20 * 75, 0, 900 + i / 20 * 60));
        Run(step, FRAMES);
        report.Say($"{PROPS} props to which nothing happens, a frame", 0.2, Report.Median(FRAMES, step) - before, "ms");
    }

    [Measures("drops")]
    public static void Coins(Report report)
    {
        using var world = Begin(out var step);
        var coin = world.Content.Asset<AbstractItem>("Item_Coin_1");
        var hero = MainCharacter.Instance!;
        double before = Mean(step, FRAMES), garbage = Report.Bytes(FRAMES, step);

        // The first round makes the pool large enough; all are thrown where they can land, and then chase a hero whom they don't reach.
        double thrown = 0;
        for (int round = 0; round < 20; round++)
        {
            PoolManager.Instance.PushAllElements();
            DropItemManager.DropSingleItem(new(coin, COINS), hero.Position + new Vector3(500, 0, 0), callDropItemEvent: false);
            thrown = Mean(step, 30);
        }
        report.Say($"{COINS} coins that are thrown, a frame", 0.2, thrown - before, "ms");

        var coins = new List<ItemBehaviour_Base>();
        world.FindAll(coins);
        foreach (var one in coins) one.Object.Position += new Vector3(100_000, 0, 0);
        Run(step, 60);
        report.Say($"{COINS} coins that fly to the hero, a frame", 0.2, Mean(step, FRAMES) - before, "ms");
        report.Say("their garbage", 0, Report.Bytes(FRAMES, step) - garbage, "B");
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

    /// <summary>Not the median: the magnet works only in every sixth frame.</summary>
    private static double Mean(Action step, int frames)
    {
        var watch = System.Diagnostics.Stopwatch.StartNew();
        Run(step, frames);
        return watch.Elapsed.TotalMilliseconds / frames;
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
