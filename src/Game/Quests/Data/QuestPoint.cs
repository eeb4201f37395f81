public enum QuestStates
{
    None = -1,
    Blocked = 0,
    Available = 1,
    Running = 2,
    Completed = 3,
    Failed = 4,
}

/// <summary>A condition: how far quests, or tasks of them, must have come.</summary>
[ContentData]
public sealed class QuestPoint
{
    public enum QuestPointTypes { Quests, Tasks }

    [Content("all of these")] private QuestData[] _quests = [];
    [Content("the number of the task that is meant, from 1; without it, the whole quest")] private int? _task;
    [Content("how far they must have come")] private QuestStates _state = QuestStates.Completed;

    public QuestPoint() { }

    public QuestPoint(QuestStates state, params QuestData[] quests) => (_state, _quests) = (state, quests);

    public QuestPointTypes QuestPointType => _task is null ? QuestPointTypes.Quests : QuestPointTypes.Tasks;
    public QuestData[] Quests => _quests;
    public IEnumerable<TaskData> Tasks => _task is { } number ? _quests.Select(quest => quest.Tasks[number - 1]) : [];
    public QuestStates DesiredState => _state;

    /// <param name="checkIfPassCondition">Whoever has come further counts as well.</param>
    public bool HasMetConditions(bool checkIfPassCondition)
    {
        foreach (var quest in _quests)
            if (!HasMet(quest, checkIfPassCondition)) return false;
        return true;
    }

    private bool HasMet(QuestData quest, bool orFurther)
    {
        if (_task is not { } number) return HasCome(quest.GetQuestState(), orFurther);
        return HasCome(quest.Tasks[number - 1].GetTaskState(), orFurther) || orFurther && quest.GetQuestState() == QuestStates.Completed;
    }

    private bool HasCome(QuestStates state, bool orFurther) => orFurther ? state >= _state : state == _state;
}
