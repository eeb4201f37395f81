using vorel.Corvane.Characters;
using vorel.Corvane.VelocityProviders;
using static CharacterStateMachine.eStateMachineMessage;

/// <summary>What happens when in one attack step: frames of its clip, at 60 a second before any speed.</summary>
/// <param name="NextFire">A buffered attack begins here, and from here on a press chains at once.</param>
/// <param name="RollBlock">In between, a roll doesn't cancel a step that has struck, but waits for the end.</param>
/// <param name="Direction">Until here the player can still turn the swing.</param>
/// <param name="Swoosh">Shout and swoosh are heard.</param>
/// <param name="MoveCancel">From here on, walking ends the step; the end of the clip unless given.</param>
public readonly record struct AttackTiming(string Clip, int NextFire, int CastSlash, (int Start, int Finish) Lunge, (int First, int Last) RollBlock,
    int Direction, int Swoosh, int? MoveCancel = null);

/// <summary>One step of a weapon's combo: it turns, lunges, casts the slash, and remembers what the player asks for meanwhile.</summary>
public abstract class AbstractVudOverState_Attacking : AbstractVudOverState
{
    private const float STAGGER_RESERVE = 25 / REQUIRED_ANIMATION_FPS;           // seconds for a player who doesn't press at once
    private const float ARM_TURNS_WITHIN = 0.08f;                                // seconds
    private const float GOES_ON_WITHIN = 0.5f;                                   // seconds until the next blow of one who strikes on, or holds the button to charge

