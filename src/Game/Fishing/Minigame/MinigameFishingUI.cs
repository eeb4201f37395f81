using vorel.Corvane.Characters;

/// <summary>The reel dial on the HUD: the player holds attack while the arrow crosses grey arcs. <see cref="ReelGame"/> has its rules.</summary>
public sealed partial class MinigameFishingUI : Behaviour
{
    private const float ARCS_APPEAR = 1, BEFORE_COUNTDOWN = 0.5f, COUNTDOWN_STEP = 0.7f, BETWEEN_LAPS = 1.5f, RESULT_STAYS = 2;      // seconds
    private const float LIGHT_TIME = 0.3f, PUNCH_TIME = 0.5f, BLINK_TIME = 0.333f, OPEN_TIME = 0.25f;                               // seconds
    private const float PUNCH_SCALE = 1.2f, OPEN_SCALE = 0.85f;
    private const int BLINKS = 3;
    private const float ABOVE_BUTTONS = 40;                      // units: on a touch screen, the button that reels would hide the ends of the bars

    private static readonly Color sCorrect = new(0, 1, 1), sWrong = new(1, 0, 0);

    private static readonly (Color Light, Color Dim, AudioID Sound)[] sCountdown =
    [
        (new(1, 0, 0), new(0.502f, 0, 0), AudioID.Interface_MinigameFishing_StartRed),
        (new(1, 0.922f, 0.016f), new(0.502f, 0.502f, 0), AudioID.Interface_MinigameFishing_StartYellow),
        (new(0, 1, 0), new(0, 0.502f, 0), AudioID.Interface_MinigameFishing_StartGreen),
    ];

    [Content("degrees a second; a lap ends at 147 without a limit")] private float _arrowMaxSpeed = 120;
    [Content("all that is seen of it")] private UiRect _board = null!;
    [Content] private SceneObject _greyCircleContainer = null!;
    [Content("holds what was reeled")] private SceneObject _maskCircleContainer = null!;
    [Content] private UiImage _arrow = null!;
    [Content] private ParticleEmitter _arrowParticle = null!;
    [Content] private UiImage _fishBar = null!;
    [Content("shows what is on the line")] private UiImage _fishSign = null!;
    [Content] private UiImage _lineBar = null!;
    [Content("the laps that are left")] private UiText _lapText = null!;
    [Content] private UiText _greyScoreText = null!;
    [Content] private UiText _redScoreText = null!;
    [Content("shown while the arrow is over grey")] private SceneObject _tutorialButton = null!;
    [Content("the light of the countdown")] private UiImage _startIndicatorImage = null!;
    [Content] private UiImage _arrowClickIndicatorOff = null!;
    [Content("shown while attack is held")] private SceneObject _arrowClickIndicatorOn = null!;
    [Content] private UiImage _arrowClickIndicatorOnInner = null!;

    private readonly List<MinigameCircle> mCircles = [];
    private readonly List<SceneObject> mHiddenObjects = [];
    private ReelGame mGame = null!;
    private Action<bool, bool>? mOnFinishMinigame;
    private MinigameMaskCircle? mPress;                          // while attack is held
    private FrameTask mTask;
    private SoundHandle mAudioReel;
    private AudioID? mReelSound;
    private Vector2 mBoardPosition;                              // where it usually rests
    private int mClosedInFrame = -1;
    private bool mIsArrowMoving;

    static MinigameFishingUI() => ProcessState.OnReset(() => Instance = null!);

    public static MinigameFishingUI Instance { get; private set; } = null!;

    /// <summary>Also in the frame of its closing: the PAUSE that gives the fish up must not open the menu.</summary>
    public bool IsFishing => Object.Active || mClosedInFrame == Clock.Frame;

    protected override void OnCreated()
    {
        (Instance, mBoardPosition) = (this, _board.AnchoredPosition);
        World.State.Add("reel", () => !Object.Active ? null : new
        {
            Angle = mGame.TotalAngle, Turns = mIsArrowMoving, mGame.IsOverGrey, mGame.Outcome, Fish = mGame.FishBarWidth, Line = mGame.LineBarWidth, Teaches = mIsTeaching,
        });
    }

    /// <summary>Once, when the HUD stands.</summary>
    public void Initialize() => Object.Active = false;

    // ---- opening and closing

