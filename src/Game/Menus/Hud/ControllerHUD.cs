using vorel.Corvane.Characters;
using vorel.Corvane.Views;

/// <summary>
/// The root of the HUD, from start-up to the end. It hands its pieces to the rest of the game, shows the controls on the screen to players who
/// touch it, and hints at what to press.
/// </summary>
public sealed partial class ControllerHUD : Behaviour
{
    public enum HudTutorialIds { Movement, Attack, Roll, Hook, Charge, EscapeTraps }

    private const float APPEAR_TIME = 0.65f, PULSE_TIME = 0.39f;         // seconds; of a pulse: one way
    private const float APPEAR_SCALE = 3, APPEAR_TURN = 90;              // degrees
    private const int PULSES = 5;

    [Content("the controls for fingers")] private SceneObject _mobileControls = null!;
    [Content("the colour towards which a control pulses when a lesson speaks of it")] private Color _mobileTutorialColor = Color.White;

    private HudHint[] mHints = [];
    private bool mHasHookTutorial;

    static ControllerHUD() => ProcessState.OnReset(() => Instance = null!);

    public static ControllerHUD Instance { get; private set; } = null!;

    [Content] public ItemPopup ItemPopup { get; private set; } = null!;
    [Content] public CheckpointScreenIndicator CheckpointIndicator { get; private set; } = null!;
    [Content] public InteractSubtitle Subtitles { get; private set; } = null!;
    [Content("for lessons")] public Focus_HUD Focus { get; private set; } = null!;
    [Content] public SaveSymbol SaveSymbol { get; private set; } = null!;
    [Content] public TimerScreen TimerScreen { get; private set; } = null!;
    [Content] public SceneObject MiniMapHolder { get; private set; } = null!;
    [Content("hint at what to press")] public SceneObject MovementTutorial { get; private set; } = null!;
    [Content] public SceneObject AttackTutorial { get; private set; } = null!;
    [Content] public SceneObject RollTutorial { get; private set; } = null!;
    [Content] public SceneObject HookTutorial { get; private set; } = null!;
    [Content] public SceneObject ChargeTutorial { get; private set; } = null!;
    [Content] public SceneObject EscapeTrapsTutorial { get; private set; } = null!;
    [Content("held by fingers")] public SceneObject MobileWalkStick { get; private set; } = null!;
    [Content] public SceneObject MobileAttackButton { get; private set; } = null!;
    [Content] public SceneObject MobileRollButton { get; private set; } = null!;
    [Content] public SceneObject MobileHookStick { get; private set; } = null!;

    /// <summary>A hint, and the control for fingers that does the same.</summary>
    private readonly record struct HudHint(SceneObject Panel, SceneObject? Control, SceneObject? Pulsing);

    public Camera? RenderCamera => FindAbove<Camera>();

    protected override void OnCreated()
    {
        Instance = this;
        mHints =
        [
            new(MovementTutorial, MobileWalkStick, null),
            new(AttackTutorial, MobileAttackButton, MobileAttackButton),
            new(RollTutorial, MobileRollButton, MobileRollButton),
            new(HookTutorial, MobileHookStick, null),
            new(ChargeTutorial, null, MobileAttackButton),
            new(EscapeTrapsTutorial, null, null),
        ];
        Focus.Clear();
        StickModeHelper.ApplyTo(this);
        SaveSymbol.Hide(instant: true);
        OnScreenController.VisibilityChanged += UpdateMobileControlsOnVisibilityChanged;
        LastInputOrigin.Instance.OnInputChange += EvaluateJoystickPresence;
    }

    // Not before: the hero asks the buttons for fingers even while nobody sees them, so they must have come to life.
    protected override void OnFirstFrame()
    {
        EvaluateJoystickPresence();
        MinigameFishingUI.Instance.Initialize();
    }

    // In a fight every click is a strike, and so are those that come just after it, and all in a challenge. Fingers strike with buttons of their own.
    protected override void OnLateFrame()
    {
        bool isFree = MainCharacter.Instance.Alive() is { LockInput: false };                     // lessons want the HUD clicked
        bool isClickBlow = Fight.IsOnOrJustOver || GameStateManager.IsChallengePortalScene;
        Find<CanvasGroup>()!.BlocksPointers = !isFree || !isClickBlow || LastInputOrigin.IsTouch();
    }

    public MiniMapImage MiniMapImage => MiniMapHolder.Find<MiniMapImage>()!;

    /// <summary>While anybody needs its place, the small map stays away.</summary>
    public Semaphore MiniMapLock => field ??= new(holders => MiniMapHolder.Active = !holders.IsLocked);

    public void HideMiniMap(object? holder = null) => MiniMapLock.SetLock(holder ?? this, true);

    /// <summary>Unless somebody else still hides it.</summary>
    public void ShowMiniMap(object? holder = null) => MiniMapLock.SetLock(holder ?? this, false);

    // ---- controls for fingers

    private void UpdateMobileControlsOnVisibilityChanged(bool isShown) => _mobileControls.Active = isShown && LastInputOrigin.IsTouch();
    private void EvaluateJoystickPresence() => UpdateMobileControlsOnVisibilityChanged(OnScreenController.IsShowing);

    /// <summary>Shows a hint, with the control it speaks of; or hides the hint again.</summary>
    public void ToggleTutorial(HudTutorialIds id, bool state)
    {
        if ((uint)id >= mHints.Length) return;
        var (panel, control, _) = mHints[(int)id];
        panel.Active = state;
        mHasHookTutorial |= id == HudTutorialIds.Hook;
        if (control.Alive()?.FindBelow<TutorialHand>(inactiveToo: true) is { } hand) hand.Object.Active = state;
        if (state && control) ShowMobileControlForTutorial(control);
    }

    private void ShowMobileControlForTutorial(SceneObject control)
    {
        control.Active = true;
        Settle(control);
        control.LocalScale = new(APPEAR_SCALE);
        World.Tweens.Scale(control, 1, APPEAR_TIME).Eased(Ease.Spring);
        float turn = RandomSource.Range(0, 2) == 0 ? -APPEAR_TURN : APPEAR_TURN;
        World.Tweens.Run(control, turn, 0, APPEAR_TIME, angle => control.LocalEulerAngles = new(0, 0, angle)).Eased(Ease.Spring);
        SetMobileColorForTutorial(control);
    }

    /// <summary>Lets the control that a lesson speaks of pulse.</summary>
    public void HighlightMobileControl(HudTutorialIds id)
    {
        if ((uint)id < mHints.Length) SetMobileColorForTutorial(mHints[(int)id].Pulsing);
    }

    private void SetMobileColorForTutorial(SceneObject? control)
    {
        if (control.Alive() is { } shown && BrightPartOf(shown) is { } picture)
            World.Tweens.Run(shown, Color.White, _mobileTutorialColor, PULSE_TIME, color => picture.Color = color).BackAndForth(PULSES);
    }

    public void CancelHookMobileColorTween()
    {
        if (!mHasHookTutorial) return;
        mHasHookTutorial = false;
        Settle(MobileHookStick);
    }

    private void Settle(SceneObject control)
    {
        World.Tweens.Cancel(control);
        (control.LocalScale, control.LocalRotation) = (Vector3.One, Quaternion.Identity);
        if (BrightPartOf(control) is { } picture) picture.Color = Color.White;
    }

    // A colour can only make a picture darker, and the rim is dark.
    private static UiImage? BrightPartOf(SceneObject control) => (control.Child("knob") ?? control.Child("sign"))?.Find<UiImage>();
}
