using static QuestStatus;

/// <summary>A hatch that a quest reveals. The sequence shows it after that quest's items and status.</summary>
public interface IQuestHatch : IEngineObject
{
    event Action? GateCameraMovementFinished;

    void CallAnimation();
}

// What is shown after quests have changed, one thing after the other, and the save at its end.
public static partial class QuestSystemManager
{
    /// <summary>All that one change of a quest has to show. Each part leaves it as it is shown, so a scene load loses and repeats nothing.</summary>
    private sealed class PostQuestUpdatedElement(QuestProgress? progress)
    {
        public QuestProgress? Progress => progress;
        public Queue<ItemAmount> Items { get; } = [];
        public QuestStatusTypes? StatusType { get; set; }
        public Queue<IQuestHatch> Hatches { get; } = [];
        public bool HasBegun { get; set; }
    }

    private static readonly List<PostQuestUpdatedElement> sEnqueuedElements = [];
    private static FrameTask sSequence;
    private static Action? sStopWaiting;                         // set while the sequence waits for a window, the card or a hatch

    public static bool IsSequenceRunning { get; private set; }

    /// <param name="progress">Without one, the item has its window to itself.</param>
    public static void EnqueueItem(ItemAmount item, QuestProgress? progress) => ElementOf(progress).Items.Enqueue(item);
    public static void EnqueueHatch(IQuestHatch hatch, QuestProgress? progress) => ElementOf(progress).Hatches.Enqueue(hatch);

    /// <summary>Of several for one quest, the last counts.</summary>
    public static void EnqueueStatus(QuestStatusTypes status, QuestProgress progress) => ElementOf(progress).StatusType = status;

    private static PostQuestUpdatedElement ElementOf(QuestProgress? progress)
    {
        if (progress is not null && sEnqueuedElements.Find(element => !element.HasBegun && progress.Equals(element.Progress)) is { } waiting) return waiting;
        sEnqueuedElements.Add(new(progress));
        return sEnqueuedElements[^1];
    }

    public static void RunQuestUpdatedSequence()
    {
        if (IsSequenceRunning) return;
        IsSequenceRunning = true;
        sSequence = World.Current.Tasks.Start(QuestUpdatedSequence());
    }

    /// <summary>A load drops open layers without their close events: the sequence begins anew with what is left.</summary>
    private static void OnBeginLoadingLevel(string sceneName)
    {
        bool wasRunning = IsSequenceRunning;
        StopSequence();
        sAwaitingDialog.Clear();
        if (wasRunning) RunQuestUpdatedSequence();
    }

    private static void StopSequence()
    {
        sSequence.Stop();
        ReleaseSequenceLock();
        IsSequenceRunning = false;
    }

    private static IEnumerator<Wait> QuestUpdatedSequence()
    {
        yield return Wait.Until(static () => HasArrived);      // a frame at least: a purchase may still be refreshing the menu's cells
        if (sEnqueuedElements.Count > 0 && MenuView.Instance.IsOpen) MenuView.Instance.CloseMenu(checkDifficultyOrGraphicsChanges: true);
        while (sEnqueuedElements is [var element, ..])
        {
            element.HasBegun = true;
            if (element.Items.Count > 0)
            {
                yield return Wait.Until(static () => Interruption.IsAllowed && !LayerManager.Instance.IsLayerAdded(ControllerHUD.Instance.ItemPopup.NewItem.Object));
                yield return ShowItem(element.Items.Dequeue());
            }
            else if (element.StatusType == QuestStatusTypes.NEW_QUEST)
            {
                AudioManager.Play(AudioID.Interface_Quest_New);
                yield return Wait.Until(static () => Interruption.IsAllowed && !QuestStatus.IsShowing);
                element.StatusType = null;
                yield return ShowCard(element.Progress!.Data);
                CompleteIfSatisfied(element.Progress);
            }
            else if (element.StatusType is { } status) ShowStatus(element, status);
            else if (element.Hatches.Count > 0)
            {
                yield return Wait.Until(static () => Interruption.IsAllowed);
                if (element.Hatches.Dequeue().Alive() is { } hatch) yield return ShowHatch(hatch);
            }
            else sEnqueuedElements.RemoveAt(0);
        }
        yield return Wait.Until(static () => Interruption.IsAllowed);          // a talk may follow
        EndSequence();
    }

    private static bool HasArrived => !LoadingManager.IsBusy && TransitionLevelManager.CurrentLevel.Alive() is not { IsIntroRunning: true };

    private static void EndSequence()
    {
        DialogManager.DialogView.Unpause();
        IsSequenceRunning = false;
        BeginAutomaticQuests();
        if (!HasAutomaticQuestsToBegin && World.Current.SceneName != "Tutorial") GameStateManager.Save(GameStateManager.SaveNames.SAVE_GAMEPLAY);
        HasAutomaticQuestsToBegin = false;
    }

    /// <summary>The hero had all that the quest asks for before it began.</summary>
    private static void CompleteIfSatisfied(QuestProgress progress)
    {
        if (progress.IsQuestComplete()) CompleteQuest(progress);
    }

    private static void ShowStatus(PostQuestUpdatedElement element, QuestStatusTypes status)
    {
        element.StatusType = null;
        QuestStatus.Instance.AddNewStatus(element.Progress!, status);
        CompleteIfSatisfied(element.Progress!);
    }

    // ---- what the sequence waits for

    private static Wait ShowItem(ItemAmount item)
    {
        var popup = ControllerHUD.Instance.ItemPopup;
        DialogManager.DialogView.Pause();
        popup.NewItem.RemovedTotally += ReleaseSequenceLock;
        sStopWaiting = () => popup.NewItem.RemovedTotally -= ReleaseSequenceLock;
        popup.ShowNewItemWindow(item.Item, item.Amount);
        return Wait.Until(static () => sStopWaiting is null);
    }

    private static Wait ShowCard(QuestData quest)
    {
        var card = NewQuestView.Instance;
        card.EventDidClose += ReleaseSequenceLock;
        sStopWaiting = () => card.EventDidClose -= ReleaseSequenceLock;
        card.SetQuest(quest);
        LayerManager.Instance.AddLayerOnTop(card.Object, inputShallNotPass: true);
        return Wait.Until(static () => sStopWaiting is null);
    }

    private static Wait ShowHatch(IQuestHatch hatch)
    {
        DialogManager.DialogView.Pause();
        hatch.GateCameraMovementFinished += ReleaseSequenceLock;
        sStopWaiting = () => hatch.GateCameraMovementFinished -= ReleaseSequenceLock;
        hatch.CallAnimation();
        return Wait.Until(static () => sStopWaiting is null);
    }

    private static void ReleaseSequenceLock(IInputReceivable closed) => ReleaseSequenceLock();

    private static void ReleaseSequenceLock()
    {
        sStopWaiting?.Invoke();
        sStopWaiting = null;
    }
}
