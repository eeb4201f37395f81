/// <summary>The banner that says, one status after the other, that a quest has gone on or ended. The tracker steps aside meanwhile.</summary>
[PoolElementDescriptor("Prefabs/Views/QuestStatus", 1)]
public sealed class QuestStatus : Behaviour
{
    private const float ONE_STATUS_LIFETIME = 1.5f, FADE_DURATION = 0.3f;        // seconds

    // Seconds from the beginning of a status.
    private const float NAME_COMES = 0.3f, STATUS_COMES = 0.8f, BOTH_GO = NAME_COMES + ONE_STATUS_LIFETIME, END = BOTH_GO + FADE_DURATION;

    public sealed class QuestStatusTypes
    {
        public static readonly QuestStatusTypes NEW_QUEST = new("QUESTSTATUS_NEW");
        public static readonly QuestStatusTypes QUEST_UPDATED = new("QUESTSTATUS_UPDATE", AudioID.Interface_Quest_Update);
        public static readonly QuestStatusTypes QUEST_FINISHED = new("QUESTSTATUS_FINISH", AudioID.Interface_Quest_Complete);
        public static readonly QuestStatusTypes CHALLENGE_COMPLETED = new("CHALLENGE_STATUS_COMPLETE");
        public static readonly QuestStatusTypes QUEST_FAILED = new("QUESTSTATUS_FAILED");

        private QuestStatusTypes(string key, AudioID? sound = null) => (StatusMessageLocalizationID, Sound) = (key, sound);

        public string StatusMessageLocalizationID { get; }
        public AudioID? Sound { get; }
    }

    [Content] private UiText _statusText = null!;
    [Content] private UiText _questNameText = null!;
    [Content("around the ribbon")] private CanvasGroup _statusGroup = null!;
    [Content("around all of it")] private CanvasGroup _titleGroup = null!;

    private readonly Queue<(QuestStatusTypes Type, QuestProgress Progress)> mStatusQueue = [];
    private Camera mCamera = null!;
    private float? mSeconds;                                     // of the status that shows
    private bool mIsPaused, mIsCovered;

    static QuestStatus() => ProcessState.OnReset(() => Instance = null!);

    public static QuestStatus Instance { get; private set; } = null!;

    /// <summary>From the first status that is added until the last has faded.</summary>
    public static bool IsShowing => Instance && (Instance.mSeconds is not null || Instance.mStatusQueue.Count > 0);

    /// <summary>Once, at start-up.</summary>
    public static void Initialize()
    {
        Instance = PoolManager.Instance.PopWithoutPoolElement<QuestStatus>()!;
        Instance.mCamera = Instance.Find<Camera>()!;
        Instance.ClearStatusQueue();
        LoadingManager.OnBeginLoadingLevel += _ => Instance.ClearStatusQueue();
    }

    // The item window is made after the banner.
    protected override void OnFirstFrame()
    {
        var window = ControllerHUD.Instance.ItemPopup.NewItem;
        window.Opened += _ => mIsCovered = true;
        window.Closed += _ => mIsCovered = false;
    }

    public void AddNewStatus(QuestProgress progress, QuestStatusTypes type)
    {
        if (!GameStateManager.IsLoading) mStatusQueue.Enqueue((type, progress));
    }

    public void Pause() => mIsPaused = true;
    public void Unpause() => mIsPaused = false;

    public void ClearStatusQueue()
    {
        mStatusQueue.Clear();
        _titleGroup.Alpha = _statusGroup.Alpha = 0;
        End();
    }

    protected override void OnFrame()
    {
        if (!IsShowing) return;
        mCamera.Enabled = !mIsPaused && !mIsCovered && !MenuView.Instance.IsOpen;
        if (!mCamera.Enabled) return;
        if (mSeconds is null) Begin(mStatusQueue.Dequeue());
        else Show(mSeconds.Value + Clock.UnscaledDelta);
    }

    private void Begin((QuestStatusTypes Type, QuestProgress Progress) status)
    {
        _statusText.Text = GameTexts.GetText(status.Type.StatusMessageLocalizationID, LocalizationSheets.UI);
        _questNameText.Text = status.Progress.Data.NameLocalized;
        Show(0);
        Retrack(TrackedAfter(status.Type, status.Progress));
        if (status.Type.Sound is { } sound) AudioManager.Play(sound);
    }

    /// <summary>After an end the oldest quest matters, else the one that has changed. It may have ended while others had the banner.</summary>
    private static QuestProgress? TrackedAfter(QuestStatusTypes type, QuestProgress changed) =>
        type != QuestStatusTypes.QUEST_FINISHED && type != QuestStatusTypes.QUEST_FAILED && QuestSystemManager.IsQuestAlreadyRunning(changed.Data) ? changed : QuestSystemManager.ActiveQuests.First();

    private static void Retrack(QuestProgress? next)
    {
        var tracker = QuestTracker.Instance;
        var tracked = GameStateManager.ActiveGameState?.TrackedQuest;
        bool glows = next is not null && tracked is not null && (next.Data == tracked || tracked.GetQuestState() == QuestStates.Completed);
        if (next is not null && QuestSystemManager.IsQuestAlreadyRunning(tracked, out var kept) && (next.Data == tracked || !QuestTracker.UpdatesItself)) tracker.TrackQuest(kept);
        else if (tracker.IsVisible) tracker.AnimateOut_FromQuestStatus(glows, () => tracker.TrackQuest(next));
        else tracker.TrackQuest(next);
    }

    private void Show(float seconds)
    {
        mSeconds = seconds;
        float stays = 1 - FadedSince(BOTH_GO);
        (_titleGroup.Alpha, _statusGroup.Alpha) = (FadedSince(NAME_COMES) * stays, FadedSince(STATUS_COMES));
        if (seconds >= END) End();

        float FadedSince(float start) => Ease.OutQuad.At(Math.Clamp((seconds - start) / FADE_DURATION, 0, 1));
    }

    private void End()
    {
        mSeconds = null;
        if (mStatusQueue.Count > 0) return;
        mCamera.Enabled = false;
        if (QuestTracker.Instance) QuestTracker.Instance.AnimateIn_FromQuestStatus();
    }
}
