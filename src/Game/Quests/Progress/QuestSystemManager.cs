using System.Diagnostics.CodeAnalysis;
using vorel.Corvane.Props;
using static AbstractNPC_Merchant;
using static QuestStatus;
using ActiveTask = (QuestProgress Progress, TaskData Task);

/// <summary>The one road by which quests start, advance, complete and fail. Their progress lies in the running game's state.</summary>
public static partial class QuestSystemManager
{
    private static readonly StoreTypes[] sStoresInOrder =
        [StoreTypes.Weapon, StoreTypes.Armor, StoreTypes.Item, StoreTypes.Enchantment, StoreTypes.Transmute, StoreTypes.TradeTokens];

    private static readonly HashSet<QuestData> sAwaitingDialog = [];     // automatic quests whose dialog is asked for

    static QuestSystemManager() => ProcessState.OnReset(() =>
    {
        EvtAnyQuestUpdated = EvtQuestDidStart = EvtTaskDidUpdate = null;
        ForgetGame();
    });

    /// <summary>A quest has started, completed or failed, or one of its tasks is done. Whatever depends on the story looks again.</summary>
    public static event Action<QuestProgress>? EvtAnyQuestUpdated;
    public static event Action<QuestProgress>? EvtQuestDidStart;
    /// <summary>The number of a task has changed, whether it is done or not.</summary>
    public static event Action<QuestProgress>? EvtTaskDidUpdate;

    /// <summary>While set at the end of a sequence, that one doesn't save: the next quest is about to begin.</summary>
    public static bool HasAutomaticQuestsToBegin { get; set; }
    public static bool StartAutomaticQuestsBlocked { get; set; }

    /// <summary>In the order in which they began; empty without a game.</summary>
    public static IReadOnlyList<QuestProgress> ActiveQuests => GameStateManager.ActiveGameState?.ActiveQuestProgresses ?? (IReadOnlyList<QuestProgress>)[];

    /// <summary>Once, at start-up.</summary>
    public static void Initialize()
    {
        LoadingManager.OnBeginLoadingLevel += OnBeginLoadingLevel;
        GameStateManager.EvtNewSaveAssigned += ForgetGame;
        GameStateManager.EventEndedPlaySession += ForgetGame;
        World.Current.State.Add("quests", Describe);
    }

    /// <summary>A quest begins, goes on or ends before the player's eyes.</summary>
    public static bool IsShowing => IsSequenceRunning || QuestStatus.IsShowing;

    private static void ForgetGame()
    {
        StopSequence();
        sEnqueuedElements.Clear();
        sAwaitingDialog.Clear();
        HasAutomaticQuestsToBegin = StartAutomaticQuestsBlocked = false;
    }

    /// <summary>For play scripts: quests.all[B2a_Pointed].state, quests.all[B2a_Pointed].progress[0].</summary>
    private static object? Describe() => GameStateManager.ActiveGameState is not { } game ? null : new
    {
        Tracked = game.TrackedQuest?.Name,
        IsShowing,
        All = GameConfigurations.Instance.AllQuests.Select(quest =>
            new { quest.Name, State = quest.GetQuestState(), Progress = IsQuestAlreadyRunning(quest, out var progress) ? progress.ProgressPerTask : null }),
    };

    public static bool IsQuestAlreadyRunning(QuestData quest) => IsQuestAlreadyRunning(quest, out _);

    public static bool IsQuestAlreadyRunning(QuestData? quest, [NotNullWhen(true)] out QuestProgress? progress)
    {
        var active = ActiveQuests;
        for (int i = 0; i < active.Count; i++)
            if ((progress = active[i]).Data == quest) return true;
        progress = null;
        return false;
    }

    // ---- starting

    /// <summary>Does nothing unless the quest is available, or has failed.</summary>
    public static void StartQuest(QuestData quest)
    {
        if (GameStateManager.ActiveGameState is not { } game) return;
        game.FailedQuests.Remove(quest);
        if (quest.GetQuestState() != QuestStates.Available) return;
        var progress = new QuestProgress(quest);
        game.AddQuest(progress);
        EvtAnyQuestUpdated?.Invoke(progress);
        EvtQuestDidStart?.Invoke(progress);
        Give(quest.ItemsGivenWhenQuestStarts, progress);
        foreach (var task in quest.Tasks)
        {
            if (task.CountDoneBefore() is not { } done) continue;
            progress.Increment(task, done);
            EvtTaskDidUpdate?.Invoke(progress);
        }
        if (IsQuestAlreadyRunning(quest)) EnqueueStatus(quest.ChainState is ChainStates.None or ChainStates.Head ? QuestStatusTypes.NEW_QUEST : QuestStatusTypes.QUEST_UPDATED, progress);
        RunQuestUpdatedSequence();
    }

