namespace vorel.Corvane;

/// <summary>Stands open while the coloured levers of its level show its colour.</summary>
public sealed class RedYellowGate : Gate
{
    [Content] private RedYellowSwitch.eColoredGateColors _gateColor;

    private bool ClearStateOfColor => RedYellowSwitch.ToClearState(_gateColor);

    protected override void OnWillConfigGateOpeningMode(GateBase gateBase) => gateBase.SetGateColor(_gateColor);
    protected override eGateOpeningMode GetGateOpeningMode() => eGateOpeningMode.ColoredLever;
    protected override bool TryOverrideInitiallyOpenedValue() => ClearStateOfColor;
    protected override bool ConvertClearState(bool clearState) => clearState == ClearStateOfColor;
}
