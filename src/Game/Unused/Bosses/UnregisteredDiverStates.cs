using vorel.Corvane.Characters;

// Not among his registered states, so never entered: two scenes that the fight goes without, and a pose to look at.

public sealed class BossDiverState_WearingMask(Character character) : AbstractEnemyState_Waiting(character)
{
    protected override string GetAnimationName() => "WearingMask";
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDiverState_LiftOff);
}

public sealed class BossDiverState_LiftOff(Character character) : AbstractEnemyState_Waiting(character)
{
    protected override string GetAnimationName() => "LiftOff";
    protected override Type GetStateToTransitionToOnWaitTimeFinished() => typeof(BossDiverState_Idle);
}

/// <summary>Holds the pose of his flight, to look at it: no message leads out of it.</summary>
public sealed class BossDiverState_TEST(Character character) : AbstractEnemyState(character)
{
    protected override string GetAnimationName() => "Superman";
    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => Transition.None;
}
