using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using static AbstractAttackInfo;

/// <summary>Small zombie: swings from close by, charges from farther off, and springs up from the ground at a hero who stands over it.</summary>
[PoolElementDescriptor("zombie-small", 2, MapRegion.Tropical)]
public class Enemy_Zombie_Melee_Small : AbstractEnemy_DefaultBehaviour_Small
{
    protected virtual Type Tier => typeof(Tier1);

    protected override EnemyConfiguration CreateEnemyConfiguration() =>
        new() { MaxLife = DifficultyManager.INSTANCE.EnemyLife_Medium_Regular, AggressiveSpeed = 140, SurroundSpeed = 140, TierType = Tier };

    public override AudioID GetAudioID_Aggro => AudioID.Enemies_TropicalForest_Zombie_GenericSmall_Aggro;
    public override AudioID GetAudioID_Death => AudioID.Enemies_TropicalForest_Zombie_GenericSmall_Death;
    public override AudioID GetAudioID_Knockdown_Flying => AudioID.Enemies_TropicalForest_Zombie_GenericSmall_KnockHit;
    public override AudioID GetAudioID_PullByHook => AudioID.Enemies_TropicalForest_Zombie_GenericSmall_Fish;

    protected override Type GetSurroundingState() => typeof(GenericEnemyState_Surrounding_MoveBackwardMode);
    protected override Type GetKnockdownKnockedState() => typeof(ZombieMeleeSmallState_Knocked);
    protected override Type GetDamageStaggerState() => typeof(GenericEnemyState_DamageStagger_AggressiveIfTooCloseFollowUp);

    protected override IReadOnlyList<Type> GetStates_CharacterSpecific() =>
        [typeof(ZombieMeleeSmallState_CloseAttack), typeof(ZombieMeleeSmallState_RunningAttack), typeof(ZombieMeleeSmallState_RisingAttack)];

    protected override IAttackStarterState? SelectNextAttackStarter_Overridable() =>
        AttackStarterSelectorTemplates.SelectOneOutsideMinRangeConsideringPriorities(this, GetIAttackerStatesPrioritiesList());

    /// <summary>Where it walks after each attack.</summary>
    internal static StateDataPack_Enemy_ToMoveAround Retreat() => new(minAngle: 0, maxAngle: 135);

    internal static AttackInfo_Enemy Slash(int translation, int distance) =>
        new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 100, BaseAttackTranslation = translation, AttackDuration = 0.2f, DistanceOfOwner = distance };
}

public sealed class Enemy_Zombie_Melee_Small_DarkWoods : Enemy_Zombie_Melee_Small
{
    protected override Type Tier => typeof(Tier3);
}

public sealed class Enemy_Zombie_Melee_Small_Desert : Enemy_Zombie_Melee_Small
{
    protected override Type Tier => typeof(Tier4);
}

/// <summary>The ones that the chief of the mages summons in tens.</summary>
[PoolElementDescriptor("zombie-mini", 15, MapRegion.Desert)]
public sealed class Enemy_Zombie_Melee_Small_SpecialLevel431 : Enemy_Zombie_Melee_Small, ISpecialEnemy
{
    public SpecialEnemyStats Stats { get; } = new("MINIBOSS_ZOMBIE_DESERT_SPECIAL431_SMALL")
    {
        Speed = 2, Life = 0.5f, AttackSpeed = 1.3f, Wait = 0.5f, HasCinematicAnimation = false, UseISpecialAggroCategory = false,
    };

    protected override Type GetSurroundingState() => typeof(ZombieMeleeSmallSpecialLevel431State_Surround);
    protected override IReadOnlyList<Type> GetStates_CharacterSpecific() => [typeof(ZombieMeleeSmallSpecialLevel431State_CloseAttack)];
}

public class ZombieMeleeSmallState_CloseAttack(Character character) : AbstractEnemyState_Attacking_Melee<Attack_Slash>(character)
{
    public override int MaxRange => 200;
    protected override string GetAnimationName() => "Attack";
    protected override AudioID EnterSound => AudioID.Enemies_TropicalForest_Zombie_MeleeSmall_PreMeleeAttack;
    protected override AudioID GetAudioID_WeaponSwoosh => AudioID.Attack_Slash_Enemy_Melee_Medium;
    protected override int GetWeaponSwooshFrame() => 49;
    protected override int GetCreateAttackFrame() => 60;
    protected override MovementData CreateMovementData() => new(this, startFrame: 52, numberOfFrames: 15, translation: 100, downscaleTranslationIfCloserThanAttackRange: true);
    protected override AttackInfo_Enemy CreateAttackInfo() => Enemy_Zombie_Melee_Small.Slash(translation: 50, distance: 250);
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<GenericEnemyState_Surrounding>();
    protected override AbstractCharacterStateDataPack? GetDatapackToSendOnWaitTimeFinished() => Enemy_Zombie_Melee_Small.Retreat();
}

