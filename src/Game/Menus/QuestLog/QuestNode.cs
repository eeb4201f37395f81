/// <summary>The card of a quest: its name, places, story, tasks and rewards.</summary>
[PoolElementDescriptor("Prefabs/Views/PlayerMenuView/QuestNode", 10)]
public sealed class QuestNode : Behaviour
{
    [Content] private UiText _questName = null!;
    [Content] private UiText _location = null!;
    [Content] private UiText _description = null!;
    [Content] private SceneObject _objectiveHolder = null!;
    [Content] private UiText _rewardHeader = null!;
    [Content] private SceneObject _rewardHolder = null!;
    [Content] private MenuContainerSpritesData _sprites = null!;

    private readonly List<Component> mLines = [];                        // tasks and rewards, from the pools

    public QuestProgress QProgress { get; private set; } = null!;

    public UiRect RectTrans => Find<UiRect>()!;

    public void ConfigureNode(QuestProgress progress)
    {
        QProgress = progress;
        var areas = new List<string>();
        foreach (var task in progress.Data.Tasks)
            foreach (var area in task.TaskAreas)
                if (!areas.Contains(area.Name)) areas.Add(area.Name);
        _location.Text = string.Join(", ", areas);
        _questName.Text = progress.Data.NameLocalized;
        WriteDetails(progress.Data);
        TurnToDeselected();
    }

    public void TurnToSelected() => SetSelected(true);
    public void TurnToDeselected() => SetSelected(false);

    private void SetSelected(bool isSelected)
    {
        Find<UiImage>()!.Sprite = isSelected ? _sprites.SelectedBg : _sprites.DeselectedBg;
        _questName.Color = _rewardHeader.Color = MenuColors.Title(isSelected);
        _location.Color = _description.Color = MenuColors.Note(isSelected);
        foreach (var line in mLines)
        {
            if (line is QuestObjective objective) objective.SetSelected(isSelected);
            else if (line is QuestReward reward) reward.SetSelected(isSelected);
        }
    }

    private void WriteDetails(QuestData quest)
    {
        _description.Text = quest.DescriptionLocalized;
        foreach (var task in quest.Tasks)
        {
            var objective = ScrollMenuModule.AddEntry<QuestObjective>(_objectiveHolder);
            objective.ConfigureObjective(QProgress, task);
            mLines.Add(objective);
        }
        _rewardHeader.Object.Active = _rewardHolder.Active = quest.Rewards.Length > 0;
        foreach (var reward in quest.Rewards) mLines.Add(QuestReward.Pop(reward, _rewardHolder)!);
    }

    private void PushContentToPool()
    {
        foreach (var line in mLines) line.Find<PoolElement>()!.OnPoolElementActionFinished();
        mLines.Clear();
    }

    public void ReturnToPool()
    {
        PushContentToPool();
        Find<PoolElement>()!.OnPoolElementActionFinished();
    }
}

/// <summary>A task on the card of a quest.</summary>
[PoolElementDescriptor("Prefabs/Views/PlayerMenuView/QuestObjective", 24)]
public sealed class QuestObjective : Behaviour
{
    [Content] private UiText _descr = null!;
    [Content] private SceneObject _checkboxTick = null!;
    [Content] private Color _incompleteColor = Color.Black;
    [Content] private Color _completedColor = Color.Black;

    private bool mIsComplete;

    public void ConfigureObjective(QuestProgress progress, TaskData task)
    {
        int index = Array.IndexOf(progress.Data.Tasks, task), amount = task.GetAmount();
        int done = Math.Min(amount, index < progress.ProgressPerTask.Length ? progress.ProgressPerTask[index] : 0);
        _checkboxTick.Active = mIsComplete = progress.IsCurrentTaskComplete(index);
        _descr.Text = task is TaskFishTournamentData cup ? cup.Describe(amount > 1 ? $"{done}/{amount}" : "0/0", "#646464")
            : amount > 1 ? $"{task.EffectiveText}\n{done:D2}/{amount:D2}" : task.EffectiveText;
    }

    /// <summary>With its card, whose paper is dark otherwise.</summary>
    public void SetSelected(bool isSelected) => _descr.Color = !isSelected ? MenuColors.Note(false) : mIsComplete ? _completedColor : _incompleteColor;
}
