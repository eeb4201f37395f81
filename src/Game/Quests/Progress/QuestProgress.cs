/// <summary>How far a running quest has come. Two are equal when they belong to the same quest.</summary>
public sealed class QuestProgress
{
    public QuestProgress(QuestData questData) : this(questData, new int[questData.Tasks.Length]) { }

    public QuestProgress(QuestData data, int[] progressPerTask) => (Data, ProgressPerTask) = (data, progressPerTask);

    public QuestData Data { get; set; }

    /// <summary>A number for each task, in the order of the tasks. Shorter or longer when the quest has got other tasks since it was saved.</summary>
    public int[] ProgressPerTask { get; set; }

    public QuestProgress Copy() => new(Data, [.. ProgressPerTask]);

    public bool IsCurrentTaskComplete(int index)
    {
        if (index >= 0 && index < Data.Tasks.Length) return ProgressOf(index) >= Data.Tasks[index].GetAmount();
        Log.Error($"Nao dá pra acessar o índice {index} pois o task group atual possui apenas {Data.Tasks.Length} elementos.");
        return false;
    }

    public bool IsCurrentTaskComplete(TaskData task)
    {
        int index = Array.IndexOf(Data.Tasks, task);
        if (index >= 0) return IsCurrentTaskComplete(index);
        Log.Error($"A task '{task.EffectiveText}' não pertence a esse task group.");
        return false;
    }

    public bool IsQuestComplete()
    {
        for (int i = 0; i < Data.Tasks.Length; i++)
            if (!IsCurrentTaskComplete(i)) return false;
        return true;
    }

    public int ProgressOf(TaskData task) => ProgressOf(Array.IndexOf(Data.Tasks, task));

    /// <summary>How much of an item its finished tasks have taken.</summary>
    public int HandedOver(AbstractItem item)
    {
        int amount = 0;
        foreach (var task in Data.Tasks)
        {
            if (task is not TaskInteractData delivery || !IsCurrentTaskComplete(task)) continue;
            foreach (var goods in delivery.CollectTasks)
                if (goods.ItemToCollect.Item == item) amount += goods.GetAmount();
        }
        return amount;
    }

    /// <summary>By the rule of the task's kind. Only the number changes: <see cref="QuestSystemManager"/> does the rest.</summary>
    internal void Increment(TaskData task, int amount)
    {
        if (ProgressPerTask.Length < Data.Tasks.Length) ProgressPerTask = [.. ProgressPerTask, .. new int[Data.Tasks.Length - ProgressPerTask.Length]];
        ProgressPerTask[Array.IndexOf(Data.Tasks, task)] = task.IncrementProgressByAmount(ProgressOf(task), amount);
    }

    private int ProgressOf(int index) => index < ProgressPerTask.Length ? ProgressPerTask[index] : 0;

    public override bool Equals(object? other) => other is QuestProgress progress && progress.Data == Data;

    public override int GetHashCode() => Data.GetHashCode();
}
