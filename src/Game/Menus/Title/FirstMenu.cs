/// <summary>The first choice of the title: play, settings or leave.</summary>
public sealed class FirstMenu : BaseMainMenu
{
    [Content("from top to bottom")] public SelectableButton[] Buttons { get; private set; } = [];

    private SelectableButton? mLastSelectedButton;

    protected override Vector3 OutOfScreen => new(1920, 0, 0);

    /// <summary>Whether anybody has ever played here.</summary>
    public static bool IsThereAnySaveFile() =>
        Directory.Exists(GameStateManager.SAVE_PATH) && Directory.EnumerateFiles(GameStateManager.SAVE_PATH, "*" + SaveFiles.SAVE_FORMAT).Any(_ => true);

    private SelectableButton? SelectedButton
    {
        get
        {
            if (SelectableAbstract.Selected is not SelectableButton button || !Buttons.Contains(button)) return null;
            return mLastSelectedButton = button;
        }
    }

    public override void EnableMenu(bool withGamepad, AbstractMainMenuDatapack? datapack)
    {
        base.EnableMenu(withGamepad, datapack);
        AudioManager.PlayMusic(AudioID.Theme_Corvane_2);
        AudioManager.StopAmbience(0);
        if (withGamepad) SelectableUtils.InterpretMessage(mLastSelectedButton ? mLastSelectedButton : Buttons[0], SelectableUtils.SelectableMessages.Entered);
    }

    protected override Tween TweenIn()
    {
        MainMenuManager.Instance.ShowLogo();
        return base.TweenIn();
    }

    protected override Tween TweenOut()
    {
        MainMenuManager.Instance.HideLogo();
        return base.TweenOut();
    }

    public override void ProcessInput()
    {
        if (IsTransitioning) return;
        var selected = SelectedButton;
        if (selected && selected.Pressed) return;
        if (!selected)
        {
            if (Hears("DOWN") || Hears("UP") || Hears("COMMIT")) Select(0);
        }
        else if (Hears("DOWN")) Select(Buttons.IndexOf(selected) + 1);
        else if (Hears("UP")) Select(Buttons.IndexOf(selected) - 1);
        else if (Hears("COMMIT")) Click(selected);
        if (Hears("PAUSE")) OptionExit();
    }

    private void Select(int index)
    {
        bool exists = (uint)index < (uint)Buttons.Length;
        AudioManager.Play(exists ? AudioID.Interface_UI_Navigate : AudioID.Interface_UI_NegativeOrBlock);
        if (exists) SelectableUtils.InterpretMessage(Buttons[index], SelectableUtils.SelectableMessages.Entered);
    }

    public void OptionLoadGame()
    {
        if (IsTransitioning) return;
        AudioManager.Play(AudioID.Interface_UI_ConfirmOrOpen);
        GoTo<ChooseFileMenu>(new FirstToLoadDatapack());
    }

    public void OptionSettings()
    {
        if (IsTransitioning) return;
        AudioManager.Play(AudioID.Interface_UI_ConfirmOrOpen);
        GoTo<SettingsMenu>(null);
    }

    public void OptionExit()
    {
        if (IsTransitioning) return;
        ConfirmationView.Instance.OpenView(Text("HEADER_WARNING"), Text("PROMPT_EXITGAME"), Text("BUTTON_CANCEL"), null, Text("BUTTON_QUIT"), () =>
        {
            AudioManager.Play(AudioID.Interface_UI_ConfirmOrOpen);
            World.Current.Quit();
        }, 0, true, 0);
    }
}

/// <summary>Once in a player's life: games are saved by themselves.</summary>
public sealed class AutosaveMenu : BaseMainMenu
{
    [Content("names the key or the button, too")] private UiText _confirmSubtitle = null!;

    protected override Vector3 OutOfScreen => default;

    public override void EnableMenu(bool withGamepad, AbstractMainMenuDatapack? datapack)
    {
        base.EnableMenu(withGamepad, datapack);
        _confirmSubtitle.Text = $"{CommandHint.Of(Commands.COMMIT_COMMAND)} {Text("BUTTON_CONFIRM")}".TrimStart();
    }

    public override void ProcessInput()
    {
        if (IsTransitioning || !Hears("COMMIT")) return;
        PressedWithGamepad = true;
        OptionConfirm();
        PressedWithGamepad = false;
    }

    public void OptionConfirm()
    {
        if (IsTransitioning) return;
        AudioManager.Play(AudioID.Interface_UI_ConfirmOrOpen);
        World.Settings.Set(MainMenuManager.AUTOSAVE_NOTICE_SEEN, 1);
        GoTo<FirstMenu>(null);
        MainMenuManager.Instance.BgAnimator.Play("Entering");
    }
}
