/// <summary>Asks about one slot, over the darkened cards: play, begin anew, or throw away.</summary>
public abstract class SlotPrompt : BaseMainMenu
{
    private const float SHADE = 0.69f, SHADE_TIME = 0.2f;                    // seconds
    private const float BITES_AFTER = 1, BEGINS_AFTER = 5;                   // seconds

    [Content("darkens what lies behind")] private UiImage _fade = null!;
    [Content] private UiText? _promptText;

    public SaveSlotContainer? Slot { get; private set; }

    /// <summary>A game is starting; nothing else counts any more.</summary>
    private static bool IsLoading => MainMenuManager.Instance.isChangingScene;

    protected override Vector3 OutOfScreen => new(0, -1080, 0);

    /// <summary>The question, with {0} for the slot and {1} for the button that brings copies back.</summary>
    protected virtual string TextKey => "";

    /// <summary>The question once it is known what the slot's copy holds; null where that doesn't matter.</summary>
    protected virtual Func<GameCondition, string>? TextKeyBeside => null;

    public override void EnableMenu(bool withGamepad, AbstractMainMenuDatapack? datapack)
    {
        base.EnableMenu(withGamepad, datapack);
        Slot = (datapack as ChosenSlotDatapack)?.Slot;
        if (_promptText && Slot) Ask(_promptText, Slot);
    }

    private void Ask(UiText label, SaveSlotContainer slot)
    {
        label.Text = Question(slot, TextKey);
        if (TextKeyBeside is not { } keyBeside) return;
        CloudSaveManager.ReadCopy(slot.SlotNumber, copy =>
        {
            if (!IsDestroyed && Slot == slot) label.Text = Question(slot, keyBeside(copy));
        });
    }

    private static string Question(SaveSlotContainer slot, string key)
    {
        string title = GameTexts.Format($"@blue {slot.Title}@");
        string text = GameTexts.GetTextFormatted(key, LocalizationSheets.UI).Replace("{1}", Text(OnlineServices.CloudKey("BUTTON_CLOUD_SYNC")));
        return GameTexts.Language == LanguageCode.AR ? $"{title}\n{text}" : text.Replace("{0}", title);
    }

    protected override Tween TweenIn()
    {
        ShadeTo(SHADE);
        return base.TweenIn();
    }

    protected override Tween TweenOut()
    {
        ShadeTo(0);
        return base.TweenOut();
    }

    private void ShadeTo(float alpha)
    {
        World.Tweens.Cancel(_fade);
        World.Tweens.Fade(_fade, alpha, SHADE_TIME);
    }

    public override void Hide()
    {
        base.Hide();
        _fade.Color = _fade.Color.WithAlpha(0);
    }

    public override void ProcessInput()
    {
        if (IsTransitioning) return;
        PressedWithGamepad = true;
        if (Hears("COMMIT")) OptionConfirm();
        else if (Hears("BACK")) OptionReturn();
        PressedWithGamepad = false;
        if (Hears("PAUSE")) OptionReturn();
    }

    public void OptionReturn()
    {
        if (IsTransitioning || IsLoading) return;
        AudioManager.Play(AudioID.Interface_UI_ReturnOrClose);
        Leave();
    }

    public void OptionConfirm()
    {
        if (IsTransitioning || IsLoading || !Slot) return;
        AudioManager.Play(AudioID.Interface_UI_ConfirmOrOpen);
        Confirm(Slot);
    }

    protected abstract void Confirm(SaveSlotContainer slot);

    /// <summary>Back to the cards, which lie underneath.</summary>
    protected void Leave()
    {
        AnimateOut();
        SelectableUtils.InterpretMessage(SelectableAbstract.Selected, SelectableUtils.SelectableMessages.Reset);
        World.Ui.RestPointer();                                              // its click must not choose the card that lay behind the button
        MainMenuManager.Instance.GetMenu<ChooseFileMenu>()!.EnableMenu(PressedWithGamepad, Slot ? new ChosenSlotDatapack(Slot) : null);
    }

    /// <summary>The title sinks, the fish bites, and the hero is on his way.</summary>
    protected void StartGame(Action begin)
    {
        AchievementManager.Initialize();
        AnimateOut();
        MainMenuManager.Instance.GetMenu<ChooseFileMenu>()!.AnimateOut();
        this.After(BITES_AFTER, PlayIntroAnimation);
        this.After(BEGINS_AFTER, begin);
        GameCenterAccessPoint.HideAccessPoint();
        MainMenuManager.Instance.isChangingScene = true;
    }

    private static void PlayIntroAnimation()
    {
        AudioManager.Play(AudioID.Interface_Start_Game);
        MainMenuManager.Instance.BgAnimator.Play("Begin");
    }

    /// <summary>What holds for a game from its first moment on.</summary>
    protected static void ApplySettings(int difficultyLevel)
    {
        DifficultyManager.INSTANCE.SetDifficulty(DifficultyManager.DifficultyAt(difficultyLevel));
        var graphics = GraphicSettingsManager.INSTANCE;
        graphics.SetGraphicSettings(GraphicSettingsManager.GRAPHIC_SETTINGS_PUBLIC_DATA[graphics.GetGraphicSettingsIndex()].Key);
        OnScreenController.SetControllerStack(1);
    }
}

public sealed class PromptLoadGameMenu : SlotPrompt
{
    protected override string TextKey => "PROMPT_LOADGAME";

    protected override void Confirm(SaveSlotContainer slot)
    {
        GameStateManager.AssignGameState(slot.SaveStates);
        ApplySettings(slot.SaveConfig!.DifficultyLevel);
        StartGame(LoadSelectedLevel);
    }

    private static void LoadSelectedLevel() => TransitionLevelManager.ChangeSceneToLastSpawn(GameStateManager.ActiveGameState!);
}

public sealed class PromptNewGameMenu : SlotPrompt
{
    protected override string TextKey => "PROMPT_NEWGAME";
    protected override Func<GameCondition, string> TextKeyBeside => copy => copy == GameCondition.Sound ? "PROMPT_NEWGAME_COPY" : TextKey;

    protected override void Confirm(SaveSlotContainer slot) => GoTo<SetDifficultyMenu>(new ChosenSlotDatapack(slot));
}

public sealed class DeleteGameMenu : SlotPrompt
{
    protected override string TextKey => "PROMPT_DELETEGAME";

    protected override void Confirm(SaveSlotContainer slot)
    {
        if (GameStateManager.DeleteData(slot.SlotNumber)) MainMenuManager.Instance.GetMenu<ChooseFileMenu>()!.OnSlotDeleted(slot.SlotNumber);
        else ErrorMessageManager.ShowDeleteFailure();
        slot.LoadData(slot.SlotNumber);
        Leave();
    }
}
