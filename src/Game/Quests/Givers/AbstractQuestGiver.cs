using System.Diagnostics.CodeAnalysis;
using static BalloonStatesData;

/// <summary>Offers the quests that name exactly its class as their giver.</summary>
public abstract class AbstractQuestGiver : Behaviour
{
    public virtual bool CheckTheEntireChainOfMissionPrerequisites => false;

    /// <summary>The first in the order of all quests. A failed one is offered again.</summary>
    public virtual bool HasQuestToGive([NotNullWhen(true)] out QuestData? quest)
    {
        quest = GameStateManager.ActiveGameState is null ? null : GameConfigurations.Instance.AllQuests.First(candidate =>
            IsGiverOf(candidate) && candidate.GetQuestState() is not (QuestStates.Completed or QuestStates.Running)
            && candidate.ArePrerequisitesMet(CheckTheEntireChainOfMissionPrerequisites));
        return quest is not null;
    }

    public bool HasQuestInProgress([NotNullWhen(true)] out QuestProgress? progress) =>
        (progress = QuestSystemManager.ActiveQuests.First(running => IsGiverOf(running.Data))) is not null;

    private bool IsGiverOf(QuestData quest) => quest.QuestGiver?.Name == GetType().Name;

    protected void Give(QuestData quest)
    {
        QuestSystemManager.StartQuest(quest);
        ActionPosDialogQuestInitiate();
    }

    /// <summary>After it has handed out a quest.</summary>
    protected virtual void ActionPosDialogQuestInitiate() { }
    /// <summary>For subclasses to run after their dialog about a running quest.</summary>
    protected virtual void ActionPosDialogQuestRunning() { }
    /// <summary>The same for a completed one.</summary>
    protected virtual void ActionPosDialogQuestCompleted() { }
}

/// <summary>Gives its quests to a hero who talks to it.</summary>
public abstract class AbstractQuestGiver_Interactable : AbstractQuestGiver, IInteractable
{
    public const int PRIORITY_TO_INTERACTABLE = 2;

    protected InteractableGameObject InteractableObject { get; private set; } = null!;
    protected Balloon? Balloon { get; private set; }

    protected override void OnCreated()
    {
        (InteractableObject, Balloon) = (Find<InteractableGameObject>()!, FindBelow<Balloon>(inactiveToo: true));
        QuestSystemManager.EvtAnyQuestUpdated += HandleAnyQuestUpdated;
        UpdateBalloon();
    }

    protected override void OnDestroyed() => QuestSystemManager.EvtAnyQuestUpdated -= HandleAnyQuestUpdated;

    protected virtual void HandleAnyQuestUpdated(QuestProgress progress) => UpdateBalloon();

    public int GetPriority() => PRIORITY_TO_INTERACTABLE;

    public virtual bool TryPlayerInteracted()
    {
        if (!HasQuestToGive(out var quest)) return false;
        if (quest.Dialog.Length == 0) GiveAndGoOn(quest);
        else Say(quest.Dialog, () => GiveAndGoOn(quest), quest.GiveQuestAtLineIndex);
        return true;
    }

    private void GiveAndGoOn(QuestData quest)
    {
        Give(quest);
        InteractableObject.BeginInteractionWithoutRegularInteractable();
    }

    /// <param name="afterLine">When the action runs; after the last line unless set.</param>
    protected void Say(IReadOnlyList<DialogProperties> lines, Action? action = null, int? afterLine = null)
    {
        DialogManager.StartDialog(lines, _ => action?.Invoke(), afterLine ?? lines.Count, LocalizationSheets.Quest, InteractableObject.HasDialogPause);
        if (Balloon) Balloon.HideDuringDialog();
    }

    public virtual void UpdateBalloon()
    {
        if (!Balloon) return;
        Balloon.SetState(StateNames.QuestInProgress, HasQuestInProgress(out _));
        Balloon.SetState(StateNames.GiveQuest, HasQuestToGive(out _));
    }

    public bool ObjectFocusIn()
    {
        if (Balloon) Balloon.PlayerFocusedIn();
        return HasQuestInProgress(out _) || HasQuestToGive(out _);
    }

    public bool ObjectFocusOut()
    {
        if (Balloon) Balloon.PlayerFocusedOut();
        return HasQuestInProgress(out _) || HasQuestToGive(out _);
    }
}

/// <summary>Gives its quest when the hero receives an item in this scene.</summary>
public abstract class AbstractQuestGiver_Collectable : AbstractQuestGiver
{
    [Content] private AbstractItem _item = null!;

    private bool mIsDue;

    protected override void OnCreated()
    {
        InventoryManager.EvtItemReceived += HandleItemReceived;
        QuestSystemManager.EvtAnyQuestUpdated += HandleAnyQuestUpdated;
    }

    protected override void OnDestroyed()
    {
        InventoryManager.EvtItemReceived -= HandleItemReceived;
        QuestSystemManager.EvtAnyQuestUpdated -= HandleAnyQuestUpdated;
    }

    // Whoever has left between picking it up and the last line must not lose the quest.
    protected override void OnFirstFrame() => HandleItemReceived(_item, InventoryManager.AmountOfItem(_item));

    protected virtual void HandleItemReceived(AbstractItem item, int amount)
    {
        mIsDue |= item == _item && amount > 0;
        Offer();
    }

    private void HandleAnyQuestUpdated(QuestProgress progress) => Offer();

    private void Offer()
    {
        if (!mIsDue || !HasQuestToGive(out var quest)) return;
        mIsDue = false;
        DialogManager.StartDialog(quest.Dialog, _ => Give(quest), quest.GiveQuestAtLineIndex, LocalizationSheets.Quest);
    }
}
