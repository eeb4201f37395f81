namespace Corvane.Engine;

/// <summary>
/// Which buttons and sticks stand for which action. The game numbers its actions and axes, and gives each a name
/// that play scripts use.
/// </summary>
public sealed class Bindings
{
    internal readonly record struct Axis(PadAxis Stick, Button[] Less, Button[] More);

    private readonly Dictionary<string, int> mNumbers = [];

    internal Button[][] Actions { get; private set; } = [];
    internal Axis[] Axes { get; private set; } = [];

    public Bindings Add(int action, string name, params Button[] buttons)
    {
        Actions = WithRoomFor(Actions, action, []);
        Actions[action] = buttons;
        mNumbers[name] = action;
        return this;
    }

    /// <summary>A stick, and pairs of keys that push it all the way: keys[0] down or left, keys[1] up or right, and so on.</summary>
    public Bindings AddAxis(int axis, PadAxis stick, params Button[] keys)
    {
        Axes = WithRoomFor(Axes, axis, new(PadAxis.None, [], []));
        Axes[axis] = new(stick, [.. keys.Where((_, i) => i % 2 == 0)], [.. keys.Where((_, i) => i % 2 == 1)]);
        return this;
    }

    /// <summary>For hints on the screen: the first key or the first gamepad button is the one to show.</summary>
    public IReadOnlyList<Button> ButtonsOf(int action) => action < Actions.Length ? Actions[action] : [];

    public IReadOnlyCollection<string> Names => mNumbers.Keys;

    public int? Find(string name) => mNumbers.TryGetValue(name, out int number) ? number : null;

    private static T[] WithRoomFor<T>(T[] list, int index, T nothing) =>
        index < list.Length ? list : [.. list, .. Enumerable.Repeat(nothing, index + 1 - list.Length)];
}
