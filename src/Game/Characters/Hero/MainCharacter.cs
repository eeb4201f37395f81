using vorel.Corvane.CameraManagement;
using vorel.Corvane.Configurations;
using vorel.Corvane.Weapons;

namespace vorel.Corvane.Characters;

/// <summary>
/// The hero. Each frame he turns what the player asks for into steps of his <see cref="Runner"/> and into messages to his state machine;
/// his states decide what becomes of them. Each level makes a new one: what he owns and how he is lies in the game state.
/// </summary>
public sealed partial class MainCharacter : Character, ICameraFollowable
{
    private const string VELOCITY_PARAMETER = "mVelocity";
    private const string LEVEL_FINISHED_ANIMATION = "LevelFinished";
    private const float MASS_OF_HELPLESS = 10000;        // no enemy pushes him away while he is stuck, or the player can't steer him

    [Content("how the camera gets into the next room")] private CustomCurve _cameraTransitionCurve = new(Curve.EaseInOut);

    private static MainCharacter? sInstance;

    private WalkingTraces mTraces = null!;
    private float mOwnMass;

    static MainCharacter() => ProcessState.OnReset(() => (sInstance, sHasDiedToDaved) = (null, false));

    /// <summary>Null in scenes without him.</summary>
    public static MainCharacter? Instance => sInstance ? sInstance : sInstance = World.Current.Find<MainCharacter>();

    // ---- what he consists of

    public FishingRod FishingRod { get; private set; } = null!;
    public Runner Runner { get; private set; } = null!;
    public LifeHeartController LifeHeartController { get; private set; } = null!;
    public EnergyBarController EnergyBarController { get; private set; } = null!;
    public SpriteRenderer[] Sprites { get; private set; } = [];

    /// <summary>The sap that hangs on the hook, if any.</summary>
    public Puzzle_MagicSap? MagicSap { get; set; }

    public MainCharacterConfiguration MainCharacterConfiguration => (MainCharacterConfiguration)CharacterConfiguration;
    public BuffControllerMainCharacter BuffControllerMainCharacter => (BuffControllerMainCharacter)BuffController;

    public override Type GetInitialState() => typeof(VudOverState_Initializing);
    public override Type GetStateToTransitionToOnDied() => typeof(VudOverState_Dead);
    protected override CharacterConfiguration CreateCharacterConfiguration() => new MainCharacterConfiguration();

    protected override IReadOnlyList<Type> GetCharacterStates() => sBaseStates;

    /// <summary>What he can always do. Clothes and weapons add more, and replace some of them by their own.</summary>
    private static readonly Type[] sBaseStates =
    [
        typeof(VudOverState_Initializing), typeof(VudOverState_Idle), typeof(VudOverState_StunnedParried), typeof(VudOverState_Damaged), typeof(VudOverState_Dead),
        typeof(VudOverState_Fishing), typeof(VudOverState_FishingQuickmud), typeof(VudOverState_Rolling), typeof(VudOverState_AreaTransition),
        typeof(VudOverState_Interacting), typeof(VudOverState_WaypointArriving), typeof(VudOverState_WaypointGoing), typeof(VudOverState_ImmobilizedVine),
        typeof(VudOverState_ImmobilizedQuickmud), typeof(VudOverState_ImmobilizedBubble), typeof(VudOverState_ImmobilizedNet), typeof(VudOverState_ImmobilizedCrystal),
        typeof(VudOverState_ImmobilizedDavedChain), typeof(VudOverState_WaitingCinematics), typeof(VudOverState_HatchTeleporting), typeof(VudOverState_AutoWalking),
        typeof(VudOverState_MinigameFishing), typeof(VudOverState_TakingInvisibleHit),
    ];

    // ---- his life in the scene

    protected override void OnAuthored(Action<string> complain)
    {
        if (!Find<LureSkinReceiver>()) complain("the hero needs a LureSkinReceiver: his lure hangs there, and sap that he carries");
    }

    protected override void OnCreated()
    {
        FishingRod = FindBelow<FishingRod>()!;
        mTraces = new(this);
        base.OnCreated();
        mOwnMass = Body.Mass;
        Runner = Find<Runner>()!;
        LifeHeartController = Find<LifeHeartController>()!;
        EnergyBarController = Find<EnergyBarController>()!;
        mWeaponCharging = Find<WeaponCharging>()!;
        mWeaponTrail = Object.Descendant("weaponTrail")?.Find<SpriteRenderer>();
        TakeFigure();
        CreateCompanion();
        ConfigureRunner();
        ParentChanged += OnParentChanged;
        SubscribeToEquipment();
        DialogManager.DialogStarted += OnDialogStarted;
        DialogView.EventDialogViewDidClose += OnDialogClosed;
        mIsInSlimyGroundSemaphore = new(OnSlimyGroundChanged);
        StateMachine.StartMachine(GetInitialState());
        World.State.Add("hero", Describe);
    }

