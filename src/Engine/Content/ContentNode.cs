/*
 * Turns a content file into a tree of nodes that remember their byte offsets, so that a mistake
 * found long after reading can still be given a line and column. The static Read sets up the JSON
 * reader and hands it to the recursive Read, which makes a node of each value; ContentFile.Place
 * works out line and column only when asked. Offsets count from the start of the file's bytes,
 * byte order mark included. Nodes made up later borrow the offset of the node they are made from.
 */
using System.Text;
using System.Text.Json;

namespace Corvane.Engine;

/// <summary>A content file as it was read, to find lines and columns again.</summary>
internal sealed class ContentFile(string folder, string path)
{
    private byte[]? mBytes;

    public string Folder => folder;
    /// <summary>Seen from the content folder, with slashes.</summary>
    public string Name { get; } = Path.GetRelativePath(folder, path).Replace('\\', '/');
    public byte[] Bytes => mBytes ??= File.ReadAllBytes(path);

    public (int Line, int Column) Place(int at)
    {
        var before = Bytes.AsSpan(0, Math.Min(at, Bytes.Length));
        int lineStart = before.LastIndexOf((byte)'\n') + 1;
        return (before.Count((byte)'\n') + 1, Encoding.UTF8.GetCharCount(before[lineStart..]) + 1);
    }
}

internal enum ContentKind : byte { Nothing, Truth, Number, Text, List, Map }

internal readonly record struct ContentMember(string Name, int At, ContentNode Value);

/// <summary>A value written in a content file, and where it stands. JSON with comments, and with commas after the last entry.</summary>
internal sealed class ContentNode(ContentFile file, int at, ContentKind kind)
{
    private const int FEW = 24;

    public ContentFile File { get; } = file;
    public int At { get; } = at;
    public ContentKind Kind { get; } = kind;
    public double Number { get; init; }
    public string Text { get; init; } = "";
    /// <summary>
    /// Items and Members stay empty for other kinds, so callers can loop over them without asking
    /// for the kind first.
    /// </summary>
    public ContentNode[] Items { get; private set; } = [];
    public ContentMember[] Members { get; private set; } = [];

    public bool IsTrue => Kind == ContentKind.Truth && Number != 0;

    /// <summary>
    /// Gives the first of two members with the same name, and null when there is none or this is no
    /// map.
    /// </summary>
    public ContentNode? this[string name]
    {
        get
        {
            foreach (ref readonly var member in Members.AsSpan())
                if (member.Name == name) return member.Value;
            return null;
        }
    }

    /// <summary>A name in a map, taken as a text of its own.</summary>
    public ContentNode KeyOf(in ContentMember member) => new(File, member.At, ContentKind.Text) { Text = member.Name };

    /// <summary>A text made up at the place of this node.</summary>
    public ContentNode TextHere(string text) => new(File, At, ContentKind.Text) { Text = text };

    public ContentNode NumberHere(double number) => new(File, At, ContentKind.Number) { Number = number };
    public ContentNode ListHere(params ContentNode[] items) => new(File, At, ContentKind.List) { Items = items };

    /// <summary>A map made up at the place of this one.</summary>
    public ContentNode WithMembers(params ContentMember[] members) => new(File, At, ContentKind.Map) { Members = members };

    // ---- reading

    private static readonly JsonReaderOptions sOptions = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    /// <summary>A file with a mistake in its form gives an empty map.</summary>
    public static ContentNode Read(ContentFile file, Mistakes mistakes)
    {
        var text = file.Bytes.AsSpan();
        // Utf8JsonReader refuses a byte order mark, so its 3 bytes are cut off here and added to
        // each token's offset again.
        int skipped = text.StartsWith("\uFEFF"u8) ? 3 : 0;
        var reader = new Utf8JsonReader(text[skipped..], sOptions);
        try
        {
            reader.Read();
            return Read(ref reader, file, skipped, mistakes);
        }
        catch (JsonException e)
        {
            // The exception's message ends with its own line and byte; they are cut off, since the
            // mistake carries its place already.
            mistakes.Add(file, PlaceOf(e, file), e.Message[..e.Message.IndexOf(" LineNumber", StringComparison.Ordinal)]);
            return new(file, 0, ContentKind.Map);
        }
    }

    /// <summary>
    /// Expects the reader on the first token of a value and leaves it on the last, so that the
    /// loops over lists and maps can go on with the next token.
    /// </summary>
    private static ContentNode Read(ref Utf8JsonReader reader, ContentFile file, int skipped, Mistakes mistakes)
    {
        int at = (int)reader.TokenStartIndex + skipped;
        switch (reader.TokenType)
        {
            case JsonTokenType.True: return new(file, at, ContentKind.Truth) { Number = 1 };
            case JsonTokenType.False: return new(file, at, ContentKind.Truth);
            case JsonTokenType.Number: return new(file, at, ContentKind.Number) { Number = reader.GetDouble() };
            case JsonTokenType.String: return new(file, at, ContentKind.Text) { Text = reader.GetString()! };
            case JsonTokenType.StartArray:
                var items = new List<ContentNode>();
                while (reader.Read() && reader.TokenType != JsonTokenType.EndArray) items.Add(Read(ref reader, file, skipped, mistakes));
                return new(file, at, ContentKind.List) { Items = [.. items] };
            case JsonTokenType.StartObject:
                var members = new List<ContentMember>();
                while (reader.Read() && reader.TokenType != JsonTokenType.EndObject)
                {
                    // The name's offset has to be taken before the reader moves on to the value.
                    int nameAt = (int)reader.TokenStartIndex + skipped;
                    string name = reader.GetString()!;
                    reader.Read();
                    members.Add(new(name, nameAt, Read(ref reader, file, skipped, mistakes)));
                }
                FindTwins(members, file, mistakes);
                return new(file, at, ContentKind.Map) { Members = [.. members] };
            default: return new(file, at, ContentKind.Nothing);
        }
    }

    private static void FindTwins(List<ContentMember> members, ContentFile file, Mistakes mistakes)
    {
        // Small maps are compared pair by pair, which takes at most 253 comparisons for 23 members
        // and spares them a set.
        if (members.Count < FEW)
        {
            for (int i = 1; i < members.Count; i++)
                for (int k = 0; k < i; k++)
                    if (members[i].Name == members[k].Name) Twice(members[i]);
            return;
        }
        var names = new HashSet<string>(members.Count);
        foreach (var member in members)
            if (!names.Add(member.Name)) Twice(member);

        void Twice(in ContentMember member) => mistakes.Add(file, member.At, $"\"{member.Name}\" is written twice");
    }

    private static int PlaceOf(JsonException e, ContentFile file)
    {
        int at = 0;
        for (long line = e.LineNumber ?? 0; line > 0; line--) at += file.Bytes.AsSpan(at).IndexOf((byte)'\n') + 1;
        return at + (int)(e.BytePositionInLine ?? 0);
    }
}
