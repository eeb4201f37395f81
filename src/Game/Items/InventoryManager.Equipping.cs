using vorel.Corvane.Configurations;

// What the hero wears. Everybody is told before it changes, so that the old things can be seen beside the new one.
public static partial class InventoryManager
{
    static InventoryManager() => ProcessState.OnReset(() =>
    {
        (EventWillEquipArmor, EventWillEquipWeapon, EventWillEquipLure, EventWillEquipSet, OnWeaponChanged) = (null, null, null, null, null);
        SelectedEquipSet = null;
    });

    public static event Action<Item_Armor>? EventWillEquipArmor;
    public static event Action<AbstractWeapon>? EventWillEquipWeapon;
    public static event Action<AbstractLure>? EventWillEquipLure;
    /// <summary>With null when armour and weapon are no set any more.</summary>
    public static event Action<EquipSet?>? EventWillEquipSet;
    public static event Action? OnWeaponChanged;

    public static Item_Armor? SelectedArmor => GameStateManager.ActiveGameState?.SelectedArmor;
    public static AbstractLure? SelectedLure => GameStateManager.ActiveGameState?.SelectedLure;
    public static EquipSet? SelectedEquipSet { get; private set; }

    public static void EquipItem(AbstractItem_Equipable item)
    {
        if (GameStateManager.ActiveGameState is not { } game) return;
        switch (item)
        {
            case AbstractWeapon weapon:
                PlayEquipped(AudioID.Interface_Inventory_Weapon_Equip, weapon != SelectedWeapon);
                EventWillEquipWeapon?.Invoke(weapon);
                game.SetSelectedWeapon(weapon);
                OnWeaponChanged?.Invoke();
                RefreshEquipSet();
                break;
            case Item_Armor armor:
                PlayEquipped(AudioID.Interface_Inventory_Armor_Equip, armor != SelectedArmor);
                EventWillEquipArmor?.Invoke(armor);
                game.SetSelectedArmor(armor);
                RefreshEquipSet();
                break;
            case AbstractLure lure:
                PlayEquipped(AudioID.Interface_Inventory_Lure_Equip, lure != SelectedLure);
                EventWillEquipLure?.Invoke(lure);
                game.SetSelectedLure(lure);
                break;
        }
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
