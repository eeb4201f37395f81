using static AudioID;
using static vorel.Corvane.Controllers.ControllerManager;

/// <summary>A screen of the tournament's host. It has one way out that all keys for "back" take.</summary>
public abstract class AbstractTournamentView<TView> : ModalView<TView> where TView : AbstractTournamentView<TView>
{
    [Content("for the views that show the time left")] private UiText? _tournamentEndDateText;

    private SchedulePayload? mEndDateSchedule;
    private DateTime mEndDate;
    private Action? mLeaveCallback;

    protected void Open(SelectableButton selected, Action? leaveCallback)
    {
        mLeaveCallback = leaveCallback;
        Open();
        Choice.Begin(selected);
    }

    protected override void OnClosing()
    {
        mEndDateSchedule?.Stop();
        mLeaveCallback = null;
    }

    public void CallLeave() => Finish(Interface_UI_ReturnOrClose, mLeaveCallback);

    protected override void TestCommands()
    {
        if (TestCommandDown(Commands.ESCAPE_COMMAND) || TestCommandUp(Commands.BACK_COMMAND)) CallLeave();
        else if (TestCommandDown(Commands.COMMIT_COMMAND)) Choice.Press();
        else if (TestCommandDown(Commands.LEFT_COMMAND)) Move(-1);
        else if (TestCommandDown(Commands.RIGHT_COMMAND)) Move(1);
    }

    /// <param name="by">Buttons to the right. Views with one button refuse it.</param>
    protected virtual void Move(int by) => Choice.Move(Choice.Button);

    protected void CountDownTo(DateTime endDate)
    {
        mEndDate = endDate;
        mEndDateSchedule?.Stop();
        mEndDateSchedule = this.Every(1, WriteTimeLeft, GameTimeScheduler.ScheduleType.TimeScaleIndependent);
        WriteTimeLeft();
    }

    private void WriteTimeLeft()
    {
        var timeLeft = TimeSpan.FromTicks(Math.Max(0, (mEndDate - WallClock.UtcNow).Ticks));
        _tournamentEndDateText!.Text = GameTexts.GetTextFormatted("TOURNAMENT_END_DATE_ON", LocalizationSheets.UI, $"{timeLeft:hh'h 'mm'm 'ss's'}");
        if (timeLeft == TimeSpan.Zero) mEndDateSchedule!.Stop();
    }
}

/// <summary>Offers the four stages.</summary>
public sealed class TournamentCategoryAndPrizeView : AbstractTournamentView<TournamentCategoryAndPrizeView>
{
    [Content("in the order of the stages")] private TournamentTierAndPrizeBlock[] _tierBlocks = [];

    private Action<TournamentTier>? mParticipateCallback;
    private int mSelectedTierBlockIndex;

    public void OpenView(DateTime tournamentEndDate, Action? leaveCallback, Action<TournamentTier>? participateCallback)
    {
        for (int i = 0; i < _tierBlocks.Length; i++) _tierBlocks[i].Configure((TournamentTier)i);
        mSelectedTierBlockIndex = 0;
        Open(_tierBlocks[0].ButtonParticipate, leaveCallback);
        mParticipateCallback = participateCallback;
        MarkForDevice();
        LastInputOrigin.Instance.OnInputChange += MarkForDevice;
        CountDownTo(tournamentEndDate);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        foreach (var block in _tierBlocks)
        {
            int index = Array.IndexOf(_tierBlocks, block);
            block.ButtonParticipate.EventEntered += () => Select(index);
            block.ButtonParticipate.OnClick.Happened += () => CallParticipate(index + 1);
        }
    }

    protected override void Move(int by)
    {
        int next = mSelectedTierBlockIndex + by;
        Choice.Move(next >= 0 && next < _tierBlocks.Length && _tierBlocks[next].CanBeSelected ? _tierBlocks[next].ButtonParticipate : Choice.Button);
    }

    /// <summary>Keys and pointer move one selection: a lit card is always the one that a press takes.</summary>
    private void Select(int index)
    {
        mSelectedTierBlockIndex = index;
        Light(true);
        Choice.Begin(_tierBlocks[index].ButtonParticipate);
    }

    private void MarkForDevice() => Light(LastInputOrigin.IsGamepad());

    private void Light(bool isLit)
    {
        for (int i = 0; i < _tierBlocks.Length; i++) _tierBlocks[i].SetSelect(isLit && i == mSelectedTierBlockIndex);
    }

    public void CallParticipate(int stage)
    {
        var callback = TournamentData.IsStage(stage) ? mParticipateCallback : null;
        Finish(Interface_UI_ConfirmOrOpen, () => callback?.Invoke((TournamentTier)(stage - 1)));
    }

    protected override void OnClosing()
    {
        base.OnClosing();
        LastInputOrigin.Instance.OnInputChange -= MarkForDevice;
        mParticipateCallback = null;
    }
}

/// <summary>The catch and its score, before they are handed in.</summary>
public sealed class TournamentSubmitView : AbstractTournamentView<TournamentSubmitView>
{
    private static readonly string[] sRefusedCommands = [Commands.UP_COMMAND, Commands.DOWN_COMMAND, Commands.TAB_BACK, Commands.TAB_NEXT];

    [Content] private TournamentStagePanel _stage = null!;
    [Content] private SceneObject _fishesContainer = null!;
    [Content] private UiText _overallScoreText = null!;
    [Content("calls CallSubmit")] private SelectableButton _buttonSubmit = null!;

    private Action? mSubmitCallback;

