using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using static AbstractAttackInfo;

/// <summary>Small warrior: shouts, leaps at the hero with a slash, and runs away.</summary>
[PoolElementDescriptor("warrior", 5, MapRegion.Tropical)]
public class Enemy_VovOza_Melee_Small : AbstractEnemy_DefaultBehaviour_Small
{
    protected override EnemyConfiguration CreateEnemyConfiguration() => new()
    {
        MaxLife = DifficultyManager.INSTANCE.EnemyLife_Medium_Regular,
        AggressiveSpeed = 200,                                   // units a second
        SurroundSpeed = 180,
    };

    public override AudioID GetAudioID_Aggro => AudioID.Enemies_TropicalForest_VovOza_GenericSmall_Aggro;
    public override AudioID GetAudioID_Death => AudioID.Enemies_TropicalForest_VovOza_GenericSmall_Death;
    public override AudioID GetAudioID_Knockdown_Flying => AudioID.Enemies_TropicalForest_VovOza_GenericSmall_KnockHit;
    public override AudioID GetAudioID_PullByHook => AudioID.Enemies_TropicalForest_VovOza_GenericSmall_Fish;

    protected override Type GetDamageStaggerState() => typeof(GenericEnemyState_DamageStagger_RunAwayIfTooCloseFollowUp);
    protected override Type GetKnockdownRisingState() => typeof(GenericEnemyState_Knockdown_Rising_RunAwayFollowUp);
    protected override Type GetFishingStunnedState() => typeof(GenericEnemyState_FishingStun_RunningAwayFollowUp);

    protected override IReadOnlyList<Type> GetStates_CharacterSpecific() =>
        [typeof(VovOzaMeleeSmallState_PreAttackWait), typeof(VovOzaMeleeSmallState_Attacking), typeof(GenericEnemyState_RunningAway)];
}

/// <summary>The ones that the great shaman summons.</summary>
[PoolElementDescriptor("warrior-corrupted", 2, MapRegion.Tropical)]
public sealed class Enemy_VovOza_Melee_Small_Corrupted : Enemy_VovOza_Melee_Small;

public sealed class VovOzaMeleeSmallState_PreAttackWait(Character character) : AbstractEnemyState_PreAttack_Melee(character)
{
    public override int MaxRange => 300;                         // units
    protected override string GetAnimationName() => "AttackSpecial_Pre";
    protected override AudioID EnterSound => AudioID.Enemies_TropicalForest_VovOza_MeleeSmall_PreAttackShout;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<VovOzaMeleeSmallState_Attacking>();
}

public sealed class VovOzaMeleeSmallState_Attacking(Character character) : AbstractEnemyState_AttackingWithoutStarter<Attack_Slash>(character)
{
    protected override string GetAnimationName() => "AttackSpecial_Jump";
    protected override AudioID EnterSound => AudioID.Enemies_TropicalForest_VovOza_MeleeSmall_AttackShout;
    protected override AudioID GetAudioID_WeaponSwoosh => AudioID.Attack_Slash_Enemy_Melee_Medium;
    protected override bool UsePreCalculatedDirectionIfItExists() => true;
    protected override int GetWeaponSwooshFrame() => 14;
    protected override int GetCreateAttackFrame() => 17;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<GenericEnemyState_RunningAway>();

    protected override MovementData CreateMovementData() =>
        new(this, startFrame: 0, numberOfFrames: 27, translation: 240, downscaleTranslationIfCloserThanAttackRange: true);

    protected override AttackInfo_Enemy CreateAttackInfo() =>
        new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 100, BaseAttackTranslation = 80, AttackDuration = 0.2f, DistanceOfOwner = 150 };
}