    /// <summary>All that nobody gives and that can begin now; those with a dialog begin through it. A running sequence does this at its end.</summary>
    public static void BeginAutomaticQuests()
    {
        if (StartAutomaticQuestsBlocked || IsSequenceRunning || GameStateManager.ActiveGameState is null) return;
        foreach (var quest in QuestData.GetAutomaticQuests())
        {
            if (quest.GetQuestState() != QuestStates.Available) continue;
            if (quest.Dialog.Length == 0) StartQuest(quest);
            else if (sAwaitingDialog.Add(quest)) DialogManager.StartDialog(quest.Dialog, _ => StartAfterDialog(quest), quest.GiveQuestAtLineIndex, LocalizationSheets.Quest);
            HasAutomaticQuestsToBegin = true;
        }
    }

    private static void StartAfterDialog(QuestData quest)
    {
        sAwaitingDialog.Remove(quest);
        StartQuest(quest);
    }

    /// <summary>For tests and play scripts: the quest runs or is completed, and so is all that it waits for. Nothing is shown or given.</summary>
    internal static void SkipTo(QuestData quest, bool isCompleted)
    {
        if (quest.GetQuestState() == QuestStates.Completed) return;
        foreach (var point in quest.PreRequisites)
            foreach (var before in point.Quests) SkipTo(before, point.DesiredState == QuestStates.Completed);
        var game = GameStateManager.ActiveGameState!;
        if (!IsQuestAlreadyRunning(quest, out var progress)) game.AddQuest(progress = new(quest));
        if (isCompleted)
        {
            game.CompleteQuest(progress);
            StockStores(quest);
        }
        EvtAnyQuestUpdated?.Invoke(progress);
        QuestTracker.Instance.SetTrackerOnLoad();
    }

    // ---- advancing

    public static void IncrementTask(QuestProgress progress, TaskData task) => IncrementTaskByAmount(progress, task, 1);

    public static void IncrementTaskByAmount(QuestProgress progress, TaskData task, int amount)
    {
        // The rewards of one quest may have finished this one since the caller looked.
        if (!IsQuestAlreadyRunning(progress.Data) || progress.IsCurrentTaskComplete(task)) return;
        progress.Increment(task, amount);
        GameStateManager.ActiveGameState!.HasChanged = true;
        EvtTaskDidUpdate?.Invoke(progress);
        if (progress.IsCurrentTaskComplete(task)) CompleteTask(progress, task);
    }

    /// <summary>Whoever has sold the goods that somebody waits for, or given them to somebody else, must collect them again.</summary>
    public static void RecountGoods(AbstractItem item)
    {
        if (item is not Item_Material) return;
        foreach (var progress in ActiveQuests)
            foreach (var task in progress.Data.Tasks)
            {
                if (task is not TaskCollectData collect || collect.ItemToCollect.Item != item) continue;
                if (progress.ProgressOf(task) <= InventoryManager.AmountOfItem(item) + progress.HandedOver(item)) continue;
                progress.Increment(task, 0);
                EvtTaskDidUpdate?.Invoke(progress);
            }
    }

    private static void CompleteTask(QuestProgress progress, TaskData task)
    {
        if (task is TaskInteractData { IsDelivery: true } delivery)
            foreach (var collect in delivery.CollectTasks) Take(collect.ItemToCollect);
        if (progress.IsQuestComplete())
        {
            CompleteQuest(progress);
            return;
        }
        if (QuestTracker.Instance.IsShowing(progress.Data)) AudioManager.Play(AudioID.Interface_Tracker_TaskComplete);
        EvtAnyQuestUpdated?.Invoke(progress);
        EnqueueStatus(QuestStatusTypes.QUEST_UPDATED, progress);
        RunQuestUpdatedSequence();
    }

    // ---- ending

    /// <summary>Does nothing unless the quest runs.</summary>
    public static void CompleteQuest(QuestProgress progress)
    {
        var quest = progress.Data;
        if (!IsQuestAlreadyRunning(quest)) return;
        Take(quest.ItemsConsumedWhenQuestComplete);
        Give(quest.Rewards, progress);
        StockStores(quest);
        GameStateManager.ActiveGameState!.CompleteQuest(progress);
        EvtAnyQuestUpdated?.Invoke(progress);
        if (quest.ChainState is ChainStates.None or ChainStates.Tail) EnqueueStatus(QuestStatusTypes.QUEST_FINISHED, progress);
        RunQuestUpdatedSequence();
    }

    /// <summary>The hero has done it before anybody asked for it: it counts, but nobody pays for it.</summary>
    public static QuestProgress CompleteUnasked(QuestData quest)
    {
        var progress = new QuestProgress(quest, Array.ConvertAll(quest.Tasks, static task => task.GetAmount()));
        GameStateManager.ActiveGameState!.AddQuest(progress);
        GameStateManager.ActiveGameState.CompleteQuest(progress);
        EvtAnyQuestUpdated?.Invoke(progress);
        return progress;
    }

