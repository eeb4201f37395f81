/// <summary>
/// Hands out effects by name. Each has a pool, which exists for the whole game or while the hero is in the effect's region; those that
/// end by themselves go back by themselves.
/// </summary>
public static partial class ParticleRetriever
{
    private const string FOLDER_PATH = "Particles";

    private static readonly Dictionary<ParticleAlias, ParticleData> sParticleData = [];
    private static readonly Dictionary<TrailAlias, PoolReference> sTrailsData = [];
    private static PoolDatabaseAsset? sPools;

    /// <param name="Pool">How many copies are made ahead, and from what.</param>
    /// <param name="IsOneShot">Goes back to its pool when its last particle has died.</param>
    private readonly record struct ParticleData(PoolReference Pool, MapRegion Region, bool IsOneShot);

    static ParticleRetriever()
    {
        FillTables();
        ProcessState.OnReset(() => sPools = null);
    }

    private static PoolDatabaseAsset Pools
    {
        get
        {
            if (sPools is not null) return sPools;
            sPools = new();
            foreach (var data in sParticleData.Values) sPools.Add(data.Region, data.Pool);
            foreach (var pool in sTrailsData.Values) sPools.Add(MapRegion.All, pool);
            return sPools;
        }
    }

    public static string GetPath(ParticleAlias particleAlias) => $"{FOLDER_PATH}/{particleAlias}";
    public static string GetPath(TrailAlias trailAlias) => $"{FOLDER_PATH}/{trailAlias}";

    /// <summary>At every change of scene; null for scenes that are no area.</summary>
    public static void CreatePools(IPoolArea? mapArea) => Pools.CreatePoolsUsingDatabase(mapArea);

    public static void CreatePool(ParticleAlias particleAlias) => Pools.CreatePool(sParticleData[particleAlias].Pool);
    public static void CreatePool(TrailAlias trailAlias) => Pools.CreatePool(sTrailsData[trailAlias]);

    /// <summary>
    /// A copy that has just begun to play; place it, and the particles are born there. One that isn't over by itself goes back by its
    /// <see cref="PoolElement"/>. None only while a scene loads.
    /// </summary>
    public static ParticleEmitter? GetParticle(ParticleAlias particleAlias)
    {
        if (PoolManager.Instance.IsBlocked) return null;
        var pool = sParticleData[particleAlias].Pool;
        if (Pop<ParticleEmitter>(pool) is not { } copy)
        {
            Log.Info($"Nao foi encontrada na pool da região '{Pools.CurrentRegionName}' a particula '{particleAlias}'. CRIANDO...");
            CreatePool(particleAlias);
            if (Pop<ParticleEmitter>(pool) is { } created) copy = created;
            else return particleAlias == ParticleAlias.DefaultParticle ? null : GetParticle(ParticleAlias.DefaultParticle);
        }
        MakeLikeNew(copy.Object, World.Current.Content.FindTemplate(pool.Path)!.Root);
        SetReturn(copy, sParticleData[particleAlias].IsOneShot);
        return copy;
    }

    /// <summary>Plays an effect at a place, from its beginning.</summary>
    public static ParticleEmitter? Emit(ParticleAlias particleAlias, Vector3 position)
    {
        var copy = GetParticle(particleAlias);
        if (!copy) return null;
        copy.Object.Position = position;
        copy.Restart();
        return copy;
    }

    public static TrailPayload GetTrailPayload(TrailAlias trailAlias)
    {
        if (PoolManager.Instance.IsBlocked) return default;
        var pool = sTrailsData[trailAlias];
        if (Pop<TrailRenderer>(pool) is not { } trail)
        {
            Log.Info($"Nao foi encontrada na pool da região '{Pools.CurrentRegionName}' o Trail '{trailAlias}'. CRIANDO...");
            CreatePool(trailAlias);
            trail = Pop<TrailRenderer>(pool);
        }
        return new(trail, trail.Alive()?.Find<PoolElement>());
    }

    private static T? Pop<T>(PoolReference pool) where T : Component => PoolManager.Instance.PopWithoutPoolElementOutsideDatabase<T>(pool.Path);

    /// <summary>Its last user may have painted it, stretched it, or made it loop.</summary>
    private static void MakeLikeNew(SceneObject copy, SceneObject original)
    {
        if (copy.Find<ParticleEmitter>() is { } particles && original.Find<ParticleEmitter>() is { } like)
        {
            (particles.FirstColor, particles.SecondColor) = (like.FirstColor, like.SecondColor);
            (particles.Loops, particles.Prewarms, particles.Emits) = (like.Loops, like.Prewarms, like.Emits);
            (particles.Speed, particles.Area) = (like.Speed, like.Area);
        }
        for (int i = 0; i < original.ChildCount; i++) MakeLikeNew(copy.Children[i], original.Children[i]);
    }

    private static void SetReturn(ParticleEmitter copy, bool isOneShot)
    {
        var destroyer = copy.Find<OneShotParticleDestroyer>();
        if (isOneShot && !destroyer) copy.Object.Add<OneShotParticleDestroyer>();
        else if (!isOneShot && destroyer) destroyer.Destroy();
    }
}
