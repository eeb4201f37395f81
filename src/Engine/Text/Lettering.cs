using System.Text.Json;

namespace Corvane.Engine;

/// <summary>One letter or sign: centre lines for a round pen, in hundredths of a capital's height, y upwards from the baseline.</summary>
public sealed class Letter
{
    internal Letter(int index, int spacesLike, float width, Vector4[] lines)
    {
        (Index, SpacesLike, Width, Lines) = (index, spacesLike, width, lines);
        Reach = new(float.MaxValue, float.MaxValue, float.MinValue, float.MinValue);
        foreach (var line in lines)
            Reach = new(MathF.Min(Reach.X, MathF.Min(line.X, line.Z)), MathF.Min(Reach.Y, MathF.Min(line.Y, line.W)),
                MathF.Max(Reach.Z, MathF.Max(line.X, line.Z)), MathF.Max(Reach.W, MathF.Max(line.Y, line.W)));
    }

    internal int Index { get; }
    /// <summary>Index of the letter whose distances it keeps: its plain one, if it has an accent.</summary>
    internal int SpacesLike { get; }
    public float Width { get; }
    /// <summary>From (x, y) to (z, w).</summary>
    internal Vector4[] Lines { get; }
    /// <summary>Left, bottom, right and top of the lines.</summary>
    internal Vector4 Reach { get; }
}

/// <summary>The game's own letters, and how far they stand apart.</summary>
public sealed class Lettering
{
    /// <summary>Between two letters, besides the pen's width; hundredths of a capital's height, like all measures here.</summary>
    public const float GAP = 12;
    public const float SPACE = 34;
    /// <summary>From one baseline to the next, in capitals.</summary>
    public const float LINE_SPACING = 1.8f;

    private readonly Dictionary<char, Letter> mLetters = [];
    private readonly float[,] mPairs;
    private readonly HashSet<char> mMissing = [];
    private readonly Letter mBox;

    private Lettering(JsonElement file)
    {
        JsonElement letters = file.GetProperty("letters"), like = file.GetProperty("like");
        var places = new Dictionary<char, int>();
        foreach (var letter in letters.EnumerateObject()) places[letter.Name[0]] = places.Count;
        foreach (var letter in letters.EnumerateObject())
        {
            char spacesLike = like.TryGetProperty(letter.Name, out var plain) ? plain.GetString()![0] : letter.Name[0];
            var lines = PenPath.Parse(letter.Value[1].GetString()!);
            mLetters[letter.Name[0]] = new(places[letter.Name[0]], places[spacesLike], letter.Value[0].GetSingle(), lines);
        }
        // What has no drawing with its accent is shown without.
        foreach (var accented in like.EnumerateObject()) mLetters.TryAdd(accented.Name[0], mLetters[accented.Value.GetString()![0]]);
        mBox = new(places.Count, places.Count, 56, PenPath.Parse("M0,0 V-100 H56 V0 Z"));
        mPairs = new float[places.Count + 1, places.Count + 1];
        foreach (var pair in file.GetProperty("pairs").EnumerateObject())
            mPairs[places[pair.Name[0]], places[pair.Name[1]]] = pair.Value.GetSingle();
    }

    /// <summary>Reads lettering.json: letters with width and path, the distances of pairs, and which letters space like which.</summary>
    public static Lettering Read(ReadOnlyMemory<byte> json)
    {
        using var document = JsonDocument.Parse(json, new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
        return new(document.RootElement);
    }

    public bool Has(char c) => mLetters.ContainsKey(c);

    /// <summary>A letter that was never drawn shows as a box, and is logged once.</summary>
    public Letter Find(char c)
    {
        if (mLetters.TryGetValue(c, out var letter)) return letter;
        if (mMissing.Add(c)) Log.Warning($"lettering.json has no letter '{c}' (U+{(int)c:X4}): a box stands in its place. Draw it there under \"plain\"");
        return mBox;
    }

    /// <summary>How much nearer or further than usual two neighbours stand.</summary>
    public float Pair(Letter before, Letter after) => mPairs[before.SpacesLike, after.SpacesLike];
}
