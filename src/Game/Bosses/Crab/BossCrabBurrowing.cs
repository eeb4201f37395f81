using vorel.Corvane.Characters;
using static AbstractAttackInfo;

// The King Crab's way through the ground: dig, wait, move, rise. A dig without a plan leads to a special attack, and that to a rise at the hero.

public sealed class BossCrabState_Dig : AbstractEnemyState_PreAttack_Ranged_IgnoreObstacles
{
    private const int FRAME_TO_TURN_INVULNERABLE = 58;

    private static readonly Type[] sSpecialAttacks =
    [
        typeof(BossCrabState_BubbleAttack), typeof(BossCrabState_CardinalAttack), typeof(BossCrabState_ClawAttackFirst),
        typeof(BossCrabState_PreFollowAttack), typeof(BossCrabState_PreRadialAttack),
    ];

    private ControlledRandomizer<Type>? mRandomizer;
    private StateDataPack_Enemy_ToDecideAttack? mPlan;
    private ParticleEmitter? mDust;

    public BossCrabState_Dig(Character character) : base(character) => UseAggroAllocation = mLookToMainCharOnStateActivated = false;

    public override int MinRange => 0;
    public override int MaxRange => 1000;                        // units
    public override AggroCategories AggroCategory => AggroCategories.Boss_Dravek;

    private Boss_Crab Crab => (Boss_Crab)mEnemy;

    /// <summary>For a dig that he hasn't chosen; his next choice is then another.</summary>
    public static Transition OutOfTurn(AbstractEnemy crab)
    {
        ((Boss_Crab)crab).RemoveAttackStarterPriority(crab.GetState<BossCrabState_Dig>());
        return new Transition(typeof(BossCrabState_Dig)).WithoutPack();
    }

    public override bool IsHitInvulnerable() => mPlan is not null || CurrentHookInteractionState == HookInteractionStates.Ignore;

    protected override string GetAnimationName() => "Digging";
    protected override AudioID EnterSound => AudioID.Boss_Swamp_Crab_DiggingDown;
    protected override int? TryGetFrameToShowAttackWarningAt() => null;
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(FRAME_TO_TURN_INVULNERABLE, Dive)];
    protected override Type? FollowUpTypeException() => typeof(BossCrabState_WaitBuriedInGround);
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossCrabState_WaitBuriedInGround);

    protected override AbstractCharacterStateDataPack GetDatapackToSendOnWaitTimeFinished() =>
        mPlan ?? Crab.GetNextAttackStarterDatapack((mRandomizer ??= new(sSpecialAttacks.Select(attack => KeyValuePair.Create(attack, 1)))).Draw());

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(null);
        mPlan = dataPack as StateDataPack_Enemy_ToDecideAttack;
        CurrentHookInteractionState = HookInteractionStates.Attach;
        mDust = ParticleRetriever.Emit(ParticleAlias.DiggingDustBoss, mEnemy.Position);
        if (mDust) mDust.Loops = true;
    }

    private void Dive()
    {
        PlayAudio(AudioID.Boss_Swamp_Crab_Diving);
        CurrentHookInteractionState = HookInteractionStates.Ignore;
        mEnemy.IsIntentionallyHiding = true;
    }

    protected override void OnStateDeactivated_Overridable()
    {
        base.OnStateDeactivated_Overridable();
        if (mDust) mDust.Loops = false;
        Crab.DeactivateMudShield();
    }
}

public abstract class AbstractBossCrabState_Buried : AbstractBossCrabState_Planned
{
    protected AbstractBossCrabState_Buried(Character character) : base(character) => CurrentHookInteractionState = HookInteractionStates.Ignore;

    public override bool IsHitInvulnerable() => true;
    protected override void OnStateDeactivated_Overridable() => Crab.SetBuried(false);

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        Crab.SetBuried(true);
        base.OnStateActivated_Overridable(dataPack);
    }
}

