using static vorel.Utils.GameTimeScheduler;

/// <summary>Opens when all elements of its <see cref="Warnable"/> are clear, and lets the camera show it.</summary>
public abstract class AbstractPuzzleGate : AbstractGate
{
    private const float GATE_FADE_DURATION = 0.4f;               // seconds

    [Content("can't be seen until it closes")] private bool _isInvisible;
    [Content("stands open until its fight begins")] private bool _initiallyOpened;
    [Content("the camera shows its next change")] private bool _hasCameraAnimation = true;
    [Content] private bool _hasPuzzleSolvedSound = true;
    [Content("of the camera's ways")] private CustomCurve _cameraCurve = new(Curve.EaseInOut);

    private GateShowcase mShowcase = null!;
    private int mNumberOfPendingBars;

    /// <summary>A showcase has ended, and the camera follows the hero again.</summary>
    public event Action? GateCameraMovementFinished;

    public Warnable Warnable => Find<Warnable>()!;
    public eGateOpeningMode OpeningMode { get; private set; }
    public bool IsInvisible => _isInvisible;
    public bool HasCameraAnimation => _hasCameraAnimation;

    public bool InitiallyOpened
    {
        get => _isInvisible || _initiallyOpened && ShowInitiallyOpened();
        set => _initiallyOpened = value;
    }

    /// <summary>Whether the last change was.</summary>
    public bool IsInstantly { get; private set; }

    protected AbstractGateBarsRoot GateBarsRoot { get; private set; } = null!;
    protected bool IsCompleted => ObjectProgression && ObjectProgression.IsCompleted;

    /// <summary>Seconds before the camera sets out.</summary>
    protected virtual float PreOpenDelayTime => GateShowcase.PRE_OPEN_DELAY_TIME;

    protected virtual bool ShowInitiallyOpened() => true;
    protected virtual IEnumerable<SoundHandle> GetAudiosPauseExceptionWhenCameraAnimating() => [];

    public void SetHasCameraAnimation(bool status) => _hasCameraAnimation = status;
    public void ResetCameraMoveEvent() => GateCameraMovementFinished = null;

    /// <summary>From now on the camera comes back to the hero, wherever it was before.</summary>
    public void ChangeCameraPosition() => mShowcase.ReturnsToHero = true;

    protected override void InternalAwake()
    {
        OpeningMode = GetGateOpeningMode();
        GateBarsRoot = FindBelow<AbstractGateBarsRoot>()!;
        mShowcase = new(this, _cameraCurve) { Delay = PreOpenDelayTime, AudiosPauseException = GetAudiosPauseExceptionWhenCameraAnimating };
        mShowcase.Finished += () => GateCameraMovementFinished?.Invoke();
        Find<PausableBehaviour>()?.PauseStateChanged += pausable => mShowcase.SetPaused(pausable.IsPaused);
        Find<BaseObjectLifetimeController>()?.SleepOnlyRenderers();
        Warnable.WarnableClearStateChanged += HandleWarnableClearStateChanged;
        Warnable.WarnableStarted += HandleWarnableStarted;
    }

    protected override void InternalOnDestroy() => mShowcase.Abort();

    protected eGateOpeningMode GetGateOpeningMode() =>
        Warnable.ElementsNeededToClear is [var first, ..] && first.Find<IWarnableElement>() is { } element ? element.GateOpeningMode : eGateOpeningMode.None;

    // ---- following the elements

    protected virtual void HandleWarnableStarted()
    {
        GateBarsRoot.ConfigBarAppearance(OpeningMode);
        FindBelow<AbstractGateBase>()?.ConfigGateOpeningMode(OpeningMode);
        bool isSolved = !ObjectProgression ? Warnable.GetClearState() : IsCompleted;
        bool opened = isSolved || InitiallyOpened;
        SetOpenedState(opened, instant: true);
        foreach (var element in Warnable.ElementsNeededToClear)
        {
            element.Find<Puzzle_Button>()?.SetOnOffSprites(Puzzle_Button.eSwitchActivationTargets.Gate);
            element.Find<IWarner>()?.SetWarnerState(opened);
        }
        if (!isSolved) SetSeen(false);
    }

    protected virtual void HandleWarnableClearStateChanged(bool clearState)
    {
        if (!IsCompleted) CheckGateOpen(clearState);
    }

    private void CheckGateOpen(bool isClear)
    {
        if (isClear == IsOpen)
        {
            if (isClear) SetSeen(true);
            return;
        }
        SetOpenedState(isClear, instant: false);
        if (isClear && _hasPuzzleSolvedSound && OpeningMode != eGateOpeningMode.TimedSwitch) AudioManager.Play(AudioID.Interface_Puzzle_Solved);
    }

    // ---- a change

    protected override ScheduleType GetGateOpeningScheduleType() => _hasCameraAnimation ? ScheduleType.TimeScaleIndependent : ScheduleType.Normal;
    protected override float GetGateOpeningTime() => GateBarsRoot.GetBarOpeningTime();

    public override void SetOpenedState(bool opened, bool instant)
    {
        base.SetOpenedState(opened, instant);
        IsInstantly = instant;
        if (instant)
        {
            SetSeen(opened);
            MoveParts(opened, instantly: true);
            mShowcase.Return();                                  // no bar will call it back
        }
        else if (_hasCameraAnimation) MoveCamera(() => OnCameraArrived(opened));
        else OnCameraArrived(opened);
    }

