using vorel.Corvane.Characters;
using static AbstractEnemy_Parasited_Eel;

namespace Corvane.Game.Tests.Enemies;

/// <summary>Parasites, and the eels and sharks that they ride.</summary>
public sealed class ParasiteTests : IDisposable
{
    private readonly Ring mRing = new();

    public void Dispose() => mRing.Dispose();

    private T PlaceStill<T>(float east) where T : AbstractEnemy
    {
        var enemy = mRing.Place<T>(east);
        enemy.IsCurrentlyPassive = true;
        return enemy;
    }

    private void SpareHero() => mRing.Hero.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Teleporting, true);

    [Fact]
    public void It_runs_to_a_host_leaps_onto_it_and_is_pulled_off_by_the_hook()
    {
        var eel = PlaceStill<Enemy_Eel_Melee_Regular>(300);
        var parasite = mRing.Place<Enemy_Parasite_Regular>(451);
        parasite.StateMachine.SetState(typeof(ParasiteState_Aggressive), null);
        Assert.IsType<ParasiteState_Aggressive>(parasite.StateMachine.CurrentState);
        mRing.RunUntil<ParasiteState_RiseToParasite>(parasite, 0.2f);
        Assert.InRange(mRing.RunUntil<ParasiteState_PreGoDownToParasite>(parasite), 0.38f, 0.44f);
        Assert.False(mRing.Hit(parasite, 10));
        mRing.RunUntil<ParasiteState_GoDownToParasite>(parasite, 1);
        Assert.InRange(mRing.RunUntil<ParasiteState_Parasitizing>(parasite), 0.25f, 0.31f);
        Assert.Equal((true, 0.25f), (eel.SelectNextAttackStarter() is IStateParasite, eel.BuffController.DefensePercentage));

        Assert.Same(parasite, eel.GetPulledElement());
        parasite.OnBeganPulling();
        Assert.IsType<ParasiteState_Stunned>(parasite.StateMachine.CurrentState);
        Assert.Equal((false, 0, false), (eel.SelectNextAttackStarter() is IStateParasite, eel.BuffController.DefensePercentage, eel.Parasites[0].Active));
        parasite.OnEndedPulling(0.5f);
        mRing.RunUntil<ParasiteState_Surrounding>(parasite, 1);
        Assert.Equal((true, false), (ActiveEnemiesManager.VisibleEnemies.Contains(parasite), Fight.IsHeroHunted));       // without a host it can do nothing
    }

    [Fact]
    public void The_second_at_a_host_sinks_back_and_the_first_outlives_the_host()
    {
        var shark = PlaceStill<Enemy_Shark_Anchor>(400);
        Enemy_Parasite_Regular[] parasites = [mRing.Place<Enemy_Parasite_Regular>(520), mRing.Place<Enemy_Parasite_Regular>(280)];
        foreach (var parasite in parasites) parasite.StateMachine.SetState(typeof(ParasiteState_Aggressive), null);
        mRing.Game.RunUntil(shark.GetIsParasited, 2);
        mRing.Game.Run(0.5f);
        var rider = Assert.Single(parasites, one => one.StateMachine.CurrentState is ParasiteState_Parasitizing);
        Assert.All(parasites, one => Assert.Equal(0, one.BodyHeight));

        shark.IsCurrentlyPassive = false;
        shark.Kill();
        mRing.RunUntil<ParasiteState_Surrounding>(rider);
        Assert.True(mRing.Hit(rider, 10));
    }

    [Fact]
    public void The_parasite_that_a_host_began_with_outlives_it_too()
    {
        var eel = mRing.Place<Enemy_Eel_Melee_Regular>(400);
        eel.SetParasiteActivated(true, null, initializationParasite: true);
        var rider = Assert.Single(SpawnerManager.SpawnedEnemies);
        eel.Kill();
        mRing.Game.RunUntil(() => eel.IsDead, 3);
        mRing.Game.Run(0.5f);
        Assert.True(rider.Object.Active && mRing.Hit(rider, 10));
    }

    [Fact]
    public void The_parasite_of_the_lesson_waits_until_it_is_let_go()
    {
        var eel = PlaceStill<Enemy_Eel_Melee_Regular>(300);
        var parasite = mRing.Place<Enemy_Parasite_Regular_Tutorial>(550);
        mRing.Game.Run(2);
        Assert.IsType<ParasiteState_Idle>(parasite.StateMachine.CurrentState);
        parasite.EnableParasiting();
        parasite.SendStateMessage(CharacterStateMachine.eStateMachineMessage.OnEnterFrustumWhileSurrounding);
        mRing.Game.RunUntil(eel.GetIsParasited, 3);
    }

    [Theory]
    [InlineData(typeof(Enemy_Eel_Melee_Regular))]
    [InlineData(typeof(Enemy_Eel_Melee_Charge))]
    [InlineData(typeof(Enemy_Eel_Ranged))]
    [InlineData(typeof(Enemy_Shark_Anchor))]
    [InlineData(typeof(Enemy_Shark_Cannon))]
    public void A_host_that_begins_ridden_notices_a_hero_who_is_there_already(Type species)
    {
        var host = (AbstractEnemy_Parasited)mRing.Place(species, 450);
        host.SetParasiteActivated(true, null, initializationParasite: true);
        int life = mRing.Hero.CurrentLife;
        mRing.RunUntil<IStateParasite>(host);
        mRing.Game.RunUntil(() => mRing.Hero.CurrentLife < life, 30);
    }

    [Fact]
    public void Only_a_fighting_eel_blinks_and_is_then_charged_for_a_second()
    {
        SpareHero();
        var (idle, eel) = (PlaceStill<Enemy_Eel_Melee_Regular>(-600), mRing.Place<Enemy_Eel_Melee_Regular>(500));
        Assert.InRange(mRing.SecondsUntil(() => eel.ShockState == eEletricStates.Activating), 3, 6.2f);
        Assert.InRange(mRing.SecondsUntil(() => eel.ShockState == eEletricStates.Active), 3.5f, 3.9f);
        Assert.Equal((HookInteractionStates.Ignore, true), (eel.GetCurrentHookInteractionState(), eel.FindBelow<Attack_Shock>() is not null));
        Assert.InRange(mRing.SecondsUntil(() => eel.ShockState == eEletricStates.Deactivate), 0.95f, 1.05f);
        Assert.Null(eel.FindBelow<Attack_Shock>());
        Assert.Equal(eEletricStates.Deactivate, idle.ShockState);
    }

    [Fact]
    public void The_hook_passes_through_a_charged_eel_but_not_through_its_parasite()
    {
        SpareHero();
        var eel = mRing.Place<Enemy_Eel_Melee_Regular>(500);
        eel.SetParasiteActivated(true, null, initializationParasite: false);
        mRing.Game.RunUntil(() => eel.ShockState == eEletricStates.Active, 12);
        Assert.IsType<Enemy_Parasite_Regular>(eel.GetPulledElement());
    }

    [Theory]
    [InlineData(false, 2)]
    [InlineData(true, 4)]
    public void A_ridden_eel_throws_twice_as_many_knives(bool isRidden, int knives)
    {
        SpareHero();
        var eel = mRing.Place<Enemy_Eel_Ranged>(500);
        eel.SetParasiteActivated(isRidden, null, initializationParasite: false);
        int throws = 0;
        eel.StateMachine.OnStateDidChange += (machine, _) => throws += machine.CurrentState is AbstractEelRangedState_AttackLoop ? 1 : 0;
        mRing.RunUntil<EelRangedState_EndAttackKnife>(eel, 60);
        Assert.Equal(knives, throws);
    }

    [Fact]
    public void A_whirling_shark_keeps_its_parasite_and_its_life_until_it_is_dizzy()
    {
        SpareHero();
        var shark = mRing.Place<Enemy_Shark_Anchor>(500);
        shark.SetParasiteActivated(true, null, initializationParasite: false);
        shark.StateMachine.SetState(typeof(SharkAnchorState_PreWhirlwindParasited), null);
        mRing.RunUntil<SharkAnchorState_Whirlwind>(shark);
        Assert.Equal((false, true), (mRing.Hit(shark, 10), shark.GetPulledElement() is Enemy_Shark_Anchor));
        Assert.InRange(mRing.RunUntil<SharkAnchorState_PosWhirlwind>(shark), 5.9f, 6.1f);
        Assert.Equal((true, true), (mRing.Hit(shark, 10), shark.GetPulledElement() is Enemy_Parasite_Regular));
    }
}
