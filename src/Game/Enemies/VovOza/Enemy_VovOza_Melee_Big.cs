using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using static AbstractAttackInfo;

/// <summary>Big warrior: plods up to the hero for one slow blow of his axe, which nothing interrupts.</summary>
[PoolElementDescriptor("warrior-big", 2, MapRegion.Tropical)]
public class Enemy_VovOza_Melee_Big : AbstractEnemy_DefaultBehaviour_Big
{
    protected override EnemyConfiguration CreateEnemyConfiguration() => new()
    {
        MaxLife = DifficultyManager.INSTANCE.EnemyLife_Big,
        AggressiveSpeed = 120,                                   // units a second
        SurroundSpeed = 120,
    };

    public override AudioID GetAudioID_Aggro => AudioID.Enemies_TropicalForest_VovOza_GenericBig_Aggro;
    public override AudioID GetAudioID_Death => AudioID.Enemies_TropicalForest_VovOza_GenericBig_Death;

    protected override Type GetSurroundingState() => typeof(VovOzaMeleeBigState_Surrounding_MoveBackwardMode);
    protected virtual Type GetAttackingStateType() => typeof(VovOzaMeleeBigState_Attacking);
    protected override IReadOnlyList<Type> GetStates_CharacterSpecific() => [GetAttackingStateType()];
}

public class Enemy_VovOza_Melee_Big_LeaderQuest : Enemy_VovOza_Melee_Big, ISpecialEnemy
{
    internal static readonly SpecialEnemyStats Leader = new("MINIBOSS_VOVOZA_LEADER_QUEST") { Speed = 1.3f, Life = 3, AttackSpeed = 1.2f, Wait = 0.75f };

    public virtual SpecialEnemyStats Stats => Leader;
}

public sealed class Enemy_VovOza_Melee_Big_LeaderQuest_Variant_Area_1_5 : Enemy_VovOza_Melee_Big_LeaderQuest
{
    public override SpecialEnemyStats Stats { get; } = Leader with { NameKey = "MINIBOSS_VOVOZA_SPECIAL_AREA_1_5" };
}

public sealed class Enemy_VovOza_Melee_Big_Special_Area_1_3 : Enemy_VovOza_Melee_Big, ISpecialEnemy
{
    public SpecialEnemyStats Stats { get; } = Enemy_VovOza_Melee_Big_LeaderQuest.Leader with { NameKey = "MINIBOSS_VOVOZA_SPECIAL_AREA_1_3" };
}

public sealed class Enemy_VovOza_Melee_Big_Prison : Enemy_VovOza_Melee_Big, ISpecialEnemy
{
    public SpecialEnemyStats Stats { get; } = Enemy_VovOza_Melee_Big_LeaderQuest.Leader with { Life = 2, Wait = 1, HasCinematicAnimation = false };
}

public class VovOzaMeleeBigState_Attacking(Character character) : AbstractEnemyState_Attacking_Melee_Massive<Attack_Slash>(character)
{
    public override int MaxRange => 200;                         // units
    protected override string GetAnimationName() => "AttackAxe";
    protected override AudioID EnterSound => AudioID.Enemies_TropicalForest_VovOza_MeleeBig_PreAttack;
    protected override AudioID GetAudioID_WeaponSwoosh => AudioID.Attack_Slash_Enemy_Melee_Medium;
    protected override int GetWeaponSwooshFrame() => 50;
    protected override int GetCreateAttackFrame() => 60;

    protected override MovementData CreateMovementData() =>
        new(this, startFrame: 53, numberOfFrames: 10, translation: 75, downscaleTranslationIfCloserThanAttackRange: true);

    protected override AttackInfo_Enemy CreateAttackInfo() => new(DazeTypes.Knockdown, Interactors.PropInteractor)
    {
        BaseDamage = 100, AttackInitialSize = 1.25f, BaseAttackTranslation = 80, AttackDuration = 0.2f, DistanceOfOwner = 180,
    };
}

public sealed class VovOzaMeleeBigState_Surrounding_MoveBackwardMode(Character character) : GenericEnemyState_BigEnemy_Surrounding_MoveBackwardMode(character)
{
    protected override AbstractCharacterStateDataPack GetDatapackToSendOnFinishedRunningAway() => new StateDataPack_Enemy_ToWaitAndDecide(waitTime: 1, dontAttackRightAwayIfInRange: false);
}
