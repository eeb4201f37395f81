/// <summary>Asks for patience. Whoever has had enough of it may leave after a while.</summary>
public sealed class PleaseWaitView : IInputReceivable
{
    public delegate void WindowClosedFromInsideDelegate();

    private const float APPEAR_CANCEL_BTN_TIME = 10, PRECISION = 0.001f;         // seconds

    [Content] private SceneObject _cancelButtonObj = null!;

    private float mButtonAppearElapsed;                                  // seconds

    /// <summary>The player didn't want to wait any longer.</summary>
    public event WindowClosedFromInsideDelegate? WindowClosedFromInside;

    protected override void OnCreated() => _cancelButtonObj.Active = false;

    public override void OnStart() => RegisterButtonAction(_cancelButtonObj.Name, _ => { }, _ => CloseFromInside());

    protected override void OnFrame()
    {
        if (_cancelButtonObj.Active) return;
        mButtonAppearElapsed += Clock.Delta;
        _cancelButtonObj.Active = mButtonAppearElapsed >= APPEAR_CANCEL_BTN_TIME - PRECISION;
    }

    public override bool OnTestGenericInput()
    {
        bool cancels = _cancelButtonObj.Active && (ControllerManager.TestCommandUp(Commands.BACK_COMMAND)
            || ControllerManager.TestCommandUp(Commands.ESCAPE_COMMAND) || ControllerManager.TestCommandUp(Commands.COMMIT_COMMAND));
        if (cancels) CloseFromInside();
        return cancels || base.OnTestGenericInput();
    }

    private void CloseFromInside()
    {
        WindowClosedFromInside?.Invoke();
        ExternalClose();
    }

    public void ExternalClose() => LayerManager.Instance.RemoveLayer(Object, destroy: true);
}
