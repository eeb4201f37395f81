using System.Diagnostics;
using vorel.Corvane.Characters;

namespace Corvane.Benchmarks;

/// <summary>Each boss in its arena on Hard, through all its attacks, against a hero who stands there and can't be hurt.</summary>
public static class BossBenchmarks
{
    private const int FRAMES = 180 * Clock.FRAMES_PER_SECOND, ROUNDS = 3;

    /// <param name="Entrance">"ROOM/ARENA EAST NORTH": where the hero sets it off.</param>
    /// <param name="LivesTaken">So many killing hits lead to the phase that is measured.</param>
    private sealed record Fight(string Name, string Scene, string Entrance, int LivesTaken = 0);

    private static readonly Fight[] sFights =
    [
        new("Shaman", "1_5_1", "the thunder patch/storm 0 0"),
        new("King Crab", "2_3_1", "the flattest kingdom/audience -400 0"),
        new("all three Dark Hooks", "3_5_1", "three fishers/three fishers 0 -100", LivesTaken: 2),
        new("Diver's first life", "4_4_1", "the lowest hall/the first dive 0 -300"),
        new("Diver's second life", "4_4_1", "the lowest hall/the first dive 0 -300", LivesTaken: 1),
    ];

    [Measures("bosses")]
    public static void Fights(Report report)
    {
        foreach (var fight in sFights)
        {
            // The same seed plays the same frames, so the shortest time of each leaves out what else the machine does.
            var rounds = Enumerable.Range(0, Report.IsQuick ? 1 : ROUNDS).Select(_ => TimeFrames(fight)).ToArray();
            double[] times = [.. rounds[0].Times.Select((_, frame) => rounds.Min(round => round.Times[frame]))];
            long bytes = rounds[^1].Bytes;
            report.Say($"{fight.Name}: a frame of the densest second, undrawn", 2, times.Chunk(Clock.FRAMES_PER_SECOND).Max(second => second.Average()), "ms");
            report.Say("the slowest frame of three minutes", 6, times.Max(), "ms");
            report.Say("allocated in a second", 50, bytes / 1024.0 / times.Length * Clock.FRAMES_PER_SECOND, "KB");
        }
    }

    private static void Begin(HeadlessGame game, Fight fight)
    {
        game.Run(0.1f);
        ReadUntil(game, () => OnScreenController.IsShowing);
        DifficultyManager.INSTANCE.SetDifficulty(typeof(Difficulty_Hard));
        MainCharacter.Instance!.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Buff, true);
        game.World.State.Do($"place {fight.Entrance}");
        ReadUntil(game, () => BigLifeBar.Instance.IsShown && OnScreenController.IsShowing);
        for (int i = 0; i < fight.LivesTaken; i++)
        {
            if (game.World.Find<Boss_Diver>() is { } diver) diver.ReceiveHandDamage(new AttackInfo_Enemy(default) { BaseDamage = diver.CurrentLife });
            else game.World.State.Do("win");
            game.Run(1);
            ReadUntil(game, () => game.World.State.Find("control")?.ToString() == "player");
        }
    }

    /// <summary>A drain lasts until the hand is hit, and no wall comes while a single crystal lives.</summary>
    private static void KeepDiverGoing()
    {
        foreach (var minion in SpawnerManager.SpawnedEnemies.ToArray())
        {
            if (minion is Boss_BronnsHand) minion.OnHitTook(default, new AttackInfo_Enemy(default) { BaseDamage = 100 });
            else if (minion is Boss_BronnsThornedCrystal { MyWall: null }) SpawnerManager.RemoveEnemy(minion);
        }
    }

    private static void ReadUntil(HeadlessGame game, Func<bool> isSo) => game.RunUntil(() =>
    {
        if (DialogManager.IsDialogHappening && Clock.Frame % 10 == 0) game.Press("TALK");
        return isSo();
    }, 60);

    /// <summary>Milliseconds, in the order of the frames.</summary>
    private static (double[] Times, long Bytes) TimeFrames(Fight fight)
    {
        using var game = GameHost.InScene(fight.Scene);
        Begin(game, fight);
        var times = new double[Report.IsQuick ? Clock.FRAMES_PER_SECOND : FRAMES];
        int life = MainCharacter.Instance!.CurrentLife;
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < times.Length; i++)
        {
            if (MainCharacter.Instance!.CurrentLife < life) MainCharacter.Instance.LifeHeartController.RefillLife();         // a bubble hurts all the same
            if (i % (10 * Clock.FRAMES_PER_SECOND) == 0) KeepDiverGoing();
            long start = Stopwatch.GetTimestamp();
            game.Step();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        long bytes = GC.GetAllocatedBytesForCurrentThread() - before;
        if (!Report.IsQuick) game.RunUntil(() => game.FindAll<AbstractAttack>().Count > 0, 30);      // a fight that stands still would be fast
        return (times, bytes);
    }
}
