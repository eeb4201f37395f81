using vorel.Corvane.Characters;

/// <summary>A trap has caught him. None is strong enough to hold him yet.</summary>
public abstract class VudOverState_ImmobilizedBase(Character character) : AbstractVudOverState(character)
{
    public override bool IsPauseBlocked => false;

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == eStateMachineMessage.ReleaseImmobilization ? GoTo<VudOverState_Idle>() : base.Answer(message, pack);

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
