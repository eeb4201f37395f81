/// <summary>The card of a quest that has just begun, over the paused game: name, description, tasks and rewards.</summary>
public sealed class NewQuestView : IInputReceivable
{
    private const float CLOSE_DELAY = 0.1f;                      // seconds
    private const float REWARD_SCALE = 0.85f;
    private const float BARE_HEIGHT = 500, REWARDS_HEIGHT = 120; // units: without tasks and rewards; what rewards add

    [Content("grows with what it says")] private UiRect _card = null!;
    [Content] private UiText _questName = null!;
    [Content] private UiText _questDescription = null!;
    [Content] private UiText _questTasks = null!;
    [Content("only there if the quest has rewards")] private SceneObject[] _rewardDependantObjects = [];
    [Content] private SceneObject _rewardsHolder = null!;
    [Content("calls Close")] private SelectableButton _buttonTrack = null!;
    [Content("plays Open, which calls EventAllowInput")] private Animator _viewAnimator = null!;
    [Content] private CanvasGroup _canvasGroup = null!;

    private readonly List<QuestReward> mRewards = [];
    private QuestData mQuest = null!;
    private ButtonChoice mChoice = null!;
    private SchedulePayload? mLeaving;

    static NewQuestView() => ProcessState.OnReset(() => Instance = null!);

    public static NewQuestView Instance { get; private set; } = null!;

    /// <summary>It has left the screen. Not when a change of scene takes it away.</summary>
    public event Action<NewQuestView>? EventDidClose;

    public bool IsOpen { get; private set; }

    protected override void OnCreated()
    {
        Instance = this;
        Object.KeptAcrossScenes = true;
        mChoice = new(() => mLeaving is not null);
        _canvasGroup.BlocksPointers = _viewAnimator.Enabled = false;
    }

    public override void OnStart() { }

    // ---- what it says

    public void SetQuest(QuestData quest)
    {
        mQuest = quest;
        (_questName.Text, _questDescription.Text) = (quest.NameLocalized, quest.DescriptionLocalized);
        _questTasks.Text = string.Join("\n", quest.Tasks.Select(LineOf));
        ReturnRewards();
        foreach (var shown in _rewardDependantObjects) shown.Active = quest.Rewards.Length > 0;
        foreach (var reward in quest.Rewards)
            if (QuestReward.Pop(reward, _rewardsHolder, REWARD_SCALE) is { } entry) mRewards.Add(entry);
        _card.Height = BARE_HEIGHT + (_questTasks.Rect!.Height = _questTasks.PreferredSize(1)) + (quest.Rewards.Length > 0 ? REWARDS_HEIGHT : 0);
    }

    private static string LineOf(TaskData task) =>
        $"{QuestTracker_Task.Checkbox(task.GetTaskState() == QuestStates.Completed)} {(task is TaskFishTournamentData cup ? cup.Describe("0", "#646464") : task.EffectiveText)}";

    private void ReturnRewards()
    {
        foreach (var reward in mRewards) reward.PoolElem.OnPoolElementActionFinished();
        mRewards.Clear();
    }

    // ---- coming

    protected internal override Holds Holds => Holds.All;

    public override void OnLayerEffectStarted(bool removing)
    {
        _canvasGroup.BlocksPointers = !removing;
        mChoice.EndFollowingDevice();
        if (removing) return;
        (IsOpen, mChoice.IsLocked) = (true, true);
        _viewAnimator.Enabled = true;                            // also when a dialog has paused the game before, and the card with it
        _viewAnimator.Play("Open");
        mChoice.BeginFollowingDevice(_buttonTrack);
        DialogManager.DialogView.Pause();
    }

    public void EventAllowInput() => mChoice.IsLocked = mLeaving is not null;

    public override bool OnTestGenericInput()
    {
        if (mChoice.IsLocked) return true;
        if (ControllerManager.TestCommandDown(Commands.COMMIT_COMMAND)) mChoice.Press();
        else if (ControllerManager.TestCommandDown(Commands.ESCAPE_COMMAND)) Close();
        return true;
    }

    // ---- going

    public void Close()
    {
        if (!IsOpen || mLeaving is not null) return;
        mChoice.IsLocked = true;
        mLeaving = this.After(CLOSE_DELAY, Leave);
    }

    private void Leave()
    {
        ReturnRewards();
        AudioManager.Play(AudioID.Interface_UI_ConfirmOrOpen);
        OnScreenController.VisibilityChanged -= UpdateTrackerWhenHudAppears;
        OnScreenController.VisibilityChanged += UpdateTrackerWhenHudAppears;
        LayerManager.Instance.RemoveLayer(Object, destroy: false);
    }

    public override void OnLayerEffectFinished(bool removing)
    {
        if (!removing) return;
        Forget();
        EventDidClose?.Invoke(this);
        DialogManager.DialogView.Unpause();
    }

    public override void OnHiddenBySceneChange()
    {
        ReturnRewards();
        Forget();
    }

    private void Forget()
    {
        mLeaving?.Stop();
        (IsOpen, mLeaving) = (false, null);
        _viewAnimator.Enabled = false;
    }

    public void UpdateTrackerWhenHudAppears(bool isShown)
    {
        OnScreenController.VisibilityChanged -= UpdateTrackerWhenHudAppears;
        if (!QuestTracker.UpdatesItself || !QuestSystemManager.IsQuestAlreadyRunning(mQuest, out var progress)) return;
        var tracker = QuestTracker.Instance;
        tracker.HideFor(this, onGone: () =>
        {
            tracker.TrackQuest(progress);
            tracker.ShowFor(this);
        });
    }
}

/// <summary>One reward of a quest, on its card or in the log: money with its amount, anything else with its name.</summary>
[PoolElementDescriptor("Prefabs/UI/QuestReward", 8)]
public sealed class QuestReward : Behaviour
{
    [Content] private UiImage _icon = null!;
    [Content("for coins, as in the purse: those on the ground differ by value")] private Sprite _coin = null!;
    [Content] private UiText _valueText = null!;
    [Content] private UiText _itemNameText = null!;

    public UiRect RectT => Find<UiRect>()!;
    public PoolElement PoolElem => Find<PoolElement>()!;

    /// <summary>From the pool, into a row. Its user gives it back, also across scenes. Null while a scene loads.</summary>
    public static QuestReward? Pop(ItemAmount reward, SceneObject holder, float scale = 1)
    {
        if (PoolManager.Instance.PopWithoutPoolElement<QuestReward>() is not { } entry) return null;
        entry.Object.SetParent(holder, keepPlace: false);
        (entry.Object.LocalPosition, entry.Object.LocalScale) = (Vector3.Zero, new(scale));
        entry.ConfigureReward(reward.Item, reward.Amount);
        return entry;
    }

    public void ConfigureReward(AbstractItem item, int amount)
    {
        bool isMoney = item is Item_Coin;
        (_valueText.Object.Active, _itemNameText.Object.Active) = (isMoney, !isMoney);
        (_icon.Sprite, _itemNameText.Text) = (isMoney ? _coin : item.MenuIcon, item.ItemName);
        _valueText.Write(amount);
        SetSelected(true);
    }

    /// <summary>With its card, whose paper is dark otherwise.</summary>
    public void SetSelected(bool isSelected) => _itemNameText.Color = MenuColors.Title(isSelected);
}
