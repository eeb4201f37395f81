namespace Corvane.Engine;

/// <summary>Something to click. How it looks while it is pressed is up to others.</summary>
public sealed class UiButton : Behaviour, IPointerClick
{
    [Content("off: it can be seen, but not clicked")]
    public bool Interactable { get; set; } = true;

    [Content]
    public UiEvent Clicked { get; private set; } = new();

    public void OnPointerClick(PointerEvent e) => Click();

    /// <summary>As if the player had clicked it.</summary>
    public void Click()
    {
        if (Interactable && IsRunning) Clicked.Invoke(Object);
    }
}
