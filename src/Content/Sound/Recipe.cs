using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Corvane.Content.Sound;

/// <summary>How a sound of the game or an instrument is made: its layers, and what is said of them as a whole.</summary>
internal sealed record Recipe
{
    public double Volume { get; init; }              // against the loudness goal of the category
    public double Loop { get; init; }                // its length in seconds; 0 for a single sound
    public bool Wide { get; init; }                  // in stereo, strokes spread from left to right
    public int Takes { get; init; } = 1;
    public double Vary { get; init; } = 0.7;         // semitones between takes
    public double[] Softer { get; init; } = [0];     // decibels below the volume, for each take in turn
    public double[][] Throats { get; init; } = [];   // pitch and size of each speaker; the takes go round
    public double Tune { get; init; }
    public double[] Room { get; init; } = [];        // strength and seconds of the echo
    public double Lowest { get; init; } = 57;        // an instrument's register begins at this note; 69 is the tuning fork
    public double Pan { get; init; }

    [JsonIgnore] public string Name { get; private set; } = "";
    [JsonIgnore] public Layer[] Layers { get; private set; } = [];

    /// <summary>One take of a sound, finished at a loudness.</summary>
    public Tape Render(int take, double decibels)
    {
        double tune = Tune + (Takes > 1 ? Vary * (2.0 * take / (Takes - 1) - 1) : 0);
        var tape = Play(Signal.Ratio(tune), 0, Loop == 0 && Room is [_, var echo] ? echo : 0, take);
        if (Room is [var amount, var seconds]) tape.AddRoom(tape, amount, seconds);
        tape.Finish(decibels + Volume - Softer[take % Softer.Length]);
        return tape;
    }

    /// <summary>The sound as an instrument plays a note.</summary>
    public float[] Note(double pitch, double seconds, int take) => Play(Signal.Ratio(pitch - 69), seconds, 0, take).Channels[0];

    private Tape Play(double factor, double held, double echo, int take)
    {
        var chance = new Chance(Name, take);
        double Length(Layer layer) => layer.Hold && held > 0 ? held + layer.Release : layer.Length;
        var strokes = LayersOf(take).SelectMany(layer => Strokes(layer, chance)).ToList();
        double seconds = Loop > 0 ? Loop : strokes.Max(stroke => stroke.At + Length(stroke.Layer)) + echo;
        var tape = new Tape(Wide ? 2 : 1, seconds, Loop > 0);
        foreach (var (layer, at, interval, gain) in strokes)
        {
            float[] Samples() => Stroke.Render(layer, factor * Signal.Ratio(interval), Length(layer), layer.Drone ? Loop : 0, chance);
            if (layer.Drone)
                for (int channel = 0; channel < tape.Channels.Length; channel++) tape.AddTo(channel, Samples(), 0, gain);
            else tape.Add(Samples(), at, gain, Wide ? 0.8 * chance.Next() : 0);
        }
        return tape;
    }

    private IEnumerable<Layer> LayersOf(int take)
    {
        if (Throats.Length == 0) return Layers;
        double[] throat = Throats[take % Throats.Length];
        return Layers.Select(layer => layer.Wave == Wave.Voice ? layer with { Pitch = throat[0], Size = throat[1] } : layer);
    }

    private IEnumerable<(Layer Layer, double At, double Interval, double Gain)> Strokes(Layer layer, Chance chance)
    {
        double at = layer.At;
        int count = Loop > 0 && layer.Every.Length > 0 ? int.MaxValue : layer.Notes.Length * layer.Times;
        for (int i = 0; i < count && (Loop == 0 || at < Loop - 0.001); i++)
        {
            double interval = layer.Notes[i % layer.Notes.Length] + layer.Jitter * chance.Next();
            yield return (layer, at, interval, layer.Balance * Signal.Gain(layer.Level + i * layer.Swell));
            at += layer.Every is [var least, .. var most] ? chance.Between(least, most is [var longest] ? longest : least) : 0;
        }
    }

    /// <summary>What can be read but not rendered. Families needn't be complete.</summary>
    public void Check(bool isComplete)
    {
        if (isComplete && Layers.Length == 0) throw new FormatException("nothing sounds: it has no layer");
        if (Takes < 1) throw new FormatException("it needs at least one take");
        if (Softer.Length == 0) throw new FormatException("\"softer\" needs at least one number");
        if (Throats.Any(throat => throat.Length != 2)) throw new FormatException("each of the \"throats\" is a pitch and a size");
        if (Throats.Length > 0 && Takes % Throats.Length != 0) throw new FormatException($"{Takes} takes can't be shared out evenly among {Throats.Length} throats");
        foreach (var layer in Layers.Where(layer => layer.Wave == Wave.Voice))
            foreach (string word in layer.Say) VoiceSource.Spell(word);
    }

    private static readonly JsonSerializerOptions sOptions = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        Converters = { new JsonStringEnumConverter(JsonNamingPolicy.CamelCase) },
    };

    /// <summary>Reads a definition together with all that it inherits: whatever is an object is a layer.</summary>
    public static Recipe Read(string name, JsonObject complete)
    {
        var whole = new JsonObject(complete.Where(entry => entry.Value is not JsonObject).Select(entry => KeyValuePair.Create(entry.Key, entry.Value?.DeepClone())));
        var recipe = Read<Recipe>(whole, "the sound");
        recipe.Name = name;
        recipe.Layers = [.. complete.Where(entry => entry.Value is JsonObject).Select(entry => Read<Layer>(entry.Value!, $"its layer \"{entry.Key}\""))];
        foreach (var layer in recipe.Layers) layer.Drone = recipe.Loop > 0 && layer.Every.Length == 0;
        return recipe;
    }

    private static T Read<T>(JsonNode node, string what)
    {
        try { return node.Deserialize<T>(sOptions)!; }
        catch (JsonException problem) { throw new FormatException($"{what}: {Definition.Tell(problem)}"); }
    }

    /// <summary>
    /// A definition starts from those named in "is", one after another, and adds or replaces values; null removes.
    /// "each" speaks to all layers that it inherits.
    /// </summary>
    public static JsonObject Complete(string name, IReadOnlyDictionary<string, Definition> definitions, int depth = 0)
    {
        const int DEEPEST = 20;
        if (depth > DEEPEST) throw new FormatException($"\"{name}\" starts from itself");
        var own = definitions.GetValueOrDefault(name)?.Value ?? throw new FormatException($"there is no sound called \"{name}\"");
        var all = new JsonObject();
        foreach (string parent in ((string?)own["is"] ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries)) Merge(all, Complete(parent, definitions, depth + 1));
        if (own["each"] is JsonObject shared)
            foreach (var layer in all.Select(entry => entry.Value).OfType<JsonObject>()) Merge(layer, shared);
        Merge(all, own);
        all.Remove("is");
        all.Remove("each");
        return all;
    }

    private static void Merge(JsonObject target, JsonObject source)
    {
        foreach (var (key, value) in source)
            if (value is null) target.Remove(key);
            else if (value is JsonObject inner && target[key] is JsonObject old) Merge(old, inner);
            else target[key] = value.DeepClone();
    }
}
