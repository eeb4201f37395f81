using vorel.Corvane.Characters;
using static AbstractAttackInfo;
using static CharacterStateMachine.eStateMachineMessage;

/// <summary>The freeze of a hit that interrupts. It decides between stagger, knockdown and death.</summary>
public class GenericEnemyState_DamagePause : AbstractEnemyState
{
    protected const float STAGGER_TIME = 0.07f, KNOCKDOWN_TIME = 0.14f, DEATH_TIME = 0.18f, SPECIAL_PROTECTION_BREAKING_TIME = 0.18f;        // seconds

    protected StateDataPack_Enemy_DamageInfo mHitPack = null!;

    public GenericEnemyState_DamagePause(Character character) : base(character) => mLookToMainCharOnStateActivated = true;

    protected override string? GetAnimationName() => "Damage_HitPause";
    protected override bool GetShouldLoopAnimation() => true;
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0;
    public override bool IsHitInvulnerable() => true;

    protected virtual float PauseTime =>
        mHitPack.Killed ? DEATH_TIME
        : mHitPack.AttackInfo.IsSpecialProtectionBreakingAttack ? SPECIAL_PROTECTION_BREAKING_TIME
        : mEnemy.HasKnockdown() && mHitPack.AttackInfo.DazeType == DazeTypes.Knockdown ? KNOCKDOWN_TIME
        : STAGGER_TIME;

    private bool KnocksDown => mEnemy.HasKnockdown() && (mHitPack.Killed || mHitPack.AttackInfo.DazeType != DazeTypes.Daze);

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        mHitPack = dataPack as StateDataPack_Enemy_DamageInfo ?? throw new ArgumentException($"{GetType().Name} must be entered with the hit's {nameof(StateDataPack_Enemy_DamageInfo)}");
        SetHitPause(true);
        StopAudio();
        PlayAudio(KnocksDown ? mEnemy.GetAudioID_Knockdown_Flying : mHitPack.Killed ? mEnemy.GetAudioID_Death : AudioID.Default);
        After(PauseTime, AfterDamagePauseAction);
    }

    protected override void OnStateDeactivated_Overridable() => SetHitPause(false);

    /// <summary>Its clip goes on: that is the shudder.</summary>
    protected void SetHitPause(bool value)
    {
        mEnemy.SetDamagePause(value);
        if (mEnemy.CharacterAnimator) mEnemy.CharacterAnimator.Enabled = true;
    }

    protected virtual void AfterDamagePauseAction()
    {
        if (KnocksDown) Send(KnockedDown, new StateDataPack_Enemy_ToKnockdown(mHitPack.NormalizedDirection, mHitPack.Killed));
        else if (mHitPack.Killed) Send(Died);
        else Send(Staggered, mHitPack);
    }

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message switch
    {
        KnockedDown => GoTo<GenericEnemyState_Knockdown_Flying>(),
        Staggered => GoTo<AbstractEnemyState_DamageStagger>(),
        _ => base.Answer(message, pack),
    };
}

/// <summary>The end: rewards, and out of the world.</summary>
public class GenericEnemyState_Dead(Character character) : AbstractEnemyState(character)
{
    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => Transition.None;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        if (mEnemy.StateMachine.PreviousState is GenericEnemyState_Knockdown_Flying) AudioManager.Play(mEnemy.GetAudioID_Death, mEnemy.Position);
        (dataPack as StateDataPack_Enemy_BossIntroInfo)?.Callback?.Invoke();
        AudioManager.Play(AudioID.Enemy_Generic_Death, mEnemy.Position);
        mEnemy.OnDeath();
        mEnemy.Remove();
    }
}
