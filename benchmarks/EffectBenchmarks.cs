/*
 * Measures the particle effects of combat: filling their pools in a fresh process, then frames of
 * a fight that strikes the same spot over and over. Both use the shared sContent, which is loaded
 * before any timing starts.
 */
using vorel.Corvane.Particles;

namespace Corvane.Benchmarks;

public static class EffectBenchmarks
{
    private const int FRAMES = 600, BLOW_EVERY = 5;                  // frames
    private const double MICROSECONDS = 1000;

    private static readonly ContentLibrary sContent = ContentLibrary.Load(ContentLibrary.FindFolder(), typeof(ParticleRetriever).Assembly);

    [Measures("effects")]
    public static void Effects(Report report)
    {
        report.Say("effects: the copies that every region needs, at the start", 150, Report.Cold(nameof(FillPools), ""), "ms");
        using var world = new World(sContent);
        // The pools are filled before Fight is measured, so its frames don't pay for that.
        ParticleRetriever.CreatePools(null);
        var foe = world.NewObject("foe");
        void Fight()
        {
            for (int frame = 0; frame < FRAMES; frame++)
            {
                if (frame % BLOW_EVERY == 0) Strike(foe);
                world.Step(1 / 60f);
            }
        }
        // Fight takes milliseconds for 600 frames: 30 ms would be 0.05 ms a frame, or 50 µs.
        report.Say("a frame in which a dozen blows are still to be seen", 100, Report.Median(5, Fight) / FRAMES * MICROSECONDS, "µs");
        report.Say("allocated by it", 0, Report.Bytes(5, Fight) / FRAMES, "bytes");
    }

    private static void Strike(SceneObject foe)
    {
        CombatHitMaker.Create(foe.Position);
        PropParticleEffectMaker.Emit(PropEffectType.Stone, foe.Position, Vector3.UnitX, false);
        ParticleRetriever.Emit(ParticleAlias.BushHit, foe.Position);
    }

    /// <summary>
    /// Only the returned action is timed, not the World made before it. RunCold needs a method that
    /// takes a text, hence the parameter.
    /// </summary>
    [MeasuresCold]
    public static Action FillPools(string unused)
    {
        _ = new World(sContent);
        return () => ParticleRetriever.CreatePools(null);
    }
}
