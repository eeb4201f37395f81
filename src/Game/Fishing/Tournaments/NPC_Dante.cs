using static BalloonStatesData;

/// <summary>The host of the tournament. He asks the backend what day it is, and then enters the hero, reminds him, or takes his catch.</summary>
public sealed class NPC_Dante : AbstractNPC_Interactable
{
    /// <summary>The choice of <see cref="TournamentTradeFishesView"/>, which he doesn't offer now.</summary>
    public enum OptionType { BestFishes, WorstFishes }

    public const int BEST_FISH_AMOUNT = 2, WORST_FISH_AMOUNT = 6;

    [Content("one of them is given for entering")] private AbstractItem[] _chums = [];
    [Content("is held up for the award for taking part")] private AbstractItem _participationItem = null!;

    private DateTime mTournamentEndDate;                         // as the backend has told in this conversation

    private static GameState Game => GameStateManager.ActiveGameState!;
    private static TournamentData Tournament => TournamentData.Instance;
    private static WaitingServerResponseView Waiting => WaitingServerResponseView.Instance;

    public override bool TryPlayerInteracted()
    {
        // A prize is his task receiver's business, and its congratulations may just have begun.
        if (QuestSystemManager.IsQuestAlreadyRunning(Tournament.PrizeQuest) || DialogManager.IsDialogHappening) return true;
        Say("NPC_DANTE_DIALOG_WAIT_A_MOMENT", () => Waiting.AskEndDate(OnEndDate, WaitingServerResponseView.ShowNoAnswer));
        return true;
    }

    private void OnEndDate(DateTime? endDate)
    {
        if (endDate is null)
        {
            WaitingServerResponseView.ShowNoAnswer();
            return;
        }
        mTournamentEndDate = endDate.Value;
        bool isEntered = Game.tournamentStage > 0, isSameDay = Game.tournamentEndDate == endDate;
        if (!Game.metDante) Introduce();
        else if (!isEntered && isSameDay) Say("NPC_DANTE_DIALOG_COME_BACK_LATER");
        else if (!isEntered) Say("NPC_DANTE_DIALOG_ENTER_TOURNAMENT", OfferStages);
        else if (!isSameDay) Say("NPC_DANTE_DIALOG_TOURNAMENT_ENDED", EndWithAward);
        else if (Tournament.DeliveryQuests.Any(QuestSystemManager.IsQuestAlreadyRunning)) Say("NPC_DANTE_DIALOG_RETURN_WITH_FISHES", ShowCatch);
        else if (Tournament.HasStageQuestBegun(Game.tournamentStage)) Remind();
        else TellLocations(Game.tournamentStage);                // the game ended while he was entering the hero
    }

    public void StartUpdateSODialog() => Say("NPC_DANTE_DIALOG_9");

    public override void UpdateBalloon()
    {
        base.UpdateBalloon();
        bool canEnter = GameStateManager.ActiveGameState is { tournamentStage: 0 } game && game.lastTournamentDate != WallClock.UtcNow.Date.AddDays(1);
        Balloon.Alive()?.SetState(StateNames.GiveDailyTournament, canEnter);
    }

    // ---- entering

    private void Introduce()
    {
        Game.MarkDanteMet();
        Say([Line("NPC_DANTE_DIALOG_INTRO"), Line("NPC_DANTE_DIALOG_TUTORIAL_1")], OfferStages);
    }

    private void OfferStages() => TournamentCategoryAndPrizeView.Instance.OpenView(mTournamentEndDate,
        () => Say("NPC_DANTE_DIALOG_COME_BACK_TO_ENTER"), tier => Say("NPC_DANTE_DIALOG_CHUM_1", () => SortAndShowChumView(tier)));

    private void SortAndShowChumView(TournamentTier tier)
    {
        var chum = TournamentManager.DrawChum(mTournamentEndDate, _chums)!;
        InventoryManager.ReceiveItem(chum, 1);
        Tournament.ForgetStageQuests();
        TournamentManager.Enter(tier, mTournamentEndDate);
        HoldUp(new(chum, 1), () => TellLocations((int)tier + 1));
    }

