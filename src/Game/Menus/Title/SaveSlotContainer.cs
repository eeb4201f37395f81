using static GameStateManager;

/// <summary>The card of a slot: whose story it is, where it stopped, and what the hero had on him.</summary>
public sealed class SaveSlotContainer : SelectableContainer
{
    public enum FileStates { Empty = 0, Loaded = 1, Corrupted = 2, Conflict = 3, Newer = 4 }

    private const int FIRST_HEARTS = 5;

    [Content] private UiText _slotText = null!;
    [Content("what only a saved game shows")] private SceneObject _story = null!;
    [Content("what only an empty slot shows")] private SceneObject _empty = null!;
    [Content("what only a damaged slot shows")] private SceneObject _damaged = null!;
    [Content("what only a slot shows that a newer version of the game has written")] private SceneObject _newer = null!;
    [Content("what only a slot shows that differs from its cloud copy")] private SceneObject _conflict = null!;
    [Content] private UiText _locationText = null!;
    [Content] private UiText _statsText = null!;
    [Content] private UiText _dateText = null!;
    [Content] private HeroDoll _vudOverAppearance = null!;
    [Content("its children are the hearts, in order")] private SceneObject _heartHolder = null!;
    [Content("its children are the energy cells, in order")] private SceneObject _energyHolder = null!;
    [Content] private Sprite _tag = null!;
    [Content] private Sprite _chosenTag = null!;

    [Content("throws the game away")] public SelectableDeleteButton DeleteButton { get; private set; } = null!;

    // On the cards of the conflict menu.
    private bool mIsOneOfTwoVersions;

    public int SlotNumber { get; private set; }
    public FileStates FileState { get; private set; }
    public Dictionary<SaveNames, AbstractGameState> SaveStates { get; private set; } = [];

    public GameState? SaveState => SaveStates.GetValueOrDefault(SaveNames.SAVE_GAMEPLAY) as GameState;
    public GameState_Config? SaveConfig => SaveStates.GetValueOrDefault(SaveNames.SAVE_CONFIGURATION) as GameState_Config;
    public GameState_Time? SaveTime => SaveStates.GetValueOrDefault(SaveNames.SAVE_TIME) as GameState_Time;

    public bool CanBeDeleted => FileState is FileStates.Loaded or FileStates.Corrupted or FileStates.Newer && !mIsOneOfTwoVersions;

    /// <summary>Stays chosen while a prompt asks about it.</summary>
    public bool KeepSelection { get; set; }

    public string Title => GameTexts.Language == LanguageCode.AR
        ? $"{SlotNumber:D2} {GameTexts.GetText("SLOTDATA", LocalizationSheets.UI)}"
        : GameTexts.GetText("SLOTDATA", LocalizationSheets.UI).Replace("{0}", $"{SlotNumber:D2}");

    protected override void OnCreated() => Localization.LanguageChanged += UpdateText;
    protected override void OnDestroyed() => Localization.LanguageChanged -= UpdateText;

    /// <summary>Reads the slot from the disk.</summary>
    public void LoadData(int slot)
    {
        SlotNumber = slot;
        ClearData();
        var game = Read(slot);
        if (game.States is { } states) Show(states);
        else FileState = StateOf(game.Condition);
        UpdateText();
    }

    private static FileStates StateOf(GameCondition condition) => condition switch
    {
        GameCondition.Damaged => FileStates.Corrupted,
        GameCondition.Newer => FileStates.Newer,
        _ => FileStates.Empty,
    };

    public void ShowUnreadable(GameCondition condition)
    {
        ClearData();
        FileState = StateOf(condition);
        UpdateText();
    }

    /// <summary>One of the two between which the player chooses.</summary>
    public void LoadVersion(int slot, SlotGame game)
    {
        (SlotNumber, mIsOneOfTwoVersions) = (slot, true);
        if (game.States is { } states) LoadData(states, showTrashCan: false);
        else ShowUnreadable(game.Condition);
    }

    /// <summary>Shows the given game. False when that fails: the card is empty then.</summary>
    public bool LoadData(Dictionary<SaveNames, AbstractGameState> states, bool showTrashCan)
    {
        mIsOneOfTwoVersions = !showTrashCan;
        try
        {
            SlotNumber = states[SaveNames.SAVE_TIME].SaveSlot;
            Show(states);
            UpdateText();
        }
        catch (Exception e)
        {
            Log.Error($"<color=red><b>ERROR: </b></color>{e}");
            ClearData();
        }
        return FileState == FileStates.Loaded;
    }

    /// <summary>The card holds no game until the player has chosen one of the two.</summary>
    public void HighlightConflictingSlot()
    {
        ClearData();
        FileState = FileStates.Conflict;
        UpdateText();
    }

    private void Show(Dictionary<SaveNames, AbstractGameState> states)
    {
        foreach (var state in states.Values) state.OnStateDeserialized();
        SaveStates = states;
        FileState = FileStates.Loaded;
        DressVudOver();
        RefreshHud();
    }

    public void ClearData()
    {
        SaveStates = [];
        FileState = FileStates.Empty;
        KeepSelection = false;
        UpdateText();
    }

    public void UpdateText()
    {
        _slotText.Text = Title;
        _story.Active = FileState == FileStates.Loaded;
        _empty.Active = FileState == FileStates.Empty;
        _damaged.Active = FileState == FileStates.Corrupted;
        _newer.Active = FileState == FileStates.Newer;
        _conflict.Active = FileState == FileStates.Conflict;
        DeleteButton.Object.Active = CanBeDeleted;
        if (FileState != FileStates.Loaded) return;
        var time = SaveTime!;
        _dateText.Text = time.LastSaveTimestamp == default ? "" : GameTexts.LongDate(time.LastSaveTimestamp);
        _statsText.Text = $"{DifficultyOf(SaveConfig!).Name}\n{SaveState!.Percentage}%\n{GameState_Time.TransformPlaytimeInSecondsToTime(time.PlayTimeInSeconds)}";
        _locationText.Text = SaveState!.LastSpawnArea is { } area ? area.Name : "";
    }

    private static DifficultyPublicData DifficultyOf(GameState_Config config)
    {
        var type = DifficultyManager.DifficultyAt(config.DifficultyLevel);
        return DifficultyManager.DIFFICULTIES_PUBLIC_DATA.First(pair => pair.Key == type).Value;
    }

    private void DressVudOver()
    {
        var state = SaveState!;
        _vudOverAppearance.Dress(state.SelectedArmor, state.SelectedWeapon, state.SelectedLure);
    }

    private void RefreshHud()
    {
        ShowFirst(_heartHolder, FIRST_HEARTS + AmountOf<Item_Upgrade_Life>());
        ShowFirst(_energyHolder, AmountOf<Item_Upgrade_Energy>());
    }

    private int AmountOf<T>() => SaveState!.PlayerInventory.First(entry => entry.Item is T)?.Amount ?? 0;

    private static void ShowFirst(SceneObject row, int count)
    {
        for (int i = 0; i < row.ChildCount; i++) row.Children[i].Active = i < count;
    }

    public override void OnPointerEnterOverridable()
    {
        KeepSelection = false;
        Shake();
        LockLook();
    }

    public override void OnPointerExitOverridable()
    {
        if (!KeepSelection && Graphic) Graphic.Sprite = _tag;
    }

    public void LockSelectionAppearance()
    {
        KeepSelection = true;
        LockLook();
    }

    private void LockLook()
    {
        if (Graphic) Graphic.Sprite = _chosenTag;
    }
}
