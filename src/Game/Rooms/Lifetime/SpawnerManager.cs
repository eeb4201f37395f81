using vorel.Corvane.Characters;
using vorel.Corvane.Props;

/// <summary>Spawns enemies and props into the hero's room, and despawns them when the hero leaves it.</summary>
public static class SpawnerManager
{
    private static readonly List<AbstractEnemy> sSpawnedEnemies = [];
    private static readonly List<BaseGroundProp> sSpawnedProps = [];

    static SpawnerManager() => ProcessState.OnReset(() =>
    {
        sSpawnedEnemies.Clear();
        sSpawnedProps.Clear();
        CurrentAreaManager = null;
        EnemySpawned = null;
    });

    public static event Action<AbstractEnemy>? EnemySpawned;

    /// <summary>In the order in which they came.</summary>
    public static IReadOnlyList<AbstractEnemy> SpawnedEnemies => sSpawnedEnemies;
    public static IReadOnlyList<BaseGroundProp> SpawnedProps => sSpawnedProps;

    /// <summary>Of the scene that was loaded last; null outside of levels.</summary>
    public static SubAreaManager? CurrentAreaManager { get; private set; }

    /// <summary>Once, at start-up.</summary>
    public static void Initialize()
    {
        LoadingManager.OnBeginLoadingLevel += _ => DeactivateAll();
        World.Current.SceneLoaded += _ =>
        {
            CurrentAreaManager = World.Current.Find<SubAreaManager>();
            if (CurrentAreaManager) CurrentAreaManager.EventSubAreaDidChange += (_, _) => DeactivateAll();
        };
    }

    // ---- foes

    public static T? SpawnEnemy<T>(Vector3 position) where T : AbstractEnemy => (T?)SpawnEnemy(position, typeof(T));

    /// <summary>Null only while a scene loads.</summary>
    public static AbstractEnemy? SpawnEnemy(Vector3 position, Type enemyType)
    {
        var enemy = PoolManager.Instance.PopWithoutPoolElement(enemyType) is { } element ? element.Find<AbstractEnemy>() : null;
        if (!enemy) return null;
        ActivateEnemy(enemy);
        enemy.Position = position;
        return enemy;
    }

    /// <summary>One that was taken from its pool; it goes back there when it dies.</summary>
    public static void ActivateEnemy(AbstractEnemy enemy)
    {
        enemy.LifetimeController.InvokeOnSubAreaAwake();
        enemy.LifetimeController.InvokeOnActivate();
        enemy.ResetSomeoneConfigurationInSpawnedMonsters();
        enemy.RegisterMainCharacterEvents();
        sSpawnedEnemies.Add(enemy);
        enemy.OnCharacterDidDie += RemoveDeadEnemy;
        EnemySpawned?.Invoke(enemy);
    }

    private static void RemoveDeadEnemy(Character character) => RemoveEnemy((AbstractEnemy)character);

    public static void RemoveEnemy(AbstractEnemy enemy)
    {
        enemy.Snapshot.RecoverSpecificModule<RestoreObjectStatesModule>();
        enemy.LifetimeController.InvokeOnSleep();
        enemy.UnregisterMainCharacterEvents();
        enemy.DeactivateAttackWarning();
        enemy.Find<PoolElement>()?.OnPoolElementActionFinished();
        sSpawnedEnemies.Remove(enemy);
        enemy.OnCharacterDidDie -= RemoveDeadEnemy;
    }

    public static bool CheckIfCharacterIsSpawned(object character) => character is AbstractEnemy { IsSpawnedMonster: true };

    // ---- props

    /// <inheritdoc cref="SpawnEnemy(Vector3, Type)"/>
    public static T? SpawnProp<T>(Vector3 position) where T : BaseGroundProp
    {
        var prop = PoolManager.Instance.PopWithoutPoolElement<T>();
        if (!prop) return null;
        prop.Object.Position = position;                        // first: when it wakes, it moves the hero out of its colliders
        prop.LifetimeController.InvokeOnSubAreaAwake();
        prop.LifetimeController.InvokeOnActivate();
        sSpawnedProps.Add(prop);
        prop.PropDidDestroyed += RemoveProp;
        return prop;
    }

    public static void RemoveProp(BaseGroundProp prop)
    {
        foreach (var animator in prop.Animators) animator.WriteDefaults();
        prop.LifetimeController.InvokeOnSleep();
        prop.Find<PoolElement>()?.OnPoolElementActionFinished();
        sSpawnedProps.Remove(prop);
        prop.PropDidDestroyed -= RemoveProp;
    }

    /// <summary>Before another room becomes the hero's, and before a scene loads.</summary>
    public static void DeactivateAll()
    {
        foreach (var enemy in sSpawnedEnemies.ToArray()) RemoveEnemy(enemy);
        foreach (var prop in sSpawnedProps.ToArray()) RemoveProp(prop);
    }
}
