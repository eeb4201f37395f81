using vorel.Corvane.Characters;
using vorel.Corvane.Props;
using vorel.Corvane.Weapons;
using static PropStateMachine.eStateMachineMessage;

/// <summary>Gives or takes sap when the plain hook touches the trigger on its object. Whether it will is settled when the hook is thrown.</summary>
public abstract class AbstractSapAltar : BaseGroundProp
{
    [Content("where the sap rests")] private SceneObject _transformToCopyPosition = null!;

    private MainCharacter? mHero;

    protected Collider Trigger { get; private set; } = null!;
    protected Vector3 SapPosition => _transformToCopyPosition.Position;

    protected Puzzle_MagicSap? HerosSap
    {
        get => mHero ? mHero.MagicSap.Alive() : null;
        set => mHero!.MagicSap = value;
    }

    /// <summary>A sap lies on the altar, or has activated it.</summary>
    public abstract bool HasSap { get; }

    public override bool ShouldStopProjectiles => false;
    protected override bool ShouldAnimatorStartEnabled => true;

    protected abstract bool ListensToCast();
    protected abstract void OnHitByHook();

    protected override void OnAuthored(Action<string> complain)
    {
        base.OnAuthored(complain);
        if (Find<Collider>() is not { IsTrigger: true }) complain("an altar needs a trigger on its own object, wider than what stands in the way");
    }

    protected override Snapshot InternalAwake()
    {
        Trigger = Find<Collider>()!;
        return base.InternalAwake();
    }

    protected override void InternalUpdate()
    {
        if (!mHero) FindHero();
        base.InternalUpdate();
    }

    private void FindHero()
    {
        mHero = MainCharacter.Instance;
        if (mHero) mHero.FishingRod.HookCreated += OnHookCreated;
    }

    protected override void OnDestroyed()
    {
        if (mHero) mHero.FishingRod.HookCreated -= OnHookCreated;
        base.OnDestroyed();
    }

    // The hook drops its listeners at each cast.
    private void OnHookCreated(AbstractLureBehaviour lure)
    {
        if (lure is LureBehaviour_Hook && ListensToCast()) lure.OnHookGoingEvent += OnHookTouched;
    }

    private void OnHookTouched(Collider collider, Action pullHookBack)
    {
        if (collider != Trigger) return;
        OnHitByHook();
        pullHookBack();
    }

    protected void GiveToHook(Puzzle_MagicSap sap)
    {
        sap.StateMachine.InterpretMessage(HitByHook);
        HerosSap = sap;
    }

    protected void Sparkle() => ParticleRetriever.Emit(ParticleAlias.MagicSapInterect, SapPosition);
}

/// <summary>Makes a new sap whenever its last one was taken.</summary>
public sealed class Puzzle_MagicSap_Altar_Birth : AbstractSapAltar
{
    private const int FRAME_SAP_HIT_BASE = 105, FRAME_SAP_CAN_BE_PULL = 109;

    private readonly PropStateKey mUninitialized = new("UNINITIALIZED"), mCreating = new("CREATING_MAGICSAP"), mCarrying = new("CARRYING_MAGICSAP");

    private Puzzle_MagicSap? mMagicSap;

    public event Action<Puzzle_MagicSap>? EventFishedSap;

    public override bool HasSap => StateMachine.IsIn(mCarrying);

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = mUninitialized;
        return
        [
            State(mUninitialized).OnEnter(() => Trigger.Enabled = false)
                .On(WaitTimeFinished, mCreating),
            State(mCreating, "MagicAltarBirthing").OnEnter(BeginBirth).OnExit(() => mMagicSap = Puzzle_MagicSap.Create(SapPosition))
                .AtFrame(FRAME_SAP_HIT_BASE, () => AudioManager.Play(AudioID.Puzzle_MagicSapBirth_CreatingSap, SapPosition))
                .AtFrame(FRAME_SAP_CAN_BE_PULL, () => Trigger.Enabled = true)
                .On(WaitTimeFinished, mCarrying)
                .On(RemoveMagicSap, mCreating),
            State(mCarrying, "MagicAltarBirthIdle").Looping().OnExit(Sparkle)
                .On(RemoveMagicSap, mCreating),
        ];
    }

    private void BeginBirth()
    {
        Trigger.Enabled = false;
        PlaySound(AudioID.Puzzle_MagicSapBirth_StoneCharging);
    }

    protected override bool ListensToCast() => Trigger.Enabled && !HerosSap;

    protected override void OnHitByHook()
    {
        if (HerosSap) return;
        StateMachine.InterpretMessage(RemoveMagicSap);   // a birth that is nearly over makes its sap now
        if (!mMagicSap) return;
        GiveToHook(mMagicSap);
        EventFishedSap?.Invoke(mMagicSap);
    }
}

/// <summary>Keeps a sap until the hook fetches it again. No gate can wait for it.</summary>
public sealed class Puzzle_MagicSap_Altar_Intermediate : AbstractSapAltar
{
    private readonly PropStateKey mIdle = new("IDLE"), mCarrying = new("CARRYING_MAGIC_SAP");

    private Puzzle_MagicSap? mMagicSap;

    public event Action? EventReceivedSap, EventLostSap;

