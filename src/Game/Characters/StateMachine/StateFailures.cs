/// <summary>
/// A character is put together from many states. One that can't be made is reported to the makers with the state of the game, and the
/// player plays on without it.
/// </summary>
public static class StateFailures
{
    /// <summary>Something is missing that can be done without.</summary>
    public static void Warn(string message) => Send(message, BugReportManager.LogType.Warning);

    /// <summary>Runs one step, and reports its error instead of passing it on.</summary>
    /// <param name="step">Tells apart the steps of one method.</param>
    public static void Guard(string className, string method, int step, Action action)
    {
        try { action(); }
        catch (Exception e)
        {
            Send($"{className} - {method} - Erro ID {step} - {BugReportManager.Describe(e)}", BugReportManager.LogType.Error);
            ErrorMessageManager.ShowErrorMessage();
        }
    }

    private static void Send(string message, BugReportManager.LogType type) =>
        BugReportManager.Instance.SendLog(message, type, BugReportManager.FilterGameState(GameStateManager.ActiveGameState), null);
}
