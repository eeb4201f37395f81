/// <summary>Knows the game that is played.</summary>
public static class GameStateManager
{
    static GameStateManager() => ProcessState.OnReset(() => ActiveGameState = null);

    /// <summary>Null in the title menu.</summary>
    public static GameState? ActiveGameState { get; set; }
}
