namespace vorel.Corvane.Controllers;

/// <summary>The player's keyboard, mouse, gamepads and the touch controls on the screen.</summary>
public sealed class InputDeviceController : BaseController, IWalkJoystickOwner, IFishingJoystickOwner
{
    // Nothing asks for these: the remote is known by its name, the sticks on the screen by their place in the HUD.
    public const int APPLE_TV_CONTROLLER_ID = 114;
    public const string CUSTOM_CONTROLLER_TAG = "TouchController";

    private const string APPLE_TV_IDENTIFIER = "Siri";

    // Most commands are over when they have begun: only these can be held, and the arrows of the HUD don't tell of their release.
    private static readonly HashSet<string> sHoldable = ["ATTACK", "UP", "DOWN", "RIGHT", "LEFT", "TAB_BACK"];
    private static readonly HashSet<string> sOnlyPressed = ["ARROW_UP", "ARROW_RIGHT", "ARROW_DOWN", "ARROW_LEFT"];
    private static readonly MouseButton[] sMouseButtons = [MouseButton.Left, MouseButton.Right, MouseButton.Middle];

    private readonly Input mPlayer = World.Current.Input;

    public Vector2 WalkJoystickOffset => new(mPlayer.Axis(InputDeviceActions.Move_Horizontal), mPlayer.Axis(InputDeviceActions.Move_Vertical));
    public Vector2 FishingJoystickOffset => new(mPlayer.Axis(InputDeviceActions.Fishing_Aim_Horizontal), mPlayer.Axis(InputDeviceActions.Fishing_Aim_Vertical));

    // ---- devices

    public ReadOnlySpan<Gamepad> Joysticks => mPlayer.Gamepads;
    public bool HasJoystickAssigned => Joysticks.Length > 0;
    public bool HasOnlyAppleTVJoystickAssigned => Joysticks.Length == 1 && IsAppleTVJoystick(Joysticks[0]);
    /// <summary>The stick on the screen that throws the hook is there for a finger.</summary>
    public bool HasCustomControllerAssigned => ControllerHUD.Instance.Alive() is { MobileHookStick.ActiveInHierarchy: true };
    public bool HasMouseAssigned => mPlayer.HasMouse;
    public bool IsUsingKeyboard => mPlayer.AnyKeyHeld;

    /// <summary>A button is held or a stick has moved.</summary>
    public bool IsUsingJoystick
    {
        get
        {
            foreach (var joystick in Joysticks)
                if (joystick.IsUsed) return true;
            return false;
        }
    }

    public bool IsAppleTVAiming
    {
        get
        {
            foreach (var joystick in Joysticks)
                if (IsAppleTVJoystick(joystick)) return joystick.IsAnyButtonHeld;
            return false;
        }
    }

    public static bool IsAppleTVJoystick(Gamepad joystick) => joystick.Name.Contains(APPLE_TV_IDENTIFIER);

    // ---- commands

    public override bool IsMakingCommand(string commandName) =>
        sHoldable.Contains(commandName) && mPlayer.IsActionHeld(ActionOf(commandName)) && !IsMeantForHud(commandName);

    public override bool IsMakingCommandUp(string commandName) => !sOnlyPressed.Contains(commandName) && mPlayer.IsActionReleased(ActionOf(commandName));

    public override bool IsMakingCommandDown(string commandName) => mPlayer.IsActionPressed(ActionOf(commandName)) && !IsMeantForHud(commandName);

    /// <summary>The left mouse button attacks, too; but not with a press that began on a button of the HUD, however long it is held.</summary>
    private bool IsMeantForHud(string commandName) =>
        commandName == Commands.ATTACK_COMMAND && mPlayer.IsHeld(MouseButton.Left)
        && World.Current.Ui.PressBeganOn.Alive() is { } pressed && pressed.FindAbove<ControllerHUD>() is not null
        && (pressed.FindAbove<UiButton>() is { Interactable: true } || pressed.FindAbove<SelectableButton>() is not null);

    public override bool IsMakingAnyCommandUp(bool ignoreMouse) => mPlayer.AnyReleased && !(ignoreMouse && WasMouseReleased());

    private int ActionOf(string commandName) => mPlayer.Bindings.Find(commandName) ?? int.MaxValue;

    private bool WasMouseReleased()
    {
        foreach (var button in sMouseButtons)
            if (mPlayer.IsReleased(button)) return true;
        return false;
    }
}
