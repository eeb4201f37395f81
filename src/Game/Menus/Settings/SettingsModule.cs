/// <summary>The settings as a page of the in-game menu. Difficulty and graphics are stored when it closes, and take effect with the next scene.</summary>
public sealed class SettingsModule : BaseMenuModule
{
    [Content("development: beside the sliders that tune the touch sticks")] private UiText? _deadzoneLabel;
    [Content("development")] private UiText? _walkRangeLabel;
    [Content("development")] private UiText? _hookRangeLabel;

    [Content] public SettingsMenu Settings { get; private set; } = null!;

    public override void OpenModule()
    {
        base.OpenModule();
        Settings.FillFields(selectsFirstRow: LastInputOrigin.IsGamepad());
        GameCenterAccessPoint.ShowAccessPoint();
    }

    public override void CloseModule()
    {
        base.CloseModule();
        CheckDifficulty(Settings.DifficultyContainer.ChosenOptionIndex);
        CheckGraphicSettings(Settings.GraphicsContainer.ChosenOptionIndex);
        GameCenterAccessPoint.HideAccessPoint();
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

    // ---- for developers who tune the touch sticks with sliders of their own

    private static TouchJoystick WalkStick => ControllerHUD.Instance.MobileWalkStick.Find<TouchJoystick>()!;
    private static TouchJoystick HookStick => ControllerHUD.Instance.MobileHookStick.Find<TouchJoystick>()!;

    public void ApplyDeadZone(UiSlider slider) => WalkStick.DeadZone = HookStick.DeadZone = Read(slider, _deadzoneLabel, "Dead zone");
    public void ApplyStickRangeWalk(UiSlider slider) => WalkStick.StickRange = Read(slider, _walkRangeLabel, "Walk range");
    public void ApplyStickRangeHook(UiSlider slider) => HookStick.StickRange = Read(slider, _hookRangeLabel, "Hook range");

    private static float Read(UiSlider slider, UiText? label, string what)
    {
        if (label) label.Text = $"{slider.Value:F3}\n{what}";
        return slider.Value;
    }
}

public sealed class InputReceiverSettings : InputReceiver
{
    private static readonly MenuHint[] sOnRows = [MenuHint.BackOrClose], sOnButtons = [MenuHint.Choose, MenuHint.BackOrClose];

    private SettingsMenu mSettings = null!;

    public override MenuHint[] Hints => mSettings.ActiveControl.Alive() is SelectableButton ? sOnButtons : sOnRows;

    public override void ActivateInputReceiver() => mSettings = Menu.GetModule<SettingsModule>().Settings;

    public override void TestGenericInput()
    {
        mSettings.ProcessInput();
        if (IsReleased(Commands.BACK_COMMAND)) CloseMenu();
    }
}
