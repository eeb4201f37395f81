namespace Corvane.Game.Tests.Enemies;

public sealed class RivalTests : IDisposable
{
    private readonly Ring mRing = new();

    public void Dispose() => mRing.Dispose();

    private AbstractEnemy_Daved Begin<TState>(Type kind, float east)
    {
        var rival = (AbstractEnemy_Daved)mRing.Place(kind, east);
        mRing.Game.Run(0.1f);
        rival.StateMachine.SetState(typeof(TState), null);
        return rival;
    }

    [Theory]
    [InlineData(typeof(Enemy_Daved_Tropical), typeof(DavedState_MeleeAttack_WithoutStarter))]
    [InlineData(typeof(Enemy_Daved_Desert), typeof(DavedState_InstantlyAttack))]
    public void His_hook_drags_the_hero_to_his_sword(Type kind, Type attack)
    {
        var rival = Begin<DavedState_FishingAttackSummon>(kind, 550);
        int life = mRing.Hero.CurrentLife;
        Assert.False(mRing.Hit(rival, 10));
        mRing.Game.RunUntil(() => rival.StateMachine.CurrentStateType == attack, 6);
        mRing.Game.RunUntil(() => mRing.Hero.CurrentLife < life, 1.5f);
        Assert.Empty(SpawnerManager.SpawnedProps);
    }

    [Fact]
    public void After_a_miss_he_clears_his_tackle_away_and_can_walk_again()
    {
        var rival = Begin<DavedState_FishingAttackSummon>(typeof(Enemy_Daved_Swamp), 600);
        mRing.Game.RunUntil(() => mRing.Game.World.Find<Trap_DavedHook>() is { Object.Active: true }, 5);
        mRing.Hero.Position += new Vector3(-400, 0, 0);
        mRing.RunUntil<DavedState_WaitAndDecide>(rival, 2);
        mRing.Game.Run(0.3f);
        Assert.Empty(SpawnerManager.SpawnedProps);
        Assert.Equal(PathStatus.Complete, rival.VerifyPathIsValid(mRing.Hero.Position));
    }

    [Fact]
    public void A_hook_that_breaks_on_a_rock_ends_his_fishing()
    {
        mRing.Hero.Position = mRing.Game.Find("rock 2").Position + new Vector3(-220, 0, 0);
        var rival = Begin<DavedState_FishingAttackSummon>(typeof(Enemy_Daved_Tropical), 600);
        mRing.RunUntil<DavedState_FishingAttackShot>(rival);
        mRing.RunUntil<DavedState_WaitAndDecide>(rival, 0.6f);
        Assert.Empty(SpawnerManager.SpawnedProps);
    }

    [Fact]
    public void A_hero_who_is_knocked_off_the_hook_ends_it_too()
    {
        var rival = Begin<DavedState_FishingAttackSummon>(typeof(Enemy_Daved_Tropical), 600);
        mRing.RunUntil<DavedState_FishingAttackPull>(rival);
        mRing.Game.Run(0.1f);
        mRing.Hero.OnHitTook(Vector3.UnitZ, AbstractEnemy_Daved.CreateAttackInfo(10, hitsProps: false));
        mRing.RunUntil<DavedState_WaitAndDecide>(rival, 0.2f);
    }

    [Fact]
    public void A_dash_that_leads_to_an_attack_ends_behind_the_hero()
    {
        var rival = Begin<DavedState_WaitAndDecide>(typeof(Enemy_Daved_Tropical), 150);
        int attacks = 0;
        for (int i = 0; i < 5; i++)                              // one round of his bag
        {
            rival.StateMachine.SetState(typeof(DavedState_WaitAndDecide), new StateDataPack_Enemy_ToWaitAndDecide(1, true));
            mRing.Game.Run(0.3f);                                // he can't walk just after his shield
            rival.Position = mRing.Hero.Position + new Vector3(150, 0, 0);
            rival.StateMachine.SetState(typeof(DavedState_Dash), null);
            mRing.RunUntil<DavedState_DashEnd>(rival, 1);
            mRing.Game.RunUntil(() => rival.StateMachine.CurrentState is not DavedState_DashEnd, 1);
            if (rival.StateMachine.CurrentState is not DavedState_MeleeAttack_WithoutStarter) continue;
            attacks++;
            Assert.InRange(rival.Position.X - mRing.Hero.Position.X, -210, -150);
        }
        Assert.Equal(2, attacks);
    }

    [Fact]
    public void He_never_stands_still_for_two_hits_in_a_row()
    {
        var rival = Begin<DavedState_WaitAndDecide>(typeof(Enemy_Daved_Swamp), 150);
        string outcomes = "";
        for (int i = 0; i < 20; i++)
        {
            rival.StateMachine.SetState(typeof(DavedState_WaitAndDecide), null);
            outcomes += mRing.Hit(rival, 10) ? "hit " : "avoided ";
        }
        Assert.Contains("hit", outcomes);
        Assert.DoesNotContain("hit hit", outcomes);
    }

