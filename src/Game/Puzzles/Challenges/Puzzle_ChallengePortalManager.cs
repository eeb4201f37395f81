using vorel.Corvane.Characters;
using vorel.Corvane.Props;

/// <summary>The ends of an attempt. Each takes back its own changes and those of the ends before it.</summary>
public enum ChallengeEnd { GivenUp, Completed, Saved, Destroyed }

/// <summary>
/// Runs an attempt behind a challenge portal: tells the rules, starts the objectives, and decides. Nothing of the attempt is saved, and
/// what it has used up comes back; only the reward of a won challenge stays.
/// </summary>
public sealed class Puzzle_ChallengePortalManager : Behaviour
{
    private const string HEADER = "HEADER_CHALLENGE_PORTAL";
    private const float SOON = 0.001f;                           // seconds: at the next chance
    private const float CAMERA_TO_CHEST = 1, CAMERA_TO_HERO = 0.5f, LEAVE_DELAY = 1.5f;      // seconds

    [Content("key in the sheet Challenges, as the next two")] private string _challengeTitleLocalizationID = HEADER;
    [Content("the rules that are told on arrival")] private List<string> _challengeDescriptionLocalizationID = [];
    [Content("the line of the tracker")] private string _challengeTaskDescriptionLocalizationID = "";

    private readonly List<IChallengePortal> mChallenges = [], mChallengesNotCompleted = [];
    private readonly List<(Action TakeBack, ChallengeEnd End)> mTakeBacks = [];
    private List<ItemAmount> mCurrentPlayerInventory = [];
    private ChallengePortal mPortal = null!;
    private SchedulePayload? mChallengeCompletePayload;
    private bool mViewLocked, mIsChestOpen;

    static Puzzle_ChallengePortalManager() => ProcessState.OnReset(() => (Instance, isLeavingChallenge) = (null, false));

    /// <summary>Null outside of challenges.</summary>
    public static Puzzle_ChallengePortalManager? Instance { get; private set; }

    /// <summary>Until the hero stands in the next scene: the tracker then turns from the challenge to another quest.</summary>
    public static bool isLeavingChallenge;

    [Content("the reward")] public Chest ChallengeChest { get; private set; } = null!;
    [Content("of the camera's ways to the chest and back")] public CustomCurve CameraCurve { get; private set; } = new();

    /// <summary>Won or lost: later results don't count.</summary>
    public bool IsResultFound { get; private set; }

    public List<string> ChallengeDescription => _challengeDescriptionLocalizationID.ConvertAll(Text);

    private static MainCharacter Hero => MainCharacter.Instance!;
    private static QuestData? Quest => AreaData.CurrentArea().ChallengeQuest;

    private static string Text(string key) => GameTexts.GetTextFormatted(key, LocalizationSheets.Challenges);

    // ---- what outlives the scene

    /// <summary>Changes what outlives the scene, such as equipment, weapons or saves, until the given end or a later one.</summary>
    public void Change<T>(Action<T> set, T value, T before, ChallengeEnd until = ChallengeEnd.GivenUp)
    {
        AtEnd(() => set(before), until);
        set(value);
    }

    public void AtEnd(Action takeBack, ChallengeEnd end = ChallengeEnd.GivenUp) => mTakeBacks.Insert(0, (takeBack, end));

    /// <summary>The latest change first.</summary>
    private void TakeBack(ChallengeEnd end)
    {
        foreach (var change in mTakeBacks.FindAll(change => change.End <= end))
        {
            mTakeBacks.Remove(change);
            change.TakeBack();
        }
    }

    // ---- arrival

    protected override void OnCreated()
    {
        Instance = this;
        Change(static isHere => GameStateManager.IsChallengePortalScene = isHere, true, before: false, ChallengeEnd.Saved);
        mPortal = World.Find<ChallengePortal>() ?? throw new InvalidOperationException($"the challenge \"{World.SceneName}\" has no portal to come from");
        World.FindAll(mChallenges);
        mCurrentPlayerInventory = InventoryManager.PlayerInventory?.ConvertAll(entry => new ItemAmount(entry.Item, entry.Amount)) ?? [];
        mPortal.PlayerArrived += HandlePlayerArrived;
        ChallengeChest.StartOpening += HandleChestStartOpening;
        ChallengeChest.OnAllChestItemsCollected += HandleOnAllChestItemsCollected;
        ChallengePortalView.Instance.EventDidClose += HandleOnchallengeStart;
    }

