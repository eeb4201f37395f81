/// <summary>
/// Knows what the player used last, so that screens show the right keys and buttons. It follows the devices before anything else
/// of a frame happens: the click that takes over from a gamepad must already count as one.
/// </summary>
public sealed class LastInputOrigin : Singleton<LastInputOrigin>
{
#pragma warning disable IDE1006 // A settled name.
    /// <summary>Keyboard and mouse count as one.</summary>
    public enum eInputOrigin { Gamepad, Mouse, Touch }
#pragma warning restore IDE1006
    public enum GamepadTypes { XB, PS }

    // For gamepads of which nobody knows what is written on them.
    private static readonly string[] sNamesOfPS = ["sony", "dualshock", "playstation", "dualsense", "ps3", "ps4", "ps5"];

    private static readonly Dictionary<PadLabel, GamepadControlType> sSigns = new()
    {
        [PadLabel.A] = GamepadControlType.ButtonCross, [PadLabel.B] = GamepadControlType.ButtonCircle,
        [PadLabel.X] = GamepadControlType.ButtonSquare, [PadLabel.Y] = GamepadControlType.ButtonTriangle,
    };

    private InputDeviceController mController = null!;
    private PadLabel mSouthLabel;                                        // where one letter is, the others follow

    public eInputOrigin LastInput { get; private set; }
    public GamepadTypes LastGamepadType { get; private set; }

    /// <summary>Which of the main buttons has this one's sign on it: on some gamepads, A and B have changed places, and so have X and Y.</summary>
    public GamepadControlType? SignOn(PadButton button) =>
        mController.HasJoystickAssigned && sSigns.TryGetValue(mController.Joysticks[0].LabelOf(button), out var sign) ? sign : null;

    /// <summary>False for a player who strikes and casts with keys and leaves the mouse alone: hints then show him keys, and the hero looks where he walks.</summary>
    public bool AimsWithPointer { get; private set; }

    public event Action? OnInputChange;

    public static bool IsGamepad() => Instance.LastInput == eInputOrigin.Gamepad;
    public static bool IsTouch() => Instance.LastInput == eInputOrigin.Touch;

    protected override void OnCreated()
    {
        base.OnCreated();
        mController = ControllerManager.GetController<InputDeviceController>() ?? throw new InvalidOperationException("register the InputDeviceController first");
        World.Input.LastDeviceChanged += Follow;
        World.Input.GamepadConnected += Refresh;
        World.Input.GamepadDisconnected += Refresh;
        World.Input.KeyLabelsChanged += Tell;
        Show(mController.HasJoystickAssigned ? eInputOrigin.Gamepad : mController.HasMouseAssigned ? eInputOrigin.Mouse : eInputOrigin.Touch);
        Tell();
    }

    protected override void OnDestroyed()
    {
        World.Input.LastDeviceChanged -= Follow;
        World.Input.GamepadConnected -= Refresh;
        World.Input.GamepadDisconnected -= Refresh;
        World.Input.KeyLabelsChanged -= Tell;
    }

    protected override void OnFrame()
    {
        var input = World.Input;
        bool strikes = ControllerManager.TestCommandDown(Commands.ATTACK_COMMAND) || ControllerManager.TestCommandDown(Commands.AIM_COMMAND);
        bool aimsWithPointer = input.IsPointerUsed || AimsWithPointer && !strikes;
        if (aimsWithPointer == AimsWithPointer) return;
        AimsWithPointer = aimsWithPointer;
        Tell();
    }

    private void Follow(DeviceKind device) => Show((eInputOrigin)device);

    // Another gamepad may have come to be the first, with other signs on its buttons.
    private void Refresh(Gamepad gamepad) => Show(LastInput);

    public void SetLastInput(eInputOrigin origin)
    {
        World.Input.LastDevice = (DeviceKind)origin;
        Show(origin);
    }

    private void Show(eInputOrigin origin)
    {
        var family = origin == eInputOrigin.Gamepad ? FamilyOfFirstJoystick() : GamepadTypes.PS;
        var southLabel = mController.HasJoystickAssigned ? mController.Joysticks[0].LabelOf(PadButton.South) : mSouthLabel;
        if (origin == LastInput && family == LastGamepadType && southLabel == mSouthLabel) return;
        (LastInput, LastGamepadType, mSouthLabel) = (origin, family, southLabel);
        Tell();
    }

    private void Tell()
    {
        World.Input.ShowsPointer = LastInput == eInputOrigin.Mouse;
        OnInputChange?.Invoke();
    }

    private GamepadTypes FamilyOfFirstJoystick()
    {
        if (!mController.HasJoystickAssigned) return LastGamepadType;
        var joystick = mController.Joysticks[0];
        bool isPS = joystick.LabelOf(PadButton.South) switch
        {
            PadLabel.Cross => true,
            PadLabel.Unknown => sNamesOfPS.Any(word => joystick.Name.Contains(word, StringComparison.OrdinalIgnoreCase)),
            _ => false,
        };
        return isPS ? GamepadTypes.PS : GamepadTypes.XB;
    }
}
