using System.Reflection;

namespace vorel.Utils;

/// <summary>One pool: its name, its template, and how many copies are made ahead.</summary>
public sealed record PoolReference(string Alias, string Path, int Quantity, bool SkipRecharge);

/// <summary>What the pools must know of a place in the world. The game's area data answers it.</summary>
public interface IPoolArea
{
    /// <summary>Areas of one region share their pools; regions are compared by identity.</summary>
    object? Region { get; }
    MapRegion MapRegion { get; }
    bool IsCity { get; }
}

/// <summary>Which pools exist everywhere, and which only in one region. Walking into another region exchanges them.</summary>
public sealed class PoolDatabaseAsset
{
    private static PoolDatabaseAsset? sInstance;

    private readonly Dictionary<MapRegion, List<PoolReference>> mReferencesByRegion = [];
    private IPoolArea? mCurrentArea;
    private bool mHasDefaultPools, mIsInCity;

    static PoolDatabaseAsset() => ProcessState.OnReset(() => sInstance = null);

    internal PoolDatabaseAsset()
    {
        foreach (var region in Enum.GetValues<MapRegion>())
            if (region != MapRegion.All) mReferencesByRegion[region] = [];
    }

    public static PoolDatabaseAsset Instance => sInstance ??= FromDescriptors(typeof(PoolDatabaseAsset).Assembly);

    public List<PoolReference> PoolElementsReferencesDefault { get; } = [];

    public List<PoolReference>? GetPoolElements(MapRegion region) => mReferencesByRegion.GetValueOrDefault(region);

    internal static PoolDatabaseAsset FromDescriptors(Assembly assembly)
    {
        var database = new PoolDatabaseAsset();
        foreach (var type in assembly.GetTypes())
            if (type.GetCustomAttribute<PoolElementDescriptorAttribute>(false) is { } descriptor)
                database.Add(descriptor.MapRegion, Reference(type, descriptor));
        return database;
    }

    internal void Add(MapRegion region, PoolReference reference) => ListOf(region).Add(reference);

    private List<PoolReference> ListOf(MapRegion region) => GetPoolElements(region) ?? PoolElementsReferencesDefault;

    private static PoolReference Reference(Type type, PoolElementDescriptorAttribute descriptor) =>
        new(descriptor.HasAlias ? descriptor.Alias : type.Name, descriptor.Path, descriptor.Quantity, descriptor.SkipRecharge);

    /// <summary>The default pools once; then the region's, which stay while the player is in that region or in a city.</summary>
    public void CreatePoolsUsingDatabase(IPoolArea? mapArea)
    {
        if (!mHasDefaultPools)
        {
            mHasDefaultPools = true;
            CreatePools(PoolElementsReferencesDefault);
        }
        if (mapArea is null) return;
        mIsInCity = mapArea.IsCity;
        if (mCurrentArea is not null)
        {
            if (ReferenceEquals(mapArea.Region, mCurrentArea.Region) || mapArea.IsCity) return;
            foreach (var reference in GetPoolElements(mCurrentArea.MapRegion) ?? []) PoolManager.Instance.DestroyPool(reference.Path);
        }
        mCurrentArea = mapArea;
        CreatePools(GetPoolElements(mapArea.MapRegion) ?? []);
    }

    private static void CreatePools(List<PoolReference> references)
    {
        foreach (var reference in references) PoolManager.Instance.CreatePool(reference.Path, reference.Quantity, reference.SkipRecharge);
    }

    /// <summary>For a pooled class that no list of the present region holds.</summary>
    public void CreatePoolUsingDatabase(Type type)
    {
        if (type.GetCustomAttribute<PoolElementDescriptorAttribute>(false) is { } descriptor) CreatePool(Reference(type, descriptor));
    }

    /// <summary>Goes with the present region, like the others of that region; one that is first needed in a city stays for good.</summary>
    internal void CreatePool(PoolReference reference)
    {
        var list = mCurrentArea is null || mIsInCity ? PoolElementsReferencesDefault : ListOf(mCurrentArea.MapRegion);
        if (!list.Contains(reference) && !PoolElementsReferencesDefault.Contains(reference)) list.Add(reference);
        PoolManager.Instance.CreatePool(reference.Path, reference.Quantity, reference.SkipRecharge);
    }

    internal string CurrentRegionName => mCurrentArea?.MapRegion.ToString() ?? "";

    internal IEnumerable<PoolReference> AllReferences()
    {
        foreach (var reference in PoolElementsReferencesDefault) yield return reference;
        foreach (var list in mReferencesByRegion.Values)
            foreach (var reference in list) yield return reference;
    }

    /// <summary>Asked for each attack, so it leaves no garbage.</summary>
    internal PoolReference? ReferenceForAlias(string alias)
    {
        if (FindIn(PoolElementsReferencesDefault, alias) is { } everywhere) return everywhere;
        foreach (var list in mReferencesByRegion.Values)
            if (FindIn(list, alias) is { } found) return found;
        return null;
    }

    private static PoolReference? FindIn(List<PoolReference> references, string alias)
    {
        foreach (var reference in references)
            if (reference.Alias == alias) return reference;
        return null;
    }
}

/// <summary>Finds a pool by its alias, whatever the current region is.</summary>
public static class PoolDatabase
{
    public static PoolReference? ReferenceForAlias(string alias) => PoolDatabaseAsset.Instance.ReferenceForAlias(alias);

    public static PoolReference? Reference<T>() => ReferenceForAlias(typeof(T).Name);
}
