/// <summary>The note on the HUD with one quest and its tasks. What the player wishes is kept apart from whether it is in sight now.</summary>
public sealed class QuestTracker : Behaviour
{
    private const string TRACKER_PREF_KEY = "QuestTrackerVisible";
    private const float GLOW_DELAY = 0.5f;                       // seconds that it glows before it leaves

    [Content] private TrackerPanel _panel = null!;
    [Content("the tab that shows and hides it")] private UiButton _button = null!;
    [Content("on the tab; points to the right")] private SceneObject _arrow = null!;
    [Content("only there with several quests")] private UiButton _buttonNextQuest = null!;

    private readonly List<QuestTracker_Task> mTaskObjects = [];
    private readonly Semaphore mHolders = new();                 // they need its place now
    private QuestProgress? mQuest;
    private (QuestTracker_Task Line, string Text)? mCountdown;
    private GameState_Config? mConfig;
    private Tween? mLeaving;
    private Action? mOnSlided;
    private bool mIsInSight, mLockSwitch, mLockToggle, mTutorialLock;

    static QuestTracker() => ProcessState.OnReset(() => Instance = null!);

    public static QuestTracker Instance { get; private set; } = null!;

    public event Action? EventToggled, EventSwitched, EventQuestTracked;

    /// <summary>The player wants it shown. It stays true while no quest runs, and while somebody needs its place.</summary>
    public bool IsVisible
    {
        get => PersistenceBridge.PersistenceManager.GetInt32(TRACKER_PREF_KEY, 1) == 1;
        set => PersistenceBridge.PersistenceManager.SetInt32(TRACKER_PREF_KEY, value ? 1 : 0);
    }

    /// <summary>Who needs its place.</summary>
    public string HeldBy => $"{mHolders}";

    /// <summary>For lessons to point at.</summary>
    public UiRect Container => _panel.Container;
    public SceneObject ButtonObj => _button.Object;

    /// <summary>The player's setting: it follows the changes of quests.</summary>
    public static bool UpdatesItself => GameStateManager.ActiveGameStateConfig is { SettingsTrackerAutoUpdate: true };

    /// <summary>By the player, in the settings.</summary>
    private static bool IsSwitchedOn => GameStateManager.ActiveGameStateConfig is { SettingsTrackerVisibility: true };

    private static QuestData? TrackedQuest => GameStateManager.ActiveGameState?.TrackedQuest;
    private static IReadOnlyList<QuestProgress> ActiveQuests => QuestSystemManager.ActiveQuests;

    public bool IsShowing(QuestData quest) => IsSwitchedOn && IsVisible && TrackedQuest == quest;

    // It lives as long as the process, like all that it listens to.
    protected override void OnCreated()
    {
        Instance = this;
        GameStateManager.EvtNewSaveAssigned += OnNewSaveAssigned;
        LoadingManager.OnBeginLoadingLevel += _ => SetLocks(false, false);             // a lesson ends with its level
        LoadingManager.OnLevelDidLoad += _ => Write();                                 // what changed meanwhile got no lines
        Localization.LanguageChanged += Write;
        QuestSystemManager.EvtTaskDidUpdate += _ => Write();
        QuestSystemManager.EvtAnyQuestUpdated += _ => Write();
        World.State.Add("tracker", () => new { InSight = mIsInSight && Object.ActiveInHierarchy, Wished = IsVisible });
    }

    protected override void OnFirstFrame() => SetTrackerOnLoad();

    private void OnNewSaveAssigned()
    {
        if (mConfig is not null) mConfig.TrackerVisibilityChanged -= OnSettingChanged;
        if ((mConfig = GameStateManager.ActiveGameStateConfig) is not null) mConfig.TrackerVisibilityChanged += OnSettingChanged;
        mLockSwitch = mLockToggle = false;
        RefreshTutorialLock();
        OnSettingChanged();
    }

    private void OnSettingChanged()
    {
        RefreshVisibility();
        SetTrackerOnLoad();
    }

    public void RefreshVisibility() => Object.Active = IsSwitchedOn && !ChallengePortalTracker.IsTracking;

    /// <summary>Until the lesson about quests, it can't be put away.</summary>
    private void RefreshTutorialLock()
    {
        mTutorialLock = GameStateManager.ActiveGameState?.HasSeenTutorial(GameState.TutorialIDs.Quest) == false;
        if (mTutorialLock) IsVisible = true;
        LockButtons();
    }

