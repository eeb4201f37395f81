namespace vorel.Corvane.Controllers;

/// <summary>Binds the commands to keys and buttons. Hints show the first of a device; a mouse button only to players who use the mouse.</summary>
public static class InputDeviceInitializer
{
    public static void Initialize() => World.Current.Input.Bindings = new Bindings()
        .AddAxis(InputDeviceActions.Move_Horizontal, PadAxis.LeftX, Key.A, Key.D, Key.Left, Key.Right)
        .AddAxis(InputDeviceActions.Move_Vertical, PadAxis.LeftY, Key.S, Key.W, Key.Down, Key.Up)
        .AddAxis(InputDeviceActions.Fishing_Aim_Horizontal, PadAxis.RightX)
        .AddAxis(InputDeviceActions.Fishing_Aim_Vertical, PadAxis.RightY)

        .Add(InputDeviceActions.Attack, "ATTACK", MouseButton.Left, Key.J, PadButton.West)
        .Add(InputDeviceActions.Aim, "AIM", MouseButton.Right, Key.K, PadButton.R2, PadButton.R1)
        .Add(InputDeviceActions.CancelCast, "CANCEL_CAST", Key.Q, MouseButton.Middle, PadButton.L1)
        .Add(InputDeviceActions.Roll, "ROLL", Key.Space, PadButton.East)
        .Add(InputDeviceActions.Talk, "TALK", Key.F, Key.Enter, PadButton.South)
        .Add(InputDeviceActions.SwapWeapon, "SWAP_WEAPON", Key.Digit1, PadButton.L2)
        .Add(InputDeviceActions.Settings, "SETTINGS", Key.Digit2, Key.X, PadButton.North)
        .Add(InputDeviceActions.Select, "SELECT", Key.M, PadButton.Select)
        .Add(InputDeviceActions.ArrowOnlyUp, "ARROW_UP", Key.Digit4, Key.PageUp, PadButton.DpadUp)
        .Add(InputDeviceActions.ArrowOnlyDown, "ARROW_DOWN", Key.Digit3, Key.PageDown, PadButton.DpadDown)
        .Add(InputDeviceActions.ArrowOnlyLeft, "ARROW_LEFT", Key.Digit5, Key.Home, PadButton.DpadLeft)
        .Add(InputDeviceActions.ArrowOnlyRight, "ARROW_RIGHT", Key.Digit6, Key.End, PadButton.DpadRight)

        // Screens act on the press of PAUSE and on the release of BACK: on one key, it would close two of them.
        .Add(InputDeviceActions.Escape, "PAUSE", Key.Escape, PadButton.Start)
        .Add(InputDeviceActions.Back, "BACK", Key.Backspace, PadButton.East)
        .Add(InputDeviceActions.Commit, "COMMIT", Key.Enter, Key.F, Key.Space, PadButton.South)
        .Add(InputDeviceActions.Up, "UP", Key.W, Key.Up, PadButton.DpadUp, PadButton.LeftStickUp)
        .Add(InputDeviceActions.Down, "DOWN", Key.S, Key.Down, PadButton.DpadDown, PadButton.LeftStickDown)
        .Add(InputDeviceActions.Right, "RIGHT", Key.D, Key.Right, PadButton.DpadRight, PadButton.LeftStickRight)
        .Add(InputDeviceActions.Left, "LEFT", Key.A, Key.Left, PadButton.DpadLeft, PadButton.LeftStickLeft)
        .Add(InputDeviceActions.TabBack, "TAB_BACK", Key.Q, PadButton.L1)
        .Add(InputDeviceActions.TabNext, "TAB_NEXT", Key.E, PadButton.R1)
        .Add(InputDeviceActions.XToPlay, "X_TO_PLAY", Key.Enter, Key.Space, PadButton.South)
        .Add(InputDeviceActions.CloudSync, "CLOUD_SYNC", Key.C, PadButton.West)
        .Add(InputDeviceActions.AnyGamepadBtn, "ANY_GAMEPAD_BTN", Key.Enter, Key.Space, Key.F, Key.Backspace, Key.W, Key.A, Key.S, Key.D, Key.Up, Key.Left, Key.Down, Key.Right,
            PadButton.DpadUp, PadButton.DpadLeft, PadButton.DpadDown, PadButton.DpadRight, PadButton.LeftStickUp, PadButton.LeftStickLeft, PadButton.LeftStickDown, PadButton.LeftStickRight, PadButton.South, PadButton.East, PadButton.West, PadButton.North,
            PadButton.L1, PadButton.R1, PadButton.L2, PadButton.R2, PadButton.Start, PadButton.Select);
}
