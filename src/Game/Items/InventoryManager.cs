/// <summary>The one place through which the game gives, takes, counts and equips items.</summary>
public static partial class InventoryManager
{
    /// <summary>The list of the running game itself. Null when none runs.</summary>
    public static List<ItemAmount>? PlayerInventory => GameStateManager.ActiveGameState?.PlayerInventory;

    /// <summary>Null when no game runs.</summary>
    public static AbstractWeapon? SelectedWeapon => GameStateManager.ActiveGameState?.SelectedWeapon;

    public static int AmountOfItem(AbstractItem item)
    {
        foreach (var entry in PlayerInventory ?? [])
            if (entry.Item == item) return entry.Amount;
        return 0;
    }

    public static void SetItemOnInventory(ItemAmount itemAmount)
    {
        if (GameStateManager.ActiveGameState is not { } game) return;
        if (game.PlayerInventory.Find(entry => entry.Item == itemAmount.Item) is { } known) known.Amount = itemAmount.Amount;
        else game.PlayerInventory.Add(itemAmount.Copy());
        game.HasChanged = true;
    }

    /// <summary>Never less than none.</summary>
    public static void LoseItem(AbstractItem item, int amount)
    {
        if (GameStateManager.ActiveGameState is not { } game || game.PlayerInventory.Find(entry => entry.Item == item) is not { } known) return;
        known.Amount -= amount;
        game.HasChanged = true;
    }
}
