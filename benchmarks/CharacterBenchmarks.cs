namespace Corvane.Benchmarks;

/// <summary>Those who live, with all that belongs to them: states, feet, bodies, clips.</summary>
public static class CharacterBenchmarks
{
    private const int WARM_UP = 300, FRAMES = 1000;

    [Measures("crowd")]
    public static void Crowd(Report report)
    {
        using var world = GameHost.Begin(scene: "gallery crowd");
        for (int i = 0; i < WARM_UP; i++) world.Step(1 / 60f);
        report.Say("60 characters strolling in one room: a whole frame, undrawn", 2, Report.Median(FRAMES, () => world.Step(1 / 60f)), "ms");
        report.Say("allocated in each frame", 0, Report.Bytes(FRAMES, () => world.Step(1 / 60f)), "bytes");
    }
}
