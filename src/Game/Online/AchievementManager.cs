// STUB: the achievements and their trackers are to come.
/// <summary>Hands achievements on to the platform that the game was bought from.</summary>
public static class AchievementManager
{
    public static void ValidateEnemy(AbstractEnemy enemy) { }

    public static bool Authenticated => false;

    public static void ShowAchievementsDialog() { }

    /// <summary>Signs in there, and says whether that worked.</summary>
    public static void Authenticate(Action<bool>? callback) => callback?.Invoke(false);
}
