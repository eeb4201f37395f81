using System.Globalization;

namespace Corvane.Engine;

/// <summary>What somebody asks of the program when he starts it.</summary>
public sealed record StartOptions
{
    private readonly record struct Option(string Value, string Meaning, Func<StartOptions, string, StartOptions?> Apply);

    private static readonly Dictionary<string, Option> sOptions = new()
    {
        ["--window"] = new("WxH", "size of the window, like 1280x720; without it, the whole screen. With --headless, only the shape counts", (o, value) =>
            value.Split('x') is [var w, var h] && IsNumber(w, 160, out int width) && IsNumber(h, 90, out int height) ? o with { Window = (width, height) } : null),
        ["--data"] = new("DIR", "folder for settings, saves and the log", (o, value) => o with { Data = value }),
        ["--scene"] = new("NAME", "begin in this scene, with a new game that is not kept", (o, value) => o with { Scene = value }),
        ["--seed"] = new("N", "make chance repeat itself", (o, value) => IsNumber(value, int.MinValue, out int seed) ? o with { Seed = seed } : null),
        ["--play"] = new("FILE", "let a play script hold the controls; the exit code says whether all held", (o, value) => o with { Play = value }),
        ["--pilot"] = new("WORDS", "how the pilot of a play script plays: easy, normal or hard, clumsy, and with thumbs; like hard,clumsy", (o, value) => o with { Pilot = value }),
        ["--out"] = new("DIR", "folder for the pictures and states of a play script", (o, value) => o with { Output = value }),
        ["--headless"] = new("", "play a script without a window, as fast as the machine can", (o, _) => o with { IsHeadless = true }),
        ["--sound"] = new("FILE", "with --headless: write what players would hear as a wave file, and when each sound begins", (o, value) => o with { Sound = value }),
        ["--paced"] = new("", "play a script in real time, to watch it", (o, _) => o with { IsPaced = true }),
        ["--details"] = new("", "log also what only developers can use; play scripts always do", (o, _) => o with { HasDetails = true }),
        ["--help"] = new("", "show this", (o, _) => o with { WantsHelp = true }),
    };

    public (int Width, int Height)? Window { get; private init; }
    public string? Data { get; private init; }
    public string? Scene { get; private init; }
    public int? Seed { get; private init; }
    public string? Play { get; private init; }
    public string Pilot { get; private init; } = "";
    public string Output { get; private init; } = ".";
    public bool IsHeadless { get; private init; }
    public string? Sound { get; private init; }
    public bool IsPaced { get; private init; }
    public bool HasDetails { get; private init; }
    public bool WantsHelp { get; private init; }

    public static string Help =>
        string.Join('\n', sOptions.Select(o => $"  {o.Key + " " + o.Value.Value,-16} {o.Value.Meaning}"))
        + "\n\nSteps of a play script, one a line:\n" + PlayScript.Help;

    /// <summary>Answers with the options, or with one sentence about what is wrong with them.</summary>
    public static StartOptions? Parse(string[] words, out string complaint)
    {
        var options = new StartOptions();
        complaint = "";
        for (int i = 0; i < words.Length; i++)
        {
            string name = words[i];
            if (!sOptions.TryGetValue(name, out var option))
            {
                complaint = $"There is no option \"{name}\"; --help shows them all.";
                return null;
            }
            string value = option.Value.Length == 0 ? "" : i + 1 < words.Length ? words[++i] : "--";
            if (value.StartsWith("--") || option.Apply(options, value) is not { } applied)
            {
                complaint = $"{name} needs {option.Value}: {option.Meaning}.";
                return null;
            }
            options = applied;
        }
        if (options.WantsHelp) return options;
        if (options.IsHeadless && options.Play is null) complaint = "--headless needs --play FILE: without a window, only a script can play.";
        if (!options.IsHeadless && options.Sound is not null) complaint = "--sound needs --headless: with a window, the loudspeaker plays.";
        return complaint.Length == 0 ? options : null;
    }

    private static bool IsNumber(string text, int least, out int number) =>
        int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out number) && number >= least;
}
