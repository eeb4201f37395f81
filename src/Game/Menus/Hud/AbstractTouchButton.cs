/// <summary>A button on the screen that the hero's controls look at.</summary>
public abstract class AbstractTouchButton : Behaviour, IPointerDown, IPointerUp
{
    public bool IsPressed { get; set; }

    public virtual void OnPointerDown(PointerEvent e) => IsPressed = true;
    public virtual void OnPointerUp(PointerEvent e) => IsPressed = false;

    /// <summary>Lets go without the finger: the button is about to vanish.</summary>
    public virtual void ReleaseButton() => OnPointerUp(default);
}
