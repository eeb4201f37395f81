using vorel.Corvane.Props;

/// <summary>
/// Decides what falls out of enemies and props, and throws it into the world. Chances build up while they are missed, for each class of
/// owner and for as long as the program runs; they are not saved.
/// </summary>
public sealed class DropItemManager : Asset
{
    public const float TIME_BETWEEN_HEARTS = 2, TIME_BETEWEEN_NEW_ITEMS = 60;        // seconds of game time
    public const int MAX_COIN_DROP_ENEMY = 5, MAX_COIN_DROP_PROP = 3;                // pieces
    private const float COIN_DROP_VARIANCE_ENEMY = 0.2f, COIN_DROP_VARIANCE_PROP = 0.2f;

    private static readonly Dictionary<Type, FloatRandomizer<DropDetails>> sRandomizerDict = [];
    private static bool sIsHeartThrottled, sIsNewItemRationed;

    [Content("the denominations")] private Item_Coin[] _currencyVariation = [];

    static DropItemManager() => ProcessState.OnReset(() =>
    {
        sRandomizerDict.Clear();
        (sIsHeartThrottled, IsHeartForbidden, sIsNewItemRationed, OnDropItem) = (false, false, false, null);
    });

    /// <summary>For each object of a list drop that asks for it.</summary>
    public static event Action<ItemBehaviour_Base>? OnDropItem;

    public static DropItemManager Instance => World.Current.Content.Asset<DropItemManager>(nameof(DropItemManager));

    [Content] public DropItemAssociations_DefaultEnemy Drop_DefaultEnemy { get; private set; } = null!;
    [Content] public DropItemAssociations_DefaultProp Drop_DefaultProp { get; private set; } = null!;
    [Content] public DropItemAssociations_OwnerSpecified[] Drop_OwnerSpecified { get; private set; } = [];

    /// <summary>The smallest first.</summary>
    public IReadOnlyList<Item_Coin> CurrencyVariation => _currencyVariation;

    /// <summary>The tier that props pay by: that of the region.</summary>
    public static AbstractTier TierOfLevel => AreaData.CurrentArea().Region!.Tier;

    /// <summary>Once, at start-up, so that the first drop doesn't have to read the tables.</summary>
    public static void Initialize() => _ = Instance;

    protected override void OnAuthored(Action<string> complain)
    {
        if (_currencyVariation.Length == 0) complain("currencyVariation needs at least one coin");
        if (!_currencyVariation.Any(coin => coin is null)) Array.Sort(_currencyVariation, (a, b) => a.CoinValue.CompareTo(b.CoinValue));
        var owners = new HashSet<string>();
        foreach (var table in Drop_OwnerSpecified)
            foreach (var owner in table?.DropOwnerTypes ?? [])
                if (owner is not null && !owners.Add(owner.Name)) complain($"{owner} has two drop tables");
    }

    /// <summary>In challenges that are fought without hearts.</summary>
    public static bool IsHeartForbidden { get; private set; }
    public static void SetHeartDrop(bool canDrop) => IsHeartForbidden = !canDrop;

    // ---- tables

    private Dictionary<string, DropItemAssociations_OwnerSpecified> TablesByOwner
    {
        get
        {
            if (field is not null) return field;
            field = [];
            foreach (var table in Drop_OwnerSpecified)
                foreach (var owner in table.DropOwnerTypes) field.TryAdd(owner.Name, table);
            return field;
        }
    }

    /// <summary>Null for a class that drops only what all enemies or all props drop.</summary>
    public DropItemAssociations_OwnerSpecified? FindOwnTable(Type owner) => TablesByOwner.GetValueOrDefault(owner.Name);

