using vorel.Corvane.Objects;
using static vorel.Utils.GameTimeScheduler;

/// <summary>
/// The older line of gates, for timed and coloured levers. One can walk through from the moment it is told to open, it saves nothing,
/// and with a showcase the camera shows every change.
/// </summary>
public class Gate : Behaviour, IGate, IBarGate, IAttackReceiver
{
    private const float NAV_MESH_DELAY = 0.05f;                  // seconds

    public enum eGateOpeningMode { None, Button, TimedLever, EnemyKill, ColoredLever, ChallengeRoom }
    public enum eGateOrientations { Horizontal, Vertical }

    [Content("Vertical bars a way that runs east and west")] private eGateOrientations _gateOrientation;
    [Content] private bool _initiallyOpened;
    [Content("the camera shows each change")] private bool _hasCameraAnimation = true;
    [Content] private bool _hasPuzzleSolvedSound = true;
    [Content("of the camera's ways")] private CustomCurve _cameraCurve = new(Curve.EaseInOut);

    private Collider mCollider = null!;
    private NavObstacle mNavMeshObstacle = null!;
    private GateBarsRoot_Default mBarsRoot = null!;
    private GateShowcase mShowcase = null!;
    private int mNumberOfPendingBars;

    static Gate() => ProcessState.OnReset(() => NavMeshRefreshed = null);

    /// <summary>A gate of this line has opened.</summary>
    public static event Action? NavMeshRefreshed;

    public bool HasCameraAnimation => _hasCameraAnimation;

    private IReadOnlyList<SceneObject> Elements => Find<Warnable>()?.ElementsNeededToClear ?? [];

    public bool IsOpened() => mCollider.IsTrigger;
    public bool TryOverrideHasCameraAnimationValue() => _hasCameraAnimation;
    public void SetHasCameraAnimation(bool status) => _hasCameraAnimation = status;

    public void CompleteObjectProgression()
    {
        if (!IsOpened()) SetOpenedState(true, instant: true);
    }

    protected override void OnCreated()
    {
        (mCollider, mNavMeshObstacle, mBarsRoot) = (FindBelow<Collider>()!, FindBelow<NavObstacle>()!, FindBelow<GateBarsRoot_Default>()!);
        mShowcase = new(this, _cameraCurve);
        mCollider.Find<ColliderBroadcaster>()!.TriggerEnter += HandleTriggerEnter;
        Find<Warnable>()?.WarnableClearStateChanged += CheckGateOpen;
        Find<PausableBehaviour>()?.PauseStateChanged += pausable => mShowcase.SetPaused(pausable.IsPaused);
        Find<BaseObjectLifetimeController>()?.SleepOnlyRenderers();
    }

    protected override void OnFirstFrame()
    {
        if (FindBelow<GateBase>() is { } plate)
        {
            OnWillConfigGateOpeningMode(plate);
            plate.ConfigGateOpeningMode(GetGateOpeningMode());
        }
        foreach (var element in Elements) element.Find<Puzzle_Button>()?.SetOnOffSprites(Puzzle_Button.eSwitchActivationTargets.Gate);
        SetOpenedState(TryOverrideInitiallyOpenedValue(), instant: true);
    }

    protected override void OnDestroyed() => mShowcase.Abort();

    protected virtual void OnWillConfigGateOpeningMode(GateBase gateBase) { }
    protected virtual bool TryOverrideInitiallyOpenedValue() => _initiallyOpened;
    protected virtual bool TryOverrideGetOpened(bool opened) => opened && !_initiallyOpened;
    protected virtual bool ConvertClearState(bool clearState) => clearState;

    protected virtual eGateOpeningMode GetGateOpeningMode() => Elements.First()?.Find<IWarnableElement>() switch
    {
        LeverSwitch => eGateOpeningMode.TimedLever,
        Puzzle_Button => eGateOpeningMode.Button,
        { GateOpeningMode: global::eGateOpeningMode.EnemyKill } => eGateOpeningMode.EnemyKill,
        { GateOpeningMode: global::eGateOpeningMode.ChallengeRoom } => eGateOpeningMode.ChallengeRoom,
        _ => eGateOpeningMode.None,
    };

    // ---- a change

