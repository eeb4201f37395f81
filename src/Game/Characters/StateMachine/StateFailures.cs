/// <summary>
/// A character is put together from many states. One that can't be made is reported to the makers with the state of the game, and the
/// player plays on without it.
/// </summary>
public static class StateFailures
{
    /// <summary>Something is missing that can be done without.</summary>
    public static void Warn(string message) =>
        BugReportManager.Instance.SendLog(message, BugReportManager.LogType.Warning, BugReportManager.FilterGameState(GameStateManager.ActiveGameState), null);

    /// <summary>Runs one step, and reports its error instead of passing it on.</summary>
    /// <param name="step">Tells apart the steps of one method.</param>
    public static void Guard(string className, string method, int step, Action action)
    {
        try { action(); }
        catch (Exception e) { ErrorMessageManager.ReportAndShow($"{className} - {method} - Erro ID {step}", e); }
    }
}
