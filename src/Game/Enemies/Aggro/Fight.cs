using vorel.Corvane.Characters;

/// <summary>Whether the hero fights. Whoever must know asks here, and takes the answer that fits his question.</summary>
public static class Fight
{
    private const double ECHO = 2;                               // seconds
    private const double DEAD_EXPLODE_WITHIN = 0.5;              // seconds
    private const float CLOSE = 800;                             // units

    private static readonly List<AbstractLure> sUsedTackle = [];

    private static SceneObject? sArena;                          // of the last locked fight that began, until it is over
    private static double sLastOn = double.NegativeInfinity;

    static Fight() => ProcessState.OnReset(() =>
    {
        (sArena, sLastOn) = (null, double.NegativeInfinity);
        sUsedTackle.Clear();
    });

    /// <summary>Somebody on the screen has noticed him and isn't beaten yet.</summary>
    public static bool IsHeroHunted => IsHeroHuntedWithin(float.PositiveInfinity);

    /// <param name="reach">Units.</param>
    private static bool IsHeroHuntedWithin(float reach)
    {
        foreach (var enemy in ActiveEnemiesManager.VisibleEnemies)
            if (IsHunting(enemy) && !(MainCharacter.Instance.Alive() is { } hero && Vector3.Distance(enemy.Object.Position, hero.Position) > reach)) return true;
        return false;
    }

    /// <summary>Nobody else on the screen hunts the hero.</summary>
    public static bool IsAlone(AbstractEnemy enemy)
    {
        foreach (var other in ActiveEnemiesManager.VisibleEnemies)
            if (other != enemy && IsHunting(other)) return false;
        return true;
    }

    public static bool IsHunting(AbstractEnemy enemy) =>
        !enemy.IsDead && !enemy.IsCurrentlyPassive && !enemy.IsHarmless && enemy.StateMachine.CurrentState is not ({ IsIdle: true } or GenericEnemyState_Patrolling);

    /// <summary>Gates keep him in until the last wave is beaten, also between two waves. Not during lessons, which show windows themselves.</summary>
    public static bool IsLockedIn => Arena;

    /// <summary>Of the locked fight that he is in.</summary>
    public static SceneObject? Arena => sArena && SubAreaManager.Instance.Alive()?.CurrentSubArea?.Bounds.ContainsXAndZOnly(sArena.Position) == true ? sArena : null;

    /// <summary>The gates of <paramref name="arena"/> fall. It tells when they rise again.</summary>
    public static void BeginIn(SceneObject arena) => sArena = arena;

    public static void EndIn(SceneObject arena)
    {
        if (sArena != arena) return;
        sArena = null;
        sUsedTackle.Clear();
    }

    public static void NoteUsed(AbstractLure tackle)
    {
        if (IsLockedIn) sUsedTackle.Add(tackle);
    }

    /// <summary>He goes back to his buoy, or leaves the game. If that is out of a locked fight, the next try should be no harder than the first.</summary>
    public static void GiveUp()
    {
        if (!IsLockedIn) return;
        foreach (var tackle in sUsedTackle) InventoryManager.SetItemOnInventory(new(tackle, InventoryManager.AmountOfItem(tackle) + 1));
        sUsedTackle.Clear();
    }

    public static bool IsOn => IsHeroHunted || IsLockedIn;

    /// <summary>Whoever hunts him may be upon him before he has read a line, and some explode as they die. Not those who only see him from another shore.</summary>
    public static bool IsClose => IsLockedIn || IsHeroHuntedWithin(CLOSE) || Clock.Now - AbstractEnemy.LastDeath < DEAD_EXPLODE_WITHIN;

    /// <summary>Somebody is awake who would come near while the player reads. It searches the scene.</summary>
    public static bool CouldBegin
    {
        get
        {
            var enemies = new List<AbstractEnemy>();
            World.Current.FindAll(enemies);
            return enemies.Exists(static enemy => enemy.LifetimeController.CurrentState == ObjectLifetimeState.Activated && !enemy.IsDead && !enemy.IsCurrentlyPassive && !enemy.IsHarmless);
        }
    }

    /// <summary>Clicks and presses that come just after a fight still belong to it.</summary>
    public static bool IsOnOrJustOver => IsOn || Clock.Now - sLastOn < ECHO;

    /// <summary>Once, at start-up.</summary>
    public static void Initialize()
    {
        World.Current.Tasks.Start(RememberLast());
        GameStateManager.EvtWillLeave += GiveUp;
    }

    private static IEnumerator<Wait> RememberLast()
    {
        while (true)
        {
            if (IsOn) sLastOn = Clock.Now;
            yield return Wait.Frame;
        }
    }
}
