/// <summary>The screens that are made from a template of their name. Content and code know them by these numbers.</summary>
public enum ViewsNames
{
    LevelIntroView = 0,
    BossFightIntroView = 4,
    PleaseWaitView = 10,
    DialogView = 12,
    PlayerMenuView = 13,
    NewItemView = 16,
    CheckpointView = 17,
    NewQuestView = 19,
    ConfirmationView = 20,
    InAppReviewView = 21,
    ErrorMessageView = 22,
    ChallengePortalView = 24,
    ChooseItemView = 25,
    TournamentCategoryAndPrizeView = 26,
    TournamentRankingPreviewView = 29,
    TournamentTradeFishesView = 30,
    TournamentFinalResultsView = 31,
    TournamentSubmitView = 33,
    WaitingServerResponseView = 34,
}

/// <summary>Makes screens. It keeps none: those that live as long as the game see to that themselves.</summary>
public static class ViewLoader
{
    private const string VIEWS_PATH = "Prefabs/Views/";

    public static SceneObject LoadView(ViewsNames view) => World.Current.Content.Template(VIEWS_PATH + view).Copy();

    /// <summary>Templates are in memory from the start on, so the callback comes inside the call.</summary>
    public static void LoadViewAsync(ViewsNames view, Action<SceneObject> callback) => callback(LoadView(view));
}
