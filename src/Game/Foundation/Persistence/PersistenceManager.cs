namespace vorel.Utils.Persistence;

/// <summary>Where values are kept under keys.</summary>
public interface IPersistenceFileInterface
{
    bool HasKey(string key);
    float GetFloat(string key, float @default);
    int GetInt32(string key, int @default);
    string GetString(string key, string @default);
    void SetFloat(string key, float value);
    void SetInt32(string key, int value);
    void SetString(string key, string value);
    void DeleteAll();
    void DeleteKey(string key);
    void Save();
}

/// <summary>The player's stored settings.</summary>
public sealed class DefaultEnginePersistenceFileInterface : IPersistenceFileInterface
{
    private static Settings Stored => World.Current.Data.Settings;

    public bool HasKey(string key) => Stored.Has(key);
    public float GetFloat(string key, float @default) => Stored.GetFloat(key, @default);
    public int GetInt32(string key, int @default) => Stored.GetInt(key, @default);
    public string GetString(string key, string @default) => Stored.GetText(key, @default);
    public void SetFloat(string key, float value) => Stored.Set(key, value);
    public void SetInt32(string key, int value) => Stored.Set(key, value);
    public void SetString(string key, string value) => Stored.Set(key, value);
    public void DeleteAll() => Stored.DeleteAll();
    public void DeleteKey(string key) => Stored.Delete(key);
    public void Save() => Stored.Flush();
}

/// <summary>Hands values on to a store. Its heirs keep them back for a while, or make them unreadable.</summary>
public class PersistenceManager(IPersistenceFileInterface store)
{
    public IPersistenceFileInterface PersistenceFileInterface { get; } = store;

    public virtual bool HasKey(string key) => PersistenceFileInterface.HasKey(key);
    public virtual string GetString(string key, string @default) => PersistenceFileInterface.GetString(key, @default);
    public virtual int GetInt32(string key, int @default) => PersistenceFileInterface.GetInt32(key, @default);
    public virtual float GetFloat(string key, float @default) => PersistenceFileInterface.GetFloat(key, @default);
    public virtual void SetString(string key, string value) => PersistenceFileInterface.SetString(key, value);
    public virtual void SetInt32(string key, int value) => PersistenceFileInterface.SetInt32(key, value);
    public virtual void SetFloat(string key, float value) => PersistenceFileInterface.SetFloat(key, value);
    public virtual void DeleteKey(string key) => PersistenceFileInterface.DeleteKey(key);
    public virtual void DeleteAll() => PersistenceFileInterface.DeleteAll();
    public virtual void Save() => PersistenceFileInterface.Save();
}