    [Theory]
    [InlineData(typeof(Enemy_Daved_DarkForest))]
    [InlineData(typeof(Enemy_Daved_Desert))]
    public void He_jumps_away_from_the_heros_hook_or_parries_it_and_is_only_caught_when_he_does_neither(Type kind)
    {
        var rival = Begin<DavedState_WaitAndDecide>(kind, 400);
        mRing.Hero.SetInvulnerabilityValue(vorel.Corvane.Characters.CharacterDamageInvulnerabilitySources.Teleporting, true);
        var (rod, answers) = (mRing.Hero.FishingRod, new HashSet<Type>());
        for (int i = 0; i < 12; i++)
        {
            rival.StateMachine.SetState(typeof(DavedState_WaitAndDecide), new StateDataPack_Enemy_ToWaitAndDecide(5, true));
            mRing.Game.Run(1);
            rival.Position = mRing.Hero.Position + new Vector3(400, 0, 0);
            rod.Fish(Vector3.UnitX, null);
            mRing.Game.RunUntil(() => rival.StateMachine.CurrentState is not DavedState_WaitAndDecide, 1);
            var answer = rival.StateMachine.CurrentStateType!;
            answers.Add(answer);
            mRing.Game.RunUntil(() => !rod.IsFishing, 2);
            Assert.Equal(answer == typeof(DavedState_FishingStun), rival.StateMachine.CurrentState is DavedState_FishingStun);
        }
        Assert.Equal([typeof(DavedState_FishingStun), typeof(DavedState_JumpingBack_Ranged), typeof(DavedState_Parry_Hook)], answers);
    }

    [Fact]
    public void His_umbrella_keeps_the_hero_out()
    {
        var rival = Begin<DavedState_FishingAttackSummon>(typeof(Enemy_Daved_Tropical), 250);
        var place = rival.Position;
        for (int i = 0; i < 60; i++)
        {
            mRing.Hero.Move(new(5, 0, 0));
            mRing.Game.Step();
        }
        Assert.Equal(place, rival.Position);
        Assert.InRange(Vector3.Distance(place, mRing.Hero.Position), 85, 130);
    }

    [Fact]
    public void A_parry_stuns_the_hero_and_leads_to_a_counter()
    {
        var rival = Begin<DavedState_WaitAndDecide>(typeof(Enemy_Daved_Swamp), 150);
        var blow = new AttackHit(new AttackInfo_MainCharWeapons(AbstractAttackInfo.DazeTypes.Daze), mRing.Hero);
        rival.StateMachine.SetState(typeof(DavedState_Parry_Melee), new StateDataPack_Enemy_DamageInfo(Vector3.UnitX, blow, killed: false));
        Assert.Equal(typeof(VudOverState_StunnedParried), mRing.Hero.StateMachine.CurrentStateType);
        mRing.RunUntil<DavedState_CounterAttack>(rival, 1);
    }

    [Fact]
    public void His_totems_break_when_he_dies()
    {
        var rival = Begin<DavedState_CapsuleAttack>(typeof(Enemy_Daved_DarkForest), 400);
        mRing.Game.RunUntil(() => rival.CurrentlySummonedTotems.Count == 2, 5);
        rival.StateMachine.SetState(typeof(GenericEnemyState_Dead), null);
        mRing.Game.RunUntil(() => rival.TotalSummonedTotems == 0, 3);
        Assert.True(GameStateManager.ActiveGameState!.hasKilledDaved);
    }

    [Fact]
    public void His_poison_trap_hurts_the_hero_and_not_himself()
    {
        var rival = Begin<DavedState_PoisonTrap>(typeof(Enemy_Daved_DarkForest), 90);
        int life = mRing.Hero.CurrentLife;
        mRing.Game.RunUntil(() => mRing.Hero.CurrentLife < life, 2);
        mRing.Game.Run(2);
        Assert.Equal(rival.EnemyConfiguration.MaxLife, rival.CurrentLife);
    }

    [Fact]
    public void Out_of_the_picture_he_waits_for_the_hero()
    {
        mRing.Hero.Position += new Vector3(-600, 0, 0);
        mRing.Game.Run(2);
        var rival = Begin<DavedState_Aggressive>(typeof(Enemy_Daved_Tropical), 1200);
        mRing.Game.Run(5);
        Assert.Equal((false, typeof(GenericEnemyState_Idle)), (rival.IsInsideCameraFrustum, rival.StateMachine.CurrentStateType));
        mRing.Hero.Position += new Vector3(600, 0, 0);
        int life = mRing.Hero.CurrentLife;
        mRing.Game.RunUntil(() => mRing.Hero.CurrentLife < life, 30);
    }
}
