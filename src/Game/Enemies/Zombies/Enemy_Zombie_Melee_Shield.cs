using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using static AbstractAttackInfo;

/// <summary>Shield zombie: blocks until its stamina runs out, but is open while it strikes.</summary>
public sealed class Enemy_Zombie_Melee_Shield : AbstractEnemy_DefaultBehaviour_Small_Shield
{
    protected override EnemyConfiguration CreateEnemyConfiguration() =>
        new() { MaxLife = DifficultyManager.INSTANCE.EnemyLife_Medium_Weak, AggressiveSpeed = 140, SurroundSpeed = 140, TierType = typeof(Tier3) };

    protected override float TIME_BEFORE_RESTORE_STAMINA => 2;
    protected override float MAX_STAMINA => 270;
    protected override float STAMINA_INCREASED_PER_STEP => 10;

    public override AudioID GetAudioID_Aggro => AudioID.Enemies_TropicalForest_Zombie_GenericSmall_Aggro;
    public override AudioID GetAudioID_Death => AudioID.Enemies_TropicalForest_Zombie_GenericSmall_Death;
    public override AudioID GetAudioID_Knockdown_Flying => AudioID.Enemies_TropicalForest_Zombie_GenericSmall_KnockHit;
    public override AudioID GetAudioID_PullByHook => AudioID.Enemies_TropicalForest_Zombie_GenericSmall_Fish;

    protected override Type GetSurroundingState() => typeof(GenericEnemyState_Surrounding_MoveBackwardMode);
    protected override Type GetStateWhenDefending() => typeof(ZombieMeleeShieldState_Defending);
    protected override Type GetStateWhenFinishedStamina() => typeof(ZombieMeleeShieldState_FinishedStamina);
    protected override IReadOnlyList<Type> GetStates_CharacterSpecific() => [typeof(ZombieMeleeShieldState_AttackShield), GetStateWhenDefending(), GetStateWhenFinishedStamina()];

    protected override bool IsShieldDown => base.IsShieldDown || StateMachine.CurrentState is ZombieMeleeShieldState_AttackShield or ZombieMeleeShieldState_FinishedStamina;
}

public sealed class ZombieMeleeShieldState_AttackShield(Character character) : AbstractEnemyState_Attacking_Melee<Attack_Slash>(character)
{
    public override int MaxRange => 200;
    protected override string GetAnimationName() => "AttackShield";
    protected override AudioID EnterSound => AudioID.Enemies_DarkForest_Zombie_MeleeShield_PreAttack;
    protected override int GetCreateAttackFrame() => 70;
    protected override MovementData CreateMovementData() => new(this, startFrame: 60, numberOfFrames: 15, translation: 100, downscaleTranslationIfCloserThanAttackRange: true);

    protected override AttackInfo_Enemy CreateAttackInfo() =>
        new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 100, BaseAttackTranslation = 80, AttackDuration = 0.2f, DistanceOfOwner = 150 };
}

public sealed class ZombieMeleeShieldState_Defending(Character character) : GenericEnemyState_Defending(character)
{
    protected override AudioID EnterSound => AudioID.Enemies_DarkForest_Zombie_MeleeShield_Defense;
}

public sealed class ZombieMeleeShieldState_FinishedStamina(Character character) : GenericEnemyState_FinishedStamina(character)
{
    protected override AudioID EnterSound => AudioID.Enemies_DarkForest_Zombie_MeleeShield_DefenseBreak;
}
