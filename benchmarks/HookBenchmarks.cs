using vorel.Corvane;
using vorel.Corvane.Characters;

namespace Corvane.Benchmarks;

public static class HookBenchmarks
{
    private const int FRAMES = 3000, TARGETS = 30;

    [Measures("the hero aims among many targets")]
    public static void Run(Report report)
    {
        using var game = GameHost.InScene("gallery arsenal");
        game.Run(3);
        game.World.State.Do("equip Hook");
        game.World.State.Do("place the pond/bank 0 0");
        var rod = MainCharacter.Instance!.FishingRod;
        // In six bunches, so that most angles pass between them and need the auto-aim.
        for (int i = 0; i < TARGETS; i++)
            game.World.Content.Template("hook-box").Copy(rod.Owner.Position + (i % 6 * MathF.Tau / 6).Create3DAngularPosition() * (250 + i / 6 * 70), null);
        rod.StartAiming();
        game.Step();
        float angle = 0;
        void Aim() => rod.HookAimRenderer.UpdateTrajectory(rod, angle += 0.02f, InventoryManager.SelectedLure!);
        report.Say($"aim and auto-aim among {TARGETS} targets: a frame", 0.05, Report.Median(FRAMES, Aim), "ms");
        report.Say("aim and auto-aim: allocated in each frame", 0, Report.Bytes(FRAMES, Aim), "bytes");
    }
}
