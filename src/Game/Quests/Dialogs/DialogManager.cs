/// <summary>The one road by which anybody speaks. What is asked for while a dialog shows follows in the same showing.</summary>
public static class DialogManager
{
    public const bool DEFAULT_PAUSE_STATUS_ON_DIALOG = false;

    private sealed record Request(DialogViewDatapack Datapack, Action? Callback);

    private static readonly Queue<Request> sLateRequests = [];   // made while the view was closing
    private static Request? sRunning;

    static DialogManager() => ProcessState.OnReset(() =>
    {
        (DialogView, DialogStarted, sRunning) = (null!, null, null);
        sLateRequests.Clear();
    });

    /// <summary>Not for dialogs that follow on others in the same showing.</summary>
    public static event Action? DialogStarted;

    public static DialogView DialogView { get; private set; } = null!;

    /// <summary>From the request until the view's close event.</summary>
    public static bool IsDialogHappening => sRunning is not null;

    /// <summary>Once, at start-up.</summary>
    public static void Initialize()
    {
        DialogView = ViewLoader.LoadView(ViewsNames.DialogView).Find<DialogView>()!;
        LoadingManager.OnBeginLoadingLevel += _ => Abort();
        World.Current.State.Add("dialog", () => IsDialogHappening ? DialogView.Describe() : null);
    }

    /// <param name="pauseGame">Ignored, like the callback, when the dialog joins one that shows.</param>
    /// <param name="callback">Runs when the view has closed.</param>
    public static void StartDialog(IReadOnlyList<DialogProperties> lines, LocalizationSheets sheet,
        bool pauseGame = DEFAULT_PAUSE_STATUS_ON_DIALOG, Action? callback = null, bool hasFadeBackground = true, bool isBossDialog = false) =>
        StartDialog(lines, null, lines.Count, sheet, pauseGame, callback, hasFadeBackground, isBossDialog);

    /// <param name="dialogAction">Runs when the player goes on after the last line.</param>
    public static void StartDialog(IReadOnlyList<DialogProperties> lines, Action<DialogView>? dialogAction, LocalizationSheets sheet,
        bool pauseGame = DEFAULT_PAUSE_STATUS_ON_DIALOG, Action? callback = null, bool hasFadeBackground = true, bool isBossDialog = false) =>
        StartDialog(lines, dialogAction, lines.Count, sheet, pauseGame, callback, hasFadeBackground, isBossDialog);

    /// <param name="index">How many lines are shown before the action runs.</param>
    public static void StartDialog(IReadOnlyList<DialogProperties> lines, Action<DialogView>? dialogAction, int index, LocalizationSheets sheet,
        bool pauseGame = DEFAULT_PAUSE_STATUS_ON_DIALOG, Action? callback = null, bool hasFadeBackground = true, bool isBossDialog = false) =>
        Start(new(new(lines, dialogAction, Math.Clamp(index, 0, lines.Count), sheet, pauseGame, hasFadeBackground, isBossDialog), callback));

    private static void Start(Request request)
    {
        if (!IsDialogHappening) Open(request);
        else if (DialogView.IsOpen) DialogView.OnDataPackReceived(request.Datapack);
        else sLateRequests.Enqueue(request);
    }

    private static void Open(Request request)
    {
        DialogStarted?.Invoke();
        sRunning = request;
        // Subscribed now: the hero hears of the end before, and whoever subscribes after starting a dialog finds it over.
        DialogView.EventDialogViewDidClose += OnDialogViewDidClose;
        LayerManager.Instance.AddLayerOnTop(DialogView.Object, inputShallNotPass: true, request.Datapack);
        if (request.Datapack.PausesGame) AudioManager.Instance.PauseAudioGameplayToOpenInterface();
        else AudioManager.Instance.SetSnapshotMenu();
    }

    private static void OnDialogViewDidClose(DialogView view) => End()?.Callback?.Invoke();

    private static Request? End()
    {
        if (sRunning is not { } ended) return null;
        sRunning = null;
        DialogView.EventDialogViewDidClose -= OnDialogViewDidClose;
        AudioManager.Instance.UnpauseAudioGameplay();
        return ended;
    }

    internal static void StartLateRequests()
    {
        for (int left = sLateRequests.Count; left > 0; left--) Start(sLateRequests.Dequeue());
    }

    /// <summary>The scene of the speakers ends: no action, callback or close event follows. Automatic quests ask again in the next level.</summary>
    internal static void Abort()
    {
        sLateRequests.Clear();
        if (End() is not null) DialogView.Abort();
    }
}

/// <summary>One dialog in the view's queue.</summary>
public sealed class DialogViewDatapack(IEnumerable<DialogProperties> lines, Action<DialogView>? action, int linesUntilAction,
    LocalizationSheets sheet, bool pausesGame, bool hasFadeBackground, bool isBossDialog)
{
    private readonly Queue<DialogProperties> mLines = new(lines);
    private Action<DialogView>? mAction = action;
    private int mLinesUntilAction = linesUntilAction;

    public LocalizationSheets LocalizationSheet => sheet;
    public bool PausesGame => pausesGame;
    public bool HasFadeBackground => hasFadeBackground;
    public bool IsBossDialog => isBossDialog;
    public int DialogLinesLeft => mLines.Count;
    public Type? NextSpeaker => mLines.TryPeek(out var next) ? next.SpeakerType : null;

    public DialogProperties GetNextLine()
    {
        mLinesUntilAction--;
        return mLines.Dequeue();
    }

    public bool TryCallAction(DialogView view)
    {
        if (mLinesUntilAction != 0 || mAction is not { } due) return false;
        mAction = null;
        due(view);
        return true;
    }
}
