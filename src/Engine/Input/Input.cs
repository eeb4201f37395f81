namespace Corvane.Engine;

/// <summary>Keyboard, mouse, gamepads and touch, read once at the beginning of a frame.</summary>
public sealed class Input
{
    /// <summary>The pointer on the reference canvas of 1920 x 1080, from its lower left corner.</summary>
    public Vector2 Pointer { get; internal set; }

    internal void Update() { }
}
