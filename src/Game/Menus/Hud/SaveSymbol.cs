/// <summary>The sign on the screen that says: don't switch off now.</summary>
public sealed class SaveSymbol : Behaviour
{
    private Animator Animator => Find<Animator>()!;

    public void Show() => Animator.Play("Show");
    public void ShowAndHide() => Animator.Play("ShowAndHide");

    public void Hide(bool instant)
    {
        if (instant) Animator.Play("Hide", 1);
    }
}
