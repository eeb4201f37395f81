using vorel.Corvane.Characters;

// He is on his way through hatches and whirlpools, and nobody sees him.

/// <summary>A hatch carries him elsewhere.</summary>
public sealed class VudOverState_HatchTeleporting(Character character) : AbstractVudOverState(character)
{
    private const float REFRESH_INTERVAL = 0.01f;                // seconds

    private SchedulePayload? mRefreshVelocityPayload;

    public override bool IsPauseBlocked => true;

    public override bool TryInterpretMessage(eStateMachineMessage message, out Type? stateToTransitionTo, ref AbstractCharacterStateDataPack? dataPack)
    {
        // The way through the hatch ends like a pull of the hook, which would give him back to himself.
        if (message == eStateMachineMessage.FinishedHookTravel) SetOutOfPlay(true);
        stateToTransitionTo = message == eStateMachineMessage.EndHatchTeleport ? typeof(VudOverState_Idle) : null;
        return stateToTransitionTo is not null;
    }

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        mMainChar.FishingRod.CancelFishing();
        mMainChar.FishingRod.EndAiming();
        mMainChar.IsTeleportingByHatch = true;
        mRefreshVelocityPayload = GameTimeScheduler.Schedule(GameTimeScheduler.ScheduleType.Normal, mMainChar.RefreshHatchTeleportVelocity, REFRESH_INTERVAL);
        mMainChar.StopInvulnerableSchedule();
        SetOutOfPlay(true);
        mMainChar.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Teleporting, true);
        Animator.CrossFade("Idle", 0);
        mMainChar.SetVisibility(false);
        if (mMainChar.NavigationAgent) mMainChar.NavigationAgent.Enabled = false;
        base.OnStateActivated(dataPack);
    }

    public override void OnStateDeactivated()
    {
        mMainChar.IsTeleportingByHatch = false;
        mRefreshVelocityPayload?.Stop();
        mMainChar.SetVisibility(true);
        SetOutOfPlay(false);
        mMainChar.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Teleporting, false);
        if (mMainChar.NavigationAgent) mMainChar.NavigationAgent.Enabled = !mMainChar.IsInMovingPlatform;
    }

    private void SetOutOfPlay(bool value)
    {
        mMainChar.DetectCollisions = !value;
        mMainChar.CanUpdateInternally = !value;
    }
}

/// <summary>He jumps into the whirlpool. The next scene ends it.</summary>
public sealed class VudOverState_WaypointGoing(Character character) : AbstractVudOverState(character)
{
    public override bool IsPauseBlocked => true;
    public override bool IsHitInvulnerable() => true;

    public override bool TryInterpretMessage(eStateMachineMessage message, out Type? stateToTransitionTo, ref AbstractCharacterStateDataPack? dataPack)
    {
        stateToTransitionTo = null;
        return false;
    }

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(dataPack);
        mMainChar.CanUpdateInternally = true;
        DropEverything();
        AllowHook(false);
        Animator.CrossFade("WaypointGoing", 0);
        OnScreenController.HideStacked();
    }

    public override void OnStateDeactivated()
    {
        AllowHook(true);
        OnScreenController.ShowStacked();
    }
}

/// <summary>He comes out of the whirlpool.</summary>
public sealed class VudOverState_WaypointArriving(Character character) : AbstractVudOverState(character)
{
    private const int FRAME_TO_PLAY_ARRIVE_ANIMATION = 60;

    public override bool IsPauseBlocked => true;
    public override bool IsHitInvulnerable() => true;

    protected override List<FrameStampedAction> GetFrameStampedActions() => [new(FRAME_TO_PLAY_ARRIVE_ANIMATION, Appear)];

    public override bool TryInterpretMessage(eStateMachineMessage message, out Type? stateToTransitionTo, ref AbstractCharacterStateDataPack? dataPack)
    {
        stateToTransitionTo = message == eStateMachineMessage.EndWaypointArriving ? typeof(VudOverState_Idle) : null;
        return stateToTransitionTo is not null;
    }

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(null);
        mMainChar.SetVisibility(false);
        mMainChar.IsWaypointing = true;
        OnScreenController.HideStacked();
        mMainChar.CanUpdateInternally = true;                    // hiding the controls has taken it from him, and he would never appear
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
        OnScreenController.ShowStacked();
    }
}
