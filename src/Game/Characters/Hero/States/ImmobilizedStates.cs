using vorel.Corvane.Characters;

/// <summary>A trap has caught him. None is strong enough to hold him yet.</summary>
public abstract class VudOverState_ImmobilizedBase(Character character) : AbstractVudOverState(character)
{
    public override bool IsPauseBlocked => false;

    public override bool TryInterpretMessage(eStateMachineMessage message, out Type? stateToTransitionTo, ref AbstractCharacterStateDataPack? dataPack)
    {
        if (message != eStateMachineMessage.ReleaseImmobilization) return base.TryInterpretMessage(message, out stateToTransitionTo, ref dataPack);
        stateToTransitionTo = typeof(VudOverState_Idle);
        return true;
    }

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(dataPack);
        DropEverything();
        (dataPack as StateDataPack_VudOver_Immobilized)?.ReleaseFromImmobilization();
        mMainChar.StateMachine.InterpretMessage(eStateMachineMessage.ReleaseImmobilization);
    }
}

public sealed class VudOverState_ImmobilizedVine(Character character) : VudOverState_ImmobilizedBase(character);
public sealed class VudOverState_ImmobilizedQuickmud(Character character) : VudOverState_ImmobilizedBase(character);
public sealed class VudOverState_ImmobilizedBubble(Character character) : VudOverState_ImmobilizedBase(character);
public sealed class VudOverState_ImmobilizedNet(Character character) : VudOverState_ImmobilizedBase(character);
public sealed class VudOverState_ImmobilizedCrystal(Character character) : VudOverState_ImmobilizedBase(character);
public sealed class VudOverState_ImmobilizedDavedChain(Character character) : VudOverState_ImmobilizedBase(character);
