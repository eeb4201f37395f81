using vorel.Corvane.Characters;

namespace Corvane.Benchmarks;

public static class EnemyBenchmarks
{
    private const int FOES = 20, FRAMES = 3600, SEARCHES = 200;

    private static readonly string[] sSpecies = ["warrior", "warrior", "warrior-big", "slug"];

    [Measures("foes")]
    public static void Fight(Report report)
    {
        using var game = GameHost.InScene("gallery foes");
        game.Run(4);                                         // the name of the place comes and goes
        var hero = MainCharacter.Instance!;
        hero.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Teleporting, true);
        AbstractEnemy last = null!;
        for (int i = 0; i < FOES; i++)
            last = game.Find<FoeGallery>().Place(game.World.Content.Template(sSpecies[i % sSpecies.Length]), hero.Position + PositionCheck.Turned(Vector3.UnitX, 360f * i / FOES) * 300);
        game.Run(10);

        var times = Report.Times(FRAMES, game.Step);
        report.Say($"{FOES} foes around the hero: a whole frame, undrawn", 1, times.Average(), "ms");
        report.Say("the slowest frame in a thousand", 4, Report.Part(0.999, times), "ms");
        report.Say("the slowest frame of a minute", 4, times[^1], "ms");
        report.Say("allocated in a second", 50, Report.Bytes(FRAMES, game.Step) * 60 / 1024, "KB");
        report.Say("a stand-point search that tries all 225 places", 1, Report.Median(SEARCHES, () =>
            GenericEnemyState_Aggressive.TryFindValidPositionAroundPlayerToRangeAttack(last, hero, 300, 700, 180, out _, _ => false)), "ms");
    }
}
