using static FocusUtils;

/// <summary>With the first quest of the camp: the quest log, the marks on the map, and the tracker.</summary>
public sealed class Level_Camp : AbstractLesson
{
    private const int REPETITIONS = 2;
    private const float TIME_TO_READ = 1.2f, GOES_BACK_AFTER = 0.9f;         // seconds
    // Canvas units. The frames also hold what hangs on their target: keys, tokens, the tab and the button of the tracker.
    private const float BAG_MARGIN = 60, LIST_MARGIN = 50, PLACE_MARGIN = 80, TRACKER_MARGIN = 86, BUTTON_MARGIN = 40;
    private static readonly Vector3 sBagOffset = new(-8, -8, 0), sListOffset = new(-8, 6, 0), sPlaceOffset = new(0, 24, 0), sTrackerOffset = new(0, 62, 0);
    private static readonly Vector2 sBigTextPlace = new(-340, 312);      // above the tracker, and as far left

    [Content("the lesson comes when it has begun")] private QuestData _firstTrail = null!;

    private readonly List<Balloon> mBalloons = [];
    private bool mHasBegun;
    private int mRepeated;
    private double mAsksAt, mRepeatedAt;

    public override bool IsTeaching => mHasBegun;

    private static QuestTracker Tracker => QuestTracker.Instance;
    private static MenuView Menu => MenuView.Instance;
    private static Focus_HUD Overlay => Hud.Focus;

    protected override void OnFirstFrame()
    {
        if (HasSeen(GameState.TutorialIDs.Quest)) return;
        if (IsRunningQuest(_firstTrail)) Run(QuestTutorial(delay: 2));
        else QuestSystemManager.EvtQuestDidStart += BeginQuestTutorial;
    }

    protected override void OnDestroyed()
    {
        QuestSystemManager.EvtQuestDidStart -= BeginQuestTutorial;
        if (!mHasBegun || !Hud) return;
        Tracker.EventSwitched -= Count;
        Tracker.EventToggled -= Count;
        Overlay.Clear();
        Overlay.FadeOut(disableAtTheEnd: true);
        Menu.TutorialOverlay.Clear();
        LockMenu(false);
        Hud.SetBagEnabled(true);
    }

    private void BeginQuestTutorial(QuestProgress progress)
    {
        if (progress.Data == _firstTrail && !mHasBegun) Run(QuestTutorial(delay: 0));
    }

    private IEnumerator<Wait> QuestTutorial(float delay)
    {
        mHasBegun = Hero.LockInput = true;
        Tracker.SetLock(true, true);
        yield return Wait.Seconds(delay);
        yield return UntilNothingIsShown;
        World.FindAll(mBalloons);
        ShowBalloons(false);
        yield return Wait.For(Run(OpenBag()));
        yield return Wait.For(Run(ExplainLog()));
        yield return Wait.For(Run(ExplainTracker()));
        ShowBalloons(true);
        mHasBegun = Hero.LockInput = false;              // not earlier: the press that ends it would talk to the master again
        // Nor the tracker: that press would still be heard there.
        ConfirmationView.Instance.OpenView(GameTexts.UI("TUTORIAL_TRACKER_PROMPTHEADER"), GameTexts.UI("TUTORIAL_TRACKER_PROMPTMESSAGE"), GameTexts.UI("BUTTON_OK"), static () => Tracker.SetLock(false, false), true);
    }

    /// <summary>The hero has just talked to the master, whose balloon would stand where the words do.</summary>
    private void ShowBalloons(bool areShown)
    {
        foreach (var balloon in mBalloons)
            if (balloon) balloon.Object.Active = areShown;
    }

