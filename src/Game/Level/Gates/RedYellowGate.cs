namespace vorel.Corvane;

/// <summary>Stands open while the coloured levers of its level show its colour.</summary>
public sealed class RedYellowGate : Gate
{
    [Content] private RedYellowSwitch.eColoredGateColors _gateColor;

    private bool ClearStateOfColor => RedYellowSwitch.GATE_COLOR_TO_BOOL_CONVERSION[_gateColor];

    protected override void OnWillConfigGateOpeningMode(GateBase gateBase) => gateBase.SetGateColor(_gateColor);
    protected override eGateOpeningMode GetGateOpeningMode() => eGateOpeningMode.ColoredLever;
    protected override bool TryOverrideInitiallyOpenedValue() => ClearStateOfColor;
    protected override bool TryOverrideGetOpened(bool opened) => opened;
    protected override bool ConvertClearState(bool clearState) => clearState == ClearStateOfColor;
}
