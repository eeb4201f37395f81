#pragma warning disable IDE1006 // These names are settled, and not in the usual capitals.

namespace vorel.Corvane.Controllers;

/// <summary>The numbers under which the input devices know the game's axes and commands.</summary>
public static class InputDeviceActions
{
    public const int Move_Horizontal = 0;
    public const int Move_Vertical = 1;
    public const int Fishing_Aim_Horizontal = 2;
    public const int Fishing_Aim_Vertical = 3;
    public const int Attack = 4;
    public const int Aim = 6;
    public const int Commit = 10;
    public const int Back = 11;
    public const int Up = 13;
    public const int Down = 14;
    public const int Right = 15;
    public const int Left = 16;
    public const int TabBack = 18;
    public const int TabNext = 19;
    public const int Settings = 20;
    public const int XToPlay = 21;
    public const int AnyGamepadBtn = 22;
    public const int CancelCast = 23;
    public const int Roll = 24;
    public const int Talk = 25;
    public const int ArrowOnlyUp = 26;
    public const int ArrowOnlyRight = 27;
    public const int ArrowOnlyDown = 28;
    public const int ArrowOnlyLeft = 29;
    public const int Select = 30;
    public const int SwapWeapon = 32;
    public const int Escape = 33;
    public const int CloudSync = 34;
}
