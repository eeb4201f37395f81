using Corvane.Game.Tests.Characters;
using Corvane.Game.Tests.Levels;
using vorel.Corvane.Characters;
using static AbstractAttackInfo;
using static NewConstants.LayerNumbers;

namespace Corvane.Game.Tests.Combat;

/// <summary>The real attack templates, in the open south of "gallery arsenal".</summary>
public sealed class AttackTests : IDisposable
{
    private const float FRAME = 0.035f;                  // seconds; a frame and a fixed step may lie between cause and hit

    private readonly PlayedScene mScene = new("gallery arsenal");
    private readonly Character mThrower;
    private readonly Vector3 mOrigin;

    public AttackTests()
    {
        mThrower = mScene.Get<Character>("the yard/thrower");
        mOrigin = mThrower.Position;
        mScene.Place("the yard/thrower", 290);
    }

    public void Dispose() => mScene.Dispose();

    private MainCharacter Hero => mScene.Hero;
    private void Run(float seconds) => mScene.Game.Run(seconds);
    private static Vector3 East(float units) => Vector3.UnitX * units;
    private static AttackInfo_Enemy Blow(float seconds = 0) => new(DazeTypes.None) { BaseDamage = 10, AttackDuration = seconds };
    private TestCharacter Target(Vector3 position) => TestCharacter.Place(mScene.Game.World, position);

    private List<T> Live<T>() where T : class
    {
        var found = new List<T>();
        mScene.Game.World.FindAll(found);
        return found;
    }

    [Fact]
    public void Every_attack_class_reaches_the_hero_and_goes_back_to_its_pool_with_its_markers()
    {
        var gallery = mScene.Game.Find<AttackGallery>();
        var classes = Array.FindAll(typeof(AbstractAttack).Assembly.GetTypes(), type => type.IsSubclassOf(typeof(AbstractAttack)) && type.IsDefined(typeof(PoolElementDescriptorAttribute), false));
        Assert.Equal(45, classes.Length);
        foreach (var type in classes)
        {
            mScene.Place("the yard/thrower", 290);
            bool isHit = false;
            Hero.DamageTook += Note;
            gallery.Fire(type.Name);
            mScene.Game.RunUntil(() => gallery.CountLive() == 0, 8);
            Assert.True(isHit || Hero.IsImmobilized || SpawnerManager.SpawnedProps is [Puzzle_DavedTotem], $"{type.Name} did nothing");
            Assert.Empty(Live<AttackAim>());
            Assert.Empty(mThrower.AttacksInScene);
            Hero.DamageTook -= Note;
            SpawnerManager.DeactivateAll();
            mScene.Game.RunUntil(() => !Hero.IsInvulnerable && !Hero.IsImmobilized, 5);

            void Note(Character hero) => isHit = true;
        }
    }

    [Theory]
    [InlineData(10, 12)]
    [InlineData(30, 38)]
    [InlineData(2, 2)]
    public void The_owners_damage_buff_counts_and_halves_go_to_the_even_number(int damage, int real)
    {
        mThrower.BuffController.TryAddBuff(typeof(Buff_Damage), new BuffDatapack_PercentagePower(0.25f));
        var info = new AttackInfo_Enemy(DazeTypes.None) { BaseDamage = damage };
        Assert.Equal(real, AbstractAttack.Create<Attack_BoxCollider>(new(info, mOrigin, default, mThrower.Object, ENEMY_ATTACK))!.Hit.RealDamage);
    }

    [Theory]
    [InlineData(10, 10)]                                 // refused
    [InlineData(9, 1)]
    public void An_attack_of_a_dead_owner_hurts_the_hero_but_never_kills_him(int damage, int lifeLeft)
    {
        Hero.CurrentLife = 10;
        AbstractAttack.Create<Attack_BoxCollider>(new(new AttackInfo_Enemy(DazeTypes.None) { BaseDamage = damage }, Hero.Position, default, mThrower.Object, ENEMY_ATTACK));
        mThrower.OnDeath();
        Run(0.1f);
        Assert.Equal(lifeLeft, Hero.CurrentLife);
    }

