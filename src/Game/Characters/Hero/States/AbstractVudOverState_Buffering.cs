using vorel.Corvane.Characters;

/// <summary>He can't do anything else until it is over. What the player asks for meanwhile comes right after; the last wish counts.</summary>
public abstract class AbstractVudOverState_Buffering(Character character) : AbstractVudOverState(character)
{
    private Type? mBufferedNextState;
    private bool mIsBuffering;                                   // blows and rolls; big blows and casts are always remembered

    /// <summary>Tells that it is over.</summary>
    protected abstract eStateMachineMessage EndMessage { get; }
    protected virtual Type? BufferedAttack => GetInitialAttackCombo();

    protected void StartBuffering() => mIsBuffering = true;

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(dataPack);
        mBufferedNextState = null;
        mIsBuffering = false;
    }

    public override bool TryInterpretMessage(eStateMachineMessage message, out Type? stateToTransitionTo, ref AbstractCharacterStateDataPack? dataPack)
    {
        stateToTransitionTo = null;
        switch (message)
        {
            case eStateMachineMessage.InputAttack:
                if (mIsBuffering) mBufferedNextState = BufferedAttack;
                return false;
            case eStateMachineMessage.ReleaseSpecialAttack:
                mBufferedNextState = GetSpecialAttack();
                return false;
            case eStateMachineMessage.InputFish:
                mBufferedNextState = typeof(VudOverState_Fishing);
                return false;
            case eStateMachineMessage.InputRoll:
                if (mIsBuffering) mBufferedNextState = mMainChar.GetStateTypeOfType<VudOverState_Rolling>();
                return false;
        }
        if (message != EndMessage) return base.TryInterpretMessage(message, out stateToTransitionTo, ref dataPack);
        stateToTransitionTo = mBufferedNextState ?? typeof(VudOverState_Idle);
        return true;
    }
}
