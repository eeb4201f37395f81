using vorel.Corvane.Characters;
using static AbstractAttackInfo;
using static NewConstants.LayerNumbers;

// What the King Crab's attacks share, and the two that he begins on foot.

/// <summary>A wait that is entered with a plan, and hands it on to the state that the plan names.</summary>
public abstract class AbstractBossCrabState_Planned : AbstractEnemyState_Waiting
{
    protected AbstractBossCrabState_Planned(Character character) : base(character) => mLookToMainCharOnStateActivated = false;

    protected Boss_Crab Crab => (Boss_Crab)mEnemy;
    protected StateDataPack_Enemy_ToDecideAttack Plan { get; private set; } = null!;

    protected override Type GetStateToTransitionToOnWaitTimeFinished() => Plan.NextGroundAttack;
    protected override AbstractCharacterStateDataPack GetDatapackToSendOnWaitTimeFinished() => Plan;
    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) => Plan = (StateDataPack_Enemy_ToDecideAttack)dataPack!;
}

/// <summary>A strike that is entered with a plan and needs no token.</summary>
public abstract class AbstractBossCrabState_Strike<T> : AbstractEnemyState_AttackingWithoutStarter<T> where T : AbstractAttack
{
    protected AbstractBossCrabState_Strike(Character character) : base(character) => UseAggroAllocation = false;

    protected Boss_Crab Crab => (Boss_Crab)mEnemy;
    protected StateDataPack_Enemy_ToDecideAttack Plan { get; private set; } = null!;
    protected bool IsLastOfPlan => Plan.SequenceAttacksCount < 1;
    protected virtual bool CountsInPlan => true;
    protected Vector3 Forward => mEnemy.CurrentLookingDirection == Direction.West ? -Vector3.UnitX : Vector3.UnitX;

    protected override AbstractCharacterStateDataPack GetDatapackToSendOnWaitTimeFinished() => Plan;

    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        Plan = (StateDataPack_Enemy_ToDecideAttack)dataPack!;
        if (CountsInPlan) Plan.DecrementSequenceAttacksCount();
    }
}

/// <summary>Sends lines of thorns through the ground.</summary>
public abstract class AbstractBossCrabState_GroundLines(Character character) : AbstractBossCrabState_Strike<Attack_ReleaseGroundSequence>(character)
{
    private const float DISTANCE_BETWEEN_ATTACKS = 150;          // units

    protected virtual uint NumberOfAttacks => 10;
    protected virtual float TimeBetweenAttacks => 0.1f;          // seconds
    protected virtual Character? WhoFollow => null;

    protected override AttackInfo_Enemy CreateAttackInfo() =>
        new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 100, DistanceOfOwner = 165, AttackDuration = NumberOfAttacks * TimeBetweenAttacks };

    protected override AttackDataPack GetAttackDataPack() => new AttackDataPack_SequenceAttack(
        mAttackInfo, mEnemy.Position.RemoveY(), mAttackDirection, mEnemy.Object, ENEMY_ATTACK, DISTANCE_BETWEEN_ATTACKS, NumberOfAttacks, TimeBetweenAttacks, WhoFollow);

    protected void SendLines(params ReadOnlySpan<Vector3> directions)
    {
        foreach (var direction in directions)
        {
            SetAttackDirection(direction);
            CreateAttack();
        }
    }

    protected void PlayImpact() => AudioManager.Play(AudioID.Boss_Swamp_Crab_StrongImpactSound, mEnemy.Position);
}

// ---- two slams

public sealed class BossCrabState_PreGroundAttack : AbstractEnemyState_PreAttack_Melee
{
    public BossCrabState_PreGroundAttack(Character character) : base(character) => UseAggroAllocation = false;

    public override int MaxRange => 700;                         // units
    public override AggroCategories AggroCategory => AggroCategories.Boss_Dravek;
    public override int[] ObstacleMaskLayerNumbers => OBSTACLE_MASKS.NONE;

    protected override string GetAnimationName() => "ShockwavePre";
    protected override AudioID EnterSound => AudioID.Boss_Swamp_Crab_PreGroundAttack;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossCrabState_SequenceGroundAttack);

    protected override StateDataPack_Enemy_FromPreAttackToAttack GetDatapackToSendToAttack(IAttackStarterState attackStarter) =>
        ((Boss_Crab)mEnemy).GetNextAttackStarterDatapack(typeof(BossCrabState_SequenceGroundAttack));
}

public sealed class BossCrabState_SequenceGroundAttack(Character character) : AbstractBossCrabState_GroundLines(character), IAttackRepeat
{
    public int GetSequenceAttackCounts() => 2;

