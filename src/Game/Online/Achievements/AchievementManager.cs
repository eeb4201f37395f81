using vorel.Corvane.Props;

/// <summary>Starts the trackers of a play session, tells them of deaths and checkpoints, and hands their progress to the games service.</summary>
public static class AchievementManager
{
    private const float COMPLETE = 100, TOLERANCE = 0.0001f;     // per cent

    private static AchAbstract[] sTrackers = [];

    static AchievementManager() => ProcessState.OnReset(() => (sTrackers, EnemyDied, CheckpointBroken) = ([], null, null));

    public static event Action<AbstractEnemy>? EnemyDied;
    public static event Action<CheckpointInteractable>? CheckpointBroken;

    public static bool Authenticated => GooglePlayGamesManager.IsAuthenticated();

    /// <summary>One for each achievement, in their order. They count nothing until they are initialized.</summary>
    public static AchAbstract[] CreateTrackers() =>
    [
        new AchArcadeFTUX(), new Ach01(), new Ach02(), new Ach03(), new Ach04(), new Ach05(), new Ach06(), new Ach07(),
        new Ach08(), new Ach09(), new Ach10(), new Ach11(), new Ach12(), new Ach13(), new Ach14(), new Ach15(),
        new Ach16(), new Ach17(), new Ach18(), new Ach19(), new Ach20(), new Ach21(), new Ach22(), new Ach23(),
    ];

    /// <summary>When a slot has been chosen.</summary>
    public static void Initialize()
    {
        // Or those of another slot would write into this one.
        foreach (var tracker in sTrackers) tracker.Unsubscribe();
        sTrackers = CreateTrackers();
        foreach (var tracker in sTrackers) tracker.Initialize();
    }

    public static void ValidateEnemy(AbstractEnemy enemy) => EnemyDied?.Invoke(enemy);
    public static void ValidateBrokenCheckpoint(CheckpointInteractable checkpoint) => CheckpointBroken?.Invoke(checkpoint);

    /// <summary>Signs in to the games service, and says whether that worked.</summary>
    public static void Authenticate(Action<bool>? callback) => GooglePlayGamesManager.Authenticate(status => callback?.Invoke(status == SignInStatus.Success));

    /// <param name="progress">Per cent. Less than all adds one step.</param>
    public static void ReportAchievement(Achievements achievement, float progress)
    {
        if (MathF.Abs(COMPLETE - progress) < TOLERANCE) GooglePlayGamesManager.UnlockAchievement(achievement.GetID(), null);
        else GooglePlayGamesManager.IncrementAchievement(achievement.GetID(), 1, null);
    }

    public static void ShowAchievementsDialog() => GooglePlayGamesManager.ShowAchievementUI(null);
}
