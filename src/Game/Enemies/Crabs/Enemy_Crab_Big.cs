using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using static AbstractAttackInfo;

/// <summary>Big crab: closes in for a combo of its claws, or sends a row of spikes through the ground, and rests after each.</summary>
[PoolElementDescriptor("crab", 2, MapRegion.Swamp)]
public class Enemy_Crab_Big : AbstractEnemy_DefaultBehaviour_Big
{
    private const int SHIELD_LIFE = 60;

    protected override EnemyConfiguration CreateEnemyConfiguration() => new()
    {
        MaxLife = DifficultyManager.INSTANCE.EnemyLife_Big,
        AggressiveSpeed = 100,                                   // units a second
        SurroundSpeed = 100,
        TierType = typeof(Tier2),
    };

    protected override float AlertLocalPositionVertical => 141;  // units
    protected override float AlertSizeMultiplier => 1.3f;

    public override AudioID GetAudioID_Aggro => AudioID.Enemies_Swamp_Crab_Big_Aggro;
    public override AudioID GetAudioID_Death => AudioID.Enemies_Swamp_Crab_Big_Death;

    protected override Type GetIdleState() => typeof(CrabBigState_Idle);
    protected override Type GetAggressiveState() => typeof(CrabBigState_Aggressive);
    protected override Type GetWaitAndDecideState() => typeof(CrabBigState_WaitAndDecide);
    protected override Type GetSurroundingState() => typeof(CrabBigState_Surrounding_MoveBackwardMode);
    protected virtual Type GetComboAttackType() => typeof(CrabBigState_ComboAttack_Double);
    protected override IReadOnlyList<Type> GetStates_CharacterSpecific() => [GetComboAttackType(), typeof(CrabBigState_SequenceGroundAttack), typeof(CrabBigState_PosAttackWait)];

    protected override IAttackStarterState? SelectNextAttackStarter_Overridable() =>
        AttackStarterSelectorTemplates.SelectOneOutsideMinRangeConsideringPriorities(this, GetIAttackerStatesPrioritiesList());

    // ---- its shell

    protected override IReadOnlyList<EnemyInitialBuffConfig> GetInitialBuffs() => [new(typeof(Buff_CrabShield), new BuffDatapack_Shield(SHIELD_LIFE))];
    public override HookInteractionStates GetCurrentHookInteractionState() => this.HasShell() ? HookInteractionStates.Obstruct : base.GetCurrentHookInteractionState();
    public override bool IsFake() => !this.HasShell();

    protected override void OnActivate()
    {
        base.OnActivate();
        this.RefreshShell();
    }
}

public sealed class Enemy_Crab_Big_CaronteMinion : Enemy_Crab_Big, ISpecialEnemy
{
    public SpecialEnemyStats Stats { get; } = new("MINIBOSS_CRAB_BIG_SPECIAL_AREA_2_3") { Speed = 1.3f, Life = 3, Damage = 1.25f, Wait = 0.75f };

    protected override Type GetComboAttackType() => typeof(CrabBigState_ComboAttack_Triple);
}

public sealed class Enemy_Crab_Big_Prison : Enemy_Crab_Big, ISpecialEnemy
{
    public SpecialEnemyStats Stats { get; } = new("MINIBOSS_CARONTE_MINION") { Speed = 1.3f, Life = 1.5f, HasCinematicAnimation = false };
}

public static class CrabShell
{
    public static bool HasShell(this AbstractEnemy crab) => crab.BuffController && crab.BuffController.CheckIfBuffIsApplied(typeof(Buff_CrabShield));

    /// <summary>Crabs are drawn with their shell, also those that begin without one.</summary>
    public static void RefreshShell(this AbstractEnemy crab) => crab.FindBelow<AbstractCrabShield>(inactiveToo: true)?.Show(crab.HasShell());
}

// ---- moving and waiting

public sealed class CrabBigState_Idle(Character character) : GenericEnemyState_BigEnemy_Idle(character)
{
    protected override bool HasSpriteToChange() => true;
}

