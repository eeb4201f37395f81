// What the hero wears. Everybody is told before it changes, so that the old item can be seen beside the new one.
public static partial class InventoryManager
{
    public static event Action<Item_Armor>? EventWillEquipArmor;
    public static event Action<AbstractWeapon>? EventWillEquipWeapon;
    public static event Action<AbstractLure>? EventWillEquipLure;
    /// <summary>With null when armour and weapon are no set any more.</summary>
    public static event Action<EquipSet?>? EventWillEquipSet;
    /// <summary>After it has become the selected one.</summary>
    public static event Action? OnWeaponChanged;

    /// <summary>While a challenge prescribes the equipment, <see cref="EquipItem"/> does nothing.</summary>
    public static bool IsEquipItemBlocked { get; set; }

    // Null when no game runs. Setting one tells nobody: equip it instead.
    public static AbstractWeapon? SelectedWeapon { get => Game?.SelectedWeapon; set => Game?.SetSelectedWeapon(value); }
    public static Item_Armor? SelectedArmor { get => Game?.SelectedArmor; set => Game?.SetSelectedArmor(value); }
    public static AbstractLure? SelectedLure { get => Game?.SelectedLure; set => Game?.SetSelectedLure(value); }
    public static EquipSet? SelectedEquipSet { get; set; }

    public static bool IsWorn(AbstractItem item) => item == SelectedWeapon || item == SelectedLure || item == SelectedArmor;

    /// <summary>A listener that fails is reported, and the player plays on with what has been put on so far.</summary>
    public static void EquipItem(AbstractItem_Equipable? item)
    {
        if (item is null || IsEquipItemBlocked || Game is null) return;
        try { Equip(item); }
        catch (Exception e) { ErrorMessageManager.ReportItemAndShow(item, e); }
    }

    private static void Equip(AbstractItem_Equipable item)
    {
        if (item is AbstractLure lure) EquipLure(lure);
        if (item is AbstractWeapon weapon) EquipWeapon(weapon);
        if (item is Item_Armor armor) EquipArmor(armor);
        if (item is AbstractWeapon or Item_Armor) RefreshEquipSet();
    }

    public static void EquipWeapon(AbstractWeapon weapon)
    {
        PlayEquipped(AudioID.Interface_Inventory_Weapon_Equip, weapon != SelectedWeapon);
        EventWillEquipWeapon?.Invoke(weapon);
        SelectedWeapon = weapon;
        OnWeaponChanged?.Invoke();
    }

    public static void EquipArmor(Item_Armor armor)
    {
        PlayEquipped(AudioID.Interface_Inventory_Armor_Equip, armor != SelectedArmor);
        EventWillEquipArmor?.Invoke(armor);
        SelectedArmor = armor;
    }

    public static void EquipLure(AbstractLure lure)
    {
        PlayEquipped(AudioID.Interface_Inventory_Lure_Equip, lure != SelectedLure);
        EventWillEquipLure?.Invoke(lure);
        SelectedLure = lure;
    }

    private static void PlayEquipped(AudioID sound, bool isNew) => AudioManager.Play(isNew ? sound : AudioID.Interface_UI_NegativeOrBlock);

    /// <summary>Also once when the hero enters a level.</summary>
    public static void RefreshEquipSet()
    {
        var set = GameConfigurations.Instance.EquipSetGroup.GetEquipSet(SelectedArmor, SelectedWeapon);
        EventWillEquipSet?.Invoke(set);
        SelectedEquipSet = set;
    }
}