    /// <param name="fish">Its picture, drawn looking left.</param>
    /// <param name="onFinishMinigame">With success and whether it was well played; not if the dial is closed before.</param>
    /// <param name="onTutorialEnd">With it, the lesson comes before the first lap.</param>
    public void OpenMinigame(Sprite fish, Action<bool, bool> onFinishMinigame, List<MinigameArcData> arcs, MapRegion mapRegion, Action? onTutorialEnd)
    {
        mGame = new(arcs, mapRegion, ((BuffControllerMainCharacter)MainCharacter.Instance!.BuffController).FishingSkillPercentage);
        mOnFinishMinigame = onFinishMinigame;
        _fishSign.Sprite = fish;
        Object.Active = true;
        Hide(ControllerHUD.Instance.InventoryButton.Object);
        Hide(ControllerHUD.Instance.MobileHookStick);            // it would lie over the dial
        _board.AnchoredPosition = mBoardPosition + new Vector2(0, LastInputOrigin.Instance.LastInput == LastInputOrigin.eInputOrigin.Touch ? ABOVE_BUTTONS : 0);
        _greyScoreText.Text = _redScoreText.Text = "0.00";
        _greyScoreText.Enabled = _redScoreText.Enabled = false;  // seen once the fish has landed: until then the bars tell more
        _fishBar.Color = _lineBar.Color = Color.White;
        ShowCountdown(Color.White, isLit: false);
        DisableArrowEffects();
        Show();
        _board.Object.LocalScale = new(OPEN_SCALE);
        World.Tweens.Scale(_board.Object, 1, OPEN_TIME).Eased(Ease.OutBack);
        mTask = World.Tasks.Start(StartNewLap(0, onTutorialEnd));
    }

    private void Hide(SceneObject other)
    {
        if (other.Active) mHiddenObjects.Add(other);
        other.Active = false;
    }

    /// <summary>At once, whatever its state, and without a result.</summary>
    public void CloseMinigame()
    {
        mTask.Stop();
        EndLesson();
        StopArrow();
        ReturnCircles();
        foreach (var moved in (ReadOnlySpan<Component>)[_arrow, _fishBar, _lineBar]) World.Tweens.Cancel(moved.Object);
        _arrow.Object.LocalScale = Vector3.One;
        foreach (var other in mHiddenObjects) other.Active = true;
        mHiddenObjects.Clear();
        MainCharacter.Instance.Alive()?.FishingRod.HookLineRenderer.SetNumberOfSegments(returnToOriginal: true);
        AudioManager.Stop(AudioID.Interface_Companion_Balloon_Loop, AudioManager.STOP_FADE_OUT_LENGHT);
        Object.Active = false;
        mClosedInFrame = Clock.Frame;
    }

    private void ReturnCircles()
    {
        foreach (var circle in mCircles) circle.ReturnToPool();
        mCircles.Clear();
    }

    // ---- before a lap

    private IEnumerator<Wait> StartNewLap(float delay, Action? onTutorialEnd)
    {
        yield return Wait.Seconds(delay);
        ReturnCircles();
        CreateGreyArcs();
        if (mCircles.Count == 0) yield break;
        yield return Wait.Seconds(ARCS_APPEAR);
        if (onTutorialEnd is not null)
        {
            foreach (var wait in Lesson()) yield return wait;
            onTutorialEnd();
        }
        yield return Wait.Seconds(BEFORE_COUNTDOWN);
        foreach (var (light, dim, sound) in sCountdown)
        {
            ShowCountdown(light, isLit: true);
            _startIndicatorImage.Color = dim;
            World.Tweens.Tint(_startIndicatorImage, light, LIGHT_TIME);
            World.Tweens.Scale(_arrow.Object, PUNCH_SCALE, PUNCH_TIME / 2).Eased(Ease.OutQuad).BackAndForth(1);
            AudioManager.Play(sound);
            yield return Wait.Seconds(COUNTDOWN_STEP);
        }
        ShowCountdown(Color.White, isLit: false);
        mIsArrowMoving = true;
    }

    private void CreateGreyArcs()
    {
        foreach (var arc in mGame.Arcs)
        {
            if (arc.LapNumber != mGame.ActualLap || MinigameCircle.Pop<MinigameUIGreyCircle>(_greyCircleContainer) is not { } circle) continue;
            circle.Span(arc.InitialAngle, arc.FinalAngle);
            circle.FadeIn(ARCS_APPEAR);
            mCircles.Add(circle);
        }
    }

    private void ShowCountdown(Color arrow, bool isLit) =>
        (_arrow.Color, _arrowClickIndicatorOff.Color, _startIndicatorImage.Object.Active) = (arrow, arrow, isLit);

    // ---- the lap

    // A menu or a window over it stops the countdown and the arrow.
    protected override void OnFrame()
    {
        bool isCovered = LayerManager.Instance.LayerCount > 0;
        mTask.Paused = isCovered;
        if (isCovered) DisableArrowEffects();
        else Play();
    }

