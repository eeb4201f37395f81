namespace Corvane.Benchmarks;

public static class RoomBenchmarks
{
    private const string LEVEL = "1_1";
    private const int ROOMS = 40, THINGS = 30;           // more than any level has

    private static readonly string[] sKinds = ["warrior", "slug", "barrel", "chest", "lever", "campfire"];

    [Measures("rooms")]
    public static void Sleep(Report report)
    {
        using var world = GameHost.Begin(scene: LEVEL);
        void Step() => world.Step(1f / Clock.FRAMES_PER_SECOND);
        var hands = new Hands(world.Input);
        world.Input.Source = hands;
        hands.Hold("LEFT");                              // against a hedge
        for (int i = 0; i < 60; i++) Step();
        report.Say($"a frame in {LEVEL}, where one room of nine is awake", 1, Report.Median(600, Step), "ms");
        report.Say("its garbage", 0, Report.Bytes(600, Step), "B");

        double before = Report.Median(600, Step);
        AddSleepers(world);
        Step();
        report.Say($"{ROOMS} sleeping rooms with {THINGS} things each, a frame", 0.01, Report.Median(600, Step) - before, "ms");
    }

    private static void AddSleepers(World world)
    {
        for (int i = 0; i < ROOMS * THINGS; i++)
        {
            var thing = Template.CopyTree(world.Content.Template(sKinds[i % sKinds.Length]).Root);
            var lifetime = thing.Add<AreaObjectLifetimeController>();
            world.Insert(thing);
            lifetime.InvokeOnSleep();
        }
    }
}
