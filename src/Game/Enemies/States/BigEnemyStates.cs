using vorel.Corvane.Characters;
using static CharacterStateMachine.eStateMachineMessage;

// The states of big enemies: they keep closer to the hero, and die on their feet.

public class GenericEnemyState_BigEnemy_Idle(Character character) : GenericEnemyState_Idle(character)
{
    protected override Type GetStateToTransitionToOnCombatStarted() => StateOf<AbstractEnemyState_Aggressive>();
}

public class GenericEnemyState_BigEnemy_Aggressive(Character character) : GenericEnemyState_Aggressive(character);

public class GenericEnemyState_BigEnemy_WaitAndDecide(Character character) : GenericEnemyState_WaitAndDecide(character);

public class GenericEnemyState_BigEnemy_Surrounding(Character character) : GenericEnemyState_Surrounding(character)
{
    protected override int GetMinMoveAroundDistance() => 150;
    protected override int GetMaxMoveAroundDistance() => 300;
}

public class GenericEnemyState_BigEnemy_Surrounding_MoveBackwardMode(Character character) : GenericEnemyState_Surrounding_MoveBackwardMode(character)
{
    protected override int GetMinMoveAroundDistance() => 150;
    protected override int GetMaxMoveAroundDistance() => 300;
    protected override int? TryGetMinTranslation() => 100;
    protected override int? TryGetMaxTranslation() => 300;
}

public class GenericEnemyState_BigEnemy_Surrounding_MoveBackwardMode_KeepRangedDistance(Character character) : GenericEnemyState_BigEnemy_Surrounding_MoveBackwardMode(character)
{
    protected override int GetMinMoveAroundDistance() => 300;
    protected override int GetMaxMoveAroundDistance() => 700;
}

/// <summary>Walks up to the hero without an attack in mind.</summary>
public class GenericEnemyState_BigEnemy_Approaching(Character character) : AbstractEnemyState(character)
{
    protected override string? GetAnimationName() => "Walk";
    protected override bool GetShouldLoopAnimation() => true;

    public override void StateFixedUpdate()
    {
        if (mEnemy.GetIsAttackWithinRange(AbstractEnemy.APPROACH_RANGE_ID)) Send(FinishedApproaching);
        else if (!mEnemy.CalculateNavMeshPath(Hero.Position)) Send(CouldNotFindAPath);
        else mEnemy.StepAlongPath(mEnemy.EnemyConfiguration.AggressiveSpeed * mEnemy.GetMovementSpeedMultiplier());
    }

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message is FinishedApproaching or CouldNotFindAPath ? GoTo<AbstractEnemyState_WaitAndDecide>() : base.Answer(message, pack);
}

/// <summary>Its long death, in which nothing touches it any more.</summary>
public class GenericEnemyState_BigEnemy_PreDeath(Character character) : AbstractEnemyState_Waiting(character)
{
    protected override string? GetAnimationName() => "DeathHuge";
    protected override float EnemyAnimationSpeed => 1;
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => StateOf<GenericEnemyState_Dead>();

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated_Overridable(dataPack);
        mEnemy.DetectCollisions = false;
    }

    protected override void OnStateDeactivated_Overridable() => mEnemy.DetectCollisions = true;

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message == WaitTimeFinished ? base.Answer(message, pack) : Transition.None;
}