    private IEnumerator<Wait> OpenBag()
    {
        Overlay.Clear();
        Overlay.FadeIn();
        yield return Rest(0.5f);
        Overlay.Focus(0, Hud.QuestLogButton, 0, default, "", TextPivots.Left, disableBox: true);         // the words, which would lie on it beside the bag
        Overlay.Focus(1, Hud.InventoryButton, BAG_MARGIN, sBagOffset, "", TextPivots.Left);
        KeepWritten(static () => Overlay.TextMeshes[0].Text = ByDevice("TUTORIAL_QUEST_OPENMENU", $"{CommandHint.Of(Commands.ESCAPE_COMMAND)} {GameTexts.UI("TUTORIAL_QUEST_OPENMENU")}"));
        while (!Menu.IsOpen)
        {
            yield return Wait.Frame;
            if (!Menu.IsOpen && ControllerManager.TestCommandUp(Commands.ESCAPE_COMMAND)) Hud.OpenPlayerMenu();
        }
        KeepWritten(null);
        Overlay.Clear();
        Overlay.Object.Active = false;
    }

    private static IEnumerator<Wait> ExplainLog()
    {
        Menu.SetPageToQuest();
        LockMenu(true);
        var (overlay, map, cards) = (Menu.TutorialOverlay, Menu.GetModule<MapModule>(), Menu.GetModule<QuestModule>().InstancedNodes);
        yield return overlay.TimeToRead(0.5f);
        overlay.Clear();
        overlay.FadeIn();
        yield return overlay.TimeToRead(1);
        string pad = LastInputOrigin.IsGamepad() ? $"{CommandHint.Of(GamepadControlType.DpadDown)} " : "";
        Focus(0, Menu.GetModule<QuestModule>().Find<UiRect>(), LIST_MARGIN, sListOffset, pad + GameTexts.UI("TUTORIAL_QUEST_SELECT"), TextPivots.Down);
        yield return overlay.TimeToRead(1.5f);
        Focus(1, map.ElementOf(AreaData.CurrentArea())?.RectTransform, PLACE_MARGIN, sPlaceOffset, GameTexts.UI("TUTORIAL_QUEST_PLAYERLOC"), TextPivots.Down);
        yield return overlay.TimeToRead(1.5f);
        var goal = map.ElementOf(cards.First()?.QProgress.Data.TokenArea);
        Focus(2, goal.Alive()?.RectTransform, PLACE_MARGIN, sPlaceOffset, GameTexts.UI("TUTORIAL_QUEST_QUESTLOC"), TextPivots.Up);
        yield return overlay.TimeToRead(1);
        yield return overlay.UntilAnyPress();
        overlay.FadeOut(disableAtTheEnd: true);
        LockMenu(false);
        Menu.CloseMenu(checkDifficultyOrGraphicsChanges: true);          // that press has done it
        yield return Rest(0.5f);
    }

    private static void Focus(int box, UiRect? target, float margin, Vector3 offset, string text, TextPivots side)
    {
        if (target && Menu.IsOpen) Menu.TutorialOverlay.Focus(box, target, margin, offset, text, side);
    }

    private static void LockMenu(bool isLocked)
    {
        Menu.GetModule<MapModule>().SetLock(isLocked);
        Menu.GetModule<QuestModule>().SetLock(isLocked);
        Menu.GetModule<TabHolderModule>().SetLock(isLocked);
    }

    private IEnumerator<Wait> ExplainTracker()
    {
        Hud.SetBagEnabled(false);
        Overlay.Clear();
        Overlay.FadeIn();
        Tracker.SlideIn();
        yield return Rest(0.5f);
        Overlay.Focus(0, Tracker.Container, TRACKER_MARGIN, sTrackerOffset, GameTexts.UI("TUTORIAL_QUEST_TRACK"), TextPivots.Up);
        mAsksAt = Clock.Now + TIME_TO_READ;
        if (QuestSystemManager.ActiveQuests.Count > 1 && Tracker.IsRunning) yield return Wait.For(Run(PractiseSwitching()));
        if (Tracker.IsRunning) yield return Wait.For(Run(PractiseToggling()));       // it may be switched off in the settings
        ShowFirstTrail();
        MarkSeen(GameState.TutorialIDs.Quest);
        yield return Rest(0.4f);
        Overlay.HideBigText(animated: true);
        yield return Rest(0.35f);
        Hud.SetBagEnabled(true);
        Overlay.FadeOut(disableAtTheEnd: true);
    }

