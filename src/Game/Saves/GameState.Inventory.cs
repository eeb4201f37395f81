// What the hero owns, wears and has left. Whatever changes the state says so, and the next save writes it.
public sealed partial class GameState
{
    private const int REMEMBERED_WEAPONS = 5;

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        HasChanged = true;
    }

    private void AddOnce<T>(List<T> list, T item)
    {
        if (list.Contains(item)) return;
        list.Add(item);
        HasChanged = true;
    }

    public void SetMoney(int money) => Set(ref Money, money);
    public void SetSpecialCoin(int coins) => Set(ref SpecialCoin, coins);
    public void SetSelectedArmor(Item_Armor? armor) => Set(ref SelectedArmor, armor);
    public void SetSelectedLure(AbstractLure? lure) => Set(ref SelectedLure, lure);

    public void SetSelectedWeapon(AbstractWeapon? weapon)
    {
        if (weapon == SelectedWeapon) return;
        lastSelectedWeapons.Add(SelectedWeapon);
        if (lastSelectedWeapons.Count > REMEMBERED_WEAPONS) lastSelectedWeapons.RemoveAt(0);
        Set(ref SelectedWeapon, weapon);
    }

    /// <summary>Written with the next change of something else: life comes and goes too often.</summary>
    public void SetCurrentLife(int life) => CurrentLifeValue = life;

    public void SetCurrentEnergy(float energy) => Set(ref CurrentEnergyBarValueFilled, energy);

    public void AddSeenItem(AbstractItem item) => AddOnce(LootedItems, item);

    public void AddEnchantedItem(EnchantedItem item)
    {
        enchantedItems.Add(item);
        HasChanged = true;
    }

    public void RemoveEnchantedItemAtIndex(int index)
    {
        enchantedItems.RemoveAt(index);
        HasChanged = true;
    }
}
