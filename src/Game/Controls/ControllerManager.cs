namespace vorel.Corvane.Controllers;

/// <summary>A source of commands, such as keyboard, gamepad or touch: pressed and released are true for one frame.</summary>
public abstract class BaseController
{
    public virtual bool IsMakingCommand(string commandName) => false;
    public virtual bool IsMakingCommandUp(string commandName) => false;
    public virtual bool IsMakingCommandDown(string commandName) => false;
    public virtual bool IsMakingAnyCommandUp(bool ignoreMouse) => false;
}

public interface IWalkJoystickOwner
{
    /// <summary>-1 to 1; right and away from the viewer are positive.</summary>
    Vector2 WalkJoystickOffset { get; }
}

public interface IFishingJoystickOwner
{
    Vector2 FishingJoystickOffset { get; }
}

/// <summary>Asks everybody who can give commands. The game asks here, never the devices.</summary>
public static class ControllerManager
{
    private static readonly List<BaseController> sControllers = [];

    static ControllerManager() => ProcessState.OnReset(sControllers.Clear);

    public static void AddController(BaseController controller) => sControllers.Add(controller);

    /// <summary>Held.</summary>
    public static bool TestCommand(string commandName) => Ask(static (controller, name) => controller.IsMakingCommand(name), commandName);

    /// <summary>Released in this frame.</summary>
    public static bool TestCommandUp(string commandName) => Ask(static (controller, name) => controller.IsMakingCommandUp(name), commandName);

    /// <summary>Pressed in this frame.</summary>
    public static bool TestCommandDown(string commandName) => Ask(static (controller, name) => controller.IsMakingCommandDown(name), commandName);

    public static bool TestAnyCommandUp(bool ignoreMouse) => Ask(static (controller, ignoresMouse) => controller.IsMakingAnyCommandUp(ignoresMouse), ignoreMouse);

    /// <summary>In this frame, with any key, button, click or finger.</summary>
    public static bool IsAnythingPressed => World.Current.Input.AnyPressed || World.Current.Input.PointerPress == FingerPhase.Began;

    private static bool Ask<T>(Func<BaseController, T, bool> isMaking, T what)
    {
        bool isMade = false;
        foreach (var controller in sControllers) isMade |= isMaking(controller, what);
        return isMade;
    }

    public static T? GetController<T>() where T : BaseController
    {
        foreach (var controller in sControllers)
            if (controller is T found) return found;
        return null;
    }
}
