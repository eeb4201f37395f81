using System.Text.RegularExpressions;

namespace Corvane.Content.Art;

/// <summary>The colours of the game by name: a family, and a tone after the dash ("teal", "teal-d").</summary>
internal sealed partial class Palette(Dictionary<string, string> colours)
{
    /// <summary>Painted for a name that the palette doesn't know: nobody overlooks it.</summary>
    private const string UNKNOWN = "#ff00ff";

    public string this[string name] => colours[name];

    [GeneratedRegex(@"\$([a-z][a-z0-9-]*)")]
    private static partial Regex Names { get; }

    /// <summary>Puts colours in place of their names ("$teal-d").</summary>
    /// <param name="swap">Families that others take the place of.</param>
    /// <param name="unknown">Is told the names that mean nothing.</param>
    public string Fill(string text, ColourSwap swap, Action<string> unknown)
    {
        if (!text.Contains('$')) return text;
        return Names.Replace(text, match =>
        {
            if (Find(match.Groups[1].Value, swap) is { } colour) return colour;
            unknown(match.Value);
            return UNKNOWN;
        });
    }

    // A family that lacks a tone helps out with its next one: -dd with -d, that with the plain colour.
    private string? Find(string name, ColourSwap swap)
    {
        int dash = name.IndexOf('-');
        string family = swap.Of(dash < 0 ? name : name[..dash]), tone = dash < 0 ? "" : name[(dash + 1)..];
        return colours.GetValueOrDefault($"{family}-{tone}")
            ?? (tone.Length > 1 ? colours.GetValueOrDefault($"{family}-{tone[0]}") : null)
            ?? colours.GetValueOrDefault(family);
    }
}

/// <summary>Other families for a copy: "navy=red skin=umber".</summary>
internal sealed class ColourSwap(string text)
{
    private static readonly string[] sLeaves = ["leaf", "leaf0", "leaf1", "leaf2", "leaf3", "leaf4", "deep", "foam"];

    private readonly Dictionary<string, string> mFamilies = Parse(text);

    public static ColourSwap None { get; } = new("");

    /// <summary>The leaves and the water of another region, which palette.json names after it: "leaf2" becomes "swampleaf2".</summary>
    /// <param name="own">The region in whose colours it is drawn; empty for the tropical forest.</param>
    public static ColourSwap LeavesOf(string region, string own) => new(string.Join(' ', sLeaves.Select(leaf => $"{own}{leaf}={region}{leaf}")));

    public string Text { get; } = text;

    public string Of(string family) => mFamilies.GetValueOrDefault(family, family);

    /// <summary>A copy inside a copy: what the outer one wants, wins.</summary>
    public ColourSwap Within(ColourSwap outer) => outer.Text == "" ? this : Text == "" ? outer : new($"{Text} {outer.Text}");

    private static Dictionary<string, string> Parse(string text)
    {
        Dictionary<string, string> families = [];
        foreach (string pair in text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries))
        {
            string[] sides = pair.Split('=');
            families[sides[0]] = sides[^1];
        }
        return families;
    }
}
