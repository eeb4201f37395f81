using vorel.Corvane.Characters;
using static FocusUtils;
using static vorel.Corvane.Props.ScriptedSequence;

namespace vorel.Corvane.Props;

// The lesson at the first waypoint of a game: it leads through the travel page, and home to the hub.
public sealed partial class WaypointInteractable
{
    private const float FOCUS_MARGIN = 30;               // units
    private const float TUTORIAL_WALK_SPEED = 0.5f;      // of the usual

    private IEnumerator<Wait> Tutorial()
    {
        yield return Wait.For(World.Tasks.Start(Showcase(), this));
        yield return Say(_dialog);
        MainCharacter.Instance!.StateMachine.InterpretMessage(eStateMachineMessage.StartAutoWalk, new StateDataPack_VudOver_AutoWalk(Object.Position, TUTORIAL_WALK_SPEED, null));
        yield return Wait.Seconds(2);

        // The prompt is part of the HUD. The hero stays locked, so the lesson listens for him.
        OnScreenController.ShowStacked(this);
        ControllerHUD.Instance.Subtitles.ShowMessage(InteractableObject);
        var page = MenuView.Instance.GetModule<WaypointModule>();
        while (!page.IsOpen)
        {
            yield return Wait.Frame;
            if (LayerManager.Instance.LayerCount == 0 && ControllerManager.TestCommandDown(Commands.TALK)) ControllerHUD.Instance.OpenWaypointMenu(this);
        }
        ShowHero(instantly: true);
        Game.MarkTutorialAsSeen(GameState.TutorialIDs.Waypoint);
        yield return Wait.For(World.Tasks.Start(ExplainPage(page), this));
    }

    private static IEnumerator<Wait> ExplainPage(WaypointModule page)
    {
        var (overlay, map) = (MenuView.Instance.TutorialOverlay, MenuView.Instance.GetModule<MapModule>());
        BaseMenuModule[] modules = [page, map, MenuView.Instance.GetModule<TabHolderModule>()];
        page.SelectFirst();                              // the hub; a locked page wouldn't let the player choose it
        try
        {
            foreach (var module in modules) module.SetLock(true);
            yield return Wait.Seconds(0.5f);
            overlay.Clear();
            overlay.FadeIn();
            yield return Wait.Seconds(1);
            string pad = LastInputOrigin.IsGamepad() ? $"{CommandHint.Of(GamepadControlType.DpadUp)} " : "";
            overlay.Focus(0, page.ListOfLocations[0].RectTrans, FOCUS_MARGIN, default, pad + GameTexts.UI("TUTORIAL_WAYPOINT_SELECT"), TextPivots.Up);
            AudioManager.Play(AudioID.Interface_Quest_Update);
            yield return Wait.Seconds(1);
            overlay.Focus(1, map.Selector, FOCUS_MARGIN, default, GameTexts.UI("TUTORIAL_WAYPOINT_SELECTED"), TextPivots.Down);
            yield return Wait.Seconds(1);
            overlay.Focus(2, page.TravelButton.Find<UiRect>()!, FOCUS_MARGIN, default, GameTexts.UI("TUTORIAL_WAYPOINT_CONFIRM"), TextPivots.Up);
            yield return Wait.Seconds(1);

            page.SetLock(false);
            MainCharacter.Instance!.LockInput = false;
            yield return Wait.Until(() => !page.IsOpen);
            AudioManager.Play(AudioID.Interface_Quest_Update);
        }
        finally                                          // also when the scene ends: the menu outlives it
        {
            if (overlay) overlay.Clear();
            foreach (var module in modules)
                if (module) module.SetLock(false);
        }
    }
}
