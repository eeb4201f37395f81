using System.Diagnostics.CodeAnalysis;
using static BalloonStatesData;

/// <summary>Completes the interact tasks whose target is the class of any component on its object.</summary>
public abstract class AbstractTaskReceiver : Behaviour, IInteractable, IWarnableElement
{
    public const int PRIORITY_TO_INTERACTABLE = 1;

    protected InteractableGameObject InteractableObject { get; private set; } = null!;
    protected Balloon? Balloon { get; private set; }

    public eGateOpeningMode GateOpeningMode => eGateOpeningMode.Quest;

    protected override void OnCreated()
    {
        (InteractableObject, Balloon) = (Find<InteractableGameObject>()!, FindBelow<Balloon>(inactiveToo: true));
        QuestSystemManager.EvtAnyQuestUpdated += HandleAnyQuestUpdated;
        QuestSystemManager.EvtTaskDidUpdate += HandleAnyQuestUpdated;                // goods that are sold again
        UpdateBalloon();
    }

    protected override void OnDestroyed()
    {
        QuestSystemManager.EvtAnyQuestUpdated -= HandleAnyQuestUpdated;
        QuestSystemManager.EvtTaskDidUpdate -= HandleAnyQuestUpdated;
        DialogView.EventDialogViewDidClose -= HandleDialogViewDidClose;
    }

    private void HandleAnyQuestUpdated(QuestProgress progress) => UpdateBalloon();

    public bool HasTaskToComplete([NotNullWhen(true)] out QuestProgress? progress, [NotNullWhen(true)] out TaskInteractData? task)
    {
        (progress, task) = QuestSystemManager.FindActiveTasks<TaskInteractData>(CanBeDone) is [var first, ..] ? (first.Progress, (TaskInteractData)first.Task) : (null, null);
        return progress is not null && task is not null;
    }

    public virtual bool IsTargetOf(TaskInteractData task)
    {
        foreach (var component in Object.Components)
            if (task.TargetType?.IsInstanceOfType(component) == true) return true;
        return false;
    }

    private bool CanBeDone(TaskInteractData task) => IsTargetOf(task) && !Array.Exists(task.CollectTasks, IsLacking);

    /// <summary>Materials must be collected first, and may have been sold again or given to somebody else.</summary>
    private static bool IsLacking(TaskCollectData goods) => goods.ItemToCollect.Item is Item_Material material && InventoryManager.AmountOfItem(material) < goods.GetAmount();

    /// <summary>Of those that name exactly its class.</summary>
    public bool HasAnyOwnTaskCompleted() => GameStateManager.ActiveGameState is not null && GameConfigurations.Instance.AllQuests.Any(quest =>
        quest.Tasks.Any(task => task is TaskInteractData interact && interact.TargetType == GetType() && task.GetTaskState() == QuestStates.Completed));

    // ---- handing in

    public int GetPriority() => PRIORITY_TO_INTERACTABLE;

    public virtual bool TryPlayerInteracted()
    {
        if (!HasTaskToComplete(out var progress, out var task))
        {
            UpdateBalloon();
            return false;
        }
        if (task.TaskDialog.Length == 0)
        {
            Advance(progress, task);
            HandleDialogViewDidClose(DialogManager.DialogView);
            InteractableObject.BeginInteractionWithoutRegularInteractable();
            return true;
        }
        DialogManager.StartDialog(task.TaskDialog, _ => AdvanceAndGoOn(progress, task), LocalizationSheets.Quest, InteractableObject.HasDialogPause);
        if (Balloon) Balloon.HideDuringDialog();
        DialogView.EventDialogViewDidClose -= HandleDialogViewDidClose;
        DialogView.EventDialogViewDidClose += HandleDialogViewDidClose;
        return true;
    }

    private void AdvanceAndGoOn(QuestProgress progress, TaskInteractData task)
    {
        Advance(progress, task);
        // No save between this task and the quest that the same person gives next.
        if (progress.IsCurrentTaskComplete(task) && Find<AbstractQuestGiver_Interactable>() is { } giver) QuestSystemManager.HasAutomaticQuestsToBegin = giver.HasQuestToGive(out _);
        InteractableObject.BeginInteractionWithoutRegularInteractable();
    }

    private void Advance(QuestProgress progress, TaskInteractData task)
    {
        QuestSystemManager.IncrementTask(progress, task);
        if (!progress.IsCurrentTaskComplete(task)) return;
        OnTaskCompleted(task);
        Find<Warner>()?.ChangeClearState(true);
    }

    /// <summary>What is paid here is in the same save as the end of the task. The dialog may go on for a while.</summary>
    protected virtual void OnTaskCompleted(TaskInteractData task) { }

    protected virtual void HandleDialogViewDidClose(DialogView view)
    {
        DialogView.EventDialogViewDidClose -= HandleDialogViewDidClose;
        InternalDialogViewDidClose();
    }

    /// <summary>After the dialog of a task.</summary>
    protected virtual void InternalDialogViewDidClose() { }

    // ---- balloon and focus

    public virtual void UpdateBalloon() => Balloon.Alive()?.SetState(StateNames.CompleteQuest, HasTaskToComplete(out _, out _));

    public bool ObjectFocusIn()
    {
        if (Balloon) Balloon.PlayerFocusedIn();
        return HasTaskToComplete(out _, out _);
    }

    public bool ObjectFocusOut()
    {
        if (Balloon) Balloon.PlayerFocusedOut();
        return HasTaskToComplete(out _, out _);
    }
}

/// <summary>A thing that glitters until the hero has looked at it for a quest.</summary>
public abstract class AbstractTaskReceiver_Shine : AbstractTaskReceiver
{
    [Content] private SceneObject _shine = null!;

    protected override void OnFirstFrame()
    {
        if (HasAnyOwnTaskCompleted()) RemoveShine();
    }

    protected override void InternalDialogViewDidClose() => RemoveShine();

    protected virtual void RemoveShine()
    {
        _shine.Active = false;
        InteractableObject.RemoveInteraction();
    }
}

/// <summary>Completes a task when the hero walks into its trigger.</summary>
public sealed class TaskTriggerBehaviour : Behaviour
{
    [Content("its first task that asks for a place is meant")] private QuestData _quest = null!;

    public TaskTriggerData? Task => (TaskTriggerData?)_quest.Tasks.First(task => task is TaskTriggerData);

    protected override void OnTriggerEntered(Touch touch)
    {
        if (!QuestSystemManager.IsQuestAlreadyRunning(_quest, out var progress) || touch.Other.Hero() is not { } hero) return;
        if (Task is not { } task || progress.IsCurrentTaskComplete(task)) return;
        QuestSystemManager.IncrementTask(progress, task);
        if (_quest.Dialog.Length > 0) hero.StopRunner();
    }

    protected override void OnPlaced(Action<string> complain)
    {
        if (_quest is not null && Task is null) complain($"{_quest} has no TaskTriggerData");
    }
}
