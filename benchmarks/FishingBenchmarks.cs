namespace Corvane.Benchmarks;

public static class FishingBenchmarks
{
    private const string SPOT = "the lady with the jellyfish/first shoal";
    private const int WATCHED_FRAMES = 1200, REELED_FRAMES = 50;

    [Measures("a shoal, and the dial")]
    public static void Run(Report report)
    {
        using var game = GameHost.InScene("1_2");
        game.Run(6);
        foreach (string deed in (string[])["peace", "equip Hook", $"place {SPOT} -120 330"]) game.World.State.Do(deed);
        GameStateManager.ActiveGameState!.SetNeedToSeeFishTutorial(false);
        var shoal = new List<Puzzle_Shoal>(ShoalsController.Instance!.Shoals).Find(spot => spot.IsTutorialSpot)!;
        shoal.Configure(MapRegion.Tropical, new() { fishesAmount = 5 });
        report.Say("beside a shoal: a frame", 1, Report.Median(WATCHED_FRAMES, game.Step), "ms");

        game.RunUntil(() => !shoal.ActualFish, 8);
        game.RunUntil(() => shoal.ActualFish && shoal.ActualFish.IsAboveWater, 8);
        game.World.State.Do($"aim {SPOT}");
        game.Run(0.1f);
        game.Hold("AIM", 0.15f);
        game.RunUntil(() => game.World.State.Find("reel.turns")?.ToString() == "true", 6);
        game.Hands.Hold("ATTACK");
        report.Say("reeling: a frame", 1, Report.Median(REELED_FRAMES, game.Step), "ms");
        // The median: a sound that starts and an arc that is reached allocate once.
        var bytes = new double[REELED_FRAMES / 2];
        for (int i = 0; i < bytes.Length; i++) bytes[i] = Report.Bytes(1, game.Step);
        Array.Sort(bytes);
        report.Say("reeling: allocated in the median frame", 0, Report.Part(0.5, bytes), "bytes");
    }
}
