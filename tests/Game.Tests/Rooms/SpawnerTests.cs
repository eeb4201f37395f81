using static Corvane.Game.Tests.Rooms.SmallLevel;

namespace Corvane.Game.Tests.Rooms;

public sealed class SpawnerTests
{
    [Fact]
    public void Summoned_foes_go_with_the_room_they_came_in()
    {
        using var level = new SmallLevel([Room(0, 0, letters: "A"), Room(1, 0)]);
        PoolDatabaseAsset.Instance.CreatePoolUsingDatabase(typeof(Enemy_Slug_Regular));
        var pool = PoolManager.Instance.FindPool("slug")!;
        int ready = pool.ReadyCount;
        var seen = new List<AbstractEnemy>();
        SpawnerManager.EnemySpawned += seen.Add;

        var first = SpawnerManager.SpawnEnemy<Enemy_Slug_Regular>(new(10, 0, 20))!;
        var second = SpawnerManager.SpawnEnemy<Enemy_Slug_Regular>(default)!;
        Assert.Equal([first, second], seen);
        Assert.Equal((new(10, 0, 20), ObjectLifetimeState.Activated, true), (first.Object.Position, first.LifetimeController.CurrentState, first.IsSpawnedMonster));

        first.OnDeath();
        Assert.Equal([second], SpawnerManager.SpawnedEnemies);
        level.Manager.SetCurrentSubArea(level.Manager.SubAreas[1], true);
        Assert.Empty(SpawnerManager.SpawnedEnemies);
        Assert.Equal((ready, false), (pool.ReadyCount, second.Object.Active));
    }
}
