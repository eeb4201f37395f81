using System.Diagnostics.CodeAnalysis;

/// <summary>Starts, advances and ends the quests of the running game.</summary>
public static class QuestSystemManager
{
    public static bool IsQuestAlreadyRunning(QuestData quest) => IsQuestAlreadyRunning(quest, out _);

    public static bool IsQuestAlreadyRunning(QuestData quest, [NotNullWhen(true)] out QuestProgress? progress)
    {
        foreach (var running in GameStateManager.ActiveGameState?.ActiveQuestProgresses ?? [])
            if (running.Data == quest)
            {
                progress = running;
                return true;
            }
        progress = null;
        return false;
    }
}
