using vorel.Corvane.Characters;

/// <summary>The pause in which an enemy decides what to do next.</summary>
public abstract class AbstractEnemyState_WaitAndDecide(Character character) : AbstractEnemyState_Waiting(character)
{
    protected override bool GetShouldLoopAnimation() => true;
}

/// <summary>Waits a second, or not at all when the hero is close and an attack reaches him; then it chases him.</summary>
public class GenericEnemyState_WaitAndDecide(Character character) : AbstractEnemyState_WaitAndDecide(character)
{
    private const float WAIT = 1;                                // seconds

    protected override string? GetAnimationName() => "Idle";
    protected virtual bool GetAttackRightAwayIfTooCloseToMainChar() => true;

    protected bool AttacksRightAway =>
        mEnemy.IsTooCloseToMainChar() && GetAttackRightAwayIfTooCloseToMainChar() && !mDontAttackRightAwayEvenIfInRange && mEnemy.IsThereAnAttackWithinRange();

    protected override float GetTargetTime() => AttacksRightAway ? 0 : WAIT;
    protected override float GetTargetTimeMultiplier() => mEnemy.SpecialEnemyInterface?.WaitMultiplier ?? mEnemy.BountyModificator.Alive()?.WaitMultiplier ?? 1;

    protected override Type GetStateToTransitionToOnWaitTimeFinished() => mEnemy.IsInsideCameraFrustum
        ? StateOf<AbstractEnemyState_Aggressive>()
        : mEnemy.GetStateTypeOfType<GenericEnemyState_Surrounding, GenericEnemyState_BigEnemy_Approaching, AbstractEnemyState_WaitAndDecide, GenericEnemyState_Idle>();
}

public class GenericEnemyState_WaitAndDecide_DontAttackRightAway(Character character) : GenericEnemyState_WaitAndDecide(character)
{
    protected override bool GetAttackRightAwayIfTooCloseToMainChar() => false;
}

/// <summary>A shield bearer has blocked a hit, and is pushed back by it.</summary>
public class GenericEnemyState_Defending(Character character) : AbstractEnemyState_Waiting(character)
{
    protected override string? GetAnimationName() => "Defending";
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<AbstractEnemyState_WaitAndDecide>();

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        if (dataPack is StateDataPack_Enemy_DamageInfo hit) mEnemy.ReceiveKnockback(hit.NormalizedDirection, null, hit.AttackInfo);
    }
}

/// <summary>A shield bearer's guard is broken.</summary>
public class GenericEnemyState_FinishedStamina(Character character) : AbstractEnemyState_Waiting(character)
{
    protected override string? GetAnimationName() => "DefenseBroken";
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<AbstractEnemyState_WaitAndDecide>();
}