    private Type? mBufferedNextAttack;
    private Transition mBufferedNextMove;                        // a roll, a cast, or the first blow of the next combo
    private double mAskedAt, mAskedForNextAt;                    // by the player
    private bool mIsDirectionLocked, mIsRollBlocked, mNextAttackFireTargetTimeAlreadyReached;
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
    /// <summary>The player has asked for a roll, which comes as soon as it may.</summary>
    public bool IsRollBuffered => mBufferedNextMove.State == StateOf<VudOverState_Rolling>();
    /// <summary>A roll waits, and breaks nothing off: he has struck, or has paid for the blow and can't take it back any more.</summary>
    public bool IsBufferingRollInput() => mIsRollBlocked && (HasStruck || AttackInfo.IsSpecial);
    public override eStateMachineMessage? Awaited => MessageFor(mBufferedNextMove.State ?? mBufferedNextAttack);
    /// <summary>The slash is cast.</summary>
    public bool HasStruck { get; private set; }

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
        (mBufferedNextAttack, mBufferedNextMove) = (null, CastThatWaits);
        (mAskedAt, mAskedForNextAt) = (AskedBefore ?? Clock.Now, 0);
        mIsDirectionLocked = HasStruck = mIsRollBlocked = mNextAttackFireTargetTimeAlreadyReached = false;
        Animator.CrossFade(Timing.Clip, mMainChar.StateMachine.PreviousState is AbstractVudOverState_Attacking ? 0 : GetAnimationCrossfadeDuration());
    }

    /// <summary>Asked for in the step before, when the player had already asked for this one.</summary>
    private Transition CastThatWaits =>
        mMainChar.StateMachine.PreviousState is AbstractVudOverState_Attacking { mBufferedNextMove: var move } && move.State == typeof(VudOverState_Fishing) ? move : Transition.None;

    private double? AskedBefore => mMainChar.StateMachine.PreviousState is AbstractVudOverState_Attacking { mAskedForNextAt: > 0 and var at } ? at : null;

    public override void StateUpdate()
    {
        base.StateUpdate();
        if (mMainChar.StateMachine.CurrentState != this) return;                 // a frame action has ended the step
        if (!mIsDirectionLocked) mMainChar.RefreshCurrentLookingDirection();
        if ((mMainChar.HasMovementInput || mBufferedNextMove.State is not null) && HasReached(Timing.MoveCancel ?? GetAnimationFrameCount())) Send(InputMove);
    }

    public override void OnStateDeactivated()
    {
        Interruption.LetWatch(GOES_ON_WITHIN);
        base.OnStateDeactivated();
    }

    /// <summary>Radians by which his arm turns up or down: clips only strike to the side.</summary>
    public float ArmTurn
    {
        get
        {
            if (AttackInfo.DistanceOfOwner <= 0) return 0;                       // a ring has no direction
            var way = (mIsDirectionLocked ? mAttackDirectionInRadians : mMainChar.LookingAngleInRadians).Build3DDirection();
            float share = Math.Min(AskedBefore is null ? mElapsed / ARM_TURNS_WITHIN : 1, (ConvertFrameToSeconds(GetAnimationFrameCount()) - mElapsed) / ARM_TURNS_WITHIN);
            return Math.Clamp(share, 0, 1) * MathF.Asin(way.Z);
        }
    }

    private void LockDirection()
    {
        mMainChar.AimBlow(AttackInfo, mAskedAt);
        (mIsDirectionLocked, mAttackDirectionInRadians) = (true, mMainChar.LookingAngleInRadians);
        mMainChar.RefreshCurrentLookingDirection();
    }

    private void CastSlash()
    {
        HasStruck = true;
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
        if (IsOnMud || distance <= 0 || !(AttackInfo.IsSpecial || mMainChar.StepsIntoBlow)) return;
        Vector3 from = mMainChar.Position, to = from + mAttackDirectionInRadians.Build3DDirection() * distance;
        if (SubAreaManager.Instance.Alive()?.CurrentSubArea is { } room) to = mMainChar.KeepOffBorders(to, room);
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
        InputAttack => NoteWish(AnswerAttack()),
        ReleaseSpecialAttack when IsRollBuffered => Transition.None,
        ReleaseSpecialAttack => NoteWish(mNextAttackFireTargetTimeAlreadyReached ? new(GetSpecialAttack()) : BufferAttack(GetSpecialAttack())),
        NextMoveFireTargetTimeReached => new(mBufferedNextAttack),
        InputFish => BufferMove(GoTo<VudOverState_Fishing>(CreateBufferedFishingDataPack())),
        InputRoll => AnswerRoll(),
        RollBufferingDuringAttackFinished => IsRollBuffered ? mBufferedNextMove : Transition.None,
        InputMove => BufferedMoveOrIdle(0),
        SlasherFinished => mBufferedNextAttack is not null ? new(mBufferedNextAttack) : BufferedMoveOrIdle(GetAnimationCrossfadeDurationOnToIdleTransition()),
        _ => base.Answer(message, pack),
    };

    private Transition NoteWish(Transition answer)
    {
        mAskedForNextAt = Clock.Now;
        return answer;
    }

    /// <summary>
    /// Who strikes on after he has asked for a cast has thought better of it; in the last step, the cast stays. After that step, the first follows again,
    /// but not at once, and only if he asks for it after the slash: whoever presses in time with three blows wants no fourth. With a weapon of one step, each
    /// blow is the first.
    /// </summary>
    private Transition AnswerAttack()
    {
        if (NextAttack is null)
        {
            bool wantsNextCombo = HasStruck || GetType() == GetInitialAttackCombo();
            return wantsNextCombo && mBufferedNextMove.State is null ? BufferMove(new(GetInitialAttackCombo())) : Transition.None;
        }
        if (IsRollBuffered) return Transition.None;
        if (mBufferedNextMove.State == typeof(VudOverState_Fishing)) mBufferedNextMove = Transition.None;
        return mNextAttackFireTargetTimeAlreadyReached ? new(NextAttack) : BufferAttack(mBufferedNextAttack ?? NextAttack);
    }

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
        if (IsBufferingRollInput())
        {
            mBufferedNextAttack = null;                          // he rolls for his life: no blow comes before that
            return BufferMove(RollAndThen(NextAttack));
        }
        if (HasStruck) return RollAndThen(NextAttack);
        return RollAndThen(mMainChar.StateMachine.PreviousState is VudOverState_Rolling ? null : GetType());
    }

    private Transition RollAndThen(Type? attack) => GoTo<VudOverState_Rolling>(new StateDataPack_VudOver_ToRolling(attack));
}
