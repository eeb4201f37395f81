namespace vorel.Corvane.Characters;

// What befalls him for a while: stun, push, poison, traps.
public abstract partial class Character
{
    private const float POISONED_ANIMATOR_VELOCITY = 0.5f;
    private const float POISONED_VELOCITY_MULTIPLIER = 0.5f;

    private readonly List<Action> mOnPoisonEndActions = [];
    private SchedulePayload? mStunSchedulePayload, mPoisonEffectSchedulePayload;
    private bool mIsInStun;
    private float mNormalAnimatorVelocity = 1;

    public bool IsPoisoned { get; private set; }
    public bool IsImmobilized { get; private set; }

    // ---- stun

    /// <summary>A new stun takes the place of the old one, whose end nobody is told of.</summary>
    /// <param name="time">Seconds.</param>
    public void Stun(float time, Action<Character>? onEndStun = null)
    {
        mStunSchedulePayload?.Stop();
        mIsInStun = true;
        mStunSchedulePayload = After(time, () =>
        {
            RemoveStun();
            onEndStun?.Invoke(this);
        });
    }

    public void RemoveStun() => mIsInStun = false;

    /// <summary>At once, and nobody is told.</summary>
    public void CancelStun()
    {
        CancelStunSchedule();
        RemoveStun();
    }

    public void CancelStunSchedule() => mStunSchedulePayload?.Stop();

    // ---- push

    /// <summary>Pushes him as far as the attack does it to his kind, and stuns him.</summary>
    /// <param name="onKnockbackEnd">When he is himself again.</param>
    public void ReceiveKnockback(Vector3 normalizedDirection, Action? onKnockbackEnd, AbstractAttackInfo? attackInfo)
    {
        if (attackInfo is null || attackInfo.DazeType == AbstractAttackInfo.DazeTypes.None || !DazeReceiver)
        {
            onKnockbackEnd?.Invoke();
            return;
        }
        DazeReceiver.MakeKnockback(normalizedDirection, GetAttackReceiverTranslation(attackInfo), attackInfo.AttackReceiverTranslationDuration,
            GetStunDurationPosAttackReceiverTranslation(attackInfo), SubAreaManager.Instance.Alive()?.CurrentSubArea, onKnockbackEnd);
    }

    // ---- poison: it makes him slow

    /// <param name="singleChannelForceComponent">The colour that he takes on.</param>
    public void ApplyPoisonEffect(SingleChannelForceComponent singleChannelForceComponent)
    {
        if (!IsPoisoned && CharacterAnimator) mNormalAnimatorVelocity = CharacterAnimator.Speed;
        IsPoisoned = true;
        OnPoisonStateChanged();
        ShaderEffectCentral.Enqueue(new SingleChannelTintApplyEffect(singleChannelForceComponent));
    }

    /// <summary>Again before its end, it lasts until the new end; all who wait for it are told then.</summary>
    public void ApplyTemporaryPoisonEffect(float duration, SingleChannelForceComponent singleChannelForceComponent, Action? onEndEffect)
    {
        ApplyPoisonEffect(singleChannelForceComponent);
        StopPoisonEndSchedule();
        if (onEndEffect is not null) mOnPoisonEndActions.Add(onEndEffect);
        SchedulePoisonEffectEnd(duration);
    }

    public void SchedulePoisonEffectEnd(float duration) => mPoisonEffectSchedulePayload = After(duration, () => TryEndPoisonEffect(true));

    public void StopPoisonEndSchedule() => mPoisonEffectSchedulePayload?.Stop();

    public void RemovePoisonEffect()
    {
        StopPoisonEndSchedule();
        TryEndPoisonEffect(true);
    }

    public void TryEndPoisonEffect(bool invokeEndActions)
    {
        if (!IsPoisoned) return;
        IsPoisoned = false;
        OnPoisonStateChanged();
        Action[] waiting = [.. mOnPoisonEndActions];
        mOnPoisonEndActions.Clear();
        ShaderEffectCentral.Dequeue<SingleChannelTintApplyEffect>();
        if (!invokeEndActions) return;
        foreach (var action in waiting) action();
    }

    protected virtual void OnPoisonStateChanged()
    {
        if (CharacterAnimator) CharacterAnimator.Speed = IsPoisoned ? POISONED_ANIMATOR_VELOCITY : mNormalAnimatorVelocity;
    }

    public float LimitToPoisonedVelocity(float velocity) => IsPoisoned ? velocity * POISONED_VELOCITY_MULTIPLIER : velocity;

    // ---- traps that hold him

    /// <param name="messageTrapType">How this kind of trap holds him.</param>
    /// <param name="releaseImmobilization">Told when he gets free.</param>
    /// <returns>False if it can't have him.</returns>
    public bool TryApplyImmobilization(TrapImmobilization trap, eStateMachineMessage messageTrapType, Action? releaseImmobilization)
    {
        if (IsInvulnerable || IsImmobilized || StateMachine.CurrentState is not { CanBeHeld: true }) return false;
        IsImmobilized = true;
        StateMachine.InterpretMessage(messageTrapType, new StateDataPack_VudOver_Immobilized(() =>
        {
            IsImmobilized = false;
            releaseImmobilization?.Invoke();
        }, trap));
        return true;
    }
}
