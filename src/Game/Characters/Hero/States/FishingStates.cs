using vorel.Corvane.Characters;

/// <summary>He casts, and waits for what comes back.</summary>
public class VudOverState_Fishing(Character character) : AbstractVudOverState(character)
{
    public override bool IsPauseBlocked => false;

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == eStateMachineMessage.FishingFinished ? GoTo<VudOverState_Idle>() : base.Answer(message, pack);

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(dataPack);
        mMainChar.FishingRod.Fish(mMainChar.LookingAngleInRadians.Build3DDirection(), null);
        mMainChar.StateMachine.InterpretMessage(eStateMachineMessage.FishingFinished);
    }
}

public sealed class VudOverState_FishingQuickmud(Character character) : VudOverState_Fishing(character);

public sealed class VudOverState_MinigameFishing(Character character) : VudOverState_Fishing(character);
