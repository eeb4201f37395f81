namespace vorel.Utils;

/// <summary>The pops that the game uses: by the class of the pooled component.</summary>
public static class PoolManagerExtensions
{
    /// <summary>By a name of the pool database.</summary>
    public static PoolElement? PopByAlias(this PoolManager pools, string alias) =>
        PoolDatabase.ReferenceForAlias(alias) is { } reference ? pools.Pop(reference.Path) : null;

    public static T? PopWithoutPoolElement<T>(this PoolManager pools, string alias) where T : class => PartOf<T>(pools.PopByAlias(alias));

    public static T? PopWithoutPoolElement<T>(this PoolManager pools) where T : class => PartOf<T>(pools.PopWithoutPoolElement(typeof(T)));

    /// <summary>A class whose pool doesn't exist in this region gets one now.</summary>
    public static PoolElement? PopWithoutPoolElement(this PoolManager pools, Type element)
    {
        if (pools.PopByAlias(element.Name) is { } popped) return popped;
        if (pools.IsBlocked)
        {
            Log.Info($"The pools are locked while a scene loads: no {element.Name}");
            return null;
        }
        Log.Info($"Nao foi encontrada na pool da região '{PoolDatabaseAsset.Instance.CurrentRegionName}' o objeto '{element.Name}'. CRIANDO...");
        PoolDatabaseAsset.Instance.CreatePoolUsingDatabase(element);
        return pools.PopByAlias(element.Name);
    }

    /// <summary>By the template's path, for pools that their users create themselves.</summary>
    public static T? PopWithoutPoolElementOutsideDatabase<T>(this PoolManager pools, string resourcePath) where T : class =>
        PartOf<T>(pools.Pop(resourcePath));

    private static T? PartOf<T>(PoolElement? element) where T : class
    {
        if (element == null) return null;
        if (element.Find<T>() is { } part) return part;
        Log.Error($"The pooled \"{element.Name}\" has no {typeof(T).Name}; it goes back to its pool");
        element.OnPoolElementActionFinished();
        return null;
    }
}
