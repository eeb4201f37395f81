using static AbstractNPC_Merchant;

/// <summary>
/// All that merchants ever sell, and money and materials for much of it. The arrows open the stores: up weapons, right things, down armours,
/// left gems and pots.
/// </summary>
public sealed class StoreGallery : Behaviour
{
    private const int MONEY = 30000, SPECIAL_COINS = 40, MATERIALS = 7;

    private static readonly (string Command, StoreTypes Store)[] sKeys =
        [(Commands.ARROW_UP, StoreTypes.Weapon), (Commands.ARROW_RIGHT, StoreTypes.Item), (Commands.ARROW_DOWN, StoreTypes.Armor), (Commands.ARROW_LEFT, StoreTypes.Enchantment)];

    protected override void OnCreated()
    {
        GameStateManager.BeginUnsavedGame();
        var game = GameStateManager.ActiveGameState!;
        (game.Money, game.SpecialCoin) = (MONEY, SPECIAL_COINS);
        foreach (var item in GameConfigurations.Instance.AllItems)
            if (item is Item_Material and not (Item_Transmutation or Item_FishTournament)) InventoryManager.SetItemOnInventory(new(item, MATERIALS));
        foreach (var quest in GameConfigurations.Instance.AllQuests)
            foreach (var store in Enum.GetValues<StoreTypes>())
                foreach (var offer in quest.AddToStore(store)) game.AddToShop(offer, store);
        World.State.Add("worn", () => new { Weapon = game.SelectedWeapon?.Name, Armor = game.SelectedArmor?.Name, Gems = game.enchantedItems.Count });
    }

    protected override void OnFrame()
    {
        foreach (var (command, store) in sKeys)
            if (ControllerManager.TestCommandDown(command)) ControllerHUD.Instance.OpenStoreMenuByType(store);
    }
}
