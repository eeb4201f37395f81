using System.Diagnostics;
using vorel.Corvane.Characters;

namespace Corvane.Benchmarks;

public static class EnemyBenchmarks
{
    private const int FOES = 20, FRAMES = 3600, FRAMES_OF_A_SPECIES = 900, ROUNDS = 3, SEARCHES = 200;

    private static readonly string[] sSpecies = ["warrior", "warrior", "warrior-big", "slug"];

    [Measures("foes")]
    public static void Fight(Report report)
    {
        using var game = GameHost.InScene("gallery foes");
        var last = Surround(game, FOES, sSpecies);
        var hero = MainCharacter.Instance!;

        // In play, the runtime compiles between the frames. Here a minute passes in a second, and its work would be the slowest frame.
        Report.Times(FRAMES, game.Step);
        var times = Report.Times(FRAMES, game.Step);
        report.Say($"{FOES} foes around the hero: a whole frame, undrawn", 1, times.Average(), "ms");
        report.Say("the slowest frame in a thousand", 4, Report.Part(0.999, times), "ms");
        report.Say("the slowest frame of a minute", 4, times[^1], "ms");
        report.Say("allocated in a second", 50, Report.Bytes(FRAMES, game.Step) * 60 / 1024, "KB");
        report.Say("a stand-point search that tries all 225 places", 1, Report.Median(SEARCHES, () =>
            GenericEnemyState_Aggressive.TryFindValidPositionAroundPlayerToRangeAttack(last, hero, 300, 700, 180, out _, _ => false)), "ms");
    }

    /// <summary>Each kind by itself; a mini-boss or the rival comes alone.</summary>
    [Measures("species")]
    public static void EachSpecies(Report report)
    {
        var kinds = ListSpecies();
        foreach (var (name, count) in Report.IsQuick ? kinds[..1] : kinds)
        {
            var (times, bytes) = TimeFight(name, count);
            report.Say($"{count} x {name}: a frame", 1, times.Average(), "ms");
            report.Say("    the slowest frame", 4, times.Max(), "ms");
            report.Say("    allocated in a second", 50, bytes * 60 / 1024, "KB");
        }
    }

    /// <summary>The same fight several times over: the best time of each frame is that without what else the machine did.</summary>
    private static (double[] Times, double BytesPerFrame) TimeFight(string species, int count)
    {
        var best = new double[Report.IsQuick ? 1 : FRAMES_OF_A_SPECIES];
        Array.Fill(best, double.MaxValue);
        double bytes = 0;
        for (int round = 0; round < ROUNDS; round++)
        {
            using var game = GameHost.InScene("gallery foes");
            Surround(game, count, [species]);
            for (int frame = 0; frame < best.Length; frame++)
            {
                long start = Stopwatch.GetTimestamp();
                game.Step();
                best[frame] = Math.Min(best[frame], Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            }
            if (round == 0) bytes = Report.Bytes(FRAMES_OF_A_SPECIES, game.Step);
        }
        return (best, bytes);
    }

    private static List<(string Name, int Count)> ListSpecies()
    {
        using var game = GameHost.InScene("gallery foes");
        return
        [
            .. from template in game.World.Content.TemplatesWith<AbstractEnemy>()
               let enemy = template.Root.Find<AbstractEnemy>()!
               where enemy is not (AbstractBoss or Enemy_Lobster_Spellcaster_Copy) && !enemy.GetType().Name.StartsWith("Boss")      // others lead them
               select (template.Name, enemy is ISpecialEnemy or AbstractEnemy_Daved ? 1 : FOES),
        ];
    }

    /// <summary>Lets them fight an invulnerable hero for a while; returns the last one.</summary>
    private static AbstractEnemy Surround(HeadlessGame game, int count, string[] species)
    {
        game.Run(4);                                         // the name of the place comes and goes
        var hero = MainCharacter.Instance!;
        hero.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Teleporting, true);
        hero.Every(1, hero.LifeHeartController.RefillLife);  // a life steal hurts even so
        AbstractEnemy last = null!;
        for (int i = 0; i < count; i++)
            last = game.Find<FoeGallery>().Place(game.World.Content.Template(species[i % species.Length]), hero.Position + PositionCheck.Turned(Vector3.UnitX, 360f * i / count) * 300);
        game.Run(10);
        return last;
    }
}
