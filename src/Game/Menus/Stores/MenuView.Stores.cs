using static AbstractNPC_Merchant;
using static TabHolderModule;

// The pages of the merchants, and the lists that their grids show. The lists are made anew for each page, and share their entries with the game state.
public sealed partial class MenuView
{
    private static GameState Game => GameStateManager.ActiveGameState!;

    // ---- pages

    public void SetPageToStoreBuy() => SetPageToStore(TabTypes.StoreBuy);
    public void SetPageToStoreSell() => SetPageToStore(TabTypes.StoreSell);
    public void SetPageToEnchant() => SetPageToEnchanting<StoreEnchantmentModule, StoreSelectedEnchantmentModule>(TabTypes.Enchant, StoreTypes.Enchantment);
    public void SetPageToTransmute() => SetPageToEnchanting<StoreTransmuteModule, StoreSelectedTransmuteModule>(TabTypes.Transmute, StoreTypes.Transmute);
    public void SetPageToEnchantSell() => SetPageToEnchanting<StoreItemModule, StoreSelectedItemModule>(TabTypes.EnchantSell, StoreItemModule.StoreType);

    private void SetPageToStore(TabTypes tab)
    {
        var tabs = BeginPage();
        UpdateFilteredItemsDictionary(tabs, GetModule<StoreItemModule>());
        tabs.OpenModule_Store(tab);
        OpenStore<StoreItemModule, StoreSelectedItemModule>(StoreItemModule.StoreType);
    }

    private void SetPageToEnchanting<TGrid, TPanel>(TabTypes tab, StoreTypes storeType) where TGrid : StoreItemModule where TPanel : AbstractStoreSelectedModule
    {
        var tabs = BeginPage();
        UpdateFilteredEnchantmentDictionary(tabs, GetModule<StoreItemModule>(), GetModule<StoreEnchantmentModule>(), GetModule<StoreTransmuteModule>());
        tabs.OpenModule_Enchant(tab);
        OpenStore<TGrid, TPanel>(storeType);
    }

    private void OpenStore<TGrid, TPanel>(StoreTypes storeType) where TGrid : StoreItemModule where TPanel : AbstractStoreSelectedModule
    {
        StoreItemModule.StoreType = storeType;                   // marks on what is new and the merchant's card go by it
        var grid = Open<TGrid>(Anchors.Left);
        grid.ClearedItemsMarkedAsNewList -= HandleClearedItemsMarkedAsNewList;
        grid.ClearedItemsMarkedAsNewList += HandleClearedItemsMarkedAsNewList;
        Open<TPanel>(Anchors.Middle);
        Open<NPCLookModule>(Anchors.Right);
        grid.SelectFirst();
        EndPage(InputReceiver.InputReceiverModules.Store);
    }

    // ---- lists and their marks

    private static void UpdateFilteredItemsDictionary(TabHolderModule tabs, StoreItemModule grid)
    {
        var kind = StoreItemModule.StoreType;
        var (forCoins, forSpecialCoins) = kind switch
        {
            StoreTypes.Weapon => (GetNormalCoinWeaponsToBuy(), GetSpecialCoinWeaponsToBuy()),
            StoreTypes.Armor => (GetNormalCoinArmorsToBuy(), GetSpecialCoinArmorsToBuy()),
            StoreTypes.Item => (GetNormalCoinItemsToBuy(), []),
            _ => ([], []),
        };
        grid.FilteredItemBySideTab = new() { [SideTabs.Coin] = forCoins, [SideTabs.SpecialCoin] = forSpecialCoins, [SideTabs.ItemsToSell] = GetItemsToSell() };
        (grid.NormalCoinSideTabHasNewIcon, grid.SpecialCoinSideTabHasNewIcon) = (HasNews(forCoins, kind), HasNews(forSpecialCoins, kind));
        tabs.BuyButtonNewIcon.Active = grid.NormalCoinSideTabHasNewIcon || grid.SpecialCoinSideTabHasNewIcon;
    }

