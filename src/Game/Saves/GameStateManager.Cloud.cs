using System.Text.RegularExpressions;

// The copy of a slot that is kept elsewhere: one text with the documents of all three states.
public static partial class GameStateManager
{
    private const string SPLIT_CLOUD_SINGLE_JSON_START = "CLOUD_START_";
    private const string SPLIT_CLOUD_SINGLE_JSON_END = "_CLOUD_END";

    public static string GetCloudSaveID(int slot) => $"{slot:00}_SAVE_CLOUD";

    /// <summary>Older copies had a document for each state.</summary>
    public static string GetCloudSaveMultipleID(SaveNames name, int slot) => $"{slot:00}_{name}";

    public static string GetCloudSingleJson(IReadOnlyDictionary<SaveNames, AbstractGameState> states) =>
        JoinForCloud(Array.FindAll(sNames, states.ContainsKey), name => Serialize(states[name]));

    private static string JoinForCloud(SaveNames[] names, Func<SaveNames, string> documentOf)
    {
        var pieces = new List<string>();
        foreach (var name in names) pieces.AddRange([SPLIT_CLOUD_SINGLE_JSON_START, name.ToString(), documentOf(name), SPLIT_CLOUD_SINGLE_JSON_END]);
        return string.Concat(pieces);
    }

    /// <summary>Each state or null.</summary>
    public static Dictionary<SaveNames, AbstractGameState?> DeserializeCloudSingleJson(string text)
    {
        var pieces = CloudPieces(text);
        return sNames.ToDictionary(name => name, name =>
            pieces.First(piece => piece.StartsWith(name.ToString(), StringComparison.Ordinal)) is { } piece ? Deserialize(name, piece[name.ToString().Length..]) : null);
    }

    /// <summary>Whether a newer build has written a copy, which this one can't read.</summary>
    public static bool IsFromNewerBuild(string cloudJson) =>
        BuildsOf().Matches(cloudJson).Any(build => Version.TryParse(build.Groups[1].Value, out _) && AbstractGameState.IsNewerBuild(build.Groups[1].Value));

    // Within a text, the quotes would be escaped.
    [GeneratedRegex($"\"{nameof(AbstractGameState._serializedStateVersion)}\":\"([^\"]*)\"")]
    private static partial Regex BuildsOf();

    /// <summary>Cuts at the markers outside of texts: a player in the tournament's list may be called like one.</summary>
    private static List<string> CloudPieces(string text)
    {
        var pieces = new List<string>();
        int start = -1;
        bool isInText = false;
        for (int i = 0; i < text.Length; i++)
        {
            if (isInText && text[i] == '\\') i++;
            else if (text[i] == '"') isInText = !isInText;
            else if (isInText) continue;
            else if (IsAt(SPLIT_CLOUD_SINGLE_JSON_START, i)) start = i + SPLIT_CLOUD_SINGLE_JSON_START.Length;
            else if (start >= 0 && IsAt(SPLIT_CLOUD_SINGLE_JSON_END, i))
            {
                pieces.Add(text[start..i]);
                start = -1;
            }
        }
        return pieces;

        bool IsAt(string marker, int at) => string.CompareOrdinal(text, at, marker, 0, marker.Length) == 0;
    }
}
