/// <summary>Whose story? Three cards, each with a game, with room for one, or with one that can't be read any more.</summary>
public sealed partial class ChooseFileMenu : BaseMainMenu
{
    [Content("hints; hidden while a prompt has its own")] private SceneObject _buttonHolder = null!;
    [Content] private UiText _hints = null!;

    private SaveSlotContainer.FileStates? mHintedState;                  // of the selected card; null without one

    public SaveSlotContainer[] Slots { get; private set; } = [];

    protected override Vector3 OutOfScreen => new(0, -1080, 0);

    /// <summary>Also while its waste bin is selected.</summary>
    private static SaveSlotContainer? SelectedSlot => SelectableAbstract.Selected.Alive()?.FindAbove<SaveSlotContainer>();
    private static SaveSlotContainer.FileStates? SelectedState => SelectedSlot.Alive()?.FileState;

    protected override void OnCreated()
    {
        base.OnCreated();
        var slots = new List<SaveSlotContainer>();
        Object.FindAllBelow(slots, inactiveToo: true);
        Slots = [.. slots];
    }

    protected override void OnFirstFrame()
    {
        LoadLocalSlots();
        SignIn();
    }

    private void LoadLocalSlots()
    {
        for (int i = 0; i < Slots.Length; i++) Slots[i].LoadData(i + 1);
    }

    public override void EnableMenu(bool withGamepad, AbstractMainMenuDatapack? datapack)
    {
        base.EnableMenu(withGamepad, datapack);
        LastInputOrigin.Instance.OnInputChange += UpdateLabel;
        UpdateLabel();
        _buttonHolder.Active = true;
        SetListening(true);
        var chosen = datapack is ChosenSlotDatapack { Slot: var slot } ? slot : Slots[0];
        foreach (var card in Slots) SelectableUtils.InterpretMessage(card, SelectableUtils.SelectableMessages.Reset);
        foreach (var card in Slots) card.KeepSelection = false;
        foreach (var card in Slots) card.OnPointerExitOverridable();
        if (withGamepad) SelectableUtils.InterpretMessage(chosen, SelectableUtils.SelectableMessages.Entered);
    }

    public override void DisableMenu() => LastInputOrigin.Instance.OnInputChange -= UpdateLabel;

    private void UpdateLabel()
    {
        mHintedState = SelectedState;
        var hints = new List<MenuHint>();
        if (mHintedState is not (SaveSlotContainer.FileStates.Corrupted or SaveSlotContainer.FileStates.Newer)) hints.Add(new("COMMIT", "BUTTON_CONFIRM"));
        if (SelectedSlot.Alive()?.CanBeDeleted == true) hints.Add(new("SETTINGS", "BUTTON_DELETE"));
        if (CanSync) hints.Add(new("CLOUD_SYNC", OnlineServices.CloudKey("BUTTON_CLOUD_SYNC")));
        _hints.Text = MenuHint.Line([.. hints, MenuHint.Back]);
    }

    public override void ProcessInput()
    {
        if (mHintedState != SelectedState) UpdateLabel();
        if (IsTransitioning) return;
        if (IsSyncShown) ProcessOverlayInput();
        else if (Hears("PAUSE")) OptionReturn();
        else if (SelectedSlot.Alive() is { } selected) ProcessInputOnSlots(selected);
        else if (Hears("ANY_GAMEPAD_BTN")) SelectableUtils.InterpretMessage(Slots[0], SelectableUtils.SelectableMessages.Entered);
    }

    private void ProcessInputOnSlots(SaveSlotContainer selected)
    {
        if (selected.Pressed || selected.DeleteButton.Pressed) return;
        PressedWithGamepad = true;
        if (Hears("LEFT")) Select(Slots.IndexOf(selected) - 1);
        else if (Hears("RIGHT")) Select(Slots.IndexOf(selected) + 1);
        else if (Hears("COMMIT")) Click(selected);
        else if (Hears("SETTINGS") && selected.CanBeDeleted) Click(selected.DeleteButton);
        else if (Hears("CLOUD_SYNC") && CanSync) CloudSync();
        else if (Hears("BACK")) OptionReturn();
        PressedWithGamepad = false;
    }

    private void Select(int index)
    {
        if (MenuSounds.Step((uint)index < (uint)Slots.Length)) SelectableUtils.InterpretMessage(Slots[index], SelectableUtils.SelectableMessages.Entered);
    }

    /// <summary>The click of a card.</summary>
    public void OptionSlot()
    {
        var slot = SelectedSlot;
        if (IsTransitioning || !slot) return;
        if (slot.FileState == SaveSlotContainer.FileStates.Newer)
        {
            AudioManager.Play(AudioID.Interface_UI_NegativeOrBlock);         // the card says what to do, and its waste bin still works
            return;
        }
        AudioManager.Play(AudioID.Interface_UI_ConfirmOrOpen);
        if (slot.FileState == SaveSlotContainer.FileStates.Loaded) Ask<PromptLoadGameMenu>(slot);
        else if (slot.FileState == SaveSlotContainer.FileStates.Empty) Ask<PromptNewGameMenu>(slot);
        else if (slot.FileState == SaveSlotContainer.FileStates.Conflict) OpenConflict(slot);
    }

    /// <summary>The click of a card's waste bin.</summary>
    public void OptionDelete()
    {
        if (SelectedSlot.Alive() is { } slot) DeleteSlot(slot);
    }

    private void DeleteSlot(SaveSlotContainer slot)
    {
        if (IsTransitioning) return;
        AudioManager.Play(AudioID.Interface_UI_ConfirmOrOpen);
        Ask<DeleteGameMenu>(slot);
    }

    private void Ask<T>(SaveSlotContainer slot) where T : BaseMainMenu
    {
        if (MainMenuManager.Instance.GetMenu<T>() is { IsTransitioning: true }) return;          // it is still on its way out, and wouldn't turn back
        SetListening(false);
        Open<T>(new ChosenSlotDatapack(slot));
        _buttonHolder.Active = false;
        slot.LockSelectionAppearance();
    }

    public void OptionReturn()
    {
        if (IsTransitioning) return;
        AudioManager.Play(AudioID.Interface_UI_ReturnOrClose);
        SelectableUtils.InterpretMessage(SelectableAbstract.Selected, SelectableUtils.SelectableMessages.Exited);
        GoTo<FirstMenu>(null);
    }
}
