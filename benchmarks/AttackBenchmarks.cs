using vorel.Corvane.Characters;
using static AbstractAttackInfo;

namespace Corvane.Benchmarks;

public static class AttackBenchmarks
{
    private const int ATTACKS = 150, WARM_UP = 300, FRAMES = 1000;
    private const float LONG = 600;                      // seconds; none ends while it is measured

    [Measures("attacks")]
    public static void Attacks(Report report)
    {
        using var world = GameHost.Begin(scene: "gallery arsenal");
        MeasureFrame(world);                             // until the intro is over and the code is compiled for good
        MainCharacter.Instance!.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Buff, true);
        for (int i = 0; i < ATTACKS; i++) Create(i, new(250 + i % 15 * 95, 40, 350 + i / 15 * 95));
        MeasureFrame(world);
        report.Say("150 live attacks, moving and growing: a whole frame, undrawn", 0.3, MeasureFrame(world), "ms");
        report.Say("allocated in each frame", 0, Report.Bytes(FRAMES, () => world.Step(1 / 60f)), "bytes");
        var live = new List<AbstractAttack>();
        world.FindAll(live);
        report.Say("of them, ended or paused while they were measured", 0, ATTACKS - live.FindAll(attack => !attack.IsPaused).Count, "");
    }

    /// <summary>Six frames hold five fixed steps, in which attacks do most of their work.</summary>
    private static double MeasureFrame(World world)
    {
        for (int i = 0; i < WARM_UP; i++) world.Step(1 / 60f);
        return Report.Median(FRAMES, () =>
        {
            for (int i = 0; i < 6; i++) world.Step(1 / 60f);
        }) / 6;
    }

    /// <summary>Mostly missiles, as in a room full of turrets.</summary>
    private static void Create(int number, Vector3 position)
    {
        var info = new AttackInfo_Trap(DazeTypes.None) { AttackDuration = LONG, BaseAttackTranslation = 60, AttackInitialSize = 0.5f, AttackEndSize = 0.6f };
        var kind = (number % 10) switch
        {
            0 => typeof(Attack_Shockwave),
            1 or 2 => typeof(Attack_Slash),
            3 or 4 => typeof(Attack_BoxCollider),
            5 or 6 => typeof(Attack_Knife),
            _ => typeof(Attack_Projectile_VovOza),
        };
        AbstractAttack.Create(new(info, position, Vector3.UnitX, null, NewConstants.LayerNumbers.ENEMY_ATTACK), kind);
    }
}
