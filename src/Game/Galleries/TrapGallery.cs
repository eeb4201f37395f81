/// <summary>Gives the hero what the traps ask for: a weapon and the hook.</summary>
public sealed class TrapGallery : Behaviour
{
    [Content] private AbstractWeapon _weapon = null!;
    [Content] private AbstractLure _lure = null!;

    protected override void OnCreated()
    {
        GameStateManager.BeginUnsavedGame();
        InventoryManager.SetItemOnInventory(new(_weapon, 1));
        InventoryManager.SetItemOnInventory(new(_lure, 1));
        InventoryManager.SelectedWeapon = _weapon;
        InventoryManager.SelectedLure = _lure;
    }
}
