/// <summary>The progress of one game.</summary>
public sealed class GameState
{
    public List<ItemAmount> PlayerInventory = [];
    public List<QuestProgress> ActiveQuestProgresses = [];
    public List<QuestData> CompletedQuests = [];
    public List<QuestData> FailedQuests = [];
    public List<AreaData> VisitedAreas = [];
    public BountyInfos? bountyInfos;
    public DateTime bountyDate;
}
