using vorel.Corvane.Characters;

/// <summary>A blow throws him back.</summary>
public sealed class VudOverState_Damaged(Character character) : AbstractVudOverState(character)
{
    private const float TURN_TIME = 0.1f;                        // seconds

    public override bool IsPauseBlocked => false;

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        var hit = (StateDataPack_VudOver_ToDamaged)dataPack!;
        mMainChar.ResetChargeSpecialAttack();
        if (hit.AttackInfo.HasFlag(Interactors.ShockInteractor)) Animator.CrossFade("ShockDamage", 0);
        else Animator.CrossFade("Damage", TURN_TIME);
        GameCamera.Instance.Alive()?.CameraShake.StartShake(CustomCameraShake.Properties.TOOK_DAMAGE_SHAKE);
        AudioManager.Play(AudioID.VudOver_Damage, mMainChar.Position);
        mMainChar.ReceiveKnockback(hit.NormalizedDirection, () => Send(eStateMachineMessage.DamageKnockbackFinished), hit.AttackInfo);
    }
}

/// <summary>A boss has parried his blow, and he is open for a moment. What the player asks for meanwhile comes right after.</summary>
public class VudOverState_Stunned(Character character) : AbstractVudOverState_Buffering(character)
{
    private const int FRAMES_TO_BUFFERING = 24;                  // before its end

    protected virtual string GetAnimationName() => "Trapped";
    /// <summary>Seconds.</summary>
    protected virtual float GetStunTime() => 0.9f;
    protected virtual int GetFrameToStartBuffering() => Math.Max(0, ConvertSecondsToFrame(GetStunTime()) - FRAMES_TO_BUFFERING);

    public override bool IsPauseBlocked => false;
    protected override eStateMachineMessage EndMessage => eStateMachineMessage.StunFinished;

    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(GetFrameToStartBuffering(), StartBuffering)];

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(null);
        mMainChar.FishingRod.CancelFishing();
        mMainChar.StopRunner();
        Animator.CrossFade(GetAnimationName(), 0);
        mMainChar.SetStunStarsActivation(true);
    }

    public override void OnStateDeactivated() => mMainChar.SetStunStarsActivation(false);

    public override void StateUpdate()
    {
        base.StateUpdate();
        if (mElapsed >= GetStunTime()) Send(eStateMachineMessage.StunFinished);
    }
}

public sealed class VudOverState_StunnedParried(Character character) : VudOverState_Stunned(character)
{
    protected override string GetAnimationName() => "ParryVulnerability";
}

/// <summary>Something pulls at his line so hard that it hurts.</summary>
public sealed class VudOverState_TakingInvisibleHit(Character character) : AbstractVudOverState(character)
{
    private const string ANIMATION_NAME = "Casting_EmptyPull";
    private const float TURN_TIME = 0.5f;                        // seconds

    public override bool IsPauseBlocked => false;
    public override bool IsHitInvulnerable() => true;

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == eStateMachineMessage.WaitTimeFinished ? GoTo<VudOverState_Idle>() : base.Answer(message, pack);

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(dataPack);
        Animator.CrossFade(ANIMATION_NAME, TURN_TIME);
    }

    public override void StateLateUpdate()
    {
        if (mElapsed > Animator.ClipLength(ANIMATION_NAME)) Send(eStateMachineMessage.WaitTimeFinished);
    }
}
