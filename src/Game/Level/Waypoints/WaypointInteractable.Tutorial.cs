using vorel.Corvane.Characters;
using static FocusUtils;
using static vorel.Corvane.Props.ScriptedSequence;

namespace vorel.Corvane.Props;

// The lesson at the first waypoint of a game: it leads through the travel page, and home to the hub.
public sealed partial class WaypointInteractable
{
    private const float FOCUS_MARGIN = 30;               // units
    private const float TUTORIAL_WALK_SPEED = 0.5f;      // of the usual

    private static MenuView Menu => MenuView.Instance;

    private IEnumerator<Wait> Tutorial()
    {
        var hero = MainCharacter.Instance!;
        yield return Wait.For(World.Tasks.Start(Showcase(), this));
        yield return Say(_dialog);
        hero.StateMachine.InterpretMessage(eStateMachineMessage.StartAutoWalk, new StateDataPack_VudOver_AutoWalk(Object.Position, TUTORIAL_WALK_SPEED, null));
        yield return Wait.Seconds(2);

        // The prompt is part of the HUD. The hero stays locked, so the lesson listens for him.
        OnScreenController.ShowStacked(this);
        var prompt = ControllerHUD.Instance.Subtitles;
        prompt.ShowMessage(InteractableObject);
        var page = Menu.GetModule<WaypointModule>();
        while (!page.IsOpen)
        {
            yield return Wait.Frame;
            if (LayerManager.Instance.LayerCount == 0 && (prompt.IsTapped || IsPressed(Commands.TALK))) OnPlayerInteracted();
        }
        var camera = GameCamera.Instance!;
        camera.EffectsManager.RestoreVignette(0);
        camera.Attach(attachInstantly: true);
        Game.MarkTutorialAsSeen(GameState.TutorialIDs.Waypoint);
        World.Tasks.Start(WhilePageIsOpen(page));
    }

    /// <summary>It has no owner: the menu outlives the scene, and must be unlocked however the page closes.</summary>
    private IEnumerator<Wait> WhilePageIsOpen(WaypointModule page)
    {
        BaseMenuModule[] modules = [page, Menu.GetModule<MapModule>(), Menu.GetModule<TabHolderModule>()];
        page.SelectFirst();                              // the hub; a locked page wouldn't let the player choose it
        foreach (var module in modules) module.SetLock(true);
        var steps = World.Current.Tasks.Start(ExplainPage(page));
        yield return Wait.Until(() => !page.IsOpen);
        steps.Stop();
        AudioManager.Play(AudioID.Interface_Quest_Update);
        Menu.TutorialOverlay.Clear();
        if (page.TravelLock) ReleaseHero(this);
        foreach (var module in modules) module.SetLock(false);
    }

    private IEnumerator<Wait> ExplainPage(WaypointModule page)
    {
        var overlay = Menu.TutorialOverlay;
        yield return Wait.Seconds(0.5f);
        overlay.Clear();
        overlay.FadeIn();
        yield return Wait.Seconds(1);
        string pad = LastInputOrigin.IsGamepad() ? $"{CommandHint.Of(GamepadControlType.DpadUp)} " : "";
        overlay.Focus(0, page.ListOfLocations[0].RectTrans, FOCUS_MARGIN, default, pad + GameTexts.UI("TUTORIAL_WAYPOINT_SELECT"), TextPivots.Up);
        AudioManager.Play(AudioID.Interface_Quest_Update);
        yield return Wait.Seconds(1);
        overlay.Focus(1, Menu.GetModule<MapModule>().Selector, FOCUS_MARGIN, default, GameTexts.UI("TUTORIAL_WAYPOINT_SELECTED"), TextPivots.Down);
        yield return Wait.Seconds(1);
        overlay.Focus(2, page.TravelButton.Find<UiRect>()!, FOCUS_MARGIN, default, GameTexts.UI("TUTORIAL_WAYPOINT_CONFIRM"), TextPivots.Up);
        yield return Wait.Seconds(1);

        page.TravelLock = false;
        Menu.GetModule<TabHolderModule>().SetLock(false);        // its X: whoever is in the hub already can only leave, and fingers have no other way
        ReleaseHero(this);
        while (true)
        {
            yield return Wait.Frame;
            if (IsPressed(Commands.COMMIT_COMMAND) || IsPressed(Commands.ESCAPE_COMMAND)) page.Travel();
            else if (IsPressed(Commands.BACK_COMMAND)) Menu.CloseMenu(checkDifficultyOrGraphicsChanges: false);
        }
    }

    private static bool IsPressed(string command) => ControllerManager.TestCommandDown(command);
}
