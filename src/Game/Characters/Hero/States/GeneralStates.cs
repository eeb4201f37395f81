using vorel.Corvane.Characters;

// States in which the player has to wait.

/// <summary>The level isn't ready for him yet.</summary>
public sealed class VudOverState_Initializing(Character character) : AbstractVudOverState(character)
{
    public override bool IsPauseBlocked => true;
    public override bool CanBeHeld => false;

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message switch
    {
        eStateMachineMessage.StartWaypointArriving => GoTo<VudOverState_WaypointArriving>(),
        eStateMachineMessage.InitializationFinished => GoTo<VudOverState_Idle>(),
        _ => Transition.None,
    };

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(dataPack);
        AllowHook(false);
    }

    public override void OnStateDeactivated() => AllowHook(true);
}

/// <summary>During a dialog or a menu.</summary>
public sealed class VudOverState_Interacting(Character character) : AbstractVudOverState(character)
{
    public override bool IsPauseBlocked => true;

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == eStateMachineMessage.InteractionFinished ? GoTo<VudOverState_Idle>() : base.Answer(message, pack);

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        mMainChar.StopRunner();
        Animator.Play("Talk");
    }
}

/// <summary>During cinematics and other sequences that control the hero.</summary>
public sealed class VudOverState_WaitingCinematics(Character character) : AbstractVudOverState(character)
{
    public override bool IsPauseBlocked => true;

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message switch
    {
        eStateMachineMessage.InputAttack or eStateMachineMessage.InputMove or eStateMachineMessage.InputFish or eStateMachineMessage.InputRoll
            or eStateMachineMessage.InputInteract or eStateMachineMessage.OnAnchorUsed
            or eStateMachineMessage.FinishedHookTravel                           // it may have begun just as he landed
            or eStateMachineMessage.StartCinematics => Transition.None,          // entered anew, it would let him go for a moment
        _ => base.Answer(message, pack),
    };

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(dataPack);
        DropEverything();
        Animator.CrossFade("Idle", 0);
        AllowHook(false);
        OnScreenController.HideStacked(mMainChar);
        mMainChar.IsAwaitedByScene = false;
    }

    public override void OnStateDeactivated()
    {
        AllowHook(true);
        OnScreenController.ShowStacked(mMainChar);
        mMainChar.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Cinematic, false);
    }
}
