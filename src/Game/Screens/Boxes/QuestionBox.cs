using vorel.Corvane.Characters;
using static vorel.Utils.GameTimeScheduler;

/// <summary>
/// Asks the player something over the paused game: a title, a message, and one to three buttons. There is one box of each kind, and it is
/// never destroyed. What is asked while it is open waits until it has gone; the same question again is not asked twice.
/// </summary>
public abstract class QuestionBox<TView> : IInputReceivable where TView : QuestionBox<TView>
{
    private const float CLOSE_DELAY = 0.1f;                              // seconds
    private const float DEAF_TIME = 0.5f;                                // seconds, when it comes in a fight or after a death: a blow would answer it

    public delegate void PauseViewHandler(TView view);

    private readonly Queue<Question> mWaiting = [];
    private QuestionSheet mSheet = null!;
    private Question? mQuestion;                                         // until the box has gone
    private ButtonChoice mChoice = null!;
    private Action? mCancelCallback, mConfirmCallback, mThirdOptionCallback;
    private SchedulePayload? mLeaving;
    private Tween? mFarewell;
    private float mDepth;
    private double mHearsFrom;
    private bool mIsClosing;

    static QuestionBox() => ProcessState.OnReset(() => Instance = null!);

    public static TView Instance { get; private set; } = null!;

    /// <summary>It begins to leave.</summary>
    public event PauseViewHandler? Closed;
    /// <summary>It has gone.</summary>
    public event PauseViewHandler? RemovedTotally;

    /// <summary>Once, at start-up. The template is called like the class.</summary>
    public static void Initialize() => Instance = ViewLoader.LoadView(Enum.Parse<ViewsNames>(typeof(TView).Name)).Find<TView>()!;

    protected override void OnCreated()
    {
        Object.KeptAcrossScenes = true;
        mSheet = Find<QuestionSheet>()!;
        mChoice = new(() => mIsClosing);
    }

    public override void OnStart() { }

    protected internal override Holds Holds => Holds.Pause | Holds.Hud;

    // ---- asking

    /// <param name="returnCallFirstButtonAction">Keys that lead back act as the first button; otherwise they only close the box.</param>
    public void OpenView(string title, string message, string buttonOkCancelText, Action? buttonOkCancelCallback, bool returnCallFirstButtonAction) =>
        Ask(new(title, message, new(buttonOkCancelText, buttonOkCancelCallback)) { ReturnCallsFirstButton = returnCallFirstButtonAction });

    /// <param name="price">In coins; below 1 none is shown.</param>
    /// <param name="specialPrice">In pearls, likewise.</param>
    public void OpenView(string title, string message, string buttonOkCancelText, Action? buttonOkCancelCallback,
        string buttonConfirmText, Action? buttonConfirmCallback, int price, bool returnCallFirstButtonAction, int specialPrice) =>
        Ask(new(title, message, new(buttonOkCancelText, buttonOkCancelCallback))
        {
            Confirm = new(buttonConfirmText, buttonConfirmCallback), Price = price, SpecialPrice = specialPrice, ReturnCallsFirstButton = returnCallFirstButtonAction,
        });

    public void OpenView(string title, string message, string buttonOkCancelText, Action? buttonOkCancelCallback,
        string buttonConfirmText, Action? buttonConfirmCallback, string buttonThirdOptionText, Action? buttonThirdOptionCallback, bool returnCallFirstButtonAction) =>
        Ask(new(title, message, new(buttonOkCancelText, buttonOkCancelCallback))
        {
            Confirm = new(buttonConfirmText, buttonConfirmCallback), ThirdOption = new(buttonThirdOptionText, buttonThirdOptionCallback), ReturnCallsFirstButton = returnCallFirstButtonAction,
        });

    private void Ask(Question question)
    {
        if (question == mQuestion || mWaiting.Contains(question)) return;
        if (mQuestion is null) Open(question);
        else mWaiting.Enqueue(question);
    }

    private void Open(Question question)
    {
        mQuestion = question;
        (mCancelCallback, mConfirmCallback, mThirdOptionCallback) = (question.OkCancel.Callback, question.Confirm?.Callback, question.ThirdOption?.Callback);
        EndFarewell();
        LayerManager.Instance.AddLayerOnTop(Object, inputShallNotPass: true);
        mDepth = ThisCamera.Depth;
        mSheet.Write(question);
        mSheet.FadeIn();
        mChoice.Begin(question.ThirdOption is not null ? mSheet.ButtonThirdOption : question.Confirm is not null ? mSheet.ButtonConfirm : mSheet.ButtonOkCancel);
        mHearsFrom = Clock.UnscaledNow + (PlayerStrikesOn ? DEAF_TIME : 0);
        mSheet.TakesClicks = HearsPlayer;
    }

