using static SelectableUtils;

/// <summary>
/// The settings, as a menu of the title and as a page of the in-game menu. Its template says which rows and buttons it has: keys lead down
/// through the rows that are offered, and then sideways through the buttons.
/// </summary>
public sealed class SettingsMenu : BaseMainMenu
{
    private const float SLIDE_DELAY = 0.5f;                              // seconds until a held direction repeats

    [Content("title: back to the first menu; game: back to the title")] private SelectableButton _leaveBt = null!;
    [Content] private SelectableButton _gameCenterBt = null!;
    [Content] private SelectableButton? _privacyPolicyButton;
    [Content("says what to press; in the game the menu does that")] private UiText? _hints;
    [Content] private ScrollView? _scrollView;
    [Content("development")] private SceneObject? _debugWindow;
    [Content("development: hidden unless somebody needs it")] private SceneObject? _buttonOpenDebugWindow;

    private readonly List<SettingsRow> mRows = [];
    private readonly List<SelectableButton> mButtons = [];
    private LastInputOrigin mOrigin = null!;
    private float mSlideDelayElapsed;                       // seconds

    protected override Vector3 OutOfScreen => new(0, -1080, 0);

    private bool IsInGameVersion => FindAbove<SettingsModule>() is not null;

    /// <summary>The row or button that keys work on; the pointer chooses it too.</summary>
    public SelectableAbstract? ActiveControl => SelectableAbstract.Selected.Alive() is { IsRunning: true } selected && selected.FindAbove<SettingsMenu>() == this ? selected : null;

    public GraphicsSelectorContainer GraphicsContainer => Row<GraphicsSelectorContainer>();
    public DifficultySelectorContainer DifficultyContainer => Row<DifficultySelectorContainer>();

    private T Row<T>() where T : SettingsRow => FindBelow<T>(inactiveToo: true) ?? throw new ContentException($"the settings \"{Name}\" have no {typeof(T).Name}: add the row");

    protected override void OnCreated()
    {
        base.OnCreated();
        Object.FindAllBelow(mRows, inactiveToo: true);
        Object.FindAllBelow(mButtons, inactiveToo: true);
        foreach (var row in mRows) row.ScrollRect = _scrollView;
        mOrigin = LastInputOrigin.Instance;
        mOrigin.OnInputChange += ShowHints;
        Localization.LanguageChanged += ShowTexts;
        JoystickSensitivity.JoystickChanged += OnJoystickChanged;
    }

    protected override void OnFirstFrame()
    {
        if (_debugWindow) _debugWindow.Active = false;
        if (_buttonOpenDebugWindow) _buttonOpenDebugWindow.Active = false;
    }

    protected override void OnDestroyed()
    {
        mOrigin.OnInputChange -= ShowHints;
        Localization.LanguageChanged -= ShowTexts;
        JoystickSensitivity.JoystickChanged -= OnJoystickChanged;
    }

    // ---- what is shown

    public override void EnableMenu(bool withGamepad, AbstractMainMenuDatapack? datapack)
    {
        base.EnableMenu(withGamepad, datapack);
        FillFields(withGamepad);
    }

    // The preset is applied when a game is loaded or begun.
    public override void DisableMenu() => GraphicSettingsManager.INSTANCE.SetGraphicSettingsIndex(GraphicsContainer.ChosenOptionIndex);

    /// <param name="selectsFirstRow">For players without a pointer.</param>
    public void FillFields(bool selectsFirstRow)
    {
        foreach (var row in mRows) Fill(row);
        _gameCenterBt.Object.Active = AchievementManager.Authenticated;
        if (_privacyPolicyButton) _privacyPolicyButton.Object.Active = PrivacyPolicyAddress != "";
        if (_scrollView) _scrollView.Value = 1;
        ShowHints();
        if (selectsFirstRow) InterpretMessage(mRows[0], SelectableMessages.Entered);
    }

    private static void Fill(SettingsRow row)
    {
        row.Object.Active = row.IsOffered;
        row.Reset();
        row.Fill();
    }

    private void OnJoystickChanged() => Fill(Row<SensitivitySliderContainer>());

    private void ShowTexts()
    {
        if (!IsRunning) return;
        foreach (var row in mRows) row.UpdateContainer();
        ShowHints();
    }

    private void ShowHints()
    {
        if (!_hints) return;
        var hints = new List<MenuHint>();
        if (_gameCenterBt.IsRunning) hints.Add(new(Commands.SETTINGS_COMMAND, "BUTTON_ACHIEVEMENTS"));
        if (LastInputOrigin.IsGamepad()) hints.Add(new(Commands.ATTACK_COMMAND, "BUTTON_CREDITS"));
        if (PrivacyPolicyAddress != "") hints.Add(new(Commands.TAB_NEXT, "BUTTON_PRIVACY_POLICY"));
        _hints.Text = MenuHint.Line([.. hints, MenuHint.Back]);
    }

    // ---- keys

    public override void ProcessInput()
    {
        var active = ActiveControl;
        if (IsTransitioning || active && active.Pressed) return;
        if (IsInGameVersion) ProcessInputInGameVersion(active);
        else ProcessInputMainMenuVersion(active);
    }

    private void ProcessInputInGameVersion(SelectableAbstract? active)
    {
        if (active is SettingsRow row) WorkOn(row);
        else if (active is SelectableButton button) WorkOn(button);
        else BeginSelecting();
    }

