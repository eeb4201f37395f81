using vorel.Corvane.Characters;
using vorel.Corvane.VelocityProviders;
using static CharacterStateMachine.eStateMachineMessage;

/// <summary>What happens when in one attack step: frames of its clip, at 60 a second before any speed.</summary>
/// <param name="NextFire">A buffered attack begins here, and from here on a press chains at once.</param>
/// <param name="RollBlock">In between, a roll doesn't cancel the step but waits for the end.</param>
/// <param name="Direction">Until here the player can still turn the swing.</param>
/// <param name="Swoosh">Shout and swoosh are heard.</param>
/// <param name="MoveCancel">From here on, walking ends the step; the end of the clip unless given.</param>
public readonly record struct AttackTiming(string Clip, int NextFire, int CastSlash, (int Start, int Finish) Lunge, (int First, int Last) RollBlock,
    int Direction, int Swoosh, int? MoveCancel = null);

/// <summary>One step of a weapon's combo: it turns, lunges, casts the slash, and remembers what the player asks for meanwhile (the input buffer).</summary>
public abstract class AbstractVudOverState_Attacking : AbstractVudOverState
{
    private const int FRAMES_BEFORE_COMBO_FIRE_TO_START_COMBO_LISTEN = 20;
    protected const int FRAMES_BEFORE_ROLL_BLOCK_END_TO_START_ROLL_LISTEN = 25;
    private const float STAGGER_RESERVE = 25 / REQUIRED_ANIMATION_FPS;           // seconds for a player who doesn't press at once
    private const float ARM_TURNS_WITHIN = 0.08f;                                // seconds

    private Type? mBufferedNextAttack;
    private Transition mBufferedNextMove;                        // a roll or a cast
    private bool mIsDirectionLocked, mSlashCasted, mIsRollBlocked, mNextAttackFireTargetTimeAlreadyReached;
    private float mAttackDirectionInRadians;

    protected AbstractVudOverState_Attacking(Character character, Type? nextAttack, AttackInfo_MainCharWeapons attackInfo) : base(character)
    {
        if (attackInfo is null) StateFailures.Warn($"{nameof(AbstractVudOverState_Attacking)} - Constructor - attackInfo null");
        (NextAttack, AttackInfo) = (nextAttack, attackInfo!);
    }

    /// <summary>Null for the last step and for specials.</summary>
    public Type? NextAttack { get; }
    public AttackInfo_MainCharWeapons AttackInfo { get; }
    public override bool IsPauseBlocked => true;

    // ---- what each step decides

    public abstract AttackTiming Timing { get; }
    protected abstract AudioID GetAudioID_WeaponSwoosh();
    protected virtual AudioID GetAudioID_VudOverAttackShout() => AudioID.VudOver_Attack_Shout;
    protected virtual AudioID GetAudioID_VudOverLastAttackShout() => AudioID.VudOver_Last_Attack_Shout;
    protected virtual int ExtraRollBufferingFrames => 0;
    /// <summary>How many slashes it casts, and the radians between them.</summary>
    protected virtual (int Number, float Angle) GetNumberOfAttacksAndAngleBetweenThem() => (1, 0);
    /// <summary>Seconds.</summary>
    protected virtual float GetAnimationCrossfadeDuration() => 0;
    /// <summary>Seconds.</summary>
    protected virtual float GetAnimationCrossfadeDurationOnToIdleTransition() => 0;
    /// <summary>The step's own speed, before buffs.</summary>
    protected virtual float GetAnimationSpeedMultiplier_Level2() => 1;

    public override float GetAnimationSpeedMultiplier_Level1() => GetAnimationSpeedMultiplier_Level2() * GetAttackAnimationSpeedMultiplier();

    // ---- its times

