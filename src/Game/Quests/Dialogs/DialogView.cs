/// <summary>Shows dialogs line by line, one after the other. There is one, from start-up to the end; <see cref="DialogManager"/> opens it.</summary>
public sealed class DialogView : IInputReceivable
{
    private const float TYPING_DELAY = 0.025f, BUTTON_TALK_COOLDOWN = 0.4f;      // seconds

    [Content] private DialogHUD _dialogWithSpeaker = null!;
    [Content] private DialogHUD _dialogWithoutSpeaker = null!;
    [Content("hides it while it is paused")] private CanvasGroup _canvasGroup = null!;

    private readonly Queue<DialogViewDatapack> mDatapacks = [];
    private DialogHUD? mCurrentDialog;
    private SchedulePayload? mCooldown;
    private FrameTask mFarewell;
    private DialogProperties? mCurrentLine;
    private Holds mHolds;                                        // as the first dialog of a showing wants it
    private bool mHasEntered, mIsBossDialog;

    static DialogView() => ProcessState.OnReset(() => (EventDialogViewDidOpen, EventDialogViewDidClose, SpeakerChanged) = (null, null, null));

    public static event Action<DialogView>? EventDialogViewDidOpen;
    /// <summary>One frame after it has gone. Not when a change of scene cuts it short.</summary>
    public static event Action<DialogView>? EventDialogViewDidClose;
    /// <summary>With each line, and with null after the last.</summary>
    public static event Action<Type?>? SpeakerChanged;

    /// <summary>Until it begins to leave.</summary>
    public bool IsOpen { get; private set; }
    public bool Paused { get; private set; }
    public bool IsBossDialog => mDatapacks.TryPeek(out var first) ? mIsBossDialog = first.IsBossDialog : mIsBossDialog;

    private bool HasMoreDialog => mDatapacks.Count > 1 || mDatapacks.TryPeek(out var first) && first.DialogLinesLeft > 0;

    protected override void OnCreated()
    {
        Object.KeptAcrossScenes = true;
        _dialogWithSpeaker.EvtWritingEnded += OnDialogWritingEnded;
        _dialogWithoutSpeaker.EvtWritingEnded += OnDialogWritingEnded;
        _dialogWithSpeaker.Object.Active = _dialogWithoutSpeaker.Object.Active = false;
    }

    public override void OnStart() { }

    /// <summary>For play scripts.</summary>
    internal object Describe() => new
    {
        Line = mCurrentLine?.LocalizationID, Speaker = mCurrentLine?.SpeakerType?.Name, Paused,
        Waits = mCurrentDialog && !mCurrentDialog.IsTyping && mCooldown is null && !Paused, IsLast = !HasMoreDialog,
    };

    // ---- opening

    public override void OnDataPackReceived(object dataPack) => mDatapacks.Enqueue((DialogViewDatapack)dataPack);

    protected internal override Holds Holds => Paused ? mHolds & ~Holds.Light : mHolds;

    public override void OnLayerEffectStarted(bool removing)
    {
        if (removing) return;
        (IsOpen, mHasEntered) = (true, false);
        var first = mDatapacks.Peek();
        mHolds = Holds.Hud | (first.HasFadeBackground ? Holds.Light : 0) | (first.PausesGame ? Holds.Pause : 0);
        EventDialogViewDidOpen?.Invoke(this);
        Mumble(first.NextSpeaker, AudioID.Interface_Dialog_Open, AudioID.Interface_Dialog_Open_Boss);
    }

    public override void OnLayerEffectFinished(bool removing)
    {
        if (!removing)
        {
            mHasEntered = true;
            Advance();
        }
        else if (DialogManager.IsDialogHappening) mFarewell = World.Tasks.Start(TellClosed(), this);
    }

    // ---- lines

    public override bool OnTestGenericInput()
    {
        if (mCooldown is null && (ControllerManager.TestCommandDown(Commands.TALK) || ControllerManager.TestCommandDown(Commands.ESCAPE_COMMAND))) Advance();
        return true;
    }

    /// <summary>A click or tap anywhere.</summary>
    public void OnButtonClick()
    {
        if (LayerManager.Instance.GetCurrentTopLayer() != Object) return;
        AudioManager.PlayGenericButtonUp();
        if (mCooldown is not null) ShowSymbol();
        else Advance();
    }

    private void Advance()
    {
        if (!IsOpen || !mHasEntered || Paused) return;
        if (mCurrentDialog && mCurrentDialog.IsTyping) mCurrentDialog.SkipTyping(hasSkipped: true);
        else if (!TryWriteNextLine() && IsOpen) Close();
    }

