using vorel.Corvane.Props;
using static ControllerHUD;
using static vorel.Corvane.Props.ScriptedSequence;

/// <summary>The first scene: eight quests, each begun by the end of the one before.</summary>
public sealed partial class Level_Tutorial : AbstractLesson
{
    private const float STUCK_FOR = 1.5f;                // seconds until the companion says how to get out
    private const char SPAWN_AFTER_THE_RING = 'C';

    [Content] private QuestData _walkTutorial = null!, _comboTutorial = null!, _walkToRoll1 = null!, _roll1Tutorial = null!;
    [Content] private QuestData _walkToRoll2 = null!, _roll2Tutorial = null!, _killSlugQuest = null!, _hookTutorial = null!;
    [Content("of the sheet Quest")] private DialogProperties[] _firstDialog = [], _beginComboDialog = [], _beginRoll1Dialog = [], _roll1StuckDialog = [];
    [Content("leaves after his first words")] private SceneObject _npcMaster = null!;
    [Content] private Dummy _tutorialDummy = null!;
    [Content("opens when the dummy is beaten")] private Puzzle_Gate _comboGate = null!;

    /// <param name="Begin">When the quest before it ends.</param>
    /// <param name="Resume">When the scene starts and this is the first quest that is not completed.</param>
    private sealed record Step(QuestData Quest, Action Begin, Action Resume);

    private Step[] mSteps = [];
    private int mStep;

    public override bool IsTeaching => mStep >= 0 && mStep < mSteps.Length && IsRunningQuest(mSteps[mStep].Quest);

    protected override void OnFirstFrame()
    {
        mSteps =
        [
            new(_walkTutorial, LetWalk, LetWalk),
            new(_comboTutorial, () => Run(BeginComboTutorial()), ArmDummy),
            new(_walkToRoll1, () => Run(BeginWalkToRoll1()), () => QuestSystemManager.StartQuest(_walkToRoll1)),
            new(_roll1Tutorial, () => Run(BeginRoll1Tutorial()), () => QuestSystemManager.StartQuest(_roll1Tutorial)),
            new(_walkToRoll2, BeginWalkToRoll2, BeginWalkToRoll2),
            new(_roll2Tutorial, () => Run(BeginRoll2Tutorial()), () => mWhenLockedIn = () => Run(BeginRoll2Tutorial())),
            new(_killSlugQuest, BeginKillSlugQuest, () => mWhenLockedIn = BeginKillSlugQuest),
            new(_hookTutorial, BeginHookTutorial, BeginHookTutorial),
        ];
        mStep = Array.FindIndex(mSteps, step => !IsCompleted(step.Quest));
        PrepareRing();
        HideWhatIsNotTaughtYet();
        if (IsCompleted(_comboTutorial)) _comboGate.ObjectProgression.Alive()?.CompleteProgress();        // the player left before the gate had opened
        if (mStep < 0) return;
        if (!IsCompleted(_roll1Tutorial)) Hero.StateMachine.OnStateDidChange += TryStuckDialog;
        QuestSystemManager.EvtAnyQuestUpdated += OnQuestUpdated;
        if (IsAhead(_walkTutorial)) Find<Level>()!.IntroView!.Closed += _ => OnIntroClosed();
        else Run(Resume(mSteps[mStep]));
    }

    protected override void OnDestroyed()
    {
        QuestSystemManager.EvtAnyQuestUpdated -= OnQuestUpdated;
        if (mIsAsking) TimeScalePauseManager.Instance.Resume(this);
        if (!Hud) return;
        foreach (var hint in Enum.GetValues<HudTutorialIds>()) ShowHint(hint, false);
        // The HUD outlives the scene.
        Hud.MobileWalkStick.Active = Hud.MobileAttackButton.Active = Hud.MobileRollButton.Active = true;
    }

    private void HideWhatIsNotTaughtYet()
    {
        if (IsAhead(_walkTutorial))
        {
            Hero.InputLock.SetLock(this, true);
            Hud.MobileWalkStick.Active = false;
        }
        if (IsAhead(_comboTutorial)) Hud.MobileAttackButton.Active = false;
        if (IsAhead(_walkToRoll1)) Hud.MobileRollButton.Active = false;
        if (IsAhead(_killSlugQuest)) Hud.HideMiniMap(this);
    }

    private static bool IsAhead(QuestData quest) => quest.GetQuestState() < QuestStates.Running;

    private IEnumerator<Wait> Resume(Step step)
    {
        yield return UntilNothingIsShown;
        if (step == mSteps[mStep]) step.Resume();
    }

    private void OnQuestUpdated(QuestProgress progress)
    {
        if (mStep + 1 < mSteps.Length && progress.Data == mSteps[mStep].Quest && progress.IsQuestComplete()) mSteps[++mStep].Begin();
    }

