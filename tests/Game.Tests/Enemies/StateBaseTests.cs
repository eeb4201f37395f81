using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using static AbstractAttackInfo;

namespace Corvane.Game.Tests.Enemies;

/// <summary>The bases of shields, shots, dashes, jumps, summons and drains, on an invented enemy that knows them all.</summary>
public sealed class StateBaseTests : IDisposable
{
    private const float TWO_FRAMES = 0.035f;                     // seconds

    public sealed class Juggler : AbstractEnemy_DefaultBehaviour_Small_Shield, ISummonerEnemy
    {
        public int MaxAliveSummonedEnemies => 2;
        public List<AbstractEnemy> CurrentlySummonedEnemies { get; } = [];
        public void OnEnemySummoned(AbstractEnemy enemy) => CurrentlySummonedEnemies.Add(enemy);

        public override AudioID GetAudioID_Aggro => AudioID.Default;
        public override AudioID GetAudioID_Death => AudioID.Default;
        protected override float TIME_BEFORE_RESTORE_STAMINA => 2;
        protected override float MAX_STAMINA => 100;
        protected override float STAMINA_INCREASED_PER_STEP => 10;
        protected override EnemyConfiguration CreateEnemyConfiguration() => new() { MaxLife = 200, AggressiveSpeed = 200, SurroundSpeed = 200 };
        protected override Type GetStateWhenDefending() => typeof(Block);
        protected override Type GetStateWhenFinishedStamina() => GetStateTypeOfType<AbstractEnemyState_FishingStun>();
        protected override IReadOnlyList<Type> GetStates_CharacterSpecific() => [typeof(Block), typeof(Shot), typeof(Dash), typeof(Jump), typeof(Summon), typeof(Drain)];
        protected override IAttackStarterState SelectNextAttackStarter_Overridable() => GetState<Shot>();
    }

    public sealed class Block(Character character) : GenericEnemyState_Defending(character)
    {
        protected override string GetAnimationName() => "Damage";
    }

    public sealed class Shot(Character character) : AbstractEnemyState_Attacking_Ranged<Attack_Projectile_Spike>(character)
    {
        protected override string GetAnimationName() => "AttackSpecial_Jump";
        protected override int GetCreateAttackFrame() => 40;
        protected override Vector3 ProjectileExitPosition => mEnemy.Position + new Vector3(0, 90, 0);
        protected override AttackInfo_Enemy CreateAttackInfo() => new(DazeTypes.Daze) { BaseDamage = 50, BaseAttackTranslation = 900, AttackDuration = 1 };
    }

    public sealed class Dash(Character character) : AbstractEnemyState_AttackingWithoutStarter_Dash<Attack_BatCharge>(character)
    {
        protected override string GetAnimationName() => "Walk";
        protected override float GetDashSpeed() => 800;
        protected override SceneObject GetAttackOwner() => mEnemy.CombatColliderContainer.Object;
        protected override AudioID GetAudioID_DashAttack => AudioID.Default;
        protected override AggroCategories? GetUseHelperAttackStarterClass() => AggroCategories.SmallMelee;
        protected override int GetAttackRangeForAttacksWithoutAnAttackStarter() => 500;
        protected override AttackInfo_Enemy CreateAttackInfo() => new(DazeTypes.Daze) { BaseDamage = 50 };
    }

    public sealed class Jump(Character character) : AbstractEnemyState_JumpingBack(character)
    {
        protected override string GetAnimationName() => "Fall";
        protected override SceneObject GetJumpingGameObject() => mEnemy.Object.Child("figure")!;
        protected override AudioID GetAudioID_StartJump => AudioID.Default;
    }

    public sealed class Summon(Character character) : AbstractEnemyState_Summoning(character)
    {
        protected override string GetAnimationName() => "Rise";
        protected override Type SummonedEnemyType => typeof(Enemy_Slug_Regular);
        protected override ParticleAlias ParticleSummon => ParticleAlias.ParticlesSlugSummon;
        protected override int NumberOfSummons => 3;
        protected override int GetSummonFrame() => 60;           // after the end of its clip
        protected override float GetTargetTime() => 1.5f;
    }