    protected override void OnFirstFrame()
    {
        Hero.OnCharacterDidDie += _ => HandleSetChallengeResult(false, null);
        Hero.OnDeadAnimationFinished += HandleDeadAnimationFinished;
        foreach (var challenge in mChallenges) challenge.SetChallengeResult += HandleSetChallengeResult;
        mChallengesNotCompleted.AddRange(mChallenges.Where(challenge => challenge.HasChallengeSuccessMessage));
    }

    private void HandlePlayerArrived()
    {
        ChallengePortalView.Instance.SetChallengeQuest(Quest, ChallengeDescription, _challengeTitleLocalizationID);
        LayerManager.Instance.AddLayerOnTop(ChallengePortalView.Instance.Object, inputShallNotPass: true);
    }

    private void HandleOnchallengeStart(ChallengePortalView view)
    {
        foreach (var challenge in mChallenges) challenge.OnChallengeStarted();
        ChallengePortalTracker.Instance.TrackChallenge(Quest, Text(_challengeTaskDescriptionLocalizationID), _challengeTitleLocalizationID);
        Hero.LifeHeartController.RefillLife();
    }

    // ---- the result

    private void HandleSetChallengeResult(bool success, IChallengePortal? objective)
    {
        objective?.SetChallengeResult -= HandleSetChallengeResult;
        if (IsResultFound) return;
        if (!success) Fail();
        else if (mChallengesNotCompleted.Remove(objective!) && mChallengesNotCompleted.Count == 0) ShowReward();
    }

    /// <summary>A dead hero is asked when his death has been played.</summary>
    private void Fail()
    {
        IsResultFound = true;
        foreach (var challenge in mChallenges) challenge.HandleOnChallengeFail();
        this.After(SOON, () =>
        {
            if (Hero.CurrentLife > 0) OpenViewToTryAgain();
        });
    }

    /// <summary>Beside the open chest no question is asked any more: he has won, and leaves with what he has picked up.</summary>
    private void HandleDeadAnimationFinished()
    {
        if (mIsChestOpen) HandleOnAllChestItemsCollected();
        else OpenViewToTryAgain();
    }

    private void ShowReward()
    {
        IsResultFound = true;
        Hero.RemovePlayerControl();
        AudioManager.Play(AudioID.Puzzle_Chest_Spawned_RewardingSound);
        var camera = GameCamera.Instance!;
        camera.DetachAndFocusOnPosition(ChallengeChest.Object.Position, CAMERA_TO_CHEST, default, CameraCurve, clampCurrentArea: true, () =>
            ChallengeChest.SpawnChest(() => camera.FocusAndAttachOnMainChar(CameraCurve, CAMERA_TO_HERO, default, clampCurrentArea: true, () => Hero.ReturnPlayerControl())));
    }

    /// <summary>What was used up comes back before the reward falls, or the reward would be taken back with it.</summary>
    private void HandleChestStartOpening()
    {
        mPortal.Find<InteractableGameObject>()!.RemoveInteraction();
        mViewLocked = mIsChestOpen = true;
        RestoreInventory();
    }

    private void HandleOnAllChestItemsCollected() => mChallengeCompletePayload ??= this.Every(SOON, TryComplete);

    private void TryComplete()
    {
        if (LayerManager.Instance.LayerCount > 0) return;
        mChallengeCompletePayload!.Stop();
        Hero.RemovePlayerControl();
        foreach (var challenge in mChallenges) challenge.OnChallengeComplete();
        TakeBack(ChallengeEnd.Completed);
        Change(static isBlocked => QuestSystemManager.StartAutomaticQuestsBlocked = isBlocked, true, before: false, ChallengeEnd.Saved);
        if (Quest is { } quest) Complete(quest);
        this.After(LEAVE_DELAY, SaveAndLeave);
    }