    /// <summary>Seconds.</summary>
    public float GetAnimationLength() => Animator.ClipLength(Timing.Clip);
    public int GetAnimationFrameCount() => (int)MathF.Round(GetAnimationLength() * REQUIRED_ANIMATION_FPS);
    /// <summary>Seconds that the lunge takes.</summary>
    public float GetTranslationTime() => ConvertFrameToSeconds(Timing.Lunge.Finish - Timing.Lunge.Start);

    private bool HasReached(int frame) => mElapsed >= ConvertFrameToSeconds(frame);
    public bool IsBufferingComboInput() => HasReached(Timing.NextFire - FRAMES_BEFORE_COMBO_FIRE_TO_START_COMBO_LISTEN);
    public bool IsBufferingRollInput() => HasReached(Timing.RollBlock.Last - FRAMES_BEFORE_ROLL_BLOCK_END_TO_START_ROLL_LISTEN - ExtraRollBufferingFrames);

    /// <summary>Seconds from this step's slash until the next one's is over; 0 for the last step.</summary>
    public float CalculateStaggerDuration()
    {
        if (NextAttack is null || mMainChar.GetStateByType(NextAttack) is not AbstractVudOverState_Attacking next) return 0;
        return ConvertFrameToSeconds(Timing.NextFire + next.Timing.CastSlash - Timing.CastSlash) + next.AttackInfo.AttackDuration + STAGGER_RESERVE;
    }

    protected override List<FrameStampedAction> GetFrameStampedActions() =>
    [
        new(Timing.RollBlock.First, () => mIsRollBlocked = true),
        new(Timing.Direction, LockDirection),
        new(Timing.CastSlash, CastSlash),
        new(Timing.Lunge.Start, Lunge),
        new(Timing.RollBlock.Last, EndRollBlock),
        new(GetAnimationFrameCount(), () => Send(SlasherFinished)),
        new(Timing.NextFire, FireNextAttack),
        new(Timing.Swoosh, PlaySounds),
    ];

