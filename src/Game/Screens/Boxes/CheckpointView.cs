using vorel.Corvane.Characters;

/// <summary>A checkpoint that can be mended.</summary>
public interface IRepairableCheckpoint
{
    /// <summary>What it costs; coins.</summary>
    int DropCoinValue { get; }
    void Repair();
}

/// <summary>Offers to mend a broken checkpoint. An older box than <see cref="ConfirmationView"/>; nothing opens it now.</summary>
public sealed class CheckpointView : IInputReceivable
{
    public delegate void PauseViewHandler(CheckpointView view);

    private const string TEXT_MESH_SPRITE_STRING = "<sprite=0> ";

    [Content("on the left")] private ButtonHighlighter _buttonRestore = null!;
    [Content("on the right")] private ButtonHighlighter _buttonCancel = null!;
    [Content] private UiText _costTextMesh = null!;
    [Content("stops the pointer only while it is open")] private CanvasGroup _alphaGroup = null!;

    private IRepairableCheckpoint mInteractedCheckpoint = null!;
    private ButtonHighlighter mSelectedButton = null!;
    private bool mIsPressing;

    public bool IsClosing { get; private set; }

    public event PauseViewHandler? Closed, RemovedTotally;

    public override void OnStart() { }

    protected internal override Holds Holds => Holds.All;

    public void InitializeView(IRepairableCheckpoint checkpoint)
    {
        (IsClosing, mIsPressing, mInteractedCheckpoint) = (false, false, checkpoint);
        mSelectedButton = _buttonRestore;
        if (LastInputOrigin.IsGamepad()) ButtonUtils.SelectWithHighlighter(_buttonRestore.Bt!);
        _costTextMesh.Text = TEXT_MESH_SPRITE_STRING + checkpoint.DropCoinValue;
    }

    public override bool OnTestGenericInput()
    {
        if (ControllerManager.TestCommandUp(Commands.BACK_COMMAND) && !mIsPressing) CloseMenu();
        else if (ControllerManager.TestCommandDown(Commands.COMMIT_COMMAND) || ControllerManager.TestCommandDown(Commands.TALK))
        {
            mIsPressing = true;
            mSelectedButton.OnPointerDown(default);
        }
        else if (mIsPressing && (ControllerManager.TestCommandUp(Commands.COMMIT_COMMAND) || ControllerManager.TestCommandUp(Commands.TALK)))
        {
            mIsPressing = false;
            mSelectedButton.OnPointerUp(default);
            mSelectedButton.Bt!.Click();
        }
        else if (ControllerManager.TestCommandDown(Commands.RIGHT_COMMAND)) Select(_buttonCancel);
        else if (ControllerManager.TestCommandDown(Commands.LEFT_COMMAND)) Select(_buttonRestore);
        return true;
    }

    private void Select(ButtonHighlighter button)
    {
        AudioManager.Play(button == mSelectedButton ? AudioID.Interface_UI_NegativeOrBlock : AudioID.Interface_UI_Navigate);
        mSelectedButton = button;
        ButtonUtils.SelectWithHighlighter(button.Bt!);
    }

    public void RepairCheckpoint()
    {
        if (IsClosing || InventoryManager.CoinAmount < mInteractedCheckpoint.DropCoinValue) return;
        AudioManager.Play(AudioID.Interface_UI_ConfirmOrOpen);
        InventoryManager.LoseCoin(mInteractedCheckpoint.DropCoinValue);
        CloseMenu();
        mInteractedCheckpoint.Repair();
    }

    public void CloseMenu()
    {
        if (IsClosing) return;
        IsClosing = true;
        AudioManager.Play(AudioID.Interface_UI_ReturnOrClose);
        LayerManager.Instance.RemoveLayer(Object, destroy: false);
        if (MainCharacter.Instance) MainCharacter.Instance.StateMachine.InterpretMessage(eStateMachineMessage.InteractionFinished);
    }

    public override void OnLayerEffectStarted(bool removing)
    {
        _alphaGroup.BlocksPointers = _alphaGroup.Interactable = !removing;
        if (!removing) return;
        GiveBack(Holds.All);
        Closed?.Invoke(this);
    }

    public override void OnLayerEffectFinished(bool removing)
    {
        if (removing) RemovedTotally?.Invoke(this);
    }
}
