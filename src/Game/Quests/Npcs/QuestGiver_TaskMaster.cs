/// <summary>Hands out the challenges, each in the same frame of lines, and says where its portal stands.</summary>
public sealed class QuestGiver_TaskMaster : AbstractQuestGiver_Interactable
{
    [Content("at the first meeting")] public DialogProperties[] IntroIds { get; private set; } = [];
    [Content("before the dialog of a quest")] public DialogProperties PreQuest { get; private set; } = null!;
    [Content("after it; its gap takes the area")] public DialogProperties PosQuest { get; private set; } = null!;
    [Content("while the story holds the next challenge back")] public DialogProperties Blocked { get; private set; } = null!;
    [Content("after the last")] public DialogProperties[] Finished { get; private set; } = [];
    [Content] public QuestData[] PortalQuests { get; private set; } = [];

    public override bool CheckTheEntireChainOfMissionPrerequisites => true;

    public override bool TryPlayerInteracted()
    {
        var game = GameStateManager.ActiveGameState!;
        if (!game._metOphelia) Say(IntroIds, game.MarkOpheliaMet);
        if (HasQuestToGive(out var quest)) Say([PreQuest, .. quest.Dialog, WithAreaOf(quest, PosQuest)], () => Give(quest));
        else if (!HasQuestInProgress(out var progress)) Say(PortalQuests.Any(portal => portal.GetQuestState() == QuestStates.Blocked) ? [Blocked] : Finished);
        else if (Find<NPC_TaskMaster>()!.GetRunningDialogs() is [var first, .. var rest]) Say([WithAreaOf(progress.Data, first), .. rest], ActionPosDialogQuestRunning);
        return true;
    }

    private static DialogProperties WithAreaOf(QuestData quest, DialogProperties line) =>
        new(line.LocalizationID, line.SpeakerType, stringToReplace: quest.Tasks[0].TaskAreas[0].Name);
}
