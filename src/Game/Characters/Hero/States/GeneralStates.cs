using vorel.Corvane.Characters;

// States in which the player has to wait.

/// <summary>The level isn't ready for him yet.</summary>
public sealed class VudOverState_Initializing(Character character) : AbstractVudOverState(character)
{
    public override bool IsPauseBlocked => true;

    public override bool TryInterpretMessage(eStateMachineMessage message, out Type? stateToTransitionTo, ref AbstractCharacterStateDataPack? dataPack)
    {
        stateToTransitionTo = message switch
        {
            eStateMachineMessage.StartWaypointArriving => typeof(VudOverState_WaypointArriving),
            eStateMachineMessage.InitializationFinished => typeof(VudOverState_Idle),
            _ => null,
        };
        return stateToTransitionTo is not null;
    }

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(dataPack);
        mMainChar.CanUpdateInternally = true;
        AllowHook(false);
    }

    public override void OnStateDeactivated() => AllowHook(true);
}

/// <summary>He talks, or looks into a menu.</summary>
public sealed class VudOverState_Interacting(Character character) : AbstractVudOverState(character)
{
    public override bool IsPauseBlocked => true;

    public override bool TryInterpretMessage(eStateMachineMessage message, out Type? stateToTransitionTo, ref AbstractCharacterStateDataPack? dataPack)
    {
        if (message != eStateMachineMessage.InteractionFinished) return base.TryInterpretMessage(message, out stateToTransitionTo, ref dataPack);
        stateToTransitionTo = typeof(VudOverState_Idle);
        return true;
    }

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        mMainChar.StopRunner();
        Animator.Play("Talk");
    }
}

/// <summary>He is part of a scene that others direct.</summary>
public sealed class VudOverState_WaitingCinematics(Character character) : AbstractVudOverState(character)
{
    public override bool IsPauseBlocked => true;

    public override bool TryInterpretMessage(eStateMachineMessage message, out Type? stateToTransitionTo, ref AbstractCharacterStateDataPack? dataPack)
    {
        if (message is not (eStateMachineMessage.InputAttack or eStateMachineMessage.InputMove or eStateMachineMessage.InputFish or eStateMachineMessage.InputRoll
            or eStateMachineMessage.InputInteract or eStateMachineMessage.OnAnchorUsed)) return base.TryInterpretMessage(message, out stateToTransitionTo, ref dataPack);
        stateToTransitionTo = null;
        return false;
    }

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(dataPack);
        mMainChar.CanUpdateInternally = true;
        DropEverything();
        Animator.CrossFade("Idle", 0);
        AllowHook(false);
        OnScreenController.HideStacked();
    }

    public override void OnStateDeactivated()
    {
        AllowHook(true);
        OnScreenController.ShowStacked();
    }
}
