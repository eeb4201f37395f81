using vorel.Corvane.Characters.Enemies;
using static Corvane.Game.Tests.State.SmallLevel;

namespace Corvane.Game.Tests.State;

public sealed class SpawnerTests
{
    private sealed class Imp : AbstractEnemy
    {
        public void Die() => OnDeath();
    }

    [Fact]
    public void Summoned_foes_go_with_the_room_they_came_in()
    {
        using var level = new SmallLevel([Room(0, 0, letters: "A"), Room(1, 0)]);
        var model = new SceneObject("imp");
        model.Add<PoolElement>();
        model.Add<DefaultObjectLifetimeController>();
        model.Add<Imp>();
        PoolDatabaseAsset.Instance.PoolElementsReferencesDefault.Add(new(nameof(Imp), "imp", 2, false));
        PoolManager.Instance.CreatePool("imp", new("imp", model), 2, false);
        var pool = PoolManager.Instance.FindPool("imp")!;
        var seen = new List<AbstractEnemy>();
        SpawnerManager.EnemySpawned += seen.Add;

        var first = SpawnerManager.SpawnEnemy<Imp>(new(10, 0, 20))!;
        var second = SpawnerManager.SpawnEnemy<Imp>(default)!;
        Assert.Equal([first, second], seen);
        Assert.Equal((new(10, 0, 20), ObjectLifetimeState.Activated, true), (first.Object.Position, first.LifetimeController.CurrentState, first.IsSpawnedMonster));

        first.Die();
        Assert.Equal([second], SpawnerManager.SpawnedEnemies);
        level.Manager.SetCurrentSubArea(level.Manager.SubAreas[1], true);
        Assert.Empty(SpawnerManager.SpawnedEnemies);
        Assert.Equal((2, false), (pool.ReadyCount, second.Object.Active));
    }
}
