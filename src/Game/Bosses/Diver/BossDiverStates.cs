using vorel.Corvane.Characters;
using static CharacterStateMachine.eStateMachineMessage;

// Diver's cinematics, and the two pauses between his attacks.

public sealed class BossDiverState_WaitingPlayer(Character character) : AbstractBossState_Cinematic(character)
{
    protected override string GetAnimationName() => "Pre-Combat";
    protected override bool GetShouldLoopAnimation() => true;
}

/// <summary>Also waits for the first attack of his second life.</summary>
public sealed class BossDiverState_WaitingCinematics(Character character) : GenericBossState_WaitingForCinematic(character)
{
    protected override string GetAnimationName() => ((Boss_Diver)mEnemy).IdleClip;
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0;
    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) => RefreshAnimationName();

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        Boss_Diver.StateOfAttackMessage(message) is { } attack ? new(attack) : base.Answer(message, pack);
}

public sealed class BossDiverState_IntroAnimation1(Character character) : AbstractBossState_CinematicStep(character)
{
    protected override string GetAnimationName() => "Pre-Combat";
    protected override bool GetShouldLoopAnimation() => true;
}

public sealed class BossDiverState_IntroAnimation2(Character character) : AbstractBossState_CinematicStep(character)
{
    protected override string GetAnimationName() => "Intro";
    protected override AudioID EnterSound => AudioID.Boss_Desert_Diru_Intro1;
    protected override void OnStepFinished() => Send(WaitTimeFinished);
}

// ---- between his two lives

public sealed class BossDiverState_Tired(Character character) : AbstractBossState_CinematicStep(character)
{
    private Boss_Diver Boss => (Boss_Diver)mEnemy;

    protected override string GetAnimationName() => "EndFirstPhase_01";
    protected override AudioID EnterSound => AudioID.Boss_Desert_Diru_StartSecondPhase1;
    protected override void OnStepFinished() => Send(WaitTimeFinished);

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        Boss.DropHearts();
        Boss.BreakSeaWalls();
    }

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == WaitTimeFinished ? GoTo<BossDiverState_TiredLoop>() : base.Answer(message, pack);
}

public sealed class BossDiverState_TiredLoop(Character character) : AbstractBossState_Cinematic(character)
{
    protected override string GetAnimationName() => "EndFirstPhase_Loop";
    protected override bool GetShouldLoopAnimation() => true;
}

public sealed class BossDiverState_PosTired(Character character) : AbstractBossState_CinematicStep(character)
{
    private const int HELMET_OFF_FRAME = 106;

    protected override string GetAnimationName() => "EndFirstPhase_02";
    protected override AudioID EnterSound => AudioID.Boss_Desert_Diru_StartSecondPhase2;
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(HELMET_OFF_FRAME, ((Boss_Diver)mEnemy).PullThePlug)];
    protected override void OnStepFinished() => Send(WaitTimeFinished);
}

// ---- the end

public sealed class BossDiverState_LastStagger : AbstractBossState_CinematicStep
{
    public BossDiverState_LastStagger(Character character) : base(character) => mLookToMainCharOnStateActivated = true;

    protected override string GetAnimationName() => "Stagger";
    protected override AudioID EnterSound => AudioID.Boss_Desert_Diru_Ending1;
    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack) => QuestSystemManager.ValidateEnemy(mEnemy);
    protected override void OnStepFinished() => Send(WaitTimeFinished);
}

public sealed class BossDiverState_PreDeath2(Character character) : AbstractBossState_CinematicStep(character)
{
    protected override string GetAnimationName() => "Pre-Death";
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0.5f;
    protected override AudioID EnterSound => AudioID.Boss_Desert_Diru_Ending2;
}

public sealed class BossDiverState_PreDeath(Character character) : AbstractBossState_CinematicStep(character)
{
    protected override string GetAnimationName() => "Death";
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0.5f;
    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack) => AchievementManager.ValidateEnemy(mEnemy);

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message == EndBattle ? base.Answer(message, pack) : Transition.None;
}

/// <summary>Diver stays as he is, and drops nothing: the ending of the game follows.</summary>
public sealed class BossDiverState_Dead(Character character) : GenericEnemyState_Dead(character)
{
    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack) => (dataPack as StateDataPack_Enemy_BossIntroInfo)?.Callback?.Invoke();
}

// ---- pauses

/// <summary>On his throne it lasts until the next attack is chosen; in the arena as long as its pack says.</summary>
public sealed class BossDiverState_Idle(Character character) : GenericEnemyState_Idle(character)
{
    private const float WAIT_WITHOUT_PACK = 1;                   // seconds; a chase that is given up off screen ends here, and nothing else would wake him

    private StateDataPack_Enemy_DiverFreeFight? mWaitDataPack;

