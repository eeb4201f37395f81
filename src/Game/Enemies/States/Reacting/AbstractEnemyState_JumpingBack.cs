using vorel.Corvane.Characters;
using vorel.Corvane.VelocityProviders;

/// <summary>Hops backwards to shooting distance, untouchable on the way.</summary>
public abstract class AbstractEnemyState_JumpingBack : AbstractEnemyState_Waiting
{
    protected const int MIN_JUMP_DISTANCE = 300, MAX_JUMP_DISTANCE = 700;        // units from the hero
    protected const int START_TRANSLATION_FRAME = 5, FINISH_TRANSLATION_FRAME = 65;
    protected const int BASE_MAX_ANGLE = 180;                                    // degrees
    protected const float MIN_SQR_TRANSLATION = 100 * 100;

    protected Vector3 mPositionToJumpTo;

    private Hop? mHop;

    protected AbstractEnemyState_JumpingBack(Character character) : base(character) => CurrentHookInteractionState = HookInteractionStates.Ignore;

    /// <summary>The part of the enemy that rises and falls: its "figure".</summary>
    protected abstract SceneObject GetJumpingGameObject();
    protected abstract AudioID GetAudioID_StartJump { get; }

    protected override string? GetAnimationName() => "Jump";
    protected override float GetAnimationSpeedMultiplier_Level2() => 1.5f;
    protected override AudioID EnterSound => GetAudioID_StartJump;
    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(START_TRANSLATION_FRAME, StartTranslation)];
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<AbstractEnemyState_Aggressive>();
    public override bool IsHitInvulnerable() => true;

    /// <summary>Also chooses where it lands.</summary>
    protected virtual bool CanJump()
    {
        if (Vector3.Distance(mEnemy.Position, Hero.Position) < 2 * MAX_JUMP_DISTANCE)
            return GenericEnemyState_Aggressive.TryFindValidPositionAroundPlayerToRangeAttack(
                mEnemy, Hero, MIN_JUMP_DISTANCE, MAX_JUMP_DISTANCE, BASE_MAX_ANGLE, out mPositionToJumpTo, null, PathStatus.Complete, MIN_SQR_TRANSLATION);
        mPositionToJumpTo = PositionCheck.GetValidPositionAroundPoint(mEnemy.Position, MIN_JUMP_DISTANCE, mEnemy, PathStatus.Complete);
        return true;
    }

    public override bool TestStateEligibility(ref AbstractCharacterStateDataPack? dataPack, out Type? replacingStateType)
    {
        replacingStateType = CanJump() ? null : StateOf<AbstractEnemyState_WaitAndDecide>();
        return replacingStateType is null;
    }

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        mPositionToJumpTo = mEnemy.World.Navigation.NearestGround(mPositionToJumpTo);
        SetOnGround(false);
        mEnemy.LookTo(mEnemy.Position - mPositionToJumpTo);
    }

    protected void StartTranslation()
    {
        float seconds = ConvertFrameToSeconds(FINISH_TRANSLATION_FRAME - START_TRANSLATION_FRAME);
        mEnemy.MoveToPosition(new FixedTimeProvider(seconds, mEnemy.Position, mPositionToJumpTo), null, enforceDirection: false, applyDistortionInVelocity: false);
        mHop = new(GetJumpingGameObject(), seconds);
    }

    public override void StateLateUpdate()
    {
        base.StateLateUpdate();
        mHop?.Advance();
    }

    protected override void OnStateDeactivated_Overridable()
    {
        SetOnGround(true);
        mHop?.Land();
        mHop = null;
    }

    private void SetOnGround(bool value)
    {
        mEnemy.SetCollidersActivation(value);
        mEnemy.NavigationAgent!.Enabled = value;
    }
}
