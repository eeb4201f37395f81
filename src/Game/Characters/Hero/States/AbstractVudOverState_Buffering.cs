using vorel.Corvane.Characters;

/// <summary>He can't do anything else until it is over. What the player asks for meanwhile comes right after; the last wish counts.</summary>
public abstract class AbstractVudOverState_Buffering(Character character) : AbstractVudOverState(character)
{
    private Type? mBufferedNextState;
    private AbstractCharacterStateDataPack? mBufferedDataPack;   // where the cast was aimed when it was asked for
    private bool mIsBuffering;                                   // blows and rolls; big blows and casts are always remembered

    /// <summary>Tells that it is over.</summary>
    protected abstract eStateMachineMessage EndMessage { get; }
    protected virtual Type? BufferedAttack => GetInitialAttackCombo();

    protected void StartBuffering() => mIsBuffering = true;

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(dataPack);
        (mBufferedNextState, mBufferedDataPack) = (null, null);
        mIsBuffering = false;
    }

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack)
    {
        switch (message)
        {
            case eStateMachineMessage.InputAttack:
                if (mIsBuffering) mBufferedNextState = BufferedAttack;
                return Transition.None;
            case eStateMachineMessage.ReleaseSpecialAttack:
                mBufferedNextState = GetSpecialAttack();
                return Transition.None;
            case eStateMachineMessage.InputFish:
                (mBufferedNextState, mBufferedDataPack) = (typeof(VudOverState_Fishing), CreateBufferedFishingDataPack());
                return Transition.None;
            case eStateMachineMessage.InputRoll:
                if (mIsBuffering) mBufferedNextState = StateOf<VudOverState_Rolling>();
                return Transition.None;
        }
        return message == EndMessage ? new(StillKnown(mBufferedNextState) ?? typeof(VudOverState_Idle), mBufferedDataPack) : base.Answer(message, pack);
    }
}