    private void TellLocations(int stage)
    {
        List<DialogProperties> lines = [];
        AddLocation("NPC_DANTE_DIALOG_DAVED_LOCATION", Game.davedLocation);
        AddLocation("NPC_DANTE_DIALOG_RARE_FISH_LOCATION", Game.rareFishLocation);
        Say([.. lines, Line("NPC_DANTE_DIALOG_DELIVER_FISH_BEFORE_END")], () => Tournament.StartStageQuest(stage));

        void AddLocation(string key, List<string>? scenes)
        {
            if (scenes is { Count: > 0 }) lines.Add(Line(key, AreaData.FindAreaBySceneName(scenes[stage - 1])!.Name));
        }
    }

    private void Remind() => Say("NPC_DANTE_DIALOG_DELIVER_FISH_BEFORE_END");

    // ---- handing in

    private void ShowCatch() => TournamentSubmitView.Instance.OpenView(mTournamentEndDate, Remind, AskToSubmit);

    private void AskToSubmit() => ConfirmationView.Instance.OpenView(GameTexts.UI("TOURNAMENT_POPUP_TITLE"), GameTexts.UI("TOURNAMENT_POPUP_SUBMIT_TRADE"),
        GameTexts.UI("BUTTON_CANCEL"), Remind, GameTexts.UI("BUTTON_SUBMIT"), Submit, price: 0, returnCallFirstButtonAction: true, specialPrice: 0);

    /// <summary>The date is asked again first: a refused score doesn't tell an ended tournament from an error.</summary>
    private void Submit()
    {
        Waiting.OpenView(WaitingServerResponseView.ShowNoAnswer);
        LeaderboardsManager.GetCurrentTournamentEndDate(Waiting.WhileWaiting<DateTime?>(SendScore));
    }

    private void SendScore(DateTime? endDate)
    {
        if (endDate == Game.tournamentEndDate)
        {
            int score = TournamentManager.GetOverallScore(TournamentManager.GetCatch());
            LeaderboardsManager.SetScoresAndGetCurrentPlayerPosition(score, Game.tournamentStage, Waiting.WhileWaiting<TournamentRankData?>(OnScoreSent));
            return;
        }
        if (endDate is null) WaitingServerResponseView.ShowNoAnswer();
        else TournamentManager.ShowEndTournamentMessage();
        Waiting.CloseMenu();
    }

    private void OnScoreSent(TournamentRankData? receipt)
    {
        try
        {
            if (receipt is null)
            {
                WaitingServerResponseView.ShowNoAnswer();
                return;
            }
            Game.needToCheckForTournamentPrize = true;
            EndWithAward();
        }
        finally
        {
            Waiting.CloseMenu();                                 // whatever fails, the game goes on
        }
    }

    /// <summary>The award is paid with the end, so that no save holds the one without the other.</summary>
    private void EndWithAward()
    {
        int award = TournamentManager.TOURNAMENT_PARTICIPATION_PRIZE_COINS[Game.tournamentStage - 1];
        TournamentManager.End();
        InventoryManager.ReceiveSpecialCoin(award);
        HoldUp(new(_participationItem, award), () => Say("NPC_DANTE_DIALOG_COME_BACK_LATER", EndQuest));
    }

    /// <summary>A hero who was still fishing has nothing left to fish.</summary>
    private void EndQuest()
    {
        if (Tournament.DeliveryQuests.Any(QuestSystemManager.IsQuestAlreadyRunning)) Find<TaskReceiver_Dante>()!.TryToCompleteSubmitFishesQuest();
        else Tournament.FailStageQuest(Game.lastTournamentStage);
    }

    // ---- talking

    private static DialogProperties Line(string key, string inGap = "") => new(key, typeof(NPC_Dante), stringToReplace: inGap);

    internal void Say(string key, Action? then = null) => Say([Line(key)], then);

    private void Say(IReadOnlyList<DialogProperties> lines, Action? then)
    {
        DialogManager.StartDialog(lines, LocalizationSheets.NPCs, InteractableObject.HasDialogPause, then);
        UpdateBalloon();
        if (Balloon) Balloon.HideDuringDialog();
    }