    private static void UpdateFilteredEnchantmentDictionary(TabHolderModule tabs, StoreItemModule items, StoreEnchantmentModule enchants, StoreTransmuteModule transmutes)
    {
        List<ItemAmount> gems = GetEnchantmentsThatCanBeDone(), pots = GetTransmutesThatCanBeDone();
        items.FilteredItemBySideTab = enchants.FilteredItemBySideTab = transmutes.FilteredItemBySideTab = new()
        {
            [SideTabs.WeaponEnchantment] = gems, [SideTabs.ArmorEnchantment] = gems, [SideTabs.Transmutation] = pots, [SideTabs.ItemsToSell] = GetItemsToSell(),
        };
        tabs.EnchantButtonNewIcon.Active = enchants.WeaponAndArmorSideTabHasNewIcon = HasNews(gems, StoreTypes.Enchantment);
        tabs.ButtonOf(TabTypes.Transmute).Object.Active = pots.Count > 0;
        tabs.TransmuteButtonNewIcon.Active = HasNews(pots, StoreTypes.Transmute);
    }

    private static bool HasNews(List<ItemAmount> goods, StoreTypes kind) => goods.Exists(entry => Game.NewsOf(kind).Contains(entry.Item));

    private void HandleClearedItemsMarkedAsNewList()
    {
        var grid = GetModule<StoreItemModule>();
        if (Tabs.CurrentTab == TabTypes.Enchant) Tabs.EnchantButtonNewIcon.Active = false;
        else if (Tabs.CurrentTab == TabTypes.Transmute) Tabs.TransmuteButtonNewIcon.Active = false;
        else Tabs.BuyButtonNewIcon.Active = grid.NormalCoinSideTabHasNewIcon || grid.SpecialCoinSideTabHasNewIcon;
    }

    public static bool IsUsingSpecialCoins(ItemAmount entry) => Array.Exists(entry.Item.CraftMaterials, part => part.Item is Item_SpecialCoin);

    public static List<ItemAmount> GetNormalCoinWeaponsToBuy() => GetGoodsToBuy(StoreTypes.Weapon, forSpecialCoins: false);
    public static List<ItemAmount> GetSpecialCoinWeaponsToBuy() => GetGoodsToBuy(StoreTypes.Weapon, forSpecialCoins: true);
    public static List<ItemAmount> GetNormalCoinArmorsToBuy() => GetGoodsToBuy(StoreTypes.Armor, forSpecialCoins: false);
    public static List<ItemAmount> GetSpecialCoinArmorsToBuy() => GetGoodsToBuy(StoreTypes.Armor, forSpecialCoins: true);

    private static List<ItemAmount> GetGoodsToBuy(StoreTypes kind, bool forSpecialCoins) =>
        Game.StockOf(kind).FindAll(entry => GameState.IsForSale(entry) && IsUsingSpecialCoins(entry) == forSpecialCoins);

    /// <summary>Equipment first, then the dearest, then by name. The saved stock itself is sorted.</summary>
    public static List<ItemAmount> GetNormalCoinItemsToBuy()
    {
        Game.ItemStore.Sort((a, b) => Rank(a).CompareTo(Rank(b)));
        return GetGoodsToBuy(StoreTypes.Item, forSpecialCoins: false);

        static (bool, int?, string?) Rank(ItemAmount entry) => (entry.Item is not AbstractItem_Equipable, -entry.Item?.BuyPrice, entry.Item?.ItemName);
    }

    public static List<ItemAmount> GetEnchantmentsThatCanBeDone() =>
        Game.EnchantmentStore.FindAll(entry => entry is { Item: Item_Enchantment { CraftMaterials.Length: > 0 }, Amount: > 0 });

    public static List<ItemAmount> GetTransmutesThatCanBeDone()
    {
        foreach (var entry in Game.TransmuteStore) Log.Info($"<color=green>GameStateManager.ActiveGameState.TransmuteStore[i].Item: </color>{entry.Item}");
        return Game.TransmuteStore.FindAll(entry => entry.Item is Item_Transmutation && GameState.IsInStock(entry));
    }

    /// <summary>Tokens first. Fish are kept for the pots.</summary>
    public static List<ItemAmount> GetItemsToSell()
    {
        var goods = Game.PlayerInventory.FindAll(entry => entry is { Item: ISellableItem and not Item_Fish, Amount: > 0 });
        return [.. goods.FindAll(entry => entry.Item is Item_Token), .. goods.FindAll(entry => entry.Item is not Item_Token)];
    }
}