public sealed class ZombieMeleeSmallState_RunningAttack(Character character) : AbstractEnemyState_Attacking_Melee<Attack_Slash>(character)
{
    public override int MinRange => 350;
    public override int MaxRange => 500;
    protected override string GetAnimationName() => "RunAttack";
    protected override AudioID EnterSound => AudioID.Enemies_TropicalForest_Zombie_MeleeSmall_RunningAttack;
    protected override AudioID GetAudioID_WeaponSwoosh => AudioID.Attack_Slash_Enemy_Melee_Medium;
    protected override int? TryGetFrameToShowAttackWarningAt() => 10;
    protected override int GetWeaponSwooshFrame() => 62;
    protected override int GetCreateAttackFrame() => 68;
    protected override MovementData CreateMovementData() => new(this, startFrame: 10, numberOfFrames: 60, translation: 375, downscaleTranslationIfCloserThanAttackRange: true);
    protected override AttackInfo_Enemy CreateAttackInfo() => Enemy_Zombie_Melee_Small.Slash(translation: 80, distance: 165);
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<GenericEnemyState_Surrounding>();
    protected override AbstractCharacterStateDataPack GetDatapackToSendOnWaitTimeFinished() => Enemy_Zombie_Melee_Small.Retreat();
}

public sealed class ZombieMeleeSmallState_Knocked(Character character) : GenericEnemyState_Knockdown_Knocked(character)
{
    protected override Type GetStateToTransitionToOnWaitTimeFinished() =>
        mEnemy.IsTooCloseToMainChar() && mEnemy.GetStateByType(typeof(ZombieMeleeSmallState_RisingAttack)) is { } spring ? spring.GetType() : base.GetStateToTransitionToOnWaitTimeFinished();
}

public sealed class ZombieMeleeSmallState_RisingAttack(Character character) : AbstractEnemyState_AttackingWithoutStarter<Attack_Slash>(character)
{
    private const int FRAME_TO_BECOME_VULNERABLE = 56;

    private bool mIsHitInvulnerable;

    public override bool IsHitInvulnerable() => mIsHitInvulnerable;
    protected override string GetAnimationName() => "RisingAttack";
    protected override AudioID EnterSound => AudioID.Enemies_TropicalForest_Zombie_MeleeSmall_PreRisingAttack;
    protected override AudioID GetAudioID_WeaponSwoosh => AudioID.Attack_Slash_Enemy_Melee_Medium;
    protected override AggroCategories? GetUseHelperAttackStarterClass() => AggroCategories.SmallMelee;
    protected override int GetAttackRangeForAttacksWithoutAnAttackStarter() => 300;
    protected override int? TryGetFrameToShowAttackWarningAt() => 22;
    protected override int? TryGetFrameToHideAttackWarningAt() => 63;
    protected override int? TryGetFrameToSetStaggerableToFalse() => 0;
    protected override int? TryGetFrameToSetStaggerableToTrue() => FRAME_TO_BECOME_VULNERABLE;
    protected override int GetCreateAttackFrame() => 80;
    protected override MovementData CreateMovementData() => new(this, startFrame: 57, numberOfFrames: 30, translation: 105, downscaleTranslationIfCloserThanAttackRange: true);
    protected override AttackInfo_Enemy CreateAttackInfo() => Enemy_Zombie_Melee_Small.Slash(translation: 80, distance: 150);
    protected override List<FrameStampedAction> GetFrameStampedActions_Level2() => [.. base.GetFrameStampedActions_Level2(), new(FRAME_TO_BECOME_VULNERABLE, () => SetUntouchable(false))];
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<GenericEnemyState_Surrounding>();
    protected override AbstractCharacterStateDataPack GetDatapackToSendOnWaitTimeFinished() => Enemy_Zombie_Melee_Small.Retreat();

    public override bool TestStateEligibility(ref AbstractCharacterStateDataPack? dataPack, out Type? replacingStateType)
    {
        replacingStateType = base.TestStateEligibility(ref dataPack, out _) ? null : StateOf<AbstractEnemyState_Knockdown_Rising>();
        return replacingStateType is null;
    }

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        SetUntouchable(true);
    }

    private void SetUntouchable(bool value) => (mIsHitInvulnerable, CurrentHookInteractionState) = (value, value ? HookInteractionStates.Ignore : HookInteractionStates.Attach);
}

public sealed class ZombieMeleeSmallSpecialLevel431State_CloseAttack(Character character) : ZombieMeleeSmallState_CloseAttack(character)
{
    public override AggroCategories AggroCategory => AggroCategories.GnomeZombie;
}

public sealed class ZombieMeleeSmallSpecialLevel431State_Surround(Character character) : GenericEnemyState_Surrounding_MoveBackwardMode(character);
