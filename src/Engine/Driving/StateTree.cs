using System.Reflection;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Corvane.Engine;

/// <summary>
/// What is there now, as a tree of names and values: play scripts test it by path and write it down. Parts of the game add what
/// they know: <c>World.State.Add("hero", () => new { hero.Position, Life = hero.Life })</c>; the tree then has hero.position.x and hero.life.
/// </summary>
public sealed class StateTree
{
    private static readonly JsonSerializerOptions sOptions = new()
    {
        WriteIndented = true,
        IncludeFields = true,
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
        Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        Converters = { new JsonStringEnumConverter(), new ObjectNames() },
    };

    private readonly Dictionary<string, Func<object?>> mProviders = [];
    private readonly Dictionary<string, Action<string>> mDeeds = [];

    internal StateTree(World world)
    {
        Add("scene", () => world.SceneName);
        Add("frame", () => Clock.Frame);
        Add("seconds", () => Math.Round(Clock.UnscaledNow, 3));
        Add("timeScale", () => Clock.Scale);
        Add("errors", () => Log.Errors);
        Add("input", () => new { world.Input.LastDevice, Held = world.Input.HeldButtons.Select(button => $"{button}"), Gamepads = world.Input.Gamepads.ToArray().Select(pad => pad.Name) });
        Add("texts", () => TextsOf(world));
    }

    /// <summary>What can be read on the screen, by the element that shows it: texts[tracker-title].text.</summary>
    private static object TextsOf(World world)
    {
        var texts = new List<UiText>();
        world.FindAll(texts);
        return texts.Where(t => t.IsRunning && t.Text.Length > 0 && t.FindAbove<Canvas>() is not { Camera: { IsRunning: false } })
            .Select(t => new { Name = t is { Name: "text", Object.Parent: { } element } ? element.Name : t.Name, t.Text }).ToArray();
    }

    /// <summary>The provider is only asked when somebody looks. A later one of the same name replaces the earlier.</summary>
    public void Add(string name, Func<object?> provider) => mProviders[name] = provider;

    /// <summary>Lets scripts say "do WORD TEXT". The deed is handed the text.</summary>
    public void AddDeed(string word, Action<string> deed) => mDeeds[word] = deed;

    public void Do(string line)
    {
        string[] parts = line.Split(' ', 2, StringSplitOptions.TrimEntries);
        if (!mDeeds.TryGetValue(parts[0], out var deed)) throw new PlayFailure($"nobody can do \"{parts[0]}\" here; there are {string.Join(", ", mDeeds.Keys)}");
        deed(parts.Length > 1 ? parts[1] : "");
    }

    public string ToJson()
    {
        var tree = new JsonObject();
        foreach (string name in mProviders.Keys) tree[name] = Ask(mProviders[name]);
        return tree.ToJsonString(sOptions);
    }

    /// <summary>
    /// By path: "hero.position.x", "layers[0]", "near[slug 4].life" for the entry of that name, "near.count".
    /// Null where there is nothing; a name that can never be there is a failure.
    /// </summary>
    public JsonNode? Find(string path)
    {
        var parts = PartsOf(path);
        if (parts.Length == 0) return null;
        if (!mProviders.ContainsKey(parts[0]))
            throw new PlayFailure($"nothing is called \"{parts[0]}\" here; there are {string.Join(", ", mProviders.Keys)}");
        int at = 1;
        var node = Ask(() => Narrow(mProviders[parts[0]](), parts, ref at));
        for (; at < parts.Length && node is not null; at++) node = Step(node, parts[at]);
        return node;
    }

    /// <summary>For a failure: which entries a list has instead of the one that the path asks for. Empty if it has that one.</summary>
    public string EntriesInstead(string path)
    {
        var parts = PartsOf(path);
        var node = Ask(mProviders[parts[0]]);
        foreach (string part in parts.Skip(1))
        {
            if (node is null) break;
            var next = Step(node, part);
            if (next is null && node is JsonArray list) return list.Count == 0 ? ", for nothing is there" : $", for there are only {string.Join(", ", list.Select(NameOf))}";
            node = next;
        }
        return "";
    }

    private static string[] PartsOf(string path) => path.Replace("[", ".[").Split('.', StringSplitOptions.RemoveEmptyEntries);

    /// <summary>Scripts ask in every frame, so as little as possible is made into JSON: this follows the path as far as it leads through descriptions.</summary>
    private static object? Narrow(object? value, string[] parts, ref int at)
    {
        for (; at < parts.Length; at++)
        {
            string name = parts[at].Trim('[', ']');
            bool isByName = parts[at][0] == '[' && !int.TryParse(name, out _);
            object? next = isByName ? (value as IEnumerable<object>)?.FirstOrDefault(entry => name.Equals(MemberOf(entry, "name"))) : MemberOf(value, name);
            if (next is null) break;
            value = next;
        }
        return value;
    }

    /// <summary>Descriptions are objects of classes without a name.</summary>
    private static object? MemberOf(object? description, string name) =>
        description?.GetType() is { Namespace: null, IsGenericType: true, IsNotPublic: true } type
            ? type.GetProperty(name, BindingFlags.Public | BindingFlags.Instance | BindingFlags.IgnoreCase)?.GetValue(description) : null;

    private static JsonNode? Ask(Func<object?> provider)
    {
        try { return JsonSerializer.SerializeToNode(provider(), sOptions); }
        catch (Exception e) { return $"({e.GetType().Name}: {e.Message})"; }
    }

    private static JsonNode? Step(JsonNode node, string part)
    {
        if (node is JsonObject map)
            return map.TryGetPropertyValue(part, out var value) ? value : throw new PlayFailure($"nothing is called \"{part}\" there; there are {string.Join(", ", map.Select(member => member.Key))}");
        if (node is not JsonArray list) return null;
        if (part == "count") return list.Count;
        string wanted = part.Trim('[', ']');
        if (int.TryParse(wanted, out int index)) return index >= 0 && index < list.Count ? list[index] : null;
        foreach (var entry in list)
            if (NameOf(entry) == wanted) return entry;
        return null;
    }

    private static string? NameOf(JsonNode? entry) => entry is JsonObject named ? named["name"]?.ToString() : entry?.ToString();

    /// <summary>Scene objects and components stand in the tree by their names; destroyed ones are none.</summary>
    private sealed class ObjectNames : JsonConverter<EngineObject>
    {
        public override bool CanConvert(Type type) => type.IsAssignableTo(typeof(EngineObject));

        public override EngineObject? Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => throw new NotSupportedException();

        public override void Write(Utf8JsonWriter writer, EngineObject value, JsonSerializerOptions options)
        {
            if (value) writer.WriteStringValue(value is Component component ? component.Name : value.ToString());
            else writer.WriteNullValue();
        }
    }
}
