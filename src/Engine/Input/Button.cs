using System.Diagnostics.CodeAnalysis;

namespace Corvane.Engine;

/// <summary>Keys by their place on an American keyboard. The numbers are those with which USB keyboards report them, and the window library too.</summary>
public enum Key : short
{
    A = 4, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit1 = 30, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9, Digit0,
    Enter = 40, Escape, Backspace, Tab, Space, Minus, Equal, LeftBracket, RightBracket, Backslash,
    Semicolon = 51, Apostrophe, Grave, Comma, Period, Slash, CapsLock,
    F1 = 58, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
    PrintScreen = 70, ScrollLock, Pause, Insert, Home, PageUp, Delete, End, PageDown, Right, Left, Down, Up,
    NumLock = 83, PadDivide, PadMultiply, PadSubtract, PadAdd, PadEnter, Pad1, Pad2, Pad3, Pad4, Pad5, Pad6, Pad7, Pad8, Pad9, Pad0, PadDecimal,
    Menu = 101, PadEqual = 103,
    LeftControl = 224, LeftShift, LeftAlt, LeftSuper, RightControl, RightShift, RightAlt, RightSuper,
}

public enum MouseButton : byte { Left, Right, Middle, Side, Extra, Forward, Back }

/// <summary>Gamepad buttons by their place, since every maker writes something else on them. A stick pushed halfway counts as a button too.</summary>
public enum PadButton : byte
{
    DpadUp, DpadRight, DpadDown, DpadLeft,
    North, East, South, West,
    L1, L2, R1, R2, Select, Home, Start, LeftStick, RightStick,
    LeftStickUp, LeftStickRight, LeftStickDown, LeftStickLeft,
    RightStickUp, RightStickRight, RightStickDown, RightStickLeft,
}

/// <summary>What is written on one of the four main buttons of a gamepad. Makers disagree even about where A is.</summary>
public enum PadLabel : byte { Unknown, A, B, X, Y, Cross, Circle, Square, Triangle }

public enum PadAxis : byte { None, LeftX, LeftY, RightX, RightY }

/// <summary>A key, a mouse button or a gamepad button: whatever can be pressed.</summary>
public readonly record struct Button
{
    private const int FIRST_MOUSE = 232, FIRST_PAD = 240;
    internal const int COUNT = 272;

    internal readonly short Number;

    internal Button(int number) => Number = (short)number;

    public static implicit operator Button(Key key) => new((int)key);
    public static implicit operator Button(MouseButton button) => new(FIRST_MOUSE + (int)button);
    public static implicit operator Button(PadButton button) => new(FIRST_PAD + (int)button);

    public bool IsKey => Number < FIRST_MOUSE;
    public bool IsMouse => Number is >= FIRST_MOUSE and < FIRST_PAD;
    public bool IsPad => Number >= FIRST_PAD;

    public Key AsKey => (Key)Number;
    public MouseButton AsMouse => (MouseButton)(Number - FIRST_MOUSE);
    public PadButton AsPad => (PadButton)(Number - FIRST_PAD);

    /// <summary>"Enter", "mouse.Left" or "pad.South".</summary>
    public override string ToString() =>
        IsKey ? AsKey.ToString() : IsMouse ? "mouse." + AsMouse : "pad." + AsPad;

    /// <summary>Reads what <see cref="ToString"/> writes.</summary>
    public static bool TryParse(string name, [NotNullWhen(true)] out Button? button)
    {
        button = null;
        if (name.Length == 0 || !char.IsLetter(name[0])) return false;             // an enumeration would take its numbers too
        if (name.StartsWith("mouse.") && Enum.TryParse(name[6..], out MouseButton mouse) && Enum.IsDefined(mouse)) button = mouse;
        else if (name.StartsWith("pad.") && Enum.TryParse(name[4..], out PadButton pad) && Enum.IsDefined(pad)) button = pad;
        else if (Enum.TryParse(name, out Key key) && Enum.IsDefined(key)) button = key;
        return button is not null;
    }
}
