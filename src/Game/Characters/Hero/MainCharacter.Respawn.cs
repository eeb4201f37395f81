namespace vorel.Corvane.Characters;

// What the hero learns when he starts in a level: what he has lost to the rival, and how yesterday's tournament went.
public sealed partial class MainCharacter
{
    private const float CHECK_IF_FREE = 0.5f;                    // seconds

    private static bool sHasDiedToDaved;

    /// <summary>He stands there, and the HUD is shown: time for a dialog or a box.</summary>
    public bool IsFreeForNews => StateMachine.CurrentState is VudOverState_Idle && OnScreenController.IsShowing;

    private void WhenFree(Action tell)
    {
        SchedulePayload? check = null;
        check = Every(CHECK_IF_FREE, () =>
        {
            if (!IsFreeForNews) return;
            check!.Stop();
            tell();
        });
    }

    // ---- the rival takes a chum and the best fish

    public void CheckIfDiedToDaved()
    {
        if (!sHasDiedToDaved) return;
        sHasDiedToDaved = false;
        WhenFree(LoseToDaved);
    }

    private static void LoseToDaved()
    {
        var chum = (InventoryManager.PlayerInventory ?? []).Find(entry => entry is { Item: Item_Chum, Amount: > 0 })?.Item;
        var fish = TournamentManager.GetCatch().First()?.Item;
        if (chum is not null) InventoryManager.LoseItem(chum, 1);
        if (fish is not null) InventoryManager.LoseItem(fish, 1);
        if (chum is null && fish is null) return;
        string loss = chum is null ? "FISH" : fish is null ? "CHUM" : "FISH_CHUM";
        DialogManager.StartDialog([new($"COMPANION_DEAD_BY_DAVED_{loss}", typeof(NPC_Companion))], LocalizationSheets.Other);
    }

    // ---- the tournament's prize

    /// <summary>Answers that come after this hero's scene are dropped: the next hero asks again.</summary>
    public void CheckTournamentPrize()
    {
        if (GameStateManager.ActiveGameState is not { } game) return;
        if (game.tournamentPrizeSpecialCoins > 0) WhenFree(StartPrizeQuest);     // an earlier visit ended before it was paid
        if (!LeaderboardSign.Instance && !(game.needToCheckForTournamentPrize && game.lastTournamentDate == WallClock.UtcNow.Date)) return;
        TournamentManager.GetTournamentFirstPlaceAndPlayerData(results =>
        {
            if (!this) return;
            LeaderboardSign.Instance.Alive()?.Configure(results);
            if (game.needToCheckForTournamentPrize && results.IsComplete)        // a failed read is no defeat
                LeaderboardsManager.GetCurrentTournamentEndDate(endDate => DecidePrize(results, endDate));
        });
    }

    private void DecidePrize(TournamentFirstPlaceAndPlayerData results, DateTime? endDate)
    {
        var game = GameStateManager.ActiveGameState;
        if (!this || game is not { needToCheckForTournamentPrize: true } || game.lastTournamentDate != endDate?.Date.AddDays(-1)) return;
        game.needToCheckForTournamentPrize = false;
        game.HasChanged = true;
        if (!results.HasPlayerWon)
        {
            TellTournamentIsOver();
            return;
        }
        TournamentManager.SetPrizeAside(results);
        WhenFree(StartPrizeQuest);
    }

    private static void StartPrizeQuest()
    {
        var (game, quest) = (GameStateManager.ActiveGameState!, TournamentData.Instance.PrizeQuest);
        if (game.tournamentPrizeSpecialCoins == 0) return;
        game.CompletedQuests.Remove(quest);
        QuestSystemManager.StartQuest(quest);
    }

    private static void TellTournamentIsOver() => ConfirmationView.Instance.OpenView(
        GameTexts.UI("TOURNAMENT_POPUP_TITLE"), GameTexts.UI("TOURNAMENT_LAST_IS_OVER"), GameTexts.UI("BUTTON_OK"), null, returnCallFirstButtonAction: true);
}