    public static void FailQuest(QuestProgress progress)
    {
        if (GameStateManager.ActiveGameState is not { } game || !game.ActiveQuestProgresses.Remove(progress)) return;
        Take(progress.Data.ItemsGivenWhenQuestStarts);
        game.FailedQuests.Add(progress.Data);
        game.HasChanged = true;
        EvtAnyQuestUpdated?.Invoke(progress);
        EnqueueStatus(QuestStatusTypes.QUEST_FAILED, progress);
        RunQuestUpdatedSequence();
    }

    private static void Give(ItemAmount[] items, QuestProgress progress)
    {
        foreach (var item in items)
        {
            EnqueueItem(item, progress);
            InventoryManager.ReceiveItem(item.Item, item.Amount);
        }
    }

    private static void Take(params ReadOnlySpan<ItemAmount> items)
    {
        foreach (var item in items) InventoryManager.LoseItem(item.Item, item.Amount);
    }

    private static void StockStores(QuestData quest)
    {
        var game = GameStateManager.ActiveGameState!;
        foreach (var store in sStoresInOrder)
            foreach (var offer in quest.AddToStore(store))
            {
                if (store == StoreTypes.Enchantment) RemovePreviousEnchantment(game, offer);
                game.AddToShop(offer, store);
            }
    }

    /// <summary>A stronger gem takes the place of the weaker ones of its kind.</summary>
    private static void RemovePreviousEnchantment(GameState game, ItemAmount offer)
    {
        if (offer.Item is not Item_Enchantment gem) return;
        foreach (var weaker in game.EnchantmentStore.FindAll(entry => entry.Item is Item_Enchantment other && other.EnchantmentType == gem.EnchantmentType && other.Level < gem.Level))
            game.RemoveFromShop(weaker.Item, weaker.Amount, StoreTypes.Enchantment);
    }

    // ---- what happens in the game advances every task that waits for it

    public static void ValidateEnemy(AbstractEnemy enemy) => Advance(GetAllActiveTasksRelatedToEnemy(enemy));
    public static void ValidateItem(AbstractItem item, int amount) => Advance(GetAllActiveTasksRelatedToItem(item), amount);
    public static void ValidateProp(BaseGroundProp prop) => Advance(GetAllActiveTasksRelatedToProp(prop));
    public static void ValidateFish(AbstractItem fish) => Advance(GetAllActiveTasksRelatedToFish(fish), tracks: true);
    public static void ValidateShoal(Puzzle_Shoal shoal) => Advance(GetAllActiveTasksRelatedToShoal(shoal), tracks: true);

    /// <summary>A leader counts for one hunt only.</summary>
    public static void ValidateBounty()
    {
        if (FindActiveTasks<TaskBountyKillData>(static _ => true) is [var (progress, task), ..]) IncrementTask(progress, task);
    }

    private static void Advance(List<ActiveTask> tasks, int amount = 1, bool tracks = false)
    {
        foreach (var (progress, task) in tasks)
        {
            IncrementTaskByAmount(progress, task, amount);
            if (tracks) QuestTracker.Instance.TrackQuest(progress);
        }
    }

    public static List<ActiveTask> GetAllActiveTasksRelatedToEnemy(AbstractEnemy enemy) => FindActiveTasks<TaskKillData>(task => task.Contains(enemy.GetType()));
    public static List<ActiveTask> GetAllActiveTasksRelatedToItem(AbstractItem item) => FindActiveTasks<TaskCollectData>(task => task.ItemToCollect.Item == item);
    public static List<ActiveTask> GetAllActiveTasksRelatedToProp(BaseGroundProp prop) => FindActiveTasks<TaskDestroyPropData>(task => task.TargetProp?.IsInstanceOfType(prop) == true);
    public static List<ActiveTask> GetAllActiveTasksRelatedToFish(AbstractItem fish) => FindActiveTasks<TaskFishData>(task => task.PossibleFishes.Contains(fish));

    public static List<ActiveTask> GetAllActiveTasksRelatedToShoal(Puzzle_Shoal shoal) =>
        FindActiveTasks<TaskFishTournamentData>(task => shoal.IsOfTournament && task.PossibleMapRegions.Contains(shoal.MapRegion));

    public static bool HasAnyActiveTaskRelatedToItem(AbstractItem item) => HasAnyActiveTaskRelatedToItem(item, out _);

    public static bool HasAnyActiveTaskRelatedToItem(AbstractItem item, [NotNullWhen(true)] out QuestProgress? progress)
    {
        progress = GetAllActiveTasksRelatedToItem(item) is [var first, ..] ? first.Progress : null;
        return progress is not null;
    }

    /// <summary>The unfinished ones of a kind, in the order of the running quests and of their tasks.</summary>
    public static List<ActiveTask> FindActiveTasks<T>(Func<T, bool> matches) where T : TaskData
    {
        var found = new List<ActiveTask>();
        foreach (var progress in ActiveQuests)
            foreach (var task in progress.Data.Tasks)
                if (task is T kind && !progress.IsCurrentTaskComplete(task) && matches(kind)) found.Add((progress, task));
        return found;
    }
}
