using vorel.Corvane.Characters;
using vorel.Corvane.VelocityProviders;

/// <summary>What falling, lying and rising share: no hit counts, only the plain hook is offered, and no multiplier of the enemy speeds them up.</summary>
public abstract class AbstractEnemyState_Knockdown(Character character) : AbstractEnemyState_Waiting(character)
{
    protected const LureTypes LURE_FILTER_NO_DAMAGE = LureTypes.None | LureTypes.Hook, LURE_FILTER_DEFAULT = LURE_FILTER_NO_DAMAGE | LureTypes.Bomb | LureTypes.Saw;

    protected readonly HookHighlighter? mHookHighlighter = character.FindBelow<HookHighlighter>();

    private bool mIsHitInvulnerable;

    protected override float EnemyAnimationSpeed => 1;
    protected override IEnumerable<string> ClipsToCheck => mEnemy.HasKnockdown() ? base.ClipsToCheck : [];

    public override bool IsHitInvulnerable() => mIsHitInvulnerable;

    protected void SetHitInvulnerable(bool value)
    {
        mIsHitInvulnerable = value;
        mHookHighlighter.Alive()?.RefreshLureFilter(value ? LURE_FILTER_NO_DAMAGE : LURE_FILTER_DEFAULT);
    }

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        SetHitInvulnerable(true);
    }

    protected override void OnStateDeactivated_Overridable() => SetHitInvulnerable(false);
}

/// <summary>Thrown backwards by a heavy blow. If that killed it, it flies farther and dies just after it first hits the ground.</summary>
public class GenericEnemyState_Knockdown_Flying(Character character) : AbstractEnemyState_Knockdown(character)
{
    protected const float ANIM_SPEED_MULTIPLIER = 2;
    protected const int FIRST_BOUNCE_FRAME = 50, DEATH_FRAME = 55, TRANSLATION_FRAMES = 84;
    protected const float TRANSLATION = 250, DEATH_TRANSLATION = 350;                                    // units
    protected const float SPEED = TRANSLATION * REQUIRED_ANIMATION_FPS * ANIM_SPEED_MULTIPLIER / TRANSLATION_FRAMES;         // units a second
    protected const float DEATH_SPEED = DEATH_TRANSLATION * REQUIRED_ANIMATION_FPS * ANIM_SPEED_MULTIPLIER / DEATH_FRAME;

    protected Vector3 mDirection;
    protected bool mWillDie;

    protected override string? GetAnimationName() => "Fall";
    protected override float GetAnimationSpeedMultiplier_Level2() => ANIM_SPEED_MULTIPLIER;
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(FIRST_BOUNCE_FRAME, ShakeCamera), new(DEATH_FRAME, DieIfKilled)];

    protected override Type GetStateToTransitionToOnWaitTimeFinished() => mWillDie ? StateOf<GenericEnemyState_Dead>() : StateOf<GenericEnemyState_Knockdown_Knocked>();

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        (mDirection, mWillDie) = dataPack is StateDataPack_Enemy_ToKnockdown blow ? (blow.NormalizedDirection, blow.WillDie) : default;
        base.OnStateActivated_Overridable(dataPack);
        CurrentHookInteractionState = mWillDie ? HookInteractionStates.Ignore : HookInteractionStates.Attach;
        StartTranslation();
    }

    protected virtual void StartTranslation()
    {
        var (speed, distance) = mWillDie ? (DEATH_SPEED, DEATH_TRANSLATION) : (SPEED, TRANSLATION);
        var flight = new FixedFollowerVelocityProvider(speed, mEnemy.Position, mEnemy.Position + distance * mDirection);
        mEnemy.MoveToPosition(flight, null, enforceDirection: false, applyDistortionInVelocity: true);
    }

    protected static void ShakeCamera() => GameCamera.Instance.Alive()?.CameraShake.StartShake(CustomCameraShake.Properties.ENEMY_HIT_SHAKE);

    private void DieIfKilled()
    {
        if (mWillDie) Send(eStateMachineMessage.Died);
    }

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == eStateMachineMessage.Died ? GoTo<GenericEnemyState_Dead>() : base.Answer(message, pack);
}

/// <summary>Lies in the last pose of its fall, for one frame unless a species says otherwise.</summary>
public class GenericEnemyState_Knockdown_Knocked(Character character) : AbstractEnemyState_Knockdown(character)
{
    protected override bool GetShouldLoopAnimation() => true;
    protected override float GetTargetTime() => 0;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<AbstractEnemyState_Knockdown_Rising>();
}

/// <summary>Gets up; from the middle of its clip on it can be hit again.</summary>
public abstract class AbstractEnemyState_Knockdown_Rising(Character character) : AbstractEnemyState_Knockdown(character)
{
    protected override string? GetAnimationName() => "Rise";
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(GetAnimationFrames() / 2, BecomeVulnerable)];

    private void BecomeVulnerable()
    {
        SetHitInvulnerable(false);
        CurrentHookInteractionState = HookInteractionStates.Attach;
    }
}

public class GenericEnemyState_Knockdown_Rising_AggressiveFollowUp(Character character) : AbstractEnemyState_Knockdown_Rising(character)
{
    protected override Type GetStateToTransitionToOnWaitTimeFinished() =>
        mEnemy.IsThereAnAttackWithinRange() ? StateOf<AbstractEnemyState_Aggressive>() : StateOf<AbstractEnemyState_WaitAndDecide>();
}

public class GenericEnemyState_Knockdown_Rising_AggressiveFollowUp_Force(Character character) : GenericEnemyState_Knockdown_Rising_AggressiveFollowUp(character)
{
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<AbstractEnemyState_Aggressive>();
}

public class GenericEnemyState_Knockdown_Rising_RunAwayFollowUp(Character character) : AbstractEnemyState_Knockdown_Rising(character)
{
    protected override Type GetStateToTransitionToOnWaitTimeFinished() =>
        mEnemy.IsTooCloseToMainChar() ? StateOf<GenericEnemyState_RunningAway>() : StateOf<AbstractEnemyState_WaitAndDecide>();
}
