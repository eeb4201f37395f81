using static SelectableUtils;

/// <summary>A row of the settings. It reads and writes its value where that is kept, and shows its arrows only where a step is possible.</summary>
public abstract class SettingsRow : SelectableContainer
{
    [Content("its name, and what else is written on it")] private UiText[] _labels = [];
    [Content("of the row's background")] private MenuContainerSpritesData? _sprites;
    [Content] private ArrowButton? _leftArrow;
    [Content] private ArrowButton? _rightArrow;

    /// <summary>False for what the player has not met yet, or what means nothing on this machine.</summary>
    public virtual bool IsOffered => true;

    protected static GameState_Config? Config => GameStateManager.ActiveGameStateConfig;

    protected bool IsInSettings => FindAbove<SettingsMenu>() is not null;

    protected static bool HasSeen(GameState.TutorialIDs tutorial) => GameStateManager.ActiveGameState?.HasSeenTutorial(tutorial) == true;

    /// <summary>Takes the stored value and shows it, without a sound and without storing anything.</summary>
    public virtual void Fill() => UpdateContainer();

    /// <summary>Writes the value down, in the player's language.</summary>
    public abstract void UpdateContainer();

    /// <param name="direction">-1 for left, 1 for right.</param>
    public abstract void Step(int direction);

    /// <summary>The same by keys or gamepad.</summary>
    public virtual void Press(int direction) => Step(direction);

    /// <summary>In every frame in which a direction has been held for a while.</summary>
    public virtual void Repeat(int direction) { }

    // For the arrows.
    public void Previous() => Step(-1);
    public void Next() => Step(1);

    protected void ShowArrows(bool left, bool right)
    {
        if (_leftArrow) _leftArrow.Object.Active = left;
        if (_rightArrow) _rightArrow.Object.Active = right;
    }

    /// <summary>Whatever has changed the value, this row is the selected one now.</summary>
    protected void ShowStep(int direction)
    {
        SelectableUtils.InterpretMessage(this, SelectableMessages.Entered);
        (direction < 0 ? _leftArrow : _rightArrow).Alive()?.Blink();
    }

    // Its arrows would move from under the finger.
    public override bool HasClickFeedback() => false;

    public override void OnPointerEnterOverridable()
    {
        Shake();
        ShowSelected(true);
    }

    public override void OnPointerExitOverridable() => ShowSelected(false);

    private void ShowSelected(bool isSelected)
    {
        if (Graphic && _sprites is not null) Graphic.Sprite = isSelected ? _sprites.SelectedBg : _sprites.DeselectedBg;
        foreach (var label in _labels) label.Color = MenuColors.Title(isSelected);
    }
}

/// <summary>A row that leafs through a few options. It stops at both ends.</summary>
public abstract class AbstractSelectorContainer : SettingsRow
{
    [Content("the name of the option")] private UiText _contentText = null!;

    public int ChosenOptionIndex { get; protected set; }

    /// <summary>The highest index that can be chosen.</summary>
    protected abstract int LastOption { get; }
    protected abstract int StoredOption { get; }
    protected abstract string OptionName { get; }

    /// <summary>For options that take effect at once; the others are stored when the settings close.</summary>
    protected virtual void OnChosen() { }

    public override void Fill() => Display(StoredOption);

    protected void Display(int index)
    {
        ChosenOptionIndex = index;
        UpdateContainer();
    }

    public override void UpdateContainer()
    {
        _contentText.Text = OptionName;
        CheckLimitReached();
    }

    private void CheckLimitReached() => ShowArrows(ChosenOptionIndex > 0, ChosenOptionIndex < LastOption);

    public override void Step(int direction)
    {
        ShowStep(direction);
        if (!MenuSounds.Step(direction < 0 ? ChosenOptionIndex > 0 : ChosenOptionIndex < LastOption)) return;
        ChosenOptionIndex += direction;
        OnChosen();
        UpdateContainer();
    }
}

public sealed class LanguageSelectorContainer : AbstractSelectorContainer
{
    [Content("not offered, though there are texts")] private LanguageCode[] _removeLangs = [];

    private LanguageCode[]? mLanguageOptions;

    private LanguageCode[] LanguageOptions => mLanguageOptions ??= Array.FindAll(Localization.Languages, code => !_removeLangs.Contains(code));

    protected override int LastOption => LanguageOptions.Length - 1;
    protected override int StoredOption => Array.IndexOf(LanguageOptions, Localization.CurrentLanguage);
    protected override string OptionName => GameTexts.UI("SELECTED_LANGUAGE");

    protected override void OnChosen() => Localization.CurrentLanguage = LanguageOptions[ChosenOptionIndex];
}

public sealed class GraphicsSelectorContainer : AbstractSelectorContainer
{
    protected override int LastOption => GraphicSettingsManager.GRAPHIC_SETTINGS_PUBLIC_DATA.Count - 1;
    protected override int StoredOption => GraphicSettingsManager.INSTANCE.GetGraphicSettingsIndex();
    protected override string OptionName => GraphicSettingsManager.GRAPHIC_SETTINGS_PUBLIC_DATA[ChosenOptionIndex].Value.Name;
}

