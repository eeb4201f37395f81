/// <summary>For tuning a stick on the screen: logs its range at each click.</summary>
public sealed class InputDeviceFix2 : Behaviour
{
    [Content] private TouchJoystick _joystick = null!;

    protected override void OnFrame()
    {
        if (World.Input.IsPressed(MouseButton.Left)) Log.Info($"{_joystick.StickRange}");
    }
}

/// <summary>Marks the touch control that strikes.</summary>
public sealed class AttackButton : Behaviour;

/// <summary>Marks the touch control that casts.</summary>
public sealed class CastButton : Behaviour;
