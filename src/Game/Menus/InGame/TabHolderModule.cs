using static SelectableUtils;

/// <summary>The buttons above every page. Pages come in four rows; a row leads only to its own pages.</summary>
public sealed class TabHolderModule : BaseMenuModule
{
    public enum TabTypes { Inventory, Quest, Settings, Waypoints, StoreBuy, StoreSell, Enchant, Transmute, EnchantSell }

    private static readonly TabTypes[] sPlayerRow = [TabTypes.Inventory, TabTypes.Quest, TabTypes.Settings], sWaypointRow = [TabTypes.Waypoints];
    private static readonly TabTypes[] sStoreRow = [TabTypes.StoreBuy, TabTypes.StoreSell], sEnchantRow = [TabTypes.Enchant, TabTypes.Transmute, TabTypes.EnchantSell];

    [Content("in the order of TabTypes; the parent of each is its row")] private SelectableButton[] _buttons = [];

    private TabTypes[] mRow = sPlayerRow;

    [Content("there is something new to buy")] public SceneObject BuyButtonNewIcon { get; private set; } = null!;
    [Content] public SceneObject EnchantButtonNewIcon { get; private set; } = null!;
    [Content] public SceneObject TransmuteButtonNewIcon { get; private set; } = null!;

    public TabTypes CurrentTab { get; set; }

    /// <summary>The player's things, quests and settings; not a store, and not what a waypoint opens.</summary>
    public bool IsPlayerRow => mRow == sPlayerRow;

    /// <summary>Steps skip a button whose object is switched off.</summary>
    public SelectableButton ButtonOf(TabTypes tab) => _buttons[(int)tab];

    // ---- rows

    public override void OpenModule() => OpenModule_Player(TabTypes.Inventory);

    public void OpenModule_Player(TabTypes tab) => ShowRow(sPlayerRow, tab);
    public void OpenModule_Waypoint() => ShowRow(sWaypointRow, TabTypes.Waypoints);
    public void OpenModule_Store(TabTypes tab) => ShowRow(sStoreRow, tab);
    public void OpenModule_Enchant(TabTypes tab) => ShowRow(sEnchantRow, tab);

    private void ShowRow(TabTypes[] row, TabTypes tab)
    {
        (mRow, CurrentTab) = (row, Array.Exists(row, one => one == tab) ? tab : row[0]);
        var chosen = ButtonOf(CurrentTab);
        foreach (var button in _buttons)
        {
            button.Object.Parent!.Active = button.Object.Parent == chosen.Object.Parent;
            if (button != chosen) InterpretMessage(button, SelectableMessages.Reset);
        }
        chosen.SetAsSelected();
        if (LastInputOrigin.IsGamepad()) InterpretMessage(chosen, SelectableMessages.Entered);
    }

    // ---- changing the page

    public void TabInventory() => SwitchTo(TabTypes.Inventory);
    public void TabQuest() => SwitchTo(TabTypes.Quest);
    public void TabSettings() => SwitchTo(TabTypes.Settings);
    public void TabBuy() => SwitchTo(TabTypes.StoreBuy);
    public void TabSell() => SwitchTo(TabTypes.StoreSell);
    public void TabEnchant() => SwitchTo(TabTypes.Enchant);
    public void TabTransmute() => SwitchTo(TabTypes.Transmute);
    public void TabEnchantSell() => SwitchTo(TabTypes.EnchantSell);

    public void SetToNextTab() => Step(1);
    public void SetToPreviousTab() => Step(-1);

    private void Step(int by)
    {
        int index = Array.IndexOf(mRow, CurrentTab) + by;
        while ((uint)index < (uint)mRow.Length && !ButtonOf(mRow[index]).Object.Active) index += by;
        if ((uint)index < (uint)mRow.Length) SwitchTo(mRow[index]);
    }

    private void SwitchTo(TabTypes tab)
    {
        if (Locked || tab == CurrentTab) return;
        switch (tab)
        {
            case TabTypes.Inventory: Menu.SetPageToInventory(); break;
            case TabTypes.Quest: Menu.SetPageToQuest(); break;
            case TabTypes.Settings: Menu.SetPageToSettings(); break;
            case TabTypes.StoreBuy: Menu.SetPageToStoreBuy(); break;
            case TabTypes.StoreSell: Menu.SetPageToStoreSell(); break;
            case TabTypes.Enchant: Menu.SetPageToEnchant(); break;
            case TabTypes.Transmute: Menu.SetPageToTransmute(); break;
            case TabTypes.EnchantSell: Menu.SetPageToEnchantSell(); break;
        }
    }

    public void TryCloseMenu()
    {
        if (!Locked) Menu.CloseMenu(checkDifficultyOrGraphicsChanges: true);
    }

    protected override void OnAuthored(Action<string> complain)
    {
        if (_buttons.Length != Enum.GetValues<TabTypes>().Length) complain($"buttons needs one for each of {string.Join(", ", Enum.GetNames<TabTypes>())}");
    }
}
