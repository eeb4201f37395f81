/// <summary>A button in the floor. Feet and boxes press it; it stays down, or only while something stands on it.</summary>
public sealed class Puzzle_Button : Behaviour, IWarnableElement, IObjectProgression
{
    public enum eSwitchActivationTargets { None, Gate, Trap, MovingPlatform }

    [Content("comes up again when nothing stands on it")] private bool _isVolatile;
    [Content("the cap")] private SpriteRenderer _spriteRenderer = null!;
    [Content("when it drives a trap")] private Sprite _trapSpriteOff = null!, _trapSpriteOn = null!;
    [Content("for all else")] private Sprite _gateSpriteOff = null!, _gateSpriteOn = null!;

    private readonly List<Collider> mCollidersOnTop = [];
    private eSwitchActivationTargets? mTarget;

    /// <summary>Puzzles that start over switch it off for their buttons.</summary>
    public bool IsRemembered { get; set; } = true;

    public Warner Warner => Find<Warner>()!;
    public ObjectProgressionConfiguration ObjectProgression => Find<ObjectProgressionConfiguration>()!;
    public eGateOpeningMode GateOpeningMode => eGateOpeningMode.Button;

    /// <summary>Pressed. Setting it reports, even if nothing changes.</summary>
    public bool IsActivated
    {
        get;
        set
        {
            field = value;
            ShowSprite();
            Warner.ChangeClearState(value);
        }
    }

    /// <summary>Feet, and solid things that move: no attack, hook or coin.</summary>
    public static bool CanPress(Collider collider) => (PhysicsLayers)collider.Object.Layer switch
    {
        PhysicsLayers.Hero or PhysicsLayers.Enemy or PhysicsLayers.Boss => true,
        PhysicsLayers.Scenery or PhysicsLayers.Default => !collider.IsTrigger && collider.Body != null,
        _ => false,
    };

    protected override void OnCreated() => Find<BaseObjectLifetimeController>()?.SleepOnlyRenderers();

    /// <summary>The first to ask decides the look.</summary>
    public void SetOnOffSprites(eSwitchActivationTargets target)
    {
        mTarget ??= target;
        ShowSprite();
    }

    /// <summary>Alone or with others.</summary>
    public bool IsHeldDownBy(SceneObject visitor) => mCollidersOnTop.Exists(collider => collider && collider.Object == visitor);

    public void SetActivationTarget(eSwitchActivationTargets target) => SetOnOffSprites(target);

    private void ShowSprite() => _spriteRenderer.Sprite = mTarget == eSwitchActivationTargets.Trap
        ? IsActivated ? _trapSpriteOn : _trapSpriteOff
        : IsActivated ? _gateSpriteOn : _gateSpriteOff;

    public void CompleteObjectProgression() => IsActivated = true;

    protected override void OnTriggerEntered(Touch touch)
    {
        if (!CanPress(touch.Other)) return;
        if (_isVolatile && !mCollidersOnTop.Contains(touch.Other)) mCollidersOnTop.Add(touch.Other);
        if (IsActivated) return;
        IsActivated = true;
        Remember(isPressed: true);
        AudioManager.Play(AudioID.Puzzle_Button_Down, Object.Position);
    }

    protected override void OnTriggerLeft(Touch touch)
    {
        if (!mCollidersOnTop.Remove(touch.Other) || mCollidersOnTop.Count > 0) return;
        Remember(isPressed: false);
        IsActivated = false;
        AudioManager.PlayButtonUp(Object.Position);
    }

    private void Remember(bool isPressed)
    {
        if (IsRemembered) Find<ObjectProgressionConfiguration>()?.CompleteProgress(isPressed);
    }
}

/// <summary>A decoy among real buttons: it goes up in smoke, for good.</summary>
public sealed class Puzzle_Button_Fake : Behaviour, IObjectProgression
{
    public ObjectProgressionConfiguration ObjectProgression => Find<ObjectProgressionConfiguration>()!;

    public bool IsActivated { get; private set; }

    protected override void OnCreated() => Find<BaseObjectLifetimeController>()?.SleepOnlyRenderers();

    protected override void OnTriggerEntered(Touch touch)
    {
        if (IsActivated || !Puzzle_Button.CanPress(touch.Other)) return;
        ParticleRetriever.Emit(ParticleAlias.ParticleButtonFake, Object.Position);
        AudioManager.Play(AudioID.Puzzle_ButtonFake_Down, Object.Position);
        ObjectProgression.CompleteProgress();
        CompleteObjectProgression();
    }

    public void CompleteObjectProgression()
    {
        IsActivated = true;
        Find<Warner>()?.ChangeClearState(true);
        Object.Active = false;
    }
}

/// <summary>Clear once its buttons were pressed in their order. A wrong press lets all of them rise.</summary>
public sealed class ButtonsController : Behaviour, IWarnableElement
{
    private const float VERDICT_DELAY = 0.5f;                    // seconds

    [Content("all that rise together")] private List<Puzzle_Button> _buttons = [];
    [Content("in which order they must be pressed; without it, as they are listed. Those that it leaves out are never right")] private List<Puzzle_Button> _order = [];

    private int mWarnerIndex;                                    // right presses so far
    private bool mHasResolved;

    public eGateOpeningMode GateOpeningMode => eGateOpeningMode.LeverNormal;
    public bool IsRememberedByGate => true;

    private List<Puzzle_Button> Order => _order.Count > 0 ? _order : _buttons;

    protected override void OnFirstFrame()
    {
        foreach (var button in _buttons)
        {
            button.SetOnOffSprites(Puzzle_Button.eSwitchActivationTargets.None);
            button.Warner.ClearStateChanged += HandlePress;
        }
    }

    private void HandlePress(Warner button, bool isPressed)
    {
        if (!isPressed || mHasResolved) return;
        if (button != Order[mWarnerIndex].Warner)
        {
            this.After(VERDICT_DELAY, () => StartOver(button.Object.Position));
            return;
        }
        mHasResolved = ++mWarnerIndex == Order.Count;
        this.After(VERDICT_DELAY, ConfirmPress);
    }

    private void ConfirmPress()
    {
        AudioManager.Play(AudioID.Interface_Dialog_Open);
        if (mHasResolved) Resolve();
    }

    private void StartOver(Vector3 wrongButton)
    {
        foreach (var button in _buttons) button.IsActivated = false;
        mWarnerIndex = 0;
        AudioManager.Play(AudioID.Interface_UI_NegativeOrBlock);
        ParticleRetriever.Emit(ParticleAlias.ParticleButtonFake, wrongButton);
    }

    public void Resolve() => Warner.Of(Object).ChangeClearState(true);

    protected override void OnPlaced(Action<string> complain)
    {
        if (_buttons.Count == 0) complain("has no buttons");
        if (_order.Exists(button => !_buttons.Contains(button))) complain("waits for a button that isn't one of its own");
        foreach (var button in _buttons)
            if (button) button.IsRemembered = false;
    }
}
