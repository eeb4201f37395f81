using vorel.Corvane.Characters;
using vorel.Corvane.Props;
using static CharacterStateMachine.eStateMachineMessage;
using static vorel.Corvane.TinyFlyingFish;

/// <summary>A trap holds the hero. However the state ends, the trap is told; each kind says how he can end it himself.</summary>
public abstract class VudOverState_ImmobilizedBase(Character character) : AbstractVudOverState(character)
{
    protected StateDataPack_VudOver_Immobilized Pack { get; private set; } = null!;

    /// <summary>The state is left, but the trap keeps him: for another try, or for a cast.</summary>
    protected bool StaysInTrap { get; set; }

    public override bool IsPauseBlocked => true;

    protected virtual string GetAnimationName() => "Trapped";
    protected virtual void HandleOnReachTrapDestiny() { }

    protected static bool IsStruggle(eStateMachineMessage message) => message is InputAttack or InputRoll or InputInteract;

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) => message switch
    {
        DamageKnockbackFinished or InputInteract or AreaTransitionStarted or ApplyImmobilizationBubble or ApplyImmobilizationVine
            or ApplyImmobilizationQuickmud or ApplyImmobilizationCrystal or ApplyImmobilizationDavedChain => Transition.None,
        ReleaseImmobilization => new(typeof(VudOverState_Idle)),
        _ => base.Answer(message, pack),
    };

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        Pack = (StateDataPack_VudOver_Immobilized)dataPack!;
        Pack.Trap.PropDestroyed += OnTrapDestroyed;
        mMainChar.FishingRod.CancelFishing();
        mMainChar.StopRunner();
        Animator.CrossFade(GetAnimationName(), 0);
        StaysInTrap = false;
        if (Pack.Trap.FixedFollowerVelocityProviderToCharImmobilized is { } way) mMainChar.MoveToPosition(way, OnReachedTrap, enforceDirection: false, applyDistortionInVelocity: true);
        base.OnStateActivated(dataPack);
    }

    private void OnReachedTrap()
    {
        Pack.Trap.Alive()?.StateMachine.InterpretMessage(PropStateMachine.eStateMachineMessage.ImmobilizationCharDestinyReached);
        HandleOnReachTrapDestiny();
    }

    private void OnTrapDestroyed(BaseGroundProp trap) => Send(ReleaseImmobilization);

    public override void OnStateDeactivated()
    {
        Pack.Trap.PropDestroyed -= OnTrapDestroyed;
        if (StaysInTrap) return;
        mMainChar.CancelMoveToPosition();
        Pack.ReleaseFromImmobilization();
        mMainChar.CancelCompanionOnHead();
    }

    /// <summary>The companion shows the way out: at once to a beginner, to others only if they don't find it.</summary>
    /// <returns>Whether he is a beginner.</returns>
    protected bool ShowHint(GameState.TutorialIDs tutorial, eBalloonIconTypes icon, float secondsForOthers)
    {
        bool isBeginner = GameStateManager.ActiveGameState?.HasSeenTutorial(tutorial) == false;
        if (isBeginner) mMainChar.CallCompanionOnHead(icon);
        else mMainChar.ScheduleCompanionBalloon(icon, secondsForOthers);
        return isBeginner;
    }
}

/// <summary>A roll frees him.</summary>
public sealed class VudOverState_ImmobilizedVine(Character character) : VudOverState_ImmobilizedBase(character)
{
    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == InputRoll ? GoTo<VudOverState_Rolling>() : base.Answer(message, pack);

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(dataPack);
        ShowHint(GameState.TutorialIDs.Roll1, eBalloonIconTypes.Roll, secondsForOthers: 3);
    }
}

/// <summary>Only the hook frees him.</summary>
public sealed class VudOverState_ImmobilizedQuickmud(Character character) : VudOverState_ImmobilizedBase(character)
{
    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack)
    {
        if (message != InputFish) return base.Answer(message, pack);
        StaysInTrap = true;
        return new(typeof(VudOverState_FishingQuickmud), Pack);
    }

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(dataPack);
        ShowHint(GameState.TutorialIDs.Quickmud, eBalloonIconTypes.Hook, secondsForOthers: 3);
    }
}

