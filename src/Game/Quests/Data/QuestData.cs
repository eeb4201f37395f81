/// <summary>What fills the gap in a text.</summary>
public enum ReplaceRules { None, AreaName, ItemName, Bounty }

/// <summary>Where a quest stands in an errand of several.</summary>
public enum ChainStates { None, Head, Middle, Tail }

public enum BountyMapRegionUnlock { None, Tropical, Swamp, DarkForest, Desert }

/// <summary>An errand with tasks. Saves know it by its name.</summary>
public sealed class QuestData : Asset
{
    [Content("key of its texts in the sheet Quest: _NAME and _DESC stand behind it")] private string _text = "";
    [Content("quests that must be completed before")] private QuestData[] _after = [];
    [Content("other conditions beside those")] private QuestPoint[] _preRequisites = [];
    [Content("what is said when it is given")] private DialogProperties[] _dialog = [];
    [Content("the line after which it begins, from 1; without it, after the last")] private int? _beginsAfterLine;
    [Content("what merchants offer from its end on")] private Dictionary<AbstractNPC_Merchant.StoreTypes, ItemAmount[]> _addToStores = [];

    private QuestPoint[]? mPreRequisites;

    [Content("who gives it; it begins by itself without")] public ClassReference? QuestGiver { get; private set; }
    [Content("not needed for the story")] public bool SideQuest { get; private set; }
    [Content("doesn't count for how much of the game is done")] public bool IgnoreGameProgress { get; private set; }
    [Content] public ChainStates ChainState { get; private set; }
    [Content("what fills the gap in its description")] public ReplaceRules ReplaceRule { get; private set; }
    [Content("for the gap")] public AbstractItem? ReplaceItem { get; private set; }
    [Content("in order; all must be done")] public TaskData[] Tasks { get; private set; } = [];
    [Content] public ItemAmount[] ItemsGivenWhenQuestStarts { get; private set; } = [];
    [Content] public ItemAmount[] ItemsConsumedWhenQuestComplete { get; private set; } = [];
    [Content] public ItemAmount[] Rewards { get; private set; } = [];
    [Content("what people say while it runs")] public DialogRunningProperties[] ConversationsPerNPC { get; private set; } = [];
    [Content("where daily bounties are hunted from its end on")] public BountyMapRegionUnlock UnlockBountyMapRegion { get; private set; }

    public string NameLocalizationID => $"{_text}_NAME";
    public string DescriptionLocalizationID => $"{_text}_DESC";
    public string NameLocalized => GameTexts.GetTextFormatted(NameLocalizationID, LocalizationSheets.Quest);
    public DialogProperties[] Dialog => _dialog;

    /// <summary>Of its chain: the first that it comes after.</summary>
    public QuestData? StepBefore => ChainState is ChainStates.Middle or ChainStates.Tail ? _after.First() : null;

    public QuestPoint[] PreRequisites =>
        mPreRequisites ??= _after.Length == 0 ? _preRequisites : [new QuestPoint(QuestStates.Completed, _after), .. _preRequisites];

    /// <summary>How many lines of the dialog have been said when it begins.</summary>
    public int GiveQuestAtLineIndex => _beginsAfterLine ?? _dialog.Length;

    public ItemAmount[] AddToWeaponStore => AddToStore(AbstractNPC_Merchant.StoreTypes.Weapon);
    public ItemAmount[] AddToArmorStore => AddToStore(AbstractNPC_Merchant.StoreTypes.Armor);
    public ItemAmount[] AddToItemStore => AddToStore(AbstractNPC_Merchant.StoreTypes.Item);
    public ItemAmount[] AddToEnchantmentStore => AddToStore(AbstractNPC_Merchant.StoreTypes.Enchantment);
    public ItemAmount[] AddToTransmuteStore => AddToStore(AbstractNPC_Merchant.StoreTypes.Transmute);
    public ItemAmount[] AddToTradeTokenStore => AddToStore(AbstractNPC_Merchant.StoreTypes.TradeTokens);
    public ItemAmount[] AddToStore(AbstractNPC_Merchant.StoreTypes store) => _addToStores.GetValueOrDefault(store) ?? [];

