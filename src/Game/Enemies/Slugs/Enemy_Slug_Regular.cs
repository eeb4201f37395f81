using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using vorel.Corvane.VelocityProviders;
using static AbstractAttackInfo;

/// <summary>Slug: lurches towards the hero in short hops, pauses, and lunges. Blows only stagger it.</summary>
[PoolElementDescriptor("slug", 6, MapRegion.Tropical)]
public class Enemy_Slug_Regular : AbstractEnemy
{
    [Content("carries the attack during a lunge")] public SceneObject AttackColliderParent { get; private set; } = null!;

    protected override EnemyConfiguration CreateEnemyConfiguration() => new() { MaxLife = DifficultyManager.INSTANCE.EnemyLife_Small_Weak };

    public override bool HasKnockdown() => false;

    public override AudioID GetAudioID_Aggro => AudioID.Enemies_TropicalForest_Slug_Generic_Aggro;
    public override AudioID GetAudioID_Death => AudioID.Enemies_TropicalForest_Slug_Generic_Death;
    public override AudioID GetAudioID_TakeHit => AudioID.Enemies_TropicalForest_Slug_Generic_Hit;
    public override AudioID GetAudioID_PullByHook => AudioID.Enemies_TropicalForest_Slug_Generic_Fish;

    protected override IReadOnlyList<Type> GetCharacterStates() =>
    [
        typeof(SlugState_DamagePause), typeof(GenericEnemyState_Dead), typeof(SlugState_DamageStagger), typeof(SlugState_Stunned),
        typeof(SlugState_Idle), typeof(SlugState_Aggressive), typeof(SlugState_WaitAndDecide), GetAttackState(),
    ];

    protected virtual Type GetAttackState() => typeof(SlugState_Attack);

    protected override IReadOnlyList<RangeData> GetSpecificRangeDataList() => [new("SlugAttack", 200 * 200)];
    protected override Type GetStateToTransitionToOn_NON_AggressiveChallengeRoomSummon() => GetStateTypeOfType<SlugState_Aggressive>();
    protected override Type GetStateToTransitionToOn_AGGRESSIVE_ChallengeRoomSummon() => GetStateTypeOfType<SlugState_Aggressive>();
}

/// <summary>The first enemy of the game. It hurts the same on every difficulty.</summary>
[PoolElementDescriptor("slug-tutorial", 2, MapRegion.Tropical)]
public sealed class Enemy_Slug_Regular_Tutorial : Enemy_Slug_Regular, ISpecialEnemy
{
    public SpecialEnemyStats Stats { get; } = new("ENEMY_SLUG") { Damage = 2, HasCinematicAnimation = false, UseISpecialAggroCategory = false };

    protected override Type GetAttackState() => typeof(SlugState_Attack_Tutorial);
}

public sealed class SlugState_Idle(Character character) : GenericEnemyState_Idle(character);

/// <summary>One hop along the path to the hero.</summary>
public sealed class SlugState_Aggressive(Character character) : AbstractEnemyState_Aggressive(character)
{
    private const int MOVEMENT_START_FRAME = 15, STATE_FRAMES = 40;
    private const float DISTANCE_TO_TRAVEL = 100;                // units
    private const float MOVEMENT_SPEED = 240;                    // units a second

    protected override string GetAnimationName() => "Moving";
    protected override bool GetShouldLoopAnimation() => false;
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(MOVEMENT_START_FRAME, Hop), new(STATE_FRAMES, Finish)];
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<SlugState_WaitAndDecide>();

    // A summon's wait time would cut the hop short.
    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack) => base.OnStateActivated_Overridable(null);

    private void Hop()
    {
        if (!mEnemy.CalculateNavMeshPath(Hero.Position) || mEnemy.DirectionAlongPath == default)
        {
            Finish();
            return;
        }
        var hop = new FixedFollowerVelocityProvider(MOVEMENT_SPEED, mEnemy.Position, mEnemy.Position + mEnemy.DirectionAlongPath * DISTANCE_TO_TRAVEL);
        mEnemy.MoveToPosition(hop, null, enforceDirection: false, applyDistortionInVelocity: true);
        mEnemy.LookTo(mEnemy.DirectionAlongPath);
    }

    private void Finish() => Send(eStateMachineMessage.WaitTimeFinished);
}

