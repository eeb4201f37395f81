using vorel.Corvane.Characters;

/// <summary>
/// The one place through which the game gives, takes, counts and equips items. It keeps nothing itself: all lies in the running game's
/// state. An entry is never removed; its amount falls to 0.
/// </summary>
public static partial class InventoryManager
{
    public const int MAX_MONEY = 99999, MAX_SPECIAL_COIN = 99999;

    static InventoryManager() => ProcessState.OnReset(() =>
    {
        (EvtItemReceived, EvtMoneyChanged, EvtMoneyChangedAmount, EvtSpecialCoinChanged, OnLoseWeapon) = (null, null, null, null, null);
        (EventWillEquipArmor, EventWillEquipWeapon, EventWillEquipLure, EventWillEquipSet, OnWeaponChanged) = (null, null, null, null, null);
        (SelectedEquipSet, IsEquipItemBlocked) = (null, false);
    });

    /// <summary>With what was really gained, which may be 0; for coins that is their worth.</summary>
    public static event Action<AbstractItem, int>? EvtItemReceived;
    /// <summary>With the new total.</summary>
    public static event Action<int>? EvtMoneyChanged, EvtSpecialCoinChanged;
    /// <summary>With the amount that was asked for, and whether it was gained.</summary>
    public static event Action<int, bool>? EvtMoneyChangedAmount;
    public static event Action<AbstractWeapon>? OnLoseWeapon;

    private static GameState? Game => GameStateManager.ActiveGameState;

    /// <summary>The list of the running game itself. Null when none runs.</summary>
    public static List<ItemAmount>? PlayerInventory => Game?.PlayerInventory;

    // ---- money

    public static int CoinAmount
    {
        get => Game?.Money ?? 0;
        set
        {
            Game?.SetMoney(Math.Clamp(value, 0, MAX_MONEY));
            EvtMoneyChanged?.Invoke(CoinAmount);
        }
    }

    public static int SpecialCoinAmount
    {
        get => Game?.SpecialCoin ?? 0;
        set
        {
            Game?.SetSpecialCoin(Math.Clamp(value, 0, MAX_SPECIAL_COIN));
            EvtSpecialCoinChanged?.Invoke(SpecialCoinAmount);
        }
    }

    public static void ReceiveCoin(int amount)
    {
        CoinAmount += amount;
        EvtMoneyChangedAmount?.Invoke(amount, true);
    }

    public static void LoseCoin(int amount)
    {
        CoinAmount -= amount;
        EvtMoneyChangedAmount?.Invoke(amount, false);
    }

    public static void ReceiveSpecialCoin(int amount) => SpecialCoinAmount += amount;
    public static void LoseSpecialCoin(int amount) => SpecialCoinAmount -= amount;

    // ---- counting

    private static ItemAmount? EntryOf(AbstractItem item)
    {
        if (PlayerInventory is not { } inventory) return null;
        foreach (var entry in inventory)
            if (entry.Item == item) return entry;
        return null;
    }

    /// <summary>The hero has had it, even if none is left.</summary>
    public static bool FoundItem(AbstractItem item) => EntryOf(item) is not null;

    public static int AmountOfItem(AbstractItem item) => EntryOf(item)?.Amount ?? 0;

    /// <summary>For repairs: nobody is told.</summary>
    public static void SetItemOnInventory(ItemAmount itemAmount)
    {
        if (EntryOf(itemAmount.Item) is { } known) known.Amount = itemAmount.Amount;
        else PlayerInventory?.Add(itemAmount.Copy());
    }

    // ---- giving and taking

    public static void ReceiveItem(AbstractItem item, int amount)
    {
        if (Game is not { } game) return;
        int gained = Take(item, amount, game);
        if (gained > 0) game.HasChanged = true;
        EvtItemReceived?.Invoke(item, gained);
        if (item is AbstractLure lure && SelectedLure is null) EquipLure(lure);
        QuestSystemManager.ValidateItem(item, gained);
        CheckUpgradesCompleted(item);
    }

    private static int Take(AbstractItem item, int amount, GameState game)
    {
        var (coins, specialCoins) = (CoinAmount, SpecialCoinAmount);
        switch (item)
        {
            case Item_Coin coin:
                ReceiveCoin(amount * coin.CoinValue);
                return CoinAmount - coins;
            case Item_SpecialCoin coin:
                ReceiveSpecialCoin(amount * coin.CoinValue);
                return SpecialCoinAmount - specialCoins;
            case Item_LifeRestore:
                MainCharacter.Instance.Alive()?.OnHeartCollected();
                return amount;
        }
        int gained = Store(item, amount, game.PlayerInventory);
        if (item is AbstractWeapon or Item_Armor) EnchantmentManager.Instance.InheritEnchantments((AbstractItem_Equipable)item);
        return gained;
    }

    /// <summary>A first receipt counts in full, even where less of it fits.</summary>
    private static int Store(AbstractItem item, int amount, List<ItemAmount> inventory)
    {
        if (EntryOf(item) is not { } known)
        {
            inventory.Add(new(item, Math.Min(amount, item.MaxAmount)));
            return amount;
        }
        int before = known.Amount;
        known.Amount = before + amount;
        return known.Amount - before;
    }

    /// <summary>Never less than none. What is worn stays on.</summary>
    public static void LoseItem(AbstractItem item, int amount)
    {
        if (Game is not { } game) return;
        if (item is Item_Coin coin) LoseCoin(amount * coin.CoinValue);
        else if (item is Item_SpecialCoin specialCoin) LoseSpecialCoin(amount * specialCoin.CoinValue);
        else
            foreach (var entry in game.PlayerInventory.FindAll(entry => entry.Item == item))
            {
                entry.Amount -= amount;
                game.HasChanged = true;
                if (item is AbstractWeapon weapon) OnLoseWeapon?.Invoke(weapon);
                QuestSystemManager.RecountGoods(item);
            }
    }

    /// <summary>Enough pieces turn into one upgrade.</summary>
    public static void CheckUpgradesCompleted(AbstractItem item)
    {
        if (item is not AbstractItemUpgradePiece piece || AmountOfItem(piece) < piece.NumberOfPiecesToUpgrade) return;
        LoseItem(piece, piece.NumberOfPiecesToUpgrade);
        QuestSystemManager.EnqueueItem(new(piece.ItemUpgraded, 1), null);
        QuestSystemManager.RunQuestUpdatedSequence();
        ReceiveItem(piece.ItemUpgraded, 1);
    }
}
