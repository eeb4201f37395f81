/// <summary>A tournament's stage is its tier + 1, and takes place in the region of the tier's number.</summary>
public enum TournamentTier { Tier1, Tier2, Tier3, Tier4 }

/// <summary>Ties the tournament to its quests, and says what its stages look like.</summary>
public sealed class TournamentData : Asset
{
    public const int STAGES = 4;

    [Content("must be completed before stages 2 to 4 can be chosen")] private QuestData[] _questRequirements = [];
    [Content("for each stage: fishing")] private QuestData[] _tournamentQuests = [];
    [Content("for each stage: handing in")] private QuestData[] _tournamentDeliveryQuests = [];
    [Content("for each stage")] private TournamentStageLooks[] _looks = [];

    [Content("begins for the winner on the next day")] public QuestData PrizeQuest { get; private set; } = null!;

    public static TournamentData Instance => World.Current.Content.Asset<TournamentData>("tournament");

    public IReadOnlyList<QuestData> DeliveryQuests => _tournamentDeliveryQuests;

    public static bool IsStage(int stage) => stage is >= 1 and <= STAGES;

    public bool IsUnlocked(int stage) => stage == 1 || _questRequirements[stage - 2].GetQuestState() == QuestStates.Completed;

    public TournamentStageLooks LooksOf(int stage) => _looks[stage - 1];

    /// <summary>Those of earlier days, so that they can be done again. One may still run: the game ended while the host was paying.</summary>
    public void ForgetStageQuests()
    {
        var game = GameStateManager.ActiveGameState!;
        foreach (var quest in _tournamentQuests.Concat(_tournamentDeliveryQuests))
        {
            game.CompletedQuests.Remove(quest);
            game.FailedQuests.Remove(quest);
            game.ActiveQuestProgresses.RemoveAll(progress => progress.Data == quest);
        }
    }

    public void StartStageQuest(int stage) => QuestSystemManager.StartQuest(_tournamentQuests[stage - 1]);

    public bool HasStageQuestBegun(int stage) => _tournamentQuests[stage - 1].GetQuestState() is QuestStates.Running or QuestStates.Completed;

    public void FailStageQuest(int stage)
    {
        if (QuestSystemManager.IsQuestAlreadyRunning(_tournamentQuests[stage - 1], out var progress)
            || QuestSystemManager.IsQuestAlreadyRunning(_tournamentDeliveryQuests[stage - 1], out progress)) QuestSystemManager.FailQuest(progress);
    }

    protected override void OnAuthored(Action<string> complain)
    {
        if (_questRequirements.Length != STAGES - 1) complain($"needs {STAGES - 1} questRequirements, one for each stage but the first");
        if (_tournamentQuests.Length != STAGES || _tournamentDeliveryQuests.Length != STAGES || _looks.Length != STAGES)
            complain($"tournamentQuests, tournamentDeliveryQuests and looks need {STAGES} entries each, one for each stage");
    }
}

[ContentData]
public sealed class TournamentStageLooks
{
    [Content("key in the sheet UI")] public string Tier { get; private set; } = null!;
    [Content("key in the sheet UI")] public string Location { get; private set; } = null!;
    [Content] public Sprite Cup { get; private set; } = null!;
    [Content("behind the cup")] public Sprite Ground { get; private set; } = null!;
}
