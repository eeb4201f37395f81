using vorel.Corvane.Characters;

/// <summary>Stands beside one of an enemy's pictures, and tells when a camera sees it. Switched off, asleep or destroyed counts as unseen.</summary>
public sealed class EnemyVisibilityDetection : Behaviour
{
    private AbstractEnemy mEnemy = null!;

    public event Action<AbstractEnemy, bool>? EnemyVisibilityChanged;

    public void SetEnemy(AbstractEnemy enemy)
    {
        mEnemy = enemy;
        Find<Renderer>()!.SeenChanged += OnSeenChanged;
    }

    private void OnSeenChanged(bool isSeen)
    {
        EnemyVisibilityChanged?.Invoke(mEnemy, isSeen);
        if (isSeen) ActiveEnemiesManager.VisibleEnemies.Add(mEnemy);
        else ActiveEnemiesManager.VisibleEnemies.Remove(mEnemy);
    }
}

public static class ActiveEnemiesManager
{
    static ActiveEnemiesManager() => ProcessState.OnReset(VisibleEnemies.Clear);

    /// <summary>Those that a camera sees.</summary>
    public static HashSet<AbstractEnemy> VisibleEnemies { get; } = [];

    /// <summary>The enemies of the hero's room, for play scripts: foes.count, foes[slug 1].life.</summary>
    internal static void ShowInStateTree(World world) => world.State.Add("foes", () =>
    {
        var enemies = new List<AbstractEnemy>();
        world.FindAll(enemies);
        return enemies.FindAll(enemy => enemy.LifetimeController.CurrentState == ObjectLifetimeState.Activated).ConvertAll(Describe);
    });

    private static object Describe(AbstractEnemy enemy) => new
    {
        enemy.Name,
        Class = enemy.GetType().Name,
        enemy.Position,
        Distance = MainCharacter.Instance.Alive() is { } hero ? MathF.Round(enemy.GetDifferenceVectorFromCharacter(hero).Length()) : 0,
        Life = enemy.CurrentLife,
        State = enemy.StateMachine.CurrentStateType?.Name,
        Clip = enemy.CharacterAnimator.Alive()?.CurrentClip,
        Warns = enemy.IsShowingAttackWarning,
    };
}