    public sealed class Drain(Character character) : AbstractEnemyState_Lifesteal(character)
    {
        protected override string GetAnimationName() => "LifestealLoop";         // which the drawing hasn't
        protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) => mAnimationName = null;
        protected override AttackInfo_Enemy AttackInfo { get; } = new(DazeTypes.None) { BaseDamage = 10 };
        protected override float TIME_TO_FIRST_HIT => 1;
        protected override float TIME_BETWEEN_HIT => 0.5f;
        protected override SceneObject LifeStealDestiny() => mEnemy.Object;
        protected override AggroCategories? GetUseHelperAttackStarterClass() => AggroCategories.Support;
    }

    private readonly Ring mRing = new();

    public void Dispose() => mRing.Dispose();

    private Juggler Place(float east, Type state)
    {
        var body = mRing.Game.World.Content.Template("gallery foe body").Copy(mRing.Hero.Position + new Vector3(east, 0, 0));
        var juggler = body.Add<Juggler>();
        juggler.LifetimeController.InvokeOnActivate();
        juggler.IsCurrentlyPassive = true;
        mRing.Game.Run(0.1f);
        juggler.StateMachine.SetState(state, null);
        return juggler;
    }

    [Fact]
    public void The_check_names_a_missing_clip_and_one_that_ends_too_early()
    {
        var mistakes = new List<string>();
        Place(400, typeof(Block)).CheckClips(mistakes.Add);
        Assert.Equal(["Summon acts at frame 60, but its clip \"Rise\" ends at frame 52", "Drain plays the clip \"LifestealLoop\", which its drawing hasn't"], mistakes);
    }

    [Fact]
    public void A_shield_blocks_hits_and_the_hook_until_its_stamina_is_used_up()
    {
        var juggler = Place(200, typeof(GenericEnemyState_WaitAndDecide));
        Assert.False(mRing.Hit(juggler, 60));
        Assert.Equal((typeof(Block), 40, HookInteractionStates.Obstruct), (juggler.StateMachine.CurrentStateType, juggler.Stamina!.GetStamina(), juggler.GetCurrentHookInteractionState()));
        juggler.OnDidHitByHook(default);                         // counts like the last blow of his combo
        Assert.Equal((200, HookInteractionStates.Attach), (juggler.CurrentLife, juggler.GetCurrentHookInteractionState()));
        Assert.True(mRing.Hit(juggler, 60));
    }

    [Fact]
    public void A_shooter_who_is_too_near_backs_off_before_it_shoots()
    {
        var juggler = Place(150, typeof(GenericEnemyState_Aggressive));
        int life = mRing.Hero.CurrentLife;
        mRing.RunUntil<Shot>(juggler);
        Assert.InRange(juggler.GetDifferenceVectorFromCharacter(mRing.Hero).Length(), 300, 320);
        mRing.SecondsUntil(() => mRing.Hero.CurrentLife < life, 2);
    }

    [Fact]
    public void A_dash_goes_through_the_hero_and_is_shortened_when_he_is_near()
    {
        var juggler = Place(400, typeof(Dash));
        float from = juggler.Position.X;
        mRing.Game.Run(0.05f);
        Assert.False(juggler.StateMachine.IsCurrentlyStaggerable());
        Assert.Equal(0.95f, mRing.RunUntil<GenericEnemyState_WaitAndDecide>(juggler), TWO_FRAMES);
        mRing.Game.Run(0.05f);
        Assert.Equal(640, from - juggler.Position.X, 1f);
    }

    [Fact]
    public void A_jump_lands_at_shooting_distance()
    {
        var juggler = Place(100, typeof(Jump));
        var figure = juggler.Object.Child("figure")!;
        float peak = 0;
        mRing.SecondsUntil(() =>
        {
            peak = MathF.Max(peak, figure.Position.Y);
            return juggler.StateMachine.CurrentState is not Jump;
        });
        Assert.Equal(167, peak, 2f);
        Assert.Equal(500, juggler.Position.X - mRing.Hero.Position.X, 1f);
        Assert.Equal((0, true), (figure.Position.Y, juggler.SceneColliderContainer.Collider.Enabled));
    }

    [Fact]
    public void Summons_come_apart_and_no_more_than_may_live()
    {
        var juggler = Place(600, typeof(Summon));
        mRing.SecondsUntil(() => juggler.CurrentlySummonedEnemies.Count > 0);
        Assert.Equal(2, juggler.CurrentlySummonedEnemies.Count);
        Assert.True(Vector3.Distance(juggler.CurrentlySummonedEnemies[0].Position, juggler.CurrentlySummonedEnemies[1].Position) >= 150);
    }

    [Fact]
    public void A_drain_ticks_until_its_state_ends()
    {
        int life = mRing.Hero.CurrentLife;
        var juggler = Place(400, typeof(Drain));
        mRing.Game.Run(2.2f);
        juggler.OnCouldNotPull(5);
        mRing.Game.Run(2);
        Assert.Equal(30, life - mRing.Hero.CurrentLife);
    }
}
