/// <summary>Follows one play session for one achievement. Its progress lies in the slot's saved game; the games service hears of every step.</summary>
public abstract class AchAbstract
{
    /// <summary>-1 until it is loaded.</summary>
    public int Progress { get; protected internal set; } = -1;
    public abstract Achievements GameID { get; }
    public abstract int TotalProgress { get; }

    public bool IsComplete => Progress >= TotalProgress;

    /// <summary>One that is complete is reported again, in case the service missed it.</summary>
    public void Initialize()
    {
        LoadProgress();
        if (IsComplete) Report();
        else
        {
            InitializeOverridable();
            GameStateManager.EventEndedPlaySession += Unsubscribe;
        }
    }

    private void LoadProgress()
    {
        var record = GameStateManager.ActiveGameState!.GetAchievementProgress(GameID);
        Progress = record?.Progress ?? 0;
        LoadProgressOverridable(record);
    }

    protected void IncProgress(int by = 1)
    {
        Progress += by;
        GameStateManager.ActiveGameState!.SaveAchievement(this);
        Report();
        if (IsComplete) Unsubscribe();
    }

    private void Report()
    {
        // Saves of other builds may count past the total.
        if (TotalProgress > 0) AchievementManager.ReportAchievement(GameID, (float)Math.Min(Progress, TotalProgress) / TotalProgress * 100);
    }

    public void Unsubscribe()
    {
        GameStateManager.EventEndedPlaySession -= Unsubscribe;
        UnsubscribeOverridable();
    }

    /// <summary>Subscribes to the events that it counts.</summary>
    protected abstract void InitializeOverridable();
    protected abstract void UnsubscribeOverridable();
    protected virtual void LoadProgressOverridable(AchievementSerializable? record) { }

    /// <summary>What a save remembers of it.</summary>
    public virtual AchievementSerializable GenerateSerializable() => new(GameID, Progress);
}

/// <summary>Counts how often an item of a class is received, whatever the amount.</summary>
public abstract class AchCollect(Achievements id, Type itemType, int total = 1) : AchAbstract
{
    public override Achievements GameID => id;
    public override int TotalProgress => total;

    protected override void InitializeOverridable() => InventoryManager.EvtItemReceived += OnItemReceived;
    protected override void UnsubscribeOverridable() => InventoryManager.EvtItemReceived -= OnItemReceived;

    private void OnItemReceived(AbstractItem item, int amount)
    {
        if (itemType.IsInstanceOfType(item)) IncProgress();
    }
}

/// <summary>Waits for the death of an enemy of exactly that class.</summary>
/// <param name="difficulty">The only one on which it counts; any, without.</param>
public abstract class AchKillEnemy(Achievements id, Type enemyType, Type? difficulty = null) : AchAbstract
{
    public override Achievements GameID => id;
    public override int TotalProgress => 1;

    protected override void InitializeOverridable() => AchievementManager.EnemyDied += OnEnemyDied;
    protected override void UnsubscribeOverridable() => AchievementManager.EnemyDied -= OnEnemyDied;

    private void OnEnemyDied(AbstractEnemy enemy)
    {
        if (enemy.GetType() != enemyType) return;
        if (difficulty is null || difficulty == DifficultyManager.DifficultyAt(GameStateManager.ActiveGameStateConfig!.DifficultyLevel)) IncProgress();
    }
}

/// <summary>Waits for a quest to be complete.</summary>
public abstract class AchQuest(Achievements id, QuestData? quest) : AchAbstract
{
    public override Achievements GameID => id;
    public override int TotalProgress => 1;

    protected override void InitializeOverridable() => QuestSystemManager.EvtAnyQuestUpdated += OnQuestUpdated;
    protected override void UnsubscribeOverridable() => QuestSystemManager.EvtAnyQuestUpdated -= OnQuestUpdated;

    private void OnQuestUpdated(QuestProgress progress)
    {
        if (progress.Data == quest && progress.IsQuestComplete() && !IsComplete) IncProgress();
    }
}