    private static bool PlayerStrikesOn => Fight.IsOnOrJustOver || MainCharacter.Instance.Alive() is { IsDead: true };
    private bool HearsPlayer => Clock.UnscaledNow >= mHearsFrom;

    // ---- what the player does

    public override bool OnTestGenericInput()
    {
        if (!mIsClosing) mSheet.TakesClicks = HearsPlayer;
        if (!HearsPlayer) return true;
        if (ControllerManager.TestCommandDown(Commands.BACK_COMMAND) || ControllerManager.TestCommandDown(Commands.ESCAPE_COMMAND)) GoBack();
        if (ControllerManager.TestCommandDown(Commands.COMMIT_COMMAND)) mChoice.Press();
        if (ControllerManager.TestCommandDown(Commands.LEFT_COMMAND)) mChoice.Move(mChoice.Button == mSheet.ButtonThirdOption ? mSheet.ButtonConfirm : mSheet.ButtonOkCancel);
        if (ControllerManager.TestCommandDown(Commands.RIGHT_COMMAND)) mChoice.Move(mChoice.Button == mSheet.ButtonOkCancel ? mSheet.ButtonConfirm : mSheet.ButtonThirdOption);
        return true;
    }

    private void GoBack()
    {
        if (mChoice.IsLocked) return;
        mChoice.IsLocked = true;
        if (mQuestion!.ReturnCallsFirstButton) CallOkCancel();
        else Finish(null, AudioID.Interface_UI_ReturnOrClose);
    }

    public void CallOkCancel() => Finish(mCancelCallback, mQuestion?.Confirm is null ? AudioID.Interface_UI_ConfirmOrOpen : AudioID.Interface_UI_ReturnOrClose);
    public void CallConfirm() => Finish(mConfirmCallback, AudioID.Interface_UI_ConfirmOrOpen);
    public void CallThirdOption() => Finish(mThirdOptionCallback, AudioID.Interface_UI_ConfirmOrOpen);

    private void Finish(Action? callback, AudioID sound)
    {
        if (mIsClosing || mQuestion is null) return;
        AudioManager.Play(sound);
        CloseMenu();
        callback?.Invoke();
        ResetCallbacks();
    }

    public void ResetCallbacks() => mCancelCallback = mConfirmCallback = mThirdOptionCallback = null;

    // ---- leaving

    public void CloseMenu()
    {
        if (mIsClosing || mQuestion is null) return;
        mIsClosing = true;
        // Lessons stop the game's time, too; a box that waited for it would stay for ever.
        mLeaving = this.After(CLOSE_DELAY, Leave, Clock.Scale > 0 ? ScheduleType.Normal : ScheduleType.TimeScaleIndependent);
    }

    private void Leave()
    {
        LayerManager.Instance.RemoveLayer(Object, destroy: false);
        mSheet.FadeOut();
    }

    public override void OnLayerEffectStarted(bool removing)
    {
        mSheet.IsUsable = !removing;
        if (!removing) return;
        GiveBack(Holds.All);
        Closed?.Invoke((TView)this);
    }

    public override void OnLayerEffectFinished(bool removing)
    {
        if (!removing) return;
        RemovedTotally?.Invoke((TView)this);
        Forget();
        if (mWaiting.TryDequeue(out var next)) Open(next);
        else if (mQuestion is null) BeginFarewell();
    }

    private void Forget() => (mQuestion, mIsClosing, mChoice.IsLocked) = (null, false, false);

    /// <summary>Layers vanish when they leave. This one stays to be seen, and nothing else, until it has faded.</summary>
    private void BeginFarewell()
    {
        (ThisCamera.Depth, ThisCamera.Enabled) = (mDepth, true);
        mFarewell = World.Tweens.Call(this, QuestionSheet.FADE_DURATION, EndFarewell).Unscaled();
    }

    private void EndFarewell()
    {
        if (mFarewell is null) return;
        mFarewell.Cancel();
        mFarewell = null;
        (ThisCamera.Depth, ThisCamera.Enabled) = (-1, false);
    }

    public override void OnHiddenBySceneChange()
    {
        mLeaving?.Stop();
        mWaiting.Clear();                                                // they were asked by the old scene
        ResetCallbacks();
        Forget();
        mSheet.Hide();
    }
}

/// <summary>The box for questions of the game.</summary>
public sealed class ConfirmationView : QuestionBox<ConfirmationView>;

/// <summary>The box for what went wrong. It can stand above a question.</summary>
public sealed class ErrorMessageView : QuestionBox<ErrorMessageView>;
