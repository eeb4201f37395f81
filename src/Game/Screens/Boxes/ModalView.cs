using static SelectableUtils;

/// <summary>A screen over the paused game that hides the HUD and takes all input. There is one of each kind, from start-up to the end.</summary>
public abstract class ModalView<TView> : IInputReceivable where TView : ModalView<TView>
{
    public delegate void PauseViewHandler(TView view);

    [Content("takes the pointer only while the view is open")] private CanvasGroup _rootCanvasGroup = null!;

    static ModalView() => ProcessState.OnReset(() => Instance = null!);

    public static TView Instance { get; private set; } = null!;

    /// <summary>Until it is told to close.</summary>
    public bool IsOpen { get; private set; }

    /// <summary>It begins to leave.</summary>
    public event PauseViewHandler? Closed;
    /// <summary>It has gone.</summary>
    public event PauseViewHandler? RemovedTotally;

    private protected ButtonChoice Choice => field ??= new(() => !IsOpen);

    /// <summary>Once, at start-up. The template is called like the class.</summary>
    public static void Initialize() => Instance = ViewLoader.LoadView(Enum.Parse<ViewsNames>(typeof(TView).Name)).Find<TView>()!;

    protected override void OnCreated() => (Object.KeptAcrossScenes, _rootCanvasGroup.BlocksPointers) = (true, false);

    public override void OnStart() { }

    protected internal override Holds Holds => Holds.Pause | Holds.Hud;

    protected void Open()
    {
        if (IsOpen) return;
        (IsOpen, Choice.IsLocked) = (true, false);
        var buttons = new List<SelectableButton>();
        Object.FindAllBelow(buttons);
        foreach (var button in buttons) InterpretMessage(button, SelectableMessages.Reset);
        LayerManager.Instance.AddLayerOnTop(Object, inputShallNotPass: true);
    }

    // ---- input

    public sealed override bool OnTestGenericInput()
    {
        if (IsOpen && !Choice.IsLocked) TestCommands();
        return true;
    }

    protected virtual void TestCommands() { }

    /// <summary>Closes it, and tells the caller what was chosen. Only the first choice counts.</summary>
    protected void Finish(AudioID sound, Action? callback)
    {
        if (!IsOpen) return;
        AudioManager.Play(sound);
        CloseMenu();
        callback?.Invoke();
    }

    // ---- closing

    public void CloseMenu()
    {
        if (!IsOpen) return;
        Release();
        LayerManager.Instance.RemoveLayer(Object, destroy: false);
    }

    public override void OnHiddenBySceneChange()
    {
        if (IsOpen) Release();
    }

    private void Release()
    {
        IsOpen = false;
        OnClosing();
    }

    /// <summary>Once for each opening, also when a change of scene cuts it short: timers and callbacks are dropped here.</summary>
    protected abstract void OnClosing();

    public override void OnLayerEffectStarted(bool removing)
    {
        _rootCanvasGroup.BlocksPointers = _rootCanvasGroup.Interactable = !removing;
        if (!removing) return;
        GiveBack(Holds.All);
        Closed?.Invoke((TView)this);
    }

    public override void OnLayerEffectFinished(bool removing)
    {
        if (removing) RemovedTotally?.Invoke((TView)this);
    }
}

/// <summary>Fades the canvas group beside it, also while the game's time stands still. The layer waits for it only when it leaves.</summary>
public sealed class LayerSliceEffectGroupFade : LayerSliceEffect
{
    private const float FADE_DURATION = 0.27f;                           // seconds

    [Content("before it fades in; seconds")] private float _delay;

    private Tween? mFading;
    private bool mIsLeaving;

    protected override void OnCreated() => Reset();

    public override void Reset()
    {
        mFading?.Cancel();
        Find<CanvasGroup>()!.Alpha = 0;
    }

    protected override void CustomInit(bool removing)
    {
        mFading?.Cancel();
        mIsLeaving = removing;
        mFading = World.Tweens.Fade(Find<CanvasGroup>()!, removing ? 0 : 1, FADE_DURATION).After(removing ? 0 : _delay).Eased(Ease.OutCirc).Unscaled();
    }

    protected override bool CustomUpdate(float deltaTime) => !mIsLeaving || !mFading!.IsRunning;
}
