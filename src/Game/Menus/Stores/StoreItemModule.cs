using static AbstractNPC_Merchant;
using static TabHolderModule;

/// <summary>The grid of a store. Where goods cost coins or special coins, side tabs keep them apart.</summary>
public class StoreItemModule : ItemListModule
{
    [Content("shown instead of an empty list")] private LocalizedUIText _emptyText = null!;
    [Content("holds the side tabs")] private SceneObject _tabsContainer = null!;
    [Content("a shelf of empty cells behind the goods, as long as they fit on it")] private SceneObject _shelf = null!;

    static StoreItemModule() => ProcessState.OnReset(() => (NpcMerchant, StoreType) = (null, default));

    /// <summary>Whose store is shown; none when it was opened by its kind alone.</summary>
    public static AbstractNPC_Merchant? NpcMerchant { get; private set; }
    public static StoreTypes StoreType { get; set; }

    /// <summary>The cursor is on that side tab now.</summary>
    public event Action<SideTabs>? OnSelectTab;

    // Set by the menu before the module opens.
    public Dictionary<SideTabs, List<ItemAmount>> FilteredItemBySideTab { get; set; } = [];
    public bool NormalCoinSideTabHasNewIcon { get; set; }
    public bool SpecialCoinSideTabHasNewIcon { get; set; }

    public bool IsFocusOnTabs { get; private set; }
    public bool HasTabs => SelectedItemTab;
    public SideTabs SelectedSideTab => SelectedItemTab ? SelectedItemTab.SideTab : SideTabs.Coin;
    public bool IsSellPage => CurrentTab is TabTypes.StoreSell or TabTypes.EnchantSell;

    protected List<SideTabElement_Item> Tabs { get; } = [];
    private SideTabElement_Item? SelectedItemTab { get; set; }
    private int Columns => CurrentContainer.Find<GridLayout>()!.Columns;

    public static void SetStoreContent(AbstractNPC_Merchant merchant) => (NpcMerchant, StoreType) = (merchant, merchant.StoreType);
    public static void SetStoreContent(StoreTypes storeType) => StoreType = storeType;

    // ---- the list

    protected virtual bool WantsTabs => !IsSellPage && FilteredItemBySideTab[SideTabs.SpecialCoin].Count > 0;
    /// <summary>The store whose new goods are marked.</summary>
    protected virtual StoreTypes NewsFrom => StoreType;

    public override void OpenModule()
    {
        base.OpenModule();
        _tabsContainer.Active = WantsTabs;
        Tabs.Clear();
        if (WantsTabs) _tabsContainer.FindAllBelow(Tabs);
        foreach (var tab in Tabs) RegisterButton(tab.Object, () => SetToTab(tab.SideTab, deselectInstantly: false));
        SelectedItemTab = Tabs.FirstOrDefault();
        SetContainer();
        ShowFocus(isOnTabs: HasTabs && ItemNodes.Count == 0, instant: true);
    }

    public override void CloseModule()
    {
        base.CloseModule();
        foreach (var tab in Tabs) UnregisterButton(tab.Object);
        PoolAllElements();
    }

    public override void SetContainer()
    {
        AudioManager.Play(AudioID.Interface_Armorsmith_StoreScreenOpened);
        ConfigureItemContainer(IsSellPage ? SideTabs.ItemsToSell : SelectedSideTab, (entry, i) => AddCell<StoreItemElement>(entry, $"StoreItem ({i})"));
        ShowNewIcons();
    }

    protected void ConfigureItemContainer(SideTabs list, Action<ItemAmount, int> addCells)
    {
        PoolAllElements();
        var entries = FilteredItemBySideTab[list];
        for (int i = 0; i < entries.Count; i++) addCells(entries[i], i);
        _emptyText.Object.Active = ItemNodes.Count == 0;
        _emptyText.LocalizationKey = IsSellPage ? "LABEL_NOTHING_HERE" : "LABEL_SOLD_OUT";
        _emptyText.UpdateText();
        _shelf.Active = ItemNodes.Count > 0 && ItemNodes.Count <= _shelf.ChildCount;
    }

    protected T AddCell<T>(ItemAmount entry, string name) where T : StoreItemElement
    {
        bool isNew = !IsSellPage && GameStateManager.ActiveGameState!.NewsOf(NewsFrom).Contains(entry.Item);
        var cell = AddElement<T>(name);
        cell.ConfigureNode(entry.Item, entry.Amount, isNew);
        if (isNew) ElementsMarkedAsNew.Add(cell);
        return cell;
    }

    // ---- marks on what is new

