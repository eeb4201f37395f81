using vorel.Corvane.Characters;

/// <summary>Something that the hero can use when he stands near it.</summary>
public interface IHasInteractSubtitle
{
    /// <summary>What he can do there, in the player's language.</summary>
    string InteractSubtitle { get; }
}

/// <summary>Shows what the hero can do here, and what to press for it.</summary>
public sealed class InteractSubtitle : Behaviour, IPointerDown
{
    private const float ANIMATION_DURATION = 0.3f;                       // seconds

    [Content("hidden; units")] private Vector2 _positionDown = new(0, -120);
    [Content("shown; units")] private Vector2 _positionUp = new(0, 160);
    [Content] private UiText _defaulTextMesh = null!;

    private IHasInteractSubtitle? mLastInteractable;
    private LastInputOrigin mOrigin = null!;

    [Content("the prompt")] public UiRect Holder { get; private set; } = null!;

    protected override void OnCreated()
    {
        mOrigin = LastInputOrigin.Instance;
        mOrigin.OnInputChange += Write;
        Localization.LanguageChanged += Write;
        World.SceneLoaded += Forget;
        TransitionLevelManager.EvtSceneWillChange += HideAtOnce;
        HideAtOnce();
    }

    protected override void OnDestroyed()
    {
        mOrigin.OnInputChange -= Write;
        Localization.LanguageChanged -= Write;
        World.SceneLoaded -= Forget;
        TransitionLevelManager.EvtSceneWillChange -= HideAtOnce;
    }

    // The hero who would have taken it away has gone with his scene.
    private void Forget(string scene)
    {
        mLastInteractable = null;
        HideAtOnce();
    }

    private void HideAtOnce() => HideMessage(instantly: true);

    public void ShowMessage(IHasInteractSubtitle interactable)
    {
        mLastInteractable = interactable;
        Write();
        Animate(up: true);
    }

    /// <summary>Already when the button goes down: a frame callback later, the same press would be an attack.</summary>
    public void OnPointerDown(PointerEvent e)
    {
        if (MainCharacter.Instance.Alive() is { LockInput: false } hero) hero.Interact();
    }

    private void Write() => _defaulTextMesh.Text = mLastInteractable is null ? "" : $"{CommandHint.Of("TALK")} {mLastInteractable.InteractSubtitle}".TrimStart();

    public void HideMessage(bool instantly)
    {
        if (!instantly)
        {
            Animate(up: false);
            return;
        }
        World.Tweens.Cancel(Holder.Object);
        Holder.AnchoredPosition = _positionDown;
    }

    public void Animate(bool up)
    {
        World.Tweens.Cancel(Holder.Object);
        World.Tweens.Slide(Holder, up ? _positionUp : _positionDown, ANIMATION_DURATION).Eased(up ? Ease.OutCirc : Ease.InCirc);
    }
}
