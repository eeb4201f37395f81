namespace vorel.Utils.Persistence;

/// <summary>Keeps what is set in memory until it is saved.</summary>
public sealed class BufferedPersistenceManager(IPersistenceFileInterface store, IPersistenceManagerPostProcessor postProcessor) : PersistenceManager(store)
{
    private readonly Dictionary<string, object> mSettedKeysAndValues = [];

    public BufferedPersistenceManager(IPersistenceFileInterface store) : this(store, new DefaultPersistenceManagerPostProcessor()) { }

    public override bool HasKey(string key) => mSettedKeysAndValues.ContainsKey(key) || PersistenceFileInterface.HasKey(postProcessor.ProcessKey(key));

    public override string GetString(string key, string @default) => GetValue(key, @default);
    public override int GetInt32(string key, int @default) => GetValue(key, @default);
    public override float GetFloat(string key, float @default) => GetValue(key, @default);
    public override void SetString(string key, string value) => mSettedKeysAndValues[key] = value;
    public override void SetInt32(string key, int value) => mSettedKeysAndValues[key] = value;
    public override void SetFloat(string key, float value) => mSettedKeysAndValues[key] = value;

    private T GetValue<T>(string key, T @default) where T : notnull
    {
        if (mSettedKeysAndValues.TryGetValue(key, out object? value)) return value is T set ? set : @default;
        return (T)postProcessor.ProcessFromInterface(postProcessor.ProcessKey(key), @default, PersistenceFileInterface);
    }

    public override void DeleteKey(string key)
    {
        PersistenceFileInterface.DeleteKey(postProcessor.ProcessKey(key));
        mSettedKeysAndValues.Remove(key);
    }

    public override void DeleteAll()
    {
        mSettedKeysAndValues.Clear();
        base.DeleteAll();
    }

    public override void Save()
    {
        foreach (var (key, value) in mSettedKeysAndValues) postProcessor.SaveToInterface(postProcessor.ProcessKey(key), value, PersistenceFileInterface);
        base.Save();
    }
}

/// <summary>How a buffered value reaches its store and comes back. Values are numbers (int, float) and texts.</summary>
public interface IPersistenceManagerPostProcessor
{
    object ProcessFromInterface(string key, object @default, IPersistenceFileInterface store);
    void SaveToInterface(string key, object value, IPersistenceFileInterface store);
    string ProcessKey(string key);
}

public sealed class DefaultPersistenceManagerPostProcessor : IPersistenceManagerPostProcessor
{
    public object ProcessFromInterface(string key, object @default, IPersistenceFileInterface store) => @default switch
    {
        float number => store.GetFloat(key, number),
        int number => store.GetInt32(key, number),
        string text => store.GetString(key, text),
        _ => @default,
    };

    public void SaveToInterface(string key, object value, IPersistenceFileInterface store)
    {
        if (value is float single) store.SetFloat(key, single);
        else if (value is int number) store.SetInt32(key, number);
        else if (value is string text) store.SetString(key, text);
    }

    public string ProcessKey(string key) => key;
}