    private void TakeFigure()
    {
        mFigure = FindBelow<FigureTree>()!;
        mDrawing = FindBelow<CompositeAnimatorPiece>()!;
        mDisgustedFace = mFigure.Figure.Parts[mFigure.Figure.IndexOf(FACE)].Sprites.GetValueOrDefault(DISGUSTED_FACE);
        var sprites = new List<SpriteRenderer>();
        Object.FindAllBelow(sprites, inactiveToo: true);
        Sprites = [.. sprites];
        CharacterAnimator!.Posed += TurnArm;
        mFigure.Part("body")!.Find<SpriteRenderer>()!.ThinsScenery = true;
    }

    protected override void OnFirstFrame()
    {
        FishingRod.Configure(this);
        PutOnEquipment();
        base.OnFirstFrame();
        FishingRod.AimingStarted += OnAimingChanged;
        FishingRod.AimingEnded += OnAimingChanged;
        FishingRod.OnFishingFinished += OnFishingFinished;
        OnScreenController.VisibilityChanged += OnControlsShownOrHidden;
        mInputDeviceController = ControllerManager.GetController<InputDeviceController>()!;
        AttachToCamera(attachInstantly: true);
        TinyFlyingFish.TeleportToToFollowPosition();
        EnergyBarController.Initialize(this);
        LifeHeartController.Initialize(this);
        CheckIfDiedToDaved();
        CheckTournamentPrize();
        if (Puzzle_ChallengePortalManager.isLeavingChallenge)
        {
            Puzzle_ChallengePortalManager.isLeavingChallenge = false;
            QuestTracker.Instance.SetTrackerOnLoad();
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        UnsubscribeFromEquipment();
        if (TinyFlyingFish) TinyFlyingFish.Object.Destroy();
        DialogManager.DialogStarted -= OnDialogStarted;
        DialogView.EventDialogViewDidClose -= OnDialogClosed;
        OnScreenController.VisibilityChanged -= OnControlsShownOrHidden;
    }

    private void OnControlsShownOrHidden(bool isShown) => FishingRod.EndAiming();

    private object Describe() => new
    {
        Object.Position,
        Clip = CharacterAnimator!.CurrentClip,
        State = StateMachine.CurrentStateType?.Name,
        IsFree,
        Looks = CurrentLookingDirection,
        Speed = Runner.CurrentAbsoluteVelocity,
        Aim = FishingRod.IsAiming ? FishingRod.HookAimRenderer.Stop.Result.ToString() : null,
        Hook = FishingRod.CurrentWorkingHook.Alive()?.CurrentMode.ToString(),
        Rides = IsInMovingPlatform,
        Companion = TinyFlyingFish.BalloonIcon?.ToString(),
        Life = CurrentLife,
        Energy = EnergyBarController.CurrentEnergyBarValueFilled,
        Room = SubAreaManager.Instance.Alive()?.CurrentSubArea?.Identification.Name,
    };

    /// <summary>Also not while a hatch carries him, or he runs out of the scene.</summary>
    public override bool CanUpdateInternally => base.CanUpdateInternally && !IsTeleportingByHatch && !IsTransitioningBetweenScenes;

    /// <summary>True while the hero obeys the player.</summary>
    public bool IsFree => CanUpdateInternally && !IsWithoutControl;

    // ---- frame by frame

    protected override void OnFrame()
    {
        base.OnFrame();
        InputLock.RemoveLocksOfDestroyed();
        if (!CanUpdateInternally) LetGoOfAim();
        if (mInvulnerableSchedulePayload is not null && (Clock.Delta == 0 || PausableBehaviour.IsPaused)) SetVisibility(true);       // no blink lasts for a whole dialog
    }

    protected override void InternalUpdate()
    {
        bool isStopped = Velocity.IsStoppedOnlyXAndZ();
        if (StateMachine.CurrentStateType != typeof(VudOverState_AreaTransition))
        {
            CheckMovementInput(isStopped);
            if (!isStopped) CheckRoomBorder();
            CheckFishingInput();
            CheckCombatInput();
            StateMachine.OnUpdate();
        }
        if (StateMachine.CurrentStateType == typeof(VudOverState_Idle)) RefreshCurrentLookingDirection();
        mTraces.Show(!isStopped && StateMachine.CurrentState is not (VudOverState_Rolling or VudOverState_WaypointGoing or VudOverState_WaypointArriving));
    }

    /// <summary>What the player asks for while a blow holds the hero isn't lost.</summary>
    protected override void InternalUpdateWhileHitPaused()
    {
        if (StateMachine.CurrentStateType == typeof(VudOverState_AreaTransition)) return;
        CheckFishingInput();
        CheckCombatInput();
    }

    protected override void InternalFixedUpdate()
    {
        StateMachine.OnFixedUpdate();
        Body.Mass = IsImmobilized || IsWithoutControl ? MASS_OF_HELPLESS : mOwnMass;
        CheckMud();
    }

    protected override void InternalLateUpdate() => StateMachine.OnLateUpdate();

    protected override void InternalOnStateChanged(CharacterStateMachine stateMachine, AbstractCharacterStateDataPack? dataPack) => RefreshCurrentLookingDirection();

    // ---- where he looks

    /// <summary>Radians on the ground. He aims there, too.</summary>
    public float LookingAngleInRadians
    {
        get;
        set
        {
            field = value;
            FishingRod.PointingAngleInRadians = value;
        }
    }

    /// <summary>The side to which his picture is turned, also while he looks up or down.</summary>
    public Vector3 SeenAhead => mDrawing.Object.LocalScale.X < 0 ? -Vector3.UnitX : Vector3.UnitX;

    public void RefreshCurrentLookingDirection() => CurrentLookingDirection = LookingAngleInRadians.GetDirectionFromAngleFor4Directions();

    public void RefreshCurrentLookingDirection(Vector3 direction) => CurrentLookingDirection = direction.GetDirectionFromOffset();

    // ---- from room to room

    /// <summary>He crosses a border as soon as he reaches over it; of two, the one that the room manager names first.</summary>
    private void CheckRoomBorder()
    {
        var rooms = SubAreaManager.Instance;
        if (!rooms || rooms.CurrentSubArea is not { } here) return;
        var reach = CameraBounds;
        foreach (var (direction, room) in rooms.GetNeighborhood(here.Identification))
        {
            if (!room.Bounds.IntersectsXAndZOnly(reach)) continue;
            StateMachine.InterpretMessage(eStateMachineMessage.AreaTransitionStarted, new StateDataPack_VudOver_AreaTransition(room, Position, direction, reach));
            return;
        }
    }

    // ---- what others do with him

    /// <summary>Stops the hero's walk and run.</summary>
    public void StopRunner()
    {
        Runner.Stop();
        mTraces.Show(false);
        mWalkNormalizedDirectionForCamera = default;
        if (!IsTravellingWithHook) CancelMoveToPosition();       // below him may be water
        if (DazeReceiver.Alive() is { IsTaking: true } push) EndPush(push);
    }

    /// <summary>Its way was cut short, so it never arrives: he would stagger for ever, and no exit would let him out.</summary>
    private void EndPush(DazeReceiver push)
    {
        push.OnKnockbackEnd(null);
        if (StateMachine.CurrentState is VudOverState_Damaged) StateMachine.InterpretMessage(eStateMachineMessage.DamageKnockbackFinished);
    }

    /// <summary>A scene has begun while a hook or a hatch carried him: it takes him as soon as he has landed.</summary>
    public bool IsAwaitedByScene { get; set; }

    public void RemovePlayerControl(Action? callback = null)
    {
        StateMachine.InterpretMessage(eStateMachineMessage.StartCinematics);
        callback?.Invoke();
    }

    public void ReturnPlayerControl(Action? callback = null)
    {
        StateMachine.InterpretMessage(eStateMachineMessage.EndCinematics);
        callback?.Invoke();
    }

    /// <summary>The hero walks to a waypoint and leaves the scene through it.</summary>
    public void OnSceneChangeTeleport(Vector3 target) =>
        StateMachine.InterpretMessage(eStateMachineMessage.StartAutoWalk, new StateDataPack_VudOver_AutoWalk(target, () => StateMachine.InterpretMessage(eStateMachineMessage.StartWaypointGoing)));

    public bool IsTransitioningBetweenScenes { get; private set; }
    /// <summary>The hero arrives through a waypoint.</summary>
    public bool IsWaypointing { get; set; }

    /// <summary>The hero runs on until the screen is black.</summary>
    public void OnSceneChangeRunning(Vector3 destiny)
    {
        IsTransitioningBetweenScenes = true;
        Runner.Run((destiny - Position).NormalizedIgnoringY());
        CharacterAnimator!.SetNumber(VELOCITY_PARAMETER, 1);
        CharacterAnimator.Play("Run");
    }

    public void CreateNavMeshAgent() => NavigationAgent = NavMeshAgentFabric.Create(Object);

    public void SetVisibility(bool visible)
    {
        foreach (var sprite in Sprites) sprite.Enabled = visible;
    }

    public void CommemorateLevelEnd() => CharacterAnimator!.Play(LEVEL_FINISHED_ANIMATION);

    public bool IsUsingGamepad() => mInputDeviceController.HasJoystickAssigned;
}
