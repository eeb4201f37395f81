// STUB: comes with the tournaments.
/// <summary>Keeps the player company while the server thinks.</summary>
public static class WaitingServerResponseView
{
    public static void Initialize() { }
}
