using vorel.Corvane.Characters;
using vorel.Corvane.Particles;
using vorel.Corvane.VelocityProviders;

/// <summary>He throws himself forward, and for most of the way nothing can hurt him. What the player asks for meanwhile comes right after.</summary>
public class VudOverState_Rolling(Character character) : AbstractVudOverState_Buffering(character)
{
    private const string ROLL_ANIMATION_NAME = "Roll";
    private const float ROLLING_DISTANCE = 250;                  // units eastwards
    private const int FRAME_TO_ADJUST_DIRECTION_1ST_TIME = 7, FRAME_TO_START_BUFFERING = 9, FRAME_TO_ADJUST_DIRECTION_2ND_TIME = 36, FRAME_TO_BECOME_VULNERABLE = 37;

    private Type? mNextComboedAttackState;
    private float mAnimationLength, mDistance;                   // seconds; units

    public override bool IsPauseBlocked => true;
    protected override eStateMachineMessage EndMessage => eStateMachineMessage.RollingAnimationFinished;
    /// <summary>Rolling doesn't end a combo.</summary>
    protected override Type? BufferedAttack => mNextComboedAttackState is { } next && mMainChar.StateMachine.ContainsState(next) ? next : base.BufferedAttack;

    public override float GetAnimationSpeedMultiplier_Level1() => base.GetAnimationSpeedMultiplier_Level1() * (1 + mMainChar.BuffControllerMainCharacter.RollSpeedPercentage);

    protected override List<FrameStampedAction> GetFrameStampedActions() =>
    [
        new(FRAME_TO_BECOME_VULNERABLE, () => SetInvulnerable(false)),
        new(FRAME_TO_ADJUST_DIRECTION_1ST_TIME, RollToCurrentlyPointedDirection),
        new(FRAME_TO_ADJUST_DIRECTION_2ND_TIME, RollToCurrentlyPointedDirection),
        new(FRAME_TO_START_BUFFERING, StartBuffering),
    ];

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        mAnimationLength = Animator.ClipLength(ROLL_ANIMATION_NAME) / GetAnimationSpeedMultiplier();
        mDistance = ROLLING_DISTANCE * (1 + mMainChar.BuffControllerMainCharacter.RollRangePercentage);
        base.OnStateActivated(dataPack);
        mNextComboedAttackState = (dataPack as StateDataPack_VudOver_ToRolling)?.ComboedNextAttackState;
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