    /// <summary>Whoever clicks faster than the lesson goes on leaves another quest there, or none.</summary>
    private void ShowFirstTrail()
    {
        Tracker.SlideIn();
        if (GameStateManager.ActiveGameState!.TrackedQuest != _firstTrail) Tracker.TrySetTrackerTo(_firstTrail);
    }

    private IEnumerator<Wait> PractiseSwitching()
    {
        Tracker.SetLock(false, true);
        Tracker.EventSwitched += Count;
        yield return Wait.For(Run(Practise("TUTORIAL_QUEST_SWITCH", Tracker.ButtonNextQuestObj, Commands.ARROW_DOWN, Commands.ARROW_UP, () => Tracker.TrySetTrackerToNextQuest(), () => Tracker.TrySetTrackerTo(_firstTrail))));
        Tracker.EventSwitched -= Count;
        ShowFirstTrail();
        yield return Rest(0.5f);
        Overlay.HideBigText(animated: true);
        yield return Rest(0.5f);
    }

    private IEnumerator<Wait> PractiseToggling()
    {
        Tracker.SetLock(true, false);
        Tracker.EventToggled += Count;
        yield return Wait.For(Run(Practise("TUTORIAL_QUEST_TOGGLE", Tracker.ButtonObj, Commands.ARROW_LEFT, Commands.ARROW_RIGHT, Tracker.TryToggleTrackerVisibility, Tracker.TryToggleTrackerVisibility)));
        Tracker.EventToggled -= Count;
    }

    /// <summary>The player does it once, sees what it does, and then the tracker goes back by itself. Whoever taps before he is asked has begun.</summary>
    /// <param name="button">What he clicks or taps for it.</param>
    /// <param name="act">The keys for menus and confirming do it too, so that nobody has to search.</param>
    /// <param name="undo">What it was before comes back.</param>
    private IEnumerator<Wait> Practise(string key, SceneObject button, string oneCommand, string otherCommand, Action act, Action undo)
    {
        mRepeated = 0;
        yield return Wait.Until(() => mRepeated > 0 || Clock.Now >= mAsksAt || PressGuard.IsAnythingPressed);
        Overlay.Focus(0, button.Find<UiRect>()!, BUTTON_MARGIN, default, "", TextPivots.Up);
        KeepWritten(Write);
        Overlay.ShowBigText(sBigTextPlace, animated: true);
        for (int written = 0; mRepeated < REPETITIONS;)
        {
            yield return Wait.Frame;
            if (written != mRepeated) Write();
            written = mRepeated;
            bool goesBack = mRepeated > 0 && Clock.Now >= mRepeatedAt + GOES_BACK_AFTER;
            if (goesBack) undo();
            else if (IsPressed(Commands.ESCAPE_COMMAND) || IsPressed(Commands.COMMIT_COMMAND)) act();
            else Tracker.TestCommands();
        }
        KeepWritten(null);
        Tracker.SetLock(true, true);

        void Write()
        {
            string text = ByDevice(key, $"{CommandHint.Of(oneCommand)} / {CommandHint.Of(otherCommand)} {GameTexts.UI($"{key}_GAMEPAD")}");
            Overlay.WriteToBigText(mRepeated == 0 ? text : $"{text} {QuestTracker_Task.Checkbox(isTicked: true)}", TextAlign.Left);      // an empty box would look like what to tap
        }
    }

    private void Count()
    {
        mRepeatedAt = Clock.Now;
        if (++mRepeated == 1) AudioManager.Play(AudioID.Interface_Quest_Update);                 // that was it: what follows only puts it back
    }

    private static bool IsPressed(string command) => ControllerManager.TestCommandDown(command);

    /// <param name="withKeys">For gamepads, and for players who leave the mouse alone.</param>
    private static string ByDevice(string key, string withKeys) => LastInputOrigin.Instance.LastInput switch
    {
        LastInputOrigin.eInputOrigin.Touch => GameTexts.UI($"{key}_TOUCH"),
        LastInputOrigin.eInputOrigin.Mouse when LastInputOrigin.Instance.AimsWithPointer => GameTexts.UI($"{key}_MOUSE"),
        _ => withKeys,
    };
}
