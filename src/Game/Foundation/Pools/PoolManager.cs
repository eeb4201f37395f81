/*
 * Keeps the pools in two tables: one for templates that are looked up by path, one for templates
 * that the caller hands over. PoolDatabaseAsset creates and destroys the path pools as regions
 * change, and PoolManagerExtensions turns class names into paths before it pops here. A popped
 * copy goes home through its PoolElement straight to its own pool, without passing this class.
 */
namespace vorel.Utils;

/// <summary>All object pools of the running game.</summary>
public sealed class PoolManager
{
    private const string PREFAB_POOL_NAME_PREFIX = "PrefabPool_";
    private const string OBJECT_POOL_NAME_PREFIX = "ObjectPool_";

    // By path and key: making up the pools' names at every pop would leave garbage behind.
    private readonly Dictionary<string, BasePool> mPrefabPools = [], mGameObjectPools = [];

    static PoolManager() => ProcessState.OnReset(() => Instance = new());

    public static PoolManager Instance { get; private set; } = new();

    /// <summary>While a scene loads, every pop yields nothing.</summary>
    public bool IsBlocked { get; private set; }

    /// <summary>
    /// A plain flag and no counter: one call with false ends the lock, however many set it. Only
    /// Pop heeds it; pools can still be created, recharged and called home.
    /// </summary>
    public void SetLock(bool value) => IsBlocked = value;

    public static string GetPrefabPoolName(string path) => PREFAB_POOL_NAME_PREFIX + path;
    public static string GetObjectPoolName(string key) => OBJECT_POOL_NAME_PREFIX + key;

    public void CreatePool(string resourcePath, int initialSize, bool skipRecharge) =>
        Register(mPrefabPools, resourcePath, new PrefabPool(GetPrefabPoolName(resourcePath), resourcePath, initialSize, skipRecharge));

    public void CreatePool(string key, Template model, int initialSize, bool skipRecharge) =>
        Register(mGameObjectPools, key, new ObjectPool(GetObjectPoolName(key), model, initialSize, skipRecharge));

    private static void Register(Dictionary<string, BasePool> pools, string key, BasePool pool)
    {
        // Replacing a pool with 2 copies in use leaves those 2 to their users; they are destroyed
        // when they finish and don't join the new pool.
        if (pools.TryGetValue(key, out var replaced)) replaced.Destroy();
        pools[key] = pool;
        // Makes the initial copies at once, even for a pool that skips recharging.
        pool.Initialize();
    }

    public void DestroyPool(string resourcePath)
    {
        if (mPrefabPools.Remove(resourcePath, out var pool)) pool.Destroy();
    }

    public bool HasPool(string key) => FindPool(key) is not null;

    /// <summary>
    /// Null while locked, for an unknown key or without a template; a pool that has merely run
    /// empty makes another copy.
    /// </summary>
    public PoolElement? Pop(string key) => IsBlocked ? null : FindPool(key)?.Pop();

    public void RechargePools()
    {
        foreach (var pool in AllPools())
            if (!pool.SkipRecharge) pool.Recharge();
    }

    public void PushAllElements()
    {
        foreach (var pool in AllPools()) pool.PushAll();
    }

    /// <summary>Calls home all copies of one pooled class.</summary>
    public void PushElements<T>()
    {
        // Looks for an alias equal to the class name; without one nothing is called home.
        if (PoolDatabase.Reference<T>() is not { } reference) return;
        if (mPrefabPools.TryGetValue(reference.Path, out var pool)) pool.PushAll();
        if (mGameObjectPools.TryGetValue(reference.Path, out pool)) pool.PushAll();
    }

    /// <summary>
    /// A key that is in both tables yields the path pool.
    /// </summary>
    internal BasePool? FindPool(string key) => mPrefabPools.GetValueOrDefault(key) ?? mGameObjectPools.GetValueOrDefault(key);

    // A copy, because users' handlers may create pools.
    private BasePool[] AllPools() => [.. mPrefabPools.Values, .. mGameObjectPools.Values];
}
