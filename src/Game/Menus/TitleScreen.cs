using vorel.Corvane.Controllers;

/// <summary>The title: goes on with the game that was begun, or begins a new one.</summary>
public sealed class TitleScreen : Behaviour
{
    protected override void OnFirstFrame()
    {
        AudioManager.PlayMusic(AudioID.Theme_Corvane_2);
        AudioManager.StopAmbience(0);
    }

    protected override void OnFrame()
    {
        if (World.Input.IsActionPressed(InputDeviceActions.Commit)) Play();
    }

    public void Play()
    {
        var states = FindGame();
        var game = (GameState)states[GameStateManager.SaveNames.SAVE_GAMEPLAY];
        var settings = (GameState_Config)states[GameStateManager.SaveNames.SAVE_CONFIGURATION];
        DifficultyManager.INSTANCE.SetDifficulty(DifficultyManager.DifficultyAt(settings.DifficultyLevel));
        GameStateManager.AssignGameState(states);
        GameStateManager.SaveAll();
        TransitionLevelManager.ChangeScene(game.LastSpawnArea, game.LastSpawnLetter);
    }

    public void Leave() => World.Quit();

    /// <summary>A slot that can't be read is left alone: somebody may still mend it.</summary>
    private static Dictionary<GameStateManager.SaveNames, AbstractGameState> FindGame()
    {
        int free = GameStateManager.NO_SLOT;
        for (int slot = 1; slot <= GameStateManager.SAVE_SLOT_AMOUNT; slot++)
        {
            if (GameStateManager.Load(slot) is { } game) return game;
            if (free == GameStateManager.NO_SLOT && !GameStateManager.HasFiles(slot)) free = slot;
        }
        return GameStateManager.NewGame(free);
    }
}
