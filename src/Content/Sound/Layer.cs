using System.Text.Json;
using System.Text.Json.Serialization;

namespace Corvane.Content.Sound;

internal enum Wave { Sine, Triangle, Saw, Pulse, Noise, Dust, Pluck, Voice }

/// <summary>
/// One source with its filters and its envelope, as written in the definitions.
/// Frequencies are in hertz, times in seconds, levels in decibels, intervals in semitones.
/// </summary>
internal sealed record Layer
{
    public Wave Wave { get; init; }
    public Curve Pitch { get; init; } = 440;
    public Curve Bend { get; init; } = 1;            // multiplies the pitch: the mood of a voice, whoever speaks

    /// <summary>Several tones at once, as multiples of the pitch: [1, 2.7, 5.1] rings like wood, [1, 1.005] beats.</summary>
    public double[] Partials { get; init; } = [1];
    public double Tilt { get; init; } = -6;          // from each partial to the next
    public double Damp { get; init; } = 1;           // how much sooner higher partials fade; brightness of a pluck
    public double Width { get; init; } = 0.5;        // of a pulse
    public double[] Fm { get; init; } = [];          // ratio and depth of frequency modulation; the depth fades with the tone

    public string[] Say { get; init; } = ["a"];      // a voice: invented words, one for each take
    public double Size { get; init; } = 1;           // of the speaker's throat: 0.6 is a giant, 1.6 a mouse
    public double Rasp { get; init; }
    public double Breath { get; init; }

    public double Level { get; init; }
    public double At { get; init; }
    public double Length { get; init; } = 0.2;
    public double Attack { get; init; } = 0.002;
    public double Release { get; init; } = 0.008;
    public double Fade { get; init; } = 3;           // 0 stays, 1 falls in a straight line, 6 is a short knock
    public Curve? Shape { get; init; }               // strength over the length, instead of fading
    public bool Hold { get; init; }                  // an instrument's layer that sounds as long as its note

    public Curve? High { get; init; }                // removes what is lower
    public Curve? Low { get; init; }                 // removes what is higher
    public Curve? Band { get; init; }
    public double Q { get; init; } = 1;
    public double Drive { get; init; }

    public double[] Vibrato { get; init; } = [];     // rate, semitones, seconds until it is in full swing
    public double[] Tremolo { get; init; } = [];     // rate, depth from 0 to 1
    public double[] Wander { get; init; } = [];      // like vibrato, at random; it moves the filters too
    public double[] Gust { get; init; } = [];        // like tremolo, at random

    public double[] Notes { get; init; } = [0];      // strokes one after another, by their intervals
    public int Times { get; init; } = 1;             // how often the notes are repeated
    public double[] Every { get; init; } = [];       // from stroke to stroke; two numbers: anything between them
    public double Jitter { get; init; }              // random interval at each stroke
    public double Swell { get; init; }               // from each stroke to the next

    /// <summary>Sounds without an end, all through a loop.</summary>
    [JsonIgnore] public bool Drone { get; set; }

    /// <summary>Brings every source to the same loudness, so that levels mean what the ear hears.</summary>
    [JsonIgnore] public double Balance => mBalance.Value;
    private readonly Lazy<double> mBalance;

    public Layer() =>
        mBalance = new(() => 1 / Math.Max(1e-4, Loudness.Loudest([Stroke.Render(this, 1, Hold ? 0.7 : Length, Drone ? 0.5 : 0, new Chance("", 0))])));
}

/// <summary>A value that moves from the start to the end of a layer, through points at even distances.</summary>
[JsonConverter(typeof(CurveReader))]
internal readonly record struct Curve(params double[] Points)
{
    public static implicit operator Curve(double value) => new(value);

    public double At(double place) => Between(place, (a, b, part) => a + (b - a) * part);

    /// <summary>For frequencies: even steps for the ear.</summary>
    public double Slide(double place) => Between(place, (a, b, part) => a * Math.Pow(b / a, part));

    private double Between(double place, Func<double, double, double, double> blend)
    {
        if (Points.Length == 1) return Points[0];
        double position = Math.Clamp(place, 0, 1) * (Points.Length - 1);
        int index = Math.Min((int)position, Points.Length - 2);
        return blend(Points[index], Points[index + 1], position - index);
    }
}

internal sealed class CurveReader : JsonConverter<Curve>
{
    public override Curve Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
        reader.TokenType == JsonTokenType.Number
            ? new Curve(reader.GetDouble())
            : new Curve(JsonSerializer.Deserialize<double[]>(ref reader, options)!);

    public override void Write(Utf8JsonWriter writer, Curve curve, JsonSerializerOptions options) =>
        JsonSerializer.Serialize(writer, curve.Points, options);
}