    private bool TryWriteNextLine()
    {
        while (mDatapacks.TryPeek(out var first))
        {
            first.TryCallAction(this);
            if (!IsOpen) return false;                           // the action has loaded a scene
            if (first.DialogLinesLeft > 0)
            {
                WriteNextLine(first);
                return true;
            }
            mIsBossDialog = mDatapacks.Dequeue().IsBossDialog;
        }
        return false;
    }

    private void WriteNextLine(DialogViewDatapack dialog)
    {
        if (mCurrentDialog) Mumble(dialog.NextSpeaker, AudioID.Interface_Dialog_Next, AudioID.Interface_Dialog_Next_Boss);
        var layout = dialog.NextSpeaker is not null ? _dialogWithSpeaker : _dialogWithoutSpeaker;
        ShowLayout(layout);
        var line = mCurrentLine = dialog.GetNextLine();
        if (GameConfigurations.Instance.DialogSpeakers.TryGetSpeaker(line.SpeakerType, out var speaker)) layout.ApplySpeaker(speaker);
        layout.Write(line.TextIn(dialog.LocalizationSheet), TYPING_DELAY);
        if (Paused) layout.Pause();
        SpeakerChanged?.Invoke(line.SpeakerType);
    }

    private void Mumble(Type? speaker, AudioID sound, AudioID soundOfBoss)
    {
        if (IsBossDialog) AudioManager.Play(soundOfBoss);
        else AudioManager.PlayVoice(sound, GameConfigurations.Instance.DialogSpeakers.TryGetSpeaker(speaker, out var known) ? (int)known.Throat : 0);
    }

    private void ShowLayout(DialogHUD? layout)
    {
        if (mCurrentDialog) mCurrentDialog.ClearDialogData();
        mCurrentDialog = layout;
        _dialogWithSpeaker.Object.Active = layout == _dialogWithSpeaker;
        _dialogWithoutSpeaker.Object.Active = layout == _dialogWithoutSpeaker;
        if (layout) layout.ClearDialogData();
    }

    /// <summary>Whoever presses just as the line ends by itself meant to skip the typing, not the line.</summary>
    private void OnDialogWritingEnded(bool hasSkipped)
    {
        if (hasSkipped) ShowSymbol();
        else mCooldown = this.After(BUTTON_TALK_COOLDOWN, ShowSymbol);
    }

    private void ShowSymbol()
    {
        StopCooldown();
        if (mCurrentDialog) mCurrentDialog.RefreshButtonTalk(HasMoreDialog);
    }

    private void StopCooldown()
    {
        mCooldown?.Stop();
        mCooldown = null;
    }

    // ---- making room for other views

    /// <summary>Does nothing unless it is open and running.</summary>
    public void Pause()
    {
        if (IsOpen && !Paused) SetPaused(true);
    }

    public void Unpause()
    {
        if (!Paused) return;
        SetPaused(false);
        if (!mCurrentDialog) Advance();                          // it was paused before its first line
    }

    private void SetPaused(bool paused)
    {
        Paused = paused;
        (_canvasGroup.Alpha, _canvasGroup.BlocksPointers) = (paused ? 0 : 1, !paused);           // it may lie in front of the view that it makes room for
        RefreshHolds();
        if (!mCurrentDialog) return;
        if (paused) mCurrentDialog.Pause();
        else mCurrentDialog.Unpause();
    }

    // ---- closing

    private void Close()
    {
        Mumble(mCurrentLine?.SpeakerType, AudioID.Interface_Dialog_End, AudioID.Interface_Dialog_End_Boss);
        Leave();
    }

    private void Leave()
    {
        (IsOpen, mCurrentLine) = (false, null);
        mHolds &= ~Holds.Light;
        SetPaused(false);
        StopCooldown();
        ShowLayout(null);
        mDatapacks.Clear();
        SpeakerChanged?.Invoke(null);
        LayerManager.Instance.RemoveLayer(Object, destroy: false);
    }

    /// <summary>A frame later, so that the hero doesn't act on the press that closed it.</summary>
    private IEnumerator<Wait> TellClosed()
    {
        yield return Wait.Frame;
        EventDialogViewDidClose?.Invoke(this);
        DialogManager.StartLateRequests();
    }

    internal void Abort()
    {
        mFarewell.Stop();
        mHolds = Holds.Nothing;
        Leave();
    }

    public override void OnHiddenBySceneChange() => DialogManager.Abort();
}
