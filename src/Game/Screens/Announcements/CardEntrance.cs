/// <summary>
/// Brings a card in with its clip "Open". The first press makes all of it be there at once, the next ones choose: nobody puts away what he hasn't
/// seen, and nobody waits for what he has.
/// </summary>
internal sealed class CardEntrance(Animator animator, CanvasGroup group, Action whenThere)
{
    private const string OPEN = "Open";

    private readonly PressGuard mPresses = new();
    private bool mHasEnded;

    /// <summary>It takes no choice yet.</summary>
    public bool IsComing { get; private set; }

    private static bool IsPressed => World.Current.Input.PointerPress == FingerPhase.Began || ControllerManager.TestCommandDown(Commands.COMMIT_COMMAND)
        || ControllerManager.TestCommandUp(Commands.BACK_COMMAND) || ControllerManager.TestCommandDown(Commands.ESCAPE_COMMAND);

    /// <summary>To be asked for each press that hits none of its buttons.</summary>
    public bool IsMeantBesideButtons() => mPresses.IsMeantBesideButtons();

    public void Begin()
    {
        (IsComing, mHasEnded, group.Interactable) = (true, false, false);
        animator.Enabled = true;                                         // whoever has paused the game before has stopped the card, too
        animator.Play(OPEN);
        mPresses.Begin();
    }

    /// <summary>The card is all there.</summary>
    public void End() => mHasEnded = true;

    /// <summary>Once a frame while it comes. Whoever hammers on from a fight has to pause before he can choose.</summary>
    public void Listen()
    {
        if (IsPressed)
        {
            mPresses.IsMeant();
            animator.Play(OPEN, normalizedTime: 1);
            End();
        }
        if (!mHasEnded || !mPresses.HearsPresses || LayerManager.Instance.IsLayerUnderAdding(animator.Object)) return;
        IsComing = false;
        group.Interactable = true;
        whenThere();
    }
}