    public override bool HasSap => mMagicSap;

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = mIdle;
        return
        [
            State(mIdle, "Empty").On(ReceiveMagicSap, mCarrying),
            State(mCarrying, "Full").Looping().OnEnter(() => SetFull(true)).OnExit(() => SetFull(false)).On(RemoveMagicSap, mIdle),
        ];
    }

    private void SetFull(bool isFull)
    {
        Find<HookHighlighter>()?.RefreshLureFilter(isFull ? LureTypes.Hook : LureTypes.Sap);
        Find<Warner>()?.ChangeClearState(isFull);
        Sparkle();
    }

    protected override void InternalUpdate()
    {
        base.InternalUpdate();
        Trigger.Enabled = HerosSap || mMagicSap;
    }

    protected override bool ListensToCast() => HerosSap ? !mMagicSap : mMagicSap;

    protected override void OnHitByHook()
    {
        if (HerosSap) Take(HerosSap);
        else if (mMagicSap) GiveBack(mMagicSap);
    }

    private void Take(Puzzle_MagicSap sap)
    {
        (mMagicSap, HerosSap) = (sap, null);
        sap.StateMachine.InterpretMessage(ReachMagicSapIntermediate);
        sap.Object.Position = SapPosition;
        StateMachine.InterpretMessage(ReceiveMagicSap);
        EventReceivedSap?.Invoke();
    }

    private void GiveBack(Puzzle_MagicSap sap)
    {
        GiveToHook(sap);
        mMagicSap = null;
        StateMachine.InterpretMessage(RemoveMagicSap);
        EventLostSap?.Invoke();
    }
}

/// <summary>Swallows one sap and wakes for good: gates and rafts wait for that.</summary>
public sealed class Puzzle_MagicSap_Altar_Target : AbstractSapAltar, IWarnableElement
{
    private const int FRAME_FILLING_ALTAR_TARGET = 18;
    private const float CAMERA_SPEED = 700;              // units a second

    [Content("the camera shows it waking, and then its gate")] private bool _hasCameraAnimation = true;

    private readonly PropStateKey mIdle = new("IDLE"), mCarrying = new("CARRYING_MAGIC_SAP"), mEnergizing = new("ENERGIZING"), mEnergized = new("ENERGIZED");

    private bool mHasTakenControl;

    public event Action<Puzzle_MagicSap>? EventReceivedSap;

    public eGateOpeningMode GateOpeningMode => eGateOpeningMode.MagicSap;
    public override bool HasSap => !StateMachine.IsIn(mIdle);

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = mIdle;
        return
        [
            State(mIdle).Endless()
                .On(ReceiveMagicSap, mCarrying)
                .On(AlreadyEnergized, mEnergized),
            State(mCarrying, "MagicAltarTargetPreActivate").Looping().OnEnter(Sparkle)
                .On(WaitTimeFinished, mEnergizing),
            State(mEnergizing, "MagicAltarTargetActivate").OnEnter(BeginWaking)
                .AtFrame(FRAME_FILLING_ALTAR_TARGET, () => PlaySound(AudioID.Puzzle_MagicSapTarget_FillingVeins))
                .On(WaitTimeFinished, mEnergized),
            State(mEnergized, "MagicAltarTargetActive").Looping().OnEnter(Energize),
        ];
    }

    protected override void InternalCompleteObjectProgression() => StateMachine.InterpretMessage(AlreadyEnergized);

    protected override void InternalUpdate()
    {
        base.InternalUpdate();
        Trigger.Enabled = ListensToCast();
    }

    protected override bool ListensToCast() => HerosSap && StateMachine.IsIn(mIdle);

    protected override void OnHitByHook()
    {
        if (!HerosSap) return;
        var sap = HerosSap;
        HerosSap = null;
        sap.StateMachine.InterpretMessage(ReachMagicSapTarget);
        StateMachine.InterpretMessage(ReceiveMagicSap);
        EventReceivedSap?.Invoke(sap);
    }

    private void BeginWaking()
    {
        PlaySound(AudioID.Puzzle_MagicSapTarget_Activating);
        if (!_hasCameraAnimation || GameCamera.Instance.Alive() is not { } camera) return;
        mHasTakenControl = true;
        MainCharacter.Instance!.RemovePlayerControl();
        Glide(camera, Object.Position, null);
    }

    private void Energize()
    {
        Find<HookHighlighter>()?.Enabled = false;
        Trigger.Enabled = false;
        if (mHasTakenControl) HandCameraOn();
        Warner.Of(Object).ChangeClearState(true);
        ObjectProgression.Alive()?.CompleteProgress(true);
    }

    protected override void OnSleep()
    {
        ResumeGameAfterCinematic();
        base.OnSleep();
    }

    // ---- the camera

    private void HandCameraOn()
    {
        if (FindGateThatOpens() is { HasCameraAnimation: true } gate)
        {
            gate.ChangeCameraPosition();
            gate.GateCameraMovementFinished += ReturnControl;
        }
        else ResumeGameAfterCinematic();
    }

    /// <summary>One that waits for something else too would never show itself, and never give the control back.</summary>
    private Puzzle_Gate? FindGateThatOpens()
    {
        var gates = new List<Puzzle_Gate>();
        World.FindAll(gates);
        return gates.Find(gate => gate.Warnable.ElementsNeededToClear.Contains(Object) && gate.Warnable.CurrentElementCount == 1 && !gate.IsOpen);
    }

    private void ResumeGameAfterCinematic()
    {
        if (!mHasTakenControl) return;
        ReturnControl();
        if (GameCamera.Instance.Alive() is { } camera && MainCharacter.Instance.Alive() is { } hero) Glide(camera, hero.Position, () => camera.Attach(attachInstantly: false));
    }

    private void ReturnControl()
    {
        if (mHasTakenControl) MainCharacter.Instance.Alive()?.ReturnPlayerControl();
        mHasTakenControl = false;
    }

    private static void Glide(GameCamera camera, Vector3 focus, Action? onArrive)
    {
        float way = Vector3.Distance(camera.Position, camera.GetFocusedPosition(focus, clampCurrentArea: true));
        camera.DetachAndFocusOnPosition(focus, way / CAMERA_SPEED, zoom: default, null, clampCurrentArea: true, onArrive);
    }
}
