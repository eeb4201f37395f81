using static SelectableUtils;

/// <summary>Lets keys lead through the buttons of a box. A press clicks the marked one, once, however fast the next press comes.</summary>
/// <param name="isOver">The box closes: nothing can be chosen any more.</param>
internal sealed class ButtonChoice(Func<bool> isOver)
{
    private const float PRESS_TIME = 0.12f;                              // seconds

    public SelectableButton Button { get; private set; } = null!;

    /// <summary>Takes no keys.</summary>
    public bool IsLocked { get; set; }

    public void Begin(SelectableButton button)
    {
        Button = button;
        if (LastInputOrigin.IsGamepad()) InterpretMessage(button, SelectableMessages.Entered);
    }

    /// <summary>For a card with one button: that is marked while the player uses a gamepad, whichever he had when the card came.</summary>
    public void BeginFollowingDevice(SelectableButton only)
    {
        Button = only;
        MarkForDevice();
        LastInputOrigin.Instance.OnInputChange += MarkForDevice;
    }

    public void EndFollowingDevice() => LastInputOrigin.Instance.OnInputChange -= MarkForDevice;

    private void MarkForDevice()
    {
        InterpretMessage(Button, SelectableMessages.Reset);
        Begin(Button);
    }

    public void Move(SelectableButton to)
    {
        if (IsLocked) return;
        bool canMove = to != Button && to.Object.Active;
        AudioManager.Play(canMove ? AudioID.Interface_UI_Navigate : AudioID.Interface_UI_NegativeOrBlock);
        if (!canMove) return;
        Button = to;
        InterpretMessage(Button, SelectableMessages.Entered);
    }

    public void Press()
    {
        if (IsLocked) return;
        var buttons = new List<SelectableButton>();
        Button.FindAbove<Canvas>()!.Object.FindAllBelow(buttons);
        if (buttons.Find(button => button == SelectableAbstract.Selected) is { } marked) Button = marked;      // the mouse may have marked another one
        IsLocked = true;
        InterpretMessage(Button, SelectableMessages.Pressed);
        Button.After(PRESS_TIME, Lift, GameTimeScheduler.ScheduleType.TimeScaleIndependent);
    }

    private void Lift()
    {
        InterpretMessage(Button, SelectableMessages.Lifted);
        IsLocked = isOver();                                             // the mouse may have held another button
    }
}
