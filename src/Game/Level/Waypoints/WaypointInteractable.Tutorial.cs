using vorel.Corvane.Characters;
using static FocusUtils;
using static vorel.Corvane.Props.ScriptedSequence;

namespace vorel.Corvane.Props;

// The lesson at the first waypoint of a game: it leads through the travel page, and home to the hub.
public sealed partial class WaypointInteractable
{
    private const float FOCUS_MARGIN = 30;               // units
    private const float HEARS_BACK_AFTER = 1.5f;         // seconds: it is also the roll of a gamepad, with which he may just have jumped in
    private const float TUTORIAL_WALK_SPEED = 0.5f;      // of the usual

    // Not only what the prompt shows: whoever strikes or rolls here finds that nothing obeys, and takes it for a fault.
    private static readonly string[] sJumpsIn = [Commands.TALK, Commands.COMMIT_COMMAND, Commands.ATTACK_COMMAND, Commands.ROLL];

    private static MenuView Menu => MenuView.Instance;

    private IEnumerator<Wait> Tutorial()
    {
        var hero = MainCharacter.Instance!;
        yield return Wait.For(World.Tasks.Start(Showcase(), this));
        yield return Say(_dialog);
        hero.StateMachine.InterpretMessage(eStateMachineMessage.StartAutoWalk, new StateDataPack_VudOver_AutoWalk(Object.Position, TUTORIAL_WALK_SPEED, null));
        yield return Wait.Seconds(2);
        yield return Wait.Until(() => hero.StateMachine.CurrentState is not VudOverState_AutoWalking);

        // The prompt is part of the HUD. The hero stays locked, so the lesson listens for him.
        OnScreenController.ShowStacked(this);
        var prompt = ControllerHUD.Instance.Subtitles;
        prompt.ShowMessage(InteractableObject);
        var page = Menu.GetModule<WaypointModule>();
        while (!page.IsOpen)
        {
            yield return Wait.Frame;
            if (LayerManager.Instance.LayerCount == 0 && (prompt.IsTapped || Array.Exists(sJumpsIn, IsPressed))) ControllerHUD.Instance.OpenWaypointMenu(this);
        }
        ShowHero(instantly: true);
        Game.MarkTutorialAsSeen(GameState.TutorialIDs.Waypoint);
        GameStateManager.Save(GameStateManager.SaveNames.SAVE_GAMEPLAY);       // or who quits now is sent home again from the next waypoint
        World.Tasks.Start(WhilePageIsOpen(page));
    }

    /// <summary>It has no owner: the menu outlives the scene, and must be unlocked however the page closes.</summary>
    private static IEnumerator<Wait> WhilePageIsOpen(WaypointModule page)
    {
        BaseMenuModule[] modules = [page, Menu.GetModule<MapModule>(), Menu.GetModule<TabHolderModule>()];
        page.SelectFirst();                              // the hub; a locked page wouldn't let the player choose it
        foreach (var module in modules) module.SetLock(true);
        var steps = World.Current.Tasks.Start(ExplainPage(page));
        double hearsBackAt = Clock.Now + HEARS_BACK_AFTER;
        while (page.IsOpen)
        {
            yield return Wait.Frame;
            if (page.IsOpen && (IsPressed(Commands.BACK_COMMAND) && Clock.Now >= hearsBackAt || IsPressed(Commands.ESCAPE_COMMAND))) Menu.CloseMenu(checkDifficultyOrGraphicsChanges: false);
        }
        steps.Stop();
        AudioManager.Play(AudioID.Interface_Quest_Update);
        Menu.TutorialOverlay.Clear();
        if (page.TravelLock) ReleaseHero();
        foreach (var module in modules) module.SetLock(false);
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

        page.TravelLock = false;
        Menu.GetModule<TabHolderModule>().SetLock(false);        // with its button that closes the menu
        ReleaseHero();
        while (true)
        {
            yield return Wait.Frame;
            if ((IsPressed(Commands.TALK) || IsPressed(Commands.COMMIT_COMMAND)) && !overlay.TryArrive()) page.Travel();
        }
    }

    private static bool IsPressed(string command) => ControllerManager.TestCommandDown(command);
}
