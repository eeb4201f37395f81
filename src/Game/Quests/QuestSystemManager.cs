using System.Diagnostics.CodeAnalysis;

/// <summary>Starts, advances and ends the quests of the running game.</summary>
public static class QuestSystemManager
{
    static QuestSystemManager() => ProcessState.OnReset(() => EvtAnyQuestUpdated = null);

    public static event Action<QuestProgress>? EvtAnyQuestUpdated;

    public static bool IsQuestAlreadyRunning(QuestData quest) => IsQuestAlreadyRunning(quest, out _);

    public static bool IsQuestAlreadyRunning(QuestData quest, [NotNullWhen(true)] out QuestProgress? progress)
    {
        foreach (var running in GameStateManager.ActiveGameState?.ActiveQuestProgresses ?? [])
            if (running.Data == quest)
            {
                progress = running;
                return true;
            }
        progress = null;
        return false;
    }

    public static bool HasAnyActiveTaskRelatedToItem(AbstractItem item) =>
        GameStateManager.ActiveGameState is { } game && game.ActiveQuestProgresses.Exists(progress =>
            progress.Data.Tasks.Any(task => task is TaskCollectData collect && collect.ItemToCollect.Item == item && !progress.IsCurrentTaskComplete(task)));

    public static void StartQuest(QuestData quest)
    {
        if (GameStateManager.ActiveGameState is not { } game || quest.GetQuestState() != QuestStates.Available) return;
        var progress = new QuestProgress(quest);
        game.AddQuest(progress);
        EvtAnyQuestUpdated?.Invoke(progress);
    }

    /// <summary>Those that nobody gives.</summary>
    public static void BeginAutomaticQuests()
    {
        if (GameStateManager.ActiveGameState is null) return;
        foreach (var quest in QuestData.GetAutomaticQuests()) StartQuest(quest);
    }

    public static void IncrementTask(QuestProgress progress, TaskData task)
    {
        int index = Array.IndexOf(progress.Data.Tasks, task);
        if (progress.ProgressPerTask.Length <= index) progress.ProgressPerTask = [.. progress.ProgressPerTask, .. new int[index + 1 - progress.ProgressPerTask.Length]];
        progress.ProgressPerTask[index] = task.IncrementProgressByAmount(progress.ProgressPerTask[index], 1);
        if (GameStateManager.ActiveGameState is { } game) game.HasChanged = true;
    }

    // STUB: tasks that count items, and the sequence that shows new ones, are to come.
    public static void ValidateItem(AbstractItem item, int amount) { }
    public static void ValidateEnemy(AbstractEnemy enemy) { }
    public static void ValidateBounty() { }
    public static void EnqueueItem(ItemAmount item, QuestProgress? progress) { }
    public static void RunQuestUpdatedSequence() { }

    public static void CompleteQuest(QuestProgress progress) => GameStateManager.ActiveGameState?.CompleteQuest(progress);
}
