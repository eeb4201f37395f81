using vorel.Corvane.Characters;

// The prize of the previous tournament: asked for when the hero starts in a level, and paid by the host in a quest.
public static partial class TournamentManager
{
    /// <summary>Fills the leaderboard's sign, too. Answers that come after this hero's scene are dropped: the next hero asks again.</summary>
    public static void CheckPrize(MainCharacter hero)
    {
        if (GameStateManager.ActiveGameState is not { } game) return;
        if (game.tournamentPrizeSpecialCoins > 0) hero.WhenFreeForNews(StartPrizeQuest);     // an earlier visit ended before it was paid
        if (!LeaderboardSign.Instance && !(game.needToCheckForTournamentPrize && game.lastTournamentDate == WallClock.UtcNow.Date)) return;
        GetTournamentFirstPlaceAndPlayerData(results =>
        {
            if (!hero) return;
            LeaderboardSign.Instance.Alive()?.Configure(results);
            if (game.needToCheckForTournamentPrize && results.IsComplete)        // a failed read is no defeat
                LeaderboardsManager.GetCurrentTournamentEndDate(endDate => DecidePrize(hero, results, endDate));
        });
    }

    private static void DecidePrize(MainCharacter hero, TournamentFirstPlaceAndPlayerData results, DateTime? endDate)
    {
        var game = GameStateManager.ActiveGameState;
        if (!hero || game is not { needToCheckForTournamentPrize: true } || game.lastTournamentDate != endDate?.Date.AddDays(-1)) return;
        game.needToCheckForTournamentPrize = false;
        game.HasChanged = true;
        if (!results.HasPlayerWon)
        {
            TellTournamentIsOver();
            return;
        }
        SetPrizeAside(results);
        hero.WhenFreeForNews(StartPrizeQuest);
    }

    /// <summary>It waits in the saved game until the host pays it.</summary>
    public static void SetPrizeAside(TournamentFirstPlaceAndPlayerData results)
    {
        int stage = results.LastTournamentStage;
        if (FindToken(stage) is { } token) Game.tournamentPrizeItems.Add(new(token, TOURNAMENT_PRIZE_TOKENS[stage - 1]));
        Game.tournamentPrizeSpecialCoins += TOURNAMENT_PRIZE_COINS[stage - 1];
        Game.tournamentPrizeData = [new() { rank = results.FirstPlacePosition, name = results.FirstPlaceName, score = results.FirstPlaceScore, tournamentStage = stage }];
        Game.HasChanged = true;
    }

    private static void StartPrizeQuest()
    {
        var quest = TournamentData.Instance.PrizeQuest;
        if (Game.tournamentPrizeSpecialCoins == 0) return;
        Game.CompletedQuests.Remove(quest);
        QuestSystemManager.StartQuest(quest);
    }

    private static void TellTournamentIsOver() => ConfirmationView.Instance.OpenView(
        GameTexts.UI("TOURNAMENT_POPUP_TITLE"), GameTexts.UI("TOURNAMENT_LAST_IS_OVER"), GameTexts.UI("BUTTON_OK"), null, returnCallFirstButtonAction: true);
}
