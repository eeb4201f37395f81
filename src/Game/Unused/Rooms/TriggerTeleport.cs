/// <summary>Takes the hero back to the master's beach, as long as a quest runs.</summary>
public sealed class TriggerTeleport : Behaviour
{
    private const string BEACH = "Tutorial";
    private const char PLACE = 'C';

    [Content] public QuestData QuestRunning { get; set; } = null!;

    protected override void OnTriggerEntered(Touch touch)
    {
        if (QuestRunning.GetQuestState() == QuestStates.Running && touch.Other.Hero())
            TransitionLevelManager.ChangeScene(AreaData.FindAreaBySceneName(BEACH), PLACE);
    }
}
