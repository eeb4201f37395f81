/// <summary>A floating stick has its middle where the finger lands. Stored by these numbers.</summary>
public enum StickModes { Fixed = 0, Floating = 1 }

/// <summary>Keeps the modes of the two touch sticks in the stored settings, and hands them to the HUD.</summary>
public static class StickModeHelper
{
    private const string STICKMODE_WALK_KEY = "StickModeWalk", STICKMODE_FISH_KEY = "StickModeFish";
    private const float FIXED_WALK_DEAD_ZONE = 0.1f;                     // share of the stick's range

    public static string GetLabel(StickModes mode) => GameTexts.UI(mode == StickModes.Fixed ? "STICKMODE_FIXED" : "STICKMODE_FLOATING");

    public static StickModes ModeOf(TouchJoystick.Sticks stick)
    {
        var usual = stick == TouchJoystick.Sticks.Walk ? StickModes.Fixed : StickModes.Floating;
        var stored = (StickModes)World.Current.Settings.GetInt(KeyOf(stick), (int)usual);
        return Enum.IsDefined(stored) ? stored : usual;
    }

    public static void SetMode(TouchJoystick.Sticks stick, StickModes mode)
    {
        World.Current.Settings.Set(KeyOf(stick), (int)mode);
        ApplyTo(ControllerHUD.Instance);
    }

    public static void ApplyTo(ControllerHUD hud)
    {
        TouchJoystick walk = hud.MobileWalkStick.Find<TouchJoystick>()!, hook = hud.MobileHookStick.Find<TouchJoystick>()!;
        walk.FollowsTouch = ModeOf(TouchJoystick.Sticks.Walk) == StickModes.Floating;
        hook.FollowsTouch = ModeOf(TouchJoystick.Sticks.Fishing) == StickModes.Floating;
        (walk.DeadZone, hook.DeadZone) = (walk.FollowsTouch ? 0 : FIXED_WALK_DEAD_ZONE, 0);
    }

    private static string KeyOf(TouchJoystick.Sticks stick) => stick == TouchJoystick.Sticks.Walk ? STICKMODE_WALK_KEY : STICKMODE_FISH_KEY;
}
