using static AbstractAttackInfo;

namespace Corvane.Game.Tests.Enemies;

public sealed class MeleeZombieTests
{
    private const float TWO_FRAMES = 0.034f;                     // seconds

    [Fact]
    public void A_killing_blow_throws_a_small_zombie_to_its_death()
    {
        using var ring = new Ring();
        var zombie = ring.Place<Enemy_Zombie_Melee_Small>(200);
        ring.Hit(zombie, 1000);
        Assert.Equal(0.18f, ring.RunUntil<GenericEnemyState_Knockdown_Flying>(zombie), TWO_FRAMES);
        Assert.Equal(763.6f, zombie.Velocity.X, 0.1f);
        Assert.Equal(0.458f, ring.SecondsUntil(() => zombie.IsDead), TWO_FRAMES);
    }

    [Theory]
    [InlineData(typeof(Enemy_Zombie_Melee_Small), 200, true)]
    [InlineData(typeof(Enemy_Zombie_Melee_Small), 400, false)]
    [InlineData(typeof(Enemy_Zombie_Melee_Small_SpecialLevel431), 200, false)]
    public void It_springs_up_only_near_the_hero_and_only_if_it_has_that_attack(Type species, float distance, bool springs)
    {
        using var ring = new Ring();
        var zombie = ring.Place(species, 200);
        AggroOverseer.Instance.TryAllocateAggro(zombie, AggroCategories.SmallMelee);
        AggroOverseer.Instance.UnlockEnemyAggro(zombie, useFullCooldown: true);  // it has just struck
        ring.Hit(zombie, 1, DazeTypes.Knockdown);
        ring.RunUntil<GenericEnemyState_Knockdown_Flying>(zombie);
        ring.SecondsUntil(() =>
        {
            ring.Hero.Position = zombie.Position - new Vector3(distance, 0, 0);
            return zombie.StateMachine.CurrentState is ZombieMeleeSmallState_RisingAttack or AbstractEnemyState_Knockdown_Rising;
        });
        Assert.Equal(springs, zombie.StateMachine.CurrentState is ZombieMeleeSmallState_RisingAttack);
        Assert.False(ring.Hit(zombie, 1));
    }

    [Theory]
    [InlineData(typeof(GenericEnemyState_WaitAndDecide), false)]
    [InlineData(typeof(ZombieMeleeShieldState_AttackShield), true)]
    [InlineData(typeof(ZombieMeleeShieldState_FinishedStamina), true)]
    public void A_shield_zombie_is_open_to_hook_and_blows_while_it_strikes_or_its_guard_is_broken(Type state, bool isOpen)
    {
        using var ring = new Ring();
        var zombie = ring.Place<Enemy_Zombie_Melee_Shield>(190);
        zombie.StateMachine.SetState(state, null);
        Assert.Equal(isOpen ? HookInteractionStates.Attach : HookInteractionStates.Obstruct, zombie.GetCurrentHookInteractionState());
        Assert.Equal(isOpen, ring.Hit(zombie, 10));
    }
}