    /// <summary>For lessons.</summary>
    public void SetLock(bool lockSwitch, bool lockToggle)
    {
        mTutorialLock = false;
        SetLocks(lockSwitch, lockToggle);
    }

    private void SetLocks(bool lockSwitch, bool lockToggle)
    {
        (mLockSwitch, mLockToggle) = (lockSwitch, lockToggle);
        LockButtons();
    }

    private void LockButtons() => (_button.Interactable, _buttonNextQuest.Interactable) = (!mTutorialLock && !mLockToggle, !mTutorialLock && !mLockSwitch);

    // ---- which quest

    /// <summary>The quest of the saved game, else the first that runs; in sight as the player left it.</summary>
    public void SetTrackerOnLoad()
    {
        if (IsSwitchedOn) SetQuest(QuestSystemManager.IsQuestAlreadyRunning(TrackedQuest, out var tracked) ? tracked : ActiveQuests.First());
        if (!IsSwitchedOn || mQuest is null || !IsVisible) Hide();
        EventQuestTracked?.Invoke();
    }

    public void TrackQuest(QuestProgress? quest)
    {
        TrackQuest(quest, glow: false);
        EventQuestTracked?.Invoke();
    }

    public void TrackQuest(QuestProgress? quest, bool glow)
    {
        if (!IsSwitchedOn) return;
        SetQuest(quest);
        if (glow) _panel.Glow();
        if (mQuest is null) Hide();
        else if (UpdatesItself) SlideIn();
    }

    private void SetQuest(QuestProgress? quest)
    {
        mQuest = quest;
        GameStateManager.ActiveGameState?.SetTrackedQuest(quest?.Data);
        Write();
    }

    private void Write()
    {
        foreach (var line in mTaskObjects) line.PoolElem.OnPoolElementActionFinished();
        mTaskObjects.Clear();
        mCountdown = null;
        _button.Object.Active = mQuest is not null;
        _buttonNextQuest.Object.Active = ActiveQuests.Count > 1;
        if (mQuest is null) return;
        _panel.Title = mQuest.Data.NameLocalized;
        foreach (var task in mQuest.Data.Tasks)
            if (_panel.AddLine<QuestTracker_Task>() is { } line) Write(line, mQuest, task);
    }

    private void Write(QuestTracker_Task line, QuestProgress quest, TaskData task)
    {
        mTaskObjects.Add(line);
        string count = $"{quest.ProgressOf(task)}/{task.GetAmount()}";
        string text = task is TaskFishTournamentData cup ? cup.Describe(count, "#FFD004") : task.ShowCounter ? $"{task.EffectiveText}\n{count}" : task.EffectiveText;
        line.SetCheckbox(quest.IsCurrentTaskComplete(task));
        line.SetText(text);
        if (EndOf(task) is not { } end) return;
        mCountdown = (line, text);
        UpdateTime(end - WallClock.UtcNow);
    }

    private static DateTime? EndOf(TaskData task) => task switch
    {
        TaskFishTournamentData => GameStateManager.ActiveGameState?.tournamentEndDate,
        TaskBountyKillData => GameStateManager.ActiveGameState?.bountyDate,
        _ => null,
    };

    /// <summary>Each second, from the countdown of a hunt or a tournament.</summary>
    public void UpdateTime(TimeSpan timeLeft)
    {
        if (mCountdown is var (line, text) && timeLeft > TimeSpan.Zero) line.SetText($"{text}\n{timeLeft:hh'h 'mm'm 'ss's'}");
    }

    // ---- what the player does

    /// <summary>Each frame in which the HUD takes commands.</summary>
    public void TestCommands()
    {
        if (ControllerManager.TestCommandDown(Commands.ARROW_UP)) TrySetTrackerToPreviousQuest();
        if (ControllerManager.TestCommandDown(Commands.ARROW_DOWN)) TrySetTrackerToNextQuest();
        if (mIsInSight && ControllerManager.TestCommandDown(Commands.ARROW_LEFT)) TryToggleTrackerVisibility();
        if (!mIsInSight && ControllerManager.TestCommandDown(Commands.ARROW_RIGHT)) TryToggleTrackerVisibility();
    }

