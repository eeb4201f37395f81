using vorel.Corvane.Characters;
using static vorel.Corvane.Objects.LeverSwitch.eLeverSwitchStates;

namespace vorel.Corvane.Objects;

/// <summary>
/// A lever that snaps over and creeps back; its gate stands open meanwhile. It stops for good when the hero is through, and it keeps
/// creeping while its room sleeps.
/// </summary>
public sealed class LeverSwitch : Behaviour, IWarnableElement, IAttackReceiver
{
    private const float ACTIVATING_TIME = 0.15f, POST_ACTIVATION_GAP_TIME = 0.15f;       // seconds

    public enum eLeverSwitchStates { Deactivated, Activating, Deactivating, WaitingPostActivationGap, Activated }

    [Content("seconds that it takes to creep back")] private float _deactivationTime = 5;
    [Content] private LeverStick _stick = null!;
    [Content] private SpriteRenderer _lamp = null!;
    [Content("of the lamp, while the gate is open and shut")] private Sprite _activatedLeverSprite = null!, _deactivatedLeverSprite = null!;

    public event Action<LeverSwitch>? LeverPressed;

    public eLeverSwitchStates CurrentState { get; private set; }

    protected override void OnCreated()
    {
        Find<BaseObjectLifetimeController>()?.SleepOnlyRenderers();
        FindBelow<LeverSwitchTrigger>()!.Evt_LeverHooked += Press;
    }

    public void Press()
    {
        if (CurrentState is not (Deactivated or Deactivating)) return;
        SwitchState(Activating);
        LeverPressed?.Invoke(this);
    }

    /// <summary>Any change that isn't the next of its round is refused, except to stop for good.</summary>
    public void SwitchState(eLeverSwitchStates newState)
    {
        if ((CurrentState, newState) is not ((Deactivated or Deactivating, Activating) or (Activating, WaitingPostActivationGap)
            or (WaitingPostActivationGap, Deactivating) or (Deactivating, Deactivated) or (_, Activated))) return;
        CurrentState = newState;
        if (newState == Activating) _stick.Swing(1, ACTIVATING_TIME * (1 - _stick.Share), () => SwitchState(WaitingPostActivationGap));
        else if (newState == WaitingPostActivationGap) _stick.Swing(1, POST_ACTIVATION_GAP_TIME, () => SwitchState(Deactivating));
        else if (newState == Deactivating) _stick.Swing(0, _deactivationTime, () => SwitchState(Deactivated));
        else _stick.Stop();
        if (newState is Deactivating or Deactivated) Report(isClear: newState == Deactivating);
    }

    private void Report(bool isClear)
    {
        _lamp.Sprite = isClear ? _activatedLeverSprite : _deactivatedLeverSprite;
        Find<Warner>()!.ChangeClearState(isClear);
    }

    /// <summary>The gate stays as it is.</summary>
    public void OnGateTrespassed() => SwitchState(Activated);

    public bool ShouldStopProjectiles => true;
    public AudioID? GetAudioID_AttackReceiveHit => null;
    public bool GetIsDestroyed() => false;

    public bool OnHitByAttack(AbstractAttack attackObject, AbstractAttackInfo attackInfo, Vector3 hitPoint, out AttackResult? attackResult)
    {
        attackResult = new(false, this, false);
        if (attackObject.Owner && attackObject.Owner.Find<MainCharacter>() is not null) Press();
        return true;
    }
}

/// <summary>The part of a timed or coloured lever that turns. It only runs while it is on its way, and waits in pauses.</summary>
public sealed class LeverStick : Behaviour
{
    private const float PRECISION = 0.001f;                      // seconds

    [Content("from one end to the other; degrees, clockwise")] private float _swing = 120;

    private PausableBehaviour? mPausable;
    private float mFrom, mTo, mElapsed, mSeconds;
    private Action? mThen;

    /// <summary>0 as it is drawn, 1 at the other end.</summary>
    public float Share { get; private set; }

    protected override void OnCreated()
    {
        mPausable = FindAbove<PausableBehaviour>();
        Stop();
    }

    /// <summary>Evenly. A swing to where it is already is a wait.</summary>
    public void Swing(float share, float seconds, Action then)
    {
        mFrom = Share;
        mTo = share;
        mElapsed = 0;
        mSeconds = seconds;
        mThen = then;
        Enabled = true;
    }

    public void Stop() => Enabled = false;

    protected override void OnFrame()
    {
        if (mPausable && mPausable.IsPaused) return;
        mElapsed += Clock.Delta;
        bool hasArrived = mElapsed > mSeconds - PRECISION;
        Share = hasArrived ? mTo : float.Lerp(mFrom, mTo, mElapsed / mSeconds);
        Object.LocalEulerAngles = new(0, 0, -_swing * Share);
        if (!hasArrived) return;
        Stop();
        mThen!();
    }
}
