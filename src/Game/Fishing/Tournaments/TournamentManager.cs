using vorel.Corvane.Characters;
using static vorel.Utils.GameTimeScheduler;

/// <summary>The winner of the previous tournament, and how the player did in it. What the backend didn't tell has no value.</summary>
public sealed record TournamentFirstPlaceAndPlayerData(int LastTournamentStage)
{
    public const int NO_VALUE = int.MinValue;

    public int FirstPlacePosition { get; init; } = NO_VALUE;
    public string FirstPlaceName { get; init; } = "";
    public int FirstPlaceScore { get; init; } = NO_VALUE;
    public int PlayerPosition { get; init; } = NO_VALUE;
    public string PlayerName { get; init; } = "";
    public int PlayerScore { get; init; } = NO_VALUE;

    /// <summary>Both were read, and the board knows the player: a shared folder may be away, or lag behind the saved game.</summary>
    public bool IsComplete => FirstPlacePosition > 0 && PlayerPosition > 0;

    /// <summary>A tie is a win.</summary>
    public bool HasPlayerWon => PlayerScore > 0 && PlayerScore == FirstPlaceScore;
}

/// <summary>The rules of the daily fishing tournament: how it begins and ends, its score and its prizes. Tables are indexed by stage − 1.</summary>
public static partial class TournamentManager
{
    public static readonly IReadOnlyList<int> TOURNAMENT_PARTICIPATION_PRIZE_COINS = [5, 10, 15, 20];    // special coins
    public static readonly IReadOnlyList<int> TOURNAMENT_PRIZE_COINS = [10, 20, 30, 40];
    public static readonly IReadOnlyList<int> TOURNAMENT_PRIZE_TOKENS = [1, 1, 1, 1];

    private const float COUNTDOWN_STEP = 1, END_MESSAGE_CHECK = 0.5f;    // seconds

    private static SchedulePayload? sCountdownSchedule, sPositionCheckSchedule;

    static TournamentManager() => ProcessState.OnReset(StopTournamentCountdown);

    private static GameState Game => GameStateManager.ActiveGameState!;

    // ---- entering and ending

    public static void Enter(TournamentTier tier, DateTime endDate)
    {
        Game.tournamentEndDate = endDate;
        Game.tournamentShoals = GetAllTournamentShoalsData(endDate, out Game.davedLocation, out Game.rareFishLocation);
        Game.SetTournamentStage((int)tier + 1);
        ShoalsController.Instance.Alive()?.EnableTournamentShoals();
    }

    /// <summary>Fish, chum and shoals go; the stage is remembered as the last one.</summary>
    public static void End()
    {
        Game.SetTournamentStage(0);
        RemoveAllTournamentFishesFromInventory();
        RemoveAllChumsFromInventory();
        ShoalsController.Instance.Alive()?.DisableTournamentShoals();
    }

    /// <summary>How many entries went.</summary>
    public static int RemoveAllTournamentFishesFromInventory() => RemoveAll<Item_FishTournament>();

    /// <summary>Those for the local shoals, too.</summary>
    public static void RemoveAllChumsFromInventory() => RemoveAll<Item_Chum>();

    private static int RemoveAll<T>() where T : AbstractItem
    {
        Game.HasChanged = true;
        return Game.PlayerInventory.RemoveAll(static entry => entry.Item is T);
    }

    // ---- the score

    /// <summary>The hero's tournament fish, the best first.</summary>
    public static List<ItemAmount> GetCatch()
    {
        var fishes = Game.PlayerInventory.FindAll(static entry => entry is { Item: Item_FishTournament, Amount: > 0 });
        fishes.Sort(static (a, b) => GradeOf(b) - GradeOf(a));
        return fishes;
    }

    /// <summary>Each grade is worth twice the one below.</summary>
    public static int GetOverallScore(List<ItemAmount> tournamentFishes) => tournamentFishes.Sum(static entry => entry.Amount * ((1 << GradeOf(entry)) / 2));

    private static int GradeOf(ItemAmount fish) => (int)((Item_FishTournament)fish.Item).FishGraduation;