    protected virtual void MoveCamera(Action onCameraArrived) => mShowcase.Show(onCameraArrived);

    protected virtual void OnCameraArrived(bool opened)
    {
        if (!_isInvisible || opened)
        {
            Toggle(opened);
            return;
        }
        foreach (var picture in Pictures()) World.Tweens.Tint(picture, Color.White, GATE_FADE_DURATION).Unscaled();
        this.After(GATE_FADE_DURATION, () => Toggle(opened), ScheduleType.TimeScaleIndependent);
    }

    protected void Toggle(bool opened)
    {
        mNumberOfPendingBars = GateBarsRoot.BarCount;
        InternalToggleGate(opened);
        MoveParts(opened, instantly: false);
    }

    protected virtual void InternalToggleGate(bool opened) { }

    private void MoveParts(bool opened, bool instantly)
    {
        GateBarsRoot.SetBarsOpen(opened, instantly);
        FindBelow<AbstractGateBase>()?.OnOpenOrCloseGate(opened, instantly);
    }

    /// <summary>A bar has come to rest; after the last one the camera goes back.</summary>
    /// <param name="disableCameraAnimation">Later changes are not shown.</param>
    protected void TryToRelieveCamera(bool forceRelieve, bool disableCameraAnimation)
    {
        InternalTryToRelieveCamera(forceRelieve);
        if (!mShowcase.IsWatching || --mNumberOfPendingBars > 0 && !forceRelieve) return;
        _hasCameraAnimation = !disableCameraAnimation;
        mShowcase.Return();
    }

    protected virtual void InternalTryToRelieveCamera(bool forceRelieve) { }

    private void SetSeen(bool isSeen)
    {
        if (!_isInvisible) return;
        foreach (var picture in Pictures()) picture.Color = isSeen ? Color.White : Color.White.WithAlpha(0);
    }

    private List<SpriteRenderer> Pictures()
    {
        var pictures = new List<SpriteRenderer>();
        Object.FindAllBelow(pictures, inactiveToo: true);
        return pictures;
    }

    // ---- content

    protected override void OnAuthored(Action<string> complain)
    {
        base.OnAuthored(complain);
        if (Find<Warnable>() is null || FindBelow<AbstractGateBarsRoot>() is null) complain("a puzzle gate needs a Warnable, and bars below it");
    }

    /// <summary>A gate that waits for nothing is opened by its level's script, and remembers that too.</summary>
    protected override void OnPlaced(Action<string> complain)
    {
        var elements = Warnable.ElementsNeededToClear;
        bool remembers = elements.Count == 0 || elements.Any(element => element && element.Find<IWarnableElement>() is { IsRememberedByGate: true });
        if (remembers && !ObjectProgression) Object.Add<ObjectProgressionConfiguration>();
    }
}

/// <summary>Hears the clips of its bars end.</summary>
public interface IBarGate : IEngineObject
{
    void OnGateBarOpened();
    void OnGateBarClosed();
}

/// <summary>The ordinary gate of four bars. The camera shows its first change only.</summary>
public class Puzzle_Gate : AbstractPuzzleGate, IBarGate
{
    private const float PERCENTAGE_GATE_OPENING_TIME = 0.5f;

    [Content("without a showcase otherwise: shows its first change if that happens off the screen")] private bool _hasCameraAnimationByVisibility;

    public void ForceClose() => SetOpenedState(false, instant: false);

    protected override bool ShowInitiallyOpened() => GetGateOpeningMode() == eGateOpeningMode.ChallengeRoom;
    protected override float GetGateOpeningTime() => base.GetGateOpeningTime() * PERCENTAGE_GATE_OPENING_TIME;

    public override void SetOpenedState(bool opened, bool instant)
    {
        if (!instant && _hasCameraAnimationByVisibility && !HasCameraAnimation) SetHasCameraAnimation(FindBelow<SpriteRenderer>() is not { IsSeen: true });
        base.SetOpenedState(opened, instant);
    }

    protected override void InternalToggleGate(bool opened)
    {
        GateEffects.RaiseDust(Object, GateOrientation == GateOrientations.Vertical);
        AudioManager.Play(opened ? AudioID.Puzzle_Gate_Openning : AudioID.Puzzle_Gate_Closing, Object.Position);
    }

    public void OnGateBarOpened()
    {
        if (IsOpen) TryToRelieveCamera(forceRelieve: false, disableCameraAnimation: true);
    }

    public void OnGateBarClosed()
    {
        if (!IsOpen) TryToRelieveCamera(forceRelieve: false, disableCameraAnimation: true);
    }

    protected override void InternalTryToRelieveCamera(bool forceRelieve)
    {
        if (!IsInstantly) _hasCameraAnimationByVisibility = false;
    }

    protected override void HandleWarnableClearStateChanged(bool clearState)
    {
        if (OpeningMode == eGateOpeningMode.EnemyKill && (!ObjectProgression || IsCompleted)) return;
        base.HandleWarnableClearStateChanged(clearState);
        ObjectProgression.Alive()?.CompleteProgress(clearState);
    }
}

/// <summary>Beside the animator of a bar: hands the events of its clips to the gate above.</summary>
public sealed class GateAnimationBridge : Behaviour
{
    public void OnGateBarOpened() => FindAbove<IBarGate>()?.OnGateBarOpened();
    public void OnGateBarClosed() => FindAbove<IBarGate>()?.OnGateBarClosed();
}
