using vorel.Corvane.Characters;

/// <summary>He casts, and waits for what comes back.</summary>
public class VudOverState_Fishing(Character character) : AbstractVudOverState(character)
{
    public override bool IsPauseBlocked => false;

    public override bool TryInterpretMessage(eStateMachineMessage message, out Type? stateToTransitionTo, ref AbstractCharacterStateDataPack? dataPack)
    {
        if (message != eStateMachineMessage.FishingFinished) return base.TryInterpretMessage(message, out stateToTransitionTo, ref dataPack);
        stateToTransitionTo = typeof(VudOverState_Idle);
        return true;
    }

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(dataPack);
        mMainChar.FishingRod.Fish(mMainChar.LookingAngleInRadians.Build3DDirection(), null);
        mMainChar.StateMachine.InterpretMessage(eStateMachineMessage.FishingFinished);
    }
}

public sealed class VudOverState_FishingQuickmud(Character character) : VudOverState_Fishing(character);

public sealed class VudOverState_MinigameFishing(Character character) : VudOverState_Fishing(character);