    [Fact]
    public void A_slash_hurts_from_its_owner_to_its_front_in_all_eight_directions_and_not_behind()
    {
        var info = new AttackInfo_MainCharWeapons(DazeTypes.None) { BaseDamage = 1, AttackDuration = 0.2f, BaseAttackTranslation = 70 };
        var middle = Hero.Position + new Vector3(600, 0, 250);
        Hero.Position = middle;
        for (int i = 0; i < 8; i++)
        {
            var way = (i * MathF.PI / 4).Build3DDirection();
            float beyond = way.Z < -0.1f ? 370 : 240;            // southwards also heads are struck
            TestCharacter[] targets = [Target(middle + way * 50), Target(middle + way * 180), Target(middle + way * beyond), Target(middle - way * 60)];
            AbstractAttack.Create<Attack_Slash>(new(info, middle + way * 115 + Vector3.UnitY * 30, way, Hero.Object, PLAYER_ATTACK));
            Run(0.5f);
            Assert.Equal([1, 1, 0, 0], targets.Select(target => target.Blows.Count));
            foreach (var target in targets) target.Object.Destroy();
            Run(0.05f);
        }
    }

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void Lightning_strikes_whoever_still_stands_on_its_mark(bool leaves, int hits)
    {
        var target = Target(mOrigin + East(700));
        var storm = AbstractAttack.Create<Attack_LightningStorm>(new AttackDataPack_Timer(Blow(5), target.Position, default, null, PLAYER_ATTACK, 0.65f))!;
        Run(0.6f);
        Assert.Empty(target.Blows);
        if (leaves) target.Position += East(200);
        Run(0.1f);
        Assert.Equal(hits, target.Blows.Count);
        Assert.Equal(0.05f, mScene.TimeUntil(() => !storm.Object.Active), FRAME);
        Assert.Equal(hits, target.Blows.Count);
    }

    [Theory]
    [InlineData(200, 1, 250)]
    [InlineData(800, 1.6f, 640)]
    public void A_potion_flies_its_arc_and_hurts_only_for_a_moment_after_landing(float distance, float seconds, float peak)
    {
        var potion = AbstractAttack.Create<Attack_ExplosivePotion>(new AttackDatapack_SimulatedMovementAttack(Blow(), mOrigin, default, null, ENEMY_ATTACK, mOrigin + East(distance)))!;
        Run(seconds / 2);
        Assert.Equal(peak, potion.Projectile.Position.Y, 2f);
        Assert.Equal(seconds / 2, mScene.TimeUntil(() => potion.TriggerCollider.Enabled), FRAME);
        Assert.True(Vector3.Distance(mOrigin + East(distance), potion.Projectile.Position) < 1);
        Assert.Equal(0.25f, mScene.TimeUntil(() => !potion.Object.Active), FRAME);
    }

    [Fact]
    public void A_row_of_thorns_comes_in_its_places_and_times_and_each_hurts_for_a_while()
    {
        mScene.Protect();
        var info = new AttackInfo_Enemy(DazeTypes.None) { AttackDuration = 0.7f, DistanceOfOwner = 165 };
        var row = AbstractAttack.Create<Attack_ReleaseGroundSequence>(new AttackDataPack_SequenceAttack(info, mOrigin, Vector3.UnitX, null, ENEMY_ATTACK, 150, 7, 0.1f, null))!;
        var first = Live<Attack_ReleaseGround>().Single();
        Assert.Equal((mOrigin + East(100), true, false), (row.Object.Position, row.TriggerCollider.Enabled, first.TriggerCollider.Enabled));
        Run(0.1f);
        Assert.Equal((false, true), (row.TriggerCollider.Enabled, first.TriggerCollider.Enabled));
        Assert.Equal(0.267f, mScene.TimeUntil(() => !first.TriggerCollider.Enabled), FRAME);
        Assert.Equal(0.233f, mScene.TimeUntil(() => Live<Attack_ReleaseGround>().Count == 7), FRAME);
        Assert.Equal([165, 315, 465, 615, 765, 915, 1065], Live<Attack_ReleaseGround>().Select(one => MathF.Round(one.Object.Position.X - mOrigin.X)).NewOrderBy(x => x));
        Assert.Equal(0.1f, mScene.TimeUntil(() => !row.Object.Active), FRAME);
    }