    private void ProcessInputMainMenuVersion(SelectableAbstract? active)
    {
        if (Hears(Commands.ESCAPE_COMMAND)) OptionReturn();
        else if (active is SettingsRow row)
        {
            WorkOn(row);
            ProcessTitleCommands();
        }
        else BeginSelecting();
    }

    private void BeginSelecting()
    {
        if (Hears(Commands.ANY_GAMEPAD_BTN)) Select(mRows[0]);
    }

    private static int PressedDirection => Hears(Commands.LEFT_COMMAND) ? -1 : Hears(Commands.RIGHT_COMMAND) ? 1 : 0;
    private static int HeldDirection => ControllerManager.TestCommand(Commands.LEFT_COMMAND) ? -1 : ControllerManager.TestCommand(Commands.RIGHT_COMMAND) ? 1 : 0;

    private static SelectableAbstract? Beside<T>(List<T> controls, T active, int by) where T : SelectableAbstract =>
        controls.IndexOf(active) + by is var index && (uint)index < (uint)controls.Count ? controls[index] : null;

    private static void Select(SelectableAbstract? next)
    {
        if (!next) return;
        AudioManager.Play(AudioID.Interface_UI_Navigate);
        InterpretMessage(next, SelectableMessages.Entered);
    }

    /// <summary>Above or below. In the game, all buttons count as one row at the end; on the title, commands of their own press them.</summary>
    private void Step(SelectableAbstract active, int by)
    {
        List<SelectableAbstract> column = [.. mRows.FindAll(row => row.IsRunning)];
        if (IsInGameVersion) column.Add(active is SettingsRow ? _leaveBt : active);
        Select(Beside(column, active, by));
    }

    private void WorkOn(SettingsRow row)
    {
        if (InputReceiver.PressedStep is var by && by != 0) Step(row, by);
        if (PressedDirection != 0 || HeldDirection == 0) mSlideDelayElapsed = 0;
        if (PressedDirection != 0) row.Press(PressedDirection);
        if (HeldDirection != 0 && (mSlideDelayElapsed += Clock.Delta) >= SLIDE_DELAY) row.Repeat(HeldDirection);
    }

    private void ProcessTitleCommands()
    {
        if (Hears(Commands.BACK_COMMAND))
        {
            PressedWithGamepad = true;
            OptionReturn();
            PressedWithGamepad = false;
        }
        if (Hears(Commands.SETTINGS_COMMAND)) OptionGameCenter();
        if (Hears(Commands.ATTACK_COMMAND) && !World.Input.IsPointerUsed) OnClickCredits();      // every click is an attack, too
        if (Hears(Commands.TAB_NEXT)) OnClickPrivacyPolicy();
    }

    private void WorkOn(SelectableButton button)
    {
        if (InputReceiver.PressedStep is var by && by != 0) Step(button, by);
        else if (Hears(Commands.COMMIT_COMMAND)) Click(button);
        else if (PressedDirection != 0) Select(Beside(mButtons.FindAll(other => other.IsRunning), button, PressedDirection));
    }

    // ---- buttons

    private static string PrivacyPolicyAddress => GameConfigurations.Instance.PrivacyPolicyAddress;

    public void OptionReturn()
    {
        if (IsTransitioning) return;
        AudioManager.Play(AudioID.Interface_UI_ReturnOrClose);
        GoTo<FirstMenu>(null);
    }

    public void OptionGameCenter()
    {
        AudioManager.Play(AudioID.Interface_UI_ConfirmOrOpen);
        AchievementManager.ShowAchievementsDialog();
    }

    public void OnClickCredits()
    {
        if (IsTransitioning || LoadingManager.IsBusy) return;
        GameCenterAccessPoint.HideAccessPoint();
        MainMenuManager.Instance.isChangingScene = true;
        DisableMenu();
        AudioManager.Play(AudioID.Interface_UI_ConfirmOrOpen);
        LoadingManager.LoadAnotherScene(Constants.SceneNames.CREDITS);
    }

    public void OnClickPrivacyPolicy()
    {
        if (PrivacyPolicyAddress == "") return;
        Log.Notice($"the privacy policy opens in the browser: {PrivacyPolicyAddress}");
        ApplicationExtensions.OpenURL(PrivacyPolicyAddress);
    }

    public void OnClickOpenDebugWindow()
    {
        if (_debugWindow) _debugWindow.Active = true;
    }

    public void OptionMainMenu()
    {
        AudioManager.Play(AudioID.Interface_UI_ConfirmOrOpen);
        string message = GameTexts.UI(GameStateManager.IsSaveMissing ? "PROMPT_EXITMAINMENU_UNSAVED" : "PROMPT_EXITMAINMENU");
        ConfirmationView.Instance.OpenView(GameTexts.UI("HEADER_EXITMAINMENU"), message, GameTexts.UI("BUTTON_CLOSE"), Stay,
            GameTexts.UI("BUTTON_EXIT"), LeaveToTitle, price: 0, returnCallFirstButtonAction: true, specialPrice: 0);
    }

    private void Stay()
    {
        if (LastInputOrigin.IsGamepad()) InterpretMessage(_leaveBt, SelectableMessages.Entered);
    }

    private static void LeaveToTitle()
    {
        var menu = MenuView.Instance;
        menu.CloseMenu(checkDifficultyOrGraphicsChanges: false);
        menu.HasDifficultyChanges = menu.HasGraphicSettingsChanges = false;
        GameStateManager.EndPlaySession();
        LoadingManager.LoadAnotherScene(Constants.SceneNames.MAIN_MENU);
    }
}
