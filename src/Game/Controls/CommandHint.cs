/// <summary>Shows in a text what the player has to press for a command, with the device he uses now. Ask again when <see cref="LastInputOrigin.OnInputChange"/> tells.</summary>
public static class CommandHint
{
    private static readonly Dictionary<Button, string> sPictures = new()
    {
        [Key.Up] = "key-up", [Key.Down] = "key-down", [Key.Left] = "key-left", [Key.Right] = "key-right",
        [Key.Space] = "key-space", [Key.Enter] = "key-enter", [Key.Tab] = "key-tab", [Key.Backspace] = "key-back", [Key.Escape] = "key-esc",
        [Key.LeftShift] = "key-shift", [Key.LeftControl] = "key-ctrl", [Key.LeftAlt] = "key-alt",
        [MouseButton.Left] = "mouse-left", [MouseButton.Right] = "mouse-right", [MouseButton.Middle] = "mouse-middle",
    };

    private static readonly Dictionary<Button, string> sShortNames = new() { [Key.PageUp] = "PgUp", [Key.PageDown] = "PgDn" };

    private static readonly Dictionary<PadButton, GamepadControlType> sControls = new()
    {
        [PadButton.DpadUp] = GamepadControlType.DpadUp, [PadButton.DpadRight] = GamepadControlType.DpadRight,
        [PadButton.DpadDown] = GamepadControlType.DpadDown, [PadButton.DpadLeft] = GamepadControlType.DpadLeft,
        [PadButton.South] = GamepadControlType.ButtonCross, [PadButton.East] = GamepadControlType.ButtonCircle,
        [PadButton.West] = GamepadControlType.ButtonSquare, [PadButton.North] = GamepadControlType.ButtonTriangle,
        [PadButton.L1] = GamepadControlType.ButtonL1, [PadButton.L2] = GamepadControlType.ButtonL2,
        [PadButton.R1] = GamepadControlType.ButtonR1, [PadButton.R2] = GamepadControlType.ButtonR2,
        [PadButton.Select] = GamepadControlType.Select, [PadButton.Start] = GamepadControlType.Start,
        [PadButton.LeftStick] = GamepadControlType.StickLeft, [PadButton.RightStick] = GamepadControlType.StickRight,
    };

    private static readonly Dictionary<string, GamepadControlType> sSticks = new() { ["WALK"] = GamepadControlType.StickLeft, ["HOOK"] = GamepadControlType.StickRight };

    // What a finger holds on the screen. For all else he taps the thing itself.
    private static readonly Dictionary<string, string> sFingerSigns = new()
    {
        ["WALK"] = "finger-walk", ["HOOK"] = "finger-hook", [Commands.AIM_COMMAND] = "finger-hook", [Commands.ATTACK_COMMAND] = "finger-attack", [Commands.ROLL] = "finger-roll",
    };

    /// <summary>Tags for a text; nothing for what a finger taps itself.</summary>
    /// <param name="commandName">A command, "WALK" or "HOOK".</param>
    public static string Of(string commandName)
    {
        if (LastInputOrigin.IsTouch()) return SignOfControl(commandName) is { } sign ? $"<sprite name={sign}>" : "";
        // The stick aims the hook, and a trigger throws it.
        if (LastInputOrigin.IsGamepad() && sSticks.TryGetValue(commandName, out var stick)) return Of(stick) + (commandName == "HOOK" ? Of(Commands.AIM_COMMAND) : "");
        if (commandName == "WALK") return KeysToWalk();
        var bindings = World.Current.Input.Bindings;
        if (bindings.Find(commandName == "HOOK" ? Commands.AIM_COMMAND : commandName) is not { } action) return "";
        Button? shown = null;
        foreach (var button in bindings.ButtonsOf(action))
        {
            bool isBetter = shown is null || shown.Value.IsMouse && !LastInputOrigin.Instance.AimsWithPointer;
            if (button.IsPad == LastInputOrigin.IsGamepad() && isBetter) shown = button;
        }
        return shown is not { } chosen ? "" : chosen.IsPad ? TagOf(chosen.AsPad) : TagOf(chosen);
    }

    /// <summary>Before the words of a lesson: those with a mouse or fingers press what it frames.</summary>
    public static string ForGamepad(string commandName) => LastInputOrigin.IsGamepad() ? $"{Of(commandName)} " : "";

    /// <summary>The button that strikes shows the weapon in hand, and he knows it by that.</summary>
    private static string? SignOfControl(string commandName) =>
        commandName == Commands.ATTACK_COMMAND && InventoryManager.SelectedWeapon is { } weapon ? weapon.MenuIcon.Name : sFingerSigns.GetValueOrDefault(commandName);

    public static string Of(GamepadControlType control) =>
        CustomController.GetSymbolName(control, LastInputOrigin.Instance.LastGamepadType == LastInputOrigin.GamepadTypes.PS) is { Length: > 0 } name ? $"<sprite name={name}>" : "";

    private static string KeysToWalk()
    {
        string[] keys = [NameOf(Key.W), NameOf(Key.A), NameOf(Key.S), NameOf(Key.D)];
        return string.Concat(keys) == "WASD" ? "<sprite name=keys-walk>" : $"<key={keys[0]}>\n<key={keys[1]}><key={keys[2]}><key={keys[3]}>";
    }

    private static string TagOf(PadButton button) => sControls.TryGetValue(button, out var control) ? Of(LastInputOrigin.Instance.SignOn(button) ?? control) : "";

    private static string TagOf(Button button) =>
        sPictures.TryGetValue(button, out var picture) ? $"<sprite name={picture}>" : $"<key={NameOf(button)}>";

    // As it is written on the player's keyboard, if that is one of our letters. "Digit1" has 1 written on it.
    private static string NameOf(Button key) =>
        World.Current.Input.LabelOf(key.AsKey) is { } label && World.Current.Content.Lettering.Has(label) ? label.ToString()
        : sShortNames.GetValueOrDefault(key) ?? key.ToString().Replace("Digit", "");
}

/// <summary>Writes down what to press for a command, and writes anew when the player takes up another device or weapon.</summary>
public sealed class CommandHintText : Behaviour
{
    [Content("ATTACK, TALK and so on; WALK and HOOK for what takes a whole hand")] private string _command = "";

    private LastInputOrigin mOrigin = null!;

    protected override void OnCreated()
    {
        mOrigin = LastInputOrigin.Instance;
        mOrigin.OnInputChange += Write;
        InventoryManager.OnWeaponChanged += Write;
    }

    // The saved game may have changed since.
    protected override void OnEnabled() => Write();

    protected override void OnDestroyed()
    {
        mOrigin.OnInputChange -= Write;
        InventoryManager.OnWeaponChanged -= Write;
    }

    private void Write()
    {
        if (Find<UiText>() is { } text) text.Text = CommandHint.Of(_command);
    }
}
