using static AbstractStoreSelectedModule;

/// <summary>Keys and gamepad on all store pages. Confirming leads from a cell to the page's control, if it has one, and from there to the deal.</summary>
public sealed class InputReceiverStore : InputReceiver
{
    private const float SLIDE_DELAY = 0.5f;                      // seconds that a direction is held before the slider runs

    private static readonly MenuHint sMaterials = new(Commands.SETTINGS_COMMAND, "LABEL_MATERIALS");
    private static readonly MenuHint[] sNothingToChoose = [MenuHint.BackOrClose];

    private readonly Dictionary<(string Action, bool HasMaterials, bool CanStepBack), MenuHint[]> mHints = [];
    private AbstractStoreSelectedModule mPanel = null!;
    private bool mPressed;
    private float mSlideDelayElapsed;
    private int mTestedInFrame;

    private StoreItemModule Grid => mPanel.Grid;
    private bool IsOnSlider => mPanel is StoreSelectedItemModule && mPanel.Focus == FocusPlace.Control;
    private bool CanStepBack => mPanel.Focus is FocusPlace.Material or FocusPlace.Control;
    private bool IsDealNext => mPanel.Focus == FocusPlace.Control || mPanel.Focus != FocusPlace.LeftTabs && !mPanel.HasControl;

    public override MenuHint[] Hints
    {
        get
        {
            if (!mPanel.CurrentlySelectedItem || IsDealNext && !mPanel.BtBuy.Object.Active) return sNothingToChoose;
            (string Action, bool HasMaterials, bool CanStepBack) key =
                (IsDealNext ? mPanel.ActionKey : "LABEL_CHOOSE", mPanel.Focus == FocusPlace.Item && mPanel.HasMaterials, CanStepBack);
            if (mHints.TryGetValue(key, out var hints)) return hints;
            MenuHint action = new(Commands.TALK, key.Action), back = key.CanStepBack ? MenuHint.Back : MenuHint.BackOrClose;
            return mHints[key] = key.HasMaterials ? [action, sMaterials, back] : [action, back];
        }
    }

    public override void ActivateInputReceiver() =>
        (mPanel, mPressed) = ((AbstractStoreSelectedModule)Menu.OpenModules.First(module => module is AbstractStoreSelectedModule)!, false);

    public override void DeactivateInputReceiver() => ShowPressed(false);

    public override void TestGenericInput()
    {
        if (mPressed && Clock.Frame > mTestedInFrame + 1) ShowPressed(false);      // a box has taken the release
        mTestedInFrame = Clock.Frame;
        if (mPanel.Locked || Grid.Locked || !mPressed && TestDirections()) return;
        if (IsPressed(Commands.TALK)) ShowPressed(true);
        else if (IsReleased(Commands.TALK) && mPressed) Confirm();
        else if (IsReleased(Commands.BACK_COMMAND)) GoBack();
        else if (IsReleased(Commands.SETTINGS_COMMAND)) ToggleMaterials();
    }

    private void ShowPressed(bool isPressed)
    {
        mPressed = isPressed;
        if (mPanel.BtBuy.IsRunning && isPressed && IsDealNext) mPanel.BtBuy.ShowPressed(true);
        else if (!isPressed) mPanel.BtBuy.ShowPressed(false);
        Grid.SelectedElement.Alive()?.ButtonFeedback.ShowPressed(isPressed);
    }

    // ---- directions

    /// <summary>True when one was pressed or is held.</summary>
    private bool TestDirections()
    {
        int down = PressedStep;
        int right = down != 0 ? 0 : IsPressed(Commands.LEFT_COMMAND) ? -1 : IsPressed(Commands.RIGHT_COMMAND) ? 1 : 0;
        if (down == 0 && right == 0) return IsOnSlider && RepeatSlider();
        mSlideDelayElapsed = 0;
        switch (mPanel.Focus)
        {
            case FocusPlace.LeftTabs when Grid is StoreEnchantmentModule: MoveOnTabs(down, right); break;
            case FocusPlace.Item or FocusPlace.LeftTabs: MoveInGrid(down, right); break;
            case FocusPlace.Material when right < 0: mPanel.SelectLeftNode(); break;
            case FocusPlace.Material when right > 0: mPanel.SelectRightNode(); break;
            case FocusPlace.Control when right != 0: mPanel.StepControl(right); break;
        }
        return true;
    }

    private void MoveInGrid(int down, int right)
    {
        if (down != 0 && Grid.IsFocusOnTabs) StepTab(down);
        else if (Grid.ItemNodes.Count == 0) return;
        else if (down > 0) Grid.SelectDownElement();
        else if (down < 0) Grid.SelectUpElement();
        else if (right < 0) Grid.SelectLeftElement();
        else Grid.SelectRightElement();
    }

    /// <summary>Of the enchanter. The selected gem stays selected.</summary>
    private void MoveOnTabs(int down, int right)
    {
        if (right > 0) EnterGrid();
        else if (down == 0 || !StepTab(down)) MenuSounds.Step(false);
    }

    private bool StepTab(int down) => down > 0 ? Grid.SelectDownTab() : Grid.SelectUpTab();

    private void EnterGrid()
    {
        if (mPanel.CurrentlySelectedItem.Alive() is { } cell) mPanel.OnItemClicked(cell);
    }

    private bool RepeatSlider()
    {
        int by = IsHeld(Commands.LEFT_COMMAND) ? -1 : IsHeld(Commands.RIGHT_COMMAND) ? 1 : 0;
        mSlideDelayElapsed = by == 0 ? 0 : mSlideDelayElapsed + Clock.Delta;
        if (mSlideDelayElapsed >= SLIDE_DELAY) mPanel.StepControl(by);
        return by != 0;
    }

    // ---- buttons

    private void Confirm()
    {
        ShowPressed(false);
        if (!mPanel.CurrentlySelectedItem) return;
        if (mPanel.Focus == FocusPlace.LeftTabs) EnterGrid();
        else if (!IsDealNext) mPanel.MoveFocus(FocusPlace.Control);
        else
        {
            if (IsOnSlider) mPanel.MoveFocus(FocusPlace.Item);
            mPanel.PlayButtonActionCraft();
            mPanel.CurrentlySelectedItem.Alive()?.AppearanceToSelected();
        }
    }

    private void GoBack()
    {
        if (CanStepBack) mPanel.MoveFocus(FocusPlace.Item);
        else if (mPanel.Focus == FocusPlace.Item && Grid is StoreEnchantmentModule) Grid.SetToTab(Grid.SelectedSideTab, deselectInstantly: false);
        else CloseMenu();
    }

    private void ToggleMaterials()
    {
        if (mPanel.Focus == FocusPlace.Material) mPanel.MoveFocus(FocusPlace.Item);
        else if (mPanel.Focus == FocusPlace.Item) mPanel.SelectFirstNode();
    }
}