    // ---- walking

    private void OnIntroClosed()
    {
        if (IsAhead(_walkTutorial)) Run(BeginWalk());
        else if (IsRunningQuest(_walkTutorial)) LetWalk();
        else ReleaseHero(this);
    }

    private IEnumerator<Wait> BeginWalk()
    {
        yield return SayUntilLastLine(_firstDialog);
        TakeControl(this);
        yield return Wait.Seconds(0.25f);
        bool isLightAgain = false;
        Fade(AbstractFadeView.Mode.FadeIn, () =>
        {
            _npcMaster.Active = false;
            Fade(AbstractFadeView.Mode.FadeOut, () => isLightAgain = true);
        });
        yield return Wait.Until(() => isLightAgain);
        yield return Wait.Seconds(1);
        OnScreenController.ShowStacked(this);
        QuestSystemManager.StartQuest(_walkTutorial);
        _npcMaster.Active = false;                       // news of a quest has brought him back
        yield return UntilNothingIsShown;
        LetWalk();
    }

    private void Fade(AbstractFadeView.Mode mode, Action then)
    {
        if (AbstractFadeView.CreateAndShow<BlackFadeView>(mode, withSaveSymbol: false) is not { } fade) then();
        else fade.FadeEnded += () => { if (this) then(); };
    }

    private void LetWalk()
    {
        _npcMaster.Active = false;
        ReleaseHero(this);
        ShowHint(HudTutorialIds.Movement, true);
        QuestTracker.Instance.SlideIn();
    }

    // ---- the dummy and its gate

    private IEnumerator<Wait> BeginComboTutorial()
    {
        ShowHint(HudTutorialIds.Movement, false);
        yield return SayUntilLastLine(_beginComboDialog);
        ArmDummy();
    }

    private void ArmDummy()
    {
        QuestSystemManager.StartQuest(_comboTutorial);
        ShowHint(HudTutorialIds.Attack, true);
        _tutorialDummy.EventReceivedLastSlash += OnDummyWasHitByLastSlash;
        PointAt(_tutorialDummy, TinyFlyingFish.eBalloonIconTypes.Sword);
    }

    private void OnDummyWasHitByLastSlash()
    {
        _tutorialDummy.EventReceivedLastSlash -= OnDummyWasHitByLastSlash;
        StopPointing();
        Advance(_comboTutorial);
    }

    private IEnumerator<Wait> BeginWalkToRoll1()
    {
        TakeControl(this);
        ShowHint(HudTutorialIds.Attack, false);
        yield return Wait.Seconds(1);
        GiveControlBack(this);
        _comboGate.GateCameraMovementFinished += OnGateShown;
        _comboGate.ForceAnimatedOpen();
        _comboGate.ObjectProgression.Alive()?.CompleteProgress();
    }

    private void OnGateShown()
    {
        _comboGate.GateCameraMovementFinished -= OnGateShown;
        QuestSystemManager.StartQuest(_walkToRoll1);
    }

    // ---- the vines

    private IEnumerator<Wait> BeginRoll1Tutorial()
    {
        yield return SayUntilLastLine(_beginRoll1Dialog);
        QuestSystemManager.StartQuest(_roll1Tutorial);
    }

    private void TryStuckDialog(CharacterStateMachine machine, AbstractCharacterStateDataPack? pack)
    {
        if (machine.CurrentState is not VudOverState_ImmobilizedVine) return;
        machine.OnStateDidChange -= TryStuckDialog;
        Run(ExplainVines());
    }

    private IEnumerator<Wait> ExplainVines()
    {
        Hero.InputLock.SetLock(this, true);
        yield return Wait.Seconds(STUCK_FOR);
        yield return SayUntilLastLine(_roll1StuckDialog);
        Hero.InputLock.SetLock(this, false);
        ShowHint(HudTutorialIds.Roll, !IsCompleted(_roll1Tutorial));
    }

    private void BeginWalkToRoll2()
    {
        Hero.StateMachine.OnStateDidChange -= TryStuckDialog;
        Hero.CancelCompanionOnHead();
        MarkSeen(GameState.TutorialIDs.Roll1);
        QuestSystemManager.StartQuest(_walkToRoll2);
        ShowHint(HudTutorialIds.Roll, false);
        Hud.MobileRollButton.Active = true;              // also for one who was never caught
    }

    // ---- the hook

    private void BeginHookTutorial()
    {
        Hero.LifeChanged -= CheckIfAlmostDying;
        mPrompt?.Stop();
        MarkSeen(GameState.TutorialIDs.Roll2);
        QuestSystemManager.StartQuest(_hookTutorial);
        GameStateManager.ActiveGameState!.SetLastSpawn(AreaData.CurrentArea(), SPAWN_AFTER_THE_RING);
    }
}
