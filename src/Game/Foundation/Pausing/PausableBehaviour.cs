namespace vorel.Utils;

/// <summary>
/// The base of the game's own behaviours that stop their frame work while the game is paused. As it is, it tells the other components of
/// its object about pauses.
/// </summary>
public class PausableBehaviour : Behaviour
{
    public delegate void PauseStateHandler(PausableBehaviour behaviour);

    public event PauseStateHandler? PauseStateChanged;

    public bool IsPaused { get; private set; }

    public void Pause(bool isPaused)
    {
        IsPaused = isPaused;
        OnPauseStateChanged();
        PauseStateChanged?.Invoke(this);
    }

    protected virtual void OnPauseStateChanged() { }

    protected virtual void UpdateWhenNotPaused() { }

    protected override void OnFrame()
    {
        if (!IsPaused) UpdateWhenNotPaused();
    }
}