    public void OpenView(DateTime tournamentEndDate, Action? leaveCallback, Action? submitCallback)
    {
        var fishes = TournamentManager.GetCatch();
        foreach (var fish in fishes) AddFishElement(fish);
        _stage.Show(GameStateManager.ActiveGameState!.tournamentStage);
        _overallScoreText.Write(TournamentManager.GetOverallScore(fishes));
        Open(_buttonSubmit, leaveCallback);
        mSubmitCallback = submitCallback;
        CountDownTo(tournamentEndDate);
    }

    private void AddFishElement(ItemAmount fish)
    {
        if (PoolManager.Instance.PopWithoutPoolElement<TournamentFishElementGrid>() is not { } element) return;
        element.Object.SetParent(_fishesContainer, keepPlace: false);
        element.Object.LocalPosition = Vector3.Zero;
        element.Configure(fish, showAmount: true, scale: 1);
    }

    protected override void TestCommands()
    {
        if (Array.Exists(sRefusedCommands, static command => TestCommandDown(command))) Move(0);
        else base.TestCommands();
    }

    public void CallSubmit() => Finish(Interface_UI_ConfirmOrOpen, mSubmitCallback);

    protected override void OnClosing()
    {
        base.OnClosing();
        mSubmitCallback = null;
        foreach (var element in _fishesContainer.Children.ToArray()) element.Find<PoolElement>()!.OnPoolElementActionFinished();
    }
}

/// <summary>A score and its place in the last stage that was fished.</summary>
public abstract class AbstractTournamentResultView<TView> : AbstractTournamentView<TView> where TView : AbstractTournamentResultView<TView>
{
    private const string BLANK = "--";

    [Content] private TournamentStagePanel _stage = null!;
    [Content] private UiText _overallScoreText = null!;
    [Content] private UiText _overallRankingText = null!;
    [Content("calls CallOk")] private SelectableButton _buttonOk = null!;

    protected void Open(int stage, TournamentRankData? result, Action? okCallback)
    {
        _stage.Show(stage);
        bool isKnown = result is not (null or { rank: 0, score: 0 });
        (_overallScoreText.Text, _overallRankingText.Text) = isKnown ? ($"{result!.score}", $"{result.rank}º") : (BLANK, $"{BLANK}º");
        Open(_buttonOk, okCallback);
    }

    public void CallOk() => CallLeave();
}

/// <summary>The winner's result, with the prize that waits for him.</summary>
public sealed class TournamentFinalResultsView : AbstractTournamentResultView<TournamentFinalResultsView>
{
    [Content] private UiText _prizeCoinAmountText = null!;
    [Content] private UiText _prizeTokenAmountText = null!;

    public void OpenView(Action? okCallback)
    {
        var game = GameStateManager.ActiveGameState!;
        int stage = game.lastTournamentStage;
        _prizeCoinAmountText.Write(game.tournamentPrizeSpecialCoins);
        _prizeTokenAmountText.Write(game.tournamentPrizeItems.Find(prize => prize.Item is Item_Token token && token.TournamentStage == stage)?.Amount ?? 0);
        Open(stage, game.tournamentPrizeData.FindLast(result => result.tournamentStage == stage), okCallback);
        QuestStatus.Instance.Pause();                                    // the banner of the quest that has just ended would show above the view on 4:3
    }

    protected override void OnClosing()
    {
        base.OnClosing();
        QuestStatus.Instance.Unpause();
    }
}

/// <summary>The player's place while the tournament still runs. Nothing opens it now: the backend doesn't tell the place of a score.</summary>
public sealed class TournamentRankingPreviewView : AbstractTournamentResultView<TournamentRankingPreviewView>
{
    public void OpenView(TournamentRankData leaderboardPosition, DateTime tournamentEndDate, Action? okCallback)
    {
        Open(GameStateManager.ActiveGameState!.lastTournamentStage, leaderboardPosition, okCallback);
        CountDownTo(tournamentEndDate);
    }
}

/// <summary>Asks whether the best or the worst fish are to be traded. Nothing opens it now.</summary>
public sealed class TournamentTradeFishesView : AbstractTournamentView<TournamentTradeFishesView>
{
    [Content] private UiText _titleText = null!;
    [Content] private UiText _messageText = null!;
    [Content("on the left; calls CallBest")] private SelectableButton _buttonBest = null!;
    [Content("in the middle; calls CallLeave")] private SelectableButton _buttonLeave = null!;
    [Content("on the right; calls CallWorst")] private SelectableButton _buttonWorst = null!;

    private Action? mBestCallback, mWorstCallback;

    public void OpenView(string title, string message, string buttonLeaveText, Action? leaveCallback,
        string buttonBestText, Action? bestCallback, string buttonWorstText, Action? worstCallback)
    {
        (_titleText.Text, _messageText.Text) = (title, message);
        (_buttonBest.TextMesh!.Text, _buttonLeave.TextMesh!.Text, _buttonWorst.TextMesh!.Text) = (buttonBestText, buttonLeaveText, buttonWorstText);
        (mBestCallback, mWorstCallback) = (bestCallback, worstCallback);
        Open(_buttonLeave, leaveCallback);
    }

    protected override void Move(int by)
    {
        SelectableButton[] row = [_buttonBest, _buttonLeave, _buttonWorst];
        Choice.Move(row[Math.Clamp(Array.IndexOf(row, Choice.Button) + by, 0, row.Length - 1)]);
    }

    public void CallBest() => Finish(Interface_UI_ConfirmOrOpen, mBestCallback);
    public void CallWorst() => Finish(Interface_UI_ConfirmOrOpen, mWorstCallback);

    protected override void OnClosing()
    {
        base.OnClosing();
        mBestCallback = mWorstCallback = null;
    }
}
