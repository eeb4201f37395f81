using vorel.Corvane.Characters;

/// <summary>
/// Brings the game up. The first scene that holds it does that, before any other object of that scene; in all later ones it does nothing.
/// </summary>
public sealed class StartScript : Behaviour
{
    private static bool sIsInitialized;

    static StartScript() => ProcessState.OnReset(() => sIsInitialized = false);

    protected override void OnCreated()
    {
        if (sIsInitialized) return;
        sIsInitialized = true;
        BeginFoundation();
        BeginScenes();
        BeginManagers();
        BeginScreens();
    }

    // Pooled templates are copied before schedulers, controls and layers exist: what they do when they are created must not need those.
    private static void BeginFoundation()
    {
        InputDeviceInitializer.Initialize();
        PoolInitializer.GeneratePools();
        GameTimeScheduler.Create();
        NextFrameScheduler.Create();
        CodeAnimationManager.Initialize();
        OverallPausableBehaviourGroup.Create();
        ControllerManager.AddController(new InputDeviceController());
    }

    private static void BeginScenes()
    {
        GameHost.CreateLayers();
        LoadingManager.Initialize(ShowLoadingView, ShowLoadingView, Constants.LOADING_FORCED_TIME);
        LoadingManager.SetCanReleaseLoadingFunc(() => !AudioManager.IsThereAnyLoadingPending());
    }

    private static LoadingView? ShowLoadingView()
    {
        var view = PoolManager.Instance.PopWithoutPoolElement<LoadingView>();
        view.Alive()?.Show();
        return view;
    }

    private static BlackLoadingView? ShowLoadingView(string alias)
    {
        if (alias != BlackLoadingView.ALIAS) return null;
        var view = PoolManager.Instance.PopWithoutPoolElement<BlackLoadingView>();
        view.Alive()?.Show();
        return view;
    }

    private static void BeginManagers()
    {
        AudioManager.Initialize();
        _ = LastInputOrigin.Instance;                            // begins to watch
        JoystickSensitivity.Initialize();
        DropItemManager.Initialize();
        SpawnerManager.Initialize();
        DialogManager.Initialize();
        QuestStatus.Initialize();
        QuestSystemManager.Initialize();
        Fight.Initialize();
        GameStateManager.KeepsProgressWhenLeaving = HasProgress;
    }

    /// <summary>Whoever quits in a film or while the hero dies keeps only the last save.</summary>
    private static bool HasProgress() => MainCharacter.Instance.Alive() is { IsDead: false };

    private static void BeginScreens()
    {
        ConfirmationView.Initialize();
        InAppReviewView.Initialize();
        ErrorMessageView.Initialize();
        GameStateManager.EvtSaveFailed += ErrorMessageManager.ShowSaveFailure;
        ChooseItemView.Initialize();
        TournamentCategoryAndPrizeView.Initialize();
        TournamentRankingPreviewView.Initialize();
        TournamentTradeFishesView.Initialize();
        TournamentFinalResultsView.Initialize();
        TournamentSubmitView.Initialize();
        WaitingServerResponseView.Initialize();
        ViewLoader.LoadView(ViewsNames.PlayerMenuView);
        OnScreenController.Create();
        PoolManager.Instance.PopWithoutPoolElement<FadeSimple>();
        ViewLoader.LoadView(ViewsNames.NewQuestView);
        ViewLoader.LoadView(ViewsNames.ChallengePortalView);
        AchievementManager.Authenticate(null);
        GameCenterAccessPoint.Initialize();
        EnchantmentManager.Instance.Initialize();
    }
}
