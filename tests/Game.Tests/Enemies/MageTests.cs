using vorel.Corvane.Characters;

namespace Corvane.Game.Tests.Enemies;

public sealed class MageTests
{
    [Fact]
    public void The_chief_summons_no_more_than_fifteen_and_all_die_with_him()
    {
        using var ring = new Ring();
        ring.Hero.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Teleporting, true);
        var mage = ring.Place<Enemy_Zombie_Mage_Desert_ISpecialLevel441>(500);
        for (int i = 0; i < 14; i++)
            mage.OnEnemySummoned(SpawnerManager.SpawnEnemy<Enemy_Zombie_Melee_Small_SpecialLevel431>(ring.Hero.Position + new Vector3(-600 + 70 * (i / 2), 0, 90 * (i % 2) + 90))!);
        mage.StateMachine.SetState(typeof(ZombieMageDesertSpecialLevel441State_Summoning), null);
        ring.Game.RunUntil(() => mage.StateMachine.CurrentState is not AbstractEnemyState_Summoning, 5);
        Assert.Equal(15, mage.CurrentlySummonedEnemies.Count);

        mage.Kill();
        ring.Game.RunUntil(() => mage.IsDead && SpawnerManager.SpawnedEnemies.Count == 0, 10);
        Assert.Empty(mage.CurrentlySummonedEnemies);
    }

    [Theory]
    [InlineData(typeof(Enemy_Zombie_Mage_Desert))]
    [InlineData(typeof(Enemy_Zombie_Mage_Desert_ISpecialLevel441))]
    public void The_life_steal_hurts_after_a_while_and_a_hit_ends_it(Type species)
    {
        using var ring = new Ring();
        var mage = ring.Place(species, 500);
        mage.StateMachine.SetState(mage.GetStateTypeOfType<ZombieMageDesertState_PreLifesteal>(), null);
        ring.RunUntil<ZombieMageDesertState_Lifesteal>(mage);
        int life = ring.Hero.CurrentLife;
        Assert.InRange(ring.SecondsUntil(() => ring.Hero.CurrentLife < life), 2.75f, 2.85f);
        ring.Hit(mage, 10);
        Assert.IsType<GenericEnemyState_DamagePause>(mage.StateMachine.CurrentState);
    }

    [Fact]
    public void Distance_ends_the_life_steal()
    {
        using var ring = new Ring();
        var mage = ring.Place<Enemy_Zombie_Mage_Desert_LowLife>(500);
        ring.RunUntil<ZombieMageDesertState_Lifesteal>(mage);
        ring.Hero.Position -= new Vector3(1000, 0, 0);
        ring.RunUntil<AbstractEnemyState_WaitAndDecide>(mage, 0.1f);
    }
}
