using System.Globalization;
using vorel.Corvane.Characters;
using static CheckpointSerializable;
using static GameState;
using static GameTexts;
using static PropStateMachine.eStateMachineMessage;
using static vorel.Corvane.Props.ScriptedSequence;
using PropMessage = PropStateMachine.eStateMachineMessage;

namespace vorel.Corvane.Props;

/// <summary>
/// The buoy: when the hero walks into it, it becomes his respawn point, saves the game and refills his life. He can break it for its coins, and
/// have it repaired for as many.
/// </summary>
public class CheckpointInteractable : BaseGroundProp, IInteractable, ICheckpoint, IRepairableCheckpoint
{
    private const string ACTIVATING_CLIP = "Inactive_Activating", BREAKING_CLIP = "Breaking";

    [Content("on the trigger that the hero walks into")] private ColliderBroadcaster _reach = null!;
    [Content("thrown whenever it breaks, besides its coins")] private ItemAmount[] _checkpointItems = [];
    [Content("where they fall; its own place unless set")] private SceneObject? _dropItemPosition;
    [Content("its own place unless set")] private SceneObject? _lineParticlePosition;
    [Content("its own place unless set")] private SceneObject? _brokenParticlePosition;
    [Content("of the camera's move in the first lesson")] private CustomCurve? _cameraCurve;
    [Content("the lesson at the first checkpoint of a game; sheet Other")] private DialogProperties[] _dialog = [];
    [Content("the lesson at the first one that breaks")] private DialogProperties[] _breakDialog = [];

    private readonly PropStateKey mTutorialActivating = new("TUTORIAL_ACTIVATING"), mHit = new("HIT"), mBreaking = new("BREAKING"),
        mTutorialBreaking = new("TUTORIAL_BREAKING"), mBroken = new("BROKEN");

    private SubAreaManager? mRooms;
    private int? mDropCoinValue;

    protected PropStateKey Inactive { get; } = new("INACTIVE");
    protected PropStateKey InactiveActivating { get; } = new("INACTIVE_ACTIVATING");
    protected PropStateKey Active { get; } = new("ACTIVE");
    protected PropStateKey ActiveActivating { get; } = new("ACTIVE_ACTIVATING");
    protected PropStateKey ActiveChosen { get; } = new("ACTIVE_CHOSEN");
    protected PropStateKey ActiveChosenRefresh { get; } = new("ACTIVE_CHOSEN_REFRESH");

    protected static GameState Game => GameStateManager.ActiveGameState!;

    public char SpawnPointLetter => Find<SpawnPlace>()!.Letter;
    public virtual bool IsInvisible => false;
    public IReadOnlyList<ItemAmount> CheckpointItems => _checkpointItems;

    /// <summary>Once found it is kept, even when the saved game drops it.</summary>
    public CheckpointSerializable? CheckpointInformation => field ??= GameStateManager.ActiveGameState?.TryGetCheckpointInformation(this);

    public override bool ShouldStopProjectiles => true;
    protected override Interactors DamagedBy => Interactors.CutPropInteractor;
    protected override PropEffectType? PropHitEffectToPlay => PropEffectType.Stone;
    public override AudioID? GetAudioID_AttackReceiveHit => AudioID.BigRock_Hit;
    protected override AudioID AudioID_Destroyed => AudioID.BigRock_Break;

    // ---- lifetime

    protected override Snapshot InternalAwake()
    {
        Find<InteractableGameObject>()?.RemoveInteraction();
        _reach.TriggerEnter += other =>
        {
            if (other.HeroFeet() is { IsDying: false }) StateMachine.InterpretMessage(ActiveChosenCheckpoint);
        };
        return base.InternalAwake();
    }

    protected override void OnFirstFrame()
    {
        if (!(mRooms = SubAreaManager.Instance)) return;
        mRooms.CheckpointActivated += HandleCheckpointRefreshed;
        mRooms.CheckpointDestroyed += HandleCheckpointRefreshed;
        HandleCheckpointRefreshed();                     // its first frame comes only when its room first wakes
    }

    protected override void OnDestroyed()
    {
        if (mRooms)
        {
            mRooms.CheckpointActivated -= HandleCheckpointRefreshed;
            mRooms.CheckpointDestroyed -= HandleCheckpointRefreshed;
        }
        base.OnDestroyed();
    }

    private void HandleCheckpointRefreshed() => StateMachine.InterpretMessage(RefreshCheckpointState);

