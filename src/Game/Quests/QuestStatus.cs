/// <summary>Says in a corner that a quest has begun, gone on or ended.</summary>
public static class QuestStatus
{
    public static void Initialize() { }
}