    protected virtual void ShowNewIcons()
    {
        foreach (var tab in Tabs) tab.SetNewIcon(tab.SideTab == SideTabs.Coin ? NormalCoinSideTabHasNewIcon : SpecialCoinSideTabHasNewIcon);
    }

    protected override void OnClearedItemsMarkedAsNewList()
    {
        if (SelectedSideTab == SideTabs.SpecialCoin) SpecialCoinSideTabHasNewIcon = false;
        else NormalCoinSideTabHasNewIcon = false;
        ShowNewIcons();
    }

    // ---- the cursor in the grid

    public override void SelectElement(BaseItemElement element)
    {
        if (Locked) return;
        RemoveFocus();
        base.SelectElement(element);
        if (IsSellPage) return;
        GameStateManager.ActiveGameState!.MarkAsSeenInShop(element.Item, NewsFrom);
        element.NewItemToken!.Active = false;
    }

    public void SelectLeftElement()
    {
        if (Index % Columns <= 0 && HasTabs) SetToTab(SelectedSideTab, deselectInstantly: false);
        else MoveTo(Index - 1, Index % Columns > 0);
    }

    public void SelectRightElement() => MoveTo(Index + 1, Index % Columns < Columns - 1);
    public void SelectDownElement() => MoveTo(Index + Columns);
    public void SelectUpElement() => MoveTo(Index - Columns);

    private int Index => SelectedElement ? ItemNodes.IndexOf(SelectedElement) : -1;

    private void MoveTo(int index, bool staysInRow = true)
    {
        if (staysInRow && (uint)index < (uint)ItemNodes.Count) SelectElement(ItemNodes[index]);
        else MenuSounds.Step(false);
    }

    // ---- the cursor on the side tabs

    public void SetToTab(SideTabs newTab, bool deselectInstantly)
    {
        SelectedItemTab = Tabs.Find(tab => tab.SideTab == newTab) ?? SelectedItemTab;
        OnSetNewItemTab();
        ShowFocus(isOnTabs: true, deselectInstantly);
        OnSelectTab?.Invoke(newTab);
    }

    protected virtual void OnSetNewItemTab() => SetContainer();

    /// <summary>False at the ends.</summary>
    public bool SelectUpTab() => StepTab(-1);
    public bool SelectDownTab() => StepTab(1);

    private bool StepTab(int by)
    {
        int index = Tabs.IndexOf(SelectedItemTab!) + by;
        if ((uint)index >= (uint)Tabs.Count) return false;
        SetToTab(Tabs[index].SideTab, deselectInstantly: false);
        return true;
    }

    /// <summary>The cursor leaves the side tabs.</summary>
    public void RemoveFocus() => ShowFocus(isOnTabs: false, instant: false);

    private void ShowFocus(bool isOnTabs, bool instant)
    {
        IsFocusOnTabs = isOnTabs;
        SideTabElement_Abstract.ShowAll(Tabs, SelectedItemTab, isOnTabs, instant);
    }
}

/// <summary>The gems on offer. Both side tabs show the same ones: they choose between weapons and armours.</summary>
public sealed class StoreEnchantmentModule : StoreItemModule
{
    public bool WeaponAndArmorSideTabHasNewIcon { get; set; }

    protected override bool WantsTabs => true;

    public override void SetContainer()
    {
        AudioManager.Play(AudioID.Interface_LureVendor_StoreScreenOpened);
        ConfigureItemContainer(SelectedSideTab, (entry, i) => AddCell<StoreEnchantmentElement>(entry, $"StoreItem ({i})"));
        ShowNewIcons();
    }

    protected override void OnSetNewItemTab() { }

    protected override void ShowNewIcons()
    {
        foreach (var tab in Tabs) tab.SetNewIcon(WeaponAndArmorSideTabHasNewIcon);
    }

    protected override void OnClearedItemsMarkedAsNewList()
    {
        WeaponAndArmorSideTabHasNewIcon = false;
        ShowNewIcons();
    }
}

/// <summary>A cell for each set of things that a pot takes.</summary>
public sealed class StoreTransmuteModule : StoreItemModule
{
    protected override bool WantsTabs => false;
    protected override StoreTypes NewsFrom => StoreTypes.Transmute;

    public override void SetContainer()
    {
        AudioManager.Play(AudioID.Interface_LureVendor_StoreScreenOpened);
        ConfigureItemContainer(SideTabs.Transmutation, (entry, pot) =>
        {
            Log.Info($"<color=green>filtered[i].Item: </color>{entry.Item}");
            for (int i = 0; i < ((Item_Transmutation)entry.Item).TransmutationVariations.Length; i++)
                AddCell<StoreTransmuteElement>(entry, $"StoreItem ({pot}) -{i}").TransmuteMaterialVariantIndex = i;
        });
    }
}