/// <summary>Each press is a try to get free; the trap says which one succeeds.</summary>
public class VudOverState_ImmobilizedBubble(Character character) : VudOverState_ImmobilizedBase(character)
{
    private bool mIsTutorialOn;

    protected virtual GameState.TutorialIDs TutorialId => GameState.TutorialIDs.Bubble;
    protected virtual string HeldAnimation => "TrappedInBubble";
    protected virtual string TryAnimation => "TrappedInBubble_TryRelease";

    protected sealed override string GetAnimationName() => StaysInTrap ? TryAnimation : HeldAnimation;

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack)
    {
        if (!IsStruggle(message) && message != TryReleaseImmobilization) return base.Answer(message, pack);
        if (Pack.Trap.TryForceRelease())
        {
            mMainChar.BreakFree();
            return GoTo<VudOverState_Rolling>();
        }
        AudioManager.Play(AudioID.VudOver_Roll, mMainChar.Position);
        StaysInTrap = true;
        return new(GetType(), Pack);
    }

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(dataPack);
        if (!mIsTutorialOn && ShowHint(TutorialId, eBalloonIconTypes.Roll, secondsForOthers: 7)) ToggleTutorial(true);
    }

    public override void StateUpdate()
    {
        base.StateUpdate();
        if (!Animator.IsPlaying) Animator.Play(HeldAnimation);
    }

    public override void OnStateDeactivated()
    {
        base.OnStateDeactivated();
        if (StaysInTrap || !mIsTutorialOn) return;
        GameStateManager.ActiveGameState?.MarkTutorialAsSeen(TutorialId);
        ToggleTutorial(false);
    }

    private void ToggleTutorial(bool isOn)
    {
        mIsTutorialOn = isOn;
        ControllerHUD.Instance.Alive()?.ToggleTutorial(ControllerHUD.HudTutorialIds.EscapeTraps, isOn);
    }
}

public sealed class VudOverState_ImmobilizedNet(Character character) : VudOverState_ImmobilizedBubble(character)
{
    protected override GameState.TutorialIDs TutorialId => GameState.TutorialIDs.Net;
    protected override string HeldAnimation => "Trapped";
}

/// <summary>Frozen so fast that he can't even aim.</summary>
public sealed class VudOverState_ImmobilizedCrystal(Character character) : VudOverState_ImmobilizedBubble(character)
{
    protected override GameState.TutorialIDs TutorialId => GameState.TutorialIDs.Crystal;
    protected override string HeldAnimation => "TrappedInCrystal";
    protected override string TryAnimation => HeldAnimation;

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(dataPack);
        mMainChar.FishingRod.EndAiming();
        AllowHook(false);
    }

    public override void OnStateDeactivated()
    {
        base.OnStateDeactivated();
        AllowHook(true);
    }
}

/// <summary>The rival's chain drags him off, and can only be broken a moment after he has arrived.</summary>
public sealed class VudOverState_ImmobilizedDavedChain(Character character) : VudOverState_ImmobilizedBase(character)
{
    private const float TIME_STUN_DURATION = 0.7f;               // seconds
    private const float BREAK_HEIGHT = 70;                       // units

    private bool mCanBreakFree;

    protected override string GetAnimationName() => "TrappedInDavedChains";

    protected override void HandleOnReachTrapDestiny() => After(TIME_STUN_DURATION, () => mCanBreakFree = true);

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack)
    {
        if (!IsStruggle(message) && message != TryReleaseImmobilization) return base.Answer(message, pack);
        if (mCanBreakFree) return GoTo<VudOverState_Rolling>();
        Animator.CrossFade("TrappedInDavedChains_TryRelease", 0);
        return Transition.None;
    }

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        mCanBreakFree = false;
        base.OnStateActivated(dataPack);
        if (mMainChar.NavigationAgent) mMainChar.NavigationAgent.Enabled = false;
    }

    public override void OnStateDeactivated()
    {
        base.OnStateDeactivated();
        ParticleRetriever.Emit(ParticleAlias.DavedChainsBreak, mMainChar.Position + Vector3.UnitY * BREAK_HEIGHT);
        if (mMainChar.NavigationAgent) mMainChar.NavigationAgent.Enabled = true;
    }
}
