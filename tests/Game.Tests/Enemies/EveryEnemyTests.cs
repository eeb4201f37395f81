namespace Corvane.Game.Tests.Enemies;

/// <summary>What holds for every species. A new one joins by existing; its peculiarities have tests of their own.</summary>
public sealed class EveryEnemyTests
{
    private const float LONGEST_WAIT = 40;                       // seconds
    private const int HEAVY_BLOW = 100_000;

    /// <summary>Beginnings of the names of those that can't stand alone in a room; say why beside each.</summary>
    private static readonly string[] sDependent =
    [
        "Boss_",                                                 // their arenas lead them
        "TrainingBoss",                                          // so does that of the gallery
        "Enemy_Lobster_Spellcaster_Copy",                        // their master leads them
    ];

    /// <summary>Those that don't hurt a hero who only stands there: they need a range, an ally or a blow of his. Say which beside each.</summary>
    private static readonly Type[] sHarmlessAlone =
    [
        typeof(Enemy_Parasite_Regular), typeof(Enemy_Parasite_Regular_Tutorial), typeof(Enemy_Parasite_Regular_BossDarkHook),        // they only ride others
        typeof(Enemy_Bat_Blind_Challenge),                       // it only flashes
        typeof(Enemy_Lobster_Melee_Assassin_1HitBomb),           // unless a level lets him burrow, he waits for the hero
    ];

    public static TheoryData<string> Species =>
    [
        .. typeof(AbstractEnemy).Assembly.GetTypes()
            .Where(type => !type.IsAbstract && type.IsSubclassOf(typeof(AbstractEnemy)) && !Array.Exists(sDependent, type.Name.StartsWith))
            .Select(type => type.FullName!),
    ];

    private static Type ClassOf(string species) => typeof(AbstractEnemy).Assembly.GetType(species)!;

    [Theory]
    [MemberData(nameof(Species))]
    public void It_fights_wakes_at_home_and_dies_once(string species)
    {
        using var ring = new Ring();
        var enemy = ring.Place(ClassOf(species), 400);
        var home = enemy.Position;
        Assert.True(MathF.Min(enemy.Bounds.Extents.X, enemy.Body.WallRadius) <= Navigation.WALKER_RADIUS, "it is led through gaps that are too narrow for its feet");
        if (!sHarmlessAlone.Contains(enemy.GetType())) NoticesWarnsAndHurts(ring, enemy);
        if (enemy is Enemy_Bat_Fire)                             // its attack was its end
        {
            enemy = ring.Place(ClassOf(species), 400);
            home = enemy.Position;
        }
        GetsOverTheHook(ring, enemy);
        WakesAtHome(ring, enemy, home);
        DiesOnce(ring, enemy);
    }

    private static void NoticesWarnsAndHurts(Ring ring, AbstractEnemy enemy)
    {
        int life = ring.Hero.CurrentLife;
        bool hasWarned = false;
        ring.Game.RunUntil(() =>
        {
            hasWarned |= enemy.IsShowingAttackWarning;
            return ring.Hero.CurrentLife < life;
        }, LONGEST_WAIT);
        Assert.True(hasWarned, "it hurt the hero without a warning");
    }

    private static void GetsOverTheHook(Ring ring, AbstractEnemy enemy)
    {
        ring.Hero.SetInvulnerabilityValue(vorel.Corvane.Characters.CharacterDamageInvulnerabilitySources.Teleporting, true);
        if (enemy.GetCurrentHookInteractionState() == HookInteractionStates.Ignore) return;
        enemy.OnCollidedWithHook();
        if (enemy.GetIsFake() || enemy.GetCurrentHookInteractionState() != HookInteractionStates.Attach) return;
        enemy.OnBeganPulling();
        enemy.OnDidHitByHook(enemy.Position);
        ring.Game.Run(0.3f);
        enemy.OnEndedPulling(0.5f);
        ring.Game.RunUntil(() => enemy.StateMachine.CurrentState is not AbstractEnemyState_FishingStun, 2);
    }

    private static void WakesAtHome(Ring ring, AbstractEnemy enemy, Vector3 home)
    {
        ring.Hit(enemy, 10);
        ring.Game.Step();                                        // in the middle of its hit pause
        int life = enemy.CurrentLife;
        enemy.LifetimeController.InvokeOnSleep();
        ring.Game.Run(1);
        Assert.Null(enemy.StateMachine.CurrentStateType);
        Assert.DoesNotContain(enemy, ActiveEnemiesManager.VisibleEnemies);
        Assert.Null(enemy.FindBelow<AttackWarning>() as Component ?? enemy.FindBelow<StunStars>() as Component ?? enemy.FindBelow<TemporaryLifeBar>());

        enemy.LifetimeController.InvokeOnActivate();
        Assert.Equal((life, home, true), (enemy.CurrentLife, enemy.Position, enemy.CanMove));
        Assert.NotNull(enemy.StateMachine.CurrentStateType);
    }

    private static void DiesOnce(Ring ring, AbstractEnemy enemy)
    {
        int deaths = 0, reports = 0;
        enemy.OnCharacterDidDie += _ => deaths++;
        enemy.Find<Warner>()!.ClearStateChanged += (_, _) => reports++;
        ring.Game.RunUntil(() =>
        {
            if (enemy.IsDying) enemy.OnCollidedWithHook();       // which must not save it
            else ring.Hit(enemy, HEAVY_BLOW);
            return enemy.IsDead;
        }, LONGEST_WAIT);
        ring.Hit(enemy, HEAVY_BLOW);
        ring.Game.Run(3);
        Assert.Equal((1, 1, false), (deaths, reports, enemy.Object.Active));
        Assert.DoesNotContain(enemy, ActiveEnemiesManager.VisibleEnemies);
    }
}
