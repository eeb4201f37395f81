using vorel.Corvane.Characters;

/// <summary>Takes the hero back to the master's beach, as long as a quest runs.</summary>
public sealed class TriggerTeleport : Behaviour
{
    private const string BEACH = "Tutorial";
    private const char PLACE = 'C';

    [Content] private QuestData _questRunning = null!;

    protected override void OnTriggerEntered(Touch touch)
    {
        if (_questRunning.GetQuestState() == QuestStates.Running && touch.OtherObject.Find<ColliderContainer>()?.Owner is MainCharacter)
            TransitionLevelManager.ChangeScene(AreaData.FindAreaBySceneName(BEACH), PLACE);
    }
}
