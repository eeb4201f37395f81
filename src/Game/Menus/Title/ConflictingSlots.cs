using static SelectableUtils;

/// <summary>Shows the local game of a slot beside its cloud copy. The player keeps one that can be read, and it replaces the other.</summary>
public sealed class ConflictingSlots : BaseMainMenu
{
    private const float PRESS_TIME_OF_CARDS = 0.12f;             // seconds

    [Content] private SaveSlotContainer _localCard = null!;
    [Content] private SaveSlotContainer _cloudCard = null!;
    [Content] private UiText _hints = null!;

    private SaveSlotContainer mSlot = null!;                     // the card of the slot menu that this is about
    private bool mHintsKeeping;

    protected override Vector3 OutOfScreen => new(0, 1080, 0);

    /// <summary>What can't be played replaces nothing.</summary>
    private static bool CanBeKept(SaveSlotContainer? card) => card.Alive()?.FileState == SaveSlotContainer.FileStates.Loaded;

    private SaveSlotContainer? SelectedSlot => SelectableAbstract.Selected is SaveSlotContainer card && (card == _localCard || card == _cloudCard) ? card : null;

    public void Fill(int slot, SlotGame local, SlotGame cloud)
    {
        _localCard.LoadVersion(slot, local);
        _cloudCard.LoadVersion(slot, cloud);
    }

    public override void EnableMenu(bool withGamepad, AbstractMainMenuDatapack? datapack)
    {
        base.EnableMenu(withGamepad, datapack);
        mSlot = ((ChosenSlotDatapack)datapack!).Slot;
        LastInputOrigin.Instance.OnInputChange += UpdateLabel;
        UpdateLabel();
        InterpretMessage(SelectableAbstract.Selected, SelectableMessages.Reset);
        if (withGamepad) InterpretMessage(_localCard, SelectableMessages.Entered);
    }

    public override void DisableMenu() => LastInputOrigin.Instance.OnInputChange -= UpdateLabel;

    private void UpdateLabel()
    {
        mHintsKeeping = CanBeKept(SelectedSlot);
        _hints.Text = MenuHint.Line(mHintsKeeping ? [new("COMMIT", "BUTTON_KEEP"), MenuHint.Back] : [MenuHint.Back]);
    }

    public override void ProcessInput()
    {
        var selected = SelectedSlot;
        if (mHintsKeeping != CanBeKept(selected)) UpdateLabel();
        if (IsTransitioning || selected && selected.Pressed) return;
        PressedWithGamepad = true;
        if (!selected)
        {
            if (Hears("ANY_GAMEPAD_BTN")) InterpretMessage(_localCard, SelectableMessages.Entered);
        }
        else if (Hears("LEFT")) Select(_localCard);
        else if (Hears("RIGHT")) Select(_cloudCard);
        else if (Hears("COMMIT")) Click(selected, PRESS_TIME_OF_CARDS);
        else if (Hears("BACK")) OptionReturn();
        PressedWithGamepad = false;
    }

    private void Select(SaveSlotContainer card)
    {
        AudioManager.Play(card == SelectedSlot ? AudioID.Interface_UI_NegativeOrBlock : AudioID.Interface_UI_Navigate);
        InterpretMessage(card, SelectableMessages.Entered);
    }

    /// <summary>The click of both cards.</summary>
    public void OnClickSlot()
    {
        var card = SelectedSlot;
        if (IsTransitioning || !card) return;
        if (!CanBeKept(card))
        {
            AudioManager.Play(AudioID.Interface_UI_NegativeOrBlock);
            return;
        }
        bool withGamepad = PressedWithGamepad;
        AudioManager.Play(AudioID.Interface_UI_ConfirmOrOpen);
        ConfirmationView.Instance.OpenView(Text("SAVE_GAME"), Text("SAVE_GAME_CHOSEN_CONFIRMATION"), Text("BUTTON_NO"), () => Reselect(card, withGamepad),
            Text("BUTTON_YES"), () => Keep(card, withGamepad), 0, true, 0);
    }

    // The question's buttons have taken the selection, and give it up only when the box has gone.
    private void Reselect(SaveSlotContainer card, bool withGamepad) => AfterQuestion(() =>
    {
        if (withGamepad) InterpretMessage(card, SelectableMessages.Entered);
    });

    private void Keep(SaveSlotContainer card, bool withGamepad)
    {
        if (card == _localCard) MainMenuManager.Instance.GetMenu<ChooseFileMenu>()!.KeepLocal(mSlot, card.SaveStates);
        else ChooseFileMenu.KeepCloud(mSlot, card.SaveStates);
        AfterQuestion(() =>
        {
            PressedWithGamepad = withGamepad;
            OptionReturn();
            PressedWithGamepad = false;
        });
    }

    private void AfterQuestion(Action action)
    {
        World.Tasks.Start(Steps(), this);

        IEnumerator<Wait> Steps()
        {
            yield return Wait.Until(() => !MainMenuManager.IsQuestionOnTop);
            action();
        }
    }

    public void OptionReturn()
    {
        if (IsTransitioning) return;
        AudioManager.Play(AudioID.Interface_UI_ReturnOrClose);
        InterpretMessage(SelectableAbstract.Selected, SelectableMessages.Reset);
        // What a newer build has written can wait until this one is updated: saves leave it alone, and the local game may go on meanwhile.
        bool canWait = _localCard.FileState == SaveSlotContainer.FileStates.Newer || _cloudCard.FileState == SaveSlotContainer.FileStates.Newer;
        if (canWait && mSlot.FileState == SaveSlotContainer.FileStates.Conflict) mSlot.LoadData(mSlot.SlotNumber);
        GoTo<ChooseFileMenu>(null);
    }
}