    public void CheckGateOpen(bool elementsClearState)
    {
        bool opens = ConvertClearState(elementsClearState);
        if (opens == IsOpened()) return;
        SetOpenedState(opens, instant: false);
        if (opens && _hasPuzzleSolvedSound && GetGateOpeningMode() is not (eGateOpeningMode.TimedLever or eGateOpeningMode.ColoredLever)) AudioManager.Play(AudioID.Interface_Puzzle_Solved);
    }

    public void SetOpenedState(bool opened, bool instant)
    {
        mCollider.IsTrigger = opened;
        mNavMeshObstacle.Enabled = !opened;
        if (opened && NavMeshRefreshed is not null) this.After(NAV_MESH_DELAY, () => NavMeshRefreshed?.Invoke(), ScheduleType.LateUpdate);
        if (instant) mBarsRoot.SetBarsOpen(opened, instantly: true);
        else if (_hasCameraAnimation) mShowcase.Show(() => CloseOrOpenGate(opened));
        else CloseOrOpenGate(opened);
    }

    private void CloseOrOpenGate(bool opened)
    {
        if (opened) GateEffects.RaiseDust(Object, _gateOrientation == eGateOrientations.Vertical);
        else AudioManager.Play(AudioID.Puzzle_Gate_Closing);
        mBarsRoot.SetBarsOpen(opened, instantly: false);
        mNumberOfPendingBars = mBarsRoot.BarCount;
    }

    public void OnGateBarOpened()
    {
        if (IsOpened()) TryToRelieveCamera();
    }

    public void OnGateBarClosed()
    {
        if (!IsOpened()) TryToRelieveCamera();
    }

    private void TryToRelieveCamera()
    {
        if (--mNumberOfPendingBars == 0) mShowcase.Return();
    }

    /// <summary>Once the hero is through, timed levers stay where they are.</summary>
    private void HandleTriggerEnter(Collider other)
    {
        if (other.Object.Layer != NewConstants.LayerNumbers.PLAYER_SCENE) return;
        foreach (var element in Elements) element.FindBelow<LeverSwitch>()?.OnGateTrespassed();
        if (GetGateOpeningMode() == eGateOpeningMode.TimedLever) AudioManager.Play(AudioID.Interface_Puzzle_Solved);
    }

    // ---- attacks

    public bool ShouldStopProjectiles => !IsOpened();
    public AudioID? GetAudioID_AttackReceiveHit => null;
    public bool GetIsDestroyed() => false;

    public bool OnHitByAttack(AbstractAttack attackObject, AbstractAttackInfo attackInfo, Vector3 hitPoint, out AttackResult? attackResult)
    {
        attackResult = new(false, this, false);
        if (!IsOpened() && attackInfo.HasFlag(Interactors.PropInteractor)) GateEffects.ChipStone(attackObject, hitPoint);
        return true;
    }

    protected override void OnAuthored(Action<string> complain)
    {
        if (FindBelow<Collider>()?.Find<ColliderBroadcaster>() is null || FindBelow<NavObstacle>() is null || FindBelow<GateBarsRoot_Default>() is null)
            complain("a gate needs a collider with a ColliderBroadcaster, a NavObstacle and bars below it");
        GateEffects.ShowLook(Object, _gateOrientation == eGateOrientations.Vertical);
    }
}

/// <summary>The plate of an older gate: it shows what opens the gate, and never changes. Without a picture for that, it stays as it is drawn.</summary>
public sealed class GateBase : Behaviour
{
    [Content] private Sprite? _timedSprite, _buttonSprite, _enemySprite, _coloredRedSprite, _coloredYellowSprite;
    [Content("for fights")] private Sprite? _energyTurretSprite;

    private RedYellowSwitch.eColoredGateColors mGateColor;

    public void SetGateColor(RedYellowSwitch.eColoredGateColors color) => mGateColor = color;

    public void ConfigGateOpeningMode(Gate.eGateOpeningMode mode)
    {
        var sprite = mode switch
        {
            Gate.eGateOpeningMode.Button => _buttonSprite,
            Gate.eGateOpeningMode.TimedLever => _timedSprite,
            Gate.eGateOpeningMode.EnemyKill => _enemySprite,
            Gate.eGateOpeningMode.ColoredLever => mGateColor == RedYellowSwitch.eColoredGateColors.Red ? _coloredRedSprite : _coloredYellowSprite,
            Gate.eGateOpeningMode.ChallengeRoom => _energyTurretSprite,
            _ => null,
        };
        if (sprite is not null) FindBelow<SpriteRenderer>()!.Sprite = sprite;
    }
}
