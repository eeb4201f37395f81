using static vorel.Utils.GameTimeScheduler;

/// <summary>Holds the game while the backend is asked. Keys do nothing; after a while the pointer can cancel.</summary>
public sealed class WaitingServerResponseView : ModalView<WaitingServerResponseView>
{
    public const float TIME_TO_SHOW_CANCEL_BUTTON = 12;          // seconds

    [Content] private UiText _titleText = null!;
    [Content] private UiText _messageText = null!;
    [Content("calls OnClickCancel")] private SceneObject _cancelButton = null!;

    private SchedulePayload? mShowCancelButtonSchedule;
    private Action? mCancelCallback;
    private int mWaitNumber;

    public void OpenView(Action? cancelCallback) => OpenView(GameTexts.UI("TOURNAMENT_POPUP_TITLE"), GameTexts.UI("WAITING_SERVER_RESPONSE"), cancelCallback);

    /// <summary>The caller closes it when the answer has come.</summary>
    public void OpenView(string title, string message, Action? cancelCallback)
    {
        Open();
        EndWait();
        (_titleText.Text, _messageText.Text, mCancelCallback, _cancelButton.Active) = (title, message, cancelCallback, false);
        mShowCancelButtonSchedule = this.After(TIME_TO_SHOW_CANCEL_BUTTON, () => _cancelButton.Active = true, ScheduleType.TimeScaleIndependent);
    }

    /// <summary>A callback for the backend that does nothing once the present wait was cancelled, closed or ended by a change of scene.</summary>
    public Action<T> WhileWaiting<T>(Action<T> answered)
    {
        int waitNumber = mWaitNumber;
        return answer =>
        {
            if (waitNumber == mWaitNumber) answered(answer);
        };
    }

    /// <summary>Asks when today's tournament and hunt end. At most one of the callbacks runs.</summary>
    /// <param name="answered">With null when the request has failed.</param>
    public void AskEndDate(Action<DateTime?> answered, Action cancelled)
    {
        OpenView(cancelled);
        LeaderboardsManager.GetCurrentTournamentEndDate(WhileWaiting<DateTime?>(endDate =>
        {
            try { answered(endDate); }
            finally { CloseMenu(); }                             // or a callback that fails would leave the game paused
        }));
    }

    public static void ShowNoAnswer() => ConfirmationView.Instance.OpenView(
        GameTexts.UI("TOURNAMENT_POPUP_TITLE"), GameTexts.UI("SERVER_CHECK_INTERNET_TRY_AGAIN_LATER"), GameTexts.UI("BUTTON_OK"), null, returnCallFirstButtonAction: true);

    public void OnClickCancel()
    {
        _cancelButton.Active = false;
        mCancelCallback?.Invoke();
        CloseMenu();
    }

    protected override void OnClosing() => EndWait();

    private void EndWait()
    {
        mShowCancelButtonSchedule?.Stop();
        mCancelCallback = null;
        mWaitNumber++;
    }
}