public sealed class CrabBigState_Aggressive(Character character) : GenericEnemyState_BigEnemy_Aggressive(character)
{
    protected override float GetMovementSpeedMultiplier() => base.GetMovementSpeedMultiplier() * 1.5f;
}

public sealed class CrabBigState_WaitAndDecide(Character character) : GenericEnemyState_BigEnemy_WaitAndDecide(character)
{
    protected override bool HasSpriteToChange() => true;
}

public sealed class CrabBigState_Surrounding_MoveBackwardMode(Character character) : GenericEnemyState_BigEnemy_Surrounding(character)
{
    protected override string GetAnimationName() => "Walk";
    protected override AbstractCharacterStateDataPack GetDatapackToSendOnFinishedRunningAway() => new StateDataPack_Enemy_ToWaitAndDecide(waitTime: 1, dontAttackRightAwayIfInRange: false);
}

public class CrabBigState_PosAttackWait(Character character) : AbstractEnemyState_Waiting(character)
{
    protected override string GetAnimationName() => "Idle";
    protected override bool GetShouldLoopAnimation() => true;
    protected override bool HasSpriteToChange() => true;
    protected override float GetTargetTime() => 1;               // seconds
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<AbstractEnemyState_Aggressive>();
}

// ---- attacks

public abstract class AbstractCrabBigState_ComboAttack(Character character) : AbstractEnemyState_ComboAttack_Melee_Massive(character)
{
    protected override AudioID EnterSound => AudioID.Enemies_Swamp_Crab_Big_PreMeleeAttackGrunt;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<CrabBigState_PosAttackWait>();

    protected override AttackInfo_Enemy CreateAttackInfo() => new(DazeTypes.Knockdown, Interactors.PropInteractor)
    {
        BaseDamage = 100, AttackInitialSize = 1.25f, BaseAttackTranslation = 80, AttackDuration = 0.2f, DistanceOfOwner = 200,
    };
}

public sealed class CrabBigState_ComboAttack_Double(Character character) : AbstractCrabBigState_ComboAttack(character)
{
    protected override string GetAnimationName() => "Combo_Double";
    protected override List<MovementAndAttackFramePair> GetMovementAndAttackFramesList() => [new(50, 58, translation: 50), new(86, 94, translation: 75)];
}

public sealed class CrabBigState_ComboAttack_Triple(Character character) : AbstractCrabBigState_ComboAttack(character)
{
    protected override string GetAnimationName() => "Combo_Triple";
    protected override List<MovementAndAttackFramePair> GetMovementAndAttackFramesList() => [new(50, 58, translation: 50), new(91, 99, translation: 75), new(130, 139, translation: 100)];
}

public sealed class CrabBigState_SequenceGroundAttack(Character character) : AbstractEnemyState_Attacking_Melee_Massive<Attack_ReleaseGroundSequence>(character)
{
    private const float DISTANCE_BETWEEN_ATTACKS = 150;          // units
    private const float TIME_BETWEEN_ATTACKS = 0.1f;             // seconds
    private const uint NUMBER_OF_ATTACKS = 7;

    public override int MaxRange => 600;                         // units
    protected override string GetAnimationName() => "Area";
    protected override AudioID EnterSound => AudioID.Enemies_Swamp_Crab_Big_PreSpikeAttackGrunt;
    protected override int GetDetermineAttackDirectionFrame() => 70;
    protected override int GetCreateAttackFrame() => 75;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<CrabBigState_PosAttackWait>();

    protected override AttackInfo_Enemy CreateAttackInfo() =>
        new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 100, DistanceOfOwner = 165, AttackDuration = NUMBER_OF_ATTACKS * TIME_BETWEEN_ATTACKS };

    protected override AttackDataPack GetAttackDataPack() => new AttackDataPack_SequenceAttack(mAttackInfo, mEnemy.Position.RemoveY(), mAttackDirection, mEnemy.Object,
        NewConstants.LayerNumbers.ENEMY_ATTACK, DISTANCE_BETWEEN_ATTACKS, NUMBER_OF_ATTACKS, TIME_BETWEEN_ATTACKS, whoFollow: null);
}
