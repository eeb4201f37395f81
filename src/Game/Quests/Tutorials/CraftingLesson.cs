using static FocusUtils;

/// <summary>Explains the smith's store page box by box, and ends with the first crafted sword. Until then, nothing else can be done there.</summary>
public static class CraftingLesson
{
    private const float CELL_MARGIN = 30, MARGIN = 10;           // canvas units
    private const int EXPLAINING_BOXES = 3;

    private static MenuView Menu => MenuView.Instance;
    private static StoreSelectedItemModule Panel => Menu.GetModule<StoreSelectedItemModule>();

    /// <summary>On the open store page. Not for a hero who lacks the materials: the lesson would never let go.</summary>
    public static void Begin()
    {
        if (Menu.IsOpen && Panel.CanCraftSelected) World.Current.Tasks.Start(WhileMenuIsOpen(Steps()));
    }

    private static IEnumerator<Wait> WhileMenuIsOpen(IEnumerator<Wait> steps)
    {
        SetLocks(true);
        var lesson = World.Current.Tasks.Start(steps);
        yield return Wait.Until(static () => !Menu.IsOpen || !Panel.CanCraftSelected);
        lesson.Stop();
        if (Menu.IsOpen) Menu.CloseMenu(checkDifficultyOrGraphicsChanges: false);        // the sword's window may wait for a banner, and that for the menu
        Panel.SkipConfirmation = false;
        SetLocks(false);
    }

    private static void SetLocks(bool isLocked)
    {
        Menu.GetModule<StoreItemModule>().SetLock(isLocked);
        Menu.GetModule<TabHolderModule>().SetLock(isLocked);
        Panel.SetLock(isLocked);
    }

    private static IEnumerator<Wait> Steps()
    {
        var overlay = Menu.TutorialOverlay;
        yield return Wait.Seconds(0.5f);
        overlay.Clear();
        overlay.FadeIn();
        yield return Wait.Seconds(0.5f);
        overlay.Focus(0, Panel.CurrentlySelectedItem!.RectTrans, CELL_MARGIN, default, GameTexts.UI("TUTORIAL_CRAFT_SELECTED"), TextPivots.Up);
        yield return Wait.Seconds(1.5f);
        overlay.Focus(1, Panel.Decor, MARGIN, default, GameTexts.UI("TUTORIAL_CRAFT_DETAILS"), TextPivots.Up);
        yield return Wait.Seconds(1.5f);
        overlay.Focus(2, Panel.NodesBackground, MARGIN, default, GameTexts.UI("TUTORIAL_CRAFT_REQUIRED"), TextPivots.Left);
        yield return Wait.Seconds(0.7f);
        yield return AbstractFocus.UntilAnyPress();
        for (int box = 0; box < EXPLAINING_BOXES; box++) overlay.ClearText(box);
        yield return Wait.Seconds(0.5f);
        overlay.Focus(EXPLAINING_BOXES, Panel.ButtonHolder, MARGIN, default, CommandHint.ForGamepad(Commands.TALK) + GameTexts.UI("TUTORIAL_CRAFT_ACTION"), TextPivots.Left);
        (Panel.BuyLock, Panel.SkipConfirmation) = (false, true);
        while (true)
        {
            yield return Wait.Frame;
            if (IsPressed(Commands.COMMIT_COMMAND) || IsPressed(Commands.ESCAPE_COMMAND)) Panel.PlayButtonActionCraft();
        }
    }

    private static bool IsPressed(string command) => ControllerManager.TestCommandDown(command);
}