    [Fact]
    public void A_row_of_one_is_one()
    {
        AbstractAttack.Create<Attack_ReleaseGroundSequence>(new AttackDataPack_SequenceAttack(Blow(1), mOrigin, Vector3.UnitX, null, ENEMY_ATTACK, 150, 1, 0.1f, null));
        Run(0.5f);
        Assert.Single(Live<Attack_ReleaseGround>());
    }

    [Fact]
    public void Each_saw_hits_three_times_even_if_its_last_use_was_cut_short()
    {
        var target = Target(mOrigin + East(700));
        foreach (var (seconds, hits) in new[] { (0.15f, 2), (0.15f, 2), (0.15f, 2), (1f, 3) })         // the pool holds three
        {
            target.Blows.Clear();
            target.CurrentLife = 100;
            AbstractAttack.Create<Attack_Saw>(new(Blow(seconds), target.Position + Vector3.UnitY * 50, Vector3.UnitX, null, PLAYER_ATTACK));
            Run(1.1f);
            Assert.Equal(hits, target.Blows.Count);
        }
    }

    [Theory]
    [InlineData(0.9f, 1)]
    [InlineData(0.7f, 0)]
    public void A_shockwave_spares_whoever_turns_vulnerable_behind_its_front(float shareOfRadius, int hits)
    {
        var wave = AbstractAttack.Create<Attack_Shockwave>(new(Blow(1), mOrigin + East(700), default, null, PLAYER_ATTACK))!;
        var target = Target(wave.Object.Position + East(wave.TriggerCollider.Bounds.Extents.X * shareOfRadius));
        target.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Roll, true);
        Run(0.1f);
        target.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Roll, false);
        Assert.Equal(hits, target.Blows.Count);
    }

    [Theory]
    [InlineData(315, true)]                              // in its last steps
    [InlineData(345, false)]
    public void A_shockwave_hurts_the_hero_to_its_end(float distance, bool isHit)
    {
        int life = Hero.CurrentLife;
        var info = new AttackInfo_Enemy(DazeTypes.None) { BaseDamage = 10, AttackInitialSize = 0.45f, AttackEndSize = 1.2f, AttackDuration = 0.3f };
        AbstractAttack.Create<Attack_Shockwave>(new(info, Hero.Position + East(distance), default, null, ENEMY_ATTACK));
        Run(0.4f);
        Assert.Equal(isHit, Hero.CurrentLife < life);
    }

    [Fact]
    public void Attacks_that_are_called_home_in_flight_leave_nothing_behind()
    {
        var big = new AttackInfo_Enemy(DazeTypes.None) { AttackInitialSize = 2.5f, AttackDuration = 20 };
        var crystal = AbstractAttack.Create<Attack_Projectile_CompanionCrystal>(new(big, mOrigin, Vector3.UnitX, mThrower.Object, ENEMY_ATTACK))!;
        var potion = AbstractAttack.Create<Attack_ExplosivePotion>(new AttackDatapack_SimulatedMovementAttack(Blow(), mOrigin, default, mThrower.Object, ENEMY_ATTACK, Hero.Position))!;
        Run(0.3f);
        crystal.ReturnToPool();
        potion.ReturnToPool();
        Assert.Equal((Vector3.One, false), (crystal.ObjectToScale.LocalScale, crystal.IsAttackRunning));
        Assert.Empty(mThrower.AttacksInScene);
        Assert.Empty(Live<AttackAim>());
        Run(1.5f);
        Assert.False(potion.TriggerCollider.Enabled);
    }

    // ---- shields

    private void HitShield(int damage) => mThrower.BuffController.CheckDamageInInvulnerable(new AttackInfo_MainCharWeapons(DazeTypes.None) { BaseDamage = damage });

    [Theory]
    [InlineData(0.2f, 150, 0)]                           // broken before it shows
    [InlineData(2, 150, 0.4f)]                           // after the clip of its breaking
    [InlineData(2, 10, 9.5f)]                            // 0.5 s to show, 10 s, and 1 s of fading
    [InlineData(11.1f, 10, 0.77f)]                       // flash and hit clip, then the rest of the fading
    public void A_magic_shield_ends_by_breaking_or_by_time(float hitAt, int damage, float lastsOn)
    {
        mThrower.BuffController.TryAddBuff(typeof(Buff_Shield), new BuffDatapack_Shield(150));
        Run(hitAt);
        HitShield(damage);
        Assert.Equal(lastsOn, mScene.TimeUntil(() => !mThrower.IsInvulnerable), 0.1f);
        Run(2);
        Assert.Null(mThrower.FindBelow<Shield>());
        Assert.Null(mThrower.FindBelow<ParticleEmitter>());
    }

    [Theory]
    [InlineData(0.2f)]                                   // before it is applied
    [InlineData(1)]
    public void A_crabs_shell_goes_with_its_last_point(float hitAt)
    {
        var shell = mScene.Game.World.Content.Template("Prefabs/Buffs/CrabShield_Default").Copy(mOrigin, mThrower.Object);
        int told = 0;
        mThrower.BuffController.TryAddBuff(typeof(Buff_CrabShield), new BuffDatapack_Shield(60), buffRemoved: () => told++);
        Run(hitAt);
        HitShield(59);
        Assert.True(mThrower.IsInvulnerable && shell.Active);
        HitShield(1);
        Run(1);
        Assert.False(mThrower.IsInvulnerable || shell.Active);
        Assert.Equal(1, told);
    }

    [Fact]
    public void The_bosss_shell_cracks_on_its_bar()
    {
        var shell = mScene.Game.World.Content.Template("Prefabs/Buffs/CrabShield_Boss").Copy(mOrigin, mThrower.Object);
        mThrower.BuffController.TryAddBuff(typeof(Buff_CrabShield), new BuffDatapack_Shield(700));
        foreach (var state in new[] { BigLifeBar.ShieldBarStates.Full, BigLifeBar.ShieldBarStates.Destroyed_Phase_1 })
        {
            Run(1);
            Assert.Equal(state, BigLifeBar.Instance.CurrentShieldState);
            HitShield(350);
        }
        Assert.Equal((BigLifeBar.ShieldBarStates.Destroyed, false), (BigLifeBar.Instance.CurrentShieldState, shell.Active));
    }

    [Theory]
    [InlineData(LobsterShield.LobsterShieldAnimationType.Activating, "Active")]
    [InlineData(LobsterShield.LobsterShieldAnimationType.Hit, "Active")]
    [InlineData(LobsterShield.LobsterShieldAnimationType.Desactivating, "Desactive")]
    public void The_lobsters_mirror_comes_to_rest_after_each_clip(LobsterShield.LobsterShieldAnimationType clip, string rest)
    {
        var mirror = mScene.Game.World.Content.Template("Prefabs/Buffs/LobsterShield").Copy(mOrigin, mThrower.Object);
        mirror.Find<LobsterShield>()!.PlayAnimation(clip);
        Run(0.05f);
        Assert.Equal($"{clip}", mirror.Find<Animator>()!.CurrentState);
        Run(2);
        Assert.Equal(rest, mirror.Find<Animator>()!.CurrentState);
    }
}
