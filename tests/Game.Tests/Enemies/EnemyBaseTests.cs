using vorel.Corvane.Characters;
using vorel.Corvane.Characters.Enemies.IdleScripts;
using static AbstractAttackInfo;
using static AggroCategories;

namespace Corvane.Game.Tests.Enemies;

public sealed class EnemyBaseTests
{
    private const float FRAME = 1 / 60f, TWO_FRAMES = 2.1f * FRAME;              // seconds

    private static Enemy_VovOza_Melee_Small Passive(Ring ring, float east)
    {
        var enemy = ring.Place<Enemy_VovOza_Melee_Small>(east, 0);
        enemy.IsCurrentlyPassive = true;
        return enemy;
    }

    // ---- noticing

    [Theory]
    [InlineData(400, 0, "AGGRO_RANGE_ID APPROACH_RANGE_ID")]
    [InlineData(450, 0, "AGGRO_RANGE_ID APPROACH_RANGE_ID")]
    [InlineData(600, 0, "AGGRO_RANGE_ID")]
    [InlineData(0, 1000, "VovOzaMeleeSmallState_PreAttackWait AGGRO_RANGE_ID APPROACH_RANGE_ID")]
    public void Ranges_are_reported_from_the_last_to_the_first_and_ignore_height(float east, float up, string expected)
    {
        using var ring = new Ring();
        var enemy = Passive(ring, east);
        ring.Hero.Position += new Vector3(0, up, 0);
        var entered = new List<string>();
        enemy.RangeStateChanged += (id, _) => entered.Add(id);
        ring.Game.World.Step(0);                                 // no physics step, which would put the hero back on the ground
        Assert.Equal(expected, string.Join(" ", entered));
    }

    [Fact]
    public void One_that_notices_the_hero_alarms_its_neighbours_and_they_theirs()
    {
        using var ring = new Ring();
        AbstractEnemy[] chain = [ring.Place<Enemy_Slug_Regular>(600), ring.Place<Enemy_Slug_Regular>(780, 200), ring.Place<Enemy_Slug_Regular>(760, -190)];
        var far = ring.Place<Enemy_Slug_Regular>(-740);
        ring.Game.Run(0.2f);
        Assert.All(chain, slug => Assert.IsType<SlugState_Aggressive>(slug.StateMachine.CurrentState));
        Assert.IsType<SlugState_Idle>(far.StateMachine.CurrentState);
    }

    [Fact]
    public void A_hit_from_afar_only_wakes_the_mind_of_one_that_it_does_not_stagger()
    {
        using var ring = new Ring();
        ring.Hero.Position -= new Vector3(500, 0, 0);
        AbstractEnemy[] enemies = [ring.Place<Enemy_Zombie_Melee_Big>(900), ring.Place<Enemy_Zombie_Melee_Big>(850, 250)];
        ring.Game.Run(0.5f);
        ring.Hit(enemies[0], 10);
        ring.Game.Run(3);
        Assert.DoesNotContain(enemies, Fight.IsHunting);
        foreach (var enemy in enemies) enemy.SendStateMessage(eStateMachineMessage.NavMeshRefreshed);
        Assert.All(enemies, enemy => Assert.True(Fight.IsHunting(enemy)));       // the second was alarmed by the first
    }

