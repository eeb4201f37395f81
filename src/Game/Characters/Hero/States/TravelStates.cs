using vorel.Corvane.Characters;

// He is on his way through hatches and whirlpools, and nobody sees him.

/// <summary>A hatch carries him elsewhere.</summary>
public sealed class VudOverState_HatchTeleporting(Character character) : AbstractVudOverState(character)
{
    private const float REFRESH_INTERVAL = 0.01f;                // seconds

    public override bool IsPauseBlocked => true;

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack)
    {
        // The way through the hatch ends like a pull of the hook, which makes the hero touchable again.
        if (message == eStateMachineMessage.FinishedHookTravel) mMainChar.DetectCollisions = false;
        if (message is eStateMachineMessage.StartCinematics or eStateMachineMessage.EndCinematics) return PutOffScene(begins: message == eStateMachineMessage.StartCinematics);
        return message == eStateMachineMessage.EndHatchTeleport ? GoTo<VudOverState_Idle>() : Transition.None;
    }

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        mMainChar.FishingRod.CancelFishing();
        mMainChar.FishingRod.EndAiming();
        mMainChar.IsTeleportingByHatch = true;
        Every(REFRESH_INTERVAL, mMainChar.RefreshHatchTeleportVelocity);
        mMainChar.StopInvulnerableSchedule();
        mMainChar.DetectCollisions = false;
        mMainChar.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Teleporting, true);
        Animator.CrossFade("Idle", 0);
        mMainChar.SetVisibility(false);
        if (mMainChar.NavigationAgent) mMainChar.NavigationAgent.Enabled = false;
        base.OnStateActivated(dataPack);
    }

    public override void OnStateDeactivated()
    {
        mMainChar.IsTeleportingByHatch = false;
        mMainChar.SetVisibility(true);
        mMainChar.DetectCollisions = true;
        if (mMainChar.NavigationAgent) mMainChar.NavigationAgent.Enabled = !mMainChar.IsInMovingPlatform;
        mMainChar.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Teleporting, false);
    }
}

/// <summary>The hero jumps into a waypoint. The next scene ends the state.</summary>
public sealed class VudOverState_WaypointGoing(Character character) : AbstractVudOverState(character)
{
    public override bool IsPauseBlocked => true;
    public override bool CanBeHeld => false;
    public override bool IsHitInvulnerable() => true;

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => Transition.None;

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(dataPack);
        DropEverything();
        AllowHook(false);
        Animator.CrossFade("WaypointGoing", 0);
        OnScreenController.HideStacked(mMainChar);
    }

    public override void OnStateDeactivated()
    {
        AllowHook(true);
        OnScreenController.ShowStacked(mMainChar);
    }
}

/// <summary>The hero comes out of a waypoint.</summary>
public sealed class VudOverState_WaypointArriving(Character character) : AbstractVudOverState(character)
{
    private const int FRAME_TO_PLAY_ARRIVE_ANIMATION = 60;

    public override bool IsPauseBlocked => true;
    public override bool CanBeHeld => false;
    public override bool IsHitInvulnerable() => true;

    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(FRAME_TO_PLAY_ARRIVE_ANIMATION, Appear)];

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == eStateMachineMessage.EndWaypointArriving ? GoTo<VudOverState_Idle>() : Transition.None;

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(null);
        mMainChar.SetVisibility(false);
        mMainChar.IsWaypointing = true;
        OnScreenController.HideStacked(mMainChar);
    }

    private void Appear()
    {
        mMainChar.SetVisibility(true);
        Animator.Play("WaypointArriving");
    }

    public override void OnStateDeactivated()
    {
        mMainChar.SetVisibility(true);
        mMainChar.IsWaypointing = false;
        OnScreenController.ShowStacked(mMainChar);
    }
}
