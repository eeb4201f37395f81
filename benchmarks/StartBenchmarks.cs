/*
 * Times the start up to the title and the change from the camp to a level, each cold. Start passes
 * the methods by name to Report.Cold. What such a method does before it returns its action is
 * preparation; the action holds the work itself.
 */
using vorel.Corvane;

namespace Corvane.Benchmarks;

public static class StartBenchmarks
{
    private const string LEVEL = "1_4_2";                // the one with the most on its map

    [Measures("start and changes of scene, without a window")]
    public static void Start(Report report)
    {
        report.Say("from nothing to the title, cold", 800, Report.Cold(nameof(TitleCold), "MainMenu"), "ms");
        report.Say($"from the camp to {LEVEL}, beside the forced delay, cold", 300, Report.Cold(nameof(ChangeCold), LEVEL), "ms");
    }

    [MeasuresCold]
    public static Action TitleCold(string scene) => () => Step(GameHost.Begin(scene: scene));

    [MeasuresCold]
    public static Action ChangeCold(string scene)
    {
        // The forced delay is stepped through here until a tenth of a second is left, so the
        // returned action holds little of it.
        var world = GameHost.Begin(scene: "Camp");
        LoadingManager.LoadAnotherScene(scene);
        while (Clock.Now < Constants.LOADING_FORCED_TIME - 0.1f) Step(world);
        return () =>
        {
            while (LoadingManager.IsBusy) Step(world);
        };
    }

    private static void Step(World world) => world.Step(1f / Clock.FRAMES_PER_SECOND);
}
