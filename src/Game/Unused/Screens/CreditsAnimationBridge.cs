namespace vorel.Corvane.Views.LayerSystemViews.Credits;

/// <summary>Tells others that the clip of the credits is over.</summary>
public sealed class CreditsAnimationBridge : Behaviour
{
    public event Action? CreditsEnded;

    /// <summary>Called by the clip.</summary>
    public void OnCreditsEnded() => CreditsEnded?.Invoke();
}
