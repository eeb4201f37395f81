using System.Buffers;
using System.Collections;
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

/// <summary>
/// A state as text: compact JSON with the members that <see cref="StateFormat"/> lists. <see cref="StateReader"/> reads it.
/// </summary>
internal static class StateDocument
{
    public const string SORTABLE_DATE = "yyyy-MM-ddTHH:mm:ss";

    // The usual escaping would write the > in every checkpoint's name as a code.
    private static readonly JsonWriterOptions sWriting = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    // Kept, since late games are long and saved in the middle of play.
    [ThreadStatic] private static ArrayBufferWriter<byte>? sBuffer;

    public static string Write(AbstractGameState state)
    {
        var buffer = sBuffer ??= new();
        buffer.ResetWrittenCount();
        using (var writer = new Utf8JsonWriter(buffer, sWriting)) WriteRecord(writer, state);
        return Encoding.UTF8.GetString(buffer.WrittenSpan);
    }

    // Saves are far between, so the compiler would keep these in their slow first form for most of an evening.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static void WriteRecord(Utf8JsonWriter writer, object record)
    {
        writer.WriteStartObject();
        foreach (var member in StateFormat.Of(record.GetType()).Members)
        {
            object? value = member.Get(record);
            if (value is null or DateTime { Ticks: 0 }) continue;
            writer.WritePropertyName(member.EncodedKey);
            WriteValue(writer, value);
        }
        writer.WriteEndObject();
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static void WriteValue(Utf8JsonWriter writer, object? value)
    {
        switch (value)
        {
            case null: writer.WriteNullValue(); break;
            case int number: writer.WriteNumberValue(number); break;
            case float number: writer.WriteNumberValue(float.IsFinite(number) ? number : 0); break;
            case bool truth: writer.WriteBooleanValue(truth); break;
            case string or char or Enum: writer.WriteStringValue(value.ToString()); break;
            case DateTime date: writer.WriteStringValue(date.ToString(SORTABLE_DATE, CultureInfo.InvariantCulture)); break;
            case Asset asset: writer.WriteStringValue(asset.Name); break;
            case IDictionary map:
                writer.WriteStartObject();
                foreach (DictionaryEntry entry in map)
                {
                    writer.WritePropertyName((string)entry.Key);
                    WriteValue(writer, entry.Value);
                }
                writer.WriteEndObject();
                break;
            case IEnumerable list:
                writer.WriteStartArray();
                foreach (object? item in list) WriteValue(writer, item);
                writer.WriteEndArray();
                break;
            default: WriteRecord(writer, value); break;
        }
    }
}
