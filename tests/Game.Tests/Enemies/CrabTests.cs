using vorel.Corvane.Characters;

namespace Corvane.Game.Tests.Enemies;

public sealed class CrabTests
{
    [Theory]
    [InlineData(typeof(Enemy_Crab_Big), 722)]
    [InlineData(typeof(Enemy_Crab_Big_CaronteMinion), 2924)]
    [InlineData(typeof(Enemy_Shark_Anchor_LowLife), 597)]
    [InlineData(typeof(Enemy_Zombie_Ranged_Poison_Challenge), 355)]
    public void Life_follows_the_tier_on_normal(Type species, int life)
    {
        using var ring = new Ring(DifficultyManager.DifficultyAt(1));
        Assert.Equal(life, ring.Place(species, 500).CurrentLife);
    }

    [Fact]
    public void The_shell_stops_blows_hook_and_digging_until_it_breaks()
    {
        using var ring = new Ring();
        var crab = ring.Place<Enemy_Crab_Small>(600);
        ring.Game.Run(0.6f);                                     // a buff takes half a second to come on
        int life = crab.CurrentLife;
        Assert.Equal(HookInteractionStates.Obstruct, crab.GetCurrentHookInteractionState());
        for (int i = 0; i < 20; i++) Assert.IsType<CrabSmallState_MeleeAttack>(crab.SelectNextAttackStarter());

        ring.Hit(crab, 100);
        Assert.True(crab.HasShell());
        ring.Hit(crab, 500);
        ring.RunUntil<GenericEnemyState_Knockdown_Flying>(crab, 1);
        Assert.Equal((life, false), (crab.CurrentLife, crab.FindBelow<FigureTree>()!.Part("shell")!.Active));
        ring.Game.RunUntil(() => crab.SelectNextAttackStarter() is CrabSmallState_PreDigAttack, 0.5f);
    }

    [Fact]
    public void One_from_the_pool_comes_in_its_shell()
    {
        using var ring = new Ring();
        var crab = SpawnerManager.SpawnEnemy<Enemy_Crab_Small>(new(600, 0, 0))!;
        ring.Game.Run(0.6f);
        Assert.Equal((true, true), (crab.HasShell(), crab.FindBelow<FigureTree>()!.Part("shell")!.Active));
    }

    [Fact]
    public void One_that_comes_back_from_the_pool_has_a_new_shell()
    {
        using var ring = new Ring();
        var first = SpawnerManager.SpawnEnemy<Enemy_Crab_Small>(new(600, 0, 0))!;
        first.BuffController.TryRemoveBuff(typeof(Buff_CrabShield));
        do SpawnerManager.DeactivateAll();
        while (SpawnerManager.SpawnEnemy<Enemy_Crab_Small>(new(600, 0, 0)) != first);
        Assert.Equal((true, true), (first.HasShell(), first.FindBelow<FigureTree>()!.Part("shell")!.Active));
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(200, false)]
    public void A_digging_crab_is_untouchable_and_rises_where_the_hero_stood(float sidestep, bool isHurt)
    {
        using var ring = new Ring();
        var crab = ring.Place<Enemy_Crab_Small>(500);
        crab.BuffController.TryRemoveBuff(typeof(Buff_CrabShield));
        crab.StateMachine.SetState(typeof(CrabSmallState_PreDigAttack), null);
        var (spot, life) = (ring.Hero.Position, ring.Hero.CurrentLife);
        ring.Game.RunUntil(() => crab.IsShowingAttackWarning, 5);
        Assert.False(ring.Hit(crab, 10));
        ring.Hero.Position += new Vector3(sidestep, 0, 0);

        Assert.InRange(ring.RunUntil<CrabSmallState_DigAttack>(crab), 0.9f, 1.1f);
        Assert.InRange(Vector3.Distance(spot, crab.Position), 2, 6);
        ring.Game.Run(0.5f);
        Assert.Equal((isHurt, true), (ring.Hero.CurrentLife < life, ring.Hit(crab, 10)));
    }

    [Fact]
    public void A_combo_warns_once_strikes_at_each_of_its_frames_and_is_followed_by_a_second_of_rest()
    {
        using var ring = new Ring();
        ring.Hero.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Teleporting, true);
        var crab = ring.Place<Enemy_Crab_Big_CaronteMinion>(240);
        crab.StateMachine.SetState(typeof(CrabBigState_ComboAttack_Triple), null);
        double start = Clock.Now;
        foreach (int frame in new[] { 58, 99, 139 })
        {
            bool hasWarned = false;
            ring.Game.RunUntil(() => !ring.Game.World.Find<Attack_Slash>(), 1);
            ring.Game.RunUntil(() =>
            {
                hasWarned |= crab.IsShowingAttackWarning;
                return ring.Game.World.Find<Attack_Slash>();
            }, 2);
            Assert.Equal(frame == 58, hasWarned);
            Assert.InRange((Clock.Now - start) * 60, frame - 2, frame + 2);
        }
        ring.RunUntil<CrabBigState_PosAttackWait>(crab);
        Assert.InRange(ring.SecondsUntil(() => crab.StateMachine.CurrentState is not CrabBigState_PosAttackWait), 0.98f, 1.05f);
    }

    [Fact]
    public void A_broken_shell_stays_broken_in_its_sleep()
    {
        using var ring = new Ring();
        var crab = ring.Place<Enemy_Crab_Small>(600);
        ring.Game.Run(0.6f);
        crab.BuffController.TryRemoveBuff(typeof(Buff_CrabShield));
        crab.LifetimeController.InvokeOnSleep();
        ring.Game.Run(1);
        crab.LifetimeController.InvokeOnActivate();
        ring.Game.Run(0.6f);
        Assert.Empty(crab.BuffController.BuffDictionary);
        Assert.False(crab.FindBelow<FigureTree>()!.Part("shell")!.Active);
    }

    [Fact]
    public void Under_a_hero_over_water_it_comes_up_ashore()
    {
        using var ring = new Ring();
        var crab = ring.Place<Enemy_Crab_Small>(500);
        crab.BuffController.TryRemoveBuff(typeof(Buff_CrabShield));
        crab.StateMachine.SetState(typeof(CrabSmallState_PreDigAttack), null);
        ring.RunUntil<CrabSmallState_ChasePlayer>(crab);
        ring.Hero.Position += new Vector3(320, 0, -382);         // the pond
        ring.RunUntil<CrabSmallState_DigAttack>(crab);
        Assert.Equal(crab.Position, ring.Game.World.Navigation.NearestGround(crab.Position));
    }
}