    public void TryToggleTrackerVisibility()
    {
        if (mTutorialLock || mLockToggle || QuestStatus.IsShowing || !OnScreenController.IsShowing || !IsSwitchedOn || ActiveQuests.Count == 0) return;
        if (mIsInSight) SlideOut(glow: false, null, isFromClick: true);
        else
        {
            if (mQuest is null) TrackQuest(ActiveQuests[0]);
            SlideIn();
        }
        EventToggled?.Invoke();
    }

    public void NextQuest()
    {
        if (!mLockSwitch && !mTutorialLock) TrySetTrackerToNextQuest();
    }

    public bool TrySetTrackerToPreviousQuest() => TrackedIndex >= 0 && TrySwitchTo(TrackedIndex - 1);
    public bool TrySetTrackerToNextQuest() => TrySwitchTo(Math.Max(0, TrackedIndex) + 1);

    private static int TrackedIndex => GameStateManager.ActiveGameState?.ActiveQuestProgresses.FindIndex(progress => progress.Data == TrackedQuest) ?? -1;

    private bool TrySwitchTo(int index)
    {
        if (!IsVisible || !IsSwitchedOn || ActiveQuests.Count < 2) return false;
        TrackQuest(ActiveQuests[(index + ActiveQuests.Count) % ActiveQuests.Count]);
        AudioManager.Play(AudioID.Interface_Tracker_Next);
        EventSwitched?.Invoke();
        return true;
    }

    // ---- in and out

    /// <summary>The player wants it from now on. It comes as soon as there is a quest, the HUD, and nobody who needs its place.</summary>
    public void SlideIn() => IsVisible = true;

    protected override void OnFrame()
    {
        if (mIsInSight || mLeaving is not null || !OnScreenController.IsShowing || !IsSwitchedOn || !IsVisible) return;
        mHolders.RemoveLocksOfDestroyed();
        if (mHolders.IsLocked || mQuest is null) return;
        SetInSight(true);
        ShakeButton();
        _panel.SlideIn();
    }

    /// <summary>Until <paramref name="holder"/> gives its place back or is destroyed. The player's wish stays as it is.</summary>
    /// <param name="onGone">Runs at once if it isn't there.</param>
    public void HideFor(EngineObject holder, bool glow = false, Action? onGone = null)
    {
        mHolders.SetLock(holder, true);
        Leave(glow, onGone);
    }

    /// <summary>It comes back with the last who needed its place.</summary>
    public void ShowFor(EngineObject holder) => mHolders.SetLock(holder, false);

    public void AnimateOut_FromQuestStatus(bool glow, Action? onSlided) => HideFor(QuestStatus.Instance, glow, onSlided);
    public void AnimateIn_FromQuestStatus() => ShowFor(QuestStatus.Instance);

    /// <param name="onSlided">Runs at once if there is nothing to slide.</param>
    public void SlideOut(bool glow, Action? onSlided, bool isFromClick)
    {
        if (isFromClick && mIsInSight) AudioManager.Play(AudioID.Interface_Tracker_Hide);
        IsVisible = false;
        Leave(glow, onSlided);
    }

    private void Leave(bool glow, Action? onSlided)
    {
        if (!mIsInSight || !OnScreenController.IsShowing)
        {
            Hide();
            onSlided?.Invoke();
            return;
        }
        SetInSight(false);
        ShakeButton();
        if (glow) _panel.Glow();
        mOnSlided = onSlided;
        mLeaving = _panel.SlideOut(glow ? GLOW_DELAY : 0).Then(EndSlide);
    }

    /// <summary>Also when something cuts the slide short: whoever waits for it must not be forgotten.</summary>
    private void EndSlide()
    {
        var onSlided = mOnSlided;
        mLeaving?.Cancel();
        (mOnSlided, mLeaving) = (null, null);
        onSlided?.Invoke();
    }

    /// <summary>At once. The player's wish stays as it is.</summary>
    public void Hide()
    {
        SetInSight(false);
        _panel.Hide();
        EndSlide();
    }

    private void SetInSight(bool isInSight)
    {
        mIsInSight = isInSight;
        _arrow.LocalScale = new(isInSight ? -1 : 1, 1, 1);
    }

    public void ShakeButton() => TrackerPanel.Shake(ButtonObj);
}
