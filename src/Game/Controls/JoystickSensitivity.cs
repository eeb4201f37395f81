/// <summary>The dead zone that the player has chosen for the first gamepad. Only the choice for the gamepad that was seen last is remembered.</summary>
public static class JoystickSensitivity
{
    private const string LAST_JOYSTICK_KEY = "LastJoystickConnected", SENSITIVITY_SUFFIX = "_AxisSensitivity";
    private const string NAMED_BY_SDL_KEY = "LastJoystickNamedBySDL";    // missing in settings of older versions, which name the same gamepads otherwise

    static JoystickSensitivity() => ProcessState.OnReset(() => JoystickChanged = null);

    /// <summary>A gamepad has come or gone.</summary>
    public static event Action? JoystickChanged;

    /// <summary>What every gamepad begins with; 0 to 1.</summary>
    public static float DeadZoneDefault { get; } = new Gamepad().DeadZone;

    /// <summary>The dead zone itself: the less, the more sensitive.</summary>
    public static float AxisSensitivity
    {
        get => Math.Clamp(Stored.GetFloat(Key, DeadZoneDefault), DeadZoneDefault, 1);
        set
        {
            Stored.Set(Key, value);
            SetAxisSensitivity(value);
        }
    }

    private static Settings Stored => World.Current.Settings;
    private static string Key => Stored.GetText(LAST_JOYSTICK_KEY) + SENSITIVITY_SUFFIX;
    private static Gamepad? First => World.Current.Input.Gamepads is [var first, ..] ? first : null;

    /// <summary>Once, at start-up.</summary>
    public static void Initialize()
    {
        World.Current.Input.GamepadConnected += _ => HandleOnControllerConnected();
        World.Current.Input.GamepadDisconnected += HandleOnControllerDisconnected;
        HandleOnControllerConnected();
    }

    private static void SetAxisSensitivity(float deadZone)
    {
        if (First is { } joystick) joystick.DeadZone = deadZone;
    }

    private static void HandleOnControllerDisconnected(Gamepad joystick)
    {
        joystick.DeadZone = DeadZoneDefault;                             // the next one takes over its slot
        HandleOnControllerConnected();
    }

    private static void HandleOnControllerConnected()
    {
        if (First is { } joystick)
        {
            if (joystick.Name != Stored.GetText(LAST_JOYSTICK_KEY)) Remember(joystick.Name, keepsChoice: !Stored.Has(NAMED_BY_SDL_KEY) && Stored.Has(Key));
            Stored.Set(NAMED_BY_SDL_KEY, 1);
            SetAxisSensitivity(AxisSensitivity);
        }
        JoystickChanged?.Invoke();
    }

    private static void Remember(string name, bool keepsChoice)
    {
        float chosen = AxisSensitivity;
        Stored.Delete(Key);
        Stored.Set(LAST_JOYSTICK_KEY, name);
        if (keepsChoice) Stored.Set(Key, chosen);
    }
}
