namespace Corvane.Engine;

internal static class Spelling
{
    /// <summary>"; did you mean "lever"?", or nothing if no known name is close.</summary>
    public static string Suggest(string word, IEnumerable<string> known)
    {
        string? best = null;
        int least = Math.Clamp(word.Length / 3, 2, 4) + 1;
        foreach (string name in known)
        {
            if (IsEndOf(name, word)) return $"; did you mean \"{name}\"?";
            int distance = Distance(word.ToLowerInvariant(), name.ToLowerInvariant(), least);
            if (distance >= least) continue;
            (least, best) = (distance, name);
        }
        return best is null ? "" : $"; did you mean \"{best}\"?";
    }

    /// <summary>Only its folder or its kind is missing: "Material_Rope" for "Rope".</summary>
    private static bool IsEndOf(string name, string word) =>
        name.Length > word.Length && word.Length > 0 && name[^(word.Length + 1)] is '/' or '_' && name.EndsWith(word, StringComparison.OrdinalIgnoreCase);

    /// <summary>How many letters must be added, taken away or changed; at most <paramref name="limit"/>.</summary>
    private static int Distance(string a, string b, int limit)
    {
        if (Math.Abs(a.Length - b.Length) >= limit) return limit;
        var row = new int[b.Length + 1];
        for (int j = 0; j <= b.Length; j++) row[j] = j;
        for (int i = 1; i <= a.Length; i++)
        {
            int corner = row[0];
            row[0] = i;
            for (int j = 1; j <= b.Length; j++)
            {
                int above = row[j];
                row[j] = Math.Min(Math.Min(above, row[j - 1]) + 1, corner + (a[i - 1] == b[j - 1] ? 0 : 1));
                corner = above;
            }
        }
        return row[b.Length];
    }
}
