using vorel.Corvane.Characters;

/// <summary>
/// A way of the hero to behave. What a state doesn't answer by itself is answered here: hits, traps, talks and journeys reach him whatever
/// he does.
/// </summary>
public abstract class AbstractVudOverState : AbstractCharacterState
{
    protected const string ANIMATION_SPEED_MULTIPLIER_PARAM_NAME = "SpeedMultiplier";

    private static readonly Dictionary<eStateMachineMessage, Type> sGlobalTable = new()
    {
        [eStateMachineMessage.DamageKnockbackFinished] = typeof(VudOverState_Idle),
        [eStateMachineMessage.FinishedHookTravel] = typeof(VudOverState_Idle),
        [eStateMachineMessage.EndCinematics] = typeof(VudOverState_Idle),
        [eStateMachineMessage.TookDamage] = typeof(VudOverState_Damaged),
        [eStateMachineMessage.Died] = typeof(VudOverState_Dead),
        [eStateMachineMessage.ApplyStunParried] = typeof(VudOverState_StunnedParried),
        [eStateMachineMessage.StartAutoWalk] = typeof(VudOverState_AutoWalking),
        [eStateMachineMessage.InputInteract] = typeof(VudOverState_Interacting),
        [eStateMachineMessage.AreaTransitionStarted] = typeof(VudOverState_AreaTransition),
        [eStateMachineMessage.ApplyImmobilizationBubble] = typeof(VudOverState_ImmobilizedBubble),
        [eStateMachineMessage.ApplyImmobilizationNet] = typeof(VudOverState_ImmobilizedNet),
        [eStateMachineMessage.ApplyImmobilizationVine] = typeof(VudOverState_ImmobilizedVine),
        [eStateMachineMessage.ApplyImmobilizationQuickmud] = typeof(VudOverState_ImmobilizedQuickmud),
        [eStateMachineMessage.ApplyImmobilizationCrystal] = typeof(VudOverState_ImmobilizedCrystal),
        [eStateMachineMessage.ApplyImmobilizationDavedChain] = typeof(VudOverState_ImmobilizedDavedChain),
        [eStateMachineMessage.StartHatchTeleport] = typeof(VudOverState_HatchTeleporting),
        [eStateMachineMessage.StartWaypointGoing] = typeof(VudOverState_WaypointGoing),
        [eStateMachineMessage.StartWaypointArriving] = typeof(VudOverState_WaypointArriving),
    };

    protected MainCharacter mMainChar = null!;

    protected AbstractVudOverState(Character character) : base(character ? character : MainCharacter.Instance!) { }

    protected override void PreMotherConstructorMethod(Character character) => mMainChar = (character as MainCharacter)!;

    public abstract override bool IsPauseBlocked { get; }

    protected override Transition Answer(eStateMachineMessage message, AbstractCharacterStateDataPack? pack) =>
        message == eStateMachineMessage.StartCinematics ? BeginScene() : new(sGlobalTable.GetValueOrDefault(message));

    public override void OnStateActivated(AbstractCharacterStateDataPack? dataPack)
    {
        base.OnStateActivated(dataPack);
        Animator.SetNumber(ANIMATION_SPEED_MULTIPLIER_PARAM_NAME, GetAnimationSpeedMultiplier());
    }

    protected Animator Animator => mMainChar.CharacterAnimator!;

    protected bool IsOnMud => mMainChar.CurrentGroundType == GroundType.Mud;

    protected void Send(eStateMachineMessage message) => mMainChar.StateMachine.InterpretMessage(message);

    /// <summary>A state that was remembered for later; null if other equipment has taken it away since.</summary>
    protected Type? StillKnown(Type? state) => state is not null && mMainChar.StateMachine.ContainsState(state) ? state : null;

    /// <summary>Null without a weapon.</summary>
    protected Type? GetInitialAttackCombo() => mMainChar.StatesAttackWeaponEquipped is [var first, ..] ? first : null;

    /// <summary>Null for weapons without one.</summary>
    protected Type? GetSpecialAttack() => mMainChar.StateSpecialAttackWeaponEquipped;

    /// <param name="target">Null when the hook would catch nothing there.</param>
    protected void GetCurrentAimFinalPosition(out Vector3 point, out SceneObject? target)
    {
        var aim = mMainChar.FishingRod.HookAimRenderer;
        if (aim.AutoAimRenderer.TryGetAutoAimTargetPoint(out point, out target)) return;
        (point, target) = (aim.MostRecentLineFinalPosition, aim.GetIsHighlithingSomething() ? aim.TargetGameobject : null);
    }

    /// <summary>Keeps what the player aims at now, for a cast that has to wait.</summary>
    protected StateDataPack_VudOver_BufferedFishing CreateBufferedFishingDataPack()
    {
        GetCurrentAimFinalPosition(out var point, out var target);
        return new(point, target);
    }

    /// <summary>He is protected before he lets go of what he does: with a roll its own protection ends, and a blow that lies over him would strike.</summary>
    protected Transition BeginScene()
    {
        mMainChar.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Cinematic, true);
        return GoTo<VudOverState_WaitingCinematics>();
    }

    /// <summary>For states that carry him on, since below him may be water: the scene has to wait until he stands.</summary>
    protected Transition PutOffScene(bool begins)
    {
        mMainChar.IsAwaitedByScene = begins;
        mMainChar.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Cinematic, begins);
        return Transition.None;
    }

    /// <summary>Whatever he was about to do, he lets it be and stands still.</summary>
    protected void DropEverything()
    {
        mMainChar.FishingRod.CancelFishing();
        mMainChar.FishingRod.EndAiming();
        mMainChar.StopRunner();
    }

    /// <summary>While something else than the player moves him. Whoever forbids it allows it again.</summary>
    protected void AllowHook(bool value)
    {
        mMainChar.FishingRod.CanAimWithHook = value;
        mMainChar.CanChangeLure = value;
    }
}