    // Windows hide the HUD, and this with it.
    protected override void OnDisabled() => mTask.Paused = true;

    private void Play()
    {
        if (mGame is not { Outcome: ReelGame.Outcomes.Open } || MainCharacter.Instance.Alive() is not { } hero) return;
        if (ControllerManager.TestCommandDown(Commands.ESCAPE_COMMAND) && !hero.LockInput) hero.StateMachine.InterpretMessage(eStateMachineMessage.CancelFishing);
        else if (mIsArrowMoving) TurnArrow(hero);
    }

    private void TurnArrow(MainCharacter hero)
    {
        bool isTouched = TouchButton_Attack.Instance && TouchButton_Attack.Instance.IsPressed;
        if (mPress && !isTouched && !ControllerManager.TestCommand(Commands.ATTACK_COMMAND)) DisableArrowEffects();
        int lap = mGame.ActualLap;
        mGame.Turn(mGame.Accelerate(_arrowMaxSpeed, Clock.Delta), isReeling: mPress);
        if (mGame.ActualLap != lap) StopArrow();
        else if (ControllerManager.TestCommandDown(Commands.ATTACK_COMMAND) || TouchButton_Attack.IsTapped) BeginPress();    // it counts from here
        if (mPress) ShowPress(mPress, hero);
        RefreshReelSound();
        Show();
        if (mGame.Outcome != ReelGame.Outcomes.Open) mTask = World.Tasks.Start(FinishMinigame(mGame.Outcome == ReelGame.Outcomes.Landed));
        else if (mGame.ActualLap != lap) mTask = World.Tasks.Start(StartNewLap(BETWEEN_LAPS, null));
    }

    private void BeginPress()
    {
        if (!(mPress = MinigameCircle.Pop<MinigameMaskCircle>(_maskCircleContainer))) return;
        mPress.Begin(mGame.TotalAngle);
        mCircles.Add(mPress);
        _arrowClickIndicatorOn.Active = _arrowParticle.Object.Active = true;
        AudioManager.Play(AudioID.VudOver_MinigameFishing_Pulling);
    }

    private void ShowPress(MinigameMaskCircle press, MainCharacter hero)
    {
        _arrowClickIndicatorOnInner.Color = _arrowParticle.Color = mGame.IsOverGrey ? sCorrect : sWrong;
        hero.FishingRod.HookLineRenderer.SetNumberOfSegments(returnToOriginal: false);
        press.Grow(mGame.TotalAngle, mGame.Arcs);
    }

    private void DisableArrowEffects()
    {
        mPress = null;
        _arrowClickIndicatorOn.Active = false;
        _arrowParticle.Object.Active = false;
    }

    private void StopArrow()
    {
        mIsArrowMoving = _tutorialButton.Active = false;
        DisableArrowEffects();
        RefreshReelSound();
    }

    private void RefreshReelSound()
    {
        AudioID? wanted = !mPress ? null : mGame.IsOverGrey ? AudioID.VudOver_MinigameFishing_Reel : AudioID.VudOver_MinigameFishing_Reel_Fail;
        if (wanted == mReelSound && (wanted is null || mAudioReel.IsPlaying)) return;
        mAudioReel.Stop(AudioManager.STOP_FADE_OUT_LENGHT);
        if ((mReelSound = wanted) is { } sound) mAudioReel = AudioManager.Play(sound);
    }

    private void Show()
    {
        _arrow.Object.LocalEulerAngles = new(0, 0, -mGame.TotalAngle);
        (_fishBar.Rect!.Width, _lineBar.Rect!.Width) = (mGame.FishBarWidth, mGame.LineBarWidth);
        _lapText.Write(mGame.LapAmounts - mGame.ActualLap);
        _tutorialButton.Active = mIsArrowMoving && mGame.IsOverGrey;
    }

    private IEnumerator<Wait> FinishMinigame(bool success)
    {
        StopArrow();
        if (success)
        {
            (_greyScoreText.Text, _redScoreText.Text) = ($"{mGame.GreyPercentage:00}%", $"{mGame.RedPercentage:00}%");
            _greyScoreText.Enabled = _redScoreText.Enabled = true;
        }
        World.Tweens.Fade(success ? _fishBar : _lineBar, 0, BLINK_TIME).BackAndForth(BLINKS);
        AudioManager.Play(success ? AudioID.Interface_MinigameFishing_Success : AudioID.Interface_MinigameFishing_Fail);
        yield return Wait.Seconds(RESULT_STAYS);
        mOnFinishMinigame?.Invoke(success, mGame.IsWellPlayed);
    }
}
