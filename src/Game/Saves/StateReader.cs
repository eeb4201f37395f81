using System.Collections;
using System.Globalization;
using System.Text.Json;

/// <summary>
/// Reads the document of a state. It may come from anywhere, and can do nothing but fill the members that <see cref="StateFormat"/> lists.
/// </summary>
internal static class StateReader
{
    /// <summary>Fails on anything that isn't a whole and sound document of that state.</summary>
    public static AbstractGameState Read(Type stateType, string text)
    {
        using var document = JsonDocument.Parse(text);
        string? version = document.RootElement.TryGetProperty(nameof(AbstractGameState._serializedStateVersion), out var build) ? build.GetString() : null;
        if (AbstractGameState.IsNewerBuild(version)) throw new NewerBuildException(version!);
        var state = (AbstractGameState)ReadRecord(StateFormat.Of(stateType), document.RootElement)!;
        state.VerifyVersion();
        return state;
    }

    /// <summary>Null for a record about something that the game no longer knows.</summary>
    private static object? ReadRecord(StateFormat format, JsonElement element)
    {
        if (element.ValueKind != JsonValueKind.Object) throw new JsonException($"a {format.Type.Name} expected, not {element.ValueKind}");
        object record = format.Create();
        foreach (var property in element.EnumerateObject())
        {
            int index = Array.FindIndex(format.Members, member => property.NameEquals(member.Key));
            if (index >= 0)
            {
                var member = format.Members[index];
                object? value = ReadValue(member.Type, property.Value) ?? (member.Type == typeof(QuestData) ? FindErrand(property.Value.GetString()) : null);
                if (value is null && member.IsNeeded) return null;
                if (value is null && member.IsList) throw new JsonException($"\"{member.Key}\" of a {format.Type.Name} must be a list");
                if (value is not null || !member.Type.IsValueType) member.Set(record, value);
            }
            else if (!format.IgnoresUnknownKeys) throw new JsonException($"a {format.Type.Name} has no \"{property.Name}\"");
        }
        foreach (var member in format.Members)
            if (member.IsNeeded && member.Get(record) is null) return null;
        return record;
    }

    private static object? ReadValue(Type type, JsonElement element)
    {
        if (element.ValueKind == JsonValueKind.Null) return null;
        if (type == typeof(int)) return element.GetInt32();
        if (type == typeof(float)) return element.GetSingle() is var number && float.IsFinite(number) ? number : throw new JsonException("a number out of all bounds");
        if (type == typeof(bool)) return element.GetBoolean();
        if (type == typeof(string)) return element.GetString();
        if (type == typeof(char)) return element.GetString() is { Length: 1 } letter ? letter[0] : throw new JsonException("one letter expected");
        if (type == typeof(DateTime)) return ReadDate(element.GetString()!);
        if (type.IsEnum) return ReadName(type, element.GetString()!);
        if (typeof(Asset).IsAssignableFrom(type)) return ReadAsset(type, element.GetString()!);
        if (type.IsArray) return ReadList(type.GetElementType()!, element, isArray: true);
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>)) return ReadList(type.GetGenericArguments()[0], element, isArray: false);
        if (typeof(IDictionary).IsAssignableFrom(type)) return ReadMap(type, element);
        return ReadRecord(FormatFor(type, element), element);
    }

    private static object ReadDate(string text) =>
        string.IsNullOrWhiteSpace(text) ? default(DateTime) : DateTime.ParseExact(text, StateDocument.SORTABLE_DATE, CultureInfo.InvariantCulture);

    private static object ReadName(Type type, string name) =>
        Enum.IsDefined(type, name) ? Enum.Parse(type, name) : throw new JsonException($"there is no {type.Name} \"{name}\"");

    private static Asset? ReadAsset(Type type, string name)
    {
        if (type == typeof(AreaData)) return AreaData.FindAreaBySceneName(name);
        return World.Current.Content.FindAsset<Asset>(name) is { } asset && type.IsInstanceOfType(asset) ? asset : null;
    }

    /// <summary>
    /// To collect goods was a quest of its own for a while, like C5a_Starters before C5_Menu: whoever was at it is now at the whole errand. Among
    /// completed quests it is dropped: the errand is done when the goods have been handed over.
    /// </summary>
    private static QuestData? FindErrand(string? firstStep) =>
        GameConfigurations.Instance.AllQuests.First(quest => firstStep?.StartsWith(quest.Name.Split('_')[0] + "a_", StringComparison.Ordinal) == true);

    private static IList ReadList(Type item, JsonElement element, bool isArray)
    {
        var list = (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(item))!;
        foreach (var entry in element.EnumerateArray())
            if (ReadValue(item, entry) is { } value) list.Add(value);
        if (!isArray) return list;
        var array = Array.CreateInstance(item, list.Count);
        list.CopyTo(array, 0);
        return array;
    }

    private static IDictionary ReadMap(Type type, JsonElement element)
    {
        var map = (IDictionary)Activator.CreateInstance(type)!;
        foreach (var entry in element.EnumerateObject())
            if (ReadValue(type.GetGenericArguments()[1], entry.Value) is { } value) map[entry.Name] = value;
        return map;
    }

    /// <summary>One achievement also remembers checkpoints; its record is told by having all of its keys and no other.</summary>
    private static StateFormat FormatFor(Type type, JsonElement element)
    {
        if (type != typeof(AchievementSerializable) || element.ValueKind != JsonValueKind.Object) return StateFormat.Of(type);
        var withData = StateFormat.Of(typeof(AchievementSerializableWithData));
        bool fits = element.GetPropertyCount() == withData.Members.Length
            && withData.Members.TrueForAll(member => element.TryGetProperty(member.Key, out var value) && value.ValueKind != JsonValueKind.Null);
        return fits ? withData : StateFormat.Of(type);
    }
}
