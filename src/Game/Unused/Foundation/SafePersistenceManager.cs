/*
 * Stores ints, floats and strings as enciphered text and reads them back, falling back to the
 * caller's default. The manager funnels each setter through SetString, which puts the salt in
 * front, and each getter through Find, which takes it off again. The post processor does similar
 * work on values handed to it together with a store, but adds no salt, so the two formats differ.
 * Both write numbers in the invariant culture, so a change of the system's language doesn't make
 * them unreadable.
 */
using System.Globalization;
using vorel.Utils.Security;

namespace vorel.Utils.Persistence;

/// <summary>Keeps values enciphered, behind a salt that proves them to be our own. What can't be read counts as not there.</summary>
public sealed class SafePersistenceManager(IPersistenceFileInterface store, ICryptoProcessor cipher, string salt) : PersistenceManager(store)
{
    public override void SetString(string key, string value) => base.SetString(key, cipher.Encrypt(salt + value));
    public override void SetInt32(string key, int value) => SetString(key, value.ToString(CultureInfo.InvariantCulture));
    public override void SetFloat(string key, float value) => SetString(key, value.ToString(CultureInfo.InvariantCulture));

    public override string GetString(string key, string @default) => Find(key) ?? @default;
    /// <summary>
    /// Find's null fails to parse just as malformed text does, so a missing, undecipherable or
    /// non-numeric entry ends in the default.
    /// </summary>
    public override int GetInt32(string key, int @default) => int.TryParse(Find(key), CultureInfo.InvariantCulture, out int value) ? value : @default;
    public override float GetFloat(string key, float @default) => float.TryParse(Find(key), CultureInfo.InvariantCulture, out float value) ? value : @default;

    private string? Find(string key)
    {
        if (!HasKey(key)) return null;
        // Calls the base getter, as the override would come back here without end. With the salt
        // "ab", a stored 7 deciphers to "ab7" and comes out as "7"; text without the salt gives
        // null.
        try { return cipher.Decrypt(base.GetString(key, "")) is var text && text.StartsWith(salt, StringComparison.Ordinal) ? text[salt.Length..] : null; }
        catch (UnableToDecryptException) { return null; }
    }
}

/// <summary>Enciphers buffered values on their way to the store, and their keys if wanted.</summary>
public sealed class SafePersistenceManagerPostProcessor(ICryptoProcessor cipher, bool scrambleKeys) : IPersistenceManagerPostProcessor
{
    /// <summary>
    /// With scrambling on, the cipher must give the same text for the same key each time, or the
    /// entry can't be found again.
    /// </summary>
    public string ProcessKey(string key) => scrambleKeys ? cipher.Encrypt(key) : key;

    public void SaveToInterface(string key, object value, IPersistenceFileInterface store)
    {
        if (value is int or float or string) store.SetString(key, cipher.Encrypt(Convert.ToString(value, CultureInfo.InvariantCulture)!));
    }

    public object ProcessFromInterface(string key, object @default, IPersistenceFileInterface store)
    {
        if (!store.HasKey(key)) return @default;
        try
        {
            string text = cipher.Decrypt(store.GetString(key, ""));
            // The default's type decides how the text is read: "1.5" gives 1.5 for a float
            // default, but an int default comes back itself.
            return @default switch
            {
                int => int.TryParse(text, CultureInfo.InvariantCulture, out int value) ? value : @default,
                float => float.TryParse(text, CultureInfo.InvariantCulture, out float value) ? value : @default,
                string => text,
                _ => @default,
            };
        }
        catch (UnableToDecryptException) { return @default; }
    }
}
