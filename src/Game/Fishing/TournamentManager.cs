// STUB: tournaments are to come.
/// <summary>The fishing cup. No cup is held as long as no games service is configured.</summary>
public static class TournamentManager
{
    public static void StartTournamentCountdown() { }
    public static void StopTournamentCountdown() { }
}
