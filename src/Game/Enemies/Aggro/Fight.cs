/// <summary>Whether the hero fights. Whoever must know asks here, and takes the answer that fits his question.</summary>
public static class Fight
{
    private const double ECHO = 2;                               // seconds

    private static SceneObject? sArena;                          // of the last locked fight that began, until it is over
    private static double sLastOn = double.NegativeInfinity;

    static Fight() => ProcessState.OnReset(() => (sArena, sLastOn) = (null, double.NegativeInfinity));

    /// <summary>An enemy on the screen has noticed the hero and isn't beaten yet.</summary>
    public static bool IsHeroHunted
    {
        get
        {
            foreach (var enemy in ActiveEnemiesManager.VisibleEnemies)
                if (IsHunting(enemy)) return true;
            return false;
        }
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
        if (sArena == arena) sArena = null;
    }

    public static bool IsOn => IsHeroHunted || IsLockedIn;

    /// <summary>Clicks and presses that come just after a fight still belong to it.</summary>
    public static bool IsOnOrJustOver => IsOn || Clock.Now - sLastOn < ECHO;

    /// <summary>Once, at start-up.</summary>
    public static void Initialize() => World.Current.Tasks.Start(RememberLast());

    private static IEnumerator<Wait> RememberLast()
    {
        while (true)
        {
            if (IsOn) sLastOn = Clock.Now;
            yield return Wait.Frame;
        }
    }
}
