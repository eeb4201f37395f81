// Quests, lessons, achievements and cups.
public sealed partial class GameState
{
    public void AddQuest(QuestProgress progress)
    {
        ActiveQuestProgresses.Add(progress);
        HasChanged = true;
    }

    public void CompleteQuest(QuestProgress progress)
    {
        if (!ActiveQuestProgresses.Remove(progress)) Log.Error("Quest Progress wasn't here to begin with!");
        CompletedQuests.Add(progress.Data);
        HasChanged = true;
    }

    /// <summary>For games saved when a quest had fewer tasks: what is collected lies in the bag.</summary>
    private void CountGoods()
    {
        foreach (var progress in ActiveQuestProgresses.FindAll(progress => progress.ProgressPerTask.Length < progress.Data.Tasks.Length))
            foreach (var task in progress.Data.Tasks)
                if (task is TaskCollectData { ItemToCollect.Item: Item_Material }) progress.Increment(task, 0);
    }

    /// <summary>For games saved when two steps of a chain were still one quest, which had the name of the second.</summary>
    private void AddFirstSteps()
    {
        var quests = GameConfigurations.Instance.AllQuests;
        foreach (var second in quests)
        {
            if (second.StepBefore is not { } first || CompletedQuests.Contains(first) || ActiveQuestProgresses.Find(progress => progress.Data == second) is not { } running) continue;
            running.Data = first;                                // its tasks were the first ones
            if (TrackedQuest == second) TrackedQuest = first;
        }
        for (int i = quests.Count - 1; i >= 0; i--)              // later ones first: a step before may itself have one before it
            if (quests[i].StepBefore is { } first && !CompletedQuests.Contains(first) && HasBegun(quests[i])) CompletedQuests.Add(first);

        bool HasBegun(QuestData quest) => CompletedQuests.Contains(quest) || ActiveQuestProgresses.Exists(progress => progress.Data == quest);
    }

    public void SetTrackedQuest(QuestData? quest) => Set(ref TrackedQuest, quest);

    /// <summary>Of the story that is done, as the slot shows it.</summary>
    public int Percentage
    {
        get
        {
            int done = 0;
            foreach (var quest in CompletedQuests)
                if (!quest.IgnoreGameProgress) done++;
            return (int)MathF.Round((float)done / QuestData.MainQuestCount * 100, MidpointRounding.ToEven);
        }
    }

    public void MarkTutorialAsSeen(TutorialIDs id) => AddOnce(SeenTutorials, id);
    public bool HasSeenTutorial(TutorialIDs id) => SeenTutorials.Contains(id);

    public void SetNeedToSeeFishTutorial(bool needs)
    {
        needToSeeFishTutorial = needs;
        HasChanged = true;
        if (needs) return;
        var shoals = new List<Puzzle_Shoal>();
        World.Current.FindAll(shoals);
        foreach (var shoal in shoals) shoal.CheckInteraction();
    }

    public AchievementSerializable? GetAchievementProgress(Achievements gameId) => AchievementsInProgress.Find(known => known.GameID == gameId);

    public void SaveAchievement(AchAbstract achievement)
    {
        if (GetAchievementProgress(achievement.GameID) is { } known) known.UpdateProgress(achievement);
        else AchievementsInProgress.Add(achievement.GenerateSerializable());
        HasChanged = true;
    }

    public void MarkOpheliaMet() => Set(ref _metOphelia, true);
    public void MarkDanteMet() => Set(ref metDante, true);

    /// <param name="stage">0 ends the cup; its last stage is kept for the prize.</param>
    public void SetTournamentStage(int stage)
    {
        if (stage == 0) (lastTournamentStage, lastTournamentDate, tournamentShoals) = (tournamentStage, tournamentEndDate, null);
        (tournamentStage, tournamentUsedShoalsAmount, hasKilledDaved) = (stage, 0, false);
        if (stage == 0) TournamentManager.StopTournamentCountdown();
        else TournamentManager.StartTournamentCountdown();
        HasChanged = true;
    }
}
