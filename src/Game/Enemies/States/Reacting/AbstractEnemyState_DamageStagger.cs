using vorel.Corvane.Characters;

/// <summary>Reels back from a hit, for as long as its knockback and the stun after it last.</summary>
public abstract class AbstractEnemyState_DamageStagger(Character character) : AbstractEnemyState(character)
{
    private float mAnimSpeedMultiplier = 1;

    protected abstract Type GetStateToTransitionToOnDamageKnockbackFinished();
    protected virtual AbstractCharacterStateDataPack? GetDatapackToSendOnDamageKnockbackFinished() => null;

    protected override string? GetAnimationName() => "Damage";
    protected override float GetAnimationSpeedMultiplier_Level2() => mAnimSpeedMultiplier;

    protected override void OnStateActivated_Before_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        if (dataPack is not StateDataPack_Enemy_DamageInfo hit) return;
        mEnemy.ReceiveKnockback(hit.NormalizedDirection, () => Send(eStateMachineMessage.DamageKnockbackFinished), hit.AttackInfo);
        mAnimSpeedMultiplier = GetSpeedToLastKnockback(hit.AttackInfo);
    }

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message == eStateMachineMessage.DamageKnockbackFinished
        ? new(GetStateToTransitionToOnDamageKnockbackFinished(), GetDatapackToSendOnDamageKnockbackFinished())
        : base.Answer(message, pack);
}

public class GenericEnemyState_DamageStagger_AggressiveFollowUp(Character character) : AbstractEnemyState_DamageStagger(character)
{
    protected override Type GetStateToTransitionToOnDamageKnockbackFinished() => StateOf<AbstractEnemyState_Aggressive>();
}

public class GenericEnemyState_DamageStagger_AggressiveIfTooCloseFollowUp(Character character) : AbstractEnemyState_DamageStagger(character)
{
    protected override Type GetStateToTransitionToOnDamageKnockbackFinished() =>
        mEnemy.IsTooCloseToMainChar() ? StateOf<AbstractEnemyState_Aggressive>() : StateOf<AbstractEnemyState_WaitAndDecide>();
}

public class GenericEnemyState_DamageStagger_RunAwayIfTooCloseFollowUp(Character character) : AbstractEnemyState_DamageStagger(character)
{
    protected override Type GetStateToTransitionToOnDamageKnockbackFinished() =>
        mEnemy.IsTooCloseToMainChar() ? StateOf<GenericEnemyState_RunningAway>() : StateOf<AbstractEnemyState_WaitAndDecide>();
}

public class GenericEnemyState_DamageStagger_WaitAndDecideFollowUp(Character character) : AbstractEnemyState_DamageStagger(character)
{
    protected override Type GetStateToTransitionToOnDamageKnockbackFinished() => StateOf<AbstractEnemyState_WaitAndDecide>();
}

/// <summary>A parasite enters its host, which is pushed back by it, or leaves it.</summary>
public class GenericEnemyState_ReceiveOrRemoveParasite(Character character) : AbstractEnemyState_Waiting(character)
{
    private static readonly AbstractAttackInfo sKnockback = AttackInfo_MainCharWeapons.DEFAULT_PARASITING_KNOCKBACK_ATTACK_INFO;

    protected StateDataPack_ParasitedEnemy_ToReceiveOrRemoveParasite? mParasitedDatapack;

    protected override string? GetAnimationName() => "ReceiveOrRemoveParasite";
    protected override float GetAnimationCrossfadeFixedTransitionDuration() => 0;
    protected override float GetAnimationSpeedMultiplier_Level2() => GetSpeedToLastKnockback(sKnockback);

    protected override Type GetStateToTransitionToOnWaitTimeFinished() =>
        mParasitedDatapack is { InitializationParasite: true } ? StateOf<GenericEnemyState_Idle>() : StateOf<GenericEnemyState_WaitAndDecide>();

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        mParasitedDatapack = dataPack as StateDataPack_ParasitedEnemy_ToReceiveOrRemoveParasite;
        StopAudio();
        base.OnStateActivated_Overridable(dataPack);
        if (mParasitedDatapack is not { Receive: true, Parasite.LastMovingToParasiteDirection: var push } || push == default) return;
        mEnemy.LookTo(-push);
        mEnemy.ReceiveKnockback(push, null, sKnockback);
    }

    // The idle state only learns of the hero from changes, and those of these first moments have gone by unheard.
    protected override void OnStateDeactivated_Overridable()
    {
        if (mParasitedDatapack is { InitializationParasite: true }) mEnemy.ReportRangesAnew();
    }
}
