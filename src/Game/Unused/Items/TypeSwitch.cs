/// <summary>Runs the first action that fits the class of an object: TypeSwitch.Do(item, TypeSwitch.Case&lt;Item_Fish&gt;(Cook), TypeSwitch.Default(Keep)).</summary>
public static class TypeSwitch
{
    public sealed record CaseInfo(bool IsDefault, Type? Target, Action<object> Action);

    public static void Do(object source, params ReadOnlySpan<CaseInfo> cases)
    {
        foreach (var entry in cases)
            if (entry.IsDefault || entry.Target!.IsInstanceOfType(source))
            {
                entry.Action(source);
                return;
            }
    }

    public static CaseInfo Case<T>(Action action) => new(false, typeof(T), _ => action());
    public static CaseInfo Case<T>(Action<T> action) => new(false, typeof(T), source => action((T)source));
    public static CaseInfo Default(Action action) => new(true, null, _ => action());
}