    // ---- the swing

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(null);
        if (!IsOnMud) mMainChar.StopRunner();
        (mBufferedNextAttack, mBufferedNextMove) = (null, Transition.None);
        mIsDirectionLocked = mSlashCasted = mIsRollBlocked = mNextAttackFireTargetTimeAlreadyReached = false;
        Animator.CrossFade(Timing.Clip, BeginsCombo ? GetAnimationCrossfadeDuration() : 0);
    }

    private bool BeginsCombo => mMainChar.StateMachine.PreviousState is not AbstractVudOverState_Attacking;

    public override void StateUpdate()
    {
        base.StateUpdate();
        if (mMainChar.StateMachine.CurrentState != this) return;                 // a frame action has ended the step
        if (!mIsDirectionLocked) mMainChar.RefreshCurrentLookingDirection();
        if (mMainChar.HasMovementInput && HasReached(Timing.MoveCancel ?? GetAnimationFrameCount())) Send(InputMove);
    }

    /// <summary>Radians by which his arm turns up or down: clips only strike to the side.</summary>
    public float ArmTurn
    {
        get
        {
            if (AttackInfo.DistanceOfOwner <= 0) return 0;                       // a ring has no direction
            var way = (mIsDirectionLocked ? mAttackDirectionInRadians : mMainChar.LookingAngleInRadians).Build3DDirection();
            float share = Math.Min(BeginsCombo ? mElapsed / ARM_TURNS_WITHIN : 1, (ConvertFrameToSeconds(GetAnimationFrameCount()) - mElapsed) / ARM_TURNS_WITHIN);
            return Math.Clamp(share, 0, 1) * MathF.Asin(way.Z);
        }
    }

    private void LockDirection()
    {
        (mIsDirectionLocked, mAttackDirectionInRadians) = (true, mMainChar.LookingAngleInRadians);
        mMainChar.RefreshCurrentLookingDirection();
        mMainChar.ShowWeaponTrail(AttackInfo.IsSpecial);
    }

    private void CastSlash()
    {
        mSlashCasted = true;
        var (number, angle) = GetNumberOfAttacksAndAngleBetweenThem();
        if (number % 2 == 1) mMainChar.FishingRod.Attack(GetType(), mAttackDirectionInRadians);
        for (int i = 1; i < number; i += 2)
        {
            mMainChar.FishingRod.Attack(GetType(), mAttackDirectionInRadians + i * angle);
            mMainChar.FishingRod.Attack(GetType(), mAttackDirectionInRadians - i * angle);
        }
    }

    private void Lunge()
    {
        float distance = AttackInfo.OwnerTranslation;
        if (IsOnMud || distance <= 0) return;
        Vector3 from = mMainChar.Position, to = from + mAttackDirectionInRadians.Build3DDirection() * distance;
        mMainChar.MoveToPosition(new FixedFollowerVelocityProvider(distance / GetTranslationTime(), from, to), null, enforceDirection: false, applyDistortionInVelocity: false);
    }

    private void EndRollBlock()
    {
        mIsRollBlocked = false;
        Send(RollBufferingDuringAttackFinished);
    }

    private void FireNextAttack()
    {
        mNextAttackFireTargetTimeAlreadyReached = true;
        Send(NextMoveFireTargetTimeReached);
    }

    private void PlaySounds()
    {
        AudioManager.Play(NextAttack is null ? GetAudioID_VudOverLastAttackShout() : GetAudioID_VudOverAttackShout(), mMainChar.Position);
        AudioManager.Play(GetAudioID_WeaponSwoosh(), mMainChar.Position);
    }

    // ---- what the player asks for meanwhile

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message switch
    {
        InputAttack when mNextAttackFireTargetTimeAlreadyReached => new(NextAttack),
        InputAttack => IsBufferingComboInput() ? BufferAttack(mBufferedNextAttack ?? NextAttack) : Transition.None,
        ReleaseSpecialAttack => mNextAttackFireTargetTimeAlreadyReached ? new(GetSpecialAttack()) : BufferAttack(GetSpecialAttack()),
        NextMoveFireTargetTimeReached => new(mBufferedNextAttack),
        InputFish => BufferMove(GoTo<VudOverState_Fishing>(CreateBufferedFishingDataPack())),
        InputRoll => AnswerRoll(),
        RollBufferingDuringAttackFinished => mBufferedNextMove.State == StateOf<VudOverState_Rolling>() ? mBufferedNextMove : Transition.None,
        InputMove => BufferedMoveOrIdle(0),
        SlasherFinished => mBufferedNextAttack is not null ? new(mBufferedNextAttack) : BufferedMoveOrIdle(GetAnimationCrossfadeDurationOnToIdleTransition()),
        _ => base.Answer(message, pack),
    };

    private Transition BufferAttack(Type? attack)
    {
        mBufferedNextAttack = attack;
        return Transition.None;
    }

    private Transition BufferMove(Transition move)
    {
        mBufferedNextMove = move;
        return Transition.None;
    }

    private Transition BufferedMoveOrIdle(float crossfade) =>
        StillKnown(mBufferedNextMove.State) is not null ? mBufferedNextMove : GoTo<VudOverState_Idle>(new StateDataPack_VudOver_ToIdle(NextAttack, crossfade));

    /// <summary>An attack in the roll goes on with the combo. A step that was cut off before its slash is repeated instead, but only once.</summary>
    private Transition AnswerRoll()
    {
        if (mIsRollBlocked) return IsBufferingRollInput() ? BufferMove(RollAndThen(NextAttack)) : Transition.None;
        if (mSlashCasted) return RollAndThen(NextAttack);
        return RollAndThen(mMainChar.StateMachine.PreviousState is VudOverState_Rolling ? null : GetType());
    }

    private Transition RollAndThen(Type? attack) => GoTo<VudOverState_Rolling>(new StateDataPack_VudOver_ToRolling(attack));
}
