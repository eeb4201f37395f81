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

    private bool IsRowing => _questPoint.HasMetConditions(false);
    protected override bool SaysQuestLines => false;

    /// <summary>DIALOG_3 is also said on the island of a king who is still unbeaten: it must not speak of a victory.</summary>
    protected override IReadOnlyList<DialogProperties>? NpcDialogs =>
        !IsCompleted(_ferrymanReturnSoulsQuest) ? base.NpcDialogs
        : [new(_isGoingToBoss && !IsCompleted(_killsBossCrabQuest) ? "NPC_FERRYMAN_DIALOG_1" : "NPC_FERRYMAN_DIALOG_3", GetType())];

    private static bool IsCompleted(QuestData quest) => quest.GetQuestState() == QuestStates.Completed;

    protected override void InternalActionPosDialog()
    {
        if (!IsRowing) return;
        ConfirmationView.Instance.OpenView(GameTexts.GetText("NPC_FERRYMAN_NAME", LocalizationSheets.NPCs), GameTexts.GetText("NPC_FERRYMAN_DIALOG_2", LocalizationSheets.NPCs),
            GameTexts.GetText("BUTTON_NO", LocalizationSheets.UI), null, GameTexts.GetText("BUTTON_YES", LocalizationSheets.UI), Transport,
            price: 0, returnCallFirstButtonAction: true, specialPrice: 0);
    }

    public void Transport()
    {
        if (!IsRowing) return;
        MainCharacter.Instance.Alive()?.RemovePlayerControl();
        World.Tasks.Start(Leave(), this);
    }

    /// <summary>A change of scene would take the windows of his rewards away.</summary>
    private IEnumerator<Wait> Leave()
    {
        while (QuestSystemManager.IsSequenceRunning || DialogManager.IsDialogHappening) yield return Wait.Frame;
        TransitionLevelManager.ChangeScene(_areaDataDestination, char.ToUpperInvariant(_letterDestination));
    }
}

public sealed class QuestGiver_Ferryman_BossTransport : AbstractQuestGiver_Interactable;

/// <summary>After his task he leaves without asking.</summary>
public sealed class TaskReceiver_Ferryman_BossTransport : AbstractTaskReceiver
{
    protected override void InternalDialogViewDidClose() => Find<NPC_Ferryman_BossTransport>()!.Transport();
}