    /// <param name="then">Runs when the item's window has gone, unless the scene has changed.</param>
    internal void HoldUp(ItemAmount item, Action then)
    {
        var popup = ControllerHUD.Instance.ItemPopup;
        popup.NewItem.RemovedTotally += OnRemoved;
        popup.ShowNewItemWindow(item.Item, item.Amount);

        void OnRemoved(NewItemView view)
        {
            view.RemovedTotally -= OnRemoved;
            if (this) then();
        }
    }

    protected override void OnAuthored(Action<string> complain)
    {
        base.OnAuthored(complain);
        if (_chums.Length == 0) complain("NPC_Dante needs at least one of chums");
        if (Find<TaskReceiver_Dante>() is null) complain("NPC_Dante needs a TaskReceiver_Dante beside it");
    }
}

public sealed class QuestGiver_Dante : AbstractQuestGiver_Interactable;

/// <summary>Pays the winner's prize. The task of handing in is done only when the host has sent the score.</summary>
public sealed class TaskReceiver_Dante : AbstractTaskReceiver
{
    [Content("is held up for the prize's special coins")] private AbstractItem _tournamentSpecialCoin = null!;

    private static GameState Game => GameStateManager.ActiveGameState!;
    private static TournamentData Tournament => TournamentData.Instance;
    private NPC_Dante Host => Find<NPC_Dante>()!;

    /// <summary>The prize goes first: the host takes no catch while it waits.</summary>
    public override bool IsTargetOf(TaskInteractData task) =>
        base.IsTargetOf(task) && (task.OwnerQuest == Tournament.PrizeQuest || !QuestSystemManager.IsQuestAlreadyRunning(Tournament.PrizeQuest));

    /// <summary>A delivery without a tournament is left over from a game that ended while the host was paying: it only needs ticking off.</summary>
    public override bool TryPlayerInteracted() => IsDeliveryDue && Game.tournamentStage > 0 ? Host.TryPlayerInteracted() : base.TryPlayerInteracted();

    private bool IsDeliveryDue => HasTaskToComplete(out var progress, out _) && Tournament.DeliveryQuests.Contains(progress.Data);

    public void TryToCompleteSubmitFishesQuest()
    {
        if (!IsDeliveryDue || !HasTaskToComplete(out var progress, out var task)) return;
        QuestSystemManager.IncrementTask(progress, task);
        HandleDialogViewDidClose(DialogManager.DialogView);
    }

    public override void UpdateBalloon() => Balloon.Alive()?.SetState(StateNames.CompleteDailyTournament, HasTaskToComplete(out _, out _));

    // ---- the prize

    protected override void InternalDialogViewDidClose()
    {
        if (Game.tournamentPrizeSpecialCoins > 0) Host.Say("NPC_DANTE_DIALOG_TOURNAMENT_CONGRATULATIONS", ShowResults);
    }

    private void ShowResults()
    {
        if (Game.tournamentPrizeData.Exists(static result => result.tournamentStage == Game.lastTournamentStage && result is { rank: not 0, score: not 0 }))
            TournamentFinalResultsView.Instance.OpenView(PayPrizes);
        else PayPrizes();
    }

    /// <summary>All is paid before the first window opens: leaving the game between two windows loses nothing.</summary>
    private void PayPrizes()
    {
        Queue<ItemAmount> prizes = new([new(_tournamentSpecialCoin, Game.tournamentPrizeSpecialCoins), .. Game.tournamentPrizeItems]);
        InventoryManager.ReceiveSpecialCoin(Game.tournamentPrizeSpecialCoins);
        foreach (var prize in Game.tournamentPrizeItems) InventoryManager.ReceiveItem(prize.Item, prize.Amount);
        Game.tournamentPrizeSpecialCoins = 0;
        Game.tournamentPrizeItems = [];
        Game.HasChanged = true;
        HoldUpInTurn(prizes);
    }

    private void HoldUpInTurn(Queue<ItemAmount> prizes)
    {
        if (prizes.TryDequeue(out var next)) Host.HoldUp(next, () => HoldUpInTurn(prizes));
    }
}
