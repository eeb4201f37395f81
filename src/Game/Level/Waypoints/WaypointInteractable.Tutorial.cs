using static FocusUtils;

namespace vorel.Corvane.Props;

// The lesson of the travel page. It begins when the player first opens that at a waypoint: whoever only walks past wants to go on.
public sealed partial class WaypointInteractable
{
    private const float FOCUS_MARGIN = 30;               // units

    private static MenuView Menu => MenuView.Instance;

    private static void BeginTutorial()
    {
        Game.MarkTutorialAsSeen(GameState.TutorialIDs.Waypoint);
        GameStateManager.Save(GameStateManager.SaveNames.SAVE_GAMEPLAY);       // or who quits now is sent home again from the next waypoint
        World.Current.Tasks.Start(WhilePageIsOpen(Menu.GetModule<WaypointModule>()));
    }

    /// <summary>It has no owner: the menu outlives the scene, and must be unlocked however the page closes.</summary>
    private static IEnumerator<Wait> WhilePageIsOpen(WaypointModule page)
    {
        page.SelectFirst();                              // the hub; a locked page wouldn't let the player choose it
        SetLock(true);
        var steps = World.Current.Tasks.Start(ExplainPage(page));
        while (page.IsOpen)
        {
            yield return Wait.Frame;
            bool leaves = IsPressed(Commands.ESCAPE_COMMAND) && Menu.IsLocked || IsPressed(Commands.BACK_COMMAND) && page.Locked;
            if (leaves && page.IsOpen) Menu.CloseMenu(checkDifficultyOrGraphicsChanges: false);
        }
        steps.Stop();
        AudioManager.Play(AudioID.Interface_Quest_Update);
        Menu.TutorialOverlay.Clear();
        SetLock(false);
    }

    private static void SetLock(bool isLocked)
    {
        Menu.GetModule<WaypointModule>().SetLock(isLocked);
        Menu.GetModule<MapModule>().SetLock(isLocked);
    }

    private static IEnumerator<Wait> ExplainPage(WaypointModule page)
    {
        var overlay = Menu.TutorialOverlay;
        yield return overlay.TimeToRead(0.5f);
        overlay.Clear();
        overlay.FadeIn();
        yield return overlay.TimeToRead(1);
        string pad = LastInputOrigin.IsGamepad() ? $"{CommandHint.Of(GamepadControlType.DpadUp)} " : "";
        overlay.Focus(0, page.ListOfLocations[0].RectTrans, FOCUS_MARGIN, default, pad + GameTexts.UI("TUTORIAL_WAYPOINT_SELECT"), TextPivots.Up);
        AudioManager.Play(AudioID.Interface_Quest_Update);
        yield return overlay.TimeToRead(1);
        overlay.Focus(1, Menu.GetModule<MapModule>().Selector, FOCUS_MARGIN, default, GameTexts.UI("TUTORIAL_WAYPOINT_SELECTED"), TextPivots.Down);
        yield return overlay.TimeToRead(1);
        overlay.Focus(2, page.TravelButton.Find<UiRect>()!, FOCUS_MARGIN, default, $"{CommandHint.Of(Commands.TALK)} {GameTexts.UI("TUTORIAL_WAYPOINT_CONFIRM")}".TrimStart(), TextPivots.Up);
        yield return overlay.TimeToRead(1);

        yield return Wait.Until(() => !overlay.IsUnderWay);      // whoever hurries must not be sent home by the press after that
        page.SetLock(false);                             // not the map yet, whose buttons lie below the words
        var taught = page.SelectedElement;
        while (page.SelectedElement == taught) yield return Wait.Frame;
        overlay.Clear();                                 // he has understood
        SetLock(false);
    }

    private static bool IsPressed(string command) => ControllerManager.TestCommandDown(command);
}
