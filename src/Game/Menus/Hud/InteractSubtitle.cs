using vorel.Corvane.Characters;

/// <summary>Something that the hero can use when he stands near it.</summary>
public interface IHasInteractSubtitle
{
    /// <summary>What the hero can do there, in the player's language.</summary>
    string InteractSubtitle { get; }
}

/// <summary>Shows what the hero can do here, and what to press for it: for fingers, also a button that does it.</summary>
public sealed class InteractSubtitle : Behaviour, IPointerClick
{
    private const float ANIMATION_DURATION = 0.3f, ALPHA_ANIMATION_TIME = 0.1f, SCALE_ANIMATION_TIME = 0.4f;         // seconds

    [Content("hidden; units")] private Vector2 _positionDown = new(0, -120);
    [Content("shown; units")] private Vector2 _positionUp = new(0, 160);
    [Content] private UiText _defaulTextMesh = null!;
    [Content("holds the button for fingers")] private SceneObject _holderTouch = null!;
    [Content] private CanvasGroup _touchButton = null!;
    [Content("one word on the button")] private UiText _mobileTextMesh = null!;

    private IHasInteractSubtitle? mLastInteractable;
    private LastInputOrigin mOrigin = null!;
    private int mTappedIn = -1;                                          // frame

    [Content("the prompt")] public UiRect Holder { get; private set; } = null!;

    /// <summary>For fingers; null while there is nothing to use.</summary>
    public SceneObject? Button => !Lock.IsLocked && _touchButton.BlocksPointers ? _touchButton.Object : null;

    /// <summary>While nothing can be used, though something may be near.</summary>
    public Semaphore Lock => field ??= new(_ => Write());

    protected override void OnCreated()
    {
        mOrigin = LastInputOrigin.Instance;
        mOrigin.OnInputChange += Write;
        Localization.LanguageChanged += Write;
        World.SceneLoaded += Forget;
        TransitionLevelManager.EvtSceneWillChange += HideAtOnce;
        Write();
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

    /// <summary>The button for fingers. The prompt itself lets pointers through.</summary>
    public void OnPointerClick(PointerEvent e)
    {
        mTappedIn = Clock.Frame;
        UIInteract();
    }

    /// <summary>In this frame, for who listens in place of a hero who is held.</summary>
    public bool IsTapped => mTappedIn == Clock.Frame;

    public void UIInteract()
    {
        if (MainCharacter.Instance.Alive() is { LockInput: false } hero) hero.Interact();
    }

    private void Write()
    {
        Holder.Object.Active = !Lock.IsLocked;
        _holderTouch.Active = !Lock.IsLocked && LastInputOrigin.IsTouch();
        string words = mLastInteractable?.InteractSubtitle ?? "";
        _defaulTextMesh.Text = words == "" ? "" : $"{CommandHint.Of(Commands.TALK)} {words}".TrimStart();
        _mobileTextMesh.Text = words.Split(' ')[0].ToUpperInvariant();
    }

    /// <summary>At once, unless another thing has the prompt.</summary>
    public void HideMessageOf(IHasInteractSubtitle interactable)
    {
        if (ReferenceEquals(mLastInteractable, interactable)) HideAtOnce();
    }

    public void HideMessage(bool instantly)
    {
        if (!instantly)
        {
            Animate(up: false);
            return;
        }
        CancelTweens();
        Holder.AnchoredPosition = _positionDown;
        (_touchButton.BlocksPointers, _touchButton.Alpha) = (false, 0);
        HideButton();
    }

    public void Animate(bool up)
    {
        CancelTweens();
        World.Tweens.Slide(Holder, up ? _positionUp : _positionDown, ANIMATION_DURATION).Eased(up ? Ease.OutCirc : Ease.InCirc);
        _touchButton.BlocksPointers = up;
        _touchButton.Alpha = up ? 0 : 1;
        var fading = World.Tweens.Fade(_touchButton, up ? 1 : 0, ALPHA_ANIMATION_TIME);
        if (!up)
        {
            fading.Then(HideButton);
            return;
        }
        _touchButton.Object.Active = true;
        World.Tweens.Scale(_touchButton.Object, 1, SCALE_ANIMATION_TIME).Eased(Ease.OutBack);
    }

    private void HideButton()
    {
        _touchButton.Object.LocalScale = Vector3.Zero;
        _touchButton.Object.Active = false;
    }

    private void CancelTweens()
    {
        World.Tweens.Cancel(Holder.Object);
        World.Tweens.Cancel(_touchButton.Object);
    }
}
