/// <summary>Tells when a camera sees the picture beside it.</summary>
public sealed class ObjectVisibility : Behaviour
{
    public event Action? EvtBecameVisible, EvtBecameInvisible;

    public bool IsVisible { get; private set; }

    protected override void OnCreated() =>
        (FindBelow<Renderer>() ?? throw new InvalidOperationException($"the ObjectVisibility on \"{Name}\" needs a picture beside or below it")).SeenChanged += OnSeenChanged;

    private void OnSeenChanged(bool isSeen)
    {
        IsVisible = isSeen;
        (isSeen ? EvtBecameVisible : EvtBecameInvisible)?.Invoke();
    }
}
