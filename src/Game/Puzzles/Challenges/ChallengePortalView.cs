/// <summary>Tells the rules of a challenge over the paused game. The attempt begins when it has gone.</summary>
public sealed class ChallengePortalView : IInputReceivable
{
    [Content] private UiText _questName = null!;
    [Content("holds a line for each rule")] private SceneObject _descriptionContent = null!;
    [Content] private SelectableButton _buttonTrack = null!;
    [Content("plays Open, which lets the player act")] private Animator _viewAnimator = null!;
    [Content] private CanvasGroup _canvasGroup = null!;

    private readonly List<ChallengeDescription> mLines = [];
    private ButtonChoice mChoice = null!;
    private QuestData? mQuest;
    private bool mIsClosing;

    static ChallengePortalView() => ProcessState.OnReset(() => Instance = null!);

    public static ChallengePortalView Instance { get; private set; } = null!;

    public event Action<ChallengePortalView>? EventDidClose;

    protected override void OnCreated()
    {
        Instance = this;
        Object.KeptAcrossScenes = true;
        _canvasGroup.BlocksPointers = false;
        mChoice = new(() => mIsClosing);
    }

    public override void OnStart() { }

    protected internal override Holds Holds => Holds.All;

    /// <param name="titleId">Key in the sheet Challenges.</param>
    public void SetChallengeQuest(QuestData? quest, IEnumerable<string> descriptions, string titleId)
    {
        mQuest = quest;
        _questName.Text = GameTexts.GetTextFormatted(titleId, LocalizationSheets.Challenges);
        foreach (string description in descriptions)
        {
            if (PoolManager.Instance.PopWithoutPoolElement<ChallengeDescription>() is not { } line) continue;
            line.Object.SetParent(_descriptionContent, keepPlace: false);
            line.UpdateDescription(description);
            mLines.Add(line);
        }
    }

    public override void OnLayerEffectStarted(bool removing)
    {
        _canvasGroup.BlocksPointers = !removing;
        mChoice.EndFollowingDevice();
        if (removing) return;
        (mIsClosing, mChoice.IsLocked) = (false, true);
        _viewAnimator.Enabled = true;
        _viewAnimator.Play("Open");
        mChoice.BeginFollowingDevice(_buttonTrack);
        AudioManager.Play(AudioID.Interface_Quest_New);
        DialogManager.DialogView.Pause();
    }

    public void EventAllowInput() => mChoice.IsLocked = mIsClosing;

    public override bool OnTestGenericInput()
    {
        if (mChoice.IsLocked) return true;
        if (ControllerManager.TestCommandDown(Commands.ESCAPE_COMMAND)) Close();
        else if (ControllerManager.TestCommandDown(Commands.COMMIT_COMMAND)) mChoice.Press();
        return true;
    }

    public void Close()
    {
        if (mIsClosing) return;
        mIsClosing = mChoice.IsLocked = true;
        AudioManager.Play(AudioID.Interface_UI_ConfirmOrOpen);
        LayerManager.Instance.RemoveLayer(Object, destroy: false);
    }

    public override void OnLayerEffectFinished(bool removing)
    {
        if (!removing) return;
        Clear();
        QuestSystemManager.IsQuestAlreadyRunning(mQuest, out var progress);
        if (QuestTracker.UpdatesItself) QuestTracker.Instance.TrackQuest(progress);
        EventDidClose?.Invoke(this);
        DialogManager.DialogView.Unpause();
    }

    public override void OnHiddenBySceneChange() => Clear();

    private void Clear()
    {
        _viewAnimator.Enabled = _canvasGroup.BlocksPointers = false;
        foreach (var line in mLines)
            if (line.Object.Parent == _descriptionContent) line.Find<PoolElement>()!.OnPoolElementActionFinished();
        mLines.Clear();
    }
}
