namespace Corvane.Engine;

/// <summary>A window whose devices <see cref="Hands"/> can move.</summary>
public interface IMovableWindow : IDeviceSource, IMovableDevices
{
    void Resize(int width, int height);
}

/// <summary>
/// Stands in for a player in tests and play scripts. What it does counts from the next frame on. Places are given as one sees them
/// in a picture of 1920 x 1080: from the upper left corner. Where the screen has another shape, these are its middle.
/// </summary>
/// <param name="window">Hears of what they do as it hears of a player. Without a window, the game's devices are written to.</param>
public sealed class Hands(Input input, IMovableWindow? window = null) : IDeviceSource
{
    private readonly List<Action<IMovableDevices>> mMoves = [];

    void IDeviceSource.Read(DeviceState devices)
    {
        foreach (var move in mMoves) move(window is null ? devices : window);
        mMoves.Clear();
        window?.Read(devices);
    }

    /// <summary>An action of the game ("ATTACK"), which uses the first key bound to it, or a button by its own name ("Enter", "mouse.Left", "pad.South").</summary>
    public void Hold(string name) => Set(name, down: true);
    public void Release(string name) => Set(name, down: false);

    public void Point(float x, float y) => mMoves.Add(d => d.Point(OnCanvas(x, y)));

    /// <summary>Puts a finger down, or moves it there.</summary>
    public void Touch(float x, float y, int finger = 0) => mMoves.Add(d => d.PutFinger(finger, OnCanvas(x, y)));
    public void LiftFinger(int finger = 0) => mMoves.Add(d => d.LiftFinger(finger));
    public void CancelFinger(int finger = 0) => mMoves.Add(d => d.CancelFinger(finger));
    public void TurnWheel(float notches) => mMoves.Add(d => d.TurnWheel(notches));

    /// <inheritdoc cref="IMovableDevices.Tilt"/>
    public void Tilt(Vector2 left, Vector2 right) => mMoves.Add(d => d.Tilt(left, right));
    public void UnplugGamepad() => mMoves.Add(d => d.UnplugGamepad());

    /// <summary>At once. Without a window, only the screen takes that shape.</summary>
    public void Resize(int width, int height)
    {
        if (window is null) Screen.Fit(new(width, height));
        else window.Resize(width, height);
    }

    public void Set(Button button, bool down) => mMoves.Add(d => d.Set(button, down));

    private void Set(string name, bool down) => Set(Find(name), down);

    private Button Find(string name)
    {
        if (input.Bindings.Find(name) is { } action && input.Bindings.ButtonsOf(action) is { Count: > 0 } buttons)
            return buttons.OrderBy(b => b.IsKey ? 0 : b.IsPad ? 1 : 2).First();       // a mouse button would also click what lies below it
        if (Button.TryParse(name, out var button)) return button.Value;
        throw new PlayFailure($"there is no action \"{name}\" with a key, and no such key; actions are {string.Join(", ", input.Bindings.Names)}");
    }

    private static Vector2 OnCanvas(float x, float y) => Screen.UsualCorner + new Vector2(x, Camera.CANVAS_HEIGHT - y);

    /// <summary>Where they must point to meet a point of the screen.</summary>
    public static Vector2 PlaceOf(Vector2 screenPoint)
    {
        var place = screenPoint - Screen.UsualCorner;
        return place with { Y = Camera.CANVAS_HEIGHT - place.Y };
    }
}
