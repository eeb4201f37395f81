using vorel.Corvane.Characters;

/// <summary>The ferryman at the mill, who rows the hero to the king and back once his letters are posted.</summary>
public sealed class NPC_Ferryman_BossTransport : AbstractNPC_Interactable
{
    [Content] private AreaData _areaDataDestination = null!;
    [Content] private char _letterDestination = 'A';
    [Content("he rows while this is met")] private QuestPoint _questPoint = null!;
    [Content] private bool _isGoingToBoss;
    [Content] private QuestData _ferrymanReturnSoulsQuest = null!;
    [Content] private QuestData _killsBossCrabQuest = null!;

    public AreaData Destination => _areaDataDestination;
    public bool IsRowing => _questPoint.HasMetConditions(false);
    protected override bool SaysQuestLines => false;

    /// <summary>DIALOG_3 is also said on the island of a king who is still unbeaten: it must not speak of a victory.</summary>
    protected override IReadOnlyList<DialogProperties>? NpcDialogs =>
        !IsCompleted(_ferrymanReturnSoulsQuest) ? base.NpcDialogs
        : [new(_isGoingToBoss && !IsCompleted(_killsBossCrabQuest) ? "NPC_FERRYMAN_DIALOG_1" : "NPC_FERRYMAN_DIALOG_3", GetType())];

    private static bool IsCompleted(QuestData quest) => quest.GetQuestState() == QuestStates.Completed;

    protected override void InternalActionPosDialog() => Ask();

    /// <summary>Once the player has seen his rewards and what comes next, if no foe has drawn him away meanwhile.</summary>
    public IEnumerator<Wait> AskAfterNews()
    {
        while (QuestSystemManager.IsSequenceRunning || DialogManager.IsDialogHappening) yield return Wait.Frame;
        if (InteractableObject.IsInsideInteractableRange) Ask();
    }

    private void Ask()
    {
        if (!IsRowing) return;
        ConfirmationView.Instance.OpenView(GameTexts.GetText("NPC_FERRYMAN_NAME", LocalizationSheets.NPCs), GameTexts.GetText("NPC_FERRYMAN_DIALOG_2", LocalizationSheets.NPCs),
            GameTexts.GetText("BUTTON_NO", LocalizationSheets.UI), null, GameTexts.GetText("BUTTON_YES", LocalizationSheets.UI), Transport,
            price: 0, returnCallFirstButtonAction: true, specialPrice: 0);
    }

    private void Transport()
    {
        if (!IsRowing) return;
        MainCharacter.Instance.Alive()?.RemovePlayerControl();
        TransitionLevelManager.ChangeScene(_areaDataDestination, char.ToUpperInvariant(_letterDestination));
    }
}

public sealed class QuestGiver_Ferryman_BossTransport : AbstractQuestGiver_Interactable;

public sealed class TaskReceiver_Ferryman_BossTransport : AbstractTaskReceiver
{
    protected override void InternalDialogViewDidClose() => World.Tasks.Start(Find<NPC_Ferryman_BossTransport>()!.AskAfterNews(), this);
}
