namespace Corvane.Benchmarks;

public static class PhysicsBenchmarks
{
    [Measures("physics: fixed steps of a crowded level")]
    public static void FixedStep(Report report)
    {
        using var level = new CrowdedLevel();
        for (int i = 0; i < 2000; i++) level.Step();
        var times = Report.Times(5000, level.Step);
        report.Say("fixed step, 60 characters, 150 attacks, 2,000 solids, 24 casts", 0.5, Report.Part(0.5, times), "ms");
        report.Say("  the slowest of a hundred", 1, Report.Part(0.99, times), "ms");
        report.Say("  allocated", 0, Report.Bytes(1000, level.Step), "B");
    }

    [Measures("navigation: obstacles in a full level")]
    public static void Obstacles(Report report)
    {
        using var level = new CrowdedLevel();
        var gate = level.World.NewObject("gate");
        gate.Position = new(CrowdedLevel.ROOM_WIDTH, 0, CrowdedLevel.ROOM_DEPTH / 2);
        var obstacle = gate.Add<NavObstacle>(o => o.Size = new(80, 120, 320));
        void Switch()
        {
            obstacle.Enabled = !obstacle.Enabled;
            level.World.Navigation.Status(new(1000, 0, 800), new(3000, 0, 800));
        }
        report.Say("obstacle switched and in force, 16,000 x 8,000 units", 10, Report.Median(200, Switch), "ms");
        report.Say("  allocated", 0, Report.Bytes(100, Switch), "B");
    }

    [Measures("navigation: ways through a full level")]
    public static void Ways(Report report)
    {
        using var level = new CrowdedLevel();
        var random = new Random(5);
        var corners = new List<Vector3>();
        Vector3 Somewhere() => new(random.Next(60, 15_940), 0, random.Next(60, 7_940));
        void FindNear()
        {
            var from = Somewhere();
            var way = new Vector3(random.Next(-800, 800), 0, random.Next(-800, 800));
            level.World.Navigation.Find(from, Vector3.Clamp(from + way, new(60, 0, 60), new(15_940, 0, 7_940)), corners);
        }

        var times = Report.Times(5000, FindNear);
        report.Say("way of up to 1,100 units", 0.1, Report.Part(0.5, times), "ms");
        report.Say("  the slowest of a hundred", 2, Report.Part(0.99, times), "ms");
        random = new(5);                                 // the same places again: a nook is explored once
        report.Say("  allocated", 0, Report.Bytes(1000, FindNear), "B");
        times = Report.Times(1000, () => level.World.Navigation.Find(Somewhere(), Somewhere(), corners));
        report.Say("way across the level", 5, Report.Part(0.5, times), "ms");
        report.Say("  the slowest of a hundred", 16, Report.Part(0.99, times), "ms");
    }
}