    protected override void OnAuthored(Action<string> complain)
    {
        base.OnAuthored(complain);
        if (Find<SpawnPlace>() is null) complain("a checkpoint needs a SpawnPlace beside it, which gives it its letter");
        if (FindBelow<PropCut>() || FindBelow<PropUncut>() || FindBelow<PropShadow>()) complain("a repair doesn't restore PropCut, PropUncut or PropShadow parts: let the clips do it");
    }

    // ---- states

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = StateOfRecord();
        return
        [
            Hittable(State(Inactive, "Inactive"))
                .On(ActiveChosenCheckpoint, FirstActivation),
            State(mTutorialActivating).Endless().OnEnter(() => World.Tasks.Start(ActivationTutorial(), this))
                .On(CinematicEnded, ActiveChosen),
            Activating(State(InactiveActivating, ACTIVATING_CLIP)).OnEnter(() => Choose("CHECKPOINT_NEW")).OnExit(EmitLine),
            Hittable(ActiveState("Active")),
            Activating(State(ActiveActivating, "Active_Activating")).OnEnter(() => Choose(IsChosen ? null : "CHECKPOINT")).OnExit(EmitLine),
            Hittable(ChosenState("Active_Chosen")),
            Activating(State(ActiveChosenRefresh, "Active_Chosen_Refresh")).OnEnter(() => Choose(null)),
            Hittable(State(mHit, "Hit"))
                .On(WaitTimeFinished, StateOfRecord)
                .On(ActiveChosenCheckpoint, AnswerAsBefore),
            State(mBreaking, BREAKING_CLIP).OnEnter(RecordBreak).OnExit(ThrowPieces)
                .On(WaitTimeFinished, mBroken),
            State(mTutorialBreaking).Endless().OnEnter(() => World.Tasks.Start(BreakTutorial(), this))
                .On(CinematicEnded, mBroken),
            DestroyedState(mBroken, "Broken").OnEnter(OfferRepair).OnExit(BecomeWhole)
                .On(PropMessage.RepairCheckpoint, ActiveActivating),
        ];
    }

    /// <summary>A hero who comes in while it shakes doesn't come in again: the lunge of a heavy blow carries him there.</summary>
    private PropStateKey? AnswerAsBefore() => StateMachine.GetState(StateOfRecord())!.TryInterpretMessage(ActiveChosenCheckpoint, out var next) ? next : null;

    private PropStateKey FirstActivation() => Game.HasSeenTutorial(TutorialIDs.Checkpoint) ? InactiveActivating : mTutorialActivating;

    private bool IsChosen => CheckpointInformation?.State == States.Active_Chosen;

    /// <summary>Also where passing states lead: another checkpoint may have been chosen while this one's room slept in such a state.</summary>
    protected PropStateKey StateOfRecord() => CheckpointInformation?.State switch
    {
        States.Active_Chosen => ActiveChosen,
        States.Active => Active,
        States.Broken => mBroken,
        _ => Inactive,
    };

    protected PropState ActiveState(string clip = "") => State(Active, clip)
        .On(RefreshCheckpointState, () => IsChosen ? ActiveChosen : null)
        .On(ActiveChosenCheckpoint, ActiveActivating);

    protected PropState ChosenState(string clip = "") => State(ActiveChosen, clip)
        .On(RefreshCheckpointState, () => CheckpointInformation?.State == States.Active ? Active : null)
        .On(ActiveChosenCheckpoint, () => Game.HasChanged || !MainCharacter.Instance!.LifeHeartController.HasFullLife() ? ActiveChosenRefresh : null);

    private PropState Activating(PropState state) => state.On(WaitTimeFinished, StateOfRecord).On(Destroyed, StateOfBreak);

    private PropState Hittable(PropState state) => state.On(PropMessage.ReceiveDamage, mHit).On(Destroyed, StateOfBreak);

    private PropStateKey StateOfBreak() => Game.HasSeenTutorial(TutorialIDs.CheckpointBroken) ? mBreaking : mTutorialBreaking;

    private void Choose(string? banner)
    {
        Game.ActiveChosenCheckpoint(this, canSave: true);
        if (banner is not null) ShowBanner(banner);
    }

    private void EmitLine() => ParticleRetriever.Emit(ParticleAlias.CheckpointLineParticle, PlaceOf(_lineParticlePosition).Position);

    private SceneObject PlaceOf(SceneObject? part) => part ? part : Object;

    private void RecordBreak()
    {
        Game.BreakCheckpoint(this);
        AchievementManager.ValidateBrokenCheckpoint(this);
        ShowBanner("CHECKPOINT_LOST");
    }

    private void ThrowPieces()
    {
        DropItems();
        ParticleRetriever.Emit(ParticleAlias.CheckpointBrokenParticle, PlaceOf(_brokenParticlePosition).Position);
    }

    public void DropItems() => DropItemManager.Instance.TryDropItems(_checkpointItems, PlaceOf(_dropItemPosition), callDropItemEvent: false);

    private void OfferRepair()
    {
        EnableCollisions = false;
        Find<InteractableGameObject>()?.RestoreInteraction();
    }

    private void BecomeWhole()
    {
        ResetStatus();
        ObjectProgression.Alive()?.CompleteProgress(false);
        Find<InteractableGameObject>()?.RemoveInteraction();
    }

    // ---- repair

    /// <summary>What its repair costs: the coins that it drops.</summary>
    public int DropCoinValue => mDropCoinValue ??= DropItemManager.TierOfLevel.TierRateDropMultiplier
        * DropItemManager.CoinValueOf(DropItemManager.Instance.FindOwnTable(GetType())?.DropItemsList.Select(entry => entry.ItemAmount) ?? []);

    public int GetPriority() => 1;
    public bool ObjectFocusIn() => true;
    public bool ObjectFocusOut() => true;

    public bool TryPlayerInteracted()
    {
        if (LayerManager.Instance.LayerCount > 0 || MainCharacter.Instance!.StateMachine.CurrentState!.IsPauseBlocked) return false;
        AudioManager.Play(AudioID.Interface_UI_ConfirmOrOpen);
        var (box, title) = (ConfirmationView.Instance, UI("HEADER_CHECKPOINT"));
        if (InventoryManager.CoinAmount < DropCoinValue) box.OpenView(title, TooDearText(), UI("BUTTON_OK"), null, returnCallFirstButtonAction: true);
        else box.OpenView(title, UI("PROMPT_RESTORECHECKPOINT"), UI("BUTTON_CLOSE"), null, UI("BUTTON_RESTORE"), RepairCheckpoint, DropCoinValue, returnCallFirstButtonAction: true, specialPrice: 0);
        return true;
    }

    private string TooDearText()
    {
        string text = UI("PROMPT_CANT_RESTORECHECKPOINT");
        return Language == LanguageCode.AR ? $"{text} ({DropCoinValue})" : string.Format(CultureInfo.InvariantCulture, text, UI("CURRENCY"), DropCoinValue);
    }

    /// <summary>For coins; nothing happens without enough of them.</summary>
    public void RepairCheckpoint()
    {
        if (InventoryManager.CoinAmount < DropCoinValue) return;
        AudioManager.Play(AudioID.Interface_UI_ConfirmOrOpen);
        InventoryManager.LoseCoin(DropCoinValue);
        Repair();
    }

    /// <summary>It has been paid for.</summary>
    public void Repair() => StateMachine.InterpretMessage(PropMessage.RepairCheckpoint);

    // ---- lessons

    private IEnumerator<Wait> ActivationTutorial()
    {
        TakeControl(this);
        yield return Wait.Seconds(1);
        ShowPlace(Object.Position, _cameraCurve);
        yield return Wait.Seconds(1.5f);
        PlayAnimation(ACTIVATING_CLIP);
        EmitLine();
        Choose("CHECKPOINT_NEW");
        yield return Wait.Seconds(2);
        ShowHero();
        yield return Wait.Seconds(1);
        yield return Say(_dialog);
        EndTutorial(TutorialIDs.Checkpoint);
    }

    private IEnumerator<Wait> BreakTutorial()
    {
        TakeControl(this);
        PlayAnimation(BREAKING_CLIP);
        ThrowPieces();
        RecordBreak();
        yield return Wait.Seconds(2);
        yield return Say(_breakDialog);
        EndTutorial(TutorialIDs.CheckpointBroken);
    }

    private void EndTutorial(TutorialIDs tutorial)
    {
        GiveControlBack(this);
        StateMachine.InterpretMessage(CinematicEnded);
        Game.MarkTutorialAsSeen(tutorial);
        if (tutorial == TutorialIDs.Checkpoint && GetIsDestroyed()) StateMachine.InterpretMessage(Destroyed);      // a stray attack during the lesson
    }
}
