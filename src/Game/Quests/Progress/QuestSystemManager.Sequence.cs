using vorel.Corvane.Characters;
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

        /// <summary>A reward of several things comes in one go.</summary>
        public bool HasShownItem { get; set; }

        /// <summary>Who reads it doesn't hear of blows.</summary>
        public bool HasWindow => Items.Count > 0 || StatusType == QuestStatusTypes.NEW_QUEST;
    }

    private static readonly List<PostQuestUpdatedElement> sEnqueuedElements = [];
    private static FrameTask sSequence;
    private static Action? sStopWaiting;                         // set while the sequence waits for a window, the card or a hatch
    private static Func<bool> sCanBegin = CanShowAfterArrival;
    private static bool sIsHeroHeld;                             // until the card comes

    public static bool IsSequenceRunning { get; private set; }

    /// <summary>It shows something now, or in the next frame.</summary>
    public static bool IsSequenceDue => IsSequenceRunning && sCanBegin();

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

    public static void RunQuestUpdatedSequence() => RunSequence(static () => Interruption.IsAllowed);

    private static void RunSequence(Func<bool> canBegin)
    {
        if (IsSequenceRunning) return;
        IsSequenceRunning = true;
        sCanBegin = canBegin;
        sSequence = World.Current.Tasks.Start(QuestUpdatedSequence());
    }

    /// <summary>A load drops open layers without their close events: the sequence begins anew with what is left.</summary>
    private static void OnBeginLoadingLevel(string sceneName)
    {
        bool wasRunning = IsSequenceRunning;
        StopSequence();
        sAwaitingDialog.Clear();
        if (wasRunning) RunSequence(CanShowAfterArrival);
    }

    private static void StopSequence()
    {
        sSequence.Stop();
        HoldHero(false);
        ReleaseSequenceLock();
        IsSequenceRunning = false;
    }

    /// <summary>Once the player has the controls: a reward that a lost fight has held back would look like a prize for dying.</summary>
    private static bool CanShowAfterArrival() => Interruption.IsAllowed && TransitionLevelManager.CurrentLevel.Alive() is not { IsIntroRunning: true };

    private static IEnumerator<Wait> QuestUpdatedSequence()
    {
        yield return Wait.Until(sCanBegin);                    // a frame at least: a purchase may still be refreshing the menu's cells
        while (sEnqueuedElements.Count > 0 || (IsHeldBack || IsFighting || QuestStatus.IsShowing) && IsTalkAhead)
        {
            if (sEnqueuedElements is not [var element, ..])
            {
                HoldHero(MustHoldHero);
                yield return Wait.Frame;
                continue;
            }
            element.HasBegun = true;
            while (IsHeldBack || element.HasWindow && !element.HasShownItem && IsFighting)
            {
                HoldHero(false);                             // he may have to fight for it
                yield return Wait.Frame;
            }
            if (MenuView.Instance.IsOpen) MenuView.Instance.CloseMenu(checkDifficultyOrGraphicsChanges: true);
            if (element.Items.Count > 0 && LayerManager.Instance.IsLayerAdded(ControllerHUD.Instance.ItemPopup.NewItem.Object)) yield return Wait.Frame;
            else if (element.Items.TryDequeue(out var item))
            {
                element.HasShownItem = true;
                yield return ShowItem(item);
            }
            else if (element.StatusType == QuestStatusTypes.NEW_QUEST)
            {
                while (IsHeldBack || IsFighting || IsCardHeldBack && !IsStoreWaiting)
                {
                    HoldHero(MustHoldHero);              // he may still slide into a fight, or have a fish on the line: then he needs the control
                    yield return Wait.Frame;
                }
                if (!IsQuestAlreadyRunning(element.Progress!.Data)) element.StatusType = null;             // done while its card waited: nobody needs to be asked for it any more
                else if (IsCardHeldBack) PutBack(element);
                else
                {
                    element.StatusType = null;
                    AudioManager.Play(AudioID.Interface_Quest_New);
                    var untilClosed = ShowCard(element.Progress.Data);
                    HoldHero(false);
                    yield return untilClosed;
                    CompleteIfSatisfied(element.Progress);
                }
                HoldHero(false);
            }
            else if (element.StatusType is { } status) ShowStatus(element, status);
            else if (!element.Hatches.TryDequeue(out var hatch)) sEnqueuedElements.RemoveAt(0);
            else if (hatch.Alive() is not null) yield return ShowHatch(hatch);
        }
        EndSequence();
    }

    /// <summary>A store closes for what there is to show. The player's own menu stays, and so does what it asks as it closes: he may have opened it since.</summary>
    private static bool IsHeldBack =>
        !Interruption.IsAllowed || MenuView.Instance.IsOwnMenuOpen || LayerManager.Instance.IsLayerAdded(ConfirmationView.Instance.Object);

    /// <summary>A quest that nobody gives begins next, with a talk.</summary>
    private static bool IsTalkAhead
    {
        get
        {
            var quests = QuestData.GetAutomaticQuests();
            for (int i = 0; i < quests.Count && !StartAutomaticQuestsBlocked; i++)
                if (quests[i].Dialog.Length > 0 && !sAwaitingDialog.Contains(quests[i]) && quests[i].GetQuestState() == QuestStates.Available) return true;
            return false;
        }
    }

    /// <summary>Neither in a store nor in a scene, which may itself wait for what there is to show. <see cref="HoldHero"/> is no scene.</summary>
    private static bool IsFighting => Fight.IsClose && !MenuView.Instance.IsOpen && (sIsHeroHeld || MainCharacter.Instance.Alive() is { IsWithoutControl: false });

    /// <summary>Only the banner of the last quest is still ahead of the card or the talk: nobody likes to walk a few steps and be stopped again.</summary>
    private static bool MustHoldHero => QuestStatus.IsShowing && !IsHeldBack && !Fight.IsClose && !MenuView.Instance.IsOpen && !DialogManager.IsDialogHappening;

    private static void HoldHero(bool isHeld)
    {
        if (isHeld == sIsHeroHeld) return;
        sIsHeroHeld = isHeld;
        if (isHeld) OnScreenController.HideStacked(QuestStatus.Instance);
        else OnScreenController.ShowStacked(QuestStatus.Instance);
    }

    /// <summary>By a banner, or by a store or travel page that the player has opened while the card waited.</summary>
    private static bool IsCardHeldBack => QuestStatus.IsShowing || MenuView.Instance.IsOpen;

    /// <summary>The banner stands still while a menu is open, and the store hears nothing more until it has shown what was bought.</summary>
    private static bool IsStoreWaiting => MenuView.Instance.IsOpen && sEnqueuedElements.Exists(static element => element.Progress is null);

    /// <summary>What was bought goes first.</summary>
    private static void PutBack(PostQuestUpdatedElement element)
    {
        sEnqueuedElements.RemoveAt(0);
        sEnqueuedElements.Add(element);
    }

    private static void EndSequence()
    {
        HoldHero(false);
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