    public FloatRandomizer<DropDetails> GetRatedDrops(IDropOwner owner)
    {
        if (sRandomizerDict.TryGetValue(owner.GetType(), out var known)) return known;
        List<DropDetails> entries = [.. FindOwnTable(owner.GetType())?.DropItemsList ?? []];
        CheckDefaultDropAssociations(owner, entries);
        return sRandomizerDict[owner.GetType()] = new(entries.ConvertAll(entry => KeyValuePair.Create(entry, entry.DropRate)), ChanceOfHearts);
    }

    /// <summary>Adds what all enemies or all props drop, unless the owner's own table has that item.</summary>
    private void CheckDefaultDropAssociations(IDropOwner owner, List<DropDetails> entries)
    {
        AbstractDropItemAssociations? defaults = owner switch { AbstractEnemy => Drop_DefaultEnemy, BaseProp => Drop_DefaultProp, _ => null };
        foreach (var entry in defaults?.DropItemsList ?? [])
            if (!entries.Exists(other => other.ItemAmount.Item == entry.ItemAmount.Item)) entries.Add(entry);
    }

    private static float? ChanceOfHearts(DropDetails entry) => entry.ItemAmount.Item is Item_LifeRestore ? DifficultyManager.INSTANCE.GetLifeRefillDropChange() : null;

    public List<DropDetails> GetQuestItems(IDropOwner owner) => [.. GetRatedDrops(owner).GetDropDetails().Where(entry => entry.ItemAmount.Item is Item_Quest)];

    /// <summary>Of those that the hero has never had.</summary>
    public int GetQuestItemAmount(IDropOwner owner) => GetQuestItems(owner).Count(entry => !HasInventoryEntry(entry.ItemAmount.Item));

    private static bool HasInventoryEntry(AbstractItem item) => InventoryManager.PlayerInventory?.Exists(entry => entry.Item == item) ?? false;

    // ---- the drop by chance

    public void TryDropItems(IDropOwner owner, SceneObject place, AbstractTier tier)
    {
        foreach (var drop in RefreshCoinDrop(Draw(GetRatedDrops(owner)), tier, owner))
            if (drop.Item is not Item_LifeRestore || TryTakeHeart()) DropSingleItem(drop, place.Position, callDropItemEvent: false);
    }

    private static List<ItemAmount> Draw(FloatRandomizer<DropDetails> table)
    {
        List<ItemAmount> drops = [];
        List<DropDetails> optional = [];
        foreach (var entry in table.DrawGroup())
        {
            if (entry is { DropRate: not 1, ItemAmount.Item: not (Item_LifeRestore or Item_Coin or Item_Quest) }) optional.Add(entry);
            else if (!IsSpentQuestItem(entry.ItemAmount.Item)) drops.Add(entry.ItemAmount);
        }
        bool bringsNewItem = drops.Exists(drop => drop.Item is not (Item_LifeRestore or Item_Coin) && !WasLooted(drop.Item));
        ShuffleList(optional);
        foreach (var entry in optional)
        {
            if (WasLooted(entry.ItemAmount.Item) || !bringsNewItem && TryTakeNewItem()) drops.Add(entry.ItemAmount);
            else table.IncludeExtraDropChanceToElement(entry, 1);        // it comes at the next chance
        }
        return drops;
    }

    private static bool WasLooted(AbstractItem item) => GameStateManager.ActiveGameState?.LootedItems.Contains(item) ?? false;

    private static bool IsSpentQuestItem(AbstractItem item) => item is Item_Quest && HasInventoryEntry(item) && !QuestSystemManager.HasAnyActiveTaskRelatedToItem(item);

    /// <summary>Each new item stops the game for its window, so they are rationed.</summary>
    private static bool TryTakeNewItem()
    {
        if (sIsNewItemRationed) return false;
        sIsNewItemRationed = true;
        GameTimeScheduler.Schedule(GameTimeScheduler.ScheduleType.Normal, () => sIsNewItemRationed = false, 1, TIME_BETEWEEN_NEW_ITEMS);
        return true;
    }

