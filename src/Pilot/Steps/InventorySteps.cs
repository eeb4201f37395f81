namespace Corvane.Pilot;

internal static class InventorySteps
{
    private const float PRESSES_EVERY = 0.4f;                    // seconds

    /// <summary>A weapon or an armour, through the menu.</summary>
    [Step("equip")]
    public static Frames Equip(Crew crew, string name)
    {
        var item = World.Current.Content.Asset<AbstractItem_Equipable>(name);
        if (InventoryManager.AmountOfItem(item) == 0) throw new PlayFailure("the hero doesn't own it");
        while (item != InventoryManager.SelectedWeapon && item != InventoryManager.SelectedArmor)
        {
            var move = Sight.IsMenuOpen ? crew.Pad.Press(CommandTowards(item), PRESSES_EVERY) : crew.Errands.Distraction() ?? crew.Pad.Press(Commands.ESCAPE_COMMAND, PRESSES_EVERY);
            foreach (var frame in move) yield return frame;
            crew.Pad.Stand();                                    // a fight ends with a tilted stick, which the menu would take for a held DOWN
        }
        while (Sight.IsMenuOpen)
            foreach (var frame in crew.Pad.Press(Commands.BACK_COMMAND, PRESSES_EVERY)) yield return frame;
    }

    private static bool IsPlayersPage => MenuView.Instance.GetModule<TabHolderModule>().CurrentTab is TabHolderModule.TabTypes.Quest or TabHolderModule.TabTypes.Settings;

    private static string CommandTowards(AbstractItem item)
    {
        var list = MenuView.Instance.GetModule<PlayerItemModule>();
        if (!list.IsOpen) return IsPlayersPage ? Commands.TAB_BACK : Commands.BACK_COMMAND;         // the menu opens on the page that was read last
        if (list.IsSelectingSideTabs) return list.ItemNodes.Exists(row => row.Item == item) ? Commands.RIGHT_COMMAND : Commands.DOWN_COMMAND;
        return list.SelectedElement!.Item == item ? Commands.TALK : Commands.DOWN_COMMAND;
    }
}
