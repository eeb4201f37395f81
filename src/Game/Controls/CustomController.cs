public enum GamepadControlType
{
    Dpad, DpadLeft, DpadUp, DpadRight, DpadDown,
    StickLeft, StickRight,
    Start, Select,
    ButtonCross, ButtonCircle, ButtonSquare, ButtonTriangle,
    ButtonR1, ButtonR2, ButtonL1, ButtonL2,
}

/// <summary>The pictures of gamepad buttons for texts, in the signs of both families: <c>$"&lt;sprite name={name}&gt;"</c>.</summary>
public static class CustomController
{
    private static readonly Dictionary<GamepadControlType, (string PS, string XB)> sSymbols = new()
    {
        [GamepadControlType.Dpad] = ("ps_arrow_blank", "xb_arrow_blank"),
        [GamepadControlType.DpadLeft] = ("ps_arrow_left", "xb_arrow_left"),
        [GamepadControlType.DpadUp] = ("ps_arrow_up", "xb_arrow_up"),
        [GamepadControlType.DpadRight] = ("ps_arrow_right", "xb_arrow_right"),
        [GamepadControlType.DpadDown] = ("ps_arrow_down", "xb_arrow_down"),
        [GamepadControlType.StickLeft] = ("stick_l", "stick_l"),
        [GamepadControlType.StickRight] = ("stick_r", "stick_r"),
        [GamepadControlType.Start] = ("ps_options", "xb_menu"),
        [GamepadControlType.Select] = ("ps_share", ""),
        [GamepadControlType.ButtonCross] = ("ps_cross", "xb_a"),
        [GamepadControlType.ButtonCircle] = ("ps_circle", "xb_b"),
        [GamepadControlType.ButtonSquare] = ("ps_square", "xb_cross"),
        [GamepadControlType.ButtonTriangle] = ("ps_tri", "xb_y"),
        [GamepadControlType.ButtonR1] = ("ps_r1", "xb_rb"),
        [GamepadControlType.ButtonR2] = ("ps_r2", "xb_rt"),
        [GamepadControlType.ButtonL1] = ("ps_l1", "xb_lb"),
        [GamepadControlType.ButtonL2] = ("ps_l2", "xb_lt"),
    };

    /// <summary>Empty where the family has no sign.</summary>
    public static string GetSymbolName(GamepadControlType button, bool isPS4) =>
        !sSymbols.TryGetValue(button, out var symbol) ? "" : isPS4 ? symbol.PS : symbol.XB;
}
