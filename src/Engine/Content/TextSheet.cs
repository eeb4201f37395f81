using System.Text;

namespace Corvane.Engine;

/// <summary>
/// Texts by key in several languages: a table of values divided by commas, whose first row names the languages. Cells in quotes may hold
/// commas, line breaks and doubled quotes.
/// </summary>
public sealed class TextSheet
{
    private readonly record struct Row(int At, string[] Texts);

    private readonly Dictionary<string, Row> mRows = [];
    private readonly ContentFile mFile;

    internal TextSheet(ContentFile file, Mistakes mistakes)
    {
        mFile = file;
        int at = file.Bytes.AsSpan().StartsWith("\uFEFF"u8) ? 3 : 0;
        Languages = [.. ReadRow(ref at).Skip(1)];
        while (at < file.Bytes.Length)
        {
            int start = at;
            var cells = ReadRow(ref at);
            if (cells is [""]) continue;
            if (cells.Count != Languages.Count + 1) mistakes.Add(file, start, $"{cells[0]}: {cells.Count} cells in a row of {Languages.Count + 1}; a text with a comma needs quotes");
            if (!mRows.TryAdd(cells[0], new(start, [.. cells.Skip(1)]))) mistakes.Add(file, start, $"{cells[0]} stands in the sheet already");
        }
    }

    /// <summary>As the first row calls them: "en".</summary>
    public IReadOnlyList<string> Languages { get; }
    public IReadOnlyCollection<string> Keys => mRows.Keys;

    public bool Has(string key) => mRows.ContainsKey(key);

    /// <summary>Null when the key is missing. What is not translated comes in the first language.</summary>
    public string? Find(string key, string language)
    {
        if (!mRows.TryGetValue(key, out var row)) return null;
        return TextIn(row, language) is { Length: > 0 } text ? text : row.Texts.ElementAtOrDefault(0) ?? "";
    }

    private string TextIn(in Row row, string language)
    {
        for (int i = 0; i < Languages.Count && i < row.Texts.Length; i++)
            if (Languages[i] == language) return row.Texts[i];
        return "";
    }

    /// <summary>For the content check: what a translator has forgotten.</summary>
    internal void CheckTranslations(Mistakes mistakes)
    {
        foreach (var (key, row) in mRows)
            for (int i = 0; i < row.Texts.Length && i < Languages.Count; i++)
            {
                if (row.Texts[i] == "") mistakes.Add(mFile, row.At, $"{key} has no text in \"{Languages[i]}\"");
                else if (!Gaps(row.Texts[i]).SetEquals(Gaps(row.Texts[0]))) mistakes.Add(mFile, row.At, $"{key}: \"{Languages[i]}\" has other gaps like {{0}} than \"{Languages[0]}\"");
            }
    }

    private static HashSet<char> Gaps(string text) => [.. text.Where((letter, i) => char.IsAsciiDigit(letter) && i > 0 && text[i - 1] == '{')];

    // ---- reading

    /// <summary>The cells from here to the end of the line.</summary>
    private List<string> ReadRow(ref int at)
    {
        var cells = new List<string> { ReadCell(ref at) };
        while (at < mFile.Bytes.Length && mFile.Bytes[at++] == ',') cells.Add(ReadCell(ref at));
        return cells;
    }

    private string ReadCell(ref int at)
    {
        var bytes = mFile.Bytes.AsSpan();
        int start = at;
        bool isQuoted = false;
        for (; at < bytes.Length && (isQuoted || bytes[at] is not ((byte)',' or (byte)'\n')); at++)
            if (bytes[at] == '"') isQuoted = !isQuoted;
        string cell = Encoding.UTF8.GetString(bytes[start..at]).TrimEnd('\r');
        return cell is ['"', .. var inner, '"'] ? inner.Replace("\"\"", "\"") : cell;
    }
}
