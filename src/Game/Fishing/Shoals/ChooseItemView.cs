using static SelectableUtils;
using static vorel.Utils.GameTimeScheduler;

/// <summary>Lets the player choose one of some items, over the paused game: the chum for a shoal.</summary>
public sealed class ChooseItemView : IInputReceivable
{
    private const float FADE_DURATION = 0.27f, PRESS_TIME = 0.12f, SCROLL_TIME = 0.4f;           // seconds

    [Content] private CanvasGroup _rootCanvasGroup = null!;
    [Content("the window of the list")] private ScrollView _scrollRect = null!;
    [Content("calls CallConfirm")] private SelectableButton _buttonConfirm = null!;
    [Content("calls CallOkCancel")] private SelectableButton _buttonOkCancel = null!;
    [Content] private SelectionHook _cursor = null!;

    private readonly List<PlayerItemElement> mElements = [];
    private PlayerItemElement? mSelectedElement;
    private SelectableButton? mSelectedButton;                   // null while the keys are in the list
    private Action<AbstractItem>? mOnChooseItem;
    private Action? mOnCancel;
    private Tween? mScrolling;
    private bool mIsOpen, mIsPressing;                           // the latter until the confirm key is released

    static ChooseItemView() => ProcessState.OnReset(() => Instance = null!);

    public static ChooseItemView Instance { get; private set; } = null!;

    public event Action<ChooseItemView>? OnClosing, OnRemovedTotally;

    private SceneObject Container => _scrollRect.Content!.Object;

    /// <summary>Once, at start-up.</summary>
    public static void Initialize() => Instance = ViewLoader.LoadView(ViewsNames.ChooseItemView).Find<ChooseItemView>()!;

    protected override void OnCreated() => (Object.KeptAcrossScenes, _rootCanvasGroup.BlocksPointers) = (true, false);

    public override void OnStart() { }

    protected internal override Holds Holds => Holds.All;

    // ---- opening

    public void OpenView(IReadOnlyList<ItemAmount> items, Action<AbstractItem> onChooseItem, Action? onCancel)
    {
        if (mIsOpen) return;
        (mOnChooseItem, mOnCancel, mIsOpen, mIsPressing) = (onChooseItem, onCancel, true, false);
        InterpretMessage(_buttonConfirm, SelectableMessages.Reset);
        InterpretMessage(_buttonOkCancel, SelectableMessages.Reset);
        LayerManager.Instance.AddLayerOnTop(Object, inputShallNotPass: true);
        _rootCanvasGroup.Alpha = 0;
        World.Tweens.Fade(_rootCanvasGroup, 1, FADE_DURATION).Eased(Ease.OutCirc).Unscaled();
        foreach (var item in items) AddElement(item);
        if (mElements.Count > 0) Select(mElements[0]);
    }

    private void AddElement(ItemAmount item)
    {
        if (PoolManager.Instance.PopWithoutPoolElement<PlayerItemElement>() is not { } element) return;
        element.Object.SetParent(Container, keepPlace: false);
        (element.Object.LocalPosition, element.Object.LocalScale, element.Object.Name) = (Vector3.Zero, Vector3.One, $"Item{mElements.Count}");
        element.ConfigureNode(item.Item, item.Amount, isNew: false);
        element.IsEquipped = false;
        element.AppearanceToDeselected();
        RegisterPhasedButtonAction(element.Name, _ => Step(true, () => Select(element, scrolls: false)), InputManager.TouchPhases.Ended);
        mElements.Add(element);
    }

    public override void OnLayerEffectStarted(bool removing)
    {
        _rootCanvasGroup.BlocksPointers = !removing;
        if (!removing) return;
        GiveBack(Holds.All);
        OnClosing?.Invoke(this);
    }

    // ---- choosing

