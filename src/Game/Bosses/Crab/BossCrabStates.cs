using vorel.Corvane.Characters;
using static CharacterStateMachine.eStateMachineMessage;

// The King Crab's cinematics, his approach, and his flight without a shell.

public sealed class BossCrabState_Hiding(Character character) : AbstractBossState_Cinematic(character)
{
    protected override string GetAnimationName() => "Hiding";
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0;
    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack) => ((Boss_Crab)mEnemy).Shadow.SetAlpha(0);
}

public sealed class BossCrabState_IntroAnimation1(Character character) : AbstractBossState_CinematicStep(character)
{
    protected override string GetAnimationName() => "Rising";
    protected override AudioID EnterSound => AudioID.Boss_Swamp_Crab_Intro1;
    protected override void OnStepFinished() => Send(WaitTimeFinished);

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        mEnemy.LookToMainChar();
        ((Boss_Crab)mEnemy).Shadow.Fade(AbstractFadeView.Mode.FadeIn, GetAnimationLength(false));
    }
}

public sealed class BossCrabState_IntroAnimation2(Character character) : AbstractBossState_CinematicStep(character)
{
    private const int FRAME_OF_IMPACT = 160;

    protected override string GetAnimationName() => "Intro02";
    protected override AudioID EnterSound => AudioID.Boss_Swamp_Crab_Intro2;
    protected override void OnStepFinished() => Send(WaitTimeFinished);
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(FRAME_OF_IMPACT, () => AudioManager.Play(AudioID.Boss_Swamp_Crab_StrongImpactSound, mEnemy.Position))];
}

public sealed class BossCrabState_WaitingCinematics(Character character) : GenericBossState_WaitingForCinematic(character)
{
    private bool mIsBeaten;

    protected override string GetAnimationName() => mIsBeaten ? "IdleBossVulnerable" : "Idle";
    protected override float GetAnimationSpeedMultiplier_Level2() => mIsBeaten ? 0.6f : 1;

    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        mIsBeaten = mEnemy.StateMachine.PreviousState is BossCrabState_LastStagger;
        RefreshAnimationName();
    }
}

public sealed class BossCrabState_LastStagger(Character character) : AbstractBossState_EndingStep(character)
{
    protected override string GetAnimationName() => "Damage";
    protected override AudioID EnterSound => AudioID.Boss_Swamp_Crab_Ending1;
    protected override float GetAnimationSpeedMultiplier_Level2() => 0.4f;
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0;
    protected override void OnStepFinished() => Send(WaitTimeFinished);
}

public sealed class BossCrabState_PreDeath(Character character) : AbstractBossState_PreDeath(character)
{
    protected override AudioID EnterSound => AudioID.Boss_Swamp_Crab_Ending2;
}

// ---- the approach

public sealed class BossCrabState_Idle(Character character) : GenericEnemyState_BigEnemy_Idle(character)
{
    protected override bool HasSpriteToChange() => true;
}

public sealed class BossCrabState_WaitAndDecide(Character character) : GenericEnemyState_WaitAndDecide(character)
{
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossCrabState_Aggressive);
}

/// <summary>He attacks also from outside the picture, and digs when he can't catch the hero.</summary>
public sealed class BossCrabState_Aggressive(Character character) : GenericEnemyState_Aggressive(character)
{
    protected override bool NeedIsInsideFrustumToEnterInAggressive() => false;
    protected override float GetMovementSpeedMultiplier() => base.GetMovementSpeedMultiplier() * 1.5f;
    protected override Type GetStateToTransitionToWhenCouldNotAllocateAggro(AbstractCharacterStateDataPack? dataPack) => typeof(BossCrabState_WaitAndDecide);

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message switch
    {
        CouldNotFindAPath => GoTo<BossCrabState_WaitAndDecide>(),
        WaitTimeFinished => BossCrabState_Dig.OutOfTurn(mEnemy),
        _ => base.Answer(message, pack),
    };
}

/// <summary>Rests after an attack, so that the hero can strike.</summary>
public sealed class BossCrabState_PosAttackWait(Character character) : AbstractEnemyState_Waiting(character)
{
    protected override string GetAnimationName() => "Idle";
    protected override bool GetShouldLoopAnimation() => true;
    protected override float GetTargetTime() => DifficultyManager.INSTANCE.GetBoss_Crab_RunningAway_PosAttackWait();
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossCrabState_Aggressive);
}

// ---- without his shell

public sealed class BossCrabState_DamageStagger(Character character) : AbstractEnemyState_DamageStagger(character)
{
    private const float WRECK_HEIGHT = 300;                      // units

    protected override bool HasSpriteToChange() => true;
    protected override Type GetStateToTransitionToOnDamageKnockbackFinished() => typeof(BossCrabState_WaitToRunningAway);
    protected override AbstractCharacterStateDataPack GetDatapackToSendOnDamageKnockbackFinished() => ((Boss_Crab)mEnemy).GetNextAttackStarterDatapack(typeof(BossCrabState_RunningAway));

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack) =>
        ParticleRetriever.Emit(ParticleAlias.CrabShieldBrokenBoss, mEnemy.Position + new Vector3(0, WRECK_HEIGHT, 0));
}

/// <summary>Out of breath, before and after each run.</summary>
public sealed class BossCrabState_WaitToRunningAway(Character character) : AbstractBossCrabState_Planned(character)
{
    protected override string GetAnimationName() => "IdleBossVulnerable";
    protected override bool GetShouldLoopAnimation() => true;
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0;
    protected override float GetTargetTime() => DifficultyManager.INSTANCE.GetBoss_Crab_RunningAway_StoppedDuration();

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == WaitTimeFinished && Plan.SequenceAttacksCount < 1 ? BossCrabState_Dig.OutOfTurn(mEnemy) : base.Answer(message, pack);
}

public sealed class BossCrabState_RunningAway(Character character) : GenericEnemyState_RunningAway(character), IAttackRepeat
{
    private const float TIME_BETWEEN_PARTICLE_VULNERABLE = 0.5f; // seconds

    private StateDataPack_Enemy_ToDecideAttack mPlan = null!;

    public int GetSequenceAttackCounts() => DifficultyManager.INSTANCE.GetBoss_Crab_RunningAway_NumberOfRunAndStopCycles();

    protected override string GetAnimationName() => "Run";
    protected override float GetAnimationSpeedMultiplier_Level2() => 2;
    protected override float GetWalkSpeedMultiplier() => mEnemy.GetMovementSpeedMultiplier() * 3;
    protected override int GetMaxMoveAroundAngle() => 120;
    protected override int GetMaxMoveAroundDistance() => 600;
    protected override int? TryGetMinTranslation() => 200;
    protected override int? TryGetMaxTranslation() => 400;
    protected override Type GetStateToTransitionToOnFinishedMoving() => typeof(BossCrabState_WaitToRunningAway);
    protected override Type GetStateToTransitionToOnCouldNotFindValidPositionToMoveAround() => typeof(BossCrabState_Dig);
    protected override AbstractCharacterStateDataPack GetDatapackToSendOnFinishedRunningAway() => mPlan;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        mPlan = (StateDataPack_Enemy_ToDecideAttack)dataPack!;
        mPlan.DecrementSequenceAttacksCount();
        Every(TIME_BETWEEN_PARTICLE_VULNERABLE, () => ParticleRetriever.Emit(ParticleAlias.BossCrabVulnerable, ((Boss_Crab)mEnemy).ParticleVulnerablePositionExit.Position));
        base.OnStateActivated_Overridable(dataPack);
    }
}
