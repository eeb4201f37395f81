/*
 * Times how long the largest game state takes to become a document, to become its cloud copy and
 * to be read from the disk. EverythingDone fills that state from the game's configurations, and
 * Save puts it beside a configuration and a time state. FinishWriting stands between SaveAllLocal
 * and Load, so that the timed reads come after the writing.
 */
using static GameStateManager;

namespace Corvane.Benchmarks;

public static class SavingBenchmarks
{
    [Measures("saving: the largest state as a document, a slot from the disk")]
    public static void Save(Report report)
    {
        using var world = GameHost.Begin(scene: "Tutorial");
        var states = new Dictionary<SaveNames, AbstractGameState>
        {
            [SaveNames.SAVE_GAMEPLAY] = EverythingDone(), [SaveNames.SAVE_CONFIGURATION] = new GameState_Config(1, 1), [SaveNames.SAVE_TIME] = new GameState_Time(1),
        };
        report.Say("everything done: as a document, on the main thread", 3, Report.Median(50, () => Serialize(states[SaveNames.SAVE_GAMEPLAY])), "ms");
        // Building the text and encoding it both count here, and all three states go in, not the
        // game's alone as above.
        report.Say("everything done: its cloud copy, on the main thread", 4, Report.Median(50, () => System.Text.Encoding.UTF8.GetBytes(GetCloudSingleJson(states))), "ms");
        SaveAllLocal(states);
        FinishWriting();
        report.Say("everything done: read from the disk", 50, Report.Median(20, () => Load(1)), "ms");
    }

    /// <summary>A game in which nothing is left to do, with every map uncovered in a ragged way.</summary>
    private static GameState EverythingDone()
    {
        var state = new GameState(1);
        var all = GameConfigurations.Instance;
        state.PlayerInventory = [.. all.AllItems.Select(item => new ItemAmount(item, 1))];
        state.LootedItems = [.. all.AllItems];
        state.CompletedQuests = [.. all.AllQuests];
        state.VisitedAreas = [.. all.MapAreas];
        // Pairs follow each other without a separator: "1a2b3a" up to "90b", then "1a" again. 90
        // is even, so a number keeps its letter in every round. The 1500 pairs make 4347
        // characters, and each area gets the same string.
        string mask = string.Concat(Enumerable.Range(0, 1500).Select(i => $"{i % 90 + 1}{(i % 2 == 0 ? 'a' : 'b')}"));
        foreach (var area in all.MapAreas)
        {
            state.MiniMapsInfo.Add(new(area, mask));
            foreach (char letter in "ABCDEF") state.Checkpoints.Add(new() { AreaData = area, Id = $"{area.SceneName}>{letter}", PointLetter = letter });
            for (int i = 0; i < 20; i++) state.ObjectsProgression.Add(new($"{area.SceneName}/room/object {i}", true));
        }
        return state;
    }
}