public sealed class SlugState_WaitAndDecide(Character character) : AbstractEnemyState_WaitAndDecide(character)
{
    private bool IsLungeInReach => mEnemy.GetIsAttackWithinRange<SlugState_Attack>();

    protected override string GetAnimationName() => "Idle";
    protected override float GetTargetTime() => IsLungeInReach ? 0.5f : 0;       // seconds
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => IsLungeInReach ? StateOf<SlugState_Attack>() : StateOf<AbstractEnemyState_Aggressive>();
}

public class SlugState_Attack(Character character) : AbstractEnemyState_Attacking_Melee<Attack_ImmovableInvisible>(character)
{
    private const int LUNGE_FRAME = 40;
    private const double LONGEST_YIELD = 30;                     // seconds; who gets no turn for other reasons must not hold it up for ever

    private double mBeganAt = double.MinValue;

    public override int MaxRange => 250;                         // units

    protected override string GetAnimationName() => "Attack";
    protected override AudioID EnterSound => AudioID.Enemies_TropicalForest_Slug_Generic_PreAttack;
    protected override AudioID GetAudioID_CreateAttack => AudioID.Enemies_TropicalForest_Slug_Generic_Attack;
    protected override int GetDetermineAttackDirectionFrame() => 35;
    protected override int? TryGetFrameToHideAttackWarningAt() => LUNGE_FRAME;
    protected override int GetCreateAttackFrame() => LUNGE_FRAME;

    protected override MovementData CreateMovementData() =>
        new(this, startFrame: LUNGE_FRAME, numberOfFrames: 26, translation: 250, downscaleTranslationIfCloserThanAttackRange: false);

    protected override AttackInfo_Enemy CreateAttackInfo() => new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 50, AttackDuration = 1 / 3f };
    protected override AttackDataPack GetAttackDataPack() => RidingDataPack(((Enemy_Slug_Regular)mEnemy).AttackColliderParent);

    protected override bool TryBegin(AbstractCharacterStateDataPack? dataPack) => !IsYielding() && base.TryBegin(dataPack);

    /// <summary>It lunges again every second, without a chase: whoever needs one would never get a turn. So each of them gets one between two lunges.</summary>
    private bool IsYielding()
    {
        if (Clock.Now - mBeganAt > LONGEST_YIELD) return false;
        foreach (var enemy in ActiveEnemiesManager.VisibleEnemies)
            if (enemy.GetStateByType(typeof(GenericEnemyState_Aggressive)) is GenericEnemyState_Aggressive chase && chase.IsOwedTurnSince(mBeganAt, AggroCategory)) return true;
        return false;
    }

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        mBeganAt = Clock.Now;
    }

    protected override void OnStateDeactivated_Overridable()
    {
        RemoveAttack();
        base.OnStateDeactivated_Overridable();
    }
}

public sealed class SlugState_Attack_Tutorial(Character character) : SlugState_Attack(character)
{
    protected override AttackInfo_Enemy CreateAttackInfo()
    {
        var info = base.CreateAttackInfo();
        info.IsAttackAffectedByDifficulty = false;
        return info;
    }
}

public sealed class SlugState_DamagePause(Character character) : GenericEnemyState_DamagePause(character)
{
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0.2f;         // seconds
}

public sealed class SlugState_DamageStagger(Character character) : AbstractEnemyState_DamageStagger(character)
{
    protected override Type GetStateToTransitionToOnDamageKnockbackFinished() => StateOf<SlugState_WaitAndDecide>();
}

public sealed class SlugState_Stunned(Character character) : AbstractEnemyState_FishingStun(character)
{
    protected override Type GetStateToTransitionToOnPostPullingStunEnded() => StateOf<SlugState_WaitAndDecide>();
}
