// STUB: daily hunts are to come.
/// <summary>The hunt of the day.</summary>
public static class BountyManager
{
    public static bool IsPlayerOnHunt => false;
    public static void StartHuntCountdown() { }
}
