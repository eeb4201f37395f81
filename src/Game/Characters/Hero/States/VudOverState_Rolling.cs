using vorel.Corvane.Characters;
using vorel.Corvane.Particles;
using vorel.Corvane.VelocityProviders;

/// <summary>He throws himself forward, and for most of the way nothing can hurt him. What the player asks for meanwhile comes right after.</summary>
public class VudOverState_Rolling(Character character) : AbstractVudOverState(character)
{
    private const string ROLL_ANIMATION_NAME = "Roll";
    private const float ROLLING_DISTANCE = 250;                  // units eastwards
    private const int FRAME_TO_ADJUST_DIRECTION_1ST_TIME = 7, FRAME_TO_START_BUFFERING = 9, FRAME_TO_ADJUST_DIRECTION_2ND_TIME = 36, FRAME_TO_BECOME_VULNERABLE = 37;

    private Type? mBufferedNextState, mNextComboedAttackState;
    private bool mIsBuffering;
    private float mAnimationLength, mDistance;                   // seconds; units

    public override bool IsPauseBlocked => true;

    public override float GetAnimationSpeedMultiplier_Level1() => base.GetAnimationSpeedMultiplier_Level1() * (1 + mMainChar.BuffControllerMainCharacter.RollSpeedPercentage);

    protected override List<FrameStampedAction> GetFrameStampedActions() =>
    [
        new(FRAME_TO_BECOME_VULNERABLE, () => SetInvulnerable(false)),
        new(FRAME_TO_ADJUST_DIRECTION_1ST_TIME, RollToCurrentlyPointedDirection),
        new(FRAME_TO_ADJUST_DIRECTION_2ND_TIME, RollToCurrentlyPointedDirection),
        new(FRAME_TO_START_BUFFERING, () => mIsBuffering = true),
    ];

    public override bool TryInterpretMessage(eStateMachineMessage message, out Type? stateToTransitionTo, ref AbstractCharacterStateDataPack? dataPack)
    {
        stateToTransitionTo = null;
        switch (message)
        {
            case eStateMachineMessage.RollingAnimationFinished:
                stateToTransitionTo = mBufferedNextState ?? typeof(VudOverState_Idle);
                return true;
            case eStateMachineMessage.InputAttack:
                if (mIsBuffering) mBufferedNextState = mNextComboedAttackState is { } next && mMainChar.StateMachine.ContainsState(next) ? next : GetInitialAttackCombo();
                return false;
            case eStateMachineMessage.ReleaseSpecialAttack:
                mBufferedNextState = GetSpecialAttack();
                return false;
            case eStateMachineMessage.InputFish:
                mBufferedNextState = typeof(VudOverState_Fishing);
                return false;
            case eStateMachineMessage.InputRoll:
                if (mIsBuffering) mBufferedNextState = mMainChar.GetStateTypeOfType<VudOverState_Rolling>();
                return false;
            default:
                return base.TryInterpretMessage(message, out stateToTransitionTo, ref dataPack);
        }
    }

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        mAnimationLength = Animator.ClipLength(ROLL_ANIMATION_NAME) / GetAnimationSpeedMultiplier();
        mDistance = ROLLING_DISTANCE * (1 + mMainChar.BuffControllerMainCharacter.RollRangePercentage);
        base.OnStateActivated(dataPack);
        mNextComboedAttackState = (dataPack as StateDataPack_VudOver_ToRolling)?.ComboedNextAttackState;
        mBufferedNextState = null;
        mIsBuffering = false;
        SetInvulnerable(true);
        Animator.Play(ROLL_ANIMATION_NAME);
        ParticleRetriever.Emit(ParticleAlias.RollDust, mMainChar.Position);
        AudioManager.Play(AudioID.VudOver_Roll, mMainChar.Position);
        RollToCurrentlyPointedDirection();
    }

    /// <summary>What is left of the way goes where the stick points now. On mud he only slides.</summary>
    private void RollToCurrentlyPointedDirection()
    {
        if (mMainChar.CurrentGroundType == GroundType.Mud) return;
        float speed = mDistance / mAnimationLength;
        var direction = mMainChar.LastWalkNormalizedDirection;
        var way = direction * direction.GetDistortionScale() * MathF.Max(0, mDistance - speed * mElapsed);
        mMainChar.MoveToPosition(new FixedFollowerVelocityProvider(speed, mMainChar.Position, mMainChar.Position + way), null, enforceDirection: false, applyDistortionInVelocity: true);
        mMainChar.RefreshCurrentLookingDirection(direction);
    }

    public override void StateUpdate()
    {
        base.StateUpdate();
        if (mElapsed >= mAnimationLength) mMainChar.StateMachine.InterpretMessage(eStateMachineMessage.RollingAnimationFinished);
    }

    public override void OnStateDeactivated()
    {
        mMainChar.CancelMoveToPosition();
        SetInvulnerable(false);
    }

    private void SetInvulnerable(bool value) => mMainChar.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Roll, value);
}
