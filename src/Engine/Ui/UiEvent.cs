namespace Corvane.Engine;

/// <summary>An operation that content binds to an event: a public method by name.</summary>
[ContentData]
public sealed class UiBinding
{
    [Content("whose operation it is; without one, the nearest object from the widget upwards that has it")]
    public SceneObject? Target { get; set; }

    [Content("the name of a public method")]
    public string Operation { get; set; } = "";

    [Content("a number, a text or a name for the method, if it takes one")]
    public string Argument { get; set; } = "";

    internal void Call(SceneObject widget)
    {
        for (var at = Target ? Target : widget; at is not null; at = Target ? null : at.Parent)
            if (at.CallByName(Operation, Argument)) return;
        Log.Error($"the widget \"{widget.Name}\" calls an operation \"{Operation}\" that no component of {(Target ? $"\"{Target.Name}\"" : "it and the objects above it")} has");
    }
}

/// <summary>What happens on a click or the like: operations bound in content, then listeners of the running game.</summary>
[ContentData]
public sealed class UiEvent
{
    [Content] private UiBinding[] _calls = [];

    public event Action? Happened;

    public void Bind(string operation, SceneObject? target = null) => _calls = [.. _calls, new() { Operation = operation, Target = target }];

    /// <param name="widget">On which it happened.</param>
    public void Invoke(SceneObject widget)
    {
        foreach (var call in _calls) call.Call(widget);
        Happened?.Invoke();
    }
}
