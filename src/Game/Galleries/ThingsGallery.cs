/// <summary>Gives the hero of "gallery things" a game to save in, and a hammer for the rocks.</summary>
public sealed class ThingsGallery : Behaviour
{
    [Content("he can change to it")] private AbstractWeapon _heavyWeapon = null!;

    protected override void OnCreated()
    {
        if (GameStateManager.HasGameAssigned) return;
        GameStateManager.BeginUnsavedGame();
        InventoryManager.SetItemOnInventory(new(_heavyWeapon, 1));
        GameStateManager.ActiveGameState!.lastSelectedWeapons.Add(_heavyWeapon);
    }
}
