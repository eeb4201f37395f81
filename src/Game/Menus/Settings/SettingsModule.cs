/// <summary>The settings as a page of the in-game menu. Difficulty and graphics are stored when it closes, and take effect with the next scene.</summary>
public sealed class SettingsModule : BaseMenuModule
{
    [Content] public SettingsMenu Settings { get; private set; } = null!;

    public override void OpenModule()
    {
        base.OpenModule();
        Settings.FillFields(selectsFirstRow: LastInputOrigin.IsGamepad() || World.Input.AnyKeyHeld);
    }

    public override void CloseModule()
    {
        base.CloseModule();
        CheckDifficulty(Settings.Row<DifficultySelectorContainer>().ChosenOptionIndex);
        CheckGraphicSettings(Settings.Row<GraphicsSelectorContainer>().ChosenOptionIndex);
        if (GameStateManager.HasGameAssigned) GameStateManager.Save(GameStateManager.SaveNames.SAVE_CONFIGURATION, hideSaveIconInstantly: true);
    }

    private static void CheckDifficulty(int chosen)
    {
        if (GameStateManager.ActiveGameStateConfig is not { } config || chosen == config.DifficultyLevel) return;
        config.SetDifficultyLevel(chosen);
        DifficultyManager.INSTANCE.SetDifficultyToUpdateOnSceneLoadings(chosen);
        Menu.HasDifficultyChanges = true;
    }

    private static void CheckGraphicSettings(int chosen)
    {
        var graphics = GraphicSettingsManager.INSTANCE;
        if (chosen == graphics.GetGraphicSettingsIndex()) return;
        graphics.SetGraphicSettingsIndex(chosen);
        graphics.SetGraphicsToUpdateOnSceneLoadings(chosen);
        Menu.HasGraphicSettingsChanges = true;
    }
}

public sealed class InputReceiverSettings : InputReceiver
{
    private static readonly MenuHint[] sOnRows = [MenuHint.Back], sOnButtons = [new(Commands.COMMIT_COMMAND, "LABEL_CHOOSE"), MenuHint.Back];

    private SettingsMenu mSettings = null!;

    public override MenuHint[] Hints => mSettings.ActiveControl.Alive() is SelectableButton or AbstractToggleContainer ? sOnButtons : sOnRows;

    public override void ActivateInputReceiver() => mSettings = Menu.GetModule<SettingsModule>().Settings;

    public override void TestGenericInput()
    {
        mSettings.ProcessInput();
        if (IsReleased(Commands.BACK_COMMAND)) CloseMenu();
    }
}
