namespace Corvane.Engine;

/// <summary>
/// Stands in for a player in tests and play scripts. What it does counts from the next frame on. Places are given as one sees them
/// in a picture of 1920 x 1080: from the upper left corner.
/// </summary>
public sealed class Hands(Input input) : IDeviceSource
{
    private const int FINGER = 0;
    private readonly List<Action<DeviceState>> mMoves = [];

    void IDeviceSource.Read(DeviceState devices)
    {
        foreach (var move in mMoves) move(devices);
        mMoves.Clear();
    }

    /// <summary>An action of the game ("ATTACK"), which uses the first key bound to it, or a button by its own name ("Enter", "mouse.Left", "pad.South").</summary>
    public void Hold(string name) => Set(name, down: true);
    public void Release(string name) => Set(name, down: false);

    public void Point(float x, float y) => mMoves.Add(d => d.Pointer = OnCanvas(x, y));
    public void Touch(float x, float y) => mMoves.Add(d => d.PutFinger(FINGER, OnCanvas(x, y)));
    public void LiftFinger() => mMoves.Add(d => d.LiftFinger(FINGER));
    public void TurnWheel(float notches) => mMoves.Add(d => d.Wheel += notches);

    /// <summary>The sticks of the first gamepad, which is plugged in for it.</summary>
    public void Tilt(Vector2 left, Vector2 right) => mMoves.Add(d =>
    {
        var pad = d.Gamepad(0);
        (pad.IsConnected, pad.LeftStick, pad.RightStick) = (true, left, right);
    });

    public void Set(Button button, bool down) => mMoves.Add(d => d.Set(button, down));

    private void Set(string name, bool down) => Set(Find(name), down);

    private Button Find(string name)
    {
        if (input.Bindings.Find(name) is { } action && input.Bindings.ButtonsOf(action) is { Count: > 0 } buttons)
            return buttons.OrderBy(b => b.IsKey ? 0 : b.IsPad ? 1 : 2).First();       // a mouse button would also click what lies below it
        if (Button.TryParse(name, out var button)) return button.Value;
        throw new PlayFailure($"there is no action \"{name}\" with a key, and no such key; actions are {string.Join(", ", input.Bindings.Names)}");
    }

    private static Vector2 OnCanvas(float x, float y) => new(x, 1080 - y);
}
