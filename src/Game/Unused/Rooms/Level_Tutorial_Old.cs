namespace vorel.Corvane;

/// <summary>Stands beside a level and gives the hero a quest as soon as the place has been announced.</summary>
public sealed class Level_Tutorial_Old : Behaviour
{
    [Content("begins then")] public QuestData FirstQuest { get; private set; } = null!;

    protected override void OnFirstFrame() => Find<Level>()!.IntroView!.Closed += _ => QuestSystemManager.StartQuest(FirstQuest);
}
