/// <summary>Clear for good once its levers show a pattern.</summary>
public sealed class Puzzle_Gate_Controller : Behaviour, IWarnableElement
{
    private const float CHECK_INTERVAL = 0.1f;                   // seconds

    [Content] private List<LeverNormalChangingLevers> _levers = [];
    [Content("for each lever whether it must be on; without it, all must")] private List<bool> _leverStates = [];
    [Content("turns all levers off")] private Puzzle_Button? _resetButton;

    private SchedulePayload? mCheck;
    private bool mWasPatternSeen;

    public eGateOpeningMode GateOpeningMode => eGateOpeningMode.LeverNormal;
    public bool IsRememberedByGate => true;

    protected override void OnFirstFrame()
    {
        mCheck = this.Every(CHECK_INTERVAL, CheckPattern);
        if (!_resetButton) return;
        _resetButton.SetOnOffSprites(Puzzle_Button.eSwitchActivationTargets.None);
        _resetButton.Warner.ClearStateChanged += ResetLevers;
    }

    /// <summary>The pattern must be seen twice.</summary>
    private void CheckPattern()
    {
        for (int i = 0; i < _levers.Count; i++)
            if (_levers[i].IsChanging || _levers[i].IsLeverOn != (_leverStates.Count == 0 || _leverStates[i])) return;
        if (mWasPatternSeen)
        {
            mCheck!.Stop();
            Warner.Of(Object).ChangeClearState(true);
        }
        mWasPatternSeen = true;
    }

    private void ResetLevers(Warner button, bool isPressed)
    {
        foreach (var lever in _levers)
            if (isPressed && lever.IsLeverOn) lever.TryToggleLeverState();
    }

    protected override void OnPlaced(Action<string> complain)
    {
        if (_levers.Count == 0) complain("has no levers");
        if (_leverStates.Count > 0 && _leverStates.Count != _levers.Count) complain($"has {_levers.Count} levers, but a pattern of {_leverStates.Count}");
        if (_resetButton) _resetButton.IsRemembered = false;
    }
}

/// <summary>A lever, and the gates that it opens if they are shut and shuts if they are open.</summary>
[ContentData]
public sealed class LeversToGates
{
    [Content] public LeverNormal Lever { get; private set; } = null!;
    [Content] public List<Puzzle_Gate> Gates { get; private set; } = [];
}

/// <summary>Sluices: each lever flips a group of gates. In the scene the gates name this; each gets an element of its own below it.</summary>
public sealed class Puzzle_Gate_Controller2 : Behaviour, IWarnableElement
{
    private const float RESTORE_DELAY = 0.01f;                   // seconds: the gates have started by then

    private sealed class GateElement : Behaviour, IWarnableElement
    {
        public eGateOpeningMode GateOpeningMode => eGateOpeningMode.LeverNormal;
    }

    [Content] private List<LeversToGates> _warnerLogic = [];

    private readonly Dictionary<Puzzle_Gate, Warner> mGateWarners = [];

    protected override void OnPlaced(Action<string> complain)
    {
        foreach (var group in _warnerLogic)
            foreach (var gate in group.Gates)
                if (gate && !mGateWarners.ContainsKey(gate)) mGateWarners[gate] = AddElement(gate);
    }

    private Warner AddElement(Puzzle_Gate gate)
    {
        var element = new SceneObject($"for {gate.Name}");
        element.SetParent(Object, keepPlace: false);
        element.Add<GateElement>();
        gate.Warnable.SetElements([element]);
        return Warner.Of(element);
    }

    protected override void OnFirstFrame()
    {
        foreach (var group in _warnerLogic)
        {
            group.Lever.Warner.ClearStateChanged += (_, _) => Flip(group);
        }
        this.After(RESTORE_DELAY, FollowSavedLevers);
    }

    private void Flip(LeversToGates group)
    {
        foreach (var gate in group.Gates) mGateWarners[gate].ChangeClearState(!gate.IsOpen);
    }

    /// <summary>The levers are saved, the gates aren't: a gate is open when an odd number of its levers is on.</summary>
    private void FollowSavedLevers()
    {
        foreach (var gate in mGateWarners.Keys)
            if (_warnerLogic.Count(group => group.Lever.IsLeverOn && group.Gates.Contains(gate)) % 2 == 1) gate.CompleteObjectProgression();
    }
}
