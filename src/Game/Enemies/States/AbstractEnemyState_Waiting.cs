using vorel.Corvane.Characters;

/// <summary>Lasts as long as its clip, or as long as it is told, and then hands over to its follow-up.</summary>
public abstract class AbstractEnemyState_Waiting : AbstractEnemyState
{
    /// <summary>Seconds that it lasts this time.</summary>
    protected float mTargetTime;
    /// <summary>As the last pack with a wait time said.</summary>
    protected bool mDontAttackRightAwayEvenIfInRange;

    protected AbstractEnemyState_Waiting(Character character) : base(character) => mLookToMainCharOnStateActivated = true;

    protected abstract Type GetStateToTransitionToOnWaitTimeFinished();
    protected virtual AbstractCharacterStateDataPack? GetDatapackToSendOnWaitTimeFinished() => null;

    /// <summary>Seconds. A <see cref="StateDataPack_Enemy_ToWaitAndDecide"/> that it is entered with replaces them.</summary>
    protected virtual float GetTargetTime() => GetAnimationLength(true);
    protected virtual float GetTargetTimeMultiplier() => 1;

    /// <summary>The kinds of states that may follow it; any other is reported in the log.</summary>
    protected virtual IReadOnlyList<Type> GetPossibleFollowUpTypes() => [typeof(AbstractEnemyState)];

    protected override void OnStateActivated_Overridable(AbstractCharacterStateDataPack? dataPack)
    {
        if (dataPack is StateDataPack_Enemy_ToWaitAndDecide wait) (mTargetTime, mDontAttackRightAwayEvenIfInRange) = (wait.WaitTime, wait.DontAttackRightAwayIfInRange);
        else mTargetTime = GetTargetTime();
        mTargetTime *= GetTargetTimeMultiplier();
    }

    protected override void StateUpdate_Overridable()
    {
        if (mElapsed > mTargetTime) Send(eStateMachineMessage.WaitTimeFinished, GetDatapackToSendOnWaitTimeFinished());
    }

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == eStateMachineMessage.WaitTimeFinished ? new(Checked(GetStateToTransitionToOnWaitTimeFinished())) : base.Answer(message, pack);

    private IReadOnlyList<Type> PossibleFollowUpTypes => field ??= GetPossibleFollowUpTypes();

    private Type Checked(Type followUp)
    {
        for (int i = 0; i < PossibleFollowUpTypes.Count; i++)
            if (PossibleFollowUpTypes[i].IsAssignableFrom(followUp)) return followUp;
        Log.Warning($"{GetType().Name} hands over to {followUp.Name}, which is none of its GetPossibleFollowUpTypes");
        return followUp;
    }
}
