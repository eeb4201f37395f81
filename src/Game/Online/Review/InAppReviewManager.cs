/// <summary>Asks the player for a rating: on the title after the ending, and at the triggers in levels, until he rates or declines.</summary>
public static class InAppReviewManager
{
    // Stored settings; being there is what counts.
    public const string PLAYER_PREFS_REVIEW_DONE_KEY = "InAppReviewDone";
    public const string PLAYER_PREFS_GAME_FINISHED_KEY = "GameFinished";

    private const string REMIND = "INAPP_REVIEW_OPTION_REMIND", NO_THANKS = "INAPP_REVIEW_OPTION_NO_THANKS", RATE = "INAPP_REVIEW_OPTION_RATE";

    /// <summary>Until he has rated or declined, and only if there is a page on which he can rate.</summary>
    public static bool CanAsk => OnlineServices.ReviewAddress is not null && !GetReviewDone();

    /// <summary>Whatever was answered before.</summary>
    public static void ShowReviewPopup() => InAppReviewView.Instance.OpenView(GameTexts.UI("INAPP_REVIEW_TITLE"), GameTexts.UI("INAPP_REVIEW_MESSAGE"),
        GameTexts.UI(REMIND), Remind, GameTexts.UI(NO_THANKS), Decline, GameTexts.UI(RATE), Rate, returnCallFirstButtonAction: true);

    /// <summary>Once for each time that the ending was seen.</summary>
    public static void AskAfterEnding()
    {
        if (!GetGameFinished() || !CanAsk) return;
        ShowReviewPopup();
        SetGameFinished(false);
    }

    private static void Remind() => LogAnswer(REMIND);

    private static void Decline()
    {
        LogAnswer(NO_THANKS);
        SetReviewDone(true);
    }

    private static void Rate()
    {
        LogAnswer(RATE);
        SetReviewDone(true);
        GooglePlayGamesManager.AskForReview();
    }

    private static void LogAnswer(string key) => Log.Info($"<color=yellow><b>{key}</b></color>");

    /// <summary>On this machine, or in this game on another one.</summary>
    public static bool GetReviewDone() => World.Current.Settings.Has(PLAYER_PREFS_REVIEW_DONE_KEY) || GameStateManager.ActiveGameState is { hasDoneReview: true };

    public static void SetReviewDone(bool done)
    {
        Store(PLAYER_PREFS_REVIEW_DONE_KEY, done);
        if (GameStateManager.ActiveGameState is { } game) (game.hasDoneReview, game.HasChanged) = (done, true);
    }

    public static bool GetGameFinished() => World.Current.Settings.Has(PLAYER_PREFS_GAME_FINISHED_KEY);
    public static void SetGameFinished(bool finished) => Store(PLAYER_PREFS_GAME_FINISHED_KEY, finished);

    private static void Store(string key, bool isSet)
    {
        if (isSet) World.Current.Settings.Set(key, 1);
        else World.Current.Settings.Delete(key);
        World.Current.Settings.Flush();                          // the player must not be asked again because the game was killed
    }
}

/// <summary>The box that asks for a rating.</summary>
public sealed class InAppReviewView : QuestionBox<InAppReviewView>;

/// <summary>Asks for a rating when the hero steps in; once for each visit of its scene.</summary>
public sealed class InAppReviewTrigger : Behaviour
{
    protected override void OnCreated() => Object.Active = InAppReviewManager.CanAsk;

    protected override void OnTriggerEntered(Touch touch)
    {
        if (touch.Other.Hero() is null) return;
        Object.Active = false;
        InAppReviewManager.ShowReviewPopup();
    }
}