    /// <summary>The rival takes a chum and the best fish from a hero whom he has beaten.</summary>
    public static void LoseToDaved()
    {
        var chum = Game.PlayerInventory.Find(entry => entry is { Item: Item_Chum, Amount: > 0 })?.Item;
        var fish = GetCatch().First()?.Item;
        if (chum is not null) InventoryManager.LoseItem(chum, 1);
        if (fish is not null) InventoryManager.LoseItem(fish, 1);
        if (chum is null && fish is null) return;
        string loss = chum is null ? "FISH" : fish is null ? "CHUM" : "FISH_CHUM";
        DialogManager.StartDialog([new($"COMPANION_DEAD_BY_DAVED_{loss}", typeof(NPC_Companion))], LocalizationSheets.Other);
    }

    // ---- the countdown

    public static void StartTournamentCountdown() => sCountdownSchedule ??= Schedule(ScheduleType.TimeScaleIndependent, CountDown, COUNTDOWN_STEP);

    /// <summary>An end message that still waits is dropped with it.</summary>
    public static void StopTournamentCountdown()
    {
        sCountdownSchedule?.Stop();
        sPositionCheckSchedule?.Stop();
        sCountdownSchedule = sPositionCheckSchedule = null;
    }

    private static void CountDown()
    {
        var timeLeft = Game.tournamentEndDate - WallClock.UtcNow;
        if (timeLeft > TimeSpan.Zero) QuestTracker.Instance.UpdateTime(timeLeft);
        else ShowEndTournamentMessage();
    }

    /// <summary>As soon as the hero is free. When it has been read, the tournament ends without an award and its quest fails.</summary>
    public static void ShowEndTournamentMessage()
    {
        if (sPositionCheckSchedule is not null) return;
        StopTournamentCountdown();
        // It runs until the message is read: one that a change of scene cuts short comes again.
        sPositionCheckSchedule = Schedule(ScheduleType.TimeScaleIndependent, TellEnd, END_MESSAGE_CHECK);
    }

    private static void TellEnd()
    {
        if (MainCharacter.Instance.Alive() is not { IsFreeForNews: true }) return;
        DialogManager.StartDialog([new("NPC_DANTE_DIALOG_TOURNAMENT_ENDED", typeof(NPC_Dante))], LocalizationSheets.NPCs, callback: Expire);
    }

    private static void Expire()
    {
        StopTournamentCountdown();
        if (Game.tournamentStage == 0) return;
        End();
        TournamentData.Instance.FailStageQuest(Game.lastTournamentStage);
    }

    // ---- the previous tournament

    /// <summary>Before the first tournament, only the winner of the first stage is asked for.</summary>
    public static void GetTournamentFirstPlaceAndPlayerData(Action<TournamentFirstPlaceAndPlayerData> callback)
    {
        int stage = Game.lastTournamentStage;
        if (stage != 0 && !TournamentData.IsStage(stage)) return;
        var results = new TournamentFirstPlaceAndPlayerData(stage);
        LeaderboardsManager.GetPreviousTopPlayerScores((LeaderboardIdType)Math.Max(0, stage - 1), first =>
        {
            if (first is not null) results = results with { FirstPlacePosition = first.rank, FirstPlaceName = first.name ?? "", FirstPlaceScore = first.score };
            if (first is null || stage == 0) callback(results);
            else LeaderboardsManager.GetPreviousPlayerScores(stage, player => callback(player is null ? results : WithPlayer(results, player)));
        });
    }

    private static TournamentFirstPlaceAndPlayerData WithPlayer(TournamentFirstPlaceAndPlayerData results, TournamentRankData player)
    {
        results = results with { PlayerPosition = player.rank, PlayerName = player.name ?? "", PlayerScore = player.score };
        return results.HasPlayerWon ? results with { PlayerPosition = 1, FirstPlaceName = results.PlayerName } : results;
    }

    public static AbstractItem? FindToken(int stage) => FindItem<Item_Token>(token => token.TournamentStage == stage);

    private static AbstractItem? FindItem<T>(Func<T, bool> matches) where T : AbstractItem =>
        GameConfigurations.Instance.AllItems.First(item => item is T kind && matches(kind));
}
