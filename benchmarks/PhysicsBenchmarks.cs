namespace Corvane.Benchmarks;

public static class PhysicsBenchmarks
{
    [Measures("physics: fixed steps of a crowded level")]
    public static void FixedStep(Report report)
    {
        const int STEPS = 5000;
        using var level = new CrowdedLevel();
        for (int i = 0; i < 2000; i++) level.Step();
        var times = Report.Times(STEPS, level.Step);
        report.Say("fixed step, 60 characters, 150 attacks, 2,000 solids, 24 casts", 0.5, times[STEPS / 2], "ms");
        report.Say("  the slowest of a hundred", 1, times[STEPS * 99 / 100], "ms");
        report.Say("  allocated", 0, Report.Bytes(1000, level.Step), "B");
    }

    [Measures("navigation: switched obstacles and ways through a full level")]
    public static void Ways(Report report)
    {
        using var level = new CrowdedLevel();
        var ways = level.World.Navigation;
        var gate = level.World.NewObject("gate");
        gate.Position = new(CrowdedLevel.ROOM_WIDTH, 0, CrowdedLevel.ROOM_DEPTH / 2);
        var obstacle = gate.Add<NavObstacle>(o => o.Size = new(80, 120, 320));
        void Switch()
        {
            obstacle.Enabled = !obstacle.Enabled;
            ways.Status(new(1000, 0, 800), new(3000, 0, 800));
        }
        report.Say("obstacle switched and in force, 16,000 x 8,000 units", 10, Report.Median(200, Switch), "ms");
        report.Say("  allocated", 0, Report.Bytes(100, Switch), "B");

        var random = new Random(5);
        Vector3 Somewhere() => new(random.Next(60, 15_940), 0, random.Next(60, 7_940));
        var near = new (Vector3 From, Vector3 To)[1000];
        var far = new (Vector3 From, Vector3 To)[200];
        for (int i = 0; i < near.Length; i++)
        {
            var from = Somewhere();
            float heading = random.Next(628) / 100f;
            var to = from + new Vector3(MathF.Cos(heading), 0, MathF.Sin(heading)) * random.Next(200, 1200);
            near[i] = (from, Vector3.Clamp(to, new(60, 0, 60), new(15_940, 0, 7_940)));
        }
        for (int i = 0; i < far.Length; i++) far[i] = (Somewhere(), Somewhere());

        var corners = new List<Vector3>();
        int next = 0;
        var times = Report.Times(5000, () => ways.Find(near[next % near.Length].From, near[next++ % near.Length].To, corners));
        report.Say("way of up to 1,200 units", 0.1, times[2500], "ms");
        report.Say("  the slowest of a hundred", 2, times[4950], "ms");
        report.Say("  allocated", 0, Report.Bytes(1000, () => ways.Find(near[next % near.Length].From, near[next++ % near.Length].To, corners)), "B");
        times = Report.Times(1000, () => ways.Find(far[next % far.Length].From, far[next++ % far.Length].To, corners));
        report.Say("way across the level", 5, times[500], "ms");
        report.Say("  the slowest of a hundred", 16, times[990], "ms");
    }
}
