using Corvane.Game.Tests.Characters;
using vorel.Corvane.Characters;
using vorel.Corvane.Configurations;
using static Corvane.Game.Tests.State.SmallLevel;

namespace Corvane.Game.Tests.State;

public sealed class SpawnerTests
{
    private sealed class Imp : AbstractEnemy
    {
        protected override IReadOnlyList<Type> GetCharacterStates() => [];
        public override Type GetInitialState() => typeof(AbstractCharacterState);
        public override Type GetStateToTransitionToOnDied() => typeof(AbstractCharacterState);
        protected override CharacterConfiguration CreateCharacterConfiguration() => new EnemyConfiguration();
        protected override void InternalUpdate() { }
        public override bool OnHitTook(Vector3 normalizedDirection, AbstractAttackInfo attackInfo) => false;
        protected override float GetAttackReceiverTranslation(AbstractAttackInfo atkInfo) => 0;
        protected override float GetStunDurationPosAttackReceiverTranslation(AbstractAttackInfo atkInfo) => 0;
        protected override IReadOnlyList<int> GetCombatLayersCollision() => [];
        protected override IReadOnlyList<int> GetSceneLayersCollision() => [];
    }

    [Fact]
    public void Summoned_foes_go_with_the_room_they_came_in()
    {
        using var level = new SmallLevel([Room(0, 0, letters: "A"), Room(1, 0)]);
        var model = TestCharacter.Build<Imp>();
        model.Add<PoolElement>();
        PoolDatabaseAsset.Instance.PoolElementsReferencesDefault.Add(new(nameof(Imp), "imp", 2, false));
        PoolManager.Instance.CreatePool("imp", new("imp", model), 2, false);
        var pool = PoolManager.Instance.FindPool("imp")!;
        var seen = new List<AbstractEnemy>();
        SpawnerManager.EnemySpawned += seen.Add;

        var first = SpawnerManager.SpawnEnemy<Imp>(new(10, 0, 20))!;
        var second = SpawnerManager.SpawnEnemy<Imp>(default)!;
        Assert.Equal([first, second], seen);
        Assert.Equal((new(10, 0, 20), ObjectLifetimeState.Activated, true), (first.Object.Position, first.LifetimeController.CurrentState, first.IsSpawnedMonster));

        first.OnDeath();
        Assert.Equal([second], SpawnerManager.SpawnedEnemies);
        level.Manager.SetCurrentSubArea(level.Manager.SubAreas[1], true);
        Assert.Empty(SpawnerManager.SpawnedEnemies);
        Assert.Equal((2, false), (pool.ReadyCount, second.Object.Active));
    }
}
