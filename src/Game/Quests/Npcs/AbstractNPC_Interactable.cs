using static BalloonStatesData;

/// <summary>Somebody who talks: what running quests give him to say, else his line about the story so far, else his own lines.</summary>
public abstract class AbstractNPC_Interactable : Behaviour, IInteractable
{
    public const int PRIORITY_TO_INTERACTABLE = 3;

    private readonly Queue<DialogProperties[]> mRunningDialogs = [];

    protected InteractableGameObject InteractableObject { get; private set; } = null!;
    protected Balloon? Balloon { get; private set; }

    /// <summary>The NPC's own lines, from the speaker of its class.</summary>
    protected virtual IReadOnlyList<DialogProperties>? NpcDialogs => Speakers.TryGetLines(GetType(), out var lines) ? lines : null;

    private static DialogSpeakersData Speakers => GameConfigurations.Instance.DialogSpeakers;

    protected override void OnCreated()
    {
        InteractableObject = Find<InteractableGameObject>()!;
        Balloon = FindBelow<Balloon>(inactiveToo: true);
        Renderer.MakeScenery(Object, false);                     // or he would turn into a ghost in the midst of a talk
        QuestSystemManager.EvtAnyQuestUpdated += HandleAnyQuestUpdated;
        RefreshRunningDialogs();
        UpdateBalloon();
    }

    protected override void OnDestroyed()
    {
        QuestSystemManager.EvtAnyQuestUpdated -= HandleAnyQuestUpdated;
        DialogView.EventDialogViewDidClose -= OnDialogViewClosed;
    }

    protected override void OnAuthored(Action<string> complain)
    {
        if (Find<InteractableGameObject>() is null) complain($"{GetType().Name} needs an InteractableGameObject beside it");
        if (FindBelow<Balloon>(inactiveToo: true) is null) complain($"{GetType().Name} needs a child of the template \"balloon\"");
    }

    protected virtual void HandleAnyQuestUpdated(QuestProgress progress)
    {
        RefreshRunningDialogs();
        UpdateBalloon();
    }

    /// <summary>After his dialog has closed.</summary>
    protected virtual void InternalActionPosDialog() { }

    // ---- what he has to say

    public bool HasNpcDialogs() => NpcDialogs is { Count: > 0 };
    public bool HasRunningDialogs() => mRunningDialogs.Count > 0;
    public DialogProperties[]? GetRunningDialogs() => mRunningDialogs.TryPeek(out var first) ? first : null;

    public void RefreshRunningDialogs()
    {
        mRunningDialogs.Clear();
        foreach (var progress in GameStateManager.ActiveGameState?.ActiveQuestProgresses ?? [])
            foreach (var conversation in progress.Data.ConversationsPerNPC)
                if (Speakers.IsSpeakerTypeRelated(conversation.NPC, GetType())) mRunningDialogs.Enqueue(conversation.Conversation);
    }

    public virtual bool TryPlayerInteracted()
    {
        if (mRunningDialogs.TryDequeue(out var conversation))
        {
            mRunningDialogs.Enqueue(conversation);               // each talk shows the next in turn
            Say(conversation, LocalizationSheets.Quest);
        }
        else if (Speakers.TryGetQuestLine(GetType(), out var line, out var sheet) && SaysQuestLines) Say([line], sheet);
        else if (NpcDialogs is { Count: > 0 } lines) Say(lines, LocalizationSheets.NPCs);
        else OnDialogViewClosed(DialogManager.DialogView);
        return true;
    }

    protected virtual bool SaysQuestLines => true;

    /// <summary><see cref="InternalActionPosDialog"/> follows.</summary>
    protected void Say(IReadOnlyList<DialogProperties> lines, LocalizationSheets sheet)
    {
        DialogManager.StartDialog(lines, sheet, InteractableObject.HasDialogPause);
        if (Balloon) Balloon.HideDuringDialog();
        DialogView.EventDialogViewDidClose -= OnDialogViewClosed;
        DialogView.EventDialogViewDidClose += OnDialogViewClosed;
    }

    public void OnDialogViewClosed(DialogView view)
    {
        DialogView.EventDialogViewDidClose -= OnDialogViewClosed;
        UpdateBalloon();
        InternalActionPosDialog();
    }

    // ---- balloon and focus

    public int GetPriority() => PRIORITY_TO_INTERACTABLE;

    public virtual void UpdateBalloon() => Balloon.Alive()?.SetState(StateNames.Talk, HasNpcDialogs() || HasRunningDialogs());

    public bool ObjectFocusIn()
    {
        if (Balloon) Balloon.PlayerFocusedIn();
        return true;
    }

    public bool ObjectFocusOut()
    {
        if (Balloon) Balloon.PlayerFocusedOut();
        return true;
    }
}
