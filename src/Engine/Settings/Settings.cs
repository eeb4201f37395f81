/*
 * Keeps ints, floats and strings in memory and mirrors them to one JSON file. The constructor
 * loads the file if it exists; from then on the getters answer from memory, and the setters and
 * deletions only mark a change until Flush writes everything through SafeFile. A file with
 * unusable content is renamed and the store starts empty. One that can't be read or renamed locks
 * the store, and Flush then does nothing.
 */
using System.Buffers;
using System.Globalization;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Corvane.Engine;

/// <summary>
/// Integers, floats and texts under any key, kept in one readable file. Changes reach the disk with <see cref="Flush"/> and when
/// the game ends. A key that was set with another type answers with the default.
/// </summary>
public sealed class Settings
{
    private readonly string mFile;
    /// <summary>
    /// Holds only boxed int, float or string, which the last cast in ToJson relies on. Ordinal
    /// order gives the same file for the same values.
    /// </summary>
    private readonly SortedDictionary<string, object> mValues = new(StringComparer.Ordinal);
    /// <summary>
    /// Once locked, an instance stays locked: nothing here clears the flag.
    /// </summary>
    private bool mIsChanged, mIsLocked;

    public Settings(string file)
    {
        mFile = file;
        if (File.Exists(file)) Load();
    }

    public int GetInt(string key, int otherwise = 0) => mValues.TryGetValue(key, out object? value) && value is int number ? number : otherwise;

    /// <summary>Takes integers too: who edits the file by hand writes 1, not 1.0.</summary>
    public float GetFloat(string key, float otherwise = 0) => mValues.GetValueOrDefault(key) switch
    {
        float number => number,
        int number => number,
        _ => otherwise,
    };

    public string GetText(string key, string otherwise = "") => mValues.GetValueOrDefault(key) as string ?? otherwise;

    public void Set(string key, int value) => Put(key, value);
    public void Set(string key, string value) => Put(key, value);

    public void Set(string key, float value)
    {
        // NaN and infinity have no form as a JSON number.
        if (!float.IsFinite(value)) throw new ArgumentOutOfRangeException(nameof(value), value, $"the setting \"{key}\" needs a number");
        Put(key, value);
    }

    public bool Has(string key) => mValues.ContainsKey(key);

    /// <summary>
    /// Removing an absent key marks nothing, and |= keeps a change that still waits to be written.
    /// </summary>
    public void Delete(string key) => mIsChanged |= mValues.Remove(key);

    public void DeleteAll()
    {
        mIsChanged |= mValues.Count > 0;
        mValues.Clear();
    }

    /// <summary>Writes the file if anything has changed. When that fails, the old file stays and the next flush tries again.</summary>
    public void Flush()
    {
        if (!mIsChanged || mIsLocked) return;
        try
        {
            SafeFile.Write(mFile, ToJson());
            mIsChanged = false;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error($"the settings could not be saved: {e.Message}");
        }
    }

    private void Put(string key, object value)
    {
        // Equals on boxed values compares the type too: 1 over 1.0 counts as a change, 1 over 1
        // does not.
        if (mValues.TryGetValue(key, out object? old) && old.Equals(value)) return;
        mValues[key] = value;
        mIsChanged = true;
    }

    private void Load()
    {
        try
        {
            using var document = JsonDocument.Parse(File.ReadAllBytes(mFile), new() { AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip });
            if (document.RootElement.ValueKind != JsonValueKind.Object) throw new JsonException("it must begin with {");
            // Fills the dictionary directly, not through Put, so loading doesn't count as a
            // change. Of a repeated key the last entry wins.
            foreach (var entry in document.RootElement.EnumerateObject()) mValues[entry.Name] = Read(entry);
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)         // the latter: bytes that are no UTF-8
        {
            // Entries before the bad one are already in; a file counts as a whole or not at all.
            mValues.Clear();
            SetAside(e.Message);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Lock(e);
        }
    }

    /// <summary>
    /// The spelling decides the type: 70 is an int, 70.0 a float, and 3000000000, too large for an
    /// int, a float as well. Anything else, such as true, null or a list, makes Load reject the
    /// whole file.
    /// </summary>
    private static object Read(JsonProperty entry) => entry.Value.ValueKind switch
    {
        JsonValueKind.String => entry.Value.GetString()!,
        JsonValueKind.Number when entry.Value.TryGetInt32(out int whole) && !entry.Value.GetRawText().Contains('.') => whole,
        JsonValueKind.Number when entry.Value.TryGetSingle(out float number) && float.IsFinite(number) => number,
        _ => throw new JsonException($"\"{entry.Name}\" is neither a number nor a text"),
    };

    private void SetAside(string reason)
    {
        // The rename runs while the message is being built, so if it fails this warning is skipped
        // and the store is locked instead.
        try { Log.Warning($"the settings can't be read and start anew; the old ones are kept in {SafeFile.SetAside(mFile)} ({reason})"); }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { Lock(e); }
    }

    // What can't be read must not be written over.
    private void Lock(Exception e)
    {
        mIsLocked = true;
        Log.Warning($"the settings can't be read, and changes won't be kept: {e.Message}");
    }

    private ReadOnlySpan<byte> ToJson()
    {
        var buffer = new ArrayBufferWriter<byte>();
        // Disposing the writer flushes it into the buffer, so it must end before WrittenSpan is
        // taken.
        using (var writer = new Utf8JsonWriter(buffer, new() { Indented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping }))
        {
            writer.WriteStartObject();
            foreach (var (key, value) in mValues)
            {
                writer.WritePropertyName(key);
                if (value is float number) writer.WriteRawValue(WithPoint(number));
                else if (value is int whole) writer.WriteNumberValue(whole);
                else writer.WriteStringValue((string)value);
            }
            writer.WriteEndObject();
        }
        return buffer.WrittenSpan;
    }

    // The point keeps a float a float: 70.0, not 70.
    private static string WithPoint(float number)
    {
        // Invariant culture, as JSON knows no decimal comma. 0.5 stays, 70 becomes 70.0 and 1E+20
        // becomes 1.0E+20.
        string text = number.ToString(CultureInfo.InvariantCulture);
        return text.Contains('.') ? text : text.Contains('E') ? text.Replace("E", ".0E") : text + ".0";
    }
}