    [Fact]
    public void A_summoned_enemy_waits_hidden_and_comes_in_fighting()
    {
        using var ring = new Ring();
        var enemy = ring.Place<Enemy_VovOza_Melee_Small>(400);
        var summon = enemy.Object.Add<SummonedEnemy>();
        ring.Game.Run(1);
        Assert.False(enemy.Object.Active);
        summon.SummonEnemy(true, aggressive: true);
        Assert.Equal(0.1f, ring.RunUntil<GenericEnemyState_WaitAndDecide>(enemy), TWO_FRAMES);
        Assert.Equal(0.5f, ring.RunUntil<GenericEnemyState_Aggressive>(enemy), TWO_FRAMES);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_enemy_is_heard_coming_unless_its_time_is_over(bool isAbsent)
    {
        using var ring = new Ring();
        var enemy = ring.Place<Enemy_VovOza_Melee_Small>(400);
        var summon = enemy.Object.Add<SummonedEnemy>();
        ring.Game.Run(1);
        enemy.LifetimeController.SetAbsent(isAbsent);
        summon.SummonEnemy(true, aggressive: true);
        Assert.NotEqual(isAbsent, AudioManager.IsPlaying(AudioID.Puzzle_EnemySpawn_Spawn));
        ring.Game.Run(0.2f);
        Assert.NotEqual(isAbsent, enemy.Object.Active);
    }

    // ---- taking turns

    [Theory]
    [InlineData(true, false, 3)]
    [InlineData(false, false, 0.25f)]
    [InlineData(true, true, 4)]
    public void On_easy_all_wait_for_the_one_who_holds_the_token(bool hasStruck, bool heroBlinksForASecond, float seconds)
    {
        using var ring = new Ring(typeof(Difficulty_Easy));
        var (holder, other, overseer) = (Passive(ring, 400), Passive(ring, -400), AggroOverseer.Instance);
        Assert.True(overseer.TryAllocateAggro(holder, SmallMelee));
        Assert.All([SmallMelee, SmallRanged, MassiveMelee, Support], category => Assert.False(overseer.TryAllocateAggro(other, category, forceUnlessLocked: true)));

        holder.Object.Add<BountyModificator>().ConfigureModificator(1, 1, 1, 1, null, 1, null, typeof(Tier1));     // the token remembers what it was granted for
        Assert.True(overseer.UnlockEnemyAggro(holder, useFullCooldown: hasStruck));
        ring.Hero.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.DamageBlink, heroBlinksForASecond);
        ring.Hero.After(1, () => ring.Hero.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.DamageBlink, false));
        Assert.Equal(seconds, ring.SecondsUntil(() => overseer.TryAllocateAggro(other, SmallRanged)), TWO_FRAMES);
    }

    [Theory]
    [InlineData(30, 0.25f)]
    [InlineData(70, 2.5f)]
    public void A_strike_costs_the_full_cooldown_only_if_it_came_about(int killedAtFrame, float cooldown)
    {
        using var ring = new Ring();
        ring.Hero.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Teleporting, true);
        var enemy = ring.Place<Enemy_VovOza_Melee_Big>(190);
        ring.RunUntil<VovOzaMeleeBigState_Attacking>(enemy);
        ring.Game.Run(killedAtFrame * FRAME);
        enemy.Kill();
        Assert.Equal(cooldown, ring.SecondsUntil(() => !AggroOverseer.Instance.GetIsCategoryAllocated(MassiveMelee)), TWO_FRAMES);
    }

    [Theory]
    [InlineData(typeof(Difficulty_Easy), 1)]
    [InlineData(typeof(Difficulty_Hard), 2)]
    public void A_crowd_takes_turns_and_stays_on_its_ground(Type difficulty, int mostAtOnce)
    {
        using var ring = new Ring(difficulty);
        ring.Hero.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Teleporting, true);
        AbstractEnemy[] crowd =
        [
            ring.Place<Enemy_VovOza_Melee_Small>(400), ring.Place<Enemy_VovOza_Melee_Small>(-400), ring.Place<Enemy_VovOza_Melee_Small>(300, -300),
            ring.Place<Enemy_VovOza_Melee_Big>(-250, 100), ring.Place<Enemy_VovOza_Melee_Big>(250, 200),
        ];
        int most = 0;
        for (int frame = 0; frame < 30 * 60; frame++)
        {
            ring.Game.Step();
            most = Math.Max(most, crowd.Count(enemy => enemy.StateMachine.CurrentState is AbstractEnemyState_AttackStage));
            Assert.All(crowd, enemy => Assert.Equal(PathStatus.Complete, ring.Hero.VerifyPathIsValid(enemy.Position)));
        }
        Assert.Equal(mostAtOnce, most);
    }

    // ---- hits

    [Fact]
    public void A_killing_blow_pauses_throws_and_kills_in_the_fall()
    {
        using var ring = new Ring();
        var enemy = ring.Place<Enemy_VovOza_Melee_Small>(200);
        ring.Hit(enemy, 1000);
        Assert.True(enemy.IsDying);
        Assert.Equal(0.18f, ring.RunUntil<GenericEnemyState_Knockdown_Flying>(enemy), TWO_FRAMES);
        Assert.Equal(HookInteractionStates.Ignore, enemy.GetCurrentHookInteractionState());
        Assert.Equal(763.6f, enemy.Velocity.X, 0.1f);
        Assert.Equal(0.458f, ring.SecondsUntil(() => enemy.IsDead), TWO_FRAMES);
    }

    [Fact]
    public void A_knockdown_throws_it_and_spares_it_until_it_is_half_up()
    {
        using var ring = new Ring();
        var enemy = ring.Place<Enemy_VovOza_Melee_Small>(200);
        float from = enemy.Position.X;
        ring.Hit(enemy, 10, DazeTypes.Knockdown);
        Assert.Equal(0.14f, ring.RunUntil<GenericEnemyState_Knockdown_Flying>(enemy), TWO_FRAMES);
        Assert.Equal(0.7f, ring.SecondsUntil(() => !enemy.IsMovingToPosition), TWO_FRAMES);
        Assert.Equal(250, enemy.Position.X - from, 1f);
        ring.RunUntil<AbstractEnemyState_Knockdown_Rising>(enemy);
        float rise = enemy.GetState<AbstractEnemyState_Knockdown_Rising>().GetAnimationLength(true);
        Assert.Equal(rise / 2, ring.SecondsUntil(() => ring.Hit(enemy, 10)), TWO_FRAMES);
    }

    [Fact]
    public void Nothing_hurts_it_while_its_room_sleeps()
    {
        using var ring = new Ring();
        var enemy = ring.Place<Enemy_VovOza_Melee_Small>(200);
        ring.Hit(enemy, 10, DazeTypes.Knockdown);
        ring.RunUntil<GenericEnemyState_Knockdown_Flying>(enemy);
        enemy.LifetimeController.InvokeOnSleep();
        Assert.False(ring.Hit(enemy, 10));
    }

    [Theory]
    [InlineData(typeof(Enemy_VovOza_Melee_Small))]
    [InlineData(typeof(Enemy_VovOza_Melee_Big))]
    public void One_whose_room_falls_asleep_over_its_death_dies_when_that_wakes(Type species)
    {
        using var ring = new Ring();
        var enemy = ring.Place(species, 400);
        enemy.Kill();
        ring.Game.Run(0.4f);
        enemy.LifetimeController.InvokeOnSleep();
        ring.Game.Run(1);
        Assert.False(enemy.IsDead);
        enemy.LifetimeController.InvokeOnActivate();
        ring.Game.RunUntil(() => enemy.IsDead, 4);
    }

    [Fact]
    public void A_fall_ends_at_the_water()
    {
        using var ring = new Ring();
        ring.Hero.Position += new Vector3(200, 0, -382);         // west of the pond
        var enemy = ring.Place<Enemy_VovOza_Melee_Small>(120);
        float from = enemy.Position.X;
        ring.Hit(enemy, 10, DazeTypes.Knockdown);
        ring.RunUntil<AbstractEnemyState_Knockdown_Rising>(enemy);
        Assert.InRange(enemy.Position.X - from, 10, 120);
    }

    [Theory]
    [InlineData(typeof(VovOzaShamanSummonState_Teleporting))]
    [InlineData(typeof(VovOzaShamanSummonState_Summoning))]
    public void Nobody_appears_in_the_water_or_in_a_wall(Type spell)
    {
        using var ring = new Ring();
        var ground = ring.Game.World.Navigation;
        for (int angle = 0; angle < 360; angle += 10)
        {
            var side = PositionCheck.Turned(Vector3.UnitX, angle) * 150;
            var shaman = ring.Place<Enemy_VovOza_Shaman_Summon>(side.X, side.Z);
            DifficultyManager.INSTANCE.SetDifficulty(angle % 20 == 0 ? typeof(Difficulty_Easy) : typeof(Difficulty_Hard));       // with new tokens
            shaman.StateMachine.SetState(spell, null);
            var start = shaman.Position;
            ring.SecondsUntil(() => shaman.CurrentlySummonedEnemies.Count > 0 || Vector3.Distance(shaman.Position, start) > 100);
            var place = (shaman.CurrentlySummonedEnemies.FirstOrDefault() ?? shaman).Position;
            Assert.InRange(Vector3.Distance(place, ground.NearestGround(place)), 0, Navigation.WALKER_RADIUS / 2);
            shaman.OnDeath();
            shaman.Object.Destroy();
            ring.SecondsUntil(() => SpawnerManager.SpawnedEnemies.Count == 0);
            PoolManager.Instance.PushAllElements();              // what it dropped
        }
    }

    [Fact]
    public void A_hit_without_daze_does_not_strand_a_staggering_enemy()
    {
        using var ring = new Ring();
        var enemy = ring.Place<Enemy_VovOza_Melee_Small>(200);
        ring.Hit(enemy, 10);
        ring.RunUntil<AbstractEnemyState_DamageStagger>(enemy);
        Assert.True(ring.Hit(enemy, 10, DazeTypes.None));
        ring.RunUntil<GenericEnemyState_RunningAway>(enemy, 1);
    }

    [Fact]
    public void Nobody_gets_away_between_two_steps_of_a_combo_even_if_the_second_comes_late()
    {
        using var ring = new Ring();
        InventoryManager.EquipItem(ring.Game.World.Content.Asset<AbstractItem_Equipable>("Weapon_Axe_Tier2_5"));
        var enemy = ring.Place<Enemy_VovOza_Melee_Small>(150);
        Strike();
        ring.RunUntil<AbstractEnemyState_DamageStagger>(enemy, 0.2f);
        bool hasGotAway = false;
        enemy.StateMachine.OnStateDidChange += (machine, _) => hasGotAway |= machine.CurrentState is not (AbstractEnemyState_DamageStagger or GenericEnemyState_DamagePause);
        ring.Game.Run(0.35f);
        Strike();
        Assert.False(hasGotAway);

        void Strike()
        {
            enemy.RestoreLife();
            ring.Hero.StateMachine.InterpretMessage(CharacterStateMachine.eStateMachineMessage.InputAttack);
            ring.Game.RunUntil(() => enemy.CurrentLife < enemy.EnemyConfiguration.MaxLife, 2);
        }
    }

    /// <summary>They push it back while it circles him, and the hero stands in its way.</summary>
    [Theory]
    [InlineData(typeof(Enemy_Lobster_Melee_Leap))]
    [InlineData(typeof(Enemy_Crab_Big))]
    [InlineData(typeof(Enemy_VovOza_Melee_Big))]
    [InlineData(typeof(Enemy_Zombie_Melee_Big))]
    public void A_big_enemy_strikes_back_however_many_blows_it_takes(Type species)
    {
        using var ring = new Ring();
        ring.Hero.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Teleporting, true);
        var enemy = ring.Place(species, 180);
        Fight.BeginIn(enemy.Object);                             // or windows would hold up what it drops
        for (int i = 0; i < 8; i++)
        {
            ring.Game.RunUntil(() => enemy.AttacksInScene.Count == 0, 2);
            ring.Game.RunUntil(() =>
            {
                enemy.RestoreLife();
                ring.Hero.StateMachine.InterpretMessage(CharacterStateMachine.eStateMachineMessage.InputAttack);
                return enemy.AttacksInScene.Count > 0;
            }, 12);
        }
    }

    /// <summary>As two do who lean on each other.</summary>
    [Fact]
    public void One_that_only_trembles_gives_up_its_walk()
    {
        using var ring = new Ring();
        var enemy = Passive(ring, 500);
        ring.Game.Run(1.5f);                                     // or it would attack, having just come into the picture
        var home = enemy.Position;
        enemy.StateMachine.SetState(typeof(GenericEnemyState_Surrounding), null);
        int steps = 0;
        ring.SecondsUntil(() =>
        {
            enemy.Position = home + PositionCheck.Turned(Vector3.UnitX, 72 * steps++) * 3;
            return enemy.StateMachine.CurrentState is not GenericEnemyState_Surrounding;
        }, 1.2f);
        Assert.InRange(steps, 30, 80);
    }

    [Fact]
    public void The_hero_walks_through_no_enemy_not_even_while_he_blinks()
    {
        using var ring = new Ring();
        var enemy = ring.Place<Enemy_Zombie_Melee_Big>(100);
        enemy.IsCurrentlyPassive = true;
        ring.Hero.StayInvulnerableByDamage();
        ring.Game.Hold("RIGHT", 0.8f);
        Assert.True(ring.Hero.Position.X < enemy.Position.X);
    }

    [Theory]
    [InlineData(5, 8)]                                           // halves go to the even number
    [InlineData(3, 4)]
    public void A_big_enemy_only_flinches_and_takes_more_on_easy(int damage, int taken)
    {
        using var ring = new Ring(typeof(Difficulty_Easy));
        var enemy = ring.Place<Enemy_VovOza_Melee_Big>(190);
        ring.RunUntil<VovOzaMeleeBigState_Attacking>(enemy);
        ring.Hit(enemy, damage, DazeTypes.Knockdown);
        Assert.Equal(enemy.EnemyConfiguration.MaxLife - taken, enemy.CurrentLife);
        Assert.Equal(0.07f, ring.SecondsUntil(() => !enemy.IsHitPaused), TWO_FRAMES);
        Assert.IsType<VovOzaMeleeBigState_Attacking>(enemy.StateMachine.CurrentState);
    }

    [Fact]
    public void A_spawned_enemy_can_die_and_come_again()
    {
        using var ring = new Ring();
        var spawned = new List<AbstractEnemy>();
        for (int i = 0; i < 3; i++)                              // one more than its pool holds
        {
            var enemy = SpawnerManager.SpawnEnemy<Enemy_VovOza_Melee_Small_Corrupted>(ring.Hero.Position + new Vector3(400, 0, 0))!;
            Assert.Equal(enemy.EnemyConfiguration.MaxLife, enemy.CurrentLife);
            ring.RunUntil<VovOzaMeleeSmallState_PreAttackWait>(enemy);
            enemy.Kill();
            ring.SecondsUntil(() => SpawnerManager.SpawnedEnemies.Count == 0);
            spawned.Add(enemy);
        }
        Assert.Same(spawned[0], spawned[2]);
    }

    [Fact]
    public void A_bounty_scales_life_and_blows_and_ends_with_its_target()
    {
        using var ring = new Ring();
        var enemy = ring.Place<Enemy_VovOza_Melee_Small>(280);
        int life = ring.Hero.CurrentLife;
        enemy.Object.Add<BountyModificator>().ConfigureModificator(life: 2, 1, 1, damage: 2, null, 1, null, typeof(Tier2));
        Assert.Equal(472, enemy.CurrentLife);                    // 175 x 2 x 1.35
        ring.SecondsUntil(() => ring.Hero.CurrentLife < life);
        Assert.Equal(270, life - ring.Hero.CurrentLife);
        enemy.Kill();
        ring.SecondsUntil(() => enemy.IsDead);
        Assert.Null(enemy.BountyModificator);
    }

    [Fact]
    public void A_crowd_that_appears_at_once_growls_once_a_head()
    {
        const int CROWD = 9;
        using var ring = new Ring();
        for (int i = 0; i < CROWD; i++) SpawnerManager.SpawnEnemy<Enemy_Zombie_Melee_Small_SpecialLevel431>(ring.Hero.Position + new Vector3(250, 0, 40 * (i - CROWD / 2)));
        ring.Game.Run(0.2f);
        List<SoundHandle> playing = [];
        ring.Game.World.Sound.FindPlaying(playing);
        Assert.Equal(CROWD, playing.Count(sound => sound.Item!.Name == nameof(AudioID.Enemies_TropicalForest_Zombie_GenericSmall_Aggro)));
    }

    // ---- patrols

    [Fact]
    public void A_patrol_ends_at_once_for_no_enemy_has_a_speed_for_it()
    {
        using var ring = new Ring();
        var enemy = ring.Place<Enemy_VovOza_Melee_Small>(-720, -300);
        ring.Game.Run(0.1f);
        enemy.CurrentLookingDirection = Direction.West;
        enemy.SendStateMessage(eStateMachineMessage.PatrolMoveToNextPosition);
        ring.RunUntil<GenericEnemyState_Idle>(enemy, atMost: 0.1f);              // it is at its post
        Assert.Equal(Direction.East, enemy.CurrentLookingDirection);
        Assert.Throws<NotImplementedException>(() => enemy.Find<BasePatrolScript>()!.MovementSpeed);
    }

    [Fact]
    public void A_shooter_whose_line_is_blocked_waits_until_it_is_free()
    {
        using var ring = new Ring();
        ring.Hero.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Buff, true);
        var wall = new SceneObject("wall") { Layer = NewConstants.LayerNumbers.SCENARIO_SCENE, LocalPosition = ring.Hero.Position + new Vector3(60, 0, 0) };
        wall.Add<BoxCollider>(box => box.Size = new(30, 200, 60));
        ring.Game.World.Insert(wall);
        var shooter = ring.Place<Enemy_VovOza_Ranged_Regular>(400);
        Assert.Throws<TimeoutException>(() => ring.RunUntil<AbstractEnemyState_AttackStage>(shooter, atMost: 8));
        wall.Destroy();
        ring.RunUntil<AbstractEnemyState_AttackStage>(shooter, atMost: 2);
    }

    [Theory]
    [InlineData(CharacterStateMachine.eStateMachineMessage.BeganPulling, typeof(Enemy_Slug_Regular))]
    [InlineData(CharacterStateMachine.eStateMachineMessage.ChallengeRoomSummon_Aggressive, typeof(Enemy_VovOza_Melee_Big))]
    [InlineData(CharacterStateMachine.eStateMachineMessage.OnEnterFrustumWhileSurrounding, typeof(Enemy_VovOza_Melee_Small))]
    public void Nothing_saves_an_enemy_from_its_death(CharacterStateMachine.eStateMachineMessage message, Type species)
    {
        using var ring = new Ring();
        var enemy = ring.Place(species, 300);
        ring.Game.Run(0.4f);
        ring.Hit(enemy, enemy.CurrentLife);
        ring.Game.Run(0.1f);
        enemy.SendStateMessage(message);
        ring.SecondsUntil(() => enemy.IsDead, 4);
    }

    /// <summary>It opens so many frames after the blow has landed; less than none: before.</summary>
    [Theory]
    [InlineData("menu", -2)]
    [InlineData("menu", -1)]
    [InlineData("menu", 1)]
    [InlineData("menu", 6)]
    [InlineData("talk", -4)]
    public void A_blow_that_has_begun_lands_once_whatever_opens(string what, int after)
    {
        int hitAt = 0, lost = 0;
        using (var ring = new Ring())
        {
            ring.Place<Enemy_VovOza_Melee_Small>(200);
            int whole = ring.Hero.CurrentLife;
            for (; ring.Hero.CurrentLife == whole; hitAt++) ring.Game.Step();
            lost = whole - ring.Hero.CurrentLife;
        }
        using var again = new Ring();
        again.Place<Enemy_VovOza_Melee_Small>(200);
        int life = again.Hero.CurrentLife;
        for (int i = 0; i < hitAt + after; i++) again.Game.Step();
        if (what == "menu") ControllerHUD.Instance.OpenPlayerMenu();
        else DialogManager.StartDialog([new("a", null, formatText: false)], LocalizationSheets.Quest);
        again.Game.Run(1);
        again.Game.Press("PAUSE");
        again.Game.Run(1);
        Assert.Equal(life - lost, again.Hero.CurrentLife);
    }
}
