using static FocusUtils;

/// <summary>With the first quest of the camp: the quest log, the marks on the map, and the tracker.</summary>
public sealed class Level_Camp : AbstractLesson
{
    private const int REPETITIONS = 2;
    private const float BAG_MARGIN = -20, CARD_MARGIN = 30, PLACE_MARGIN = 40, TRACKER_MARGIN = 40;         // canvas units
    private static readonly Vector3 sBagOffset = new(-10, -10, 0), sTrackerOffset = new(0, 20, 0);
    private static readonly Vector2 sBigTextPlace = new(0, 200);

    [Content("the lesson comes when it has begun")] private QuestData _firstTrail = null!;

    private bool mHasBegun;
    private int mRepeated;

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
        mHasBegun = true;
        Hero.InputLock.SetLock(this, true);
        Tracker.SetLock(true, true);
        yield return Wait.Seconds(delay);
        yield return UntilNothingIsShown;
        yield return Wait.For(Run(OpenBag()));
        yield return Wait.For(Run(ExplainLog()));
        yield return Wait.For(Run(ExplainTracker()));
        mHasBegun = false;
        yield return Wait.Seconds(1);
        ConfirmationView.Instance.OpenView(GameTexts.UI("TUTORIAL_TRACKER_PROMPTHEADER"), GameTexts.UI("TUTORIAL_TRACKER_PROMPTMESSAGE"), GameTexts.UI("BUTTON_OK"), null, true);
    }

    private IEnumerator<Wait> OpenBag()
    {
        Overlay.Clear();
        Overlay.FadeIn();
        yield return Wait.Seconds(0.5f);
        Overlay.Focus(0, Hud.InventoryButton, BAG_MARGIN, sBagOffset, "");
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
        yield return Wait.Seconds(0.5f);
        overlay.Clear();
        overlay.FadeIn();
        yield return Wait.Seconds(1);
        string pad = LastInputOrigin.IsGamepad() ? $"{CommandHint.Of(GamepadControlType.DpadDown)} " : "";
        Focus(0, cards.First()?.RectTrans, CARD_MARGIN, pad + GameTexts.UI("TUTORIAL_QUEST_SELECT"), TextPivots.Up);
        yield return Wait.Seconds(1.5f);
        Focus(1, map.ElementOf(AreaData.CurrentArea())?.RectTransform, PLACE_MARGIN, GameTexts.UI("TUTORIAL_QUEST_PLAYERLOC"), TextPivots.Down);
        yield return Wait.Seconds(1.5f);
        var goal = map.ElementOf(cards.First()?.QProgress.Data.FirstArea)?.Token;
        Focus(2, goal.Alive()?.Find<UiRect>(), PLACE_MARGIN, GameTexts.UI("TUTORIAL_QUEST_QUESTLOC"), TextPivots.Up);
        yield return Wait.Seconds(1);
        yield return AbstractFocus.UntilAnyPress();
        overlay.FadeOut(disableAtTheEnd: true);
        LockMenu(false);
        yield return Wait.Until(static () => !Menu.IsOpen);
        yield return Wait.Seconds(0.5f);
    }

    private static void Focus(int box, UiRect? target, float margin, string text, TextPivots side)
    {
        if (target && Menu.IsOpen) Menu.TutorialOverlay.Focus(box, target, margin, default, text, side);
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
        yield return Wait.Seconds(0.5f);
        Overlay.Focus(0, Tracker.Container, TRACKER_MARGIN, sTrackerOffset, GameTexts.UI("TUTORIAL_QUEST_TRACK"), TextPivots.Up);
        yield return Wait.Seconds(0.5f);
        if (QuestSystemManager.ActiveQuests.Count > 1 && Tracker.IsRunning) yield return Wait.For(Run(PractiseSwitching()));
        if (Tracker.IsRunning) yield return Wait.For(Run(PractiseToggling()));       // it may be switched off in the settings
        Hero.InputLock.SetLock(this, false);
        MarkSeen(GameState.TutorialIDs.Quest);
        yield return Wait.Seconds(0.4f);
        Overlay.HideBigText(animated: true);
        yield return Wait.Seconds(0.35f);
        Hud.SetBagEnabled(true);
        Overlay.FadeOut(disableAtTheEnd: true);
    }

    private IEnumerator<Wait> PractiseSwitching()
    {
        Tracker.SetLock(false, true);
        Tracker.EventSwitched += Count;
        yield return Wait.For(Run(Practise("TUTORIAL_QUEST_SWITCH", Commands.ARROW_DOWN, Commands.ARROW_UP, () => Tracker.TrySetTrackerToNextQuest())));
        Tracker.EventSwitched -= Count;
        yield return Wait.Seconds(0.5f);
        Overlay.HideBigText(animated: true);
        yield return Wait.Seconds(0.5f);
    }

    private IEnumerator<Wait> PractiseToggling()
    {
        Tracker.SetLock(false, false);
        Tracker.EventToggled += Count;
        yield return Wait.For(Run(Practise("TUTORIAL_QUEST_TOGGLE", Commands.ARROW_LEFT, Commands.ARROW_RIGHT, Tracker.TryToggleTrackerVisibility)));
        Tracker.EventToggled -= Count;
    }

    /// <param name="act">The key for menus does it, too.</param>
    private IEnumerator<Wait> Practise(string key, string oneCommand, string otherCommand, Action act)
    {
        mRepeated = 0;
        KeepWritten(Write);
        Overlay.ShowBigText(sBigTextPlace, animated: true);
        while (mRepeated < REPETITIONS)
        {
            int done = mRepeated;
            yield return Wait.Frame;
            if (ControllerManager.TestCommandDown(Commands.ESCAPE_COMMAND)) act();
            else Tracker.TestCommands();
            if (mRepeated > done) Write();
        }
        KeepWritten(null);

        void Write()
        {
            string text = ByDevice(key, $"{CommandHint.Of(oneCommand)} / {CommandHint.Of(otherCommand)} {GameTexts.UI($"{key}_GAMEPAD")}");
            Overlay.WriteToBigText($"{QuestTracker_Task.Checkbox(mRepeated >= REPETITIONS)} {text}", TextAlign.Middle);
        }
    }

    private void Count()
    {
        if (++mRepeated >= REPETITIONS) AudioManager.Play(AudioID.Interface_Quest_Update);
    }

    private static string ByDevice(string key, string onGamepad) => LastInputOrigin.Instance.LastInput switch
    {
        LastInputOrigin.eInputOrigin.Touch => GameTexts.UI($"{key}_TOUCH"),
        LastInputOrigin.eInputOrigin.Mouse => GameTexts.UI($"{key}_MOUSE"),
        _ => onGamepad,
    };
}
