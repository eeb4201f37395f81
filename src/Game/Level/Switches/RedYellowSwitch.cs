using vorel.Corvane.Objects;

/// <summary>A lever of two colours. All of a level turn together, and the gates of the colour that they show stand open. Nothing is saved.</summary>
public sealed class RedYellowSwitch : Behaviour, IAttackReceiver
{
    private const float ACTIVATING_TIME = 0.15f, POST_ACTIVATION_GAP_TIME = 0.15f;       // seconds

    public enum eColoredGateColors { Yellow, Red }
    public enum eColoredLeverStates { Yellow, GoingToYellow, WaitingPostGoingToYellowGap, Red, GoingToRed, WaitingPostGoingToRedGap }

    [Content] private LeverStick _stick = null!;
    [Content] private Sprite _yellowLeverSprite = null!, _redLeverSprite = null!;

    public event Action<RedYellowSwitch, eColoredLeverStates>? StateChanged;

    public eColoredLeverStates CurrentState { get; private set; }
    public eColoredGateColors CurrentColor { get; private set; }

    /// <summary>What coloured gates are told while the levers show a colour.</summary>
    public static readonly IReadOnlyDictionary<eColoredGateColors, bool> GATE_COLOR_TO_BOOL_CONVERSION =
        new Dictionary<eColoredGateColors, bool> { [eColoredGateColors.Yellow] = true, [eColoredGateColors.Red] = false };

    private eColoredLeverStates NextState => CurrentState switch
    {
        eColoredLeverStates.Yellow => eColoredLeverStates.GoingToRed,
        eColoredLeverStates.GoingToRed => eColoredLeverStates.WaitingPostGoingToRedGap,
        eColoredLeverStates.WaitingPostGoingToRedGap => eColoredLeverStates.Red,
        eColoredLeverStates.Red => eColoredLeverStates.GoingToYellow,
        eColoredLeverStates.GoingToYellow => eColoredLeverStates.WaitingPostGoingToYellowGap,
        _ => eColoredLeverStates.Yellow,
    };

    protected override void OnCreated()
    {
        Find<BaseObjectLifetimeController>()?.SleepOnlyRenderers();
        FindBelow<LeverSwitchTrigger>()!.Evt_LeverHooked += Flip;
        if (World.Find<ColoredGatesManager>() is null) World.NewObject(nameof(ColoredGatesManager)).Add<ColoredGatesManager>();
    }

    public void Flip()
    {
        if (CurrentState is eColoredLeverStates.Yellow or eColoredLeverStates.Red) GoOn();
    }

    private void GoOn() => SwitchState(NextState, callStateChangedCallback: true);

    /// <summary>Any state but the next of the round is refused.</summary>
    public void SwitchState(eColoredLeverStates newState, bool callStateChangedCallback)
    {
        if (newState == NextState) Enter(newState);
        if (callStateChangedCallback) StateChanged?.Invoke(this, newState);
    }

    private void Enter(eColoredLeverStates state)
    {
        CurrentState = state;
        if (state is eColoredLeverStates.GoingToRed or eColoredLeverStates.GoingToYellow) _stick.Swing(1 - _stick.Share, ACTIVATING_TIME, GoOn);
        else if (state is eColoredLeverStates.Red or eColoredLeverStates.Yellow) ShowColor(state == eColoredLeverStates.Red ? eColoredGateColors.Red : eColoredGateColors.Yellow);
        else _stick.Swing(_stick.Share, POST_ACTIVATION_GAP_TIME, GoOn);
    }

    private void ShowColor(eColoredGateColors color)
    {
        CurrentColor = color;
        _stick.Find<SpriteRenderer>()!.Sprite = color == eColoredGateColors.Red ? _redLeverSprite : _yellowLeverSprite;
    }

    public bool ShouldStopProjectiles => true;
    public AudioID? GetAudioID_AttackReceiveHit => null;
    public bool GetIsDestroyed() => false;

    public bool OnHitByAttack(AbstractAttack attackObject, AbstractAttackInfo attackInfo, Vector3 hitPoint, out AttackResult? attackResult)
    {
        attackResult = new(false, this, false);
        if (attackObject.TriggerCollider.Object.Layer == NewConstants.LayerNumbers.PLAYER_ATTACK) Flip();
        return true;
    }
}

/// <summary>Joins the coloured levers and gates of a level. The first lever makes it.</summary>
public sealed class ColoredGatesManager : Behaviour
{
    private readonly List<RedYellowGate> mGates = [];
    private readonly List<RedYellowSwitch> mLevers = [];

    protected override void OnCreated()
    {
        World.FindAll(mGates);
        World.FindAll(mLevers);
        foreach (var lever in mLevers) lever.StateChanged += HandleColoredLeverStateChanged;
    }

    public void HandleColoredLeverStateChanged(RedYellowSwitch sender, RedYellowSwitch.eColoredLeverStates newState)
    {
        if (newState is RedYellowSwitch.eColoredLeverStates.GoingToRed or RedYellowSwitch.eColoredLeverStates.GoingToYellow)
            foreach (var lever in mLevers.Except(sender)) lever.SwitchState(newState, callStateChangedCallback: false);
        else if (newState is RedYellowSwitch.eColoredLeverStates.Red or RedYellowSwitch.eColoredLeverStates.Yellow)
            foreach (var gate in mGates) gate.CheckGateOpen(RedYellowSwitch.GATE_COLOR_TO_BOOL_CONVERSION[mLevers[0].CurrentColor]);
    }
}
