using vorel.Utils.Persistence;

/// <summary>The game's own stored values. They reach the disk whenever a scene loads.</summary>
public static class PersistenceBridge
{
    public static PersistenceManager PersistenceManager { get; } = new(new DefaultEnginePersistenceFileInterface());
}
