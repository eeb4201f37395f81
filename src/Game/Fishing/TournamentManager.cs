// STUB: tournaments are to come.
/// <summary>The fishing cup. No cup is held as long as no games service is configured.</summary>
public static class TournamentManager
{
    public static void StartTournamentCountdown() { }
    public static void StopTournamentCountdown() { }

    // STUB: the rival's reward for that day and region is to come.
    public static List<ItemAmount> GetDavedDropList(DateTime tournamentEndDate, MapRegion mapRegion) => [];
}
