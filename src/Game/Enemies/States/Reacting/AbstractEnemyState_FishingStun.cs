using vorel.Corvane.Characters;

/// <summary>Dazed while the hook pulls it and for a while after, or by a hook that couldn't pull it.</summary>
public abstract class AbstractEnemyState_FishingStun(Character character) : AbstractEnemyState(character)
{
    protected const float WAIT_AFTER_STUN = 0.5f;                // seconds

    protected abstract Type GetStateToTransitionToOnPostPullingStunEnded();
    protected virtual AbstractCharacterStateDataPack? GetDataPackToSendOnPostPullingStunEnded() => null;

    protected override string? GetAnimationName() => "Stun";
    protected override bool GetShouldLoopAnimation() => true;

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        StopAudio();
        PlayAudio(mEnemy.GetAudioID_PullByHook);
        if (dataPack is StateDataPack_Enemy_ToStunned stun) mEnemy.StunAfterHook(stun.Duration);         // a pull stuns when it ends
        mEnemy.SetStunStarsActivation(true);
    }

    protected override void OnStateDeactivated_Overridable()
    {
        mEnemy.CancelStun();
        mEnemy.SetStunStarsActivation(false);
    }

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message == eStateMachineMessage.PostPullingStunEnded
        ? new(GetStateToTransitionToOnPostPullingStunEnded(), GetDataPackToSendOnPostPullingStunEnded())
        : base.Answer(message, pack);
}

public class GenericEnemyState_FishingStun_AggressiveFollowUp(Character character) : AbstractEnemyState_FishingStun(character)
{
    protected override Type GetStateToTransitionToOnPostPullingStunEnded() => StateOf<AbstractEnemyState_Aggressive>();
}

public class GenericEnemyState_FishingStun_RunningAwayFollowUp(Character character) : AbstractEnemyState_FishingStun(character)
{
    protected override Type GetStateToTransitionToOnPostPullingStunEnded() =>
        mEnemy.IsTooCloseToMainChar() ? StateOf<GenericEnemyState_RunningAway>() : StateOf<AbstractEnemyState_WaitAndDecide>();

    protected override AbstractCharacterStateDataPack? GetDataPackToSendOnPostPullingStunEnded() =>
        mEnemy.IsTooCloseToMainChar() ? null : new StateDataPack_Enemy_ToWaitAndDecide(WAIT_AFTER_STUN, false);
}

public class GenericEnemyState_FishingStun_WaitAndDecideFollowUp(Character character) : AbstractEnemyState_FishingStun(character)
{
    protected override Type GetStateToTransitionToOnPostPullingStunEnded() => StateOf<AbstractEnemyState_WaitAndDecide>();
    protected override AbstractCharacterStateDataPack? GetDataPackToSendOnPostPullingStunEnded() => new StateDataPack_Enemy_ToWaitAndDecide(WAIT_AFTER_STUN, false);
}
