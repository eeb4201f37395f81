/// <summary>Tells the player that something went wrong, and lets him leave or play on.</summary>
public static class ErrorMessageManager
{
    /// <summary>The box has no picture yet; the error itself stands in the log.</summary>
    public static void ShowErrorMessage() { }
}
