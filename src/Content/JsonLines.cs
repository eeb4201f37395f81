using System.Text.Json;

namespace Corvane.Content;

/// <summary>Tells in which line of a JSON file its reader stands, so that mistakes name their place.</summary>
internal sealed class JsonLines(byte[] text)
{
    private static readonly JsonSerializerOptions sLenient = new(JsonSerializerDefaults.Web) { ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    private int mLine = 1;
    private long mAt;

    public static JsonReaderOptions Format => new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    /// <summary>Null after a mistake.</summary>
    public static T? Read<T>(string file, Mistakes mistakes) where T : class
    {
        try
        {
            return JsonSerializer.Deserialize<T>(File.ReadAllBytes(file), sLenient);
        }
        catch (JsonException e)
        {
            mistakes.Add(file, (int)(e.LineNumber ?? 0) + 1, e.Message);
            return null;
        }
    }

    /// <summary>Readers only move forward, and so does this.</summary>
    public int At(in Utf8JsonReader reader)
    {
        mLine += text.AsSpan((int)mAt, (int)(reader.TokenStartIndex - mAt)).Count((byte)'\n');
        mAt = reader.TokenStartIndex;
        return mLine;
    }
}