    private static bool TryTakeHeart()
    {
        if (IsHeartForbidden || sIsHeartThrottled) return false;
        sIsHeartThrottled = true;
        GameTimeScheduler.Schedule(GameTimeScheduler.ScheduleType.Normal, () => sIsHeartThrottled = false, 1, TIME_BETWEEN_HEARTS);
        return true;
    }

    public static void ShuffleList<T>(List<T> list) => list.Shuffle(static count => RandomSource.Range(0, count));

    // ---- coins

    /// <summary>The same drop, with its coins scaled by the tier, varied, and paid in as few pieces as may be. What doesn't fit is lost.</summary>
    public List<ItemAmount> RefreshCoinDrop(IEnumerable<ItemAmount> dropGroup, AbstractTier tier, IDropOwner? owner)
    {
        List<ItemAmount> drops = [.. dropGroup];
        int total = CoinValueOf(drops) * tier.TierRateDropMultiplier, pieces = int.MaxValue;
        drops.RemoveAll(drop => drop.Item is Item_Coin);
        if (total <= 0) return drops;
        if (owner is not null && !IsCheckpoint(owner))
        {
            (float variance, pieces) = owner is AbstractEnemy ? (COIN_DROP_VARIANCE_ENEMY, MAX_COIN_DROP_ENEMY) : (COIN_DROP_VARIANCE_PROP, MAX_COIN_DROP_PROP);
            total = Math.Max(1, RandomSource.Range((int)MathF.Floor((1 - variance) * total), (int)MathF.Ceiling((1 + variance) * total)));
        }
        for (int i = GetMaxCurrencyVariation(owner, tier) - 1; i >= 0 && pieces > 0; i--)
        {
            var coin = _currencyVariation[i];
            int taken = Math.Min(pieces, total / coin.CoinValue);
            if (taken > 0) drops.Add(new(coin, taken));
            (pieces, total) = (pieces - taken, total % coin.CoinValue);
        }
        return drops;
    }

    public static int CoinValueOf(IEnumerable<ItemAmount> items)
    {
        int total = 0;
        foreach (var entry in items)
            if (entry.Item is Item_Coin coin) total += coin.CoinValue * entry.Amount;
        return total;
    }

    /// <summary>How many of the smallest denominations it may pay in.</summary>
    public int GetMaxCurrencyVariation(IDropOwner? owner, AbstractTier tier) =>
        Math.Clamp((int)tier.TierNumber + (IsCheckpoint(owner) ? 1 : 0), 1, _currencyVariation.Length);

    /// <summary>It pays exactly what its repair costs.</summary>
    private static bool IsCheckpoint(IDropOwner? owner) => owner?.GetType() == typeof(CheckpointInteractable);

    // ---- throwing

    /// <summary>All of them, without any chance or limit.</summary>
    public void TryDropItems(IEnumerable<ItemAmount> items, SceneObject place, bool callDropItemEvent)
    {
        foreach (var item in items) DropSingleItem(item, place.Position, callDropItemEvent);
    }

    /// <summary>One object for each unit; none while a scene loads.</summary>
    public static void DropSingleItem(ItemAmount itemAmount, Vector3 position, bool callDropItemEvent)
    {
        for (int i = 0; i < itemAmount.Amount; i++)
        {
            if (GetItemObjectFromPool(itemAmount.Item.ItemTemplateType!) is not { } dropped) return;
            dropped.InitializeDrop(itemAmount.Item, position);
            dropped.Droppable.BeginDropped();
            if (callDropItemEvent) OnDropItem?.Invoke(dropped);
        }
    }

    public static void PlayAudio(IReadOnlyCollection<ItemAmount> items, Vector3 position)
    {
        if (items.Count > 0) AudioManager.Play(AudioID.Loot_Drop, position);
    }

    public static ItemBehaviour_Base? GetItemObjectFromPool(Type itemObject) =>
        PoolManager.Instance.PopWithoutPoolElement(itemObject) is { } element ? element.Find<ItemBehaviour_Base>() : null;
}