    // ---- how far it has come in the running game

    public QuestStates GetQuestState()
    {
        var game = GameStateManager.ActiveGameState!;
        if (game.CompletedQuests.Contains(this)) return QuestStates.Completed;
        if (game.FailedQuests.Contains(this)) return QuestStates.Failed;
        if (QuestSystemManager.IsQuestAlreadyRunning(this)) return QuestStates.Running;
        return ArePrerequisitesMet(false) ? QuestStates.Available : QuestStates.Blocked;
    }

    /// <param name="checkTheEntireChain">Quests that must be done before must have met their own prerequisites, too, and so on.</param>
    public bool ArePrerequisitesMet(bool checkTheEntireChain)
    {
        foreach (var point in PreRequisites)
        {
            if (!point.HasMetConditions(false)) return false;
            if (checkTheEntireChain && point.QuestPointType == QuestPoint.QuestPointTypes.Quests && point.Quests.Any(quest => !quest.ArePrerequisitesMet(true))) return false;
        }
        return true;
    }

    /// <summary>Where it begins: there its token stands on the map, and the maps show its region.</summary>
    public AreaData? FirstArea => Tasks is [var first, ..] && first.TaskAreas is [var area, ..] ? area : null;

    public RegionData? GetRegion() => FirstArea?.Region;

    public bool IsReplaceRuleItem() => ReplaceRule == ReplaceRules.ItemName;

    public string DescriptionLocalized
    {
        get
        {
            if (ReplaceRule == ReplaceRules.Bounty)
            {
                string text = GameTexts.GetText(DescriptionLocalizationID, LocalizationSheets.Quest);
                return GameStateManager.ActiveGameState is { bountyInfos: { } bounty } game && game.bountyDate != default ? bounty.PutInto(text) : text;
            }
            return TaskData.Fill(DescriptionLocalizationID, ReplaceRule, ReplaceItem, Tasks is [var first, ..] ? first : null);
        }
    }

    // ---- all of them

    /// <summary>Nobody gives them: they begin as soon as they can. In the order of all quests.</summary>
    public static IReadOnlyList<QuestData> GetAutomaticQuests() => GameConfigurations.Instance.AutomaticQuests;

    /// <summary>Those that count for how much of the game is done.</summary>
    public static int MainQuestCount => GameConfigurations.Instance.MainQuestCount;

    protected override void OnAuthored(Action<string> complain)
    {
        foreach (var task in Tasks) task.OwnerQuest = this;
        if (QuestGiver is { } giver && !ConversationsPerNPC.Any(talk => talk?.Who?.Name == giver.Name)) ConversationsPerNPC = [.. ConversationsPerNPC, DialogRunningProperties.Blank(giver)];
        if (_text == "") complain("has no text");
        if (Tasks.Length == 0) complain("has no tasks");
        if (_beginsAfterLine > _dialog.Length) complain($"beginsAfterLine {_beginsAfterLine}: its dialog has only {_dialog.Length} lines");
        if (ChainState is ChainStates.Middle or ChainStates.Tail && _after.Length == 0) complain($"is the {ChainState} of a chain, but comes \"after\" no quest");
        if (WaitsFor(this, [])) complain("waits for itself: see what it comes after");
        AbstractItem.ComplainOfAmounts("itemsGivenWhenQuestStarts", ItemsGivenWhenQuestStarts, complain);
        AbstractItem.ComplainOfAmounts("itemsConsumedWhenQuestComplete", ItemsConsumedWhenQuestComplete, complain);
        AbstractItem.ComplainOfAmounts("rewards", Rewards, complain);
        foreach (var store in _addToStores.Values) AbstractItem.ComplainOfAmounts("addToStores", store, complain);
    }

    private bool WaitsFor(QuestData wanted, HashSet<QuestData> seen)
    {
        foreach (var quest in _after)
            if (quest == wanted || quest is not null && seen.Add(quest) && quest.WaitsFor(wanted, seen)) return true;
        return false;
    }
}
