using static GameStateManager;

/// <summary>How rough a sea? Then a new game begins.</summary>
public sealed class SetDifficultyMenu : SlotPrompt
{
    [Content] private DifficultySelectorContainer _difficultyContainer = null!;

    public override void EnableMenu(bool withGamepad, AbstractMainMenuDatapack? datapack)
    {
        base.EnableMenu(withGamepad, datapack);
        _difficultyContainer.DisplayDifficulty(DifficultyHelper.IndexOf(DifficultyManager.DefaultDifficulty));
        if (withGamepad) SelectDifficulty();
    }

    private void SelectDifficulty() => SelectableUtils.InterpretMessage(_difficultyContainer, SelectableUtils.SelectableMessages.Entered);

    public override void ProcessInput()
    {
        if (IsTransitioning) return;
        if (Hears("PAUSE")) OptionReturn();
        else if (SelectableAbstract.Selected != _difficultyContainer)
        {
            if (Hears("ANY_GAMEPAD_BTN")) SelectDifficulty();
        }
        else if (Hears("RIGHT")) _difficultyContainer.NextDifficulty();
        else if (Hears("LEFT")) _difficultyContainer.PreviousDifficulty();
        else base.ProcessInput();
    }

    protected override void Confirm(SaveSlotContainer slot) => StartNewGame(slot);

    public void StartNewGame(SaveSlotContainer slot)
    {
        int level = _difficultyContainer.ChosenOptionIndex, number = slot.SlotNumber;
        ApplySettings(level);
        AssignGameState(new Dictionary<SaveNames, AbstractGameState>
        {
            [SaveNames.SAVE_GAMEPLAY] = new GameState(number),
            [SaveNames.SAVE_CONFIGURATION] = new GameState_Config(number, level),
            [SaveNames.SAVE_TIME] = new GameState_Time(number),
        });
        SaveAll();
        StartGame(BeginGame);
    }

    private static void BeginGame() => LoadingManager.LoadAnotherScene(Constants.SceneNames.INTRO);
}

/// <summary>The levels as saves count them.</summary>
public static class DifficultyHelper
{
    public enum DifficultyLevels { Easy = 0, Normal = 1, Hard = 2 }

    public static string GetLabel(DifficultyLevels level) => DifficultyManager.DIFFICULTIES_PUBLIC_DATA[(int)level].Value.Name;

    public static int IndexOf(Type difficulty)
    {
        for (int i = 0; i < DifficultyManager.DIFFICULTIES_PUBLIC_DATA.Count; i++)
            if (DifficultyManager.DIFFICULTIES_PUBLIC_DATA[i].Key == difficulty) return i;
        return 0;
    }
}
