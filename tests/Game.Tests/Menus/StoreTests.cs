using static AbstractNPC_Merchant;

namespace Corvane.Game.Tests.Menus;

public sealed class StoreTests : IDisposable
{
    private readonly HeadlessGame mGame = GameHost.InScene("gallery stores");

    public StoreTests()
    {
        mGame.Run(1);
        mGame.RunUntil(() => OnScreenController.IsShowing && LayerManager.Instance.LayerCount == 0, 10);
    }

    public void Dispose() => mGame.Dispose();

    private static GameState Game => GameStateManager.ActiveGameState!;
    private static MenuView Menu => MenuView.Instance;
    private static AbstractStoreSelectedModule Panel => (AbstractStoreSelectedModule)Menu.OpenModules.First(module => module is AbstractStoreSelectedModule)!;
    private AbstractItem Item(string name) => mGame.World.Content.Asset<AbstractItem>(name);

    private void Open(StoreTypes store, string? item = null)
    {
        ControllerHUD.Instance.OpenStoreMenuByType(store);
        mGame.Run(0.1f);
        if (item is not null) Panel.Grid.SelectElement(Panel.Grid.ItemNodes.Find(cell => cell.Item.Name == item)!);
    }

    private void Press(string commands)
    {
        foreach (string command in commands.Split(' '))
        {
            mGame.Press(command);
            mGame.Run(0.6f);                                     // until a question about money takes an answer
        }
    }

    [Fact]
    public void Everything_that_a_quest_puts_into_a_store_is_listed_and_its_materials_fit_the_paper()
    {
        List<ItemAmount> listed = [.. MenuView.GetNormalCoinItemsToBuy(), .. MenuView.GetEnchantmentsThatCanBeDone(), .. MenuView.GetTransmutesThatCanBeDone()];
        listed.AddRange([.. MenuView.GetNormalCoinWeaponsToBuy(), .. MenuView.GetSpecialCoinWeaponsToBuy(), .. MenuView.GetNormalCoinArmorsToBuy(), .. MenuView.GetSpecialCoinArmorsToBuy()]);
        foreach (var store in Enum.GetValues<StoreTypes>()) Assert.All(Game.StockOf(store), offer => Assert.Contains(offer, listed));
        Assert.All(listed, offer => Assert.InRange(Array.FindAll(offer.Item.CraftMaterials, part => part.Item is not (Item_Coin or Item_SpecialCoin)).Length, 0, 4));
    }

    [Fact]
    public void Every_material_of_a_recipe_falls_out_of_somebody_or_is_sold_in_its_amount()
    {
        foreach (var recipe in GameConfigurations.Instance.AllItems)
            foreach (var part in recipe.CraftMaterials)
                if (part.Item is Item_Material and not Item_Fish) Assert.True(IsDropped(part.Item) || IsSold(part), $"{recipe} asks for {part}");

        static bool IsDropped(AbstractItem item) => Array.Exists(DropItemManager.Instance.Drop_OwnerSpecified, table => table.ContainsItem(item));
        static bool IsSold(ItemAmount part) => GameConfigurations.Instance.AllQuests.Any(quest => Array.Exists(quest.AddToItemStore, offer => offer.Equals(part) && offer.Amount >= part.Amount));
    }

    [Fact]
    public void Back_leaves_the_slider_before_the_store_and_Escape_closes_it_at_once()
    {
        string Hints() => Menu.Object.Child("content")!.Child("hints")!.Find<UiText>()!.Text;
        Open(StoreTypes.Item, "Lure_Bomb");
        Press("TALK");
        Assert.EndsWith(GameTexts.UI("BUTTON_RETURN"), Hints());
        Press("BACK");
        Assert.True(Menu.IsOpen);
        Assert.EndsWith(GameTexts.UI("LABEL_CLOSE"), Hints());
        Press("TALK PAUSE");
        Assert.False(Menu.IsOpen);
    }

    [Theory]
    [InlineData(3, "RIGHT", 3)]
    [InlineData(1, "DOWN", 5)]
    [InlineData(2, "DOWN", 2)]
    [InlineData(5, "UP", 1)]
    [InlineData(4, "LEFT", 4)]
    public void The_cursor_stays_on_a_grid_of_six(int from, string command, int to)
    {
        Game.ItemStore.RemoveRange(6, Game.ItemStore.Count - 6);
        Open(StoreTypes.Item);
        Panel.Grid.SelectElement(Panel.Grid.ItemNodes[from]);
        Press(command);
        Assert.Same(Panel.Grid.ItemNodes[to], Panel.Grid.SelectedElement);
    }

