using static AbstractNPC_Merchant;

// What merchants have in stock.
public sealed partial class GameState
{
    private (List<ItemAmount> Stock, List<AbstractItem> News)? FindStore(StoreTypes storeType)
    {
        switch (storeType)
        {
            case StoreTypes.Weapon: return (WeaponStore, NewWeaponStoreItems);
            case StoreTypes.Item: return (ItemStore, NewItemStoreItems);
            case StoreTypes.Armor: return (ArmorStore, NewArmorStoreItems);
            case StoreTypes.Enchantment: return (EnchantmentStore, NewEnchantmentStoreItems);
            case StoreTypes.TradeTokens: return (TradeTokenStore, NewTradeTokenStoreItems);
            case StoreTypes.Transmute: return (TransmuteStore, NewTransmuteStoreItems);
            default:
                Log.Error($"Não existe uma store do tipo {storeType}");
                return null;
        }
    }

    public List<ItemAmount> StockOf(StoreTypes storeType) => FindStore(storeType)?.Stock ?? [];

    /// <summary>The goods of that store that the player hasn't looked at yet.</summary>
    public List<AbstractItem> NewsOf(StoreTypes storeType) => FindStore(storeType)?.News ?? [];

    public void MarkAsSeenInShop(AbstractItem item, StoreTypes storeType) => HasChanged |= NewsOf(storeType).Remove(item);

    /// <summary>Everything gets a mark as new. The bait shop takes a negative amount for an empty shelf.</summary>
    public void AddToShop(ItemAmount itemAmount, StoreTypes storeType)
    {
        if (FindStore(storeType) is not var (stock, news)) return;
        bool isEmptied = storeType == StoreTypes.Item && itemAmount.Amount < 0;
        int at = stock.IndexOf(itemAmount);
        if (at < 0) stock.Add(itemAmount.Copy());                // it may belong to a quest, which must stay as it is written
        else if (!isEmptied) stock[at].Amount += itemAmount.Amount;
        if (isEmptied) stock[at < 0 ? ^1 : at].Amount = 0;
        if (!news.Contains(itemAmount.Item)) news.Add(itemAmount.Item);
        HasChanged = true;
    }

    /// <summary>What is sold out stays on the shelf.</summary>
    public void RemoveFromShop(AbstractItem item, int lostAmount, StoreTypes storeType)
    {
        if (FindStore(storeType) is not var (stock, news) || stock.Find(entry => entry.Item == item) is not { } found) return;
        found.Amount -= lostAmount;
        news.Remove(item);
        HasChanged = true;
    }

    public static bool IsInStock(ItemAmount entry) => entry.Amount > 0 || entry.Item.IsStoreInfinite;

    /// <summary>In stock, and not for nothing.</summary>
    public static bool IsForSale(ItemAmount entry) => IsInStock(entry) && entry.Item.CraftMaterials.Length > 0;

    /// <summary>Something is for sale that the player hasn't looked at yet.</summary>
    public bool HasNewRecipe(StoreTypes storeType) => FindStore(storeType) is var (stock, news) && stock.Exists(entry => IsForSale(entry) && news.Contains(entry.Item));

    // ---- when a saved game is opened

    public override void OnGameStateAssigned()
    {
        TournamentManager.StopTournamentCountdown();             // that of the slot that was played before
        if (tournamentStage > 0) TournamentManager.StartTournamentCountdown();
        if (BountyManager.IsPlayerOnHunt) BountyManager.Instance.StartHuntCountdown();
        AddFirstSteps();
        CountGoods();
        foreach (var quest in CompletedQuests) GiveBackStock(quest);
        TakeUsedWeapons();
    }

    /// <summary>Quests may offer more today than in the build that the game was played with.</summary>
    private void GiveBackStock(QuestData quest)
    {
        GiveBack(quest.AddToArmorStore, StoreTypes.Armor, "ARMOR", evenIfOwned: false);
        GiveBack(quest.AddToWeaponStore, StoreTypes.Weapon, "WEAPON", evenIfOwned: false);
        GiveBack(quest.AddToItemStore, StoreTypes.Item, "ITEM", evenIfOwned: true);
        foreach (var gem in quest.AddToEnchantmentStore) GiveBackGem(gem);
        GiveBack(quest.AddToTransmuteStore, StoreTypes.Transmute, "TRANSMUTE", evenIfOwned: true);
        GiveBack(quest.AddToTradeTokenStore, StoreTypes.TradeTokens, "TRADETOKEN", evenIfOwned: false);
    }

    private void GiveBack(ItemAmount[] offers, StoreTypes storeType, string name, bool evenIfOwned)
    {
        foreach (var offer in offers)
            if (!FindStore(storeType)!.Value.Stock.Contains(offer) && (evenIfOwned || !PlayerInventory.Contains(offer))) GiveBack(offer, storeType, name);
    }

    private void GiveBack(ItemAmount offer, StoreTypes storeType, string name)
    {
        AddToShop(offer, storeType);
        Log.Info($"<color=red>AddToShop {name}: </color>{offer.Item.ItemName}");
    }

    /// <summary>A stronger gem takes the place of a weaker one of its kind.</summary>
    private void GiveBackGem(ItemAmount offer)
    {
        if (offer.Item is not Item_Enchantment gem || EnchantmentStore.Contains(offer)) return;
        var weaker = EnchantmentStore.Find(entry => entry.Item is Item_Enchantment other && other.EnchantmentType == gem.EnchantmentType && other.Level < gem.Level);
        if (weaker is null) return;
        RemoveFromShop(weaker.Item, weaker.Amount, StoreTypes.Enchantment);
        GiveBack(offer, StoreTypes.Enchantment, "ENCHANTMENT");
    }

    /// <summary>Weapons that became part of another one.</summary>
    private void TakeUsedWeapons()
    {
        foreach (var weapon in PlayerInventory)
        {
            if (weapon.Item is not AbstractWeapon) continue;
            foreach (var part in weapon.Item.CraftMaterials)
                if (part.Item is AbstractWeapon && PlayerInventory.Find(entry => entry.Item == part.Item) is { Amount: > 0 } used) used.Amount = 0;
        }
    }
}
