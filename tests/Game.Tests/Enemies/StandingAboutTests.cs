using Corvane.Game.Tests.Levels;
using vorel.Corvane.Characters;

namespace Corvane.Game.Tests.Enemies;

/// <summary>The hero stands in each room of a level, near those who live there, in its locked fights too.</summary>
public sealed class StandingAboutTests
{
    private const int VISITS = 3;                                // of each room
    private const float STAY = 15, LONGEST = 3;                  // seconds
    private const float PROGRESS = 4, NEAR = 350;                // units

    public static TheoryData<string> Levels => [.. Directory.GetFiles(Path.Combine(ContentLibrary.FindFolder(), "scenes")).Select(file => Path.GetFileNameWithoutExtension(file)).Where(name => char.IsDigit(name[0]) && !name.Contains("_C"))];

    [Theory]
    [MemberData(nameof(Levels))]
    public void Nobody_walks_on_the_spot(string level)
    {
        using var scene = new PlayedScene(level);
        List<AbstractEnemy> enemies = [];
        scene.Game.World.FindAll(enemies);
        Dictionary<SubAreaIdentification, int> visits = [];
        HashSet<string> stuck = [];
        foreach (var home in enemies.ConvertAll(enemy => enemy.Position))
        {
            PlayDeeds.Place(scene.Game.World.Navigation.NearestGround(home + Vector3.UnitX * (visits.Count % 2 == 0 ? NEAR : -NEAR)));
            var room = SubAreaManager.Instance!.CurrentSubArea!.Identification;
            visits[room] = visits.GetValueOrDefault(room) + 1;
            if (visits[room] <= VISITS) Watch(scene, stuck);
        }
        Assert.Empty(stuck);
    }

    private static void Watch(PlayedScene scene, HashSet<string> stuck)
    {
        Dictionary<AbstractEnemy, (Vector3 Position, double Time)> last = [];
        scene.Hero.SetInvulnerabilityValue(CharacterDamageInvulnerabilitySources.Teleporting, true);
        for (double end = Clock.Now + STAY; Clock.Now < end;)
        {
            scene.Hero.CurrentLife = int.MaxValue;               // a drain hurts in spite of everything
            if (LayerManager.Instance.LayerCount > 0) scene.WaitForControl();
            scene.Game.Step();
            foreach (var enemy in ActiveEnemiesManager.VisibleEnemies)
            {
                if (enemy is AbstractBoss) continue;             // their arenas lead them
                if (!IsWalking(enemy) || !last.TryGetValue(enemy, out var then) || Vector3.Distance(then.Position, enemy.Position) > PROGRESS) last[enemy] = (enemy.Position, Clock.Now);
                else if (Clock.Now - then.Time > LONGEST) stuck.Add($"{enemy.Name} in {enemy.StateMachine.CurrentState!.GetType().Name} at {enemy.Position}");
            }
        }
    }

    private static bool IsWalking(AbstractEnemy enemy) =>
        enemy.StateMachine.CurrentState is AbstractEnemyState_MoveAroundPlayer or GenericEnemyState_Aggressive or GenericEnemyState_BigEnemy_Approaching or GenericEnemyState_Patrolling;
}