    private static void Complete(QuestData quest)
    {
        if (QuestSystemManager.IsQuestAlreadyRunning(quest, out var running))
        {
            foreach (var task in quest.Tasks.OfType<TaskChallengeData>()) QuestSystemManager.IncrementTask(running, task);
            return;
        }
        AudioManager.Play(AudioID.Interface_Quest_Complete);
        QuestStatus.Instance.AddNewStatus(QuestSystemManager.CompleteUnasked(quest), QuestStatus.QuestStatusTypes.CHALLENGE_COMPLETED);
    }

    private void SaveAndLeave()
    {
        TakeBack(ChallengeEnd.Saved);
        GameStateManager.ActiveGameState?.HasChanged = true;
        GameStateManager.Save(GameStateManager.SaveNames.SAVE_GAMEPLAY);
        Leave();
    }

    private void Leave()
    {
        isLeavingChallenge = true;
        TransitionLevelManager.ChangeScene(mPortal.Area, mPortal.SpawnLetter);
    }

    // ---- giving up

    public void OpenViewQuitOrRestart()
    {
        if (mViewLocked || Hero.IsDead) return;
        AudioManager.Play(AudioID.Interface_UI_ConfirmOrOpen);
        ConfirmationView.Instance.OpenView(Text(HEADER), GameTexts.UI("PROMPT_QUIT_CHALLENGE_PORTAL"),
            GameTexts.UI("BUTTON_QUIT"), Quit, GameTexts.UI("BUTTON_RESTART"), Restart, GameTexts.UI("BUTTON_RESUME"), null, returnCallFirstButtonAction: false);
    }

    private void OpenViewToTryAgain()
    {
        if (mViewLocked) return;
        AudioManager.Play(AudioID.Interface_UI_ConfirmOrOpen);
        ConfirmationView.Instance.OpenView(GameTexts.UI("HEADER_CHALLENGE_PORTAL_FAIL"), GameTexts.UI("PROMPT_TRY_AGAIN_CHALLENGE_PORTAL"),
            GameTexts.UI("BUTTON_QUIT"), Quit, GameTexts.UI("BUTTON_RETRY"), Restart, price: 0, returnCallFirstButtonAction: true, specialPrice: 0);
    }

    private void Quit()
    {
        Leave();
        OnChallengeQuit();
    }

    private void Restart()
    {
        TransitionLevelManager.ChangeScene(AreaData.CurrentArea());
        OnChallengeQuit();
    }

    /// <summary>Saves stay barred until the scene has gone, and the inventory is back.</summary>
    private void OnChallengeQuit()
    {
        IsResultFound = mViewLocked = true;
        foreach (var challenge in mChallenges) challenge.HandleOnChallengeQuit();
        TakeBack(ChallengeEnd.GivenUp);
    }

    private void RestoreInventory()
    {
        foreach (var entry in mCurrentPlayerInventory)
            if (entry.Item is not null) InventoryManager.SetItemOnInventory(entry);
        mCurrentPlayerInventory = [];
    }

    protected override void OnDestroyed()
    {
        if (Instance == this) Instance = null;
        ChallengePortalView.Instance.EventDidClose -= HandleOnchallengeStart;
        RestoreInventory();
        TakeBack(ChallengeEnd.Destroyed);
        ChallengePortalTracker.Instance.Alive()?.UntrackChallenge();
    }

    protected override void OnPlaced(Action<string> complain)
    {
        if (!(ChallengeChest && ChallengeChest.IsReward)) complain("name a chest that is a reward");
        if (Find<AbstractChallenge>() is not { HasChallengeSuccessMessage: true }) complain("a challenge needs an objective that can be won");
        if (_challengeDescriptionLocalizationID.Count == 0 || _challengeTaskDescriptionLocalizationID == "") complain("a challenge needs lines that tell its rules, and a task");
    }
}