    [Fact]
    public void A_store_opens_on_its_first_side_tab()
    {
        Game.WeaponStore.RemoveAll(entry => !MenuView.IsUsingSpecialCoins(entry));
        Open(StoreTypes.Weapon);
        Assert.Equal((SideTabs.Coin, true), (Panel.Grid.SelectedSideTab, Panel.Grid.IsFocusOnTabs));
    }

    [Fact]
    public void The_first_sword_is_crafted_from_the_worn_one_with_its_gem_for_what_the_purse_allows()
    {
        var old = InventoryManager.SelectedWeapon!;
        EnchantmentManager.Instance.AddAndApplyEnchantment(old, EnchantmentType.Sapphire, 2);
        Game.Money = 100;
        Open(StoreTypes.Weapon, "Weapon_Sword_2_Tier1_5");
        Press("TALK COMMIT");
        var buffs = vorel.Corvane.Characters.MainCharacter.Instance!.BuffController;
        Assert.Equal((20, "Weapon_Sword_2_Tier1_5", 0.08f, 0.08f, 2), (Game.Money, Game.SelectedWeapon!.Name, buffs.AttackSpeedPercentage, buffs.AttackRangePercentage, Game.enchantedItems.Count));
        Assert.Equal((0, true, false), (InventoryManager.AmountOfItem(old), InventoryManager.FoundItem(old), Menu.IsOpen));

        for (int i = 0; i < 20 && !Menu.IsOpen; i++) Press("BACK");
        Assert.DoesNotContain(Panel.Grid.ItemNodes, cell => cell.Item == Game.SelectedWeapon);
    }

    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 0)]
    public void A_gem_takes_its_special_coins_once_and_only_with_something_to_set_it_in(bool ownsArmor, int gems)
    {
        if (!ownsArmor) InventoryManager.LoseItem(Game.SelectedArmor!, 1);
        Game.SpecialCoin = 2;
        InventoryManager.SetItemOnInventory(new(Item("Material_Seed"), 2));
        Open(StoreTypes.Enchantment, "Enchantment_Ruby_1");
        Press("BACK DOWN RIGHT TALK TALK COMMIT");
        Assert.Equal((gems, 2 - 2 * gems, 2 - 2 * gems), (Game.enchantedItems.Count, Game.SpecialCoin, InventoryManager.AmountOfItem(Item("Material_Seed"))));
        Assert.All(Game.enchantedItems, gem => Assert.Same(Game.SelectedArmor, gem.equipable));
    }

    [Fact]
    public void New_gems_are_still_marked_after_a_look_at_the_pot()
    {
        Open(StoreTypes.Enchantment);
        Menu.SetPageToTransmute();
        Menu.SetPageToEnchant();
        Assert.Contains(Panel.Grid.ItemNodes, cell => cell.NewItemToken!.Active);
    }

    [Fact]
    public void Goods_that_are_sold_before_they_are_handed_over_must_be_collected_again()
    {
        var rope = Item("Material_Rope");
        InventoryManager.SetItemOnInventory(new(rope, 2));
        Game.AddQuest(new(mGame.World.Content.Asset<QuestData>("B2a_Pointed"), [0, 2]));
        Open(StoreTypes.Item);
        Menu.SetPageToStoreSell();
        mGame.Run(0.3f);
        Panel.Grid.SelectElement(Panel.Grid.ItemNodes.Find(cell => cell.Item == rope)!);
        Press("TALK TALK COMMIT");
        Assert.Equal((1, 1), (InventoryManager.AmountOfItem(rope), Game.ActiveQuestProgresses[^1].ProgressPerTask[1]));
    }

    // ---- the books

    private const string COINS = "Item_Coin_1", PEARLS = "Item_SpecialCoin";

    private static Dictionary<string, int> Belongings()
    {
        var all = Game.PlayerInventory.ToDictionary(entry => entry.Item.Name, entry => entry.Amount);
        (all[COINS], all[PEARLS]) = (Game.Money, Game.SpecialCoin);
        return all;
    }

    private static string Line(IEnumerable<(string Item, int Change)> changes)
    {
        var sums = new SortedDictionary<string, int>(StringComparer.Ordinal);
        foreach (var (item, change) in changes) sums[item] = sums.GetValueOrDefault(item) + change;
        return string.Concat(sums.Select(sum => sum.Value == 0 ? "" : $"{sum.Key}:{sum.Value} "));
    }

    /// <summary>Every change of belongings that one deal can make, worked out from the items alone.</summary>
    private static HashSet<string> FairDeals(int coins)
    {
        var deals = new HashSet<string>();
        foreach (var item in GameConfigurations.Instance.AllItems)
        {
            for (int n = 1; n <= Math.Min(99, item.MaxAmount); n++)
            {
                if (item.CraftMaterials.Length > 0) deals.Add(Line([(item.Name, n), .. item.CraftMaterials.Select(part => (part.Item.Name, -part.Amount * n))]));
                if (item is Item_Material goods) deals.Add(Line([(item.Name, -n), goods.SellSpecialCoinPrice > 0 ? (PEARLS, goods.SellSpecialCoinPrice * n) : (COINS, Math.Min(goods.SellPrice * n, 99999 - coins))]));
            }
            if (item is Item_Enchantment { EnchantmentType: EnchantmentType.Random } oyster)
                foreach (var gem in GameConfigurations.Instance.AllItems)
                    if (gem is Item_Enchantment found && found.Level == oyster.Level) deals.Add(Line([(gem.Name, 1), .. item.CraftMaterials.Select(part => (part.Item.Name, -part.Amount))]));
            if (item is not Item_Transmutation { ItemToReceive: var result } pot) continue;
            foreach (var variation in pot.TransmutationVariations)
                deals.Add(Line([(result.Item.Name, result.Amount), (COINS, -pot.BuyPrice * result.Amount), .. variation.TransmutationMaterials.Select(part => (part.Item.Name, -part.Amount))]));
        }
        return deals;
    }

    [Theory]
    [InlineData(StoreTypes.Item)]
    [InlineData(StoreTypes.Weapon)]
    [InlineData(StoreTypes.Enchantment)]
    public void Whatever_is_pressed_and_clicked_only_whole_deals_are_made(StoreTypes store)
    {
        string[] keys = ["UP", "DOWN", "LEFT", "RIGHT", "RIGHT", "TALK", "TALK", "TALK", "COMMIT", "COMMIT", "BACK", "SETTINGS", "TAB_NEXT", "TAB_BACK", "PAUSE"];
        (float X, float Y)[] places = [(280, 290), (400, 290), (520, 410), (116, 390), (1110, 846), (1110, 846), (1200, 716), (1080, 716), (960, 690), (1130, 680), (825, 168), (1095, 168)];
        var (random, before, deals) = (new Random(7), Belongings(), 0);
        Game.ItemStore.RemoveAll(entry => entry.Item is AbstractItemUpgradePiece);       // pieces also turn into upgrades, in the same frame
        for (int i = 0; i < 6000; i++)
        {
            ControllerHUD.Instance.OpenStoreMenuByType(store);                           // refused while any screen is open
            string key = keys[random.Next(keys.Length)];
            var (x, y) = places[random.Next(places.Length)];
            bool clicks = random.Next(3) == 0;
            if (key != "PAUSE" || Menu.IsOpen && random.Next(8) == 0) mGame.Hands.Hold(key);
            if (clicks) mGame.Hands.Point(x, y);
            mGame.Hands.Set(MouseButton.Left, clicks);
            StepAndCheck();
            mGame.Hands.Release(key);
            mGame.Hands.Set(MouseButton.Left, false);
            for (int frames = random.Next(4); frames > 0; frames--) StepAndCheck();
        }
        Assert.True(deals >= 10, $"only {deals} deals were made");

        void StepAndCheck()
        {
            mGame.Step();
            var now = Belongings();
            string change = Line(now.Select(one => (one.Key, one.Value - before.GetValueOrDefault(one.Key))));
            if (change == "") return;
            Assert.True(FairDeals(before[COINS]).Contains(change), $"no deal is {change}");
            (before, deals) = (now, deals + 1);
        }
    }
}
