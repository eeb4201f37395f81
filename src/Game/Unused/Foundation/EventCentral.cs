using System.Reflection;

namespace vorel.Utils;

/// <summary>Raises the events of its heirs by name.</summary>
public class EventCentral
{
    private readonly Dictionary<string, FieldInfo> mEvents = [];

    public EventCentral()
    {
        foreach (var field in GetType().GetFields(BindingFlags.Instance | BindingFlags.NonPublic))
            if (field.FieldType.IsAssignableTo(typeof(Delegate))) mEvents.Add(field.Name, field);
    }

    public void RaiseEvent(string eventName, params object?[] parameters) => ((Delegate?)mEvents[eventName].GetValue(this))?.DynamicInvoke(parameters);
}
