using static PropStateMachine.eStateMachineMessage;

namespace vorel.Corvane.Props;

/// <summary>
/// A respawn point that nobody sees. It is chosen when the hero walks in, when a quest has come far enough, or when all that its
/// <see cref="Warnable"/> waits for is clear, and counts only until the next checkpoint is chosen or broken.
/// </summary>
public sealed class CheckpointInvisible : CheckpointInteractable
{
    [Content("chooses it when it becomes true, without saving the game")] private QuestPoint? _questSavePoint;

    private Warnable mWarnable = null!;
    private bool mWasClearAtStart;

    public QuestPoint? QuestSavePoint => _questSavePoint;
    public override bool IsInvisible => true;
    protected override Interactors DamagedBy => default;

    protected override Snapshot InternalAwake()
    {
        LifetimeController.RemoveOriginalStatesOfRendereresAndBehaviours();
        foreach (var picture in AllBelow<SpriteRenderer>()) picture.Enabled = false;
        if (_questSavePoint?.HasMetConditions(false) == false) QuestSystemManager.EvtAnyQuestUpdated += HandleAnyQuestUpdated;
        mWarnable = Find<Warnable>()!;
        mWarnable.WarnableStarted += () => mWasClearAtStart = mWarnable.GetClearState();
        mWarnable.WarnableClearStateChanged += HandleWarnableClearStateChanged;
        return base.InternalAwake();
    }

    protected override void OnDestroyed()
    {
        QuestSystemManager.EvtAnyQuestUpdated -= HandleAnyQuestUpdated;
        base.OnDestroyed();
    }

    private void HandleAnyQuestUpdated(QuestProgress progress)
    {
        if (!_questSavePoint!.HasMetConditions(false)) return;
        StateMachine.InterpretMessage(ActiveChosenCheckpoint, new StateDataPack_Prop_CanSave(false));
        QuestSystemManager.EvtAnyQuestUpdated -= HandleAnyQuestUpdated;
    }

    /// <summary>What was solved on an earlier visit reports once more when the scene begins: that must not move the respawn point.</summary>
    private void HandleWarnableClearStateChanged(bool isClear)
    {
        if (!isClear) mWasClearAtStart = false;
        else if (!mWasClearAtStart) StateMachine.InterpretMessage(ActiveChosenCheckpoint);
    }

    protected override List<PropState> InitializePropStates(out PropStateKey initialState)
    {
        initialState = StateOfRecord();
        return
        [
            State(Inactive).On(ActiveChosenCheckpoint, InactiveActivating),
            Activating(InactiveActivating),
            ActiveState(),
            Activating(ActiveActivating),
            ChosenState(),
            Activating(ActiveChosenRefresh),
        ];
    }

    private PropState Activating(PropStateKey key) => State(key)
        .OnEnter(pack => Game.ActiveChosenCheckpoint(this, canSave: pack is not StateDataPack_Prop_CanSave { CanSave: false }))
        .On(WaitTimeFinished, ActiveChosen);

    protected override void OnAuthored(Action<string> complain)
    {
        base.OnAuthored(complain);
        if (Find<Warnable>() is null) complain("an invisible checkpoint needs a Warnable beside it, even an empty one");
    }
}