    protected override string GetAnimationName() => "ShockwaveAttack";
    protected override AudioID EnterSound => AudioID.Boss_Swamp_Crab_GroundAttack;
    protected override int GetDetermineAttackDirectionFrame() => 25;
    protected override int GetCreateAttackFrame() => 30;
    protected override List<FrameStampedAction> GetFrameStampedActions_Level2() => [new(GetCreateAttackFrame(), PlayImpact)];
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => IsLastOfPlan ? typeof(BossCrabState_PosGroundAttack) : typeof(BossCrabState_GroundAttackConnect);
}

public sealed class BossCrabState_GroundAttackConnect : AbstractBossCrabState_Planned
{
    public BossCrabState_GroundAttackConnect(Character character) : base(character) => mLookToMainCharOnStateActivated = true;

    protected override string GetAnimationName() => "ShockwaveRecover";
    protected override int? TryGetFrameToShowAttackWarningAt() => 0;
}

public sealed class BossCrabState_PosGroundAttack(Character character) : AbstractEnemyState_Waiting(character)
{
    protected override string GetAnimationName() => "ShockwaveEnd";
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossCrabState_PosAttackWait);
}

// ---- two slashes and a wave

public sealed class BossCrabState_ComboAttack : AbstractEnemyState_ComboAttack_Melee_Massive
{
    private const int FRAME_SECOND_WARNING = 62, FRAME_SECOND_WARNING_OVER = 82, FRAME_WARNING_OF_WAVE = 125;

    public BossCrabState_ComboAttack(Character character) : base(character) => UseAggroAllocation = false;

    public override AggroCategories AggroCategory => AggroCategories.Boss_Dravek;
    public override int[] ObstacleMaskLayerNumbers => OBSTACLE_MASKS.NONE;

    protected override string GetAnimationName() => "Combo";
    protected override AudioID EnterSound => AudioID.Boss_Swamp_Crab_PreComboAttack;
    protected override AudioID GetAudioID_WeaponSwoosh => AudioID.Boss_Swamp_Crab_ClawAttack;
    protected override List<MovementAndAttackFramePair> GetMovementAndAttackFramesList() => [new(44, 56, translation: 50), new(90, 102, translation: 75)];
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossCrabState_ShockwaveAttack);
    protected override AbstractCharacterStateDataPack GetDatapackToSendOnWaitTimeFinished() => ((Boss_Crab)mEnemy).GetNextAttackStarterDatapack(typeof(BossCrabState_ShockwaveAttack));

    protected override AttackInfo_Enemy CreateAttackInfo() => new(DazeTypes.Knockdown, Interactors.PropInteractor)
    {
        BaseDamage = 100, AttackInitialSize = 1.7f, BaseAttackTranslation = 180, AttackDuration = 0.2f, DistanceOfOwner = 250,
    };

    protected override List<FrameStampedAction> GetFrameStampedActions() =>
    [
        .. base.GetFrameStampedActions(),
        new(FRAME_SECOND_WARNING, () => mEnemy.ActivateAttackWarning(ConvertFrameToSeconds(FRAME_SECOND_WARNING_OVER - FRAME_SECOND_WARNING))),
        new(FRAME_SECOND_WARNING_OVER, mEnemy.DeactivateAttackWarning_AttackPhase),
        new(FRAME_WARNING_OF_WAVE, () => mEnemy.ActivateAttackWarning(ConvertFrameToSeconds(GetAnimationFrames() - FRAME_WARNING_OF_WAVE))),
    ];
}

public sealed class BossCrabState_ShockwaveAttack(Character character) : AbstractBossCrabState_Strike<Attack_Shockwave>(character)
{
    private const float DISTANCE_OF_CLAW = 84;                   // units

    protected override string GetAnimationName() => "ShockwaveAttack";
    protected override AudioID EnterSound => AudioID.Boss_Swamp_Crab_ShockwaveAttack;
    protected override int GetCreateAttackFrame() => 30;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossCrabState_PosGroundAttack);
    protected override AttackDataPack GetAttackDataPack() => new(mAttackInfo, mEnemy.Position + Forward * DISTANCE_OF_CLAW, default, mEnemy.Object, ENEMY_ATTACK);

    protected override AttackInfo_Enemy CreateAttackInfo() =>
        new(DazeTypes.Knockdown, Interactors.PropInteractor) { BaseDamage = 100, AttackInitialSize = 0, AttackEndSize = 1.5f, AttackDuration = 0.3f };
}
