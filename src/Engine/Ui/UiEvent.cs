using System.Reflection;

namespace Corvane.Engine;

/// <summary>An operation that content binds to an event: a method without arguments, by name, on a component.</summary>
[ContentData]
public sealed class UiBinding
{
    [Content("whose operation it is")] private Component? _target;
    [Content("the name of a method without arguments")] private string _operation = "";

    private Action? mCall;

    public UiBinding() { }

    public UiBinding(Component target, string operation) => (_target, _operation) = (target, operation);

    internal void Invoke()
    {
        if (!_target) return;
        mCall ??= Find(_target);
        mCall();
    }

    private Action Find(Component target)
    {
        const BindingFlags ANY = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        var method = target.GetType().GetMethod(_operation, ANY, []);
        return method?.CreateDelegate<Action>(target)
            ?? throw new MissingMethodException($"{target.GetType().Name} on \"{target.Name}\" has no operation \"{_operation}\" without arguments");
    }
}

/// <summary>What happens on a click or the like: operations bound in content, then listeners of the running game.</summary>
[ContentData]
public sealed class UiEvent
{
    [Content] private readonly List<UiBinding> _bindings = [];

    public event Action? Happened;

    public void Bind(Component target, string operation) => _bindings.Add(new(target, operation));

    public void Invoke()
    {
        foreach (var binding in _bindings) binding.Invoke();
        Happened?.Invoke();
    }
}
