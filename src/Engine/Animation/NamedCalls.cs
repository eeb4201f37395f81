using System.Globalization;
using System.Reflection;

namespace Corvane.Engine;

/// <summary>
/// Calls public methods by name, as the events of clips do: on every component of an object that has one, disabled ones too. Looked
/// up once for each class, name and argument.
/// </summary>
public static class NamedCalls
{
    private sealed record Call(MethodInvoker Method, bool TakesArgument, object? Argument);

    private static readonly Dictionary<(Type, string, string), Call?> sKnown = [];

    /// <param name="argument">A number, a text or the name of an enumeration's value; empty for none.</param>
    /// <returns>Whether anybody has such a method.</returns>
    public static bool CallByName(this SceneObject o, string method, string argument = "")
    {
        bool anybody = false;
        for (int i = 0; i < o.Components.Length; i++)             // by index: the called method may add components
        {
            var component = o.Components[i];
            if (Find(component.GetType(), method, argument) is not { } call) continue;
            anybody = true;
            try
            {
                if (call.TakesArgument) call.Method.Invoke(component, call.Argument);
                else call.Method.Invoke(component);
            }
            catch (Exception e) { World.Failed(component, method, e); }
        }
        return anybody;
    }

    /// <summary>Whether a component of that class would be called.</summary>
    internal static bool Hears(Type type, string method, string argument) => Find(type, method, argument) is not null;

    private static Call? Find(Type type, string method, string argument)
    {
        lock (sKnown)
        {
            if (sKnown.TryGetValue((type, method, argument), out var known)) return known;
            return sKnown[(type, method, argument)] = LookUp(type, method, argument);
        }
    }

    private static Call? LookUp(Type type, string name, string argument)
    {
        foreach (var method in type.GetMethods(BindingFlags.Instance | BindingFlags.Public))
        {
            if (method.Name != name || method.IsSpecialName) continue;
            var parameters = method.GetParameters();
            if (parameters.Length == 0) return new(MethodInvoker.Create(method), false, null);
            if (parameters.Length == 1 && TryRead(argument, parameters[0].ParameterType, out object? value)) return new(MethodInvoker.Create(method), true, value);
        }
        return null;
    }

    private static bool TryRead(string text, Type type, out object? value)
    {
        value = text;
        if (type == typeof(string)) return true;
        if (type.IsEnum) return Enum.TryParse(type, text, out value);
        if (!type.IsPrimitive) return false;
        try
        {
            value = Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
            return true;
        }
        catch (FormatException) { return false; }
        catch (OverflowException) { return false; }
    }
}
