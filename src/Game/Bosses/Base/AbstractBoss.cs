using vorel.Corvane.Characters;
using static CharacterStateMachine.eStateMachineMessage;

/// <summary>
/// An enemy whose fight is framed by a <see cref="Puzzle_ChallengeRoom_Boss"/>. It has the big life bar instead of the small one, no hit
/// staggers it, the hook never pulls it, and the killing blow begins the arena's ending instead of its death.
/// </summary>
public abstract class AbstractBoss : AbstractEnemy
{
    private const float CAMERA_FOCUS_DURATION = 1;               // seconds

    [Content("of the camera's ways in a phase change")] private CustomCurve _cameraCurve = new();

    private static GameCamera Camera => GameCamera.Instance!;

    protected Puzzle_ChallengeRoom_Boss Arena =>
        FindAbove<Puzzle_ChallengeRoom_Boss>() ?? throw new InvalidOperationException($"{GetType().Name} on \"{Name}\" has no arena: name it as an arena's boss");

    public static bool IsArenaMessage(eStateMachineMessage message) => message is >= ReadyForIntroAnimation1 and <= ReadyForMiddleAnimation2;

    /// <summary>The state for each message of the arena but <c>EndBattle</c>; for a "Ready" message an <see cref="AbstractBossState_CinematicStep"/>.</summary>
    protected abstract Transition AnswerArena(eStateMachineMessage message);

    /// <summary>At the killing blow. A boss who has summoned something removes it here.</summary>
    protected virtual void OnBeaten() => Arena.CreateAndExecuteEndSteps();

    public override bool IsFake() => true;
    public override bool HasKnockdown() => false;
    protected override bool HasStagger2() => false;

    protected override Snapshot InternalAwake()
    {
        ShowLifeBar = false;
        return base.InternalAwake();
    }

    /// <summary>What is still in flight after the killing blow doesn't count, nor after the hero's death: it would begin a cinematic around a corpse.</summary>
    public override bool OnHitTook(Vector3 normalizedDirection, AttackHit hit) => !IsDying && !Hero.IsDead && base.OnHitTook(normalizedDirection, hit);

    /// <summary>A hit that can't hurt him glances off for all to see.</summary>
    public override bool OnHitByAttack(AbstractAttack attackObject, AbstractAttackInfo attackInfo, Vector3 hitPoint, out AttackResult? attackResult)
    {
        bool tookEffect = base.OnHitByAttack(attackObject, attackInfo, hitPoint, out attackResult);
        bool isMeant = !attackObject.IsRoll && StateMachine.CurrentState is not GenericEnemyState_DamagePause;
        if (tookEffect || !isMeant || IsDying || !StateMachine.IsCurrentStateHitInvulnerable()) return tookEffect;
        ParticleRetriever.Emit(ParticleAlias.HitGlancedOff, hitPoint);
        AudioManager.Play(AudioID.Metal_Hit, hitPoint);
        return false;
    }

    protected override Transition TryGetDefaultStateToTransisitonToOnTookDamage(StateDataPack_Enemy_DamageInfo? hit)
    {
        if (hit is not { Killed: true }) return base.TryGetDefaultStateToTransisitonToOnTookDamage(hit);
        OnBeaten();
        return GoTo<GenericBossState_WaitingForCinematic>();
    }

    /// <summary>In the middle of the fight the camera shows a place, and the hero waits.</summary>
    public void DoChangePhaseCinematic(Vector3 place)
    {
        Hero.RemovePlayerControl();
        Camera.DetachAndFocusOnPosition(place, CAMERA_FOCUS_DURATION, zoom: default, _cameraCurve, clampCurrentArea: true, callback: null);
    }

    public void ResumeGameAfterCinematic()
    {
        Hero.ReturnPlayerControl();
        Camera.MoveTo(() => Camera.PositionBeforeDetach, CAMERA_FOCUS_DURATION, _cameraCurve, () => Camera.Attach(attachInstantly: false));
    }

    public override Transition GetDefaultStateMachineTransition(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == EndBattle ? GoTo<GenericEnemyState_Dead>()
        : IsArenaMessage(message) ? AnswerArena(message)
        : base.GetDefaultStateMachineTransition(message, pack);
}

/// <summary>While a cinematic runs: nothing hurts or hooks the boss, and only the arena's messages lead on.</summary>
public abstract class AbstractBossState_Cinematic(Character character) : AbstractEnemyState(character)
{
    public override bool IsHitInvulnerable() => true;

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(dataPack);
        CurrentHookInteractionState = HookInteractionStates.Ignore;
    }

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        AbstractBoss.IsArenaMessage(message) ? base.Answer(message, pack) : Transition.None;
}

/// <summary>Between the steps of a cinematic, and after the killing blow.</summary>
public class GenericBossState_WaitingForCinematic(Character character) : AbstractBossState_Cinematic(character)
{
    protected override string? GetAnimationName() => "Idle";
    protected override bool GetShouldLoopAnimation() => true;
}

/// <summary>Plays its clip for a step of the arena, and reports the step done exactly once: when its time is over, or when it is left early.</summary>
public abstract class AbstractBossState_CinematicStep(Character character) : AbstractBossState_Cinematic(character)
{
    private Action? mCallback;

    /// <summary>Seconds.</summary>
    protected virtual float GetStepDuration() => GetAnimationLength(true);

    /// <summary>Before the arena hears of it. The last pose is held until the next message, unless this sends <c>WaitTimeFinished</c>.</summary>
    protected virtual void OnStepFinished() { }

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        mCallback = (dataPack as StateDataPack_Enemy_BossIntroInfo)?.Callback;
        base.OnStateActivated(dataPack);
        After(GetStepDuration(), FinishStep);
    }

    public override void OnStateDeactivated()
    {
        base.OnStateDeactivated();
        TakeCallback()?.Invoke();
    }

    private void FinishStep()
    {
        var callback = TakeCallback();
        OnStepFinished();
        callback?.Invoke();
    }

    private Action? TakeCallback()
    {
        var callback = mCallback;
        mCallback = null;
        return callback;
    }

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == WaitTimeFinished ? new(StateOf<GenericBossState_WaitingForCinematic>()) : base.Answer(message, pack);
}

/// <summary>Silences the boss; its own sound outlasts the boss.</summary>
public abstract class AbstractBossState_EndingStep : AbstractBossState_CinematicStep
{
    protected AbstractBossState_EndingStep(Character character) : base(character) => mLookToMainCharOnStateActivated = true;

    protected override void PlayEnterSound()
    {
        StopAudio();
        AudioManager.Play(EnterSound, mEnemy.Position);
    }
}

/// <summary>The fall, whose last pose is held until the boss dies.</summary>
public abstract class AbstractBossState_PreDeath(Character character) : AbstractBossState_EndingStep(character)
{
    protected override string GetAnimationName() => "Death";
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0.5f;
    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message == EndBattle ? base.Answer(message, pack) : Transition.None;
}
