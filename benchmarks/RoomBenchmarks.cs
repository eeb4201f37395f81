/*
 * Measures what a frame costs and how much garbage it makes in a running level, then what sleeping
 * rooms add to that cost. Sleep starts a world, warms it up and takes its readings before
 * AddSleepers puts copied objects into the same world. That order matters, because the last
 * reading is a difference between medians from before and after the insertion.
 */
using vorel.Corvane.Characters;

namespace Corvane.Benchmarks;

public static class RoomBenchmarks
{
    private const string LEVEL = "1_1";
    private const int ROOMS = 40, THINGS = 30;           // more than any level has
    private const int FRAMES_TO_WARM_UP = 3600;          // until all of a frame is compiled at its best
    private const float APART = 400, FAR_NORTH = 20000;  // units

    private static readonly string[] sKinds = ["warrior", "slug", "barrel", "chest", "lever", "campfire"];

    [Measures("rooms")]
    public static void Sleep(Report report)
    {
        using var world = GameHost.Begin(scene: LEVEL);
        void Step() => world.Step(1f / Clock.FRAMES_PER_SECOND);
        var hands = new Hands(world.Input);
        world.Input.Source = hands;
        hands.Hold("LEFT");                              // against a hedge
        var hero = MainCharacter.Instance!;
        hero.Every(1, hero.LifeHeartController.RefillLife);      // a slug finds him there
        for (int i = 0; i < FRAMES_TO_WARM_UP; i++) Step();
        report.Say($"a frame in {LEVEL}, where one room of nine is awake", 1, Report.Median(600, Step), "ms");
        report.Say("    its garbage, in nine frames out of ten", 0, Report.Part(0.9, [.. Enumerable.Range(0, 600).Select(_ => Report.Bytes(1, Step)).Order()]), "B");
        // The factor 60 takes the reading as bytes per step and a second as 60 steps: 1024 bytes a
        // step come out as 60 KB.
        report.Say("    allocated in a second, while a slug strikes the hero", 50, Report.Bytes(600, Step) * 60 / 1024, "KB");

        double before = Report.Median(600, Step);
        AddSleepers(world);
        // The first frame after the insertion runs outside the median.
        Step();
        report.Say($"{ROOMS} sleeping rooms with {THINGS} things each, a frame", 0.01, Report.Median(600, Step) - before, "ms");
    }

    private static void AddSleepers(World world)
    {
        for (int i = 0; i < ROOMS * THINGS; i++)
        {
            var thing = Template.CopyTree(world.Content.Template(sKinds[i % sKinds.Length]).Root);
            var lifetime = thing.Add<AreaObjectLifetimeController>();
            // Integer division picks the room and the remainder the place in it: i = 65 gives room
            // 2 and thing 5, so x = 800 and z = 22000.
            thing.Position = new(i / THINGS * APART, 0, FAR_NORTH + i % THINGS * APART);
            world.Insert(thing);
            lifetime.InvokeOnSleep();
        }
    }
}
