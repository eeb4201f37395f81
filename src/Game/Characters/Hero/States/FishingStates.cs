using vorel.Corvane.Characters;
using vorel.Corvane.Weapons;
using static CharacterStateMachine.eStateMachineMessage;

/// <summary>The hero casts, and waits until the hook is back or has pulled him to an anchor.</summary>
public class VudOverState_Fishing(Character character) : AbstractVudOverState(character)
{
    private Vector3 mDirection;

    public override bool IsPauseBlocked => true;

    /// <summary>The cast has pulled him to an anchor.</summary>
    protected bool HasTravelled { get; private set; }

    private FishingRod Rod => mMainChar.FishingRod;

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack)
    {
        switch (message)
        {
            case MinigameFishHooked:
                return GoTo<VudOverState_MinigameFishing>();
            case InputRoll:
                StopListening();                                     // or the end of the cast would be told to the roll
                Rod.CancelFishing();
                return GoTo<VudOverState_Rolling>();
            case InputFish:                                          // calls the hook back
                Rod.CancelFishing();
                return Transition.None;
            case FishingFinished:
                return new(typeof(VudOverState_Idle), new StateDataPack_VudOver_ToIdle(0));
            case InputInteract when mMainChar.IsTravellingWithHook:  // a dialog has begun; he flies on, since below him may be water
                return Transition.None;
            case StartCinematics or EndCinematics when mMainChar.IsTravellingWithHook:
                return PutOffScene(begins: message == StartCinematics);
            default:
                return base.Answer(message, pack);
        }
    }

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(dataPack);
        Rod.CancelFishing();
        Rod.OnFishingReturning += OnFishingReturning;
        Rod.OnFishingFinished += OnFishingFinished;
        HasTravelled = false;
        var target = TurnToTarget(dataPack as StateDataPack_VudOver_BufferedFishing);
        mDirection = mMainChar.LookingAngleInRadians.Build3DDirection();
        mMainChar.RefreshCurrentLookingDirection();
        mMainChar.CanChangeLure = false;
        Animator.Trigger("Casting");
        AudioManager.Play(AudioID.VudOver_FishingRod_Cast, mMainChar.Position);
        AudioManager.Play(AudioID.VudOver_Fish_Cast_Shout, mMainChar.Position);
        Rod.Fish(mDirection, target);
    }

    /// <returns>What the hook is to follow; null for a cast into the blue.</returns>
    private SceneObject? TurnToTarget(StateDataPack_VudOver_BufferedFishing? buffered)
    {
        var aim = Rod.HookAimRenderer;
        if (buffered is not null)
        {
            mMainChar.LookingAngleInRadians = Rod.Caster.CalculateAngleMainCharShouldFace(buffered.TargetPoint);
            return buffered.TargetTransform;
        }
        if (!aim.AutoAimRenderer.TryGetAutoAimAngle(out float angle, out var target)) return aim.GetIsHighlithingSomething() ? aim.TargetGameobject : null;
        mMainChar.LookingAngleInRadians = angle;
        return target;
    }

    protected virtual void OnFishingReturning(FishingRod fishingRod, HookReturnType returnType)
    {
        Animator.Trigger(returnType switch { HookReturnType.Pulling => "Pulling", HookReturnType.Travelling => "Travelling", _ => "EmptyPulling" });
        HasTravelled = returnType == HookReturnType.Travelling;
        if (HasTravelled && mMainChar.NavigationAgent) mMainChar.NavigationAgent.Enabled = false;
    }

    private void OnFishingFinished(FishingRod fishingRod, bool canceled, bool gotSomething, IHookPullable? pulled)
    {
        mMainChar.CancelHookTravel();
        EndCast();
    }

    protected virtual void EndCast() => Send(FishingFinished);

    public override void OnStateDeactivated()
    {
        StopListening();
        if (mMainChar.NavigationAgent) mMainChar.NavigationAgent.Enabled = !mMainChar.IsInMovingPlatform;
        if (HasTravelled && mMainChar.CurrentGroundType == GroundType.Mud) SlideOn();
        mMainChar.CanChangeLure = true;
        ControllerHUD.Instance.Alive()?.CancelHookMobileColorTween();
    }

    private void StopListening()
    {
        Rod.OnFishingReturning -= OnFishingReturning;
        Rod.OnFishingFinished -= OnFishingFinished;
    }

    private void SlideOn()
    {
        mMainChar.TryApplyMudBuff();
        mMainChar.Runner.SetNonDistortedVelocity(mDirection);
        mMainChar.Runner.Run(mDirection);
    }
}

/// <summary>A cast out of quickmud. Unless it pulls him to an anchor he stays stuck, and nothing else reaches him meanwhile.</summary>
public sealed class VudOverState_FishingQuickmud(Character character) : VudOverState_Fishing(character)
{
    private StateDataPack_VudOver_Immobilized mQuickMudPack = null!;

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message switch
    {
        FishingFinished or StartHatchTeleport or StartCinematics or EndCinematics when HasTravelled => base.Answer(message, pack),
        ApplyImmobilizationQuickmud or Died => base.Answer(message, pack),
        StartCinematics => LeaveMud(),
        _ => Transition.None,
    };

    /// <summary>A scene frees him, as it does while he only stands in it.</summary>
    private Transition LeaveMud()
    {
        mQuickMudPack.ReleaseFromImmobilization();
        return BeginScene();
    }

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        mQuickMudPack = (StateDataPack_VudOver_Immobilized)dataPack!;
        base.OnStateActivated(dataPack);
    }

    protected override void OnFishingReturning(FishingRod fishingRod, HookReturnType returnType)
    {
        base.OnFishingReturning(fishingRod, returnType);
        if (!HasTravelled) return;
        mQuickMudPack.ReleaseFromImmobilization();
        GameStateManager.ActiveGameState?.MarkTutorialAsSeen(GameState.TutorialIDs.Quickmud);
    }

    protected override void EndCast()
    {
        if (HasTravelled) base.EndCast();
        else mMainChar.StateMachine.InterpretMessage(ApplyImmobilizationQuickmud, mQuickMudPack);
    }

    public override void OnStateDeactivated()
    {
        base.OnStateDeactivated();
        if (!mMainChar.IsImmobilized) mMainChar.CancelCompanionOnHead();
    }
}

/// <summary>A fish is on the hook: the hero holds the rod until the minigame ends.</summary>
public sealed class VudOverState_MinigameFishing(Character character) : AbstractVudOverState(character)
{
    public override bool IsPauseBlocked => true;

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack)
    {
        if (message is InputRoll or TakeInvisibleHit) mMainChar.FishingRod.CancelFishing();
        return message switch
        {
            FishingFinished or CancelFishing => new(typeof(VudOverState_Idle), new StateDataPack_VudOver_ToIdle(0)),
            InputRoll => GoTo<VudOverState_Rolling>(),
            TakeInvisibleHit => GoTo<VudOverState_TakingInvisibleHit>(),
            _ => base.Answer(message, pack),
        };
    }

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(dataPack);
        Animator.CrossFade("FishHooked", 0);
        AudioManager.Play(AudioID.VudOver_Try_Release, mMainChar.Position);
        HoldRod(true);
    }

    public override void OnStateDeactivated() => HoldRod(false);

    private void HoldRod(bool isHeld)
    {
        mMainChar.AttackLock.SetLock(this, isHeld);
        mMainChar.FishingRod.Caster.IsPosedByClip = isHeld;
    }
}
