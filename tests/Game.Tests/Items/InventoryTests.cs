using Corvane.Game.Tests.Rooms;

namespace Corvane.Game.Tests.Items;

public sealed class InventoryTests : IDisposable
{
    private readonly HeadlessGame mGame = GameHost.InScene("gallery foundation");
    private readonly List<string> mEvents = [];

    public InventoryTests()
    {
        GameStateManager.AssignGameState(SmallLevel.NewGame());
        InventoryManager.EvtMoneyChanged += total => mEvents.Add($"total {total}");
        InventoryManager.EvtMoneyChangedAmount += (amount, gained) => mEvents.Add($"{(gained ? '+' : '-')}{amount}");
        InventoryManager.EvtItemReceived += (_, amount) => mEvents.Add($"received {amount}");
    }

    public void Dispose() => mGame.Dispose();

    private T Get<T>(string name) where T : AbstractItem => mGame.World.Content.Asset<T>(name);

    [Fact]
    public void A_full_purse_takes_what_fits()
    {
        GameStateManager.ActiveGameState!.Money = 99995;
        InventoryManager.ReceiveItem(Get<Item_Coin>("Item_Coin_1"), 20);
        Assert.Equal(["total 99999", "+20", "received 4"], mEvents);
    }

    [Theory]
    [InlineData("Material_Rope", 98, 3, 99, 1)]
    [InlineData("Material_Rope", 99, 3, 99, 0)]
    [InlineData("Lure_Bomb", null, 15, 10, 15)]
    public void Amounts_stop_at_the_maximum_and_entries_stay(string name, int? held, int received, int stored, int told)
    {
        var item = Get<AbstractItem>(name);
        if (held is { } amount) InventoryManager.SetItemOnInventory(new(item, amount));
        InventoryManager.ReceiveItem(item, received);
        Assert.Equal((stored, $"received {told}"), (InventoryManager.AmountOfItem(item), Assert.Single(mEvents)));
        InventoryManager.LoseItem(item, 1000);
        Assert.Equal((0, true), (InventoryManager.AmountOfItem(item), InventoryManager.FoundItem(item)));
    }

    [Fact]
    public void Only_the_first_lure_equips_itself_and_pieces_become_an_upgrade()
    {
        InventoryManager.ReceiveItem(Get<AbstractLure>("Hook"), 1);
        InventoryManager.ReceiveItem(Get<AbstractLure>("Lure_Saw"), 1);
        Assert.IsType<Lure_Hook>(InventoryManager.SelectedLure);

        var piece = mGame.World.Content.Assets<Item_Upgrade_Piece_Life>()[0];
        InventoryManager.ReceiveItem(piece, 5);
        Assert.Equal((1, 1), (InventoryManager.AmountOfItem(piece), InventoryManager.AmountOfItem(piece.ItemUpgraded)));
    }

    [Fact]
    public void Listeners_see_the_old_weapon_first_and_a_challenge_blocks_equipping()
    {
        var (old, hammer) = (InventoryManager.SelectedWeapon!, Get<AbstractWeapon>("Weapon_Hammer_Tier2_5"));
        InventoryManager.EventWillEquipWeapon += _ => mEvents.Add($"will, with {InventoryManager.SelectedWeapon}");
        InventoryManager.OnWeaponChanged += () => mEvents.Add($"did, with {InventoryManager.SelectedWeapon}");
        InventoryManager.EventWillEquipSet += _ => mEvents.Add("set");
        InventoryManager.EquipItem(hammer);
        InventoryManager.IsEquipItemBlocked = true;
        InventoryManager.EquipItem(old);
        Assert.Equal([$"will, with {old}", $"did, with {hammer}", "set"], mEvents);
        Assert.Equal(4, hammer.GetWeaponLevel());
    }
}
