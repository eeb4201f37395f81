namespace vorel.Utils;

/// <summary>
/// Says where the template of a pooled component lies and how many copies are made ahead. The pool is known by the component's
/// class name. <see cref="PoolDatabaseAsset"/> is made of these descriptors, so a new pooled class needs nothing else.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class PoolElementDescriptorAttribute : Attribute
{
    public PoolElementDescriptorAttribute(string path, int quantity, MapRegion region = MapRegion.All, bool skipRecharge = false) =>
        (Path, Quantity, MapRegion, SkipRecharge) = (path, quantity, region, skipRecharge);

    /// <summary>The file is called like the class, namespace included, and lies in the folder.</summary>
    public PoolElementDescriptorAttribute(string folderPath, Type elementType, int quantity, MapRegion region = MapRegion.All, bool skipRecharge = false)
        : this((folderPath.EndsWith('/') ? folderPath : folderPath + "/") + elementType.FullName, quantity, region, skipRecharge) { }

    public string Path { get; }
    public int Quantity { get; }
    public MapRegion MapRegion { get; }
    public bool SkipRecharge { get; }
    public string Alias { get; init; } = "";
    public bool HasAlias => Alias.Length > 0;
}