/// <summary>A broken shell grows again here, which takes longer.</summary>
public sealed class BossCrabState_WaitBuriedInGround(Character character) : AbstractBossCrabState_Buried(character)
{
    private const int NUMBERS_OF_FRAMES_BURIED = 40, NUMBERS_OF_FRAMES_BURIED_RESTORE_SHIELD = 80;

    protected override float GetTargetTime() => ConvertFrameToSeconds(Crab.TryRestoreShield() ? NUMBERS_OF_FRAMES_BURIED_RESTORE_SHIELD : NUMBERS_OF_FRAMES_BURIED);

    protected override Type GetStateToTransitionToOnWaitTimeFinished() =>
        Plan.NextGroundAttack == typeof(BossCrabState_ClawAttackFirst) ? Plan.NextGroundAttack : typeof(BossCrabState_LookPositionToRise);
}

/// <summary>The ground heaves where he is about to rise.</summary>
public sealed class BossCrabState_LookPositionToRise(Character character) : AbstractBossCrabState_Buried(character)
{
    private const int NUMBERS_OF_FRAMES_BURIED = 60;
    private const float PRE_RISE_PARTICLE_SIZE = 2.4f;

    private static readonly Vector3 sHeaveOffset = new(0, 0, -10);

    private ParticleEmitter? mHeave;

    private bool IsAtHero => Plan.NextGroundAttack == typeof(BossCrabState_PosAttackWait);

    protected override AudioID EnterSound => AudioID.Boss_Swamp_Crab_DiggingUp;
    protected override float GetTargetTime() => ConvertFrameToSeconds(NUMBERS_OF_FRAMES_BURIED);
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossCrabState_Rise);

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        mEnemy.Position = Crab.TryGetPositionToRise(Plan.NextGroundAttack);
        if (IsAtHero)
        {
            mEnemy.ActivateAttackWarning(mTargetTime);
            mEnemy.NavigationAgent!.Enabled = true;
        }
        Crab.ActivateMudShield(Plan.NextGroundAttack, mEnemy.Position);
        mHeave = ParticleRetriever.Emit(ParticleAlias.PreRisingAttack, mEnemy.Position + sHeaveOffset);
        if (mHeave) (mHeave.Loops, mHeave.Object.LocalScale) = (true, mHeave.Object.LocalScale * PRE_RISE_PARTICLE_SIZE);
    }

    protected override void OnStateDeactivated_Overridable()
    {
        base.OnStateDeactivated_Overridable();
        mEnemy.NavigationAgent!.Enabled = IsAtHero;              // stays off through a special attack
        if (mHeave) mHeave.Loops = false;
    }
}

public sealed class BossCrabState_Rise : AbstractBossCrabState_Strike<Attack_ImmovableInvisible>
{
    private const int FRAME_TO_BECOME_VULNERABLE = 36;
    private const float PARTICLE_SIZE = 2.4f;

    public BossCrabState_Rise(Character character) : base(character) => CurrentHookInteractionState = HookInteractionStates.Ignore;

    private bool IsAtHero => Plan.NextGroundAttack == typeof(BossCrabState_PosAttackWait);
    protected override bool CountsInPlan => false;

    public override bool IsHitInvulnerable() => !IsAtHero || GetCurrentFrame() < FRAME_TO_BECOME_VULNERABLE;

    protected override string GetAnimationName() => "Rising";
    protected override int GetCreateAttackFrame() => 0;
    protected override AttackInfo_Enemy CreateAttackInfo() => new(DazeTypes.Knockdown) { BaseDamage = 100, AttackInitialSize = 2.7f, AttackDuration = 1 / 3f };
    protected override AttackDataPack GetAttackDataPack() => RidingDataPack(Crab.AttackColliderParent);
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => Plan.NextGroundAttack;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        PlayAudio(IsAtHero ? AudioID.Boss_Swamp_Crab_RiseAttack : AudioID.Boss_Swamp_Crab_Rise);
        base.OnStateActivated_Overridable(null);
        if (ParticleRetriever.Emit(ParticleAlias.RisingAttack, mEnemy.Position) is { } burst) burst.Object.LocalScale = new(PARTICLE_SIZE);
    }
}