    private Boss_Diver Boss => (Boss_Diver)mEnemy;

    public override bool IsHitInvulnerable() => !Boss.IsInArena;
    protected override string GetAnimationName() => Boss.IdleClip;
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0;
    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) => RefreshAnimationName();

    /// <summary>Diver waits until the hero has come in.</summary>
    protected override void StateUpdate_Overridable()
    {
        if (!Boss.HasStartedBattle && Hero.Position.Z >= Boss.IndianaBottomPosition.Z) Boss.OnBattleStart();
    }

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        mWaitDataPack = dataPack as StateDataPack_Enemy_DiverFreeFight;
        if (Boss.IsInArena) After(mWaitDataPack?.StateDuration ?? WAIT_WITHOUT_PACK, () => Send(IdleFinished));
        else Boss.CurrentLookingDirection = Direction.East;
    }

    // Not the base's answer: he never joins a fight as other enemies do.
    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message == IdleFinished && !Hero.IsDead
        ? new(Boss.StateAfterFreeFight ?? mWaitDataPack?.NextState ?? typeof(BossDiverState_Surrounding))
        : Boss.GetDefaultStateMachineTransition(message, pack);
}

/// <summary>Between a crystal and the main attack that its pack names, and between the attacks of a free fight.</summary>
public sealed class BossDiverState_WaitAndDecide(Character character) : GenericEnemyState_WaitAndDecide(character)
{
    private Type? mNextState;

    private Boss_Diver Boss => (Boss_Diver)mEnemy;

    public override bool IsHitInvulnerable() => !Boss.IsInArena;
    protected override string GetAnimationName() => Boss.IdleClip;
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0;
    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) => RefreshAnimationName();
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => Boss.StateAfterFreeFight ?? mNextState ?? base.GetStateToTransitionToOnWaitTimeFinished();

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        mNextState = (dataPack as StateDataPack_Enemy_NextState)?.NextState;
        Boss.CurrentLookingDirection = Direction.East;
    }
}

/// <summary>One clip, in which he faces east and can't be hit.</summary>
public abstract class AbstractBossDiverState_Casting(Character character) : AbstractEnemyState_Waiting(character)
{
    protected Boss_Diver Boss => (Boss_Diver)mEnemy;
    protected static DifficultyManager Difficulty => DifficultyManager.INSTANCE;

    public override bool IsHitInvulnerable() => true;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDiverState_Idle);
    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack) => RefreshAnimationName();

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        Boss.CurrentLookingDirection = Direction.East;
    }
}

/// <summary>Diver dives into a puddle, and comes up somewhere else.</summary>
public abstract class AbstractBossDiverState_Teleport(Character character) : AbstractBossDiverState_Casting(character)
{
    private const int CHANGE_POSITION_FRAME = 60;

    protected abstract Vector3 Destination { get; }
    /// <summary>Seconds.</summary>
    protected virtual (float Out, float In) ShadowFade => (1, 1);

    protected virtual void OnArrived() { }

    protected override string GetAnimationName() => "LeaveEnterArena";
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(CHANGE_POSITION_FRAME, ChangePosition)];

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        Boss.Shadow.Fade(AbstractFadeView.Mode.FadeOut, ShadowFade.Out);
    }

    private void ChangePosition()
    {
        Boss.CancelMoveToPosition();                             // a knockback would drag him back
        Boss.Position = Destination;
        Boss.Shadow.Fade(AbstractFadeView.Mode.FadeIn, ShadowFade.In);
        OnArrived();
    }
}

// ---- what other enemies do: nothing sends him on patrol, and no hit staggers him

public sealed class BossDiverState_Patrolling(Character character) : GenericEnemyState_Patrolling(character)
{
    protected override string GetAnimationName() => "FreeFightMode";
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0;
}

public sealed class BossDiverState_DamagePause(Character character) : GenericEnemyState_DamagePause(character)
{
    protected override string GetAnimationName() => "Stagger";
    protected override bool GetShouldLoopAnimation() => false;
}

public sealed class BossDiverState_DamageStagger_WaitAndDecideFollowUp(Character character) : GenericEnemyState_DamageStagger_WaitAndDecideFollowUp(character)
{
    protected override string GetAnimationName() => "Stagger";
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0;
}

public sealed class BossDiverState_Knockdown_Flying(Character character) : GenericEnemyState_Knockdown_Flying(character)
{
    protected override string GetAnimationName() => "Death";
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDiverState_Dead);

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        var boss = (Boss_Diver)mEnemy;
        base.OnStateActivated_Overridable(dataPack);
        boss.EndFreeFight();
        boss.RemoveProjectiles<Attack_AbyssalSword>();
        boss.DoChangePhaseCinematic(boss.Position);
    }
}
