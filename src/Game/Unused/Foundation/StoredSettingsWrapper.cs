/*
 * Gives static access to the settings of the current world's data, so callers need no reference to
 * them. Nearly everything passes straight on to that one Settings object; the increments are a
 * read followed by a write.
 */
namespace vorel.Utils.Persistence;

/// <summary>The player's stored settings, from everywhere.</summary>
public static class StoredSettingsWrapper
{
    /// <summary>
    /// Looked up anew at each use, so calls follow World.Current when it changes.
    /// </summary>
    private static Settings Stored => World.Current.Data.Settings;

    public static void SetInt(string key, int value) => Stored.Set(key, value);
    public static void SetFloat(string key, float value) => Stored.Set(key, value);
    public static void SetString(string key, string value) => Stored.Set(key, value);
    public static int GetInt(string key, int @default = 0) => Stored.GetInt(key, @default);
    public static float GetFloat(string key, float @default = 0) => Stored.GetFloat(key, @default);
    public static string GetString(string key, string @default = "") => Stored.GetText(key, @default);
    public static bool HasKey(string key) => Stored.Has(key);
    public static void DeleteKey(string key) => Stored.Delete(key);
    public static void DeleteAll() => Stored.DeleteAll();
    public static void Save() => Stored.Flush();

    public static bool TryGetString(string key, out string value)
    {
        // Filled even when the key is missing, with what GetText falls back to; only the result
        // tells whether it was stored.
        value = Stored.GetText(key);
        return Stored.Has(key);
    }

    /// <summary>
    /// A missing key counts as 0: adding 3 to it stores 3.
    /// </summary>
    public static void IncInt(string key, int increment) => SetInt(key, GetInt(key) + increment);
    public static void IncFloat(string key, float increment) => SetFloat(key, GetFloat(key) + increment);
}

public static class StoredSettingsKeys
{
    /// <summary>Under which the progress of a level object is known.</summary>
    public static string GetObjectIdProgression(string id) => id;
}
