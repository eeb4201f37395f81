/// <summary>What somebody owns at the beginning.</summary>
public sealed class PlayerInventory : Asset
{
    [Content] private AbstractWeapon _selectedWeapon = null!;
    [Content] private Item_Armor _selectedArmor = null!;
    [Content] private AbstractLure? _selectedLure;
    [Content("beside what is worn")] private ItemAmount[] _inventoryItems = [];

    [Content("coins")] public int Money { get; private set; }
    [Content("special coins")] public int SpecialCoin { get; private set; }
    public AbstractWeapon SelectedWeapon => _selectedWeapon;
    public Item_Armor SelectedArmor => _selectedArmor;
    public AbstractLure? SelectedLure => _selectedLure;
    public ItemAmount[] InventoryItems => _inventoryItems;

    /// <summary>For developers: takes over what the running game owns and wears, but not its money.</summary>
    public void GetCurrent()
    {
        if (GameStateManager.ActiveGameState is not { SelectedWeapon: { } weapon, SelectedArmor: { } armor } game) return;
        _inventoryItems = [.. game.PlayerInventory.ConvertAll(entry => entry.Copy())];
        (_selectedWeapon, _selectedArmor, _selectedLure) = (weapon, armor, game.SelectedLure);
    }

    protected override void OnAuthored(Action<string> complain)
    {
        if (Money < 0 || SpecialCoin < 0) complain("nobody begins with debts");
        AbstractItem.ComplainOfAmounts("inventoryItems", _inventoryItems, complain);
    }
}