/// <summary>A new game may have any difficulty. A running one can be made easier, and no harder than it is stored; from the easiest there is one step up.</summary>
public sealed class DifficultySelectorContainer : AbstractSelectorContainer
{
    private const int ALWAYS_OFFERED = 1;                // of a running game: the options up to this one

    [Content] private UiText? _description;

    // In the title's menu of its own.
    public void DisplayDifficulty(int level) => Display(level);
    public void NextDifficulty() => Step(1);
    public void PreviousDifficulty() => Step(-1);

    private DifficultyPublicData Chosen => DifficultyManager.DIFFICULTIES_PUBLIC_DATA[ChosenOptionIndex].Value;

    protected override int LastOption => IsInSettings ? Math.Max(ALWAYS_OFFERED, StoredOption) : DifficultyManager.DIFFICULTIES_PUBLIC_DATA.Count - 1;
    protected override int StoredOption => DifficultyHelper.IndexOf(Config is { } config ? DifficultyManager.DifficultyAt(config.DifficultyLevel) : DifficultyManager.DefaultDifficulty);
    protected override string OptionName => Chosen.Name;

    public override void UpdateContainer()
    {
        base.UpdateContainer();
        if (_description) _description.Text = Chosen.Description;
    }

    /// <summary>Asks before a step that a running game can't take back once the settings are closed.</summary>
    public override void Step(int direction)
    {
        if (IsInSettings && direction > 0 && ChosenOptionIndex == LastOption) return;        // without a sound
        bool isFarewell = IsInSettings && direction < 0 && ChosenOptionIndex == StoredOption && StoredOption > ALWAYS_OFFERED;
        if (!isFarewell) base.Step(direction);
        else ConfirmationView.Instance.OpenView(GameTexts.UI("DIFFICULTY_FAREWELL_TITLE"), GameTexts.UI("DIFFICULTY_FAREWELL_MESSAGE"),
            GameTexts.UI("BUTTON_NO"), Stay, GameTexts.UI("BUTTON_YES"), () => base.Step(direction), price: 0, returnCallFirstButtonAction: true, specialPrice: 0);
    }

    private void Stay()
    {
        if (LastInputOrigin.IsGamepad()) SelectableUtils.InterpretMessage(this, SelectableMessages.Entered);
    }
}

public sealed class StickModeSelectorContainer : AbstractSelectorContainer
{
    [Content] private TouchJoystick.Sticks _stick;

    public override bool IsOffered => LastInputOrigin.Instance.LastInput == LastInputOrigin.eInputOrigin.Touch;

    protected override int LastOption => (int)StickModes.Floating;
    protected override int StoredOption => (int)StickModeHelper.ModeOf(_stick);
    protected override string OptionName => StickModeHelper.GetLabel((StickModes)ChosenOptionIndex);

    protected override void OnChosen() => StickModeHelper.SetMode(_stick, (StickModes)ChosenOptionIndex);
}

/// <summary>A row that is on or off. The settings of a slot keep it.</summary>
public abstract class AbstractToggleContainer : SettingsRow
{
    [Content("says yes or no")] private UiText _optionText = null!;

    private bool IsOn => Config is { } config && Read(config);

    protected abstract bool Read(GameState_Config config);
    protected abstract void Write(GameState_Config config, bool isOn);

    public override void UpdateContainer()
    {
        _optionText.Text = GameTexts.UI(IsOn ? "OPTION_ENABLED" : "OPTION_DISABLED");
        ShowArrows(IsOn, !IsOn);
    }

    public void TryEnable() => Step(1);
    public void TryDisable() => Step(-1);

    public override void Step(int direction)
    {
        ShowStep(direction);
        if (!MenuSounds.Step(IsOn != direction > 0) || Config is not { } config) return;
        Write(config, direction > 0);
        UpdateContainer();
    }
}

public sealed class MiniMapVisibilityContainer : AbstractToggleContainer
{
    public override bool IsOffered => HasSeen(GameState.TutorialIDs.Roll2);

    protected override bool Read(GameState_Config config) => config.SettingsMiniMapVisibility;
    protected override void Write(GameState_Config config, bool isOn) => config.SetMiniMapVisibility(isOn);
}

public sealed class TrackerVisibilityContainer : AbstractToggleContainer
{
    public override bool IsOffered => HasSeen(GameState.TutorialIDs.Quest);

    protected override bool Read(GameState_Config config) => config.SettingsTrackerVisibility;
    protected override void Write(GameState_Config config, bool isOn) => config.SetTrackerVisibility(isOn);
}

public sealed class TrackerAutoUpdateContainer : AbstractToggleContainer
{
    public override bool IsOffered => HasSeen(GameState.TutorialIDs.Quest);

    protected override bool Read(GameState_Config config) => config.SettingsTrackerAutoUpdate;
    protected override void Write(GameState_Config config, bool isOn) => config.SetTrackerAutoUpdate(isOn);
}
