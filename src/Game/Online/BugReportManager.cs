// STUB: sending reports is to come.
/// <summary>Tells the makers what went wrong in the players' games. As long as no address is set for it, reports only go to the log.</summary>
public sealed class BugReportManager : Singleton<BugReportManager>
{
    public enum LogType { Log, Warning, Error }

    /// <param name="callback">Whether it arrived, and otherwise why not.</param>
    public void SendLog(string message, LogType logType, string gameStateJson, Action<bool, string>? callback)
    {
        if (logType == LogType.Error) Log.Error(message);
        else if (logType == LogType.Warning) Log.Warning(message);
        else Log.Info(message);
        callback?.Invoke(false, "no address is set for reports");
    }

    /// <summary>What a report tells of the player's game.</summary>
    public static string FilterGameState(GameState? gameState) => gameState is null ? "" : $"slot {gameState.SaveSlot}";

    /// <summary>An error as reports tell it.</summary>
    public static string Describe(Exception e)
    {
        string inner = e.InnerException is { } cause ? $" - INNER_EXCEPTION: {cause.GetType().Name} - {cause.Message}" : "";
        return $"{e.GetType().Name} - {e.Message}{inner} - {e.StackTrace}";
    }
}