    public override bool OnTestGenericInput()
    {
        mIsPressing &= !ControllerManager.TestCommandUp(Commands.COMMIT_COMMAND);
        if (mIsPressing || !mIsOpen) return true;
        int at = mSelectedElement ? mElements.IndexOf(mSelectedElement) : 0, step = InputReceiver.PressedStep;
        if (ControllerManager.TestCommandDown(Commands.ESCAPE_COMMAND) || ControllerManager.TestCommandUp(Commands.BACK_COMMAND)) CallOkCancel();
        else if (ControllerManager.TestCommandDown(Commands.COMMIT_COMMAND)) Commit();
        else if (step < 0) Step(mSelectedButton || at > 0, () => Select(mElements[mSelectedButton ? at : at - 1]));
        else if (step > 0) Step(!mSelectedButton, () => GoDown(at + 1));
        else if (ControllerManager.TestCommandDown(Commands.LEFT_COMMAND)) Step(mSelectedButton == _buttonConfirm, () => Focus(_buttonOkCancel));
        else if (ControllerManager.TestCommandDown(Commands.RIGHT_COMMAND)) Step(mSelectedButton == _buttonOkCancel, () => Focus(_buttonConfirm));
        return true;
    }

    private static void Step(bool isPossible, Action step)
    {
        if (MenuSounds.Step(isPossible)) step();
    }

    private void GoDown(int index)
    {
        if (index < mElements.Count) Select(mElements[index]);
        else Focus(_buttonConfirm);
    }

    /// <summary>The first press leads from the list to the button, the second presses it.</summary>
    private void Commit()
    {
        mIsPressing = true;
        if (mSelectedButton.Alive() is not { } button)
        {
            Focus(_buttonConfirm);
            if (!LastInputOrigin.IsGamepad()) InterpretMessage(_buttonConfirm, SelectableMessages.Reset);
            return;
        }
        InterpretMessage(button, SelectableMessages.Pressed);
        this.After(PRESS_TIME, () => InterpretMessage(button, SelectableMessages.Lifted), ScheduleType.TimeScaleIndependent);
    }

    private void Focus(SelectableButton? button)
    {
        InterpretMessage(mSelectedButton, SelectableMessages.Exited);
        InterpretMessage(mSelectedButton = button, SelectableMessages.Entered);
        _cursor.Target = button ? button.RectTrans : mSelectedElement.Alive()?.RectTrans;
    }

    private void Select(PlayerItemElement element, bool scrolls = true)
    {
        if (mSelectedElement) mSelectedElement.AppearanceToDeselected();
        (mSelectedElement = element).AppearanceToSelected();
        Focus(null);
        if (scrolls) RefreshScroll(element.RectTrans);
    }

    private void RefreshScroll(UiRect element)
    {
        World.Ui.Layout();
        var window = _scrollRect.Find<UiRect>()!;
        Vector4 view = window.Edges, entry = element.EdgesIn(window);            // left, bottom, right, top
        float way = entry.W > view.W ? view.W - entry.W : Math.Max(0, view.Y - entry.Y);
        mScrolling?.Cancel();
        if (way != 0) mScrolling = World.Tweens.MoveLocal(Container, Axis.Y, Container.LocalPosition.Y + way, SCROLL_TIME).Eased(Ease.OutQuart).Unscaled();
    }

    // ---- closing

    public void CallConfirm()
    {
        if (mSelectedElement.Alive()?.Item is not { } item) return;
        AudioManager.Play(AudioID.Interface_UI_ConfirmOrOpen);
        mOnChooseItem?.Invoke(item);
        CloseMenu();
    }

    public void CallOkCancel()
    {
        if (!mIsOpen) return;
        AudioManager.Play(AudioID.Interface_UI_ReturnOrClose);
        mOnCancel?.Invoke();
        CloseMenu();
    }

    public void CloseMenu()
    {
        if (!mIsOpen) return;
        LayerManager.Instance.RemoveLayer(Object, destroy: false);
        Clear();
    }

    public override void OnLayerEffectFinished(bool removing)
    {
        if (removing) OnRemovedTotally?.Invoke(this);
    }

    public override void OnHiddenBySceneChange()
    {
        if (mIsOpen) Clear();
    }

    private void Clear()
    {
        foreach (var element in mElements)
        {
            UnregisterButtonAction(element.Name);
            element.ReturnToPool();
        }
        mElements.Clear();
        (mIsOpen, mSelectedElement) = (false, null);
        Focus(null);
    }
}
